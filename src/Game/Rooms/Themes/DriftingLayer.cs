/*
 * Tiles a picture across the canvas and scrolls it. Start looks the sheet up in the drifts, sizes
 * the renderer and adds this component with its speed; Make creates a renderer first and then
 * calls Start. OnFrame adds up the movement and passes it on as a texture offset.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A layer of a place that repeats and drifts: clouds, rain, a skyline.</summary>
public sealed class DriftingLayer : ZVBase
{
    private readonly record struct Drift(float X, float Y, float Scale = 1, float Opacity = 1);

    /// <summary>By sheet, in units a second.</summary>
    private static readonly Dictionary<string, Drift> drifts = new()
    {
        ["many_notes_tile"] = new(0, 0),
        ["IntimateRain"] = new(60000, 60000, Opacity: 0.2f),
        ["Matrix/0"] = new(0, 60, 0.75f),
        ["Matrix/1"] = new(0, 120, 1.5f),
        ["Matrix/2"] = new(0, 180, 2.25f),
        ["Boss2_Cloud_1"] = new(6, 0),
        ["Boss2_Cloud_2"] = new(30, 0),
        ["Boss2_Cloud_3"] = new(12, 0),
        ["Boss2_Cloud_4"] = new(18, 0),
        ["Intimate_SkySS"] = new(-gc.intimate_skyScrollX, 0),
        ["Intimate_SkySS_Blue"] = new(-gc.intimate_skyScrollX, 0),
        ["Intimate_CityBackSS"] = new(-gc.intimate_cityBackScrollX, 0),
        ["Intimate_CityBackSS_Blue"] = new(-gc.intimate_cityBackScrollX, 0),
        ["Intimate_CityFrontSS"] = new(-gc.intimate_cityFrontScrollX, 0),
        ["Intimate_CityFrontSS_Blue"] = new(-gc.intimate_cityFrontScrollX, 0),
    };

    public SpriteRenderer layer = null!;

    /// <summary>Pixels of the picture a second.</summary>
    public Vector2 speed;
    /// <summary>
    /// Keeps the fractions that rounding takes from the shown offset, so slow layers still move.
    /// </summary>
    private Vector2 moved;

    /// <summary>A layer by itself that covers the whole picture.</summary>
    public static DriftingLayer Make(string sheet, Transform parent, int order) =>
        GameObject.Assemble(() =>
        {
            var made = new GameObject(sheet, parent)
            {
                transform = { localPosition = new Vector3(0, scrVfxControl.CanvasHeight, 10) },
            }.AddComponent<SpriteRenderer>();
            made.sprite = Resources.LoadSprite(PlaceLook.Folder + sheet);
            made.sortingLayer = SortingLayer.Background;
            made.sortingOrder = order;
            // Start returns null for a sheet without a drift, so Make is only for sheets in the
            // table.
            return Start(made, sheet)!;
        });

    /// <summary>Sets the layer in motion if it is one of those.</summary>
    public static DriftingLayer? Start(SpriteRenderer layer, string sheet)
    {
        if (!drifts.TryGetValue(sheet, out var drift))
            return null;
        layer.mode = SpriteMode.Tiled;
        // The size is divided by the scale that the transform multiplies by below, so the layer
        // still covers the canvas while its picture is drawn larger or smaller.
        layer.size = new Vector2(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight) / drift.Scale;
        layer.color = Color.white.WithAlpha(drift.Opacity);
        layer.transform.localScale = new Vector3(drift.Scale, drift.Scale, 1);
        // Turns units into pixels of the picture. The three Matrix layers all come to 80 a second,
        // such as 180 / 2.25, yet the larger ones move faster on screen.
        return layer.gameObject.AddComponent<DriftingLayer>(d => (d.layer, d.speed) = (layer, new Vector2(drift.X, drift.Y) / drift.Scale));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        moved += speed * Time.deltaTime;
        // Whole pictures are dropped because a tiled layer looks the same after each one, and a
        // small number keeps its precision. The sign stays: at a width of 100, -103 becomes -3.
        moved = new Vector2(moved.X % layer.sprite!.width, moved.Y % layer.sprite.height);
        // Pictures stand on whole pixels.
        layer.textureOffset = new Vector2(MathF.Round(moved.X), MathF.Round(moved.Y));
    }
}
