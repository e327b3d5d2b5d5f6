using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>Records one channel from the player's microphone, from when it is opened until it is closed.</summary>
public sealed unsafe class Microphone : IDisposable
{
    private SDL_AudioStream* stream;

    private Microphone(SDL_AudioStream* stream) => this.stream = stream;

    /// <summary>Begins to record. Returns null and the reason if there is no microphone.</summary>
    /// <param name="frequency">Samples a second.</param>
    public static Microphone? Open(int frequency, out string reason)
    {
        if (!SdlSound.TryBegin(out reason))
            return null;
        var spec = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 1,
            freq = frequency,
        };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &spec, null, 0);
        if (stream is not null && SDL_ResumeAudioStreamDevice(stream))
            return new Microphone(stream);
        reason = SDL_GetError() ?? "";
        if (stream is not null)
            SDL_DestroyAudioStream(stream);
        SdlSound.End();
        return null;
    }

    /// <summary>Takes what was recorded since the last call, from the oldest sample on. Returns the number of samples.</summary>
    public int Read(Span<float> samples)
    {
        if (stream is null || samples.IsEmpty)
            return 0;
        fixed (float* into = samples)
            return Math.Max(0, SDL_GetAudioStreamData(stream, (nint)into, samples.Length * sizeof(float))) / sizeof(float);
    }

    public void Dispose()
    {
        if (stream is null)
            return;
        SDL_DestroyAudioStream(stream);
        stream = null;
        SdlSound.End();
    }
}
