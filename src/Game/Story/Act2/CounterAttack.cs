using System.Numerics;

namespace Zomvara;

/// <summary>
/// The fight for the café's counter, which leaves with ninety cups: in the story, and in a shorter form at shows. The chart moves cameras,
/// doors and cafés; this lays the stage and knows what happens in which bar.
/// </summary>
public abstract class CounterAttack(ZVLevelData data) : LevelBase(data)
{
    protected const int RunBar = 91;
    private const int CheckpointBar = 94;
    private const int WardRoom = 3;
    private const int HallRoom = 2;
    private const int MistakesToFail = 16;

    /// <summary>Both patients have to last until the end, and each has a player who makes mistakes.</summary>
    private const float MistakeWeightForTwo = 0.75f;

    /// <summary>How far the ward stands from the camera when its repeating middle fills the picture.</summary>
    private const float mainWardOffsetX = 1205;
    private const float seamlessWidth = 510;
    private const int MostMovesInFrame = 1001;

    /// <summary>So many units a second are a scroll speed of 1.</summary>
    private const float runningSpeed = 120;

    /// <summary>For the first, second ... defeat: how many dialogues there are. -2 is one of the last two.</summary>
    private static readonly int[] gameOverVariants = [1, 1, 1, 1, 1, -2, -2, -2, -2, 1, -2, 1, 2];
    private static readonly int[] gameOverVariantsOfRun = [1, 1, 3];

    protected readonly BarTable bars = new();
    protected ZVMainWard mainWard = null!;
    protected ZVBossStageText bossText = null!;
    private GameObject hoodieWard = null!;
    private RunawayCounter counter = null!;
    private CafeCorner hall = null!;
    private ZVCoffeeShop coffeeShopBg = null!;
    private ZVCoffeeShop coffeeShopFg = null!;
    private ZVCoffeeShop coffeeShopIntro = null!;

    /// <summary>The place of the first camera that was moved. The chart puts cameras back there.</summary>
    private Vector3? originalPos;

    protected float room3CamScrollX { get; private set; }

    protected abstract bool HasPassedCheckpoint { get; }

    /// <summary>What players who use narration hear when the fight is lost.</summary>
    protected virtual string GameOverDescription => "";

    /// <summary>Whether the ward goes with the camera now.</summary>
    protected abstract bool WardScrolls { get; }

    public override void Init()
    {
        var middle = scrVfxControl.ZVWidth / 2;
        bossText = LoadLevelAsset<ZVBossStageText>();
        bossText.transform.localPosition = new(middle + WardRoom * ZVRoom.RoomsXOffset, scrVfxControl.ZVHeight / 2, 20);
        coffeeShopBg = LoadCafe(2);
        coffeeShopBg.OnlyBackground();
        coffeeShopFg = LoadCafe(3);
        coffeeShopFg.OnlyForeground();
        DisableRoom3CoffeeShop();
        coffeeShopIntro = LoadCafe(1);
        game.barToSkipToOnSlash = CheckpointBar;
        WriteBars();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        missesToCrackHeart = MistakesToFail;
        runFirstActionBarInPreactions = true;
        levelType = LevelType.Boss;
        bossActNum = 2;
        charsOnlyOnStart = true;
        var zadi = LoadLevelAsset<ZVHoodieBoyWard>();
        zadi.room = game.rooms[0];
        zadi.transform.x = 0;
        hoodieWard = zadi.gameObject;
        counter = new RunawayCounter();
        hall = new CafeCorner("CafeHall", HallRoom);
        mainWard = LoadLevelAsset<ZVMainWard>();
        mainWard.transform.x = WardRoom * ZVRoom.RoomsXOffset + mainWardOffsetX;
        mainWard.transform.y = scrVfxControl.ZVHeight / 2;
        DressWard();
        // The café is dark before she runs, and when she comes back.
        mainWard.SetNightMode(true);
        mainWard.gameObject.SetActive(false);
        SetUpFlashMarginFeedback(RowType.Oneshot, 1, flash: false);
        yield return Wait.Frame;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    public override bool FailLevel(RowEntity? ent)
    {
        var defeat = new BossDefeat(this, ent?.character)
        {
            description = GameOverDescription,
            bossX = ent is null ? -1 : ZVRoom.XInPicture(ent.character.transform, ent.row.room),
        };
        defeat.Play(
            ent,
            () =>
                PlayGameOverDialogue(
                    [new GameOverBarInfo(CheckpointBar, gameOverVariantsOfRun)],
                    new GameOverBarInfo(-1, gameOverVariants),
                    "GameOver"
                )
        );
        return true;
    }

    // What the charts call

    [LevelCall]
    public void EnableRoom3CoffeeShop() => ShowRoom3CoffeeShop(true);

    [LevelCall]
    public void DisableRoom3CoffeeShop() => ShowRoom3CoffeeShop(false);

    [LevelCall]
    public void TransitionRoom3CoffeeShopToNight()
    {
        coffeeShopFg.TransitionToNight();
        coffeeShopBg.TransitionToNight();
    }

    [LevelCall]
    public void TransitionIntroCoffeeShopToNight() => coffeeShopIntro.TransitionToNight();

    [LevelCall]
    public void ToggleIntroCoffeeShop(bool enable) => coffeeShopIntro.gameObject.SetActive(enable);

    [LevelCall]
    public void OpenRoom3Door() => coffeeShopFg.OpenDoor(open: true, slow: false);

    [LevelCall]
    public void CloseRoom3Door() => coffeeShopFg.OpenDoor(open: false, slow: false);

    [LevelCall]
    public void ToggleBloom(bool enableBloom)
    {
        if (Vfx.hiResVideoBloom)
            Vfx.hudZVCamera.bloom.enabled = enableBloom;
    }

    /// <summary>Lets the ward's camera move. <see cref="ReturnRoom2Cam"/> puts the camera of the third room where it stands now.</summary>
    [LevelCall]
    public void Room2CamScrollX(float scroll) => Scroll(2, scroll);

    [LevelCall]
    public void ReturnRoom2Cam() => Return(2);

    [LevelCall]
    public void Room3CamScrollX(float x) => Scroll(3, x);

    [LevelCall]
    public void ReturnRoom3Cam() => Return(3);

    [LevelCall]
    public void ShowCounter(bool show) => counter.Show(show);

    /// <summary>The counter goes to this place, counted from the left edge of the picture.</summary>
    [LevelCall]
    public void SlideCounter(float x, float beats) => counter.Slide(x, conductor.DurationBeatsToTime(beats));

    /// <summary>The long side of the café, in place of everything else there.</summary>
    [LevelCall]
    public void ShowHall(bool show) => hall.Show(show);

    /// <summary>It slides by at so many pixels a second.</summary>
    [LevelCall]
    public void SlideHall(float speed, float beats) => hall.Slide(speed, conductor.DurationBeatsToTime(beats));

    [LevelCall]
    public void DarkenHall(float beats) => hall.SetNight(true, conductor.DurationBeatsToTime(beats));

    [LevelCall]
    public void Clink() => counter.Clink();

    /// <summary>Shows the part of the ward that repeats.</summary>
    protected abstract void DressWard();

    private ZVCoffeeShop LoadCafe(int room)
    {
        var cafe = LoadLevelAsset<ZVCoffeeShop>();
        cafe.x += room * ZVRoom.RoomsXOffset;
        return cafe;
    }

    private void WriteBars()
    {
        bars.Before(1, SetUp);
        bars.At(1, ShowTitle);
        bars.At(3, () => game.hpController.Show(true, 1));
        bars.At([4, RunBar], () => hoodieWard.SetActive(false));
        bars.At(52, game.ReviveDeadRows);
        bars.At(85, () => hoodieWard.SetActive(true));
        bars.At(RunBar, () => mainWard.gameObject.SetActive(true));
        bars.At(RunBar, 3.25f, () => LetRun(true));
        bars.At(RunBar, () => scrExecuteOnUpdate.Add(ScrollWard, lateUpdate: true));
        bars.At(101, () => LetRun(false));
        bars.At(101, () => mainWard.gameObject.SetActive(false));
        bars.At(105, Smash);
    }

    private void SetUp()
    {
        if (GC.twoPlayerMode)
        {
            game.MoveWorldSpaceToRoom(scrVfxControl.AllRooms);
            mistakeWeight = MistakeWeightForTwo;
        }
        if (HasPassedCheckpoint)
            foreach (var row in game.rows.Take(2))
                row.ent?.CrackAdvance((MistakesToFail - MathF.Floor(MistakesToFail * 0.33f)) / 2, ignoreBoss2Hack: true);
        StoryStage.Glow(scrVfxControl.TopCameraIndex, 0x6c93bfff, 0.74f, 2.18f, 59, 2.8f);
    }

    private void ShowTitle()
    {
        if (conductor.lastBarScrubbed >= 1)
            return;
        scrExecuteOnCertainBeat.Add(
            () =>
            {
                bossText.gameObject.SetActive(true);
                bossText.Play(1, 1, 1);
            },
            10.5f
        );
    }

    private static void LetRun(bool runs)
    {
        if (game.rows[0].ent is not { } row)
            return;
        var boss = row.character;
        boss.neutralAnimName = runs ? "running" : GC.NeutralExpression;
        boss.noBeat = boss.noHappy = runs;
        boss.noBeep = true;
        boss.PlayExpression(GC.NeutralExpression);
    }

    /// <summary>One cup falls, five times over.</summary>
    private void Smash()
    {
        if (conductor.lastBarScrubbed >= 105)
            return;
        const float fallBeats = 3;
        scrExecuteOnCertainBeat.Add(() => counter.DropCup(fallBeats * conductor.unscaledCrotchet), 3.1f - fallBeats);
        // However good the press: the cup is broken.
        var boss = game.rows[0].ent!.character;
        boss.happyAnimName = boss.barelyAnimName = GC.MissedExpression;
        scrExecuteOnCertainBeat.Add(Stare, 4);
        game.rooms[0].stutter.AddStutter(3, 3, 0.1666f, 5, stack: true, 1);
    }

    private static void Stare()
    {
        foreach (var row in game.rows.Take(2))
            row.ent!.character.neutralAnimName = "stare";
        // She has closed her eyes for a moment.
        game.rows[1].ent!.character.PlayExpression(GC.NeutralExpression);
    }

    private void ShowRoom3CoffeeShop(bool show)
    {
        coffeeShopFg.gameObject.SetActive(show);
        coffeeShopBg.gameObject.SetActive(show);
    }

    private void Scroll(int room, float speed)
    {
        originalPos ??= game.rooms[room].camera.transform.position;
        room3CamScrollX = speed;
    }

    private void Return(int room)
    {
        room3CamScrollX = 0;
        if (originalPos is { } place)
            game.rooms[room].camera.transform.position = place;
    }

    /// <summary>The camera runs on, and the ward is moved by its own length whenever it would end.</summary>
    private void ScrollWard()
    {
        if (!WardScrolls)
            return;
        var eye = game.rooms[WardRoom].camera.transform;
        eye.x += room3CamScrollX * Time.deltaTime * runningSpeed;
        var ahead = mainWard.x - mainWardOffsetX - eye.position.X;
        var moves = MathF.Ceiling(ahead / seamlessWidth);
        if (MathF.Abs(moves) < MostMovesInFrame)
            mainWard.x -= moves * seamlessWidth;
        else
            Log.Warning($"The ward can't follow a camera that is {ahead} units away");
    }
}
