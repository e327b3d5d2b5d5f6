using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>The player's sound device. SDL changes to another one by itself when the player chooses it.</summary>
public sealed unsafe class SdlAudioDevice : IAudioDevice
{
    /// <summary>The preferred buffer size of 10 ms. Smaller buffers bring no noticeable gain and cause gaps on a busy computer.</summary>
    private const int WantedFrames = Audio.SampleRate / 100;

    /// <summary>The preferred buffer size where the processor also does the drawing, and so is late for the sound more often.</summary>
    private const int WantedFramesWhileDrawing = 2 * WantedFrames;
    private const int MaxFrames = 1 << 14;

    private static readonly Stopwatch watch = Stopwatch.StartNew();

    private readonly float[] buffer = new float[MaxFrames * 2];
    private AudioPull? pull;
    private SDL_AudioStream* stream;
    private GCHandle self;
    private bool started;
    private bool failed;
    private string devicesAtFailure = "";

    public double Now => watch.Elapsed.TotalSeconds;

    public int BufferFrames { get; private set; } = WantedFrames;

    public bool TryOpen(AudioPull pull, out string reason)
    {
        // Opening takes longer than a frame, so after a failure it is tried again only when the list of devices has changed.
        reason = "no new device has come";
        if (failed && Devices() == devicesAtFailure)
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
        devicesAtFailure = Devices();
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

    /// <summary>The numbers of all current devices, as one text.</summary>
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
            var frames = Math.Min(additional / (2 * sizeof(float)) + (additional % (2 * sizeof(float)) > 0 ? 1 : 0), MaxFrames);
            device.pull!(device.buffer.AsSpan(0, frames * 2));
            fixed (float* samples = device.buffer)
                SDL_PutAudioStreamData(stream, (IntPtr)samples, frames * 2 * sizeof(float));
            additional -= frames * 2 * sizeof(float);
        }
    }
}
