using System.Text;

namespace Zomvara;

/// <summary>
/// What developers see in the corner of the picture in debug mode: the frame rate and the state of the level.
/// </summary>
public sealed class DeveloperText(scnGame scene) : ZVClass
{
    private const int BadFrameRate = 30;
    private const int GoodFrameRate = 50;

    // The count goes on when a level is loaded again.
    private static int framesElapsed;
    private static int fps;
    private static double lastTimeReference;

    /// <summary>The page of details that the keys 1 to 9 chose; 0 for none.</summary>
    private int page;

    internal static void ResetStatics()
    {
        framesElapsed = fps = 0;
        lastTimeReference = 0;
    }

    public void Update()
    {
        CountFrames();
        // In the editor, the text would cover the panels.
        if (!debugSettings.Debug || editorMode)
            return;
        // The key for 0 follows the one for 9.
        for (var number = 0; number <= 9; number++)
            if (Engine.Input.GetKeyDown(Key.Digit1 + (number + 9) % 10))
                page = number;
        ZVBase.ShowGUIText(
            $"FPS: <color={FrameRateColor}>{fps}</color> (frame #{Time.frameCount})\n"
                + $"Level: {scene.levelIdentifier}\n"
                + $"Bar: {conductor.barNumber}, {conductor.currentBeat:F2}\n"
                + $"Mistakes: {scene.mistakesManager.mistakes}\n"
                + $"Auto: {debugSettings.Auto}\n"
                + $"{scnGame.customDebugText}\n"
                + PageText()
        );
    }

    private static string FrameRateColor =>
        fps switch
        {
            < BadFrameRate => "#ff0000",
            < GoodFrameRate => "#ffff00",
            _ => "#00ff00",
        };

    private string PageText() =>
        page switch
        {
            1 => $"Mistakes: {scene.mistakesManager.mistakes}\n"
                + $"Mistake average: {scene.mistakesManager.GetAverage(ZVPlayer.BOTH)}\n"
                + $"Bar: {conductor.barNumberUpdateOnBar}\n"
                + $"Rank: {scene.currentLevel.GetRankFromMistakes()}",
            2 => "Beats:\n" + string.Join('\n', scene.beats.Select(static beat => beat.inputTime)),
            3 => ScreenText(),
            _ => "",
        };

    private static string ScreenText()
    {
        var text = new StringBuilder($"currentResolution Width: {Screen.width}, height: {Screen.height}\n");
        foreach (var mode in App.window?.monitor?.Modes() ?? [])
            text.Append($"{mode.width} x {mode.height}, {mode.refreshRate} Hz\n");
        return text.Append($"fullscreen: {App.window?.fullScreen}\nfullscreenMode: {App.window?.mode}").ToString();
    }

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
