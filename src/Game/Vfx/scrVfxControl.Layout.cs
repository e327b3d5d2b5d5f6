using Zomvara.Engine;

namespace Zomvara;

// Where rooms lie on the screen, and what happens to a camera's finished picture.
public sealed partial class scrVfxControl
{
    private const char Disappears = 'd';

    /// <summary>Seconds that a new layout takes.</summary>
    public float roomsAnimationDuration = 1;

    /// <summary>
    /// Stacks rooms from the top down, each as wide as the screen. The order names them ("0,1d,2"); a "d" lets one shrink to nothing.
    /// Without heights, those that are shown share the screen evenly.
    /// </summary>
    public void ShowRooms(string newOrder, float[]? heights = null, Ease ease = Ease.Unset)
    {
        var entries = newOrder.Split(',');
        var shown = entries.Count(static e => !e.Contains(Disappears));
        var (sum, total) = (0f, 0f);
        for (var i = 0; i < entries.Length; i++)
        {
            var disappears = entries[i].Contains(Disappears);
            if (!int.TryParse(entries[i].Replace(Disappears.ToString(), ""), out var number) || rooms.ElementAtOrDefault(number) is not { renderQuad: { } quad } room)
            {
                Log.Error($"[scrVfxControl] ShowRooms: there is no room \"{entries[i]}\"");
                continue;
            }
            if (disappears && room.customTransform) continue;
            var height = room.renderQuadPivot.localScale.Y;
            if (!room.quadRenderer!.visible) room.SetNormalizedRectToQuad(new Rect(0, 1 - total - height, 1, height));
            var wanted = heights is not null ? heights.ElementAtOrDefault(i) : disappears ? 0 : 1f / shown;
            room.Rotate(0, roomsAnimationDuration, ease);
            Tweens.Kill(quad.transform);
            quad.transform.TweenLocalMove(default, roomsAnimationDuration, new() { ease = ease });
            room.StopMoving();
            room.AnimateQuad(room.NormalizedRect(), new Rect(0, 1 - sum - wanted, 1, wanted), roomsAnimationDuration, ease);
            room.roomMovedByLevelEvent = true;
            if (!disappears) sum += wanted;
            total += height;
        }
    }

    public void ShowRooms(string newOrder, float timeInCrotchets, float[]? heights = null) =>
        scrExecuteOnCertainBeat.Add(() => ShowRooms(newOrder, heights), timeInCrotchets);

    public void SetFlipScreenX(bool x, int roomIndex) => Set(roomIndex, "Flip", ("_FlipX", x ? 1 : 0));
    public void SetFlipScreenY(bool y, int roomIndex) => Set(roomIndex, "Flip", ("_FlipY", y ? 1 : 0));
    public void SetTileScreen(float tilesX, float tilesY, int roomIndex) => Set(roomIndex, "Tile", ("_TileX", tilesX), ("_TileY", tilesY));

    public void ZoomScreen(float zoom, float offsetX, float offsetY, int roomIndex) =>
        Set(roomIndex, "Tile", ("_Zoom", zoom), ("_OffsetX", offsetX), ("_OffsetY", offsetY));

    public void ZoomBackToNormal() => ZoomScreen(1, 0, 0, TopCameraIndex);

    /// <summary>At their neutral values filters cost nothing: they may stay on.</summary>
    private void Set(int roomIndex, string filter, params ReadOnlySpan<(string Name, float Value)> values)
    {
        var changed = GetCamera(roomIndex).GetFilter(filter);
        changed.enabled = true;
        foreach (var (name, value) in values) changed[name] = value;
    }
}
