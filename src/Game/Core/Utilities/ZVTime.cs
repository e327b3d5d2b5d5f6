namespace Zomvara;

/// <summary>Steps of frame time that respect the game's two kinds of pause, and the speed of the level.</summary>
public static class ZVTime
{
    /// <summary>1.5 plays the level half as fast again.</summary>
    public static float speed = 1;

    /// <summary>The number of this frame: the same for every step in it.</summary>
    public static int currentFrame => Time.frameCount;

    /// <summary>A level stops the picture, but not the sound.</summary>
    public static bool fakePauseEverything;

    /// <summary>Real seconds since the last frame; 0 in either pause.</summary>
    public static float deltaTimeIndependentPauseAffected => Audio.Paused ? 0 : unscaledDeltaTime;

    /// <summary>The same, but a pause of the sound does not stop it: menus go on.</summary>
    public static float unscaledDeltaTime => fakePauseEverything ? 0 : Time.unscaledDeltaTime;

    public static float deltaTimeWithMaximumSpeed =>
        Audio.Paused || fakePauseEverything ? 0 : Time.deltaTime * MathF.Max(Time.timeScale, 1);

    internal static void ResetStatics()
    {
        speed = 1;
        fakePauseEverything = false;
    }
}
