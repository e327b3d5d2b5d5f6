using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

/// <summary>Plays the game by keys alone: reads, presses on the beats, and goes in the ward where the test sends him.</summary>
/// <param name="letsVuzuzGo">His answer when she shows her ticket.</param>
public sealed class Newcomer(Headless game, bool letsVuzuzGo = false)
{
    private const double FrameSeconds = 1.0 / 60;
    private const double SecondsBetweenKeys = 0.8;
    private const double SecondsHeld = 0.03;

    /// <summary>Whoever has the controls for so long keeps them: the story has nothing more to show.</summary>
    private const double SecondsToBeFree = 1;
    private const double LongestVisitSeconds = 1800;

    private readonly int linesOfStartup = game.Lines.Count;
    private readonly List<string> scenes = [];
    private readonly HashSet<Beat> pressed = [];
    private scnGame? level;
    private string? goal;
    private Key? held;
    private Key last;

    /// <summary>The beat for which he holds the key.</summary>
    private Beat? hold;
    private double holdUntil;
    private double quietUntil;
    private double now;

    public override string ToString() =>
        scnBase.instance switch
        {
            scnGame playing => $"{playing.levelIdentifier}, bar {scrConductor.instance?.barNumber}, {Dialogue}",
            scnLevelSelect { selectedEntityIndex: >= 0 } ward =>
                $"at {ward.selectedEntity.id}, {(ward.isNight ? "night" : "day")}, controls locked: {ward.controlsAreLocked}, {Dialogue}",
            _ => Scenes.Active.name,
        };

    /// <summary>The warnings and errors since he began.</summary>
    public string[] Complaints => Play.ComplaintsIn(game.Lines.Skip(linesOfStartup));

    /// <summary>
    /// Goes to somebody or something in this ward and chooses it; "1-1N" is the night shift of 1-1. Returns the names of the levels and
    /// cutscenes that follow, until he can move again or the story is over.
    /// </summary>
    public string Visit(string whom)
    {
        goal = whom;
        return PlayOn();
    }

    /// <summary>Plays until he can move in the ward or the story is over. Returns the names of the levels and cutscenes on the way.</summary>
    public string PlayOn()
    {
        scenes.Clear();
        var (begin, freeSince) = (now, now);
        while (now - freeSince < SecondsToBeFree)
        {
            Frame();
            if (goal is not null || !IsFree)
                freeSince = now;
            if (now - begin > LongestVisitSeconds)
                throw new TimeoutException($"The story doesn't go on after {string.Join(' ', scenes)}: {this}");
        }
        return string.Join(' ', scenes);
    }

    private bool IsFree =>
        scnBase.instance switch
        {
            scnLevelSelect { selectedEntityIndex: >= 0 } ward => !ward.controlsAreLocked
                && !ward.dialogueIsRunning
                && !ward.dialogueIsPlaying,
            scnMenu => scenes.Contains(nameof(Level.HelpingHands)),
            _ => false,
        };

    private static string Dialogue => ZVInk.mainDialogue is { isPlaying: true } talk ? "talk " + talk.currentKnot : "no talk";

    /// <summary>The coming frame judges a press by its own time, so that of the nearest frame is the least off.</summary>
    private static double Soon => Audio.Time + 1.5 * FrameSeconds;

    private void Frame()
    {
        if (held is { } key && (hold is { dead: false } ? hold.releaseTime <= Soon : now >= holdUntil))
        {
            InputFeed.KeyUp(key);
            held = null;
            hold = null;
        }
        if (held is null && Choose() is { } next)
        {
            InputFeed.KeyDown(next);
            held = last = next;
            holdUntil = now + SecondsHeld;
            quietUntil = now + SecondsBetweenKeys;
        }
        game.Frame(FrameSeconds);
        now += FrameSeconds;
        if (scnBase.instance is not scnGame { currentLevel: not null } playing || playing == level)
            return;
        level = playing;
        pressed.Clear();
        scenes.Add(playing.levelIdentifier);
    }

    private Key? Choose()
    {
        if (scnBase.instance is scnGame playing)
            return playing == level ? ChooseInLevel(playing) : null;
        if (now < quietUntil)
            return null;
        return scnBase.instance switch
        {
            // The last entry, above the first one, closes the questions of the first start.
            scnLogo { showingFirstTimeSetup: true } when last != Key.Up => Key.Up,
            scnCalibration => Key.Escape,
            scnLevelSelect ward => ChooseInWard(ward),
            scnMenu when IsFree => null,
            _ => Key.Space,
        };
    }

    private Key? ChooseInLevel(scnGame playing)
    {
        var isDue = false;
        var isWaiting = false;
        foreach (var beat in playing.beats)
        {
            if (beat.player == ZVPlayer.CPU || beat.unhittable || beat.bomb || pressed.Contains(beat))
                continue;
            if (beat.inputTime > Soon)
            {
                isWaiting = true;
                continue;
            }
            isDue = true;
            pressed.Add(beat);
            if (beat.isHeldClap)
                hold = beat;
        }
        if (isDue)
            return Key.Space;
        var waitsForStart = playing is { levelFinishedLoading: true, startTheGameCalled: false };
        if (isWaiting || now < quietUntil || !(waitsForStart || Play.IsAsked))
            return null;
        // The second answer lets her go.
        var chooses = ZVInk.mainDialogue?.story?.CurrentChoices.Count > 0;
        return letsVuzuzGo && chooses && last != Key.Down ? Key.Down : Key.Space;
    }

    private Key? ChooseInWard(scnLevelSelect ward)
    {
        if (ward.dialogueIsPlaying || ward.heartMonitor.visible)
            return Key.Space;
        if (goal is null || !IsFree)
            return null;
        var target = ward.GetSelectableEntity(goal.TrimEnd('N'));
        if (target is null || !ward.IsEntitySelectable(target))
            throw new InvalidOperationException($"{goal} can't be chosen: {this}");
        if (target != ward.selectedEntity)
            return target.gamePosition.X > ward.selectedEntity.gamePosition.X ? Key.Right : Key.Left;
        if (target is SelectableCharacter && goal.EndsWith('N') != ward.isNight)
            return Key.Down;
        goal = null;
        return Key.Space;
    }
}
