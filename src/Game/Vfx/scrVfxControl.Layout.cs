/*
 * Stacks the rooms' pictures on the screen and drives the filters of their cameras. ShowRooms
 * works out a rectangle for each named room and animates its quad there. Lasting changes such as
 * flips, tiles and zoom go through Set, which leaves a filter on with new values, while the bass
 * drops go through Punch, which makes a value swing and come back. Both find their filter through
 * the camera of a room or of the whole screen.
 */
using System.Numerics;

namespace Zomvara;

// Where rooms lie on the screen, and what happens to a camera's finished picture.
public sealed partial class scrVfxControl
{
    private const char Disappears = 'd';
    private const string BassDrop = nameof(BassDrop);

    /// <summary>Seconds that a new layout takes.</summary>
    [LevelCall]
    public float roomsAnimationDuration = 1;

    /// <summary>
    /// Stacks rooms from the top down, each as wide as the screen. The order names them ("0,1d,2"); a "d" lets one shrink to nothing.
    /// Without heights, those that are shown share the screen evenly.
    /// </summary>
    public void ShowRooms(string newOrder, float[]? heights = null, Ease ease = Ease.Unset)
    {
        var entries = newOrder.Split(',');
        var shown = entries.Count(static e => !e.Contains(Disappears));
        // Two stacks are counted down from the top: sum adds the heights that rooms will have,
        // total those they have now.
        var (sum, total) = (0f, 0f);
        for (var i = 0; i < entries.Length; i++)
        {
            var disappears = entries[i].Contains(Disappears);
            if (
                !int.TryParse(entries[i].Replace(Disappears.ToString(), ""), out var number)
                || rooms.ElementAtOrDefault(number) is not { renderQuad: { } quad } room
            )
            {
                Log.Error($"[scrVfxControl] ShowRooms: there is no room \"{entries[i]}\"");
                continue;
            }
            // A room with its own transform isn't shrunk, and takes no place in either stack.
            if (disappears && room.customTransform)
                continue;
            var height = room.quad.renderQuadPivot.localScale.Y;
            // A room that isn't visible yet has no place to slide from, so it gets the one that
            // its present height has in the present stack.
            if (!room.quadRenderer!.visible)
                room.quad.SetNormalizedRectToQuad(new Rect(0, 1 - total - height, 1, height));
            var evenHeight = disappears ? 0 : 1f / shown;
            // Heights run in step with the entries, those with a "d" included: 0.5, 0, 0.5 for
            // "0,1d,2". An entry beyond the end of the array gets 0.
            var wanted = heights is null ? evenHeight : heights.ElementAtOrDefault(i);
            room.quad.Rotate(0, roomsAnimationDuration, ease);
            room.quad.StopMoving();
            room.quad.pivotTweenX = quad.transform.TweenLocalX(0, roomsAnimationDuration, new() { ease = ease });
            room.quad.pivotTweenY = quad.transform.TweenLocalY(0, roomsAnimationDuration, new() { ease = ease });
            // Y counts from the bottom, hence the 1 - sum - wanted. For "0,1d,2" without heights,
            // two rooms are shown at 0.5 each: room 0 goes to y 0.5, room 1 to height 0 at y 0.5,
            // and room 2 to y 0.
            room.quad.AnimateQuad(room.quad.NormalizedRect(), new Rect(0, 1 - sum - wanted, 1, wanted), roomsAnimationDuration, ease);
            room.roomMovedByLevelEvent = true;
            // A vanishing room doesn't push down those after it, but its present height still
            // counts in total.
            if (!disappears)
                sum += wanted;
            total += height;
        }
    }

    /// <summary>
    /// roomsAnimationDuration is read when the beat comes, not when this is called.
    /// </summary>
    public void ShowRooms(string newOrder, float timeInCrotchets, float[]? heights = null) =>
        scrExecuteOnCertainBeat.Add(() => ShowRooms(newOrder, heights), timeInCrotchets);

    /// <summary>Colours come apart and the picture blurs from its middle, and both swing back.</summary>
    [LevelCall]
    public void BassDropNew(int cameraIndex, float intensity, float offsetDur, float blurDur, int vibrato)
    {
        if (conductor.isScrubbing)
            return;
        // Levels with the old bass drop get the fisheye instead, which takes only the camera;
        // intensity, durations and vibrato have no effect there.
        if (game is { currentLevel.oldBassDrop: true })
        {
            PlayBassDropEffect(cameraIndex);
            return;
        }
        // Intensity scales both punches: 2 gives 0.04 of aberration and 0.16 of blur, each with
        // its own duration.
        Punch(cameraIndex, "Aberration", "_Distortion", 0.02f * intensity, offsetDur, vibrato);
        Punch(cameraIndex, "RadialBlur", "_Value", 0.08f * intensity, blurDur, vibrato);
    }

    /// <summary>The picture swells in its middle.</summary>
    [LevelCall]
    public void PlayBassDropEffect(int cameraIndex)
    {
        if (!conductor.isScrubbing)
            Punch(cameraIndex, "Fisheye", "_Strength", game is { currentLevel.gentleBassDrop: true } ? 0.1f : 0.25f, 2, 4);
    }

    [LevelCall]
    public void SetFlipScreenX(bool x, int roomIndex) => Set(roomIndex, "Flip", ("_FlipX", x ? 1 : 0));

    /// <summary>
    /// Shares the "Flip" filter with SetFlipScreenX; each writes only its own value, so the two can
    /// be combined.
    /// </summary>
    [LevelCall]
    public void SetFlipScreenY(bool y, int roomIndex) => Set(roomIndex, "Flip", ("_FlipY", y ? 1 : 0));

    public void SetTileScreen(float tilesX, float tilesY, int roomIndex) => Set(roomIndex, "Tile", ("_TileX", tilesX), ("_TileY", tilesY));

    [LevelCall]
    public void ZoomScreen(float zoom, float offsetX, float offsetY, int roomIndex) =>
        Set(roomIndex, "Tile", ("_Zoom", zoom), ("_OffsetX", offsetX), ("_OffsetY", offsetY));

    /// <summary>
    /// Resets the zoom of the whole screen only; a room that was zoomed keeps its own.
    /// </summary>
    [LevelCall]
    public void ZoomBackToNormal() => ZoomScreen(1, 0, 0, TopCameraIndex);

    public ZVBeatLegion? beatLegion;

    /// <summary>Zooms into the first room without end.</summary>
    [LevelCall]
    public bool infiniteZoom
    {
        get => beatLegion is { enabled: true };
        set
        {
            if (!beatLegion.Exists())
            {
                // Switching off what was never switched on makes no object. Once made, the object
                // is kept and only switched on and off.
                if (!value)
                    return;
                beatLegion = new GameObject("InfiniteZoom", gm.parentContainer).AddComponent<ZVBeatLegion>();
            }
            beatLegion.enabled = value;
            beatLegion.EnableEffect(value);
        }
    }

    /// <summary>Lets bright parts of a camera's picture glow.</summary>
    /// <param name="tint">Red, green, blue and alpha, a byte each.</param>
    public void SetBloomParams(float threshold, float intensity, float kernelSize, uint tint, VideoBloom.BlendingMode bmode, int room)
    {
        var bloom = GetCamera(room).bloom;
        bloom.enabled = true;
        bloom.Threshold = threshold;
        bloom.MasterAmount = intensity;
        bloom.KernelSize = kernelSize;
        bloom.Tint = ZVUtils.RGBAToColor(tint);
        bloom.BlendMode = bmode;
    }

    /// <summary>At their neutral values filters cost nothing: they may stay on.</summary>
    private void Set(int roomIndex, string filter, params ReadOnlySpan<(string Name, float Value)> values)
    {
        var changed = GetCamera(roomIndex).GetFilter(filter);
        changed.enabled = true;
        foreach (var (name, value) in values)
            changed[name] = value;
    }

    private void Punch(int cameraIndex, string kind, string value, float by, float seconds, int vibrato)
    {
        var filter = GetCamera(cameraIndex).GetFilter(kind, BassDrop);
        filter.enabled = true;
        // A punch swings around the value it finds. The old tween is stopped and the filter reset
        // first, or a drop during another would start from a displaced value.
        Tweens.Kill(filter);
        filter.Reset();
        // Set after Reset, so that the reset can't undo it.
        if (game is { currentLevel.sharpBand: { } band } && kind != "Fisheye")
            filter["_Band"] = band;
        // Shakes work on vectors, so the single value travels in X, and Y and Z stay 0.
        Shakes.Punch(
            () => new Vector3(filter[value], 0, 0),
            v => filter[value] = v.X,
            seconds,
            new Vector3(by, 0, 0),
            vibrato,
            1,
            new() { target = filter }
        );
    }
}
