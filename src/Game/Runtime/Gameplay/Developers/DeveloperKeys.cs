/*
 * Maps key presses to test actions on the running level. The constructor fills two tables of keys
 * and actions; Update walks the first one, and the second as well while Control is held. Update
 * doesn't check Shift itself and relies on its caller for that, whereas the static
 * SwitchOffsetDisplays checks it and needs no instance. Most switches flip a shared setting and
 * report the new value on the LED sign.
 */
namespace Zomvara;

/// <summary>Keys with which developers test a level. All of them need Shift.</summary>
public sealed class DeveloperKeys : ZVClass
{
    /// <summary>
    /// An index into the rows, counted from zero: K and Y act on the second row, so the level needs
    /// at least two.
    /// </summary>
    private const int TestedRow = 1;
    private const int MistakesToFail = 50;

    private readonly scnGame scene;
    private readonly (Key key, Action action)[] keys;
    private readonly (Key key, Action action)[] keysWithControl;

    public DeveloperKeys(scnGame scene)
    {
        this.scene = scene;
        // An assignment inside a call flips the setting and passes on its new value, so the sign
        // shows the state after the press. The lambdas look up the conductor when the key is
        // pressed, not when the table is built.
        keys =
        [
            (Key.A, ToggleAutoplay),
            (Key.B, () => ShowSwitch("BEATSOUNDS", debugSettings.BeatSounds = !debugSettings.BeatSounds)),
            (Key.F, () => ShowSwitch("STAY ON BAR", conductor.stayOnBar = !conductor.stayOnBar)),
            (Key.H, () => scene.HealRowsToMinimum(3)),
            (Key.K, () => HurtTestedRow(times: 1, crack: 5, ignoreBossCase: false)),
            (Key.L, RunActionsThatWaitForHits),
            (Key.M, () => ShowSwitch("NURSE COUNT", scene.nurseCount = !scene.nurseCount)),
            (Key.I, static () => Persistence.SetInstantDialogue(debugSettings.InstantDialogue = !debugSettings.InstantDialogue)),
            (Key.P, scene.ReviveDeadRows),
            (Key.U, () => scene.handControllerOnTop.Show(false)),
            (Key.V, () => scene.handControllerOnTop.Show(true)),
            (Key.W, scene.WinLevel),
            (Key.Y, FailByMistakes),
            (Key.Quote, () => scene.StopBeats(killHalfwayPlayingSounds: true, -1)),
            (Key.RightBracket, static () => conductor.ScrubToNextBar()),
            (Key.Digit9, static () => conductor.ScrubToNextBar()),
            (Key.Slash, () => scene.StartRoutine(conductor.ScrubToBarNum(scene.barToSkipToOnSlash))),
            (Key.Period, static () => conductor.ToggleMuteCurrentSong()),
        ];
        keysWithControl = [(Key.LeftBracket, () => ChangeSpeed(0.5f)), (Key.RightBracket, () => ChangeSpeed(2))];
    }

    /// <summary>Runs in each frame in which Shift is held.</summary>
    public void Update()
    {
        // Control adds to this table and doesn't replace it: with Control, RightBracket first
        // jumps to the next bar and then doubles the speed.
        RunPressed(keys);
        if (Engine.Input.control)
            RunPressed(keysWithControl);

        static void RunPressed((Key key, Action action)[] keys)
        {
            foreach (var (key, action) in keys)
                if (Engine.Input.GetKeyDown(key))
                    action();
        }
    }

    /// <summary>In the editor, Shift with O or C shows by how much presses are off.</summary>
    public static void SwitchOffsetDisplays()
    {
        // Control rules these out, so combinations of Control, Shift and the same letters remain
        // free for other uses.
        if (!Engine.Input.shift || Engine.Input.control)
            return;
        if (Engine.Input.GetKeyDown(Key.O))
        {
            // Flipped first, then stored and shown, so that all three agree.
            GC.showAbsoluteOffsets = !GC.showAbsoluteOffsets;
            Persistence.SetFrameOffsets(GC.showAbsoluteOffsets);
            ShowOnSign("frameOffsets", GC.showAbsoluteOffsets);
        }
        if (Engine.Input.GetKeyDown(Key.C))
        {
            GC.d_showMarginsNumerically = !GC.d_showMarginsNumerically;
            Persistence.SetErrorMargins(GC.d_showMarginsNumerically);
            ShowOnSign("errorMargins", GC.d_showMarginsNumerically);
        }

        // Builds the key of a translated text: "frameOffsets" switched on gives
        // "status.frameOffsets.On".
        static void ShowOnSign(string setting, bool on) => LEDSign.status = ZVString.Get($"status.{setting}.{(on ? "On" : "Off")}");
    }

    public static void ToggleAutoplay()
    {
        debugSettings.Auto = !debugSettings.Auto;
        LEDSign.status = debugSettings.Auto ? "autoplay on!" : "autoplay off!";
    }

    private static void ShowSwitch(string name, bool on) => LEDSign.status = $"{name} {(on ? "ON" : "OFF")}!";

    private void ChangeSpeed(float factor)
    {
        // Dividing takes the player's own speed out before the factor is applied: a visual speed
        // of 3 at a ZVTime.speed of 1.5 with factor 2 passes on 4. The sign then reads the time
        // scale, so it has to come after this call.
        scene.SetVisualSpeed(scene.visualSpeed / ZVTime.speed * factor);
        LEDSign.status = $"SPEED IS NOW {Time.timeScale}";
    }

    private void FailByMistakes()
    {
        // Fifty is only an upper limit, as the loop ends early once the row has no patient. The
        // game over screen advances afterwards in either case.
        HurtTestedRow(MistakesToFail, crack: 1, ignoreBossCase: true);
        scene.rankscreen.AdvanceGameover(isPlayer: false);
    }

    private void HurtTestedRow(int times, float crack, bool ignoreBossCase)
    {
        var row = scene.rows[TestedRow];
        // The patient is looked up again in each round, because a mistake or crack may take it
        // away. A row without one is left untouched.
        for (var i = 0; i < times && row.ent is { } patient; i++)
        {
            scene.OnMistakeOrHeal(0, 1, row);
            patient.CrackAdvance(crack, ignoreBossCase);
        }
    }

    private static void RunActionsThatWaitForHits()
    {
        // The copy keeps the loop valid while actions and Remove change the conductor's list.
        foreach (var waiting in conductor.executes.OfType<scrExecuteOnHit>().Where(static e => e.hitType == HitType.Hit).ToArray())
        {
            waiting.action?.Invoke();
            // A negative row number becomes 0, so an action that isn't tied to a row still gets a
            // usable index.
            waiting.hitActionWithRow?.Invoke(Math.Max(0, waiting.rowID));
            // Only a persistent action without autodelete stays and can run again at the next
            // press.
            if (!waiting.persistent || waiting.autodelete)
                waiting.Remove();
        }
    }
}
