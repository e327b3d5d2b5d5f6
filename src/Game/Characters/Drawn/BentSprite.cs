/*
 * Replaces a flat sprite by a mesh in a child object while its curve isn't 0. At each frame's end
 * it decides which of the two draws, rebuilds the mesh if the sprite is another one, copies
 * colour, look and sorting, and shifts the rows. The child is made at the first bend, so a sprite
 * that never bows costs no second renderer.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// Draws the sprite beside it as bands of rows that lie on a sine curve, as long as it bows. The first and last row stay where they are.
/// </summary>
public sealed class BentSprite : ZVBase
{
    private SheetSprite flat = null!;
    private MeshRenderer? shown;
    private readonly Mesh mesh = new();
    /// <summary>
    /// The unbent positions. Bow starts from them in each frame, so shifts never add up.
    /// </summary>
    private Vector3[] originalVertices = [];
    private Sprite? built;

    protected override void OnCreate()
    {
        base.OnCreate();
        flat = GetComponent<SheetSprite>()!;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The flat sprite is off while it bows; without this it would stay off.
        flat.enabled = true;
        if (shown is not null)
            shown.visible = false;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var bends = flat.curve != 0 && flat.sprite is not null;
        // Set before the early return, so that just one of the two draws.
        flat.enabled = !bends;
        if (shown is null && !bends)
            return;
        var drawn = shown ??= MakeRenderer();
        drawn.visible = bends && flat.visible;
        if (!drawn.visible)
            return;
        // A changed rowsNumber or inside percentage reaches the mesh only with the next change of
        // sprite.
        if (built != flat.sprite)
            Build(flat.sprite!);
        drawn.color = flat.color;
        drawn.look = flat.look;
        drawn.sortingLayer = flat.sortingLayer;
        drawn.sortingOrder = flat.sortingOrder;
        Bow();
    }

    private MeshRenderer MakeRenderer()
    {
        var renderer = new GameObject("Bent", transform).AddComponent<MeshRenderer>();
        renderer.mesh = mesh;
        return renderer;
    }

    private void Build(Sprite sprite)
    {
        built = sprite;
        shown!.texture = sprite.texture;
        var size = new Vector2(sprite.width, sprite.height);
        var sheet = new Vector2(sprite.texture.width, sprite.texture.height);
        // Sprites count y from the top of the sheet, texture positions from the bottom: y 10 and
        // height 20 in a sheet of 100 give 70.
        var corner = new Vector2(sprite.x, sheet.Y - sprite.y - sprite.height);
        mesh.uv = SheetSprite.GetUVs(
            [corner / sheet, (corner + size) / sheet],
            flat.rowsNumber,
            flat.insideWidthPercentage,
            flat.insideHeightPercentage,
            out var within
        );
        // The anchor is measured from the sprite's top left and becomes the origin: anchor (5, 20)
        // and height 20 give (-5, 0).
        var lowerLeft = new Vector2(-sprite.anchor.X, sprite.anchor.Y - sprite.height);
        originalVertices = Array.ConvertAll(within, at => new Vector3(lowerLeft + at * size, 0));
        mesh.vertices = new Vector3[originalVertices.Length];
        mesh.colors = [];
        mesh.triangles = SheetSprite.GetTriangles(originalVertices);
    }

    private void Bow()
    {
        var (first, height) = (flat.FirstInsideRowY, flat.InsideHeight);
        for (var i = 0; i < originalVertices.Length; i++)
        {
            var vertex = originalVertices[i];
            // The contour lies in the outermost pixels: columns that stayed behind would draw it out to a black crescent.
            var isInner = i / SheetSprite.ColumnsNumber is > 0 and var row && row < flat.rowsNumber;
            // With 8 bands, rows 1 to 7 move. If the anchor lies within the sprite, rows 1 and 7
            // get a sine of about 0 and row 4 the full curve.
            if (isInner)
                vertex.X += flat.curve * MathF.Sin(MathF.PI * (vertex.Y - first) / height);
            mesh.vertices[i] = vertex;
        }
        mesh.Apply();
    }
}
