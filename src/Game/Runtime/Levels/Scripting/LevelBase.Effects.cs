using Zomvara.Engine;

namespace Zomvara;

/// <summary>Places, and effects that lie over a whole picture.</summary>
public partial class LevelBase
{
    private enum From { X, Y, Intensity }

    /// <summary>One number of a filter: which of an event's values it comes from, and how.</summary>
    private readonly record struct FilterValue(string Parameter, From From, float Neutral, float Factor = 1, float Offset = 0);

    private static readonly Dictionary<ZVThemeFX, (string Filter, FilterValue[] Values)> filterEffects = new()
    {
        [ZVThemeFX.TileN] = ("Tile", [new("_TileX", From.X, 1), new("_TileY", From.Y, 1)]),
        [ZVThemeFX.BlackAndWhite] = ("Greyscale", []),
        [ZVThemeFX.Sepia] = ("Sepia", []),
        [ZVThemeFX.CustomScreenScroll] = ("VhsTape", [new("_RollY", From.Y, 0, 0.1f), new("_RollX", From.X, 0, 0.1f)]),
        [ZVThemeFX.HueShift] = ("HueShift", [new("_Hue", From.Intensity, 1)]),
        // These three share a filter: each has one of its numbers.
        [ZVThemeFX.Brightness] = ("BrightnessContrastSaturation", [new("_Brightness", From.Intensity, 1)]),
        [ZVThemeFX.Contrast] = ("BrightnessContrastSaturation", [new("_Contrast", From.Intensity, 1)]),
        [ZVThemeFX.Saturation] = ("BrightnessContrastSaturation", [new("_Saturation", From.Intensity, 1)]),
        [ZVThemeFX.Fisheye] = ("Fisheye", [new("_Strength", From.Intensity, 0.5f, 0.5f, 0.5f)]),
    };

    /// <summary>Effects that were switched on and not off since: their next change starts from where they are.</summary>
    private readonly HashSet<(ZVThemeFX, int Room)> usedThemeFX = [];
    private readonly Dictionary<(int Room, string Parameter), Tween?> effectTweens = [];

    public void ShowThemeBackgrounds(ZVTheme theme, int room, bool disableEffects, bool hideOtherBackgrounds, bool affectRowContainers, bool firstRowOnFloorHack,
        bool paintRows, int variant) =>
        game.rooms[room].ShowThemeBackgrounds(theme, disableEffects, hideOtherBackgrounds, affectRowContainers, firstRowOnFloorHack, paintRows, variant);

    public void PreloadTheme(ZVTheme theme, int room, int variant) => game.rooms[room].PreloadTheme(theme, variant);

    /// <summary>Switches an effect on, or changes it. A value that is not given stays as it is.</summary>
    public void AddThemeFX(ZVThemeFX fx, int room, float? floatX = null, float? floatY = null, float? effectIntensity = null, float duration = 0, Ease ease = Ease.Unset)
    {
        if (fx is ZVThemeFX.Tile2 or ZVThemeFX.Tile3 or ZVThemeFX.Tile4) Tile(fx - ZVThemeFX.Tile2 + 2, room);
        else if (fx == ZVThemeFX.HallOfMirrors) Vfx.GetCamera(room).camera.clear = CameraClear.DepthOnly;
        if (!filterEffects.TryGetValue(fx, out var effect)) return;

        var filter = Vfx.GetCamera(room).GetFilter(effect.Filter);
        filter.enabled = true;
        var starts = usedThemeFX.Add((fx, room)) && !oldVFXEasing;
        foreach (var value in effect.Values)
        {
            if (starts) filter[value.Parameter] = value.Neutral;
            var given = value.From switch { From.X => floatX, From.Y => floatY, _ => effectIntensity };
            if (given is not { } wanted) continue;
            var place = (room, value.Parameter);
            effectTweens[place] = TweenThemeFX(effectTweens.GetValueOrDefault(place), () => filter[value.Parameter], v => filter[value.Parameter] = v,
                wanted * value.Factor + value.Offset, duration, ease, duration != 0);
        }
    }

    public void DisableThemeFX(ZVThemeFX fx, int room)
    {
        usedThemeFX.Remove((fx, room));
        if (fx is ZVThemeFX.Tile2 or ZVThemeFX.Tile3 or ZVThemeFX.Tile4 or ZVThemeFX.TileN) Tile(1, room);
        else if (fx == ZVThemeFX.HallOfMirrors) Vfx.GetCamera(room).camera.clear = CameraClear.Color;
        if (!filterEffects.TryGetValue(fx, out var effect)) return;

        var filter = Vfx.GetCamera(room).GetFilter(effect.Filter);
        foreach (var value in effect.Values)
        {
            effectTweens.GetValueOrDefault((room, value.Parameter))?.Kill();
            filter[value.Parameter] = value.Neutral;
        }
        if (effect.Values.Length == 0) filter.enabled = false;
    }

    /// <summary>Takes a value to where it shall be, at once or over time, in place of an earlier change.</summary>
    public static Tween? TweenThemeFX(Tween? tween, Func<float> get, Action<float> set, float targetVal, float duration, Ease ease, bool useTweens)
    {
        tween?.Kill();
        if (useTweens) return Tween.To(get, set, targetVal, duration, new() { ease = ease, target = game });
        set(targetVal);
        return tween;
    }

    private static void Tile(int count, int room) => Vfx.SetTileScreen(count, count, room);
}
