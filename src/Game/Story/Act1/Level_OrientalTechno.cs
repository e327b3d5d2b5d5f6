/*
 * Plays a level that moves from a ward into orbit and back, driven by a bar table: WriteChart adds
 * what comes before a bar, such as beats and row sounds, and WriteScenes what happens in it. SetUp
 * makes the rows before bar 1, OpenDoors lights the ward in bar 8, Sneeze and FlyOut send the rows
 * up in bar 12, and ShowSpace changes the scenery at 13 and back at 31. Several methods move the
 * rows in turn, and PutRowsInWard finds the way back by row1StartY, which SetUp measures once. The
 * particle streams are made in bar 12 and afterwards shown, calmed and hidden.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The first patient, who has been about to sneeze since Thursday. The doors of his ward open on the "ah"; the "choo" puts him in orbit.
/// </summary>
public sealed class Level_OrientalTechno(ZVLevelData data) : LevelBase(data)
{
    /// <summary>
    /// A beat lasts 60 / 200.095 seconds, very nearly 0.3.
    /// </summary>
    private const float BPM = 200.095f;
    private const float DoorSeconds = 0.4f;

    // The floor of the ward, for the row of each player, below the place that rows have by themselves.
    private const int FloorP1 = -30;

    /// <summary>With two players, the upper bed makes room for the lower one.</summary>
    private const int FloorP1Of2 = FloorP2 + 42;
    /// <summary>
    /// With two players, the upper row is at -49 + 42 = -7. The same 42 lies between the two orbit
    /// heights, 273 and 231, and is twice HalfRowDistance, so the rows keep their distance wherever
    /// they are. Change one of these and the others have to follow.
    /// </summary>
    private const int FloorP2 = -49;

    // Above the picture, where the rows fly to.
    private const float OrbitP1 = 273;
    private const float OrbitP2 = 231;

    private const float BelowPicture = -200;
    private const float HalfRowDistance = 21;
    private const float CoarsestPixels = 8;

    private const string SneezeExpression = "sneeze";

    /// <summary>Until he has come up in orbit.</summary>
    private const float SneezeSeconds = 1.5f;
    private const float FaceToWordX = 66;
    private const float FaceToWordY = 34;

    private const int StreamCount = 6;
    private static readonly float[] streamSpeeds = [100, 90, 140];

    /// <summary>The falling stars take another of these on every beat.</summary>
    private static readonly Color[] starColors =
    [
        Color.Rgb(0xc65b4a),
        Color.Rgb(0xc67f4a),
        Color.Rgb(0x4ac6a7),
        Color.Rgb(0x4aa2c6),
        Color.Rgb(0x4a79c6),
        Color.Rgb(0x4a4ac6),
        Color.Rgb(0x734ac6),
        Color.Rgb(0x964ac6),
        Color.Rgb(0xb64ac6),
        Color.Rgb(0xc64aa4),
        Color.Rgb(0xc64a7f),
    ];

    /// <summary>Who comes by in orbit, and in which bar: above the rows or below them.</summary>
    private static readonly (int Bar, int Thing, float Y)[] company = [(15, 1, 34), (17, 0, 150), (19, 3, 30), (21, 2, 148), (28, 3, 152)];

    private readonly BarTable bars = new();
    private readonly List<ZVParticleSystem> mParticleSystems = [];
    private ZVSamuraiWard samuraiWard = null!;
    private PassingThings passing = null!;
    /// <summary>
    /// Null until EnterSpace has run. LeaveSpace counts on that.
    /// </summary>
    private Background? fallingStars;
    /// <summary>
    /// Where row 1 stood straight after MakeRow, before any floor was added. Both rows are placed
    /// from it, and again at bar 31, when row 1 itself is somewhere else.
    /// </summary>
    private float row1StartY;
    private int currentCycleColorID;

    public override string heartSprites => ZVBase.IsHalloweenWeek() ? "HeartPumpkin" : base.heartSprites;

    /// <summary>
    /// Builds a new array on each call, and works only after SetUp has made the rows. The first
    /// entry is the upper row. The last is row 2 with two players, and row 1 again with one.
    /// </summary>
    private static Row[] playersRows => GC.twoPlayerMode ? [game.rows[1], game.rows[2]] : [game.rows[1]];

    public override void Init()
    {
        songsUsed = ["sndOrientalTechno"];
        heartExplodeType = HeartExplodeType.Instant;
        isOneRowButNotBoss = true;
        hideHandsAfterStart = true;
        WriteChart();
        WriteScenes();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        // Must be there before the first hit, since the handler below reads the lantern tails from
        // it each time.
        samuraiWard = LoadLevelAsset<ZVSamuraiWard>();
        passing = new PassingThings();
        game.rooms[0].PreloadTheme(ZVTheme.Space);
        scrExecuteOnHit.Add(
            () =>
            {
                foreach (var tail in samuraiWard.lanternTails)
                    tail.Play("SamuraiWard_LanternTailLoop");
            },
            HitType.Hit,
            persistent: true
        );
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        Vfx.debugText = "Bar: " + conductor.barNumber;
        bars.StartPrebar();
    }

    public override void actions() => bars.StartBar();

    private void WriteChart()
    {
        bars.Before(1, SetUp);
        bars.Before(4, () => StoryStage.PlayCues(GC.PatientConnectSound, beatOfPlayer2: 4));

        // He breathes in: once a bar, and two quick ones into the fourth.
        bars.Before(5, () => OnBeatClassic(1, 1, 0, 1));
        bars.Before([7, 11], () => AddBeat(1, 7, 0.5f));
        // Pattern 1 is turned off for bars 8 and 12, where single beats replace it. Bar 9 turns it
        // on again, but nothing does so after 12, because patterns 2 and 3 take over at 13.
        bars.Before([8, 12], () => OffBeat(1));
        bars.Before([8, 12], () => AddBeat(1, 3, 0.5f));
        bars.Before(9, () => OnBeat(1));

        // In orbit: twice a bar, and nobody counts aloud any more.
        bars.Before(13, StopCounting);
        // Both patterns belong to row 1, one starting at 0 and the other at 4. Each has its own
        // number, and by these numbers OffBeat stops them at bar 25.
        bars.Before(13, () => OnBeatClassic(2, 1, 0, 0.5f));
        bars.Before(13, () => OnBeatClassic(3, 1, 4, 0.5f));

        // Two players answer each other.
        bars.Before(25, () => OffBeat(2));
        bars.Before(25, () => OffBeat(3));
        bars.Before(25, () => SoundOfPlayer2("sndChuck"));
        bars.Before([25, 26, 27], () => game.AddBeat(1, 0, 0.5f));
        // A single player gives the answer as well: there is no second row then, so the beat goes
        // to row 1.
        bars.Before([25, 26, 27], () => game.AddBeat(GC.twoPlayerMode ? 2 : 1, 4.5f, 0.5f));
        bars.Before(28, () => SoundOfPlayer2("sndKick"));
        bars.Before([28, 29], () => AddBeat(1, 3.5f, 0.5f));
        bars.Before(28, () => AddBeat(1, 7.5f, 0.5f));
        bars.Before(28, () => scrExecuteOnCertainBeat.Add(Boost, 6.5f));
        bars.Before(29, () => scrExecuteOnCertainBeat.Add(Boost, 2.5f));
        bars.Before(29, () => scrExecuteOnCertainBeat.Add(Boost, 6.5f));

        // Back in bed, one last time.
        bars.Before(31, () => scrExecuteOnEveryHB.Add(BeatShake));
        bars.Before(31, () => AddBeat(1, 1, 0.5f));
        bars.Before(31, () => game.DeleteRow(1, 6));
    }

    private void WriteScenes()
    {
        bars.At(1, ShowWard);
        bars.At(3, () => game.statusText.SetStatusText(ZVString.Get("status.hitOnSeventhBeat"), null, 4, narrate: true));
        bars.At(3, () => game.handController0.SlideIn());
        bars.At(4, () => Narration.NarrateRowInfo(game.rows[1], NarrateInfoType.Connect));
        bars.At(4, () => game.statusText.SetStatusText(ZVString.Get("OrientalTechno.statusStart"), null, 4, narrate: true));
        bars.At(4, 4, () => Narration.NarrateRowInfo(game.rows[2], NarrateInfoType.Connect));

        // The beat is read from gc when Init fills the table, and so is techno_rowFlyBeat below. A
        // later change of either has no effect, unlike the durations and eases in FlyOut, which
        // are read when it runs.
        bars.At(8, gc.techno_openDoorsBeat, () => game.StartRoutine(OpenDoors()));
        bars.At(9, StoryStage.Flash);
        bars.At(9, () => NarrateDescription("OrientalTechno.desc2"));

        bars.At(12, MakeStreams);
        // One beat ahead of the sneeze, so that a press on the sneeze itself is already answered
        // with it. Bar 13 takes it back on its second beat.
        bars.At(12, 5, () => AnswerPressesWith(SneezeExpression));
        bars.At(12, 6, Sneeze);
        bars.At(12, gc.techno_rowFlyBeat, FlyOut);
        // The picture is whole for a beat, or nobody would see the sneeze.
        bars.At(12, 7, () => game.StartRoutine(Pixelate(conductor.DurationBeatsToTime(1))));
        bars.At(13, () => ShowSpace(visible: true));
        bars.At(13, 2, () => AnswerPressesWith(null));
        bars.At(13, StoryStage.Flash);
        bars.At(13, () => NarrateDescription("OrientalTechno.desc4"));
        bars.At(21, () => NarrateDescription("OrientalTechno.desc5"));

        // The variables are new in each turn of the loop, so each lambda keeps its own thing and
        // height: bar 19 sends thing 3 at 30, and bar 28 sends it again at 152.
        foreach (var (bar, thing, y) in company)
            bars.At(bar, () => passing.Send(thing, y, 24));
        bars.At(23, () => passing.SendPlanet(52, 56));

        bars.At(13, () => game.SetVisualSpeed(0.5f));
        bars.At(25, () => game.SetVisualSpeed(0.25f));
        bars.At(27, () => game.SetVisualSpeed(0.5f));
        bars.At(28, () => game.SetVisualSpeed(1));

        // Space is taken down behind this fade: CalmDown and ShowSpace(false) follow while it
        // hides the picture, and the FadeIn of bar 31 shows the ward again.
        bars.At(30, 2, () => Vfx.FadeOut(2, scrVfxControl.AllRooms));
        bars.At(30, 7, CalmDown);
        bars.At(31, () => ShowSpace(visible: false));
        bars.At(31, () => Vfx.FadeIn(0.2f, scrVfxControl.AllRooms));
        bars.At(32, () => Vfx.BgColor(Color.black, 0));
        bars.At([32, 33, 34], StoryStage.AdvanceRank);
    }

    private void SetUp()
    {
        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        game.shadowRowStyle = ShadowRowStyle.HostToShadowIf2P;
        game.MakeRow(RowType.Classic, 1, 1, Character.Samurai, shadowOrHostRow: 2);
        if (GC.twoPlayerMode)
            game.rows[1].ent!.ChangeCharacter(Character.SamuraiBlue, showParticles: false);
        // The costume goes to the last row. Two players see blue above and the pirate below; a
        // player alone is the pirate.
        if (ZVBase.IsHalloweenWeek())
            playersRows[^1].ent!.ChangeCharacter(Character.SamuraiPirate, showParticles: false);
        Count(game.rows[1], CountingVoiceSource.QoruCountFast);
        if (GC.twoPlayerMode)
            Count(game.rows[2], CountingVoiceSource.ZirCountFast);
        PaintForWard(0);
        // Has to stay between MakeRow and PutRowsInWard. Measured any later, it would contain the
        // floor already, and the floor would be added twice at bar 31.
        row1StartY = game.rows[1].ent!.transform.y;
        PutRowsInWard();
        Vfx.BgColor(Color.black, 0);
    }

    private static void Count(Row row, CountingVoiceSource voice)
    {
        row.rowSoundVolMultiplier = 1;
        row.rowCountingVoiceEnabled = true;
        row.SetCountingSounds(voice, 1);
    }

    private static void StopCounting()
    {
        LEDSign.status = "";
        LEDSign.showMarginError = false;
        foreach (var row in playersRows)
            row.rowCountingVoiceEnabled = false;
    }

    private static void SoundOfPlayer2(string sound)
    {
        if (GC.twoPlayerMode)
            game.rows[2].rowSound = sound;
    }

    /// <summary>
    /// Multiplies what is there, so the calls build on each other. After the three of bars 28 and
    /// 29, horizontal scrolling is 1.2 * 1.2 * 1.2 = 1.73 times as fast as before, and vertical
    /// scrolling 2.74 times.
    /// </summary>
    private static void Boost()
    {
        StoryStage.Flash();
        Vfx.scrollXMultiplier *= 1.2f;
        Vfx.scrollYMultiplier *= 1.4f;
    }

    // The ward

    private void ShowWard()
    {
        Vfx.scrollXMultiplier = 1;
        game.handControllerOnTop.Show(false);
        samuraiWard.ShowLanterns();
        NarrateDescription("OrientalTechno.desc1");
    }

    /// <summary>
    /// Both floors count from the start of row 1, also for row 2. If that start is 100, a single
    /// row goes to 70, and two rows go to 93 and 51. Used by SetUp and again by LeaveSpace.
    /// </summary>
    private void PutRowsInWard()
    {
        Put(game.rows[1].ent!, GC.twoPlayerMode ? FloorP1Of2 : FloorP1);
        if (!GC.twoPlayerMode)
            return;
        Put(game.rows[2].ent!, FloorP2);
        game.rooms[0].RepositionRowsAndStrips(instant: true);

        void Put(RowEntity row, int floor)
        {
            // The flag is off only while Reposition runs. It is on again before
            // RepositionRowsAndStrips is called for two players, and stays on until EnterSpace
            // takes it off. The cast drops any fraction of the height.
            row.customPosition = false;
            row.Reposition((int)(row1StartY + floor), instant: true);
            row.customPosition = true;
        }
    }

    /// <summary>Rows and hands stand in the same light.</summary>
    /// <param name="lit">From 0, with the doors shut, to 1.</param>
    private void PaintForWard(float lit)
    {
        var additive = Color.Lerp(gc.techno_additive0, gc.techno_additive1, lit);
        var overlay = Color.Lerp(gc.techno_overlay0, gc.techno_overlay1, lit);
        StoryStage.PaintRows(additive, overlay, Color.Lerp(gc.techno_glow0, gc.techno_glow1, lit));
        SetHandsAdditiveColor(0, additive);
        SetHandsOverlayColor(0, overlay);
    }

    private IEnumerator<Wait> OpenDoors()
    {
        // Started as a routine of its own, so the doors move while the light changes here.
        game.StartRoutine(samuraiWard.OpenDoors());
        for (var passed = 0f; passed < DoorSeconds; passed += Time.deltaTime)
        {
            PaintForWard(passed / DoorSeconds);
            yield return Wait.Frame;
        }
        // The loop ends before it reaches 1. At 60 frames a second it takes about 24 steps, and
        // the last one paints 23/24, or 0.96. Without this line the ward would stay a little too
        // dark.
        PaintForWard(1);
    }

    // The way up

    /// <summary>However the press was: he has waited since Thursday.</summary>
    private static void AnswerPressesWith(string? expression)
    {
        // Only changes the names of the expressions that later presses play; it shows nothing by
        // itself, which is why Sneeze plays the expression directly. Null gives back the three
        // usual names.
        foreach (var row in playersRows)
        {
            var samurai = row.ent!.character;
            samurai.happyAnimName = expression ?? GC.HappyExpression;
            samurai.barelyAnimName = expression ?? GC.BarelyExpression;
            samurai.missedAnimName = expression ?? GC.MissedExpression;
        }
    }

    private static void Sneeze()
    {
        foreach (var row in playersRows)
            row.ent!.character.PlayExpression(SneezeExpression);
        // Above the upper row, so that it covers none. It flies with him.
        var first = playersRows[0].ent!;
        var word = new GameObject("Choo", first.transform).AddComponent<CountText>();
        word.transform.localScale = new Vector3(2, 2, 1);
        // Counted from the character and not from the row, although the word is a child of the
        // row. Its 1.5 seconds are about five beats.
        var place = first.character.transform.position + new Vector3(FaceToWordX, FaceToWordY, 0);
        word.Say(ZVString.Get("levelSelect.OrientalTechno.patient.passed"), place, SneezeSeconds);
    }

    private void FlyOut()
    {
        var options = new TweenOptions { ease = gc.techno_rowFlyEase };
        // The tween writes the height of the row until its duration is over, and EnterSpace places
        // the same rows at bar 13. The duration therefore has to fit into the rest of bar 12, or
        // both would move them at once.
        game.rows[1].ent!.transform.TweenLocalY(OrbitP1, gc.techno_rowFlyDuration, options);
        if (GC.twoPlayerMode)
            game.rows[2].ent!.transform.TweenLocalY(OrbitP2, gc.techno_rowFlyDuration, options);
        NarrateDescription("OrientalTechno.desc3");
    }

    /// <summary>Breaks up the picture, and puts it together again faster.</summary>
    private static IEnumerator<Wait> Pixelate(float seconds)
    {
        var effect = Vfx.hudCamera.gameObject.GetOrAddComponent<ZVImageEffectPixelate>();
        effect.enabled = true;
        // All steps are as long as the first: the animation has the same number of pictures on every computer.
        var step = Math.Max(Time.deltaTime, 0.001f);
        // Goes from 0 up towards 8. The step is never below 0.001, so even a first frame with a
        // deltaTime of zero cannot keep the loops running forever.
        for (var passed = 0f; passed < seconds; passed += step)
        {
            effect.time = CoarsestPixels * passed / seconds;
            yield return Wait.Frame;
        }
        // For the one beat that bar 12 passes in, the way up takes 0.3 seconds and the way back
        // 0.3 / 2.5 = 0.12.
        var secondsBack = seconds / 2.5f;
        for (var passed = 0f; passed < secondsBack; passed += step)
        {
            effect.time = CoarsestPixels * (1 - passed / secondsBack);
            yield return Wait.Frame;
        }
        // The component stays on the camera, turned off, and the next call finds it there instead
        // of adding another.
        effect.enabled = false;
    }

    // Space

    private void MakeStreams()
    {
        // With six streams and three speeds, each kind is made twice, once for each side. Stream
        // 4, for example, uses picture 4 % 3 = 1 and speed 90 and starts from the right, as 4 >=
        // 3.
        for (var i = 0; i < StreamCount; i++)
        {
            var stream = Vfx.SpawnParticles("OrientalTechno/" + i % streamSpeeds.Length, 0, "", "", streamSpeeds[i % streamSpeeds.Length]);
            stream.angularSpeed = new(10, 18);
            stream.scale = new(0.5f, 1.5f);
            stream.parallaxPower = 1.2f;
            stream.startFromRight = i >= StreamCount / 2;
            stream.StartStream(5);
            mParticleSystems.Add(stream);
        }
    }

    /// <summary>
    /// Called with true at bar 13 and false at 31, so whatever is switched here is also switched
    /// back. The streams have to exist by the first call; MakeStreams sees to that one bar earlier.
    /// </summary>
    private void ShowSpace(bool visible)
    {
        var room = game.rooms[0];
        samuraiWard.gameObject.SetActive(!visible);
        room.wavyRows = visible;
        foreach (var stream in mParticleSystems)
            stream.gameObject.SetActive(visible);
        game.handController0.Show(visible);
        if (visible)
            EnterSpace(room);
        else
            LeaveSpace(room);
        Vfx.SetBloomParams(0.19f, visible ? 3.52f : 0, 50, 0x3f15eaff, VideoBloom.BlendingMode.Screen, scrVfxControl.TopCameraIndex);
    }

    private void EnterSpace(ZVRoom room)
    {
        room.ShowThemeBackgrounds(ZVTheme.Space, affectRowContainers: false, paintRows: false);
        room.wavyRowsFrequency = 5.001f;
        // Takes off the flag that PutRowsInWard left on, before the rows are placed anew.
        foreach (var row in playersRows)
            row.ent!.customPosition = false;
        if (GC.twoPlayerMode)
            room.RepositionRowsAndStrips(instant: true);
        // Shared by both lambdas of the tween: one reads it, and the other stores the new value
        // and moves the rows by it. The rows wait below the picture until techno_rowFly2Beat, and
        // then rise to the middle.
        var center = BelowPicture;
        PlaceRows(center);
        scrExecuteOnCertainBeat.Add(
            () =>
                Tween.To(
                    () => center,
                    v => PlaceRows(center = v),
                    scrVfxControl.ZVHeight / 2,
                    gc.techno_rowFly2Duration,
                    new() { ease = gc.techno_rowFly2Ease, target = game }
                ),
            gc.techno_rowFly2Beat
        );

        var border = Color.white.WithAlpha(0.8f);
        // Takes the light of the ward off rows and hands again; PaintForWard had given it to both.
        StoryStage.PaintRows(Color.clear, Color.clear, border);
        SetHandsAdditiveColor(0, Color.clear);
        SetHandsOverlayColor(0, Color.clear);
        SetHandsBorderColor(0, 1, 1, 1, border.a, outline: 0);

        fallingStars = Vfx.AddBg("OrientalTechno/4", -1, -2);
        scrExecuteOnEveryHB.Add(CycleStarColor);
    }

    /// <summary>
    /// The middle between the rows is what moves. At -200, two rows stand at -179 and -221, while a
    /// single one stands at -200 itself.
    /// </summary>
    private static void PlaceRows(float center)
    {
        var apart = GC.twoPlayerMode ? HalfRowDistance : 0;
        game.rows[1].ent!.transform.y = center + apart;
        if (GC.twoPlayerMode)
            game.rows[2].ent!.transform.y = center - apart;
    }

    private void CycleStarColor()
    {
        var next = currentCycleColorID;
        // Draws again until the colour is another one, so two beats in a row never look the same.
        // This needs at least two colours in the list, or the loop would not end.
        while (next == currentCycleColorID)
            next = Random.Shared.Next(starColors.Length);
        currentCycleColorID = next;
        fallingStars?.SetColor(starColors[next]);
    }

    private void CalmDown()
    {
        foreach (var stream in mParticleSystems)
        {
            // Stopped first and emptied second, so that no new particles follow those that are
            // removed.
            stream.StopStream();
            stream.KillAllParticles();
            stream.baseSpeed = 20;
        }
        game.SetVisualSpeed(0.5f);
        NarrateDescription("OrientalTechno.desc6");
    }

    private void LeaveSpace(ZVRoom room)
    {
        room.spaceMode = false;
        passing.Clear();
        // The start height is still that of SetUp, so the rows land exactly where they lay before
        // the flight.
        PutRowsInWard();
        Vfx.BgColor(Color.black, 0);
        // Fully lit, because the doors have been open since bar 8.
        PaintForWard(1);
        fallingStars!.visible = false;
    }
}
