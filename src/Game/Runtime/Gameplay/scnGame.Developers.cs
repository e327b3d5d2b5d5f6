/*
 * Gives developers keys that change a running level and a text to watch it by. DeveloperKeys reads
 * the keys pressed in this frame and mostly hands on to other methods of the scene; SpeedUp,
 * HurtTestedRow and HitEverythingThatWaits do what takes more than one call. ShowDeveloperText
 * also counts the frames, so it must run once in each frame for the rate to be right.
 */
namespace Zomvara;

/// <summary>Keys and texts for developers. The keys go with Shift.</summary>
public partial class scnGame
{
    private const int TestedRow = 1;
    private const int ManyMistakes = 50;
    private const int FewFrames = 30;
    private const int EnoughFrames = 50;

    // Frames of this second, and of the last whole one

    // Frames of this second, and of the last whole one
    private static int framesElapsed;

    // Frames of this second, and of the last whole one
    private static int fps;
    private static double lastTimeReference;

    /// <summary>
    /// The checks are independent: several keys pressed in one frame act one after the other. A
    /// toggle hands on the value of its own assignment, so the sign shows the new state.
    /// </summary>
    private void DeveloperKeys()
    {
        var control = Engine.Input.control;
        if (Down(Key.A))
            ToggleAutoplay();
        if (Down(Key.B))
            Say("BEATSOUNDS", debugSettings.BeatSounds = !debugSettings.BeatSounds);
        if (Down(Key.F))
            Say("STAY ON BAR", conductor.stayOnBar = !conductor.stayOnBar);
        if (Down(Key.H))
            HealRowsToMinimum(3);
        if (Down(Key.K))
            HurtTestedRow(1, 5, ignoreBossCase: false);
        if (Down(Key.L))
            HitEverythingThatWaits();
        if (Down(Key.M))
            Say("NURSE COUNT", nurseCount = !nurseCount);
        if (Down(Key.I))
            Persistence.SetInstantDialogue(debugSettings.InstantDialogue = !debugSettings.InstantDialogue);
        if (Down(Key.P))
            ReviveDeadRows();
        if (Down(Key.U))
            handControllerOnTop.Show(false);
        if (Down(Key.V))
            handControllerOnTop.Show(true);
        if (Down(Key.W))
            WinLevel();
        if (Down(Key.Y))
        {
            HurtTestedRow(ManyMistakes, 1, ignoreBossCase: true);
            rankscreen.AdvanceGameover(isPlayer: false);
        }
        if (Down(Key.Quote))
            StopBeats(killHalfwayPlayingSounds: true, -1);
        if (Down(Key.RightBracket) || Down(Key.Digit9))
            conductor.ScrubToNextBar();
        if (Down(Key.Slash))
            StartRoutine(conductor.ScrubToBarNum(barToSkipToOnSlash));
        if (Down(Key.Period))
            conductor.ToggleMuteCurrentSong();
        if (control && Down(Key.LeftBracket))
            SpeedUp(0.5f);
        if (control && Down(Key.RightBracket))
            SpeedUp(2);

        static bool Down(Key key) => Engine.Input.GetKeyDown(key);
        static void Say(string what, bool on) => LEDSign.status = $"{what} {(on ? "ON" : "OFF")}!";
    }

    private void SpeedUp(float factor)
    {
        // The current speed goes in without ZVTime.speed: with visualSpeed 3, ZVTime.speed 1.5 and
        // factor 2, the argument is 3 / 1.5 * 2 = 4.
        SetVisualSpeed(visualSpeed / ZVTime.speed * factor);
        LEDSign.status = $"SPEED IS NOW {Time.timeScale}";
    }

    private void HurtTestedRow(int times, float crack, bool ignoreBossCase)
    {
        // The entity is looked up before each round, so the loop ends early once the row has none.
        for (var i = 0; i < times && rows[TestedRow].ent is { } drawn; i++)
        {
            OnMistakeOrHeal(0, 1, rows[TestedRow]);
            drawn.CrackAdvance(crack, ignoreBossCase);
        }
    }

    private void HitEverythingThatWaits()
    {
        // The loop walks over a copy, because the actions and Remove can change the list
        // meanwhile.
        foreach (var waiting in conductor.executes.OfType<scrExecuteOnHit>().Where(static e => e.hitType == HitType.Hit).ToArray())
        {
            waiting.action?.Invoke();
            // A negative row number is passed on as row 0.
            waiting.hitActionWithRow?.Invoke(Math.Max(0, waiting.rowID));
            if (!waiting.persistent || waiting.autodelete)
                waiting.Remove();
        }
    }

    private void ShowDeveloperText()
    {
        framesElapsed++;
        if (Time.realtimeSinceStartup - lastTimeReference >= 1)
        {
            fps = framesElapsed;
            framesElapsed = 0;
            // A step of exactly one second keeps the surplus: from 10, a frame at 11.02 leads to
            // 11. After a stall the other value wins: a frame at 15 leads to 14, so at most one
            // more update follows at once, not four.
            lastTimeReference = Math.Max(lastTimeReference + 1, Time.realtimeSinceStartup - 1);
        }
        if (DebugMessage != "")
            ShowGUIText(DebugMessage);
        if (!debugSettings.Debug)
            return;
        var color =
            fps < FewFrames ? "#ff0000"
            : fps < EnoughFrames ? "#ffff00"
            : "#00ff00";
        ShowGUIText(
            $"FPS: <color={color}>{fps}</color> (frame #{Time.frameCount})\nLevel: {levelIdentifier}\nBar: {conductor.barNumber}, {conductor.currentBeat:F2}\n"
                + $"Mistakes: {mistakesManager.mistakes}\nAuto: {debugSettings.Auto}\n{customDebugText}"
        );
    }
}
