namespace Zomvara.Game.Tests.StoryLevels;

/// <summary>
/// Plays the game from its first start on, with few keys: reads, presses on the beats, and goes to the next
/// patient who isn't cured.
/// </summary>
/// <param name="secondsLate">How late every second press on a beat comes.</param>
public sealed class Newcomer(Headless game, float secondsLate = 0)
{
    private const double SecondsBetweenPresses = 0.8;
    private const double SecondsHeld = 0.05;

    private readonly HashSet<Beat> seen = [];
    private readonly List<double> beatTimes = [];
    private scnGame? level;
    private Key? held;
    private Key last;
    private double holdUntil;
    private double quietUntil;
    private double now;

    /// <summary>Plays a frame.</summary>
    public void Frame()
    {
        if (held is { } key && now >= holdUntil)
        {
            InputFeed.KeyUp(key);
            held = null;
        }
        if (held is null && Choose() is { } next)
        {
            InputFeed.KeyDown(next);
            held = last = next;
            holdUntil = now + SecondsHeld;
            quietUntil = now + SecondsBetweenPresses;
        }
        game.Frame();
        now += 1 / 60.0;
    }

    public bool Until(Func<bool> condition, double mostSeconds)
    {
        for (var end = now + mostSeconds; now < end && !condition(); )
            Frame();
        return condition();
    }

    private Key? Choose()
    {
        if (scnBase.instance is scnGame { currentLevel: not null } playing)
            return ChooseInLevel(playing);
        if (now < quietUntil)
            return null;
        return scnBase.instance switch
        {
            // The last entry, above the first one, closes the questions of the first start.
            scnLogo { showingFirstTimeSetup: true } when last != Key.Up => Key.Up,
            scnCalibration => Key.Escape,
            scnLevelSelect ward => ChooseInWard(ward),
            _ => Key.Space,
        };
    }

    private Key? ChooseInLevel(scnGame playing)
    {
        if (level != playing)
        {
            level = playing;
            seen.Clear();
            beatTimes.Clear();
        }
        foreach (var beat in playing.beats)
            if (beat.player != ZVPlayer.CPU && !beat.unhittable && seen.Add(beat))
                beatTimes.Add(beat.inputTime + (seen.Count % 2 == 0 ? secondsLate : 0));
        if (beatTimes.RemoveAll(static time => time <= Audio.Time + 1 / 120.0) > 0)
            return Key.Space;
        if (now < quietUntil || beatTimes.Count > 0)
            return null;
        // Only lines that wait for it need a press, and the signs before and after a level.
        var isAsked =
            ZVInk.mainDialogue is { isPlaying: true, type: ZVInkType.Active }
            || playing is { levelFinishedLoading: true, startTheGameCalled: false }
            || SpeedrunValues.currentGameState == GameState.RankShown;
        return isAsked ? Key.Space : null;
    }

    private static Key? ChooseInWard(scnLevelSelect ward)
    {
        if (ward.selectedEntityIndex < 0)
            return null;
        if (ward.controlsAreLocked || ward.dialogueIsRunning)
            return Key.Space;
        var next = ward.selectableEntities.Find(static e =>
            e is SelectableCharacter patient && Persistence.GetStateFromLevel(patient.levels[Difficulty.Normal]) == LevelState.NotPassed
        );
        if (next is null || next == ward.selectedEntity)
            return Key.Space;
        return next.gamePosition.X > ward.selectedEntity.gamePosition.X ? Key.Right : Key.Left;
    }
}
