/*
 * Lists one build step for each interface sheet, pairing a picture folder with the sheet it fills.
 * Each step names the files it depends on and, when run, packs the icons drawn from grids first
 * and then the folder's own pictures. Numbers for borders and pointers come from a text file
 * beside the folder, which ReadFacts parses and Frame puts into place.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>
/// Frames, buttons, icons, keys, pointers and ranks: one sheet a folder, each picture a frame of its name. Icons come from grids.
/// </summary>
public static class Interface
{
    private const string Folder = "pictures/interface/";

    private static readonly (string From, string To)[] Sheets =
    [
        ("frames", "UI/Frames"),
        ("keys", "UI/Keys"),
        ("pointers", "UI/Pointers"),
        ("ranks", "UI/Ranks"),
        ("difficulty", "UI/Difficulty"),
        ("icons", "UI/Window"),
        ("icons/blocks", "UI/Blocks"),
        ("icons/tabs", "UI/Tabs"),
        ("icons/tools", "UI/Tools"),
        ("icons/tools-dark", "UI/ToolsDark"),
        ("icons/LevelEventIcons", "LevelEventIcons"),
        ("icons/ConditionalIcons", "ConditionalIcons"),
        ("icons/links", "CLS/MediaIcons"),
        .. Icons.Choices.Select(static choice => ($"icons/Editor/{choice}", $"Editor/{choice}")),
    ];

    public static IEnumerable<Step> List(Stock stock)
    {
        var source = stock.Source;
        // Built by the first step that runs and shared by the others, so listing the steps alone
        // parses no grids.
        var icons = new Lazy<Icons>(() => new Icons(source, stock.Palette));
        string[] iconSources = [Palette.Path, .. source.In(Icons.Folder, ".txt")];
        foreach (var (from, to) in Sheets)
        {
            var start = Folder + from + "/";
            // Only pictures directly in the folder count; otherwise "icons" would also take in
            // those of "icons/blocks" and its other subfolders.
            var files = source.In(start, ".png").Where(p => !p[start.Length..].Contains('/')).ToArray();
            string[] facts = from is "frames" or "pointers" ? [Folder + from + ".txt"] : [];
            yield return new Step(
                to,
                [.. files, .. facts, .. from.StartsWith("icons", StringComparison.Ordinal) ? iconSources : []],
                typeof(Interface),
                output =>
                {
                    var known = facts.Length > 0 ? ReadFacts(source, facts[0]) : [];
                    var sheet = new SheetPacker();
                    foreach (var (name, picture) in icons.Value.Of(to))
                        sheet.Add(new SheetFrame(name, 0, 0, 0, 0, 0, 0), picture.Print(stock.Palette));
                    foreach (var path in files)
                    {
                        // Cuts off the folder and the four characters of ".png". A picture without
                        // a line in the facts gets null and so a plain frame.
                        var name = path[start.Length..^4];
                        sheet.Add(Frame(name, from, known.GetValueOrDefault(name)), Picture.Load(source, path));
                    }
                    sheet.Write(output, to);
                }
            );
        }
    }

    /// <summary>Frames have borders, pointers a pixel that points.</summary>
    private static SheetFrame Frame(string name, string folder, int[]? facts) =>
        folder switch
        {
            "frames" when facts is not null => new SheetFrame(name, 0, 0, 0, 0, 0, 0, facts[2], facts[3], facts[4], facts[5]),
            "pointers" when facts is not null => new SheetFrame(name, 0, 0, 0, 0, facts[0], facts[1]),
            _ => new SheetFrame(name, 0, 0, 0, 0, 0, 0),
        };

    /// <summary>The numbers that follow each name.</summary>
    public static Dictionary<string, int[]> ReadFacts(Source source, string path)
    {
        var all = new Dictionary<string, int[]>();
        foreach (var (line, f) in source.Rows(path))
        {
            // Words that don't end in a digit are skipped, so labels may stand between the
            // numbers: "arrow x 3 y 5" gives 3 and 5. Frame reads the third to sixth number for
            // borders, so lines for frames need six, while the check below asks for two.
            int[] numbers = [.. f[1..].Where(w => char.IsAsciiDigit(w[^1])).Select(w => int.Parse(w, CultureInfo.InvariantCulture))];
            if (numbers.Length < 2)
                throw new ContentError(path, line, "numbers are missing");
            // A name that comes twice keeps its last numbers.
            all[f[0]] = numbers;
        }
        return all;
    }
}
