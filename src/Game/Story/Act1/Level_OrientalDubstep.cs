/*
 * Runs a level from a table of bars: Init registers what happens at which bar, preactions and
 * actions step through the table, and the chart calls the LevelCall methods in between. SetUp puts
 * one row, or two for two players, into a ward in room 1 and lets room 2 turn; bar 6 hides the
 * ward and sets a garden turning in room 0 instead. LoadBigAssets has to come before SetUp, which
 * uses the ward, and SetUp before the slow motion is switched, since it makes the hit handler.
 */
namespace Zomvara;

/// <summary>
/// The samurai on the night shift: now he can't stop. Each perfect press is a sneeze in slow motion, while a rock garden spins behind him.
/// </summary>
public sealed class Level_OrientalDubstep(ZVLevelData data) : LevelBase(data)
{
    /// <summary>Rows stand lower in the ward, under its doors.</summary>
    private const float WardRowsY = -30;

    /// <summary>Two rows have to fit between the doors and the hands.</summary>
    private const float TwoWardRowsY = -12;
    private const int SecondRowBelow = 38;
    private const float SlowMotion = 0.1f;
    private const float SlowMotionAfterSeconds = 0.05f;

    private readonly BarTable bars = new();
    private ZVSamuraiWard samuraiWard = null!;
    private scrExecuteOnHit bassDropTimeSlow = null!;
    /// <summary>
    /// Read once in Init, so that SetUp and bar 5 agree about the costumes even if the week changes
    /// in between.
    /// </summary>
    private bool halloweenWeek;

    /// <summary>
    /// Asks for the date itself instead of using the field, so the answer doesn't depend on Init
    /// having run.
    /// </summary>
    public override string heartSprites => ZVBase.IsHalloweenWeek() ? "HeartPumpkin" : base.heartSprites;

    public override void Init()
    {
        halloweenWeek = ZVBase.IsHalloweenWeek();
        bars.Before(1, SetUp);
        bars.At(5, WearCostume);
        bars.At(6, LeaveWard);
        bars.At([6, 8, 12], () => Vfx.ShakeCam(20, 10, 0));
        bars.At(31, () => game.DeleteRow(0));
        bars.At(31, () => DeleteRowOfPlayer2());
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        samuraiWard = LoadLevelAsset<ZVSamuraiWard>();
        // Moves the ward by one room's offset, to room 1, where WheelIn puts its rows.
        samuraiWard.transform.localPosition += new System.Numerics.Vector3(ZVRoom.RoomsXOffset, 0, 0);
        samuraiWard.SetToEmptyVersion(true);
        game.rooms[0].PreloadTheme(ZVTheme.ZenGarden);
        // The crosses of the chart belong to this theme too.
        game.rooms[0].PreloadTheme(ZVTheme.CubesFalling);
        game.rooms[2].PreloadTheme(ZVTheme.FloatingHeart);
        // There is no yield here, so everything above runs as soon as the method is called; only
        // the base's steps are spread out.
        return base.LoadBigAssets();
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    // What the chart calls

    /// <param name="style">0 lets crosses fly past, 1 ends it.</param>
    [LevelCall]
    public void SetBgStyle(int style)
    {
        // Other numbers change nothing, not even the bloom, which both valid styles switch on.
        if (style is not (0 or 1))
            return;
        var room = game.rooms[0];
        room.kaleidoscopeModeCross = style == 0;
        room.crossBloom?.enabled = true;
        if (style == 1)
            room.rotatingVoxelMode = true;
    }

    /// <summary>
    /// Needs the handler from SetUp, which starts inactive: until this call, hits cause no sneeze.
    /// </summary>
    [LevelCall]
    public void EnableBassDropTimeSlow() => bassDropTimeSlow.isActive = true;

    /// <summary>
    /// Stops further sneezes only; a speed that was already lowered stays as it is.
    /// </summary>
    [LevelCall]
    public void DisableBassDropTimeSlow() => bassDropTimeSlow.isActive = false;

    [LevelCall]
    public void SetToZenGarden() => game.rooms[0].voxelMode = RotatingVoxelMode.ZenGarden;

    [LevelCall]
    public void SetToHeart() => game.rooms[0].voxelMode = RotatingVoxelMode.Heart;

    [LevelCall]
    public void SetToBrokenHeart()
    {
        game.rooms[0].voxelMode = RotatingVoxelMode.BrokenHeart;
        // Neither SetToZenGarden nor SetToHeart clears this, so the cubes stay switched on after a
        // change of shape.
        game.rooms[0].voxelFallingCubes = true;
    }

    /// <summary>
    /// Only of use before bar 6, when LeaveWard deactivates the ward.
    /// </summary>
    [LevelCall]
    public void OpenDoors() => game.StartRoutine(samuraiWard.OpenDoors(opened: true, instant: false, lightLanterns: false));

    /// <summary>The heart in the third room turns faster and faster, for so many beats from the seventh beat of this bar on.</summary>
    [LevelCall]
    public void SpeedUpRoom3Heart(float duration)
    {
        const float fastest = 1280;
        var room = game.rooms[2];
        // The tween gets no delay: 6, the seventh beat counted from zero, only serves to turn
        // beats into time. The chart therefore has to call this on that beat. It starts from
        // whatever speed the room has then.
        Tween.To(
            () => room.rotatingVoxelSpeed,
            v => room.rotatingVoxelSpeed = v,
            fastest,
            conductor.DurationBeatsToTime(6, duration),
            new() { ease = Ease.InSine, target = room }
        );
    }

    private void SetUp()
    {
        sharpBand = 0.2f;
        game.rooms[2].rotatingVoxelMode = true;
        var second = WheelIn(2, ZVPlayer.P1);
        if (GC.twoPlayerMode)
        {
            // With two players the first wears blue all year, and the pirate costume goes to the
            // second.
            second.ent!.ChangeCharacter(Character.SamuraiBlue, showParticles: false);
            var third = WheelIn(3, ZVPlayer.P2);
            if (halloweenWeek)
                third.ent!.ChangeCharacter(Character.SamuraiPirate, showParticles: false);
            // Measured from the first row, so both move together: with that one at 100, this one
            // stands at 62. The cast drops any fraction.
            third.ent!.Reposition((int)(second.ent!.transform.y - SecondRowBelow), instant: true);
            third.ent!.customPosition = true;
            game.rooms[1].RepositionRowsAndStrips(instant: true);
        }
        else if (halloweenWeek)
            second.ent!.ChangeCharacter(Character.SamuraiPirate, showParticles: false);
        // Room 0 is lowered as well, so its rows start at the ward's height and LeaveWard can
        // raise them to 0.
        game.rooms[0].rowContainer.y = game.rooms[1].rowContainer.y = GC.twoPlayerMode ? TwoWardRowsY : WardRowsY;
        samuraiWard.ShowLanterns();
        bassDropTimeSlow = scrExecuteOnHit.AddWithRow(Sneeze, HitType.Hit, persistent: true, overwrite: false);
        bassDropTimeSlow.isActive = false;
    }

    private static Row WheelIn(int row, ZVPlayer playerOfTwo)
    {
        var made = game.MakeRow(RowType.Classic, row, 1, Character.Samurai, multiplayer: playerOfTwo, room: 1);
        made.ent!.Wear(new ZVShaderProperties { additiveColor = gc.techno_additive0, overlayColor = gc.techno_overlay0 });
        return made;
    }

    /// <summary>The chart sets the speed back.</summary>
    private static void Sneeze(int row)
    {
        game.rows[row].ent!.character.PlayExpression("sneeze");
        Vfx.BassDropNew(0, 1, 0.35f, 0.5f, 14);
        // The expression and the bass drop begin at the speed of the moment; the drop to a tenth
        // follows 0.05 seconds later.
        Timer.Add(static () => game.SetVisualSpeed(SlowMotion), SlowMotionAfterSeconds);
    }

    private void WearCostume()
    {
        // The same choice as in SetUp, for the rows outside the ward: row 1 belongs to the second
        // player, and a single player has row 0.
        if (halloweenWeek)
            game.rows[GC.twoPlayerMode ? 1 : 0].ent!.ChangeCharacter(Character.SamuraiPirate, showParticles: false);
    }

    private void LeaveWard()
    {
        samuraiWard.gameObject.SetActive(false);
        game.rooms[0].rowContainer.TweenLocalY(0, 1, new() { ease = Ease.OutBack });
        game.rooms[0].rotatingVoxelMode = true;
        game.rooms[2].rotatingVoxelMode = false;
        // Throws if the garden's look has no ground colour, so that theme must keep one.
        Vfx.BgColor(ThemeLook.Of(ZVTheme.ZenGarden, 0).Ground!.Value, 0);
        SetToZenGarden();
        StoryStage.Flash();
    }

    private static void DeleteRowOfPlayer2()
    {
        if (GC.twoPlayerMode)
            game.DeleteRow(1);
    }
}
