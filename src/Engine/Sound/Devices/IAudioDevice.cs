namespace Zomvara.Engine;

/// <summary>Asks for the next samples: stereo, as many as the buffer holds.</summary>
public delegate void AudioPull(Span<float> stereo);

/// <summary>Takes buffers of sound at its own pace, on a thread of its own.</summary>
public interface IAudioDevice : IDisposable
{
    /// <summary>Seconds on a clock that never stands: the same one for the game's thread and the device's.</summary>
    double Now { get; }

    /// <summary>Samples that it takes at a time.</summary>
    int BufferFrames { get; }

    /// <summary>Opens it; the reason when that fails.</summary>
    bool TryOpen(AudioPull pull, out string reason);

    /// <summary>When this returns, nothing asks for samples any more.</summary>
    void Close();
}
