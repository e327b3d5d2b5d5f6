/*
 * Carries theme, effect, lyric and kaleidoscope calls from a level to the room or the effects
 * object that does the work. AddThemeFX and DisableThemeFX are a pair and have to choose the same
 * target for an effect: a room, or for the top camera the clearing of the HUD, a disturbance or
 * the effect list of the HUD camera, tried in that order. The other room calls index game.rooms
 * directly, so they need a number inside that array.
 */
namespace Zomvara;

// Calls for backgrounds and effects of a room. Room -1 is the layer above all rooms.
public partial class LevelBase
{
    [LevelCall]
    public void ShowThemeBackgrounds(
        ZVTheme theme,
        int room,
        bool disableEffects,
        bool hideOtherBackgrounds,
        bool affectRowContainers,
        bool firstRowOnFloorHack,
        bool paintRows,
        int variant
    ) =>
        game.rooms[room]
            .ShowThemeBackgrounds(
                theme,
                disableEffects,
                hideOtherBackgrounds,
                affectRowContainers,
                firstRowOnFloorHack,
                paintRows,
                variant
            );

    [LevelCall]
    public void PreloadTheme(ZVTheme theme, int room, int variant) => game.rooms[room].PreloadTheme(theme, variant);

    /// <summary>Switches an effect on, or changes it. A value that is not given stays as it is.</summary>
    public void AddThemeFX(
        ZVThemeFX fx,
        int room,
        float? floatX = null,
        float? floatY = null,
        float? effectIntensity = null,
        float? extra = null,
        Ease ease = Ease.Linear,
        float duration = 0,
        Color? color = null
    )
    {
        // Show is a command and a test in one: it switches a disturbance, and where it returns
        // false the effect goes to the HUD camera instead. The optional values reach rooms and
        // that camera, but not HallOfMirrors or a disturbance.
        if (room != scrVfxControl.TopCameraIndex)
            game.rooms[room].AddThemeFX(fx, floatX, floatY, effectIntensity, extra, duration, ease, color);
        else if (fx == ZVThemeFX.HallOfMirrors)
            Vfx.SetHudClear(false);
        else if (!Vfx.disturbances.Show(fx, on: true))
            Vfx.hudZVCamera.effects.Add(
                fx,
                new ThemeFXValues(floatX, floatY, effectIntensity, extra, duration, ease, color),
                !oldVFXEasing
            );
    }

    [LevelCall]
    public void DisableThemeFX(ZVThemeFX fx, int room)
    {
        // Takes the same branches as AddThemeFX, so an effect is removed where it was added. With
        // one room SetHudClear gets false, as it does while HallOfMirrors is on; with two or more
        // it gets true.
        if (room != scrVfxControl.TopCameraIndex)
            game.rooms[room].DisableThemeFX(fx);
        else if (fx == ZVThemeFX.HallOfMirrors)
            Vfx.SetHudClear(game.rooms.Length > 1);
        else if (!Vfx.disturbances.Show(fx, on: false))
            Vfx.hudZVCamera.effects.Remove(fx);
    }

    /// <summary>
    /// The beats become seconds here. An id without a lyric is ignored.
    /// </summary>
    [LevelCall]
    public void FadeLyric(int id, float alpha, float durationBeats) => Vfx.FindLyrics(id)?.Fade(alpha, Seconds(durationBeats));

    [LevelCall]
    public void MoveLyric(int id, float x, float y)
    {
        if (Vfx.FindLyrics(id) is { } lyrics)
            lyrics.textDisplay.rectTransform.anchoredPosition = new(x, y);
    }

    [LevelCall]
    public void SetKaleidoscopeColor(int room, float r1, float g1, float b1, float r2, float g2, float b2) =>
        game.rooms[room].EditKaleidoscopeColors(r1, g1, b1, r2, g2, b2);

    [LevelCall]
    public void SyncKaleidoscopes(int targetRoom, int otherRoom) => game.rooms[targetRoom].SyncKaleidoscopes(otherRoom);

    [LevelCall]
    public void SetKaleidoscopeRepeat(int room, int repeat) => game.rooms[room].EditKaleidoscopeRepeat(repeat);

    /// <summary>
    /// Duration and ease go on as beats and text, so the room has to convert them, unlike in
    /// FadeLyric.
    /// </summary>
    [LevelCall]
    public void SetKaleidoscopeOffset(int room, float offset, float durationBeats, string easeStr) =>
        game.rooms[room].EditKaleidoscopeOffset(offset, durationBeats, easeStr);

    [LevelCall]
    public void SetKaleidoscopeRoll(int room, float roll, float durationBeats, string easeStr) =>
        game.rooms[room].EditKaleidoscopeRoll(roll, durationBeats, easeStr);

    [LevelCall]
    public void SetKaleidoscopeSymmetry(int room, bool on) => game.rooms[room].ToggleKaleidoscopeSymmetry(on);
}
