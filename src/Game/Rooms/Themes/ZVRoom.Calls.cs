using ZVLevelEditor;

namespace Zomvara;

// What levels do to places by name. Nothing happens while the room has no such place.
public sealed partial class ZVRoom
{
    [LevelCall, ListedMethod]
    public void CafeDoor(bool open) => coffeeShop?.OpenDoor(open, slow: false);

    /// <summary>A pattern of the string of lights; below 0 they run by themselves.</summary>
    [LevelCall, ListedMethod]
    public void CafeLight(int patternID)
    {
        if (patternID < 0)
            coffeeShop?.LetLightsRun(true);
        else
            coffeeShop?.SetLights(patternID);
    }

    [LevelCall, ListedMethod]
    public void CafeLightColor(string colHex, float opacity, float durationInBeats) =>
        coffeeShop?.SetLightColor(RXUtils.HexToColor(colHex), opacity, SecondsFromBar(durationInBeats));

    [LevelCall]
    public void FadeCafeFG(float opPerc, float secs)
    {
        foreach (var sprite in coffeeShop?.fgSprites ?? [])
            sprite.TweenAlpha(opPerc / 100, secs);
    }

    [LevelCall, ListedMethod]
    public void VuzuzDoor(bool open) => hospitalWard?.SetOfficeDoorOpened(open);

    [LevelCall, ListedMethod]
    public void ToggleWardTVs(bool enabled) => hospitalWard?.ToggleTVs(enabled);

    [LevelCall, ListedMethod]
    public void SetWardSeamless(bool seamless) => hospitalWard?.ToggleSeamless(seamless);

    [LevelCall, ListedMethod]
    public void SetWardScroll(float speed, float durationInBeats, string easeString)
    {
        if (hospitalWard is { } ward)
            Tween.To(() => ward.scrollSpeed, v => ward.scrollSpeed = v, speed, Seconds(durationInBeats), Eased(ward, easeString));
    }

    [LevelCall, ListedMethod]
    public void IncrementWardScrollOffset(float xDistance, float durationInBeats, string easeString)
    {
        if (hospitalWard is { } ward)
            MoveWard(ward, ward.scrollOffsetX + xDistance, Seconds(durationInBeats), Eased(ward, easeString));
    }

    /// <summary>Moves the ward at a constant speed, except at the start and at the end.</summary>
    [LevelCall, ListedMethod]
    public void SetWardScrollOffsetSmooth(float targetX, float durationInBeats, float accelerationBeats, float decelerationBeats)
    {
        if (hospitalWard is not { } ward)
            return;
        var beat = conductor.currentBeat;
        var starts = Seconds(accelerationBeats);
        var middle = conductor.DurationBeatsToTime(durationInBeats - accelerationBeats - decelerationBeats, beat + accelerationBeats);
        var stops = conductor.DurationBeatsToTime(decelerationBeats, beat + durationInBeats - decelerationBeats);
        var seconds = starts + middle + stops;
        MoveWard(ward, targetX, seconds, new() { easing = LevelEvent_MoveRow.VelocityBasedEase(starts, stops, seconds), target = ward });
    }

    /// <summary>Lets a row move with the ward, or puts it back among the others.</summary>
    [LevelCall]
    public void ParentRowToWard(int rowID, bool parentToWard)
    {
        if (hospitalWard is { } ward && game.rows.ElementAtOrDefault(rowID)?.ent is { } row)
            row.transform.SetParent(parentToWard ? ward.objectsContainer : rowContainer, keepWorldPlace: false);
    }

    /// <summary>Lets a decoration move with the ward, or puts it back.</summary>
    [LevelCall]
    public void ParentSpriteToWard(int spriteIndex, bool parentToWard)
    {
        if (hospitalWard is { } ward && game.currentLevel.sprites.Values.ElementAtOrDefault(spriteIndex) is { } sprite)
            sprite.transform.SetParent(parentToWard ? ward.objectsContainer : spriteContainer, keepWorldPlace: false);
    }

    [LevelCall, ListedMethod]
    public void AbandonedDoor(bool open) => abandonedWard?.SetDoorOpened(open, 1);

    [LevelCall, ListedMethod]
    public void AbandonedElevator(bool open) => abandonedWard?.SetElevatorOpened(open, 1);

    [LevelCall, ListedMethod]
    public void EnableTypingZir(bool enable) => basement?.typingZir.SetActive(enable);

    [LevelCall, ListedMethod]
    public void PhysioRivar(bool show) => athleteWard?.physioRivar.gameObject.SetActive(show);

    [LevelCall, ListedMethod]
    public void PhysioLights(bool on) => athleteWard?.TweenPhysioLightingAlpha(on ? 1 : 0, 0);

    /// <summary>Balls a second; below 0 those that are falling disappear.</summary>
    [LevelCall, ListedMethod]
    public void StadiumBaseballRain(float baseballsPerSecond)
    {
        if (baseballsPerSecond < 0)
            athleteWard?.KillRain();
        else
            athleteWard?.SetRain(baseballsPerSecond);
    }

    [LevelCall, ListedMethod]
    public void StadiumLightning(bool showTeam) => athleteWard?.AnimateLightning(showTeam);

    [LevelCall, ListedMethod]
    public void StadiumGlitchyLights(bool enabled)
    {
        if (athleteWard is { } stadium)
            stadium.glitchyLights = enabled;
    }

    /// <summary>The hall as cleaners know it, or by night.</summary>
    [LevelCall, ListedMethod]
    public void DarkenedRollerdisco(bool night) => rollerDisco?.SetNightMode(night);

    [LevelCall]
    public void SetScrollSpeed(float speed, float durationInBeats, string ease) => SetRollerdiscoScrollSpeed(speed, durationInBeats, ease);

    [LevelCall]
    public void SetScrollOffset(float xDistance, float durationInBeats, string ease) =>
        SetRollerdiscoScrollOffset(xDistance, durationInBeats, ease);

    [LevelCall, ListedMethod]
    public void SetRollerdiscoScrollSpeed(float speed, float durationInBeats, string ease)
    {
        if (rollerDisco is { } disco)
            Tween.To(
                () => disco.scrollSpeed,
                v => disco.scrollSpeed = v,
                speed,
                SecondsFromBar(durationInBeats),
                EasedOrLinear(disco, ease)
            );
    }

    [LevelCall, ListedMethod]
    public void SetRollerdiscoScrollOffset(float xDistance, float durationInBeats, string ease)
    {
        if (rollerDisco is { } disco)
            Tween.To(
                () => disco.xOffset,
                v => disco.xOffset = v,
                disco.xOffset + xDistance,
                SecondsFromBar(durationInBeats),
                EasedOrLinear(disco, ease)
            );
    }

    /// <summary>Slides the doors of the samurai's room, even while the room itself is hidden.</summary>
    [LevelCall, ListedMethod]
    public void SamuraiDoor(bool open, bool instant, bool updateLanterns)
    {
        if (samuraiWard is { } samurai)
            game.StartRoutine(samurai.OpenDoors(open, instant, updateLanterns));
    }

    [LevelCall, ListedMethod]
    public void SamuraiLanterns(bool show, float duration, string easeStr) =>
        samuraiWard?.MoveLanterns(show, Seconds(duration), EaseOrUnset(easeStr));

    [LevelCall, ListedMethod]
    public void SamuraiTransparentBG(bool enabled) => samuraiWard?.SetToEmptyVersion(enabled);

    [LevelCall, ListedMethod]
    public void TintRecordsRoom(bool tintForeground, string colorHex, float opacity, float beats, string easeStr)
    {
        if (recordsRoom is not { } records)
            return;
        var options = new TweenOptions { ease = Enum.Parse<Ease>(easeStr) };
        var color = RXUtils.HexToColor(colorHex);
        var sprite = tintForeground ? records.foreground : records.background;
        Tween.To(() => sprite.overlayColor, v => sprite.overlayColor = v, color, Seconds(beats), options.On(sprite));
        sprite.TweenAlpha(opacity, Seconds(beats), options);
    }

    /// <summary>Leaves one of the lights in Zadi's ward on; below 0 none.</summary>
    [LevelCall, ListedMethod]
    public void ZadiLight(int index)
    {
        if (index < 0)
            zadiWard?.ToggleAllLights(false);
        else
            zadiWard?.TurnOnLight(index);
    }

    [LevelCall, ListedMethod]
    public void SpaceStars(bool enabled) => In("Space", p => p.Show("Space_Star", enabled));

    /// <summary>A planet near by in place of the ship and what is far away.</summary>
    [LevelCall, ListedMethod]
    public void SpaceCloseup(bool enabled) =>
        In(
            "Space",
            p =>
            {
                p.Show("Space_Ship", !enabled);
                p.Show("Space_Planet", !enabled);
                p.Show("Space_PlanetNear", enabled);
            }
        );

    [LevelCall]
    public void EditTree(string propertyName, float toValue, float durationInBeats, string easeString) =>
        proceduralTree?.Edit(propertyName, toValue, SecondsFromBar(durationInBeats), EaseOrUnset(easeString));

    [LevelCall]
    public void EditTreeColor(bool pulseColor, string colHex, float durationInBeats, string easeString) =>
        proceduralTree?.EditColor(pulseColor, RXUtils.HexToColor(colHex), SecondsFromBar(durationInBeats), EaseOrUnset(easeString));

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeColor(bool primaryColor, string colHex, float durationInBeats, string easeString) =>
        Kaleidoscope?.SetColor(
            primaryColor ? 0 : 1,
            RXUtils.HexToColor(colHex),
            conductor.DurationBeatsToTime(durationInBeats),
            EaseOrUnset(easeString)
        );

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeColors(float r1, float g1, float b1, float r2, float g2, float b2)
    {
        Kaleidoscope?.SetColor(0, new Color(r1, g1, b1), 0, Ease.Linear);
        Kaleidoscope?.SetColor(1, new Color(r2, g2, b2), 0, Ease.Linear);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeSpeed(float speed, float durationInBeats, string easeString) =>
        Kaleidoscope?.SetSpeed(
            speed,
            conductor.DurationBeatsToTime(durationInBeats, calledCloseToNextBarMaybe: true),
            EaseOrUnset(easeString)
        );

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRate(float rate) => Kaleidoscope?.SetEmissionRate(rate);

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRepeat(int repeat) => Kaleidoscope?.SetRepeat(repeat);

    [LevelCall, ListedMethod]
    public void ToggleKaleidoscopeSymmetry(bool enabled) => Kaleidoscope?.SetSymmetry(enabled);

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeOffset(float offset, float durationBeats, string easeStr)
    {
        var ease = Enum.Parse<Ease>(easeStr);
        Kaleidoscope?.SetOffset(offset, conductor.DurationBeatsToTime(durationBeats), ease);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRoll(float roll, float durationBeats, string easeStr)
    {
        var ease = Enum.Parse<Ease>(easeStr);
        Kaleidoscope?.SetRoll(roll, conductor.DurationBeatsToTime(durationBeats), ease);
    }

    [LevelCall, ListedMethod]
    public void SyncKaleidoscopes(int otherRoom)
    {
        if (
            Kaleidoscope is { gameObject.activeSelf: true } own
            && game.rooms.ElementAtOrDefault(otherRoom)?.Kaleidoscope is { gameObject.activeSelf: true } other
        )
            own.SyncSeed(other);
    }

    private Backdrop? Kaleidoscope => backdrops.GetValueOrDefault((ZVTheme.Kaleidoscope, 0));

    private static Ease EaseOrUnset(string name) => Enum.TryParse<Ease>(name, out var ease) ? ease : Ease.Unset;

    private static float Seconds(float beats) => conductor.DurationBeatsToTime(beats);

    private static float SecondsFromBar(float beats) => conductor.DurationBeatsToTime(beats, calledCloseToNextBarMaybe: true);

    private static TweenOptions Eased(object target, string ease) => new() { ease = EaseOrUnset(ease), target = target };

    private static TweenOptions EasedOrLinear(object target, string ease) =>
        new() { ease = Enum.TryParse<Ease>(ease, ignoreCase: true, out var found) ? found : Ease.Linear, target = target };

    private static void MoveWard(ZVMainWard ward, float to, float seconds, TweenOptions options) =>
        Tween.To(() => ward.scrollOffsetX, v => ward.scrollOffsetX = v, to, seconds, options);

    private void In(string place, Action<Place> change)
    {
        foreach (var made in places.Values)
            if (made.look.Place == place)
                change(made);
    }
}
