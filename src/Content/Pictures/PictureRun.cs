/*
 * Groups the PNG files of a folder into runs by the number at the end of their names. A run is
 * returned when its frame 0 comes up, and its other frames are skipped in the loop.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>The frames of one thing: files NAME_0, NAME_1 ... without a gap, or one file NAME, whose only frame is called 0.</summary>
public sealed record PictureRun(string Name, IReadOnlyList<(string Frame, string Path)> Frames)
{
    public string[] Paths => [.. Frames.Select(f => f.Path)];

    public static IEnumerable<PictureRun> In(Source source, string folder)
    {
        var names = source.In(folder, ".png").Select(p => p[folder.Length..^4]).ToArray();
        var all = names.ToHashSet(StringComparer.Ordinal);
        foreach (var name in names)
        {
            var cut = name.LastIndexOf('_');
            // Accepts digits only. A name such as "door_7" without a "door_0" beside it is a thing
            // of its own, with the single frame 0.
            var numbered = cut > 0 && int.TryParse(name.AsSpan(cut + 1), NumberStyles.None, CultureInfo.InvariantCulture, out _);
            if (numbered && all.Contains(name[..cut] + "_0"))
            {
                if (!name.EndsWith("_0", StringComparison.Ordinal))
                    continue;
                var root = name[..cut];
                // Counts up to the first gap: with _0, _1 and _3 the run has two frames.
                var count = 0;
                while (all.Contains($"{root}_{count}"))
                    count++;
                yield return new PictureRun(root, [.. Enumerable.Range(0, count).Select(i => ($"{i}", $"{folder}{root}_{i}.png"))]);
            }
            else
                yield return new PictureRun(name, [("0", folder + name + ".png")]);
        }
    }
}
