namespace Zomvara;

/// <summary>
/// What developers see in the corner of the picture: messages, and in debug mode the frame rate and the state of the level.
/// </summary>
public sealed class DeveloperText(scnGame scene) : ZVClass
{
    private const int BadFrameRate = 30;
    private const int GoodFrameRate = 50;

    // The count goes on when a level is loaded again.
    private static int framesElapsed;
    private static int fps;
    private static double lastTimeReference;

    internal static void ResetStatics()
    {
        framesElapsed = fps = 0;
        lastTimeReference = 0;
    }

    public void Update()
    {
        CountFrames();
        if (scene.DebugMessage != "")
            ZVBase.ShowGUIText(scene.DebugMessage);
        if (!debugSettings.Debug)
            return;
        ZVBase.ShowGUIText(
            $"FPS: <color={FrameRateColor}>{fps}</color> (frame #{Time.frameCount})\n"
                + $"Level: {scene.levelIdentifier}\n"
                + $"Bar: {conductor.barNumber}, {conductor.currentBeat:F2}\n"
                + $"Mistakes: {scene.mistakesManager.mistakes}\n"
                + $"Auto: {debugSettings.Auto}\n"
                + scnGame.customDebugText
        );
    }

    private static string FrameRateColor =>
        fps switch
        {
            < BadFrameRate => "#ff0000",
            < GoodFrameRate => "#ffff00",
            _ => "#00ff00",
        };

    private static void CountFrames()
    {
        framesElapsed++;
        if (Time.realtimeSinceStartup - lastTimeReference < 1)
            return;
        fps = framesElapsed;
        framesElapsed = 0;
        lastTimeReference = Math.Max(lastTimeReference + 1, Time.realtimeSinceStartup - 1);
    }
}
