/*
 * Plays one fixed song from a table of bars that Init fills once and that preactions and actions
 * then step through. The classic rows 1 to 3 play in the first room, the barista's oneshot row in
 * the second and a last classic row in the third, and the screen moves between them at bars 13, 20
 * and 21. Rows, beat loops and the two repeating effects are made in one entry and changed or
 * removed in a later one, so an entry moved to another bar can lose what it relies on.
 */
namespace Zomvara;

/// <summary>
/// An older chart for the gavotte of the art room: the nurse counts to seven in Chinese, the words cross the picture, and in the second half
/// a barista in a kaleidoscope takes over. No menu leads here: "--scene scnGame --set switcherCustomLevel=ClassyC" does.
/// </summary>
public sealed class Level_ClassyC : LevelBase
{
    private const float BPM = 130;
    /// <summary>
    /// The loop and the row share a number but are separate things: OffBeat and ChangeLoopOneshot
    /// take the loop, AddBeatOneshot and SetTransferRow the row.
    /// </summary>
    private const int ShotLoop = 5;
    private const int ShotRow = 5;
    private const int LastRow = 6;
    private const float SlowMotion = 0.25f;
    private const float SlowWords = 26;
    private const float FastWords = 151;

    /// <summary>Words fly a little higher or lower, but never behind the beds.</summary>
    private const float WordsVary = 12;
    private const int WordSize = 24;
    /// <summary>
    /// One character for each of the six boxes, where x skips a box: "---xxx" leaves only the first
    /// three.
    /// </summary>
    private const string AllBoxes = "------";
    private const ZVPlayer P1 = ZVPlayer.P1;
    private const ZVPlayer P2 = ZVPlayer.P2;

    private static readonly string[] numbers = ["yi", "er", "san", "si", "wu", "liu", "qi"];

    private readonly BarTable bars = new();
    /// <summary>
    /// Set by StartColors in single player only, so it is still null in ShowBarista when two play.
    /// </summary>
    private scrExecuteOnEveryHB? cycler;
    /// <summary>
    /// Runs from StartShots at bar 13 until ReturnToFirstRoom removes it at bar 21.
    /// </summary>
    private scrExecuteOnEveryHB? shakeybeat;

    public override void Init()
    {
        songsUsed = ["sndClassy"];
        heartExplodeType = HeartExplodeType.GatherAndCeil;
        multiroom = true;
        missesToCrackHeart = 2;
        levelType = LevelType.Challenge;
        game.animationRush = game.animationRushSpecial;
        WriteChart();
        WritePlayers();
        WriteWords();
        WriteScenes();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        specialSpeedHack = 1;
        // ShowKaleidoscopeIn takes the kaleidoscope of room 0 without a null check, so the mode is
        // switched on first.
        game.rooms[0].kaleidoscopeMode = true;
        ShowKaleidoscopeIn(1);
        Vfx.AddMatrixBackgrounds(0, 1, 0.1f);
        Vfx.AddMatrixBackgrounds(0, 1.25f, 0.3f);
        scrVolumeTracker.Add(static loudness => Vfx.scrollYMultiplier = loudness, 0.1f, 6);
        Vfx.AddMatrixBackgrounds(1, 1, 1);
        Vfx.BgColor(Color.black, 1);
        Vfx.AddMatrixBackgrounds(2, 1, 1);
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    /// <summary>
    /// The kaleidoscope belongs to room 0 but can be shown in room 0 or 1. No other number fits,
    /// because 1 - room must name the other camera of the pair: for room 1, camera 0 clears to its
    /// colour and camera 1 clears only its depth.
    /// </summary>
    private static void ShowKaleidoscopeIn(int room)
    {
        game.rooms[0].kaleidoscope!.GetComponent<BackdropCamera>()!.shownIn = game.rooms[room];
        // The rows of that room lie over it.
        Vfx.GetCamera(1 - room).camera.clear = CameraClear.Color;
        Vfx.GetCamera(room).camera.clear = CameraClear.DepthOnly;
    }

    // The beats

    private void WriteChart()
    {
        bars.Before(1, SetUp);
        bars.Before(4, static () => game.rows[1].SetBeatSkipsLegacy("---xxx", 0));
        bars.Before(4, static () => AddRowBelow(2, 0.5f, Character.Boy, P2));
        bars.Before(5, static () => game.rows[2].rowSound = "sndClosedHat");
        bars.Before(5, static () => game.OnBeatClassic(2, 2, 0, 0.5f));
        bars.Before(5, static () => game.rows[1].SetBeatSkipsLegacy(AllBoxes, 0));
        bars.Before(5, static () => game.rows[2].SetBeatSkipsLegacy(AllBoxes, 0));
        // Joins loop 2 on the same row: one starts at beat 0 and the other at beat 4, both with
        // half a crotchet between boxes.
        bars.Before(9, static () => game.OnBeatClassic(3, 2, 4, 0.5f));
        bars.Before(12, CountIn);
        bars.Before(13, StartShots);
        bars.Before(16, static () => game.OneshotWarn(5, 1, sayReady: true));
        bars.Before(17, SpeedUp);
        bars.Before(18, static () => game.SetOneshotSpillover(ShotLoop, true));
        bars.Before(19, LastShots);
        bars.Before(20, PassToLastRow);
        // Loops 1 to 3 were only silenced for the barista's part, so setting their flags again is
        // enough to bring them back.
        bars.Before(21, static () => Switch(true, 1, 2, 3));
        bars.Before(24, static () => AddRowBelow(3, 0.25f, Character.Bodybuilder, P1));
        // Its boxes were chosen before it was there.
        bars.Before(24, static () => game.rows[3].RefreshBeatSkipAesthetic());
        bars.Before(25, static () => game.OnBeatClassic(4, 3, 0, 0.25f));
        bars.Before(27, static () => game.OnBeatClassic(4, 3, 4, 0.25f));
        // The loops end a bar before the rows go, so that none is left to lay a beat on a deleted
        // row.
        bars.Before(29, static () => game.OffAllBeatLoops());
        foreach (var row in (int[])[1, 2, 3])
            bars.Before(30, () => game.DeleteRow(row));
    }

    /// <summary>Rows come in the middle and slide apart. Here the picture stands still just then, and they would lie on somebody's face.</summary>
    private static void AddRowBelow(int number, float tick, Character character, ZVPlayer multiplayer)
    {
        var row = game.MakeRow(RowType.Classic, number, tick, character, multiplayer: multiplayer).ent!;
        row.transform.y = game.rows[number - 1].ent!.transform.y - game.rooms[0].verticalRowSpacing;
        game.RepositionRowsAndStrips();
    }

    /// <summary>
    /// Rows 5 and 6 are made here although their rooms are first shown at bars 13 and 20.
    /// StartShots uses the entity of row 5 without a null check, so the row must exist by then.
    /// </summary>
    private void SetUp()
    {
        pauseOn7thBeat = true;
        game.nurseCount = true;
        conductor.SetBPM(BPM);
        game.MakeRow(RowType.Classic, 1, 1);
        PlayMusic(songsUsed![0]);
        game.OnBeatClassic(1, 1, 0, 1);
        Vfx.BgColor(0xFF404040, 0);
        var shots = game.MakeRow(RowType.Oneshot, ShotRow, 1, Character.Barista, room: 1);
        shots.ent!.SetBorderColor(Color.white);
        shots.rowSound = "sndKickEcho";
        game.SetPlayerHitSounds(RowType.Oneshot, "sndClapHitMassivePreEcho", "sndClapHitMassivePreEchoP2", cpuSound: null);
        game.MakeRow(RowType.Classic, LastRow, 1, room: 2);
        Vfx.BgColor(0x00002E00, 2);
        var glow = new LoudnessGlow(this);
        glow.rows.Add(shots);
        glow.Start();
    }

    /// <summary>"One, two, one two three four": the press on the second row lights up the barista.</summary>
    private static void CountIn()
    {
        (int Number, float Beat)[] spoken = [(1, 0), (2, 1), (1, 0), (2, 0.5f), (3, 1), (4, 1.5f)];
        foreach (var (number, beat) in spoken)
            conductor.PlayBeatInCrotchets(GC.QoruCount + number, beat);
        game.nurseCount = false;
        game.OneshotWarn(3, 2);
        // Loops 2 and 3 would lay these same two beats on row 2. They are laid singly instead, so
        // that the second one can carry the transfer to the barista's row.
        Switch(false, 2, 3);
        game.AddBeat(2, 0, 0.5f);
        game.AddBeat(2, 4, 0.5f)?.SetTransferRow(ShotRow);
    }

    private void StartShots()
    {
        var loop = game.OnBeatOneshotConstInterval(ShotLoop, ShotRow, 0, 2);
        loop.visualSpeedChange = loop.autoSetWeights = false;
        Switch(false, 1, 2, 3);
        // Row 3 gets its entity only at bar 24. Its sound and boxes are stored here in advance,
        // and RefreshBeatSkipAesthetic shows the boxes once the row is there.
        game.rows[3].rowSound = "sndHammer";
        game.rows[3].SetBeatSkipsLegacy("--x--x", 0);
        shakeybeat = scrExecuteOnEveryHB.Add(() => ZVUtils.Shake(tkCam, 10, 5));
        var wave = game.rows[ShotRow].ent!.oneshotRowController;
        wave.waveHeightMultiplier = wave.waveWidthMultiplier = 1.5f;
        SetSpeed(SlowMotion);
    }

    /// <summary>
    /// Ends the slow motion that StartShots began: the speed goes from 0.25 to 1, four times as
    /// fast, and the shot loop's interval drops from 2 to 1.
    /// </summary>
    private void SpeedUp()
    {
        Vfx.BgColor(Color.Rgb(0x1B3B52), 1);
        SetSpeed(1);
        game.ChangeLoopOneshot(ShotLoop, 0, 1);
    }

    /// <summary>
    /// The loop stops and single shots take over: three at beats 0, 2 and 4, then one at beat 7
    /// whose transfer row hands play on to row 6.
    /// </summary>
    private static void LastShots()
    {
        game.OffBeat(ShotLoop);
        foreach (var beat in (float[])[0, 2, 4])
            game.AddBeatOneshot(ShotRow, beat, 1);
        game.AddBeatOneshot(ShotRow, 7, 1)?.SetTransferRow(LastRow);
    }

    private static void PassToLastRow()
    {
        Switch(false, 1, 2, 3);
        game.AddBeat(LastRow, 0, 0.5f);
        // The f matters, since 1 / 3 in whole numbers would be 0. The camera shakes when this beat
        // is destroyed, not when it is laid.
        game.AddBeat(LastRow, 4, 1 / 3f)?.SetOnDestroy(static () => Vfx.ShakeCam(30, 5, 2));
    }

    /// <summary>
    /// Writes the same value to the level's speed and the game's visual speed, so that the two do
    /// not drift apart.
    /// </summary>
    private void SetSpeed(float speed)
    {
        specialSpeedHack = speed;
        game.SetVisualSpeed(speed);
    }

    /// <summary>
    /// Takes loop numbers, not row numbers. It only flips their flags in beatAlarm, so a silenced
    /// loop need not be laid again to come back.
    /// </summary>
    private static void Switch(bool on, params ReadOnlySpan<int> loops)
    {
        foreach (var loop in loops)
            game.beatAlarm[loop] = on;
    }

    /// <summary>Two players take turns.</summary>
    private void WritePlayers()
    {
        const float late = 6;
        (int[] Bars, float Beat, ZVPlayer[] Players)[] turns =
        [
            ([3], 0, [P2]),
            ([5], 0, [P1, P2]),
            ([9, 13], 0, [P2, P1]),
            ([16, 22], late, [P1, P1, P2]),
            ([18, 26], late, [P2, P2, P1]),
        ];
        // One entry can serve several bars: [16, 22] with late asks for the same change before
        // both bars and passes beat 6 each time.
        foreach (var (changed, beat, players) in turns)
            bars.Before(changed, () => game.ChangeRowPlayers(singleplayer: false, players, beat));
    }

    // The picture

    /// <summary>The numbers cross the first room: slowly, then twice as fast below the rows, then in both halves of the bar.</summary>
    private void WriteWords()
    {
        // It would cover the button.
        bars.Before(4, static () => game.statusText.showYPos = LEDSign.LessonY);
        bars.Before(4, static () => LEDSign.status = "count!");
        bars.Before([5, 9], static () => LEDSign.status = "");
        for (var bar = 1; bar <= 12; bar++)
        for (var i = 0; i < numbers.Length; i++)
        {
            var word = numbers[i];
            // Bar 4 drops si, wu and liu (i from 3 to 5), just as row 1 skips its last three boxes
            // there.
            if (bar != 4 || i is < 3 or 6)
                Cross(bar, i, word, SlowWords, 5);
            // Follows the half-crotchet beats of row 2: qi, with i at 6, starts at beat 3 here and
            // at beat 7 in the second half, which begins when loop 3 does.
            if (bar >= 5)
                Cross(bar, i / 2f, word, FastWords, 3);
            if (bar >= 9)
                Cross(bar, 4 + i / 2f, word, FastWords, 3);
        }

        // The lambda captures these parameters, which are new for each call. Written straight into
        // the loops above, it would share bar and i and see only their final values.
        void Cross(int bar, float beat, string word, float y, float beats) => bars.At(bar, beat, () => Send(word, y, beats));
    }

    /// <summary>Among all those digits, a word must be larger than they are.</summary>
    private static void Send(string word, float y, float beats)
    {
        // While the picture stands still, words would pile up at its edge.
        if (Time.timeScale == 0)
            return;
        var text = Vfx.CreateScrollyText(word, y, beats, Ease.Linear, WordsVary, 0, randomColors: false, Theme.Ink, 0);
        text.textMesh.fontSize = WordSize;
        text.Run();
    }

    private void WriteScenes()
    {
        bars.At(1, StartColors);
        bars.At(13, ShowBarista);
        bars.At(20, static () => Vfx.ShowRooms("0d,1d,2", 0f));
        bars.At(20, static () => Vfx.GreenScreenOn(2));
        bars.At(21, ReturnToFirstRoom);
        bars.At(30, static () => Vfx.BgColor(Color.clear, 0));
        bars.At([30, 31, 32], StoryStage.AdvanceRank);
    }

    private void StartColors()
    {
        Vfx.BgColor(Color.white, 0);
        if (GC.twoPlayerMode)
            return;
        Paint(scrVfxControl.SpriteMode.Silhouette, ZVUtils.ARGBToColor(0xFFA2C257));
        cycler = scrExecuteOnEveryHB.Add(static () => Vfx.CycleOverlayColor(scrVfxControl.AllRooms));
    }

    private void ShowBarista()
    {
        // Set before ShowRooms so that the cut takes no time. It is not set back, so it still
        // holds when ReturnToFirstRoom switches rooms.
        Vfx.roomsAnimationDuration = 0;
        Vfx.ShowRooms("0d,1");
        Vfx.BgColor(Color.white, 0);
        // The cycler must go before the white glow, or it would keep changing the overlay colour.
        cycler?.Remove();
        Paint(scrVfxControl.SpriteMode.Glow, Color.white);
    }

    /// <summary>
    /// Undoes the barista's part for the rows of the first room: the shaking and the glow end, the
    /// grey background of SetUp returns, and the kaleidoscope moves over from room 1.
    /// </summary>
    private void ReturnToFirstRoom()
    {
        shakeybeat?.Remove();
        Vfx.ShowRooms("0,2d");
        StoryStage.Flash();
        Paint(scrVfxControl.SpriteMode.None, Color.white);
        Vfx.BgColor(0xFF404040, 0);
        ShowKaleidoscopeIn(0);
    }

    private static void Paint(scrVfxControl.SpriteMode mode, Color color) =>
        Vfx.SetSpriteMode(mode, color, scrVfxControl.AllRooms, 1, resetOverrides: false);
}
