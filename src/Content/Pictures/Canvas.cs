/*
 * Holds a picture as one byte per pixel, row after row, and offers the drawing steps that the
 * picture makers combine. Writes outside the borders are dropped, so callers may place shapes
 * partly off the edge. Entry 0 counts as transparent in Put, Outline and Flat; colours only come
 * in when Print looks every entry up in a palette.
 */
namespace Zomvara.Content;

/// <summary>A picture of palette entries. Exchanging entries gives the night version, or another person's colours. y runs down.</summary>
public sealed class Canvas(int width, int height)
{
    public int Width => width;
    public int Height => height;
    public byte[] Inks { get; } = new byte[width * height];

    public byte this[int x, int y]
    {
        get => Inside(x, y) ? Inks[y * width + x] : (byte)0;
        set
        {
            if (Inside(x, y))
                Inks[y * width + x] = value;
        }
    }

    public void Rect(int x, int y, int w, int h, byte ink)
    {
        for (var j = Math.Max(0, y); j < Math.Min(height, y + h); j++)
        for (var i = Math.Max(0, x); i < Math.Min(width, x + w); i++)
            Inks[j * width + i] = ink;
    }

    /// <summary>Draws another picture over this one. Its transparent pixels change nothing.</summary>
    public void Put(Canvas other, int x, int y)
    {
        // Starts at the first row and column that land inside: with y = -3, rows 0 to 2 of the
        // other picture are skipped.
        for (var j = Math.Max(0, -y); j < other.Height && y + j < height; j++)
        for (var i = Math.Max(0, -x); i < other.Width && x + i < width; i++)
            if (other.Inks[j * other.Width + i] is > 0 and var ink)
                Inks[(y + j) * width + x + i] = ink;
    }

    /// <summary>Draws an outline around the shape.</summary>
    public Canvas Outline(byte ink)
    {
        // Neighbours are read from this copy. Read from Inks, fresh outline pixels would count as
        // shape and the line would spread right and down.
        var shape = (byte[])Inks.Clone();
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            if (shape[y * width + x] == 0 && (At(x - 1, y) | At(x + 1, y) | At(x, y - 1) | At(x, y + 1)) != 0)
                Inks[y * width + x] = ink;
        return this;

        byte At(int x, int y) => Inside(x, y) ? shape[y * width + x] : (byte)0;
    }

    /// <summary>The same shape in a single colour.</summary>
    public Canvas Flat(byte ink)
    {
        var flat = new Canvas(width, height);
        for (var i = 0; i < Inks.Length; i++)
            flat.Inks[i] = Inks[i] > 0 ? ink : (byte)0;
        return flat;
    }

    public void ClearFromRow(int y) => Rect(0, y, width, height - y, 0);

    public Picture Print(Palette palette)
    {
        var picture = new Picture(width, height);
        for (var i = 0; i < Inks.Length; i++)
            picture.Pixels[i] = palette.Color(Inks[i]);
        return picture;
    }

    /// <summary>
    /// As uint, -1 becomes 4294967295, so one comparison rejects both negative and too large
    /// values.
    /// </summary>
    private bool Inside(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;
}
