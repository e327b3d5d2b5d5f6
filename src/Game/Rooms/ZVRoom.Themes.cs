using ZVLevelEditor;

namespace Zomvara;

// What place a room is. Each theme is made once, hidden, and kept for the room's life.
public sealed partial class ZVRoom
{
    /// <summary>The colour behind everything, for themes that bring their own.</summary>
    private static readonly Dictionary<ZVTheme, Color> grounds = new()
    {
        [ZVTheme.Intimate] = Color.Rgb(0xff9955),
        [ZVTheme.IntimateSimple] = Color.Rgb(0xff9955),
        [ZVTheme.PoliticiansRally] = Color.black,
        [ZVTheme.Kaleidoscope] = Color.black,
        [ZVTheme.CubesFalling] = Color.Rgb(0xe3f8ec),
        [ZVTheme.CubesFallingNiceBlue] = Color.Rgb(0xe3f8ec),
        [ZVTheme.FloatingHeart] = Color.Rgb(0x220000),
        [ZVTheme.FloatingHeartWithCubes] = Color.Rgb(0x220000),
        [ZVTheme.FloatingHeartBroken] = Color.Rgb(0x220000),
        [ZVTheme.FloatingHeartBrokenWithCubes] = Color.Rgb(0x220000),
        [ZVTheme.Tutorial] = Color.Rgb(0xe2ba1c),
    };

    /// <summary>How rows stand out from a place, unless the level paints them itself: in its first look, and in the others.</summary>
    private static readonly Dictionary<ZVTheme, RowPaint[]> rowPaints = new()
    {
        [ZVTheme.Intimate] = [RowPaint.FaintShadow],
        [ZVTheme.IntimateSimple] = [RowPaint.FaintShadow],
        [ZVTheme.Tutorial] = [RowPaint.FaintShadow],
        [ZVTheme.InsomniacDay] = [RowPaint.Shadow, RowPaint.Moonlight],
        [ZVTheme.Sky] = [RowPaint.Shadow, RowPaint.Moonlight],
        [ZVTheme.InsomniacNight] = [RowPaint.Moonlight],
        [ZVTheme.NightSky] = [RowPaint.Moonlight],
        [ZVTheme.Matrix] = [RowPaint.Neon],
        [ZVTheme.BackAlley] = [RowPaint.Neon],
        [ZVTheme.PoliticiansRally] = [RowPaint.BlackLine],
    };

    /// <summary>These make rows shine whatever the level says.</summary>
    private static readonly HashSet<ZVTheme> shining =
    [
        ZVTheme.NeonMuseum,
        ZVTheme.CrossesStraight,
        ZVTheme.CrossesFalling,
        ZVTheme.CubesFalling,
        ZVTheme.CubesFallingNiceBlue,
        ZVTheme.FloatingHeart,
        ZVTheme.FloatingHeartWithCubes,
        ZVTheme.FloatingHeartBroken,
        ZVTheme.FloatingHeartBrokenWithCubes,
    ];

    public ZVTheme currentTheme;

    /// <summary>What scrolls, and how far it is from its place.</summary>
    public Place? activeBackground;
    public float scrolledPosition;

    private readonly Dictionary<PlaceLook, Place> places = [];
    private readonly Dictionary<(ZVTheme Theme, int Variant), Backdrop?> backdrops = [];
    private Tween? scrollTween;

    /// <summary>Some themes draw something first, or leave the last picture there.</summary>
    private CameraClear usualClear =>
        currentTheme == ZVTheme.HallOfMirrors || backdrops.Values.Any(static b => b is { gameObject.activeSelf: true })
            ? CameraClear.DepthOnly
            : CameraClear.Color;

    public void PreloadTheme(ZVTheme theme, int variant = 0)
    {
        if (PlaceLook.Of(theme, variant) is { } look)
            PlaceOf(look).gameObject.SetActive(activeBackground?.look == look);
        else if (
            !backdrops.ContainsKey((theme, variant)) && (backdrops[(theme, variant)] = Backdrop.Make(theme, variant, this)) is { } made
        )
            made.gameObject.SetActive(false);
    }

    [LevelCall]
    public void HideAllThemeBackgrounds()
    {
        foreach (var place in places.Values)
            place.gameObject.SetActive(false);
        foreach (var backdrop in backdrops.Values)
            backdrop?.gameObject.SetActive(false);
        activeBackground = null;
    }

    public void ShowThemeBackgrounds(
        ZVTheme theme,
        bool disableEffects,
        bool hideOtherBackgrounds,
        bool affectRowContainers,
        bool firstRowOnFloorHack,
        bool paintRows,
        int variant = 0
    )
    {
        scrollTween?.Kill();
        if (theme != currentTheme)
            TryResetScroll();
        if (hideOtherBackgrounds)
            HideAllThemeBackgrounds();
        if (disableEffects)
            DisableThemeGeneralEffects(paintRows);
        if (Tweens.Kill(rowContainer) > 0)
            rowContainer.localPosition = default;
        currentTheme = theme;
        if (grounds.TryGetValue(theme, out var ground))
            Vfx.BgColor(ground, index);
        var look = PlaceLook.Of(theme, variant);
        if (look is { } known)
            ShowPlace(known);
        else
            ShowBackdrop(theme, variant);
        if (shining.Contains(theme))
            AddThemeFX(ZVThemeFX.RowGlowWhite);
        else if (paintRows && rowPaints.GetValueOrDefault(theme) is { } paints)
            Paint(paints[Math.Clamp(variant, 0, paints.Length - 1)], index);
        var offset = look?.RowOffset ?? 0;
        if (affectRowContainers)
        {
            SetRowContainerX(0);
            SetRowContainerY(offset);
        }
        if (!firstRowOnFloorHack || firstRow is not { } row)
            return;
        Tweens.Kill(row.transform);
        row.customPosition = true;
        row.transform.localPosition = new(GC.RowPositionX, offset + scrVfxControl.ZVHeight / 2, 0);
        RepositionRowsAndStrips(instant: false);
    }

    /// <summary>Scenes with depth are drawn before the room, which then leaves them where they are.</summary>
    private void ShowBackdrop(ZVTheme theme, int variant)
    {
        if (theme == ZVTheme.HallOfMirrors)
            camera.clear = CameraClear.DepthOnly;
        if (!backdrops.TryGetValue((theme, variant), out var backdrop))
            backdrops[(theme, variant)] = backdrop = Backdrop.Make(theme, variant, this);
        if (backdrop is null)
            return;
        backdrop.gameObject.SetActive(true);
        camera.clear = CameraClear.DepthOnly;
    }

    /// <summary>Moves the place behind the rows, as far as it goes.</summary>
    public void ScrollTheme(float xOffset, float duration, Ease ease)
    {
        if (activeBackground is not { } place || !ZVEditorConstants.EditorThemeBounds.TryGetValue(currentTheme, out var bounds))
            return;
        scrollTween?.Kill();
        scrollTween = Tween.To(
            () => scrolledPosition,
            Scroll,
            Math.Clamp(xOffset, bounds.min, bounds.max),
            duration,
            new() { ease = ease, target = place }
        );
    }

    [LevelCall]
    public void TryResetScroll()
    {
        scrollTween?.Kill();
        if (activeBackground is not null)
            Scroll(0);
    }

    /// <summary>What a theme does to camera and rows beside its pictures is over.</summary>
    [LevelCall]
    public void DisableThemeGeneralEffects(bool paintRows)
    {
        if (paintRows)
            Paint(RowPaint.Plain, index);
        SetVignette(false);
        zvCamera.effects.StopGlowing();
        zvCamera.effects.Remove(ZVThemeFX.Rain);
        camera.clear = CameraClear.Color;
    }

    /// <summary>A level that gives a room no ground of its own plays in the ward.</summary>
    [LevelCall]
    public void PreloadFX()
    {
        if (
            activeBackground is null
            && game.currentLevel.levelEvents.TrueForAll(e =>
                e is not (LevelEvent_SetTheme or LevelEvent_SetBackgroundColor) || !e.rooms.Contains(index)
            )
        )
            ShowPlace(PlaceLook.DayWard);
    }

    private static void Paint(in RowPaint paint, int room) =>
        Vfx.SetSpriteMode(paint.Mode, paint.Color, room, paint.Power, resetOverrides: false);

    private void ShowPlace(PlaceLook look)
    {
        activeBackground = PlaceOf(look);
        activeBackground.gameObject.SetActive(true);
        FitPlaceToRows(instant: true);
    }

    /// <summary>Rows of old levels stand lower in some places: there is room enough then.</summary>
    private void FitPlaceToRows(bool instant) => activeBackground?.MakeRoomFor(rowContainer.y == 0 ? numberOfRows : 0, instant);

    private Place PlaceOf(PlaceLook look) => places.TryGetValue(look, out var made) ? made : places[look] = Place.Make(look, this);

    private void Scroll(float position)
    {
        scrolledPosition = position;
        activeBackground!.transform.x = -MathF.Round(position);
    }
}
