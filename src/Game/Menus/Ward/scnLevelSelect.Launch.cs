/*
 * Takes the player from the ward into a level in timed steps. GoToLevelSequence locks the
 * controls, plays the sound and lets song and ambiences fade; a timer then calls LeaveFor, which
 * covers the picture, and a second timer calls Start, which changes the scene. Nothing on this way
 * unlocks the controls again.
 */
namespace Zomvara;

// From the patient into the level.
public sealed partial class scnLevelSelect
{
    private const float WipeSeconds = 2;
    private const float FastShare = 0.25f;
    private const float DarkSeconds = 0.5f;

    /// <summary>Starts the story level of that name.</summary>
    public void GoToLevelSequence(string levelToGo)
    {
        // Both the factor for the wipe and the seconds of the first wait and the fades. The whole
        // way normally takes 1 + 2 + 0.5 = 3.5 seconds; with the fast menu it is 0.25 + 0.5 + 0.5
        // = 1.25, as the dark pause isn't shortened.
        var share = Persistence.GetFastMenu() ? FastShare : 1;
        var level = LevelSelector.LevelFromString(levelToGo);
        // A level without metadata gives null here and so counts as no boss.
        var isBoss = GC.levelMetadata.GetValueOrDefault(level)?.type == LevelType.Boss;
        controlsAreLocked = true;
        Persistence.SetPlayedPassedLevelCutscene(value: false);
        var sound = LevelSelectPlaySound(isBoss ? "sndMenuSelectBoss" : "sndMenuSelect");
        Narration.Say(ZVString.Get("common.startLevelButton"), NarrationCategory.Navigation);
        patientQuote.Hide();
        partnerLink.Hide();
        conductor.StopSong(share);
        StopAllAmbiences(share);
        if (!Persistence.GetReducedFlash())
            Vfx.Flash(scrVfxControl.TopCameraIndex, 0.5f, 1);
        if (level == Level.Montage)
        {
            heartMonitor.Hide();
            OpenSpotlight();
        }
        if (selectedPatient?.animation is { } book && book.character.ToString().StartsWith("Book", StringComparison.Ordinal))
            book.PlayExpression("open");
        Timer.Add(() => LeaveFor(level, levelToGo, isBoss, sound, WipeSeconds * share), share);
    }

    private void LeaveFor(Level level, string name, bool isBoss, AudioSource? sound, float seconds)
    {
        if (sound.Exists())
            Tween.To(() => sound.volume, v => sound.volume = v, 0, seconds, new() { unscaled = true, target = sound });
        // The montage has the camera's rise instead of a wipe; Level.None gets neither.
        if (level == Level.Montage)
            Rise(seconds);
        else if (level != Level.None)
            levelWipe.Close(seconds, isBoss);
        if (!scnGame.loadDogMode)
            Persistence.SetLastPlayedLevel(name);
        Timer.Add(() => Start(level, name), seconds + DarkSeconds);
    }

    private static void Start(Level level, string name)
    {
        if (level == Level.RozezoZideruzedori)
            GoToRozezoZideruzedori();
        else
        {
            // BrightStillness for two players never asks for the tutorial, nor does a level at
            // another speed.
            var isAlone = !GC.twoPlayerMode || level != Level.BrightStillness;
            GoToLevel(name, attemptToLoadTutorial: scnGame.levelSpeed == GC.NormalLevelSpeed && isAlone);
        }
    }

    /// <summary>The way to the player's own bed: the camera rises into the dark.</summary>
    private void Rise(float seconds)
    {
        const float Height = 10;
        const float Nearness = 5;
        cameraObject.transform.TweenLocalY(Height, seconds, new() { ease = Ease.InSine, unscaled = true });
        var camera = wrldCamera!;
        // The final size is worked out once, before the tween runs, so the view ends at a fifth of
        // its first size.
        Tween.To(
            () => camera.orthographicSize,
            size => camera.orthographicSize = size,
            camera.orthographicSize / Nearness,
            seconds,
            new()
            {
                ease = Ease.InSine,
                unscaled = true,
                target = camera,
            }
        );
        StartFadeOut(seconds);
    }
}
