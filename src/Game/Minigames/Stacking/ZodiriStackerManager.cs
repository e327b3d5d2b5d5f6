namespace Zomvara;

/// <summary>
/// The stacking game: a bed slides to the beat of a track, and each press drops it on the others. It runs in a window of Zir's desktop, or as
/// a scene of its own.
/// </summary>
public sealed class ZodiriStackerManager : scnBase
{
    public const string Song = "sndZodiriStacker";

    /// <summary>Zir's own record.</summary>
    public const int iansHighscore = 5;

    /// <summary>The way of the sliding block in one beat.</summary>
    public const int LaneWidth = 100;
    public const int FirstBlockWidth = 40;
    public const int BlockHeight = 7;
    private const int FirstBlockX = -FirstBlockWidth / 2;
    private const int AnnouncedScores = 10;
    private const double SecondsUntilMusic = 0.1;

    /// <summary>The part of each beat in which the title is lower.</summary>
    private const float TitleDipShare = 1 / 6f;

    /// <summary>Each exact hit in a row sounds higher, in half tones. They belong to every chord of the track.</summary>
    private static readonly int[] scale = [-5, 0, 2, 4, 7, 9, 12];

    // How the game plays
    public float bpm = 75;
    public float songOffset;
    public float timingLeniency = 4;
    public int wrongBlockShowToggleNumber = 7;
    public float wrongBlockShowDurationTime = 0.06f;
    public float timeToMoveBlocksContainer = 0.3f;
    public int minScoreToMoveBlocksContainer = 3;
    public float distanceToMoveTitleImage = 3;

    /// <summary>Everything that the player sees.</summary>
    public StackerView view = null!;

    /// <summary>The computer on which the game runs, if it runs on one.</summary>
    public scnZirDesktop? zirDesktop;
    public int highestScore;

    /// <summary>By how many units the last press was early (below 0) or late.</summary>
    public int inputPrecision;
    public double dspTimeAtStart;
    public bool hasMadeFirstTap;
    public bool hasLost;
    public bool started;
    public BlockStack stack = null!;

    private AudioSource music = null!;
    private BeatCounter heard;
    private BeatCounter seen;
    private bool showsPrecision;
    private int exactInARow;

    /// <summary>The best score of earlier games.</summary>
    private int bestBefore;

    /// <summary>A double press that loses the game must not hide the result.</summary>
    private AnswerDelay resultDelay;

    public int score => stack.score;
    public float crotchetTime => 60 / bpm;

    public override InputContext inputContext => new(mousePresses: true, padPresses: true, padPauses: true);

    internal static void Register() =>
        Scenes.Register(
            GC.SceneZodiriStacker,
            static () =>
            {
                var scene = MenuStage.Make<ZodiriStackerManager>(GC.SceneZodiriStacker, Color.black);
                StackerView.Make(MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "Stacker"), scene);
            }
        );

    protected override void OnCreate()
    {
        var scene = instance;
        base.OnCreate();
        // Inside of the desktop, the desktop stays the scene.
        if (zirDesktop is not null)
            instance = scene;
        muteWhenGameUnfocused = true;
        stack = new BlockStack(FirstBlockX, FirstBlockWidth, LaneWidth, timingLeniency);
        heard = new BeatCounter(crotchetTime);
        seen = new BeatCounter(crotchetTime);
    }

    protected override void OnStart()
    {
        base.OnStart();
        bestBefore = Persistence.GetZodiriStackerScore();
        highestScore = Math.Max(iansHighscore, bestBefore);
        view.ShowStart();
        music = gameObject.AddComponent<AudioSource>();
        music.clip = AudioManager.Instance?.FindOrLoadAudioClip(Song);
        music.outputGroup = ZVUtils.GetMixerGroup(MixerPath.ZirDesktop);
        music.loop = true;
        music.volume = scrConductor.GlobalSongVolume;
        dspTimeAtStart = Audio.Time + crotchetTime * 0.5;
        music.PlayScheduled(dspTimeAtStart);
        started = true;
        SayHowToPlay();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!started)
            return;
        ResumeMusic();
        SayHowToPlay();
    }

    private static void SayHowToPlay()
    {
        var rule = ZVString.Get("zodiriStacker.description");
        Narration.Say(ZVString.Get("zodiriStacker.title") + Narration.ShortPause + rule, NarrationCategory.Navigation);
        Narration.SetInstructions(rule, NarrationActionName.ToExit);
    }

    // The desktop runs the scene's own frame step. Here it would read hidden sequences of keys twice.
    protected override void OnFrame()
    {
        ZVInput.Update();
        FollowMusic();
        if (zirDesktop is null && ZVInput.cancelPress)
            GoToLevelSelect();
        else if (zirDesktop is null or { state: ComputerState.InGame })
            FollowPlayer();
    }

    /// <summary>Called when the window opens again. The game that was left there ends, and a new one waits.</summary>
    public void RestartExternal()
    {
        if (!started)
        {
            view.ShowStart();
            return;
        }
        if (hasMadeFirstTap && !hasLost)
            EndGame(isForced: true);
        Restart();
    }

    public AudioSource? PlaySound(string sound, float volume = 1, float pitch = 1) =>
        scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(MixerPath.ZirDesktop), pitch);

    /// <summary>Goes on with the track where it would be now, so that the beats stay where they are.</summary>
    private void ResumeMusic()
    {
        if (music.clip is not { Length: > 0 } clip)
            return;
        var beats = Math.Ceiling((Audio.Time + SecondsUntilMusic - dspTimeAtStart) / crotchetTime);
        var start = beats * crotchetTime;
        music.time = (float)(start % clip.Length);
        music.PlayScheduled(dspTimeAtStart + start);
    }

    private void FollowMusic()
    {
        var time = Audio.Time - dspTimeAtStart - songOffset;
        // A press counts from when the key went down.
        heard.Follow(time - ZVCalibration.calibration_i - Engine.Input.pressAge);
        seen.Follow(time - ZVCalibration.calibration_v);
        view.DipTitle(seen.share < TitleDipShare ? distanceToMoveTitleImage : 0);
        view.MoveBlock(stack.BlockX(seen.share));
    }

    private void FollowPlayer()
    {
        if (!hasMadeFirstTap && ZVInput.downPress)
        {
            PlaySound("sndDesktopBeepD4_6");
            showsPrecision = !showsPrecision;
            view.ShowPrecision(showsPrecision);
            return;
        }
        if (!ZVInput.anyPlayerPress || ZVInput.cancelPress || Engine.Input.GetKey(Key.LeftShift))
            return;
        if (hasLost)
        {
            if (resultDelay.isOverForClicks)
                Restart();
            return;
        }
        hasMadeFirstTap = true;
        view.ShowGame();
        Place();
    }

    private void Place()
    {
        if (stack.Drop(heard.share) is not { } drop)
        {
            EndGame(isForced: false);
            return;
        }
        // At once, because the player may close the window in the middle of the best game.
        if (score > Persistence.GetZodiriStackerScore())
            Persistence.SetZodiriStackerScore(score);
        inputPrecision = drop.isEarly ? -drop.overhang : drop.overhang;
        exactInARow = drop.isExact ? exactInARow + 1 : 0;
        var step = scale[Math.Min(exactInARow, scale.Length - 1)];
        PlaySound("sndZodiriStacker_Place", pitch: ZVUtils.PitchSemitonesToPercent(step));
        view.Place(drop, score, inputPrecision);
        if (score > minScoreToMoveBlocksContainer)
            view.Climb(score - minScoreToMoveBlocksContainer, timeToMoveBlocksContainer);
        if (drop.isExact)
        {
            if (score % AnnouncedScores == 0)
                Narration.Say(Words("zodiriStacker.score"), NarrationCategory.Notification);
            return;
        }
        view.BlinkCutPiece(drop, wrongBlockShowToggleNumber, wrongBlockShowDurationTime);
        Narration.Say(
            Words("zodiriStacker.mistake")
                .Replace("[timing]", ZVString.Get(drop.isEarly ? "zodiriStacker.early" : "zodiriStacker.late"))
                .Replace("[remaining]", (drop.width * 100 / FirstBlockWidth).ToString()),
            NarrationCategory.Navigation
        );
    }

    /// <param name="isForced">The window was opened again, so the player has not lost. No jingle plays.</param>
    private void EndGame(bool isForced)
    {
        hasLost = true;
        resultDelay.Start();
        if (score > bestBefore)
            Persistence.SaveCurrentSlot();
        var isJackpot = score > highestScore && highestScore == iansHighscore;
        highestScore = Math.Max(highestScore, score);
        view.ShowGameOver(ZVString.Get("zodiriStacker.hiScore").Replace("[score]", highestScore.ToString()), isJackpot);
        if (!isForced)
            PlaySound(
                isJackpot ? "sndDesktopJingleJackpot"
                : score > bestBefore ? "sndDesktopJinglePositive"
                : "sndDesktopJingleNegative"
            );
        Narration.Say(Words("zodiriStacker.gameOverScore"), NarrationCategory.Navigation);
    }

    private void Restart()
    {
        hasLost = hasMadeFirstTap = false;
        exactInARow = 0;
        bestBefore = Persistence.GetZodiriStackerScore();
        stack.Clear();
        view.ShowStart();
    }

    private string Words(string key) =>
        ZVString.Get(key).Replace("[score]", score.ToString()).Replace("[high score]", highestScore.ToString());
}
