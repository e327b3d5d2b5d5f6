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
        var sheet = new SheetFile();
        var x = 0;
        var y = 0;
        var high = 0;
        var width = 0;
        foreach (var (frame, picture) in frames)
        {
            if (x > 0 && x + picture.Width > WidestRow)
            {
                x = 0;
                y += high + Gap;
                high = 0;
            }
            sheet.Frames.Add(frame with { X = x, Y = y, Width = picture.Width, Height = picture.Height });
            width = Math.Max(width, x + picture.Width);
            high = Math.Max(high, picture.Height);
            x += picture.Width + Gap;
        }
        sheet.Clips.AddRange(clips);

        var whole = new Picture(width, y + high);
        for (var i = 0; i < frames.Count; i++)
            whole.Put(frames[i].Picture, sheet.Frames[i].X, sheet.Frames[i].Y);
        output.Write(path + ".png", whole.ToPng());
        output.Write(path + SheetFile.Extension, sheet.Write());
    }
}
