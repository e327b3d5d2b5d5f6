using System.Numerics;

namespace Zomvara;

/// <summary>Draws all eyes of a grid in three calls: what lies behind the lids, the pupils, the lids.</summary>
public sealed class EyesRenderer : Renderer
{
    /// <summary>How far pupils move, and how high the open part reaches at each frame of a blink, from the eye's middle.</summary>
    private static readonly (Vector2 Reach, int[] Open) big = (new(12, 2), [12, 6, -1]);
    private static readonly (Vector2 Reach, int[] Open) small = (new(6, 1), [6, 1]);

    public ZVManyEyes eyes = null!;
    public Color background = Color.Rgb(0x2a1240);
    public Color pupil = Color.white;
    public Color border = Color.white;
    private IReadOnlyList<Sprite> masks = [];
    private IReadOnlyList<Sprite> lids = [];
    private Sprite ball = null!;

    /// <summary>The camera's part of the grid, which is much larger.</summary>
    private Rect seen;

    /// <summary>The frame of a shut eye.</summary>
    public int closedFrame => lids.Count - 1;

    public void Load(bool isSmall)
    {
        var kind = PlaceBuilder.Folder + (isSmall ? "EyeSmall" : "EyeBig");
        lids = Resources.LoadSheet(kind).frames;
        masks = Resources.LoadSheet(kind + "Mask").frames;
        ball = Resources.LoadSheet(kind + "Pupil").frames[0];
    }

    protected override void Collect(DrawList list)
    {
        var place = transform.position;
        seen = list.view with { x = list.view.x - place.X, y = list.view.y - place.Y };
        foreach (var eye in eyes.all)
            Add(list, masks[eye.blinkFrame], eye.shownAt, background);
        var (reach, open) = eyes.isSmall ? small : big;
        foreach (var eye in eyes.all)
        {
            if (eye.blinkFrame >= open.Length)
                continue;
            var look = (eyes.eyesTarget - eye.shownAt) / reach;
            if (look.LengthSquared() > 1)
                look = Vector2.Normalize(look);
            look *= reach;
            Add(
                list,
                ball,
                eye.shownAt + new Vector2(MathF.Round(look.X), MathF.Round(look.Y)),
                pupil,
                eye.shownAt.Y + open[eye.blinkFrame]
            );
        }
        foreach (var eye in eyes.all)
            Add(list, lids[eye.blinkFrame], eye.shownAt, border);
    }

    /// <summary>The lid hides what lies above it.</summary>
    private void Add(DrawList list, Sprite sprite, Vector2 at, Color color, float lid = float.PositiveInfinity)
    {
        var (sheet, left, bottom) = (sprite.texture, at.X - sprite.anchor.X, at.Y + sprite.anchor.Y - sprite.height);
        var height = MathF.Min(sprite.height, lid - bottom);
        var rect = new Rect(left, bottom, sprite.width, height);
        if (height <= 0 || !seen.Overlaps(rect))
            return;
        list.AddQuad(
            new DrawState(sheet, Blend.Normal),
            transform.worldMatrix,
            rect,
            new Rect(
                (float)sprite.x / sheet.width,
                1 - (float)(sprite.y + sprite.height) / sheet.height,
                (float)sprite.width / sheet.width,
                height / sheet.height
            ),
            color
        );
    }
}
