/*
 * Parses text files of letter pictures into grids and files them by kind and frame name. The
 * folder constructor, the one for a single file and Add all go through Read, which gathers lines
 * and stores a grid whenever a frame ends. KindOf finds or creates the frames of a kind, so
 * several files can fill the same dictionary. Of the lookups, Find answers null for a missing
 * frame, while the indexer throws a ContentError.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>All grids by kind and frame. A file may have brothers: frames of hair-a.txt stand beside those of hair.txt.</summary>
public sealed class GridBook
{
    public const string Folder = "pictures/grids/";

    private readonly Dictionary<string, Dictionary<string, Grid>> kinds = [];

    public GridBook(Source source)
    {
        foreach (var path in source.In(Folder, ".txt"))
        {
            var name = Path.GetFileNameWithoutExtension(path);
            Read(path, source.Lines(path), KindOf(name));
        }
    }

    /// <summary>A single file that stands apart from the others.</summary>
    public GridBook(Source source, string path, string kind) => Add(source, path, kind);

    public void Add(Source source, string path, string kind) => Read(path, source.Lines(path), KindOf(kind));

    /// <summary>
    /// Hands out the live dictionary; an unknown kind is created empty, not refused.
    /// </summary>
    public Dictionary<string, Grid> Kind(string kind) => KindOf(kind);

    public Grid this[string kind, string frame] =>
        Find(kind, frame) ?? throw new ContentError($"{Folder}{kind}.txt", 0, $"there is no frame \"{frame}\"");

    public Grid? Find(string kind, string frame) => kinds.TryGetValue(kind, out var frames) ? frames.GetValueOrDefault(frame) : null;

    private Dictionary<string, Grid> KindOf(string fileName)
    {
        // Both "hair" and "hair-a" give "hair", so a kind can't have a hyphen in its own name.
        var kind = fileName.Split('-')[0];
        if (!kinds.TryGetValue(kind, out var frames))
            kinds.Add(kind, frames = []);
        return frames;
    }

    private static void Read(string path, string[] lines, Dictionary<string, Grid> frames)
    {
        // One key serves the whole file: Close doesn't clear it and the grids share this
        // dictionary, so a key line also counts for frames above it.
        var key = new Dictionary<char, string>();
        var anchors = new Dictionary<string, (int, int)>();
        var rows = new List<string>();
        var name = "";
        var start = 0;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].TrimEnd();
            var f = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (f.Length == 0)
                continue;
            if (line.StartsWith("frame ", StringComparison.Ordinal))
            {
                // The finished frame must be stored before name and start change to those of the
                // next.
                Close();
                name = line[6..].Trim();
                start = i + 1;
            }
            else if (line.StartsWith("key ", StringComparison.Ordinal) && f.Length >= 3)
                key[f[1][0]] = f[2];
            else if (line.StartsWith("anchor ", StringComparison.Ordinal))
            {
                var (x, y) = (0, 0);
                if (
                    f.Length != 4
                    || !int.TryParse(f[2], CultureInfo.InvariantCulture, out x)
                    || !int.TryParse(f[3], CultureInfo.InvariantCulture, out y)
                )
                    throw new ContentError(path, i + 1, "an anchor has a name, x and y");
                anchors[f[1]] = (x, y);
            }
            else
                rows.Add(line.Trim());
        }
        Close();

        void Close()
        {
            // Rows and anchors are copied because both are cleared below. A frame without rows is
            // dropped, and a name that a brother file has already used throws.
            if (rows.Count > 0 && !frames.TryAdd(name, new Grid(path, start, [.. rows], key, new(anchors))))
                throw new ContentError(path, start, $"two frames are called \"{name}\"");
            rows.Clear();
            anchors.Clear();
        }
    }
}
