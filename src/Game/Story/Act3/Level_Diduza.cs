using System.Numerics;

namespace Zomvara;

/// <summary>
/// The third boss is sung. Vuzuz runs the length of the house to stop the scissors, past the Rizodovozes and the Minister, each in a strip
/// of their own. What she then has to say takes six notes, and the seventh waits for the player. This part lays the beats.
/// </summary>
public sealed partial class Level_Diduza : LevelBase
{
    private const float BPM = 100;

    /// <summary>A limp: the second of two beats comes late.</summary>
    private const float Shuffle = 1.3333334f;
    private const float Triplet = 1 / 3f;

    /// <summary>The last press is made, and Zir comes running.</summary>
    private const int OutroBar = 33;

    /// <summary>Whoever loses goes on here, where nothing but the rank is left.</summary>
    private const int RankBar = 900;

    /// <summary>Her last words, a syllable a beat, in seconds of the song. She waits for the last of them.</summary>
    private static readonly float[][] codaTimes =
    [
        [149.1135f, 149.3457f, 149.6244f, 150.6693f, 150.7389f, 150.9943f, 151.2962f],
        [152.3922f, 152.619f, 152.8638f, 153.0727f, 153.6997f, 153.9551f, 154.2105f],
        [155.0288f, 155.3146f, 155.6164f, 155.8486f, 156.5059f, 156.7381f, 157.0167f],
        [157.8991f, 158.1313f, 158.4332f, 158.6653f, 159.2923f, 159.4316f, 159.7103f],
        [163.3357f, 163.6014f, 163.8582f, 164.707f, 164.9682f, 165.421f, 165.7867f],
        [166.7142f, 166.9754f, 167.3541f, 167.5282f, 168.3642f, 168.5557f, 168.7995f],
        [170.5326f, 170.8286f, 170.968f, 171.264f, 172.3218f, 172.496f, 172.7572f],
        [175.4311f, 176.1652f, 177.0405f, 177.5281f, 178.798f, 179.4392f, 181.4392f],
    ];

    private readonly BarTable bars = new();
    private readonly RunningWard run = new();
    private DiduzaWords words = null!;
    private ZVBossStageText mBossStageText = null!;
    private BeatClassic? finalBeat;

    private RowEntity vuzuzRow = null!;
    private scrChar vuzuz = null!;
    private scrChar patient2 = null!;
    private scrChar politician = null!;
    private scrChar mrRizodovozDummy = null!;
    private scrChar zirDummy = null!;

    /// <summary>One of two players who would have lost alone leaves the race to the other.</summary>
    private bool isLost
    {
        get
        {
            var limit = rankLowerBounds[Rank.B];
            if (GC.twoPlayerMode && MathF.Max(numMistakesP1, numMistakesP2) > limit)
                return MathF.Min(numMistakesP1, numMistakesP2) > limit;
            return IsLostBy(limit);
        }
    }

    /// <summary>The hearts crack with the mistakes, as in levels that are no fight.</summary>
    public override bool shouldMakeHealthBar => false;
    public override bool stripsFollowSingleRows => true;

    /// <summary>The race forgives less than the fights.</summary>
    protected override float largestShareOfOne => 0.75f;

    public override void Init()
    {
        dogMode = scnGame.loadDogMode;
        var chineseVoice = ZVString.voiceLanguage == SystemLanguage.Chinese && !dogMode;
        songsUsed =
            chineseVoice ? ["sndDiduzaPart1ChineseFull", "sndDiduzaPart2Chinese"]
            : dogMode ? ["sndDiduzaDog", "sndDidUzaBar39"]
            : ["sndDidUzaBar1", "sndDidUzaBar39"];
        rankLowerBounds = [100, 20, 15, 8, 3, 0];
        showHitstripOnlyOnActiveBeats = true;
        multiroom = true;
        cutsceneBarsDesc = [(0, 22)];
        wonBar = OutroBar;
        heartExplodeMultiplier = 0.5f;
        hideHandsAfterStart = true;
        marginFeedback.liesOnBlanket = true;
        mBossStageText = LoadLevelAsset<ZVBossStageText>();
        mBossStageText.transform.localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 20);
        // It slides over both strips. The rooms' own cameras look elsewhere.
        foreach (var words in mBossStageText.GetComponentsInChildren<TextMesh>(includeInactive: true))
            words.gameObject.layer = GC.GameHUDLayer;
        if (dogMode)
        {
            customGameoverHeader = ZVString.Get("rankscreen.dogtor");
            customGameoverDescription = ZVString.Get("rankscreen.dogtorCongratulations");
        }
        WriteChart();
        WriteScenes();
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>Says whether the doctor was there in time.</summary>
    public void SetEnding(bool didPlayerWin)
    {
        if (didPlayerWin)
            return;
        failedLevel = true;
        customGameoverHeader = ZVString.Get("rankscreen.levelFailed");
        customGameoverDescription = ZVString.Get("diduza.tryAgain");
    }

    // The beats. Everybody sings seven syllables, and the last of them is the press.

    private void WriteChart()
    {
        bars.Before(1, SetUp);
        bars.Before(2, ShowTitle);
        bars.Before(2, () => StoryStage.PlayCue(GC.PatientConnectSound, 2, 7));
        bars.Before(3, () => OnBeatClassic(2, 2, 1, 0.5f, beatType: SwingBeatType.SwingSimpleThird));
        bars.Before(6, () => StoryStage.PlayCue(GC.PatientConnectSound, 1, 7));
        bars.Before(7, () => game.OffBeat(2));
        bars.Before([7, 13], () => LoopSlowly(11, 1));
        bars.Before(9, () => game.OffBeat(11));
        bars.Before(9, () => OnBeatClassic(1, 1, 1, 0.5f, beatType: SwingBeatType.SwingSimpleThird));
        bars.Before(11, () => Sing(2, 4));
        bars.Before(13, () => game.OffBeat(1));
        bars.Before(13, () => LoopSlowly(12, 2));
        bars.Before(15, game.OffAllBeatLoops);

        bars.Before(22, StartRace);
        bars.Before([23, 24, 25, 26], () => Sing(3, 1));
        bars.Before([22, 23, 28, 29], () => Sing(1, 5));
        bars.Before(24, () => AddBeat(1, 4, Triplet));
        bars.Before(24, () => AddBeat(2, 6, 0.5f, SwingBeatType.SwingCustomReverse, Triplet));
        bars.Before(25, () => AddBeat(1, 3.75f, 0.25f));
        bars.Before(25, () => StoryStage.PlayCue(GC.PatientConnectSound, 4, 7));
        bars.Before(26, () => AddBeat(4, 0, Triplet));
        bars.Before(26, () => AddBeat(4, 4, Triplet));
        bars.Before(26, () => AddBeat(1, 7.1f, 0.288f));
        bars.Before(27, () => AddBeat(4, 3, Triplet));
        bars.Before([27, 29], () => SingSlowly(3, 4));
        bars.Before([27, 29], () => SingSlowly(2, 4));
        bars.Before([28, 29, 30], () => AddBeat(4, 1, Triplet));
        bars.Before(30, () => AddBeat(1, 4, 2 * Triplet));

        bars.Before(31, () => conductor.crotchetsPerBar = 7);
        bars.Before(32, ChooseEnding);
        bars.Before(OutroBar, () => conductor.crotchetsPerBar = 8);
        bars.Before(OutroBar, () => PlayMusic(songsUsed![1]));
        // Lasts until the level is left
        bars.Before(34, () => conductor.crotchetsPerBar = 999);
    }

    private void SetUp()
    {
        foreach (var (row, sound) in (ReadOnlySpan<(int, string)>)[(1, "sndShaker"), (2, "sndHatTight"), (3, "sndStick"), (4, "sndPunch")])
            game.rows[row].rowSound = sound;
        game.rows[2].rowSoundVolMultiplier = game.rows[3].rowSoundVolMultiplier = 0.7f;
        game.rows[2].rowSoundPan = -0.5f;
        game.rows[3].rowSoundPan = 0.5f;
        SetClaps();
        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        conductor.crotchetsPerBar = 8;

        vuzuz = MakeSinger(1, dogMode ? Character.Adog : Character.Vuzuz, ZVPlayer.P2, 0);
        MakeSinger(2, dogMode ? Character.MrStevendog : Character.MrRizodovoz, ZVPlayer.P1, 1);
        patient2 = MakeSinger(3, dogMode ? Character.MrsStevendog : Character.MrsRizodovoz, ZVPlayer.P1, 2);
        politician = MakeSinger(4, dogMode ? Character.Purritician : Character.Politician, ZVPlayer.P2, 3);
        vuzuzRow = game.rows[1].ent!;
        vuzuzFire.transform.SetParent(vuzuz.transform);
        vuzuzFire.transform.localPosition = new Vector3(-4, 0, 0);
        game.rooms[0].yOffset = -0.1f;
        game.rooms[1].yOffset = game.rooms[2].yOffset = game.rooms[3].yOffset = -0.09f;
        game.rows[3].ent!.SetOverlayColor(Color.gray);
        MakeExtras();
        words = new DiduzaWords(this, vuzuz, mrRizodovozDummy, zirDummy, politician);
    }

    private static scrChar MakeSinger(int row, Character character, ZVPlayer ofTwo, int room) =>
        game.MakeRow(RowType.Classic, row, 1, character, ZVPlayer.P1, ofTwo, room: room).ent!.character;

    private static void SetClaps()
    {
        ZVGameSounds.Set(GameSoundType.ClapSoundP1Classic, "sndClapHit", 1);
        ZVGameSounds.Set(GameSoundType.ClapSoundP2Classic, "sndClapHitP2", 1);
    }

    private void ShowTitle()
    {
        if (!dogMode && !conductor.isScrubbing)
            mBossStageText.Play(1, 1, 1);
    }

    private void StartRace()
    {
        StoryStage.PlayCue(GC.PatientConnectSound, 3, 0);
        words.FollowSong();
        SingSlowly(3, 1);
        SetClaps();
        foreach (var (row, volume) in (ReadOnlySpan<(int, float)>)[(1, 1.4f), (2, 1.2f), (3, 1), (4, 1.6f)])
            game.rows[row].rowSoundVolMultiplier = volume;
    }

    private void Sing(int row, float start) => AddBeat(row, start, 0.5f, SwingBeatType.SwingSimpleThird);

    private void SingSlowly(int row, float start) => AddBeat(row, start, 1, SwingBeatType.SwingSimpleCustom, Shuffle);

    private void LoopSlowly(int loop, int row) =>
        OnBeatClassic(loop, row, 1, 1, beatType: SwingBeatType.SwingSimpleCustom, customSwing: Shuffle);

    /// <summary>Whoever was there in time has something to say. The others see their rank.</summary>
    private void ChooseEnding()
    {
        conductor.crotchetsPerBar = 56;
        if (!dogMode && !isLost)
        {
            StartCoda();
            return;
        }
        SetEnding(dogMode);
        conductor.StopSong(0);
        words.lyricsCoda?.gameObject.SetActive(false);
        conductor.barNumber = RankBar;
        conductor.crotchetsPerBar = 4;
    }

    /// <summary>The bar lasts until the seventh syllable of the last line is pressed.</summary>
    private void StartCoda()
    {
        run.Hide();
        scrExecuteOnEveryHB.Clear();
        game.rows[1].rowSound = "sndRide2";
        game.rows[1].rowSoundVolMultiplier = 0.7f;
        game.SetPlayerHitSounds(RowType.Classic, "sndClapHitEcho", "sndClapHitEchoP2", cpuSound: null);
        foreach (var line in codaTimes)
            finalBeat = game.AddBeatFree(1, line, playerDrives7thBeat: line == codaTimes[^1], _isLenientMargins: true);
        if (finalBeat is null)
            return;
        finalBeat.explodeTimeAbs = conductor.audioPos + 99999;
        finalBeat.SetOnDestroy(() =>
        {
            conductor.SetPlayStyle(PlayStyleChange.Immediately);
            DimWard();
        });
        conductor.Freeze(PlayStyleChange.Prolong);
    }
}
