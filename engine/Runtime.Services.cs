using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Engine.Sound;
using Zell.Engine.Storage;
using Zell.Engine.Web;

namespace Zell.Engine;

/// <summary>The services that every engine has, made in this order and ended in the opposite one.</summary>
public sealed partial class Runtime
{
    public SceneManager Scenes { get; private set; } = null!;

    /// <summary>Step routines that belong to no scene object.</summary>
    public Routines Routines { get; private set; } = null!;

    /// <summary>Asks web servers, beside the frame.</summary>
    public WebClient Web { get; private set; } = null!;

    public ContentSystem Content { get; private set; } = null!;

    /// <summary>The interface on the screen.</summary>
    public CanvasManager Canvases { get; private set; } = null!;

    /// <summary>What developers see in the world.</summary>
    public DebugLines DebugLines { get; private set; } = null!;

    /// <summary>The machine.</summary>
    public DeviceInfo Device { get; } = new();

    /// <summary>How long frames take.</summary>
    public FrameTiming Timing { get; } = new();

    /// <summary>How long parts of them take.</summary>
    public FrameSections Sections { get; } = new();

    public Preferences Preferences { get; private set; } = null!;

    /// <summary>What lasts from one start to the next. A program names its folder; else it is one that goes with the engine.</summary>
    public DataFolder DataFolder
    {
        get;
        set
        {
            Preferences.ReadAgain();
            field.Dispose();
            field = value;
        }
    } = DataFolder.Temporary();

    public InputDevices Devices { get; private set; } = null!;

    public SoundPlayer Sounds { get; private set; } = null!;

    partial void CreateServices()
    {
        Devices = new InputDevices(Loop);
        DebugLines = new DebugLines(Time);
        Scenes = new SceneManager(Loop, Time);
        Routines = new Routines(this);
        Web = new WebClient();
        Content = new ContentSystem(Loop, Scenes, Web, () => DataFolder);
        Canvases = new CanvasManager(Loop, Devices, Scenes);
        Preferences = new Preferences(() => DataFolder, Loop, Time);
        Sounds = new SoundPlayer(Content, Preferences, Loop);
    }

    partial void EndFrame()
    {
        Devices.EndFrame();
        DebugLines.EndFrame();
        Sections.EndFrame();
    }

    partial void DisposeServices()
    {
        Scenes.Quit();
        defaultWorld?.Dispose();
        Routines.StopAll();
        Preferences.Save();
        Web.Dispose();
        DataFolder.Dispose();
    }
}
