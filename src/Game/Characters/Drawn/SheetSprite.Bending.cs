using System.Numerics;

namespace Zomvara;

// The inner part of a sprite can bow sideways. For this it is cut into rows of four vertices: outer left, inner left, inner right, outer right.
public sealed partial class SheetSprite
{
    public const int ColumnsNumber = 4;
    public const int InsideLeftStartIndex = 1;
    public const int InsideRightStartIndex = 2;

    /// <summary>How many bands lie between the rows.</summary>
    public int rowsNumber = 8;

    /// <summary>The shares of the sprite's width and height that bow.</summary>
    public float insideWidthPercentage = 0.999f;
    public float insideHeightPercentage = 0.999f;

    /// <summary>By how many units the middle bows sideways. Only sprites with <see cref="useBend"/> do.</summary>
    public float curve { get; private set; }

    private Rect _meshRect;
    private BentSprite? bent;

    public bool useBend
    {
        get => bent is { enabled: true };
        set
        {
            if (value || bent is not null)
                (bent ??= gameObject.GetOrAddComponent<BentSprite>()).enabled = value;
        }
    }

    /// <summary>The smallest rectangle around the sprite and its anchor, in units of the object. It is measured once.</summary>
    public Rect MeshRect
    {
        get
        {
            if (_meshRect is { width: > 0, height: > 0 } || sprite is not { } measured)
                return _meshRect;
            var low = Vector2.Min(default, new Vector2(-measured.anchor.X, measured.anchor.Y - measured.height));
            var high = Vector2.Max(default, new Vector2(measured.width - measured.anchor.X, measured.anchor.Y));
            return _meshRect = new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        }
    }

    public float InsideHeight => MeshRect.height * insideHeightPercentage;
    public float InsideRowHeight => rowsNumber == 0 ? 0 : InsideHeight / (rowsNumber - 2);
    public float FirstInsideRowY => rowsNumber == 0 ? 0 : MeshRect.y + (MeshRect.height - InsideHeight) / 2;

    public void Bend(float curve) => this.curve = curve;

    /// <summary>Two triangles for each cell between neighbouring rows and columns.</summary>
    public static int[] GetTriangles(IReadOnlyCollection<Vector3> vertices)
    {
        var rows = vertices.Count / ColumnsNumber - 1;
        var triangles = new List<int>(rows * (ColumnsNumber - 1) * 6);
        for (var r = 0; r < rows; r++)
        for (var c = 0; c < ColumnsNumber - 1; c++)
        {
            var a = ColumnsNumber * r + c;
            triangles.AddRange([a, a + ColumnsNumber, a + 1, a + ColumnsNumber, a + ColumnsNumber + 1, a + 1]);
        }
        return [.. triangles];
    }

    /// <summary>The texture positions of all vertices, row by row from below.</summary>
    /// <param name="spriteUVs">The corners of the sprite in its texture.</param>
    /// <param name="uv2">The positions within the sprite, from 0 to 1.</param>
    public static Vector2[] GetUVs(
        ReadOnlySpan<Vector2> spriteUVs,
        int rowsNumber,
        float insideWidthPercentage,
        float insideHeightPercentage,
        out Vector2[] uv2
    )
    {
        var (low, high) = (spriteUVs[0], spriteUVs[0]);
        foreach (var corner in spriteUVs)
            (low, high) = (Vector2.Min(low, corner), Vector2.Max(high, corner));
        ReadOnlySpan<float> columns = [0, (1 - insideWidthPercentage) / 2, (1 + insideWidthPercentage) / 2, 1];
        uv2 = new Vector2[(rowsNumber + 1) * ColumnsNumber];
        var uvs = new Vector2[uv2.Length];
        for (var i = 0; i < uvs.Length; i++)
        {
            uv2[i] = new Vector2(columns[i % ColumnsNumber], HeightOf(i / ColumnsNumber));
            uvs[i] = low + (high - low) * uv2[i];
        }
        return uvs;

        // The first and the last row lie at the edges. The others share the inside.
        float HeightOf(int row)
        {
            if (row == 0 || row == rowsNumber)
                return row == 0 ? 0 : 1;
            return (1 - insideHeightPercentage) / 2 + (row - 1) * insideHeightPercentage / (rowsNumber - 2);
        }
    }

    /// <summary>Shows a frame of a sheet in an element of the interface, in its own size. -1 changes nothing.</summary>
    public static void SetSheetSpriteImage(RawImage image, SpriteSheet collection, int spriteId)
    {
        if (spriteId == -1)
            return;
        var frame = collection.frames[spriteId];
        var (width, height) = ((float)frame.texture.width, (float)frame.texture.height);
        image.picture = frame.texture;
        image.uvRect = new Rect(frame.x / width, 1 - (frame.y + frame.height) / height, frame.width / width, frame.height / height);
        image.rectTransform.SetSize(frame.width, frame.height);
    }
}
