using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Ui;

/// <summary>What screens are made of, beyond the plain controls.</summary>
public sealed class WidgetTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly CanvasRoot canvas = CanvasRoot.Create("screen");

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData(3725, false, false, "01:02:05", "01h02m05s")]
    [InlineData(65, false, false, "01:05", "01m05s")]
    [InlineData(5, false, false, "05", "05s")]
    [InlineData(5, true, false, "00:05", "00h05s")]
    [InlineData(5, false, true, "00:05", "00m05s")]
    [InlineData(90000, false, false, "01:00:00", "01h00m00s")]
    public void DurationsAreWritten(long seconds, bool hours, bool minutes, string dots, string letters)
    {
        Assert.Equal(dots, PrintTimerUtils.GetPrintableTimeWithDotsSeparators(seconds, hours, minutes));
        Assert.Equal(letters, PrintTimerUtils.GetPrintableTimeWithHMS(seconds, hours, minutes));
    }

    [Fact]
    public void AnEndlessDurationIsNone() => Assert.Equal("00s", PrintTimerUtils.GetPrintableTimeWithHMS(long.MaxValue, false, false));

    [Fact]
    public void AButtonNotesEachPressAndTellsOnlyWhileItCanBeUsed()
    {
        var notes = new Notes();
        new SceneObject("context").Add<Context>();
        ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Bind<IBreadcrumbs>().ToInstance(notes);
        var button = RectTransform.Create("Play", canvas.Owner).Owner.Add<UIButton>();
        var told = "";
        button.OnButtonDown += () => told += "down ";
        button.OnButtonUp += () => told += "up ";
        button.Clicked += () => told += "click ";
        runtime.RunFrame(0.1f);

        button.Submit();
        Assert.Equal("down up click ", told);
        button.IsInteractable = false;
        button.OnPointerUp(new PointerEvent());
        Assert.Equal("down up click ", told);
        Assert.Equal(["Button pressed: Play", "Button pressed: Play"], notes.All);
    }

    [Theory]
    [InlineData(200, 290)]
    [InlineData(170, 80)]
    [InlineData(725, 0)]
    public void ASpinnerTurnsBackTheShorterWay(float angle, float next)
    {
        var wheel = new SceneObject("wheel").Add<Rotate>();
        (wheel.rotationAxis, wheel.rotationSpeed, wheel.resetingSpeed, wheel.active) = (Vector3.UnitZ, angle, 90, true);
        runtime.RunFrame(1);
        var isDone = false;
        wheel.Reset(() => isDone = true);
        runtime.RunFrame(1);
        Assert.Equal(next == 0, isDone);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, next * MathF.PI / 180);
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(turn, wheel.Transform.LocalRotation)), 0.0001f);
        runtime.RunFrame(2);
        Assert.True(isDone && !wheel.active);
    }

    [Fact]
    public void ARectangleKeepsClearOfCutOutsWhenTheWindowChanges()
    {
        var area = RectTransform.Create("area", canvas.Owner);
        var fit = area.Owner.Add<FitInUISafeArea>();
        Assert.Equal((Vector2.Zero, Vector2.One), (area.AnchorMin, area.AnchorMax));

        runtime.Devices.Display.Resize(1000, 500, new Rect(100, 50, 850, 450));
        runtime.RunFrame(0.1f);
        Assert.Equal((new Vector2(0.1f, 0.1f), new Vector2(0.95f, 1)), (area.AnchorMin, area.AnchorMax));

        (fit.IsEven, fit.MarginAtFoot) = (true, 1000);
        fit.ApplySafeArea();
        Assert.Equal((new Vector2(0.1f, 0), new Vector2(0.9f, 1)), (area.AnchorMin, area.AnchorMax));
    }

    [Fact]
    public void OnlyOneToggleOfAGroupIsOn()
    {
        canvas.Owner.Add<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i => RectTransform.Create($"{i}", canvas.Owner).Owner.Add<Toggle>()).ToList();
        toggles[0].Submit();
        toggles[2].Submit();
        toggles[2].Submit();
        Assert.Equal([false, false, true], toggles.Select(toggle => toggle.IsOn));
        Assert.Same(toggles[2], canvas.Owner.GetRequired<ToggleGroup>().Current);
    }

    [Fact]
    public void AModelStandsBelowItsPointOfTheScreen()
    {
        new SceneObject("context").Add<Context>();
        var camera = new SceneObject("camera");
        camera.Add<Camera>();
        camera.Add<UICamera3D>().contextId = ContextId.Bootstrap;
        camera.Transform.Position = new Vector3(1, 2, 3);
        camera.Transform.Rotation = Rotation.LookRotation(new Vector3(1, -0.3f, 0.4f), Vector3.UnitY);
        var point = RectTransform.Create("point", canvas.Owner);
        point.AnchoredPosition = new Vector2(300, -150);
        var model = new SceneObject("model").Add<Anchor3DToUI>();
        (model.contextId, model.anchorPoint) = (ContextId.Bootstrap, point);
        model.Transform.Position = camera.Transform.Position + (camera.Transform.Forward * 8);
        runtime.RunFrame(0.1f);

        var picture = camera.GetRequired<Camera>().ToPicture(model.Transform.Position, 1280 / 720f);
        Assert.Equal(940 / 1280f, picture.X, 0.001f);
        Assert.Equal(210 / 720f, picture.Y, 0.001f);
        Assert.Equal(8, picture.Z, 0.01f);
    }

    [Fact]
    public void LeavingTakesASecondPressWithinThreeSeconds()
    {
        var clicks = 0;
        var question = new SceneObject("question", canvas.Owner);
        var prompt = RectTransform.Create("leave", canvas.Owner).Owner;
        prompt.SetActive(false);
        var leave = prompt.Add<LeavePrompt>();
        leave.question = question;
        var answer = question.Add<Button>();
        leave.Clicked += () => clicks++;
        (leave.key, leave.isKeyForFingers) = (new SceneObject("key", canvas.Owner).Add<Button>(), true);
        prompt.SetActive(true);
        Assert.False(question.IsActive);

        PressEscape();
        Assert.True(question.IsActive);
        runtime.RunFrame(2);
        runtime.RunFrame(2);
        Assert.False(question.IsActive);
        PressEscape();
        runtime.RunFrame(1);
        Assert.Equal(0, clicks);
        PressEscape();
        Assert.Equal((1, false), (clicks, question.IsActive));

        // Fingers have a key on the screen, and answer on the question itself.
        Assert.False(leave.key.Owner.IsActive);
        runtime.Devices.InUse = DeviceKind.Touch;
        runtime.RunFrame(0);
        Assert.True(leave.key.Owner.IsActive);
        leave.key.Submit();
        answer.Submit();
        Assert.Equal((2, false), (clicks, question.IsActive));

        // It is taken back where there is no way out any more.
        leave.Submit();
        leave.IsInteractable = false;
        runtime.RunFrame(0);
        Assert.Equal((2, false), (clicks, question.IsActive));

        void PressEscape()
        {
            runtime.Devices.Keyboard.Press(Key.Escape);
            runtime.Devices.Keyboard.Release(Key.Escape);
            runtime.RunFrame(0);
        }
    }

    [Fact]
    public void ControlsAreHiddenWhileTheVehicleCanNotBeDriven()
    {
        var display = new SceneObject("display");
        display.SetActive(false);
        var provider = display.Add<UIPlayerDataProvider>();
        var controls = new SceneObject("controls", display);
        var visibility = display.Add<UIPlayerInputVisibility>();
        (visibility.playerDataProvider, visibility.uiElementsToHideOnDisableInput) = (provider, [controls]);
        display.SetActive(true);
        runtime.RunFrame(0.1f);

        Stun(3);
        Assert.False(controls.IsActive);
        Damage(100);
        Stun(0);
        Assert.False(controls.IsActive);
        Damage(0);
        Assert.True(controls.IsActive);

        void Stun(int state) => provider.StunnedEventDispatcher.ProcessNextTargetState(new StunnableComponent { CurrentStunnedStateId = state, StunnedTimer = state });
        void Damage(float damage) => provider.HealthEventDispatcher.ProcessNextHealthState(new HealthComponent { MaxHealth = 100, DamageAccumulated = damage });
    }

    private sealed class Notes : IBreadcrumbs
    {
        public List<string> All { get; } = [];

        public void Log(string message) => All.Add(message);
    }

    private sealed class Context : ContextRoot
    {
        protected override void SetupContainers()
        {
            AddContainer(new InjectionContainer(ContextId.Bootstrap)).Bind<UICameraProvider>().ToSingleton();
        }

        protected override void Init()
        {
        }
    }
}
