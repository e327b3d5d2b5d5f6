/*
 * Holds the objects that fill a room for some effects, and the level calls that adjust them later.
 * AddThemeFX passes on to ShowThing the effects that nothing else there handles; it calls
 * MakeThing first and then shows the object. PreloadFX calls MakeThing ahead of time, and a later
 * ShowThing finds the same object in its field. DisableThemeFX ends in HideThing, which hides
 * objects but leaves the fields set. Boss titles and thrown particles are kept in no field, so
 * switching effects off doesn't reach them.
 */
using System.Numerics;

namespace Zomvara;

// What fills a whole room: falling numbers, notes, balloons, splinters, eyes. Made when they are first wanted, and kept.
public sealed partial class ZVRoom
{
    private const int NotesOrder = 3;
    /// <summary>
    /// Multiplied by the intensity for both axes: an intensity of 2 gives a velocity of -0.2, -0.2.
    /// </summary>
    private const float NotesSpeed = -0.1f;

    public SparklineBalloons? sparklineBalloons;
    public ShatteredGlass? glass;
    public ZVManyEyes? eyesBig;
    public ZVManyEyes? eyesSmall;
    private Background? notes;

    /// <summary>The levels' own way to say which eyes and balloons they mean: nothing happens where there are none.</summary>
    [LevelCall, ListedMethod]
    public void PopBalloons(float percentage) => sparklineBalloons?.PopBalloons(percentage);

    [LevelCall, ListedMethod]
    public void SetBalloonsSpawnDelay(float delay) => sparklineBalloons?.SetSpawnDelay(delay);

    [LevelCall, ListedMethod]
    public void SetBalloonsSortingOrder(int layer, int order) => sparklineBalloons?.SetSortingOrder(layer, order);

    [LevelCall, ListedMethod]
    public void SetEyesVerticalShift(bool isSmall, float speed) => Eyes(isSmall)?.SetVerticalShiftSpeed(speed);

    /// <summary>
    /// The opacity replaces the alpha of the colour. Both texts are read even when the room has no
    /// such eyes.
    /// </summary>
    [LevelCall, ListedMethod]
    public void SetEyesColor(bool isSmall, bool isOutline, string colorHex, float opacity, float durationInBeats, string easeStr)
    {
        var (color, ease) = (RXUtils.HexToColor(colorHex).WithAlpha(opacity), LevelCalls.Choice<Ease>(easeStr));
        // The first argument is true for the part that is not the outline, hence the negation.
        Eyes(isSmall)?.SetEyePartColor(!isOutline, color, conductor.DurationBeatsToTime(durationInBeats), ease);
    }

    [LevelCall, ListedMethod]
    public void SetEyesBackgroundColor(bool isSmall, string colorHex, float opacity, float durationInBeats, string easeStr)
    {
        var (color, ease) = (RXUtils.HexToColor(colorHex).WithAlpha(opacity), LevelCalls.Choice<Ease>(easeStr));
        Eyes(isSmall)?.SetEyeBackgroundColor(color, conductor.DurationBeatsToTime(durationInBeats), ease);
    }

    /// <summary>In percent of the picture; 50, 50 is the middle.</summary>
    [LevelCall, ListedMethod]
    public void SetEyesFocus(bool isSmall, float screenX, float screenY, float durationInBeats, string easeStr)
    {
        var ease = LevelCalls.Choice<Ease>(easeStr);
        // 50 becomes 0, 0 becomes minus a whole ZVWidth or ZVHeight, and 100 plus a whole one; 75
        // gives half of it. Values outside 0 to 100 are not clamped and aim further out.
        Eyes(isSmall)
            ?.SetEyesTarget(
                (screenX / 50 - 1) * scrVfxControl.ZVWidth,
                (screenY / 50 - 1) * scrVfxControl.ZVHeight,
                conductor.DurationBeatsToTime(durationInBeats),
                ease
            );
    }

    [LevelCall, ListedMethod]
    public void SetEyesFocusRow(bool isSmall, int rowID)
    {
        // A negative row ends the staring at a row.
        if (rowID < 0)
            Eyes(isSmall)?.ResetStare();
        else
            Eyes(isSmall)?.StareAtRow(rowID);
    }

    /// <summary>
    /// Percent becomes a share from 0 to 1: 25 gives 0.25, 150 gives 1, -5 gives 0.
    /// </summary>
    [LevelCall, ListedMethod]
    public void EyesBlink(bool isSmall, float percent) => Eyes(isSmall)?.EyesBlink(Math.Clamp(percent, 0, 100) / 100);

    [LevelCall, ListedMethod]
    public void EyesToggle(bool isSmall, float percent, bool equally)
    {
        var share = Math.Clamp(percent, 0, 100) / 100;
        if (equally)
            Eyes(isSmall)?.EyesToggleEqually(share);
        else
            Eyes(isSmall)?.EyesToggle(share);
    }

    /// <summary>Throws particles once. The place is in percent of the picture.</summary>
    [LevelCall, ListedMethod]
    public void SpawnParticle(string particleName, float x, float y, float scale)
    {
        // Scrubbing is tested first, so that nothing is made while the song is only being searched
        // through.
        if (conductor.isScrubbing || ParticleBurst.Make(particleName) is not { } thrown)
            return;
        // Place and scale are applied on top of those the particles were made with, so a scale of
        // 1 leaves their size alone.
        thrown.transform.localPosition += PlaceAt(x, y, index);
        thrown.transform.localScale *= scale;
    }

    /// <summary>The title before a boss fight, in a colour like "ff0000".</summary>
    [LevelCall, ListedMethod]
    public void ShowBossStageText(float xOffset, float yOffset, string colorHex)
    {
        const float leftOfMiddle = 25;
        if (conductor.isScrubbing)
            return;
        var color = RXUtils.HexToColor(colorHex);
        if (ZVBossStageText.Make() is not { } title)
            return;
        // The room's index moves the title into that room's stretch of the world. With both
        // offsets at 0 it stands 25 units left of the middle and at half the height.
        title.transform.localPosition = new Vector3(
            index * RoomsXOffset + scrVfxControl.ZVWidth / 2 + xOffset - leftOfMiddle,
            scrVfxControl.ZVHeight / 2 + yOffset,
            20
        );
        title.SetColor(color);
        // Set before Play, so that the title's object is removed when it completes; nothing else
        // here holds on to it.
        title.onComplete = () => title.gameObject.Destroy();
        title.Play(1, 1, 1);
    }

    /// <summary>
    /// Null until MakeThing has made these eyes, which is why callers use "?.".
    /// </summary>
    private ZVManyEyes? Eyes(bool isSmall) => isSmall ? eyesSmall : eyesBig;

    /// <summary>Makes the thing that an effect shows, unless it is there already.</summary>
    private void MakeThing(ZVThemeFX fx)
    {
        // Effects without a case pass through silently, because PreloadFX also sends plain
        // switches such as Vignette here. Each "??=" keeps repeated calls from making a second
        // object.
        switch (fx)
        {
            case ZVThemeFX.Tutorial:
                notes ??= Vfx.AddBg("many_notes_tile", 0, 0, room: index).SetBackgroundOrder(NotesOrder);
                break;
            case ZVThemeFX.Balloons:
                sparklineBalloons ??= new GameObject("Balloons", transform)
                {
                    transform = { localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 0) },
                }.AddComponent<SparklineBalloons>();
                break;
            case ZVThemeFX.GlassShatter:
                glass ??= ShatteredGlass.Make(transform);
                break;
            case ZVThemeFX.EyesBig:
                eyesBig ??= ZVManyEyes.Make(backgroundContainerWorldspace, smallEyes: false);
                break;
            case ZVThemeFX.EyesSmall:
                eyesSmall ??= ZVManyEyes.Make(backgroundContainerWorldspace, smallEyes: true);
                break;
        }
    }

    private void ShowThing(ZVThemeFX fx, in ThemeFXValues given, bool starts)
    {
        // Fills the field that the matching case below relies on with "!".
        MakeThing(fx);
        switch (fx)
        {
            case ZVThemeFX.Matrix:
                ShowNumbers(regular: !game.currentLevel.alternativeMatrix, alternative: game.currentLevel.alternativeMatrix);
                break;
            case ZVThemeFX.Tutorial:
                ShowNotes(notes!, given, starts);
                break;
            case ZVThemeFX.Balloons:
                sparklineBalloons!.gameObject.SetActive(true);
                break;
            case ZVThemeFX.GlassShatter:
                glass!.Shatter(this);
                break;
            case ZVThemeFX.EyesBig:
                OpenEyes(eyesBig!, given);
                break;
            case ZVThemeFX.EyesSmall:
                OpenEyes(eyesSmall!, given);
                break;
            // Reached by effects that neither AddThemeFX nor a case above handles; the level goes
            // on after the log entry.
            default:
                Log.Error($"Nothing in a room shows the effect {fx}.");
                break;
        }
    }

    private void HideThing(ZVThemeFX fx)
    {
        if (fx == ZVThemeFX.Matrix)
            ShowNumbers(regular: false, alternative: false);
        // Cleared while still active, before the object is switched off below.
        if (fx == ZVThemeFX.Balloons)
            sparklineBalloons?.Clear();
        Component? thing = fx switch
        {
            ZVThemeFX.Balloons => sparklineBalloons,
            ZVThemeFX.GlassShatter => glass,
            ZVThemeFX.EyesBig => eyesBig,
            ZVThemeFX.EyesSmall => eyesSmall,
            _ => null,
        };
        // Null for effects that have no object here or whose object was never made; then nothing
        // happens.
        thing?.gameObject.SetActive(false);
        if (fx == ZVThemeFX.Tutorial && notes is not null)
            notes.visible = false;
    }

    private void ShowNumbers(bool regular, bool alternative)
    {
        // The theme's layers must exist by now, since looping over null throws. PreloadFX loads
        // them before its closing DisableAllThemeFX comes here.
        foreach (var layer in LayersOf(ZVTheme.Matrix, 0)!)
            layer.visible = regular;
        foreach (var layer in matrixAlt)
            layer.visible = alternative;
    }

    private void ShowNotes(Background drifting, in ThemeFXValues given, bool starts)
    {
        const int speedX = 0;
        const int speedY = 1;
        const int color = 2;
        drifting.visible = true;
        // A fresh start drifts from rest; a change while the effect is on goes on from the present
        // velocity.
        if (starts)
            drifting.velocity = default;
        if (given.Intensity is { } speed)
        {
            // Each axis has its own slot, because Keep kills the running tween of the same slot.
            // Each setter reads the velocity anew and replaces one axis, so the two tweens don't
            // undo each other.
            TweenVFX(
                ZVThemeFX.Tutorial,
                speedX,
                () => drifting.velocity.X,
                v => drifting.velocity = drifting.velocity with { X = v },
                NotesSpeed * speed,
                given
            );
            TweenVFX(
                ZVThemeFX.Tutorial,
                speedY,
                () => drifting.velocity.Y,
                v => drifting.velocity = drifting.velocity with { Y = v },
                NotesSpeed * speed,
                given
            );
        }
        if (given.Color is { } tint)
            TweenVFXColor(ZVThemeFX.Tutorial, color, () => drifting.tiledSprite.color, v => drifting.tiledSprite.color = v, tint, given);
    }

    private void OpenEyes(ZVManyEyes eyes, in ThemeFXValues given)
    {
        // Intensity says how far the eyes are open, EyesClose how far they are shut: 0.25 gives
        // 0.75, 3 gives 0, and a negative value gives 1. Eyes that were hidden take their state at
        // once.
        if (given.Intensity is { } open)
            eyes.EyesClose(open < 0 ? 1 : 1 - MathF.Min(open, 1), instant: !eyes.gameObject.activeSelf || conductor.isScrubbing);
        // When one axis is given, the other counts as 0 and doesn't keep its last value.
        if (given.X is not null || given.Y is not null)
            eyes.SetEyeDirection(new Vector2(given.X ?? 0, given.Y ?? 0), given.Seconds, given.Ease);
        if (given.Color is { } color)
            eyes.SetEyeColor(color, given.Seconds, given.Ease);
        // Must stay last: activeSelf above has to tell whether the eyes were hidden before this
        // call.
        eyes.gameObject.SetActive(true);
    }
}
