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

    /// <summary>
    /// A sound server that restarts is back after so many seconds at most. Another driver could meanwhile take the sound card for itself, and
    /// the server would find it busy.
    /// </summary>
    private const double RestartSeconds = 10;

    private const int MaxClosingMilliseconds = 500;

    private static readonly Stopwatch watch = Stopwatch.StartNew();

    private readonly float[] buffer = new float[MaxFrames * 2];
    private Task<string?>? opening;
    private AudioPull? pull;
    private SDL_AudioStream* stream;
    private GCHandle self;
    private bool hasBegun;
    private string? driver;
    private double stoppedAt = double.NegativeInfinity;

    public double Now => watch.Elapsed.TotalSeconds;

    public int BufferFrames { get; private set; } = WantedFrames;

    public bool IsLost
    {
        get
        {
            // When the last device has gone, SDL goes on taking samples, as if it played them.
            int count;
            SDL_free(SDL_GetAudioPlaybackDevices(&count));
            return count == 0;
        }
    }

    public Task<string?> Open() => opening = Task.Run(TryOpen);

    public void Start(AudioPull pull)
    {
        this.pull = pull;
        SDL_ResumeAudioStreamDevice(stream);
    }

    public void Stop()
    {
        // This waits until the callback has returned.
        SDL_SetAudioStreamGetCallback(stream, null, 0);
        stoppedAt = Now;
    }

    public void Dispose()
    {
        // A server that doesn't answer would hold the game up as it ends.
        var closing = Task.Run(() =>
        {
            opening?.Wait();
            Close();
        });
        SdlSound.isStuck = !closing.Wait(MaxClosingMilliseconds);
    }

    /// <summary>
    /// The sound system begins anew with each try: a busy device may be free, and the list of devices may come from a server that has ended.
    /// </summary>
    private string? TryOpen()
    {
        Close();
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, (SoftwareDrawing.isOn ? WantedFramesWhileDrawing : WantedFrames).ToString());
        var keepsDriver = driver is not null && Now - stoppedAt < RestartSeconds && SDL_GetHint(SDL_HINT_AUDIO_DRIVER) is null;
        if (keepsDriver)
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, driver);
        hasBegun = SdlSound.TryBegin(out var reason);
        if (keepsDriver)
            SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        if (!hasBegun)
            return reason;
        self = GCHandle.Alloc(this);
        var spec = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 2,
            freq = Audio.SampleRate,
        };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Feed, GCHandle.ToIntPtr(self));
        if (stream is null)
        {
            reason = SDL_GetError() ?? "";
            Close();
            return reason;
        }
        int frames;
        SDL_AudioSpec actual;
        if (SDL_GetAudioDeviceFormat(SDL_GetAudioStreamDevice(stream), &actual, &frames) && frames > 0 && actual.freq > 0)
            BufferFrames = (int)((long)frames * Audio.SampleRate / actual.freq);
        driver = SDL_GetCurrentAudioDriver();
        return null;
    }

    private void Close()
    {
        if (stream is not null)
            SDL_DestroyAudioStream(stream);
        stream = null;
        if (self.IsAllocated)
            self.Free();
        if (hasBegun)
            SdlSound.End();
        hasBegun = false;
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
