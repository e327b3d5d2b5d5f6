/*
 * Levels drive the scenery a room holds through these calls, each of which passes its arguments on
 * to one place, such as the café or the ward. The place fields may be null, so every call checks
 * its own and does nothing without it. Lengths given in beats are turned into seconds by Seconds
 * or SecondsFromBar, unless the place takes beats itself. Names of eases go through the helpers at
 * the end or through LevelCalls.Choice. Tweens hold on to the place found when the call came, not
 * to the field.
 */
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
        // Zero is a pattern too: -1 lets the lights run, 0 goes to SetLights.
        if (patternID < 0)
            coffeeShop?.LetLightsRun(true);
        else
            coffeeShop?.SetLights(patternID);
    }

    /// <summary>
    /// Without a café the ?. skips the arguments as well, so colHex is not even parsed.
    /// </summary>
    [LevelCall, ListedMethod]
    public void CafeLightColor(string colHex, float opacity, float durationInBeats) =>
        coffeeShop?.SetLightColor(RXUtils.HexToColor(colHex), opacity, SecondsFromBar(durationInBeats));

    [LevelCall]
    public void FadeCafeFG(float opPerc, float secs)
    {
        // Opacity comes in percent, so 40 fades to 0.4, and the time is already in seconds, not
        // beats. Without a café the loop runs over an empty list.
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
        // The lambdas capture the local ward, so the tween keeps moving the same ward even if the
        // room's field changes meanwhile.
        if (hospitalWard is { } ward)
            Tween.To(() => ward.scrollSpeed, v => ward.scrollSpeed = v, speed, Seconds(durationInBeats), Eased(ward, easeString));
    }

    [LevelCall, ListedMethod]
    public void IncrementWardScrollOffset(float xDistance, float durationInBeats, string easeString)
    {
        // The distance counts from where the ward is now, not from where an earlier move would
        // end: at 150 on the way to 200, 50 more aims at 200, not 250.
        if (hospitalWard is { } ward)
            MoveWard(ward, ward.scrollOffsetX + xDistance, Seconds(durationInBeats), Eased(ward, easeString));
    }

    /// <summary>Moves the ward at a constant speed, except at the start and at the end.</summary>
    [LevelCall, ListedMethod]
    public void SetWardScrollOffsetSmooth(float targetX, float durationInBeats, float accelerationBeats, float decelerationBeats)
    {
        if (hospitalWard is not { } ward)
            return;
        // The three parts are timed separately, each from the beat it begins on, so a change of
        // tempo counts in the part it falls in. With 8 beats, 2 to accelerate and 1 to decelerate,
        // the middle lasts 5 from beat + 2 and the stop 1 from beat + 7. The middle is what the
        // others leave, so both have to fit into durationInBeats.
        var beat = conductor.currentBeat;
        var starts = Seconds(accelerationBeats);
        var middle = conductor.DurationBeatsToTime(beat + accelerationBeats, durationInBeats - accelerationBeats - decelerationBeats);
        var stops = conductor.DurationBeatsToTime(beat + durationInBeats - decelerationBeats, decelerationBeats);
        var seconds = starts + middle + stops;
        // The curve is built from the same seconds the tween runs for; change one without the
        // other and the ramps no longer last as long as asked.
        MoveWard(ward, targetX, seconds, new() { easing = LevelEvent_MoveRow.VelocityBasedEase(starts, stops, seconds), target = ward });
    }

    /// <summary>Lets a row move with the ward, or puts it back among the others.</summary>
    [LevelCall]
    public void ParentRowToWard(int rowID, bool parentToWard)
    {
        // A rowID out of range gives null and changes nothing. Putting a row back needs the ward
        // as well, as the check covers both directions.
        if (hospitalWard is { } ward && game.rows.ElementAtOrDefault(rowID)?.ent is { } row)
            row.transform.SetParent(parentToWard ? ward.objectsContainer : rowContainer, keepWorldPlace: false);
    }

    /// <summary>Lets a decoration move with the ward, or puts it back.</summary>
    [LevelCall]
    public void ParentSpriteToWard(int spriteIndex, bool parentToWard)
    {
        // The index is a position among the dictionary's values, not one of its keys; out of range
        // does nothing.
        if (hospitalWard is { } ward && game.currentLevel.sprites.Values.ElementAtOrDefault(spriteIndex) is { } sprite)
            sprite.transform.SetParent(parentToWard ? ward.objectsContainer : spriteContainer, keepWorldPlace: false);
    }

    [LevelCall, ListedMethod]
    public void AbandonedDoor(bool open) => abandonedWard?.SetDoorOpened(open, 1);

    [LevelCall, ListedMethod]
    public void AbandonedElevator(bool open) => abandonedWard?.SetElevatorOpened(open, 1);

    /// <summary>Cactuses pass before the train, but not in a tunnel.</summary>
    [LevelCall]
    public void ShowCactuses(bool show) => train?.foregroundContainer.gameObject.SetActive(show);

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
        // A rate of 0 still goes to SetRain; only a negative one takes KillRain.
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

    /// <summary>
    /// Another name for SetRollerdiscoScrollSpeed, so a change there changes both calls.
    /// </summary>
    [LevelCall]
    public void SetScrollSpeed(float speed, float durationInBeats, string ease) => SetRollerdiscoScrollSpeed(speed, durationInBeats, ease);

    [LevelCall]
    public void SetScrollOffset(float xDistance, float durationInBeats, string ease) =>
        SetRollerdiscoScrollOffset(xDistance, durationInBeats, ease);

    [LevelCall, ListedMethod]
    public void SetRollerdiscoScrollSpeed(float speed, float durationInBeats, string ease)
    {
        // Unlike the ward's scroll, an ease that can't be read becomes Linear here, and the case
        // of its letters doesn't matter.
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
        // The end is fixed once, from the offset at the moment of the call, while the getter
        // supplies the start.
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
        // The routine is started on game and not on the samurai's room, which lets the doors slide
        // while that room is hidden.
        if (samuraiWard is { } samurai)
            game.StartRoutine(samurai.OpenDoors(open, instant, updateLanterns));
    }

    /// <summary>
    /// The duration is in beats, though its name doesn't say so.
    /// </summary>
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
        // One set of options serves two tweens: the overlay's colour, with the sprite as target,
        // and the sprite's own alpha. Opacity is handed over as it is, not divided by 100 as in
        // FadeCafeFG.
        var options = new TweenOptions { ease = LevelCalls.Choice<Ease>(easeStr) };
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
    public void SpaceStars(bool enabled) => spaceBackground?.stars.gameObject.SetActive(enabled);

    /// <summary>Shows only the edge of a near planet, or space as it was at first.</summary>
    [LevelCall, ListedMethod]
    public void SpaceCloseup(bool enabled)
    {
        if (spaceBackground is not { } space)
            return;
        if (enabled)
        {
            space.SwitchToCloseupMode();
            return;
        }
        // An active ship is the sign that space is still as it was at first, so there is nothing
        // to rebuild.
        if (space.ship.activeSelf)
            return;
        // The way back from the close-up is to load space afresh. The field is emptied first so
        // that it doesn't keep the destroyed one, and the stored mode is assigned last, when the
        // new space has been loaded.
        space.gameObject.Destroy();
        spaceBackground = null;
        LoadSpace();
        spaceMode = mSpaceMode;
    }

    /// <summary>
    /// The name must match one of the tree's settings exactly, or nothing happens. A new edit
    /// replaces the running one of the same setting. Thickness and angle reach only branches that
    /// sprout afterwards, and iterationsPerSecond at 0 or below halts both the growth and the
    /// circling eye.
    /// </summary>
    [LevelCall]
    public void EditTree(string propertyName, float toValue, float durationInBeats, string easeString) =>
        proceduralTree?.Edit(propertyName, toValue, SecondsFromBar(durationInBeats), EaseOrUnset(easeString));

    /// <summary>
    /// The tree keeps the edits of its two colours under separate names, so both can change at
    /// once.
    /// </summary>
    [LevelCall]
    public void EditTreeColor(bool pulseColor, string colHex, float durationInBeats, string easeString) =>
        proceduralTree?.EditColor(pulseColor, RXUtils.HexToColor(colHex), SecondsFromBar(durationInBeats), EaseOrUnset(easeString));

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeColor(bool primaryColor, string colHex, float durationInBeats, string easeString)
    {
        // The duration goes on in beats, unlike in EditTree, so it must not be converted here.
        var (color, ease) = (RXUtils.HexToColor(colHex), EaseOrUnset(easeString));
        if (primaryColor)
            kaleidoscope?.SetColorA(color, durationInBeats, ease);
        else
            kaleidoscope?.SetColorB(color, durationInBeats, ease);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeColors(float r1, float g1, float b1, float r2, float g2, float b2)
    {
        kaleidoscope?.SetColorA(new Color(r1, g1, b1), 0, Ease.Linear);
        kaleidoscope?.SetColorB(new Color(r2, g2, b2), 0, Ease.Linear);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeSpeed(float speed, float durationInBeats, string easeString)
    {
        // Each step goes through SetSpeed instead of a plain assignment.
        if (kaleidoscope is { } scene)
            Tween.To(() => scene.speed, scene.SetSpeed, speed, SecondsFromBar(durationInBeats), Eased(scene, easeString));
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRate(float rate) => kaleidoscope?.SetEmissionRate(rate);

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRepeat(int repeat) => kaleidoscope?.SetRepeat(repeat);

    [LevelCall, ListedMethod]
    public void ToggleKaleidoscopeSymmetry(bool enabled) => kaleidoscope?.ToggleSymmetry(enabled);

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeOffset(float offset, float durationBeats, string easeStr)
    {
        // As with the colours, the kaleidoscope gets its duration in beats.
        var ease = LevelCalls.Choice<Ease>(easeStr);
        kaleidoscope?.SetOffset(offset, durationBeats, ease);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRoll(float roll, float durationBeats, string easeStr)
    {
        var ease = LevelCalls.Choice<Ease>(easeStr);
        kaleidoscope?.SetRoll(roll, durationBeats, ease);
    }

    [LevelCall, ListedMethod]
    public void SyncKaleidoscopes(int otherRoom)
    {
        // Both kaleidoscopes must exist and be switched on. An index out of range, negative ones
        // included, gives null, and a room that names itself is left alone.
        if (
            kaleidoscope is { gameObject.activeSelf: true } own
            && game.rooms.ElementAtOrDefault(otherRoom)?.kaleidoscope is { gameObject.activeSelf: true } other
            && own != other
        )
            own.SyncSeed(other);
    }

    /// <summary>
    /// Letters must match in case: "Linear" gives Ease.Linear, "linear" gives Ease.Unset, and so
    /// does null.
    /// </summary>
    private static Ease EaseOrUnset(string name) => Enum.TryParse<Ease>(name, out var ease) ? ease : Ease.Unset;

    private static float Seconds(float beats) => conductor.DurationBeatsToTime(beats);

    /// <summary>
    /// Differs from Seconds only in the flag, which tells the conductor that the call may have come
    /// close to the next bar.
    /// </summary>
    private static float SecondsFromBar(float beats) => conductor.DurationBeatsToTime(beats, calledCloseToNextBarMaybe: true);

    private static TweenOptions Eased(object target, string ease) => new() { ease = EaseOrUnset(ease), target = target };

    /// <summary>
    /// Forgives more than Eased: "linear" is found, and an unknown name falls back to Linear
    /// instead of Unset.
    /// </summary>
    private static TweenOptions EasedOrLinear(object target, string ease) =>
        new() { ease = Enum.TryParse<Ease>(ease, ignoreCase: true, out var found) ? found : Ease.Linear, target = target };

    /// <summary>
    /// Takes the offset to end at, so callers with a distance add it to the present offset first.
    /// </summary>
    private static void MoveWard(ZVMainWard ward, float to, float seconds, TweenOptions options) =>
        Tween.To(() => ward.scrollOffsetX, v => ward.scrollOffsetX = v, to, seconds, options);
}
