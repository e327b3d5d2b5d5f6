using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>The drawing on a sleeve: a brush that paints or erases, one step back, and the outline of the brush over it.</summary>
public sealed class SleeveCanvas
{
    public const int Width = ArmSkin.textureWidth;
    public const int Height = ArmSkin.textureHeight;
    private const float EraserOutline = 0.2f;

    // Drawings of an older size, and where they lie on this one
    private const int OldWidth = 428;
    private const int OldHeight = 30;
    private const int OldX = 6;
    private const int OldY = 6;

    /// <summary>For each size of the brush its columns from the left: from where to where they reach.</summary>
    private static readonly (int From, int To)[][] brushes =
    [
        [(-1, 0), (-1, 0)],
        [(-1, 0), (-2, 1), (-3, 2), (-3, 2), (-2, 1), (-1, 0)],
        [(-2, 1), (-3, 2), (-4, 3), (-5, 4), (-5, 4), (-5, 4), (-5, 4), (-4, 3), (-3, 2), (-2, 1)],
    ];

    /// <summary>The picture that the next step back restores.</summary>
    private readonly uint[] undo = new uint[Width * Height];

    /// <summary>The picture before the current stroke.</summary>
    private readonly uint[] tempUndo = new uint[Width * Height];

    private (int X, int Y, int Size, uint Color) outline;
    private bool hasOutline;

    /// <summary>The picture isn't the one that was loaded.</summary>
    public bool hasChanged { get; private set; }

    public Texture2D texture { get; } = new(Width, Height) { name = "Sleeve" };

    /// <summary>Lies over the picture and shows what the brush would paint.</summary>
    public Texture2D texture_cursor { get; } = new(Width, Height) { name = "Brush" };

    public int brushSize { get; set; }

    public bool isDrawing { get; private set; }

    private Span<uint> Pixels => PixelsOf(texture);

    /// <summary>Takes a copy of a drawing. One of another size is cut to this one.</summary>
    /// <param name="abandoned">What the first step back restores: a drawing of this size that was left without saving it.</param>
    public void Load(Texture2D? drawing, Texture2D? abandoned = null)
    {
        Pixels.Clear();
        if (drawing is not null)
        {
            var (left, top) =
                (drawing.width, drawing.height) == (OldWidth, OldHeight) ? (OldX, OldY) : (0, Math.Max(0, Height - drawing.height));
            var from = PixelsOf(drawing);
            var below = Math.Max(0, drawing.height - Height);
            // The last column holds the colours of the arm.
            var width = Math.Min(drawing.width, Width - left) - 1;
            for (var y = 0; y < Math.Min(drawing.height, Height); y++)
                from.Slice((y + below) * drawing.width, width).CopyTo(Pixels[((y + top) * Width + left)..]);
        }
        // Before the first stroke there is nothing to take back, so a step back must not take the drawing.
        (abandoned is null ? Pixels : PixelsOf(abandoned)).CopyTo(undo);
        hasChanged = false;
        texture.Apply();
    }

    /// <summary>Begins a stroke if the point lies on the picture.</summary>
    public void Press((int X, int Y) at)
    {
        if (!Contains(at))
            return;
        isDrawing = true;
        Pixels.CopyTo(tempUndo);
    }

    public void Release() => isDrawing = false;

    /// <summary>Paints from one point to another, so that fast strokes have no gaps. A clear colour erases.</summary>
    public void Draw((int X, int Y) from, (int X, int Y) to, Color color)
    {
        if (!isDrawing)
            return;
        var steps = Math.Max(Math.Abs(to.X - from.X), Math.Abs(to.Y - from.Y));
        var hasPainted = false;
        for (var i = 0; i <= steps; i++)
        {
            var share = steps == 0 ? 1 : (float)i / steps;
            var x = (int)MathF.Round(from.X + share * (to.X - from.X));
            var y = (int)MathF.Round(from.Y + share * (to.Y - from.Y));
            hasPainted |= Stamp(Pixels, x, y, color.Packed);
        }
        if (!hasPainted)
            return;
        tempUndo.CopyTo(undo, 0);
        Change();
    }

    /// <summary>Shows the brush at a point, or hides it when the point lies beside the picture.</summary>
    public void ShowBrush((int X, int Y) at, Color color, bool erases)
    {
        if (!Contains(at))
        {
            ClearCursorTexture();
            return;
        }
        var next = (at.X, at.Y, brushSize, (erases ? Color.white.WithAlpha(EraserOutline) : color).Packed);
        if (hasOutline && next == outline)
            return;
        ClearCursorTexture();
        hasOutline = true;
        outline = next;
        Stamp(PixelsOf(texture_cursor), at.X, at.Y, next.Packed);
        texture_cursor.Apply();
    }

    public void ClearCursorTexture()
    {
        if (!hasOutline)
            return;
        hasOutline = false;
        PixelsOf(texture_cursor).Clear();
        texture_cursor.Apply();
    }

    /// <summary>Exchanges the picture with the one before the last change. A second call brings the change back.</summary>
    public void Undo()
    {
        isDrawing = false;
        Pixels.CopyTo(tempUndo);
        undo.CopyTo(Pixels);
        tempUndo.CopyTo(undo, 0);
        Change();
    }

    public void ClearAll()
    {
        if (IsClear)
            return;
        isDrawing = false;
        Pixels.CopyTo(undo);
        Pixels.Clear();
        Change();
    }

    /// <summary>Replaces the whole picture by another one of the same size.</summary>
    public void SetToTexture(Texture2D other)
    {
        isDrawing = false;
        Pixels.CopyTo(undo);
        PixelsOf(other).CopyTo(Pixels);
        Change();
    }

    public static bool Contains((int X, int Y) point) => point is { X: >= 0 and < Width, Y: >= 0 and < Height };

    private bool IsClear
    {
        get
        {
            foreach (var pixel in Pixels)
                if (pixel >> 24 != 0)
                    return false;
            return true;
        }
    }

    private void Change()
    {
        hasChanged = true;
        texture.Apply();
    }

    /// <summary>Sets the pixels of the brush that lie on the picture. False if none does.</summary>
    private bool Stamp(Span<uint> pixels, int x, int y, uint color)
    {
        var columns = brushes[brushSize];
        var hasPainted = false;
        for (var i = 0; i < columns.Length; i++)
        {
            var column = x + i - columns.Length / 2;
            if (column is < 0 or >= Width)
                continue;
            for (var row = Math.Max(0, y + columns[i].From); row <= Math.Min(Height - 1, y + columns[i].To); row++)
            {
                pixels[row * Width + column] = color;
                hasPainted = true;
            }
        }
        return hasPainted;
    }

    private static Span<uint> PixelsOf(Texture2D texture) => MemoryMarshal.Cast<byte, uint>(texture.Pixels.AsSpan());
}
