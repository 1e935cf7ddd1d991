using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Zell.Engine.Diagnostics;
using static SDL.SDL3;

namespace Zell.Engine.Desktop;

/// <summary>Fills the next stretch of sound: left and right in turns, -1 to 1. Runs on the sound thread and must not wait.</summary>
public delegate void SoundMixer(Span<float> leftAndRight);

/// <summary>
/// Plays what a mixer gives, 48,000 times a second. Without a sound card it goes on in silence: the mixer is asked all the
/// same, so sounds end when they should.
/// </summary>
public sealed unsafe class SoundOutput : IDisposable
{
    public const int Rate = 48000;

    private const int Channels = 2;

    private readonly SoundMixer mixer;
    private readonly SDL_AudioStream* stream;
    private GCHandle self;
    private float[] buffer = new float[4096];
    private bool hasFailed;

    public SoundOutput(SoundMixer mixer)
    {
        this.mixer = mixer;
        self = GCHandle.Alloc(this);
        stream = Open();
        if (stream == null)
        {
            EngineLog.Warning($"There is no sound: {SDL_GetError()}");
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy");
            IsSilent = true;
            stream = Open();
        }

        SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>Nothing is heard, since no sound card could be opened.</summary>
    public bool IsSilent { get; }

    public void Dispose()
    {
        if (self.IsAllocated)
        {
            SDL_DestroyAudioStream(stream);   // waits for a running callback
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            self.Free();
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnWanted(nint user, SDL_AudioStream* stream, int bytes, int total) =>
        ((SoundOutput)GCHandle.FromIntPtr(user).Target!).Feed(stream, bytes);

    private SDL_AudioStream* Open()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            return null;
        }

        var wanted = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = Channels, freq = Rate };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &wanted, &OnWanted, GCHandle.ToIntPtr(self));
    }

    private void Feed(SDL_AudioStream* to, int bytes)
    {
        var count = bytes / (sizeof(float) * Channels) * Channels;
        if (buffer.Length < count)
        {
            buffer = new float[count * 2];
        }

        var wanted = buffer.AsSpan(0, count);
        wanted.Clear();
        try
        {
            mixer(wanted);
        }
        catch (Exception exception) when (!hasFailed)
        {
            // An exception here would end the program; a mixer that fails once fails every few milliseconds.
            hasFailed = true;
            EngineLog.Error("The sound mixer failed; it is silent where it does.", exception);
        }
        catch
        {
            wanted.Clear();
        }

        fixed (float* data = wanted)
        {
            SDL_PutAudioStreamData(to, (nint)data, count * sizeof(float));
        }
    }
}
