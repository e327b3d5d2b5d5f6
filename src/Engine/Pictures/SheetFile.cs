using System.Globalization;
using System.Text;

namespace Zomvara.Engine;

/// <summary>
/// A frame of a sheet: its rectangle in the texture (from the top left), its anchor (from the frame's top left), the widths of the borders
/// that are not stretched, and of those that are clear.
/// </summary>
public readonly record struct SheetFrame(
    string Name,
    int X,
    int Y,
    int Width,
    int Height,
    float AnchorX,
    float AnchorY,
    int Left = 0,
    int Top = 0,
    int Right = 0,
    int Bottom = 0,
    int ClearLeft = 0,
    int ClearTop = 0,
    int ClearRight = 0,
    int ClearBottom = 0
);

/// <summary>What a clip does after its last frame.</summary>
public enum ClipEnd
{
    Stay,
    Loop,
    Hide,
    Next,
}

/// <summary>An animation clip: a sequence of frames, each with its length in ticks of 1/60 s.</summary>
public sealed record SheetClip(string Name, int[] Frames, int[] Ticks, ClipEnd End, string Next = "");

/// <summary>
/// The frames and clips of a texture. The builder writes them beside it: "Name.png" and "Name.sheet". Each frame and each clip is a line
/// with its fields separated by blanks. Names can't contain blanks. Several sheets can share a picture, which a line of each one names.
/// </summary>
public sealed class SheetFile
{
    public const string Extension = ".sheet";

    /// <summary>The path of the picture, if it isn't the sheet's own.</summary>
    public string Picture { get; set; } = "";

    public List<SheetFrame> Frames { get; } = [];
    public List<SheetClip> Clips { get; } = [];

    public static SheetFile Parse(string text)
    {
        var file = new SheetFile();
        var number = 0;
        foreach (var line in text.AsSpan().EnumerateLines())
        {
            number++;
            if (line.IsEmpty)
                continue;
            var f = line.ToString().Split(' ');
            try
            {
                if (f[0] == "frame")
                    file.Frames.Add(ReadFrame(f));
                else if (f[0] == "clip")
                    file.Clips.Add(ReadClip(f, file.Frames.Count));
                else if (f[0] == "picture")
                    file.Picture = f[1];
                else
                    throw new FormatException($"unknown word \"{f[0]}\"");
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException or OverflowException or ArgumentException)
            {
                throw new FormatException($"line {number}: {e.Message}", e);
            }
        }
        return file.Frames.Count > 0 ? file : throw new FormatException("it has no frames");
    }

    public string Write()
    {
        var text = new StringBuilder();
        if (Picture.Length > 0)
            text.Append("picture ").Append(Picture).Append('\n');
        foreach (var f in Frames)
        {
            text.Append(CultureInfo.InvariantCulture, $"frame {f.Name} {f.X} {f.Y} {f.Width} {f.Height} {f.AnchorX} {f.AnchorY}");
            var isClear = (f.ClearLeft | f.ClearTop | f.ClearRight | f.ClearBottom) != 0;
            if (isClear || (f.Left | f.Top | f.Right | f.Bottom) != 0)
                text.Append(CultureInfo.InvariantCulture, $" {f.Left} {f.Top} {f.Right} {f.Bottom}");
            if (isClear)
                text.Append(CultureInfo.InvariantCulture, $" {f.ClearLeft} {f.ClearTop} {f.ClearRight} {f.ClearBottom}");
            text.Append('\n');
        }
        foreach (var c in Clips)
        {
            text.Append("clip ").Append(c.Name).Append(' ').Append(c.End);
            if (c.End == ClipEnd.Next)
                text.Append(':').Append(c.Next);
            for (var i = 0; i < c.Frames.Length; i++)
                text.Append(CultureInfo.InvariantCulture, $" {c.Frames[i]}:{c.Ticks[i]}");
            text.Append('\n');
        }
        return text.ToString();
    }

    private static SheetFrame ReadFrame(string[] f)
    {
        var frame = new SheetFrame(f[1], Int(f[2]), Int(f[3]), Int(f[4]), Int(f[5]), Float(f[6]), Float(f[7]));
        if (f.Length > 8)
            frame = frame with { Left = Int(f[8]), Top = Int(f[9]), Right = Int(f[10]), Bottom = Int(f[11]) };
        if (f.Length > 12)
            frame = frame with { ClearLeft = Int(f[12]), ClearTop = Int(f[13]), ClearRight = Int(f[14]), ClearBottom = Int(f[15]) };
        return frame;
    }

    private static SheetClip ReadClip(string[] f, int frameCount)
    {
        var end = f[2].Split(':');
        if (f.Length < 4)
            throw new FormatException($"the clip \"{f[1]}\" has no frames");
        var frames = new int[f.Length - 3];
        var ticks = new int[frames.Length];
        for (var i = 0; i < frames.Length; i++)
        {
            var pair = f[i + 3].Split(':');
            frames[i] = Int(pair[0]);
            ticks[i] = Int(pair[1]);
            if (frames[i] < 0 || frames[i] >= frameCount)
                throw new FormatException($"no frame {frames[i]}");
        }
        return new SheetClip(f[1], frames, ticks, Enum.Parse<ClipEnd>(end[0]), end.Length > 1 ? end[1] : "");
    }

    private static int Int(string s) => int.Parse(s, CultureInfo.InvariantCulture);

    private static float Float(string s) => float.Parse(s, CultureInfo.InvariantCulture);
}
