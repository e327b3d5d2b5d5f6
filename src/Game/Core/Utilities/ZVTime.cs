namespace Zomvara;

/// <summary>Frame times that respect the game's two kinds of pause, and the speed of the level.</summary>
public static class ZVTime
{
    /// <summary>The playback speed of the level. 1 is normal, 1.5 is half as fast again.</summary>
    public static float speed = 1;

    /// <summary>The number of this frame: the same for every step in it.</summary>
    public static int currentFrame => Time.frameCount;

    /// <summary>Levels set this to stop the picture while the sound plays on.</summary>
    public static bool fakePauseEverything;

    /// <summary>Real seconds since the last frame; 0 in either kind of pause.</summary>
    public static float deltaTimeIndependentPauseAffected => Audio.Paused ? 0 : unscaledDeltaTime;

    /// <summary>Real seconds since the last frame. A pause of the sound doesn't stop it, so menus go on.</summary>
    public static float unscaledDeltaTime => fakePauseEverything ? 0 : Time.unscaledDeltaTime;

    public static float deltaTimeWithMaximumSpeed =>
        Audio.Paused || fakePauseEverything ? 0 : Time.deltaTime * MathF.Max(Time.timeScale, 1);

    internal static void ResetStatics()
    {
        speed = 1;
        fakePauseEverything = false;
    }
}
