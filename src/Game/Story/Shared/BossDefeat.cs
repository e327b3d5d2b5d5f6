namespace Zomvara;

/// <summary>
/// How the fights are lost: the heart breaks, a spotlight finds the boss, the boss has something to say, and the level is left. The level
/// calls it in its FailLevel and then returns true.
/// </summary>
public sealed class BossDefeat(LevelBase level, params scrChar?[] bosses) : ZVClass
{
    // Seconds after the failure, whatever the speed of the level.
    private const float FinalCrackAfter = 2;
    private const float SignAfter = 2.2f;
    private const float SpotlightAfter = 3;
    private const float GameOverPoseAfter = 5;
    private const float DialogueAfter = 8;

    /// <summary>Told to players who use narration when the spotlight goes on.</summary>
    public string description = "";

    /// <summary>Where in the picture the boss stands.</summary>
    public float bossX;

    /// <summary>How loud the spotlight goes on.</summary>
    public float switchVolume = 1;

    /// <summary>Nothing shakes, and the boss has no pose for it.</summary>
    public bool isCalm;

    /// <param name="dialogue">Plays what the boss says, and leaves the level after it.</param>
    public void Play(RowEntity? patient, Action dialogue)
    {
        LevelFailure.SaveRank(game.levelIdentifier);
        Vfx.fxGlitch.visible = Vfx.fxNoise.visible = false;
        level.failedLevel = true;
        // A press of the bar before may be missed when a talk has begun.
        ink.Stop(instant: true);
        if (!isCalm)
        {
            StoryStage.FlashAlways();
            Vfx.ShakeCam(30, 20, 0);
            LevelBase.AfterInLevel(GameOverPoseAfter, () => Pose("gameover"));
        }
        Vfx.KillFlashTextUIAnimations();
        foreach (var boss in bosses)
            boss?.KeepMoving();

        if (patient.Exists())
            LevelBase.AfterInLevel(FinalCrackAfter, () => LevelFailure.Break(patient));
        LevelBase.AfterInLevel(SpotlightAfter, ShowBoss);
        LevelBase.AfterInLevel(SignAfter, TellToRestart);
        LevelBase.AfterInLevel(DialogueAfter, dialogue);
        scrExecuteOnPeriodicBeat.Clear();
    }

    /// <summary>Says how to try again, until the level is left. The sign hangs at the edge that the dialogue leaves free.</summary>
    public static void TellToRestart()
    {
        game.currentLevel.ShowHealth(false, 1);
        if (ink.anchorY < 0.5f)
            game.statusText.HangFromTop();
        game.statusText.ShowPause("status.bossFailRestart");
        game.statusText.hideTextAfterSomeTime = false;
    }

    /// <param name="x">Where in the picture it stands; -1 for where it was before.</param>
    public static void PointSpotlightAt(float x, float switchVolume = 1) =>
        Vfx.SpotlightFocusFromCenter(x, 0.5f, playSwitchSound: true, ZVUtils.GetMixerGroup("FeedbackSoundsParent"), switchVolume);

    private void ShowBoss()
    {
        PointSpotlightAt(bossX, switchVolume);
        if (description != "")
            level.NarrateDescription(description);
    }

    private void Pose(string expression)
    {
        foreach (var boss in bosses)
            boss?.PlayExpression(expression);
    }
}
