namespace Zomvara.Engine;

/// <summary>Fills a buffer with the next stereo samples.</summary>
public delegate void AudioPull(Span<float> stereo);

/// <summary>A sound device, which requests buffers at its own pace and on its own thread.</summary>
public interface IAudioDevice : IDisposable
{
    /// <summary>The time in seconds on a clock that never stops. All threads use the same one.</summary>
    double Now { get; }

    /// <summary>The number of samples in a buffer.</summary>
    int BufferFrames { get; }

    /// <summary>Opens the device, or returns false and the reason.</summary>
    bool TryOpen(AudioPull pull, out string reason);

    /// <summary>Closes the device. After that it requests no more samples.</summary>
    void Close();
}
