using System.Numerics;

namespace Zomvara;

/// <summary>
/// Draws the sprite beside it as bands of rows that lie on a sine curve, as long as it bows. The first and last row stay where they are.
/// </summary>
public sealed class BentSprite : ZVBase
{
    private const int ColumnsNumber = 4;
    private const int RowsNumber = 8;
    private const float InsideWidth = 0.999f;
    private const float InsideHeight = 0.999f;

    public float curve;
    private SheetSprite flat = null!;
    private MeshRenderer? shown;
    private readonly Mesh mesh = new();
    private readonly Vector3[] straight = new Vector3[(RowsNumber + 1) * ColumnsNumber];
    private Sprite? built;

    protected override void OnCreate()
    {
        base.OnCreate();
        flat = GetComponent<SheetSprite>()!;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var bends = curve != 0 && flat.sprite is not null;
        flat.enabled = !bends;
        if (shown is null && !bends)
            return;
        var drawn = shown ??= MakeRenderer();
        drawn.visible = bends && flat.visible;
        if (!drawn.visible)
            return;
        if (built != flat.sprite)
            Build(flat.sprite!);
        drawn.color = flat.color;
        drawn.look = flat.look;
        drawn.sortingLayer = flat.sortingLayer;
        drawn.sortingOrder = flat.sortingOrder;
        Bow();
    }

    /// <summary>Two triangles for each cell between neighbouring rows and columns.</summary>
    public static int[] GetTriangles(int vertices)
    {
        var rows = vertices / ColumnsNumber - 1;
        var triangles = new List<int>(rows * (ColumnsNumber - 1) * 6);
        for (var r = 0; r < rows; r++)
        for (var c = 0; c < ColumnsNumber - 1; c++)
        {
            var a = ColumnsNumber * r + c;
            triangles.AddRange([a, a + ColumnsNumber, a + 1, a + ColumnsNumber, a + ColumnsNumber + 1, a + 1]);
        }
        return [.. triangles];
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
        var texture = sprite.texture;
        shown!.texture = texture;
        mesh.vertices = new Vector3[straight.Length];
        mesh.uv = new Vector2[straight.Length];
        mesh.colors = [];
        for (var row = 0; row <= RowsNumber; row++)
        {
            var up = Fraction(row, RowsNumber, InsideHeight);
            for (var column = 0; column < ColumnsNumber; column++)
            {
                var right = column switch
                {
                    0 => 0,
                    3 => 1,
                    1 => (1 - InsideWidth) / 2,
                    _ => (1 + InsideWidth) / 2,
                };
                var i = row * ColumnsNumber + column;
                straight[i] = new Vector3(
                    right * sprite.width - sprite.anchor.X,
                    up * sprite.height - (sprite.height - sprite.anchor.Y),
                    0
                );
                mesh.uv[i] = new Vector2(
                    (sprite.x + right * sprite.width) / texture.width,
                    1 - (sprite.y + (1 - up) * sprite.height) / texture.height
                );
            }
        }
        mesh.triangles = GetTriangles(straight.Length);
    }

    private void Bow()
    {
        for (var i = 0; i < straight.Length; i++)
        {
            var row = i / ColumnsNumber;
            // The contour lies in the outermost pixels: columns that stayed behind would draw it out to a black crescent.
            var inner = row is > 0 and < RowsNumber;
            var along = (row - 1f) / (RowsNumber - 2);
            mesh.vertices[i] = straight[i] with { X = straight[i].X + (inner ? curve * MathF.Sin(MathF.PI * along) : 0) };
        }
        mesh.Apply();
    }

    /// <summary>Height of a row: the first and last lie at the edges, the others share what is inside.</summary>
    private static float Fraction(int row, int rows, float inside)
    {
        if (row == 0)
            return 0;
        if (row == rows)
            return 1;
        return (1 - inside) / 2 + (row - 1) * inside / (rows - 2);
    }
}
