using ZVLevelEditor;

namespace Zomvara;

// What place a room is. Each theme is made once, hidden, and kept for the room's life.
public sealed partial class ZVRoom
{
    public ZVTheme currentTheme;

    /// <summary>The background sounds of the place that is shown.</summary>
    public ZVEnvironment? currentEnvironment;

    /// <summary>What <see cref="ScrollTheme"/> moves. Most themes stand still.</summary>
    public Transform? activeBackground;

    /// <summary>How far the active background has moved to the left from its home.</summary>
    public float scrolledPosition;

    /// <summary>The local x of each theme's background when nothing has scrolled.</summary>
    public readonly Dictionary<ZVTheme, float> defaultPositions = [];

    /// <summary>The main ward stands so much further right in each room than in the next one.</summary>
    public int hospitalRoomOffset = -250;

    /// <summary>The layers of the themes that consist of layers.</summary>
    private readonly Dictionary<ZVTheme, Background[]> layers = [];
    private Background[] matrixAlt = [];

    /// <summary>Shows the numbers of the Matrix as clearly as the music is loud. It is there as soon as the theme was shown.</summary>
    public scrVolumeTracker? volTrackerMatrix;
    private Tween? scrollTween;

    /// <summary>The shadows of beds are drawn differently on a pale floor.</summary>
    public bool hasPaleFloor => hospitalWard is { gameObject.activeSelf: true, isDay: true };

    /// <summary>How the camera clears without mirrors. Themes with a scene behind the rows keep what they have set.</summary>
    private CameraClear clearWithoutMirrors => keepPicture.Contains(currentTheme) ? camera.clear : CameraClear.Color;

    /// <summary>Makes what a theme shows, hidden. Levels do this while they load.</summary>
    public void PreloadTheme(ZVTheme theme, int variant = 0)
    {
        if (LayersOf(theme, variant) is null && ControllerOf(theme) is null)
            PreloadBackdrop(theme);
    }

    [LevelCall]
    public void HideAllThemeBackgrounds()
    {
        foreach (var theme in layers.Values)
            LayeredThemes.Hidden(theme);
        LayeredThemes.Hidden(matrixAlt);
        foreach (var controller in controllers)
            controller.gameObject.SetActive(false);
        activeBackground = null;
    }

    public void ShowThemeBackgrounds(
        ZVTheme theme,
        bool disableEffects = true,
        bool hideOtherBackgrounds = true,
        bool affectRowContainers = true,
        bool firstRowOnFloorHack = false,
        bool paintRows = true,
        int variant = 0
    )
    {
        scrollTween?.Kill();
        if (theme != currentTheme)
            TryResetScroll();
        // Before it is hidden for a moment.
        var slidesDoors = !conductor.isScrubbing && samuraiWard is { gameObject.activeSelf: true };
        if (hideOtherBackgrounds)
            HideAllThemeBackgrounds();
        if (disableEffects)
            DisableThemeGeneralEffects(paintRows);
        if (Tweens.Kill(rowContainer) > 0)
            rowContainer.localPosition = default;
        currentEnvironment = null;
        currentTheme = theme;
        customBackground?.sortingOrder = 0;
        var look = ThemeLook.Of(theme, variant);
        Wear(look, paintRows);
        if (LayersOf(theme, variant) is { } shown)
            ShowLayers(shown, theme);
        else if (ControllerOf(theme) is { } place)
            ShowController(place, theme, variant, slidesDoors);
        else
            ShowBackdrop(theme, variant);
        if (affectRowContainers)
        {
            SetRowContainerX(0);
            SetRowContainerY(look.RowOffset);
        }
        FitPlaceToRows(instant: true);
        if (!firstRowOnFloorHack || firstRow is not { } row)
            return;
        Tweens.Kill(row.transform);
        row.customPosition = true;
        row.transform.localPosition = new(GC.RowPositionX, look.RowOffset + scrVfxControl.ZVHeight / 2, 0);
        RepositionRowsAndStrips(instant: false);
    }

    /// <summary>Moves the background of the theme that is shown, as far as it goes.</summary>
    public void ScrollTheme(float xOffset, float duration, Ease ease)
    {
        if (activeBackground is not { } scrolls || !ZVEditorConstants.EditorThemeBounds.TryGetValue(currentTheme, out var bounds))
            return;
        if (!defaultPositions.TryGetValue(currentTheme, out var home))
            defaultPositions[currentTheme] = home = scrolls.x;
        scrollTween?.Kill();
        if (duration > 0 && scrolledPosition != 0)
            scrolls.x = home - scrolledPosition;
        xOffset = Math.Clamp(xOffset, bounds.min, bounds.max);
        if (duration > 0)
            scrollTween = scrolls.TweenLocalX(
                home - xOffset,
                duration,
                new() { ease = ease, onUpdate = () => scrolledPosition = home - scrolls.x }
            );
        else
        {
            scrolledPosition = xOffset;
            scrolls.x = home - xOffset;
        }
    }

    /// <summary>Puts the background back to its home.</summary>
    [LevelCall]
    public void TryResetScroll()
    {
        scrollTween?.Kill();
        if (activeBackground is not null && defaultPositions.TryGetValue(currentTheme, out var home))
            ResetScroll(home);
        scrolledPosition = 0;
    }

    /// <summary>Puts the background to this local x. The main ward stands elsewhere in each room.</summary>
    [LevelCall]
    public void ResetScroll(float pos)
    {
        if (activeBackground is { } scrolls)
            scrolls.x = pos + (currentTheme is ZVTheme.HospitalWard or ZVTheme.HospitalWardNight ? index * hospitalRoomOffset : 0);
    }

    /// <summary>Ends what a theme does to the camera and the rows.</summary>
    [LevelCall]
    public void DisableThemeGeneralEffects(bool paintRows)
    {
        if (paintRows)
            Paint(RowPaint.Plain, index);
        SetVignette(false);
        zvCamera.effects.StopGlowing();
        zvCamera.effects.StopRaining();
        HideBackdrops();
        camera.clear = CameraClear.Color;
        game.currentLevel.DisableRowReflections(index);
    }

    private static void Paint(in RowPaint paint, int room) =>
        Vfx.SetSpriteMode(paint.Mode, paint.Color, room, paint.Power, resetOverrides: false);

    private void Wear(in ThemeLook look, bool paintRows)
    {
        if (look.Ground is { } ground)
            Vfx.BgColor(ground, index);
        if (look.RowsShine)
            AddThemeFX(ZVThemeFX.RowGlowWhite);
        else if (paintRows && look.Rows is { } paint)
            Paint(paint, index);
        if (look.Vignette)
            SetVignette(true);
        if (look.Rain)
            zvCamera.effects.LetRain();
        if (look.Glow is { } glow)
        {
            var bloom = zvCamera.effects.Glow(glow.Tint, glow.Threshold, glow.Amount, glow.KernelSize);
            bloom.MediumKernelScale = glow.MediumKernelScale;
            bloom.LargeKernelScale = glow.LargeKernelScale;
        }
    }

    /// <summary>The layers of a theme, made when they are first wanted. Null for a theme that shows something else.</summary>
    private Background[]? LayersOf(ZVTheme theme, int variant)
    {
        var look = LayeredThemes.Look(theme, variant);
        if (layers.TryGetValue(look, out var made))
            return made;
        if (LayeredThemes.Make(look, index) is not { } added)
            return null;
        if (look == ZVTheme.Matrix)
            matrixAlt = LayeredThemes.Hidden(Vfx.AddMatrixLayers("MatrixAlt", index, 1, 1));
        return layers[look] = added;
    }

    private void ShowLayers(Background[] shown, ZVTheme theme)
    {
        foreach (var layer in shown)
            layer.visible = true;
        if (theme == ZVTheme.Matrix)
            FollowMusic(shown);
    }

    /// <summary>The louder the music, the more of the numbers can be seen.</summary>
    private void FollowMusic(Background[] matrix)
    {
        const float fullAt = 5;
        foreach (var layer in matrix)
            layer.SetAlphaWithoutCoroutine(0);
        volTrackerMatrix ??= scrVolumeTracker.Add(
            loudness =>
            {
                foreach (var layer in matrix)
                    layer.SetAlphaWithoutCoroutine(Math.Min(loudness, 1));
            },
            0,
            fullAt
        );
    }

    private void FitPlaceToRows(bool instant) => hospitalWard?.wall.MakeRoomFor(numberOfRows, !wavyRows && rowContainer.y != 0, instant);
}
