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

    /// <summary>
    /// True when the device has gone. Some go on requesting samples that nobody hears. The song's clock stands still until this is noticed, so it
    /// is asked in each frame.
    /// </summary>
    bool IsLost { get; }

    /// <summary>
    /// Opens the device in the background, because that can take seconds. The result is null when it is open, and otherwise the reason why
    /// not. It requests no samples yet.
    /// </summary>
    Task<string?> Open();

    /// <summary>Lets the open device request samples.</summary>
    void Start(AudioPull pull);

    /// <summary>Ends the requests for samples. When this returns, none is being answered. The next call to open closes the device.</summary>
    void Stop();
}
