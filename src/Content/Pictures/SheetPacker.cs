using System.Numerics;

namespace Zomvara.Content;

/// <summary>Puts frames side by side on one picture, and writes it with its list of frames and clips.</summary>
public sealed class SheetPacker
{
    private const int WidestRow = 1024;

    // Clear pixels between two frames: a rotated or scaled frame would show its neighbour otherwise.
    private const int Gap = 1;

    // Narrower clear borders aren't worth a thought.
    private const int ClearBorder = 4;

    private readonly List<(SheetFrame Frame, Picture Picture)> frames = [];
    private readonly List<SheetClip> clips = [];

    /// <summary>Anchor and borders are taken from the given frame; its place and its clear borders are found here.</summary>
    public void Add(SheetFrame frame, Picture picture)
    {
        var (left, top, right, bottom) = picture.ClearBorders();
        if (Math.Max(Math.Max(left, right), Math.Max(top, bottom)) >= ClearBorder)
            frame = frame with { ClearLeft = left, ClearTop = top, ClearRight = right, ClearBottom = bottom };
        frames.Add((frame, picture));
    }

    /// <summary>Frames by name, each with its length in ticks.</summary>
    public void AddClip(string name, ClipEnd end, string next, params IEnumerable<(string Frame, int Ticks)> run)
    {
        var list = run.ToArray();
        clips.Add(new SheetClip(name, [.. list.Select(r => Find(r.Frame))], [.. list.Select(r => r.Ticks)], end, next));
    }

    public int Find(string frame)
    {
        var index = frames.FindIndex(f => f.Frame.Name == frame);
        return index >= 0 ? index : throw new ContentError("", 0, $"there is no frame \"{frame}\"");
    }

    public void Write(StepOutput output, string path)
    {
        var pictures = frames.ConvertAll(f => f.Picture);
        var places = Lay(pictures, out var width, out var height);
        output.Write(path + ".png", Join(pictures, places, width, height).ToPng());
        WriteList(output, path, places);
    }

    /// <summary>
    /// Writes several sheets whose frames lie on one picture. The game draws sprites that share a picture faster. The colours at a frame's edges
    /// go on around it, as they do at the edges of a picture: a stretched frame may show a little of that.
    /// </summary>
    public static void WriteTogether(StepOutput output, string picture, IReadOnlyList<(string Path, SheetPacker Sheet)> sheets)
    {
        var frames = sheets.SelectMany(s => s.Sheet.frames).OrderByDescending(f => f.Picture.Height).ToList();
        var pictures = frames.ConvertAll(f => f.Picture.WithEdges());
        var places = Lay(pictures, out _, out var height);
        // In a picture of such a size, the corners of a frame are exact numbers.
        height = (int)BitOperations.RoundUpToPowerOf2((uint)height);
        output.Write(picture + ".png", Join(pictures, places, WidestRow, height).ToPng());
        var placeOf = frames.Zip(places).ToDictionary(f => f.First.Picture, f => (f.Second.X + 1, f.Second.Y + 1));
        foreach (var (path, sheet) in sheets)
            sheet.WriteList(output, path, [.. sheet.frames.Select(f => placeOf[f.Picture])], picture);
    }

    /// <summary>Finds a place for each picture, in rows from the top down.</summary>
    private static (int X, int Y)[] Lay(List<Picture> pictures, out int width, out int height)
    {
        var places = new (int X, int Y)[pictures.Count];
        var (x, y, high) = (0, 0, 0);
        width = 0;
        for (var i = 0; i < places.Length; i++)
        {
            var picture = pictures[i];
            if (x > 0 && x + picture.Width > WidestRow)
            {
                x = 0;
                y += high + Gap;
                high = 0;
            }
            places[i] = (x, y);
            width = Math.Max(width, x + picture.Width);
            high = Math.Max(high, picture.Height);
            x += picture.Width + Gap;
        }
        height = y + high;
        return places;
    }

    private static Picture Join(List<Picture> pictures, (int X, int Y)[] places, int width, int height)
    {
        var whole = new Picture(width, height);
        for (var i = 0; i < places.Length; i++)
            whole.Put(pictures[i], places[i].X, places[i].Y);
        return whole;
    }

    private void WriteList(StepOutput output, string path, (int X, int Y)[] places, string picture = "")
    {
        var sheet = new SheetFile { Picture = picture };
        foreach (var ((frame, own), (x, y)) in frames.Zip(places))
            sheet.Frames.Add(frame with { X = x, Y = y, Width = own.Width, Height = own.Height });
        sheet.Clips.AddRange(clips);
        output.Write(path + SheetFile.Extension, sheet.Write());
    }
}
