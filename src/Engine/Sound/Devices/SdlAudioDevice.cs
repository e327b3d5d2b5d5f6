using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The player's speakers. SDL moves to another device by itself when the player chooses one.</summary>
public sealed unsafe class SdlAudioDevice : IAudioDevice
{
    /// <summary>10 ms. Smaller ones gain nothing that a player notices and break up on a busy computer.</summary>
    private const int WantedFrames = Audio.SampleRate / 100;

    /// <summary>Where the processor draws too, it comes late to the sound more often.</summary>
    private const int WantedFramesWhileDrawing = 2 * WantedFrames;
    private const int MostFrames = 1 << 14;

    private static readonly Stopwatch watch = Stopwatch.StartNew();

    private readonly float[] buffer = new float[MostFrames * 2];
    private AudioPull? pull;
    private SDL_AudioStream* stream;
    private GCHandle self;
    private bool started;
    private bool failed;
    private string seen = "";

    public double Now => watch.Elapsed.TotalSeconds;

    public int BufferFrames { get; private set; } = WantedFrames;

    public bool TryOpen(AudioPull pull, out string reason)
    {
        // Opening takes longer than a frame: what failed is worth another try when there are other devices.
        reason = "no new device has come";
        if (failed && Devices() == seen)
            return false;
        Close();
        this.pull = pull;
        reason = "";
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, (SoftwareDrawing.isOn ? WantedFramesWhileDrawing : WantedFrames).ToString());
        if (started || (started = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)))
        {
            self = GCHandle.Alloc(this);
            var spec = new SDL_AudioSpec
            {
                format = SDL_AUDIO_F32,
                channels = 2,
                freq = Audio.SampleRate,
            };
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Feed, GCHandle.ToIntPtr(self));
            if (stream is not null)
            {
                int frames;
                SDL_AudioSpec actual;
                if (SDL_GetAudioDeviceFormat(SDL_GetAudioStreamDevice(stream), &actual, &frames) && frames > 0 && actual.freq > 0)
                    BufferFrames = (int)((long)frames * Audio.SampleRate / actual.freq);
                if (SDL_ResumeAudioStreamDevice(stream))
                    return !(failed = false);
            }
        }
        reason = SDL_GetError() ?? "";
        Close();
        failed = true;
        seen = Devices();
        return false;
    }

    public void Close()
    {
        if (stream is not null)
            SDL_DestroyAudioStream(stream);
        stream = null;
        if (self.IsAllocated)
            self.Free();
    }

    public void Dispose()
    {
        Close();
        if (started)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        started = failed = false;
    }

    /// <summary>The devices that there are now, as one text.</summary>
    private static string Devices()
    {
        int count;
        var all = SDL_GetAudioPlaybackDevices(&count);
        if (all is null)
            return "";
        var text = string.Join(' ', new ReadOnlySpan<uint>(all, count).ToArray());
        SDL_free(all);
        return text;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(IntPtr owner, SDL_AudioStream* stream, int additional, int total)
    {
        if (GCHandle.FromIntPtr(owner).Target is not SdlAudioDevice device)
            return;
        while (additional > 0)
        {
            var frames = Math.Min(additional / (2 * sizeof(float)) + (additional % (2 * sizeof(float)) > 0 ? 1 : 0), MostFrames);
            device.pull!(device.buffer.AsSpan(0, frames * 2));
            fixed (float* samples = device.buffer)
                SDL_PutAudioStreamData(stream, (IntPtr)samples, frames * 2 * sizeof(float));
            additional -= frames * 2 * sizeof(float);
        }
    }
}
