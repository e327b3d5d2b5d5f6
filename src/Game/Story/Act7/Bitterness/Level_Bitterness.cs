using System.Numerics;

namespace Zomvara;

/// <summary>
/// Zadi and Zureda have locked the door, to do their own sevens. Both play in places of their own, before a ward whose picture is divided:
/// its foreground has a room, and the rest has another. The level is lost by the number of mistakes.
/// </summary>
public sealed class Level_Bitterness(ZVLevelData data) : LevelBase(data)
{
    private const string Story = "diaBitterness";
    private const int TalkBar = 92;
    private const int CheckpointBar = 97;
    private const int ZadiRoom = 0;
    private const int CafeRoom = 1;
    private const int FrontRoom = 2;
    private const int BackRoom = 3;
    private const int ZuredaRow = 2;
    private const int MisprintOfZadi = 4;
    private const int MisprintOfZureda = 5;
    private const int BehindCounterOrder = 6;
    private const float WordsFadeSeconds = 0.3f;
    private const float PoseAfter = 2;

    /// <summary>Two windows would stand at these shares of the stage.</summary>
    private const float leftWindow = 0.3f;
    private const float rightWindow = 0.7f;

    /// <summary>Two windows of this share of the stage stand side by side with a gap, however much the screen holds.</summary>
    private const float enlargedWindow = 0.47f;

    private static readonly int[] gameOverVariants = [1, 1, 1, 1, 1, 1, 1];
    private static readonly int[] gameOverVariantsOfLastPart = [1, 1, 1, 1, 1, 1];

    private readonly BarTable bars = new();
    private readonly List<SheetSprite> bgSprites = [];
    private ZVBossStageText bossText = null!;
    private scrBitternessParticles iconParticles = null!;
    private BrokenLights? brokenLights;
    private Tween? bgAlphaTween;
    private float _bgAlpha = 1;
    private int zuredaSortOrder = -1;

    private ZVHoodieBoyWard? zadiWard => game.rooms[ZadiRoom].zadiWard;
    private ZVCoffeeShop? coffeeShop => game.rooms[CafeRoom].coffeeShop;

    /// <summary>The opacity of Zadi's ward and of the café without its guests. What is hidden keeps its own.</summary>
    private float bgAlpha
    {
        get => _bgAlpha;
        set
        {
            _bgAlpha = value;
            foreach (var sprite in bgSprites)
                if (sprite.gameObject.activeInHierarchy)
                    sprite.color = sprite.color.WithAlpha(value);
        }
    }

    /// <summary>In the talk before the last part, Zadi's ward lies over Zureda's bed, so both have a portrait.</summary>
    public override SpeakerPlace? PlaceOf(Character speaker) =>
        conductor.barNumber is >= TalkBar and < CheckpointBar ? null : base.PlaceOf(speaker);

    public override bool beginsInOneWindow => true;
    public override bool heartsShowAllMistakes => true;

    public override void Init()
    {
        checkpointBarsDesc = [CheckpointBar];
        wonBar = 127;
        game.barToSkipToOnSlash = 90;
        game.hpController.gameObject.SetActive(false);
        bars.Before(1, () => RestWindows(true));
        bars.Before(1, DivideWard);
        bars.Before(1, () => missesToCrackHeart = rankLowerBounds[1]);
        bars.Before(1, CompareWindows);
        bars.Before(CheckpointBar, EndTalkAfterJump);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        iconParticles = LoadLevelAsset(scrBitternessParticles.AssetName).GetComponent<scrBitternessParticles>()!;
        var sky = new Vector3(CafeRoom * ZVRoom.RoomsXOffset + scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight + 8, 0);
        iconParticles.rainSystem.transform.localPosition = iconParticles.fastRainSystem.transform.localPosition = sky;
        iconParticles.ToggleAllSystemsActive(false);
        bossText = LoadLevelAsset<ZVBossStageText>();
        HideBossText();
        levelType = LevelType.Boss;
        // Whoever plays it faster is praised for that instead.
        if (ZVTime.speed <= 1)
            customGameoverDescription = ZVString.Get("Bitterness.says");
        // Mistakes are counted together, and no single heart can end the fight.
        noBossFail = true;
        dontKillWindowDanceOnGameOverUntilExit = true;
        glitchObstructionOnGameOverExit = true;
        ink.Load(Story);
        yield break;
    }

    public override void preactions() => bars.StartPrebar();

    public override void OnMistake(RowEntity? ent)
    {
        if (!failedLevel && IsLostBy(missesToCrackHeart))
            game.FailLevel(ent ?? game.rows[0].ent);
    }

    public override bool FailLevel(RowEntity? ent)
    {
        Tweens.KillAllExcept(GC.NoKillOnReload);
        FadeWords();
        var fighter = ent?.rowID switch
        {
            MisprintOfZadi => game.rows[0].ent,
            MisprintOfZureda => game.rows[ZuredaRow].ent,
            _ => ent,
        };
        var defeat = new BossDefeat(this, fighter?.character)
        {
            isCalm = true,
            description = "Bitterness.GameOver",
            bossX = fighter is null ? 0 : ZVRoom.XInPicture(fighter.character.transform, fighter.row.room),
        };
        ShowOnly(fighter, ent);
        defeat.Play(
            ent,
            () =>
                PlayGameOverDialogue(
                    [new GameOverBarInfo(CheckpointBar, gameOverVariantsOfLastPart)],
                    new GameOverBarInfo(-1, gameOverVariants),
                    "GameOver"
                )
        );
        AfterInLevel(PoseAfter, () => fighter?.character.PlayExpression("gameover"));
        RunEventWithTag("FailLevel");
        return true;
    }

    /// <summary>Words that were just fading have lost their tweens, and would stay in the picture. The sign keeps what is written on it.</summary>
    private static void FadeWords()
    {
        foreach (var words in Vfx.allLyrics.Values)
            if (words.Exists() && !words.suddenDisappearance)
                words.Fade(0, WordsFadeSeconds);
    }

    /// <summary>The other bed would lie under what is said. The panel stands in the half of whoever leaves.</summary>
    private static void ShowOnly(RowEntity? fighter, RowEntity? broken)
    {
        foreach (var bed in game.rows.Select(static row => row.ent))
            if (bed != fighter && bed != broken)
                bed?.Hide(keepCharacterVisible: false, effects: false);
        ink.SetPanelRoom(scrVfxControl.TopCameraIndex);
        ink.SetPanelSide(fighter?.row.room == CafeRoom ? PanelSide.Top : PanelSide.Bottom);
    }

    // What the chart calls

    [LevelCall]
    public void ShowBossText(int room, float xPerc, float yPerc) => StoryStage.ShowTitleAt(bossText, room, xPerc, yPerc, waitSpeed: 0.05f);

    [LevelCall]
    public void HideBossText() => bossText.gameObject.SetActive(false);

    [LevelCall]
    public void InfectAll() => StoryStage.InfectAll();

    [LevelCall]
    public void PlayGlitchNoise() => scrConductor.PlayImmediately("sndNoiseMed", 0.5f);

    // Zadi's ward

    [LevelCall]
    public void ToggleZadiSpectrum(bool on) => zadiWard?.showSpectrum = on;

    [LevelCall]
    public void ToggleZadiLights(bool on) => zadiWard?.ToggleAllLights(on, flash: false);

    [LevelCall]
    public void TurnOnZadiLight(int index) => zadiWard?.TurnOnLight(index);

    [LevelCall]
    public void IncrementZadiLightCounter(bool lightOn) => zadiWard?.IncrementLight(lightOn);

    [LevelCall]
    public void SetZadiLightCounter(int index, bool lightOn) => zadiWard?.SetIncrementalLightCounter(index, lightOn);

    [LevelCall]
    public void StartBrokenLights()
    {
        if (zadiWard is { } ward)
            (brokenLights ??= new BrokenLights(ward)).Start();
    }

    [LevelCall]
    public void StopBrokenLights()
    {
        brokenLights?.Stop();
        ToggleZadiLights(false);
    }

    // The café

    [LevelCall]
    public void HideCustomers(int from, int count) => coffeeShop?.ShowOrHideCustomers(from, from + count - 1, hide: true, 0);

    [LevelCall]
    public void ShowCustomers(int from, int count) => coffeeShop?.ShowOrHideCustomers(from, from + count - 1, hide: false, 0);

    [LevelCall]
    public void RandomizeCustomers(int from, int count) => coffeeShop?.RandomizeCustomers(from, from + count - 1, 0);

    [LevelCall]
    public void ToggleCoffeeNightLights(bool on) => coffeeShop?.lights_night.gameObject.SetActive(on);

    /// <summary>Puts Zureda behind the counter, or back before it.</summary>
    [LevelCall]
    public void MoveZuredaLayer(bool bg)
    {
        if (game.rows.ElementAtOrDefault(ZuredaRow)?.ent?.character.GetComponent<SpriteRenderer>() is not { } zureda)
            return;
        if (zuredaSortOrder == -1)
            zuredaSortOrder = zureda.sortingOrder;
        zureda.sortingOrder = bg ? BehindCounterOrder : zuredaSortOrder;
        zureda.sortingLayer = bg ? SortingLayer.Background : SortingLayer.Default;
    }

    // Falling things

    [LevelCall]
    public void ToggleIconRain(bool toggle) => scrCareLessParticles.Toggle(iconParticles.rainSystem, toggle);

    [LevelCall]
    public void ToggleFastIconRain(bool toggle) => scrCareLessParticles.Toggle(iconParticles.fastRainSystem, toggle);

    /// <summary>What falls already falls on.</summary>
    [LevelCall]
    public void DeactivateFastIconRain() => iconParticles.fastRainSystem.Stop();

    [LevelCall]
    public void SetIconBurstPos(float xPerc, float yPerc)
    {
        var burst = iconParticles.burstSystem.transform;
        burst.localPosition = ZVRoom.PlaceAt(xPerc, yPerc, z: burst.localPosition.Z);
    }

    [LevelCall]
    public void ToggleIconBurst(bool toggle) => iconParticles.burstSystem.gameObject.SetActive(toggle);

    [LevelCall]
    public void EmitIconBurst(int amount) => iconParticles.burstSystem.Emit(amount);

    [LevelCall]
    public void KillAllIconParticles() => iconParticles.ToggleAllSystemsActive(false);

    // The ward behind both places

    [LevelCall]
    public void TweenBGAlpha(float alphaPercent, float durBeats)
    {
        bgAlphaTween?.Kill();
        bgSprites.Clear();
        if (zadiWard is { } ward)
            bgSprites.AddRange(ward.GetComponentsInChildren<SheetSprite>(includeInactive: true));
        if (coffeeShop is { } cafe)
            bgSprites.AddRange(cafe.GetComponentsInChildren<SheetSprite>(includeInactive: true).Except(cafe.customers));
        bgAlphaTween = Tween.To(
            () => bgAlpha,
            alpha => bgAlpha = alpha,
            alphaPercent / 100,
            conductor.DurationBeatsToTime(durBeats),
            new() { target = game }
        );
    }

    [LevelCall]
    public void SetHospitalX(float x)
    {
        for (var room = 0; room < game.rooms.Length; room++)
            MoveHospital(room, x);
    }

    [LevelCall]
    public void SetZadiHospitalX(float x) => MoveHospital(ZadiRoom, x);

    [LevelCall]
    public void SetZuredaHospitalX(float x) => MoveHospital(CafeRoom, x);

    /// <summary>The kaleidoscope turns behind what the room shows already.</summary>
    [LevelCall]
    public void SneakyKaleidoscope(int room) =>
        game
            .rooms.ElementAtOrDefault(room)
            ?.ShowThemeBackgrounds(
                ZVTheme.Kaleidoscope,
                disableEffects: false,
                hideOtherBackgrounds: false,
                affectRowContainers: false,
                paintRows: false
            );

    private static void MoveHospital(int room, float x) =>
        game.rooms[room]
            .hospitalWard
            ?.transform.localPosition = new Vector3(room * ZVRoom.RoomsXOffset + x, scrVfxControl.ZVHeight / 2, -50);

    private static void DivideWard()
    {
        Keep(FrontRoom, foreground: true);
        Keep(BackRoom, foreground: false);

        static void Keep(int room, bool foreground)
        {
            if (game.rooms[room].hospitalWard is not { } ward)
                return;
            foreach (var part in ward.GetComponentsInChildren<Renderer>(includeInactive: true))
                if (part.sortingLayer == SortingLayer.Foreground != foreground)
                    part.gameObject.SetActive(false);
        }
    }

    /// <summary>Whoever goes on at the checkpoint has missed the talk before it. Its last line would lie over Zureda's bed.</summary>
    private static void EndTalkAfterJump()
    {
        if (conductor.isScrubbingRefreshOnBar)
            ink.Stop(instant: true);
    }

    /// <summary>
    /// Tells the chart in b6 whether two windows side by side would cover each other, and in f1 by how much it can enlarge them. On small
    /// screens, the hearts in windows of the usual size are hard to see.
    /// </summary>
    private void CompareWindows()
    {
        if (game.windowChoreographer is not { } choreographer)
            return;
        var half = scrVfxControl.CanvasWidth / 2 * choreographer.GetWindowScaleForDancing();
        var (stage, _) = choreographer.WindowDanceResolution;
        f1 = MathF.Max(1, enlargedWindow * stage / (2 * half));
        b6 = half + (int)MathF.Round(leftWindow * stage) > (int)MathF.Round(rightWindow * stage) - half;
    }
}
