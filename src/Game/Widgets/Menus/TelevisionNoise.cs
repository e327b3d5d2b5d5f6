namespace Zomvara;

/// <summary>The noise of a television without a picture.</summary>
public static class TelevisionNoise
{
    private const float SecondsAFrame = 0.05f;

    /// <summary>For players who want a calm picture: with three pictures in turn, no place flashes more than twice a second.</summary>
    private const float CalmSecondsAFrame = 0.2f;

    /// <summary>The frame that is seen now.</summary>
    public static Sprite Of(IReadOnlyList<Sprite> frames)
    {
        var seconds = Persistence.GetReducedFlash() ? CalmSecondsAFrame : SecondsAFrame;
        return frames[(int)(Time.unscaledTime / seconds) % frames.Count];
    }
}
