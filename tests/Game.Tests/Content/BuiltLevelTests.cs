/*
 * Loads each built level with the game's own ZVLevelData and looks for content that would silently
 * go missing or stay invisible. One test encodes the level again and compares the JSON before and
 * after, using FindAgain for rows and events and Same for single values. The other looks through
 * the loaded events for effects that never get an intensity. The levels are listed from the build
 * output, so the content must be built before the tests are discovered.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class BuiltLevelTests
{
    /// <summary>Effects that show without an intensity.</summary>
    private static readonly ZVThemeFX[] seenAtOnce = [ZVThemeFX.WavyRows, ZVThemeFX.EyesBig, ZVThemeFX.EyesSmall, ZVThemeFX.Tutorial];

    /// <summary>
    /// Paths are relative and in ordinal order, so the test cases have the same names and order on
    /// different machines. A missing folder throws here.
    /// </summary>
    public static TheoryData<string> Levels =>
        [
            .. Directory
                .EnumerateFiles(Path.Combine(BuiltContent.Folder, "InternalLevels"), "*.zvlevel", SearchOption.AllDirectories)
                .Select(p => Path.GetRelativePath(BuiltContent.Folder, p))
                .Order(StringComparer.Ordinal),
        ];

    /// <summary>A misspelt key or value would be dropped without a word: whatever the text says must still be there when the game writes the level.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void Nothing_is_lost_when_the_game_reads_and_writes_a_level(string path)
    {
        // Gathers both what the game logs while reading and what the comparison misses, so one run
        // shows all complaints about a level.
        var complaints = new List<string>();
        void Listen(LogKind kind, string message, string stack)
        {
            // Texts that the game shows are checked elsewhere.
            if (!message.StartsWith("no key", StringComparison.Ordinal))
                complaints.Add(message);
        }
        var built = JsonValue.Parse(File.ReadAllText(Path.Combine(BuiltContent.Folder, path)));
        // The event outlives the test, so the handler is taken off again in the finally block;
        // otherwise it would go on collecting messages from other tests.
        Log.Written += Listen;
        try
        {
            var written = JsonValue.Parse(
                new ZVLevelData(built, onlyActiveEvents: false, onlySettings: false, forceLatestVersion: false).Encode()
            );
            // Rows and events are searched for by content, so the game may write them in another
            // order.
            foreach (var list in (string[])["rows", "events"])
            foreach (var line in built[list].Elements)
                FindAgain(line, written[list], complaints);
            // Goes through the built settings only, so defaults that the game adds when writing
            // are no complaint.
            foreach (var member in built["settings"].Members)
                if (!Same(member.Value, written["settings"][member.Key]))
                    complaints.Add($"setting {member.Key}");
        }
        finally
        {
            Log.Written -= Listen;
        }
        Assert.Empty(complaints);
    }

    /// <summary>An event without an intensity keeps the one that the effect has, and most effects begin with none.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void Effects_that_a_level_switches_on_can_be_seen(string path)
    {
        var built = JsonValue.Parse(File.ReadAllText(Path.Combine(BuiltContent.Folder, path)));
        var level = new ZVLevelData(built, onlyActiveEvents: false, onlySettings: false, forceLatestVersion: false);
        // Groups the uses by effect: one use with an intensity is enough to clear that effect for
        // the level, and only an effect whose uses all lack one is reported.
        var unseen = level
            .levelEvents.OfType<LevelEvent_SetVFXPreset>()
            .Where(static e => e.EnableIntensityIf() && !seenAtOnce.Contains(e.preset))
            .GroupBy(static e => e.preset)
            .Where(static uses => uses.All(static e => e.intensity is null))
            .Select(static uses => uses.Key);
        Assert.Empty(unseen);
    }

    /// <summary>
    /// A line counts as found when some written element has all its members; extra members there do
    /// not matter. Otherwise the complaint names the one member by which a near match differed, or
    /// nothing when each candidate differed in two or more.
    /// </summary>
    private static void FindAgain(JsonValue line, JsonValue list, List<string> complaints)
    {
        var missing = "";
        foreach (var other in list.Elements)
        {
            var lost = new List<string>();
            foreach (var member in line.Members)
                if (!Same(member.Value, other[member.Key]))
                    lost.Add(member.Key);
            if (lost.Count == 0)
                return;
            if (lost.Count == 1)
                missing = lost[0];
        }
        complaints.Add($"{line["bar"]}.{line["beat"]} {line["type"]}: {missing}");
    }

    /// <summary>
    /// Not symmetric: the second value may have members that the first lacks, so the built value
    /// must come first. Lists must agree in length and order.
    /// </summary>
    private static bool Same(JsonValue one, JsonValue other)
    {
        if (one.Kind != other.Kind || one.Count != other.Count && one.Kind == JsonKind.List)
            return false;
        for (var i = 0; one.Kind == JsonKind.List && i < one.Count; i++)
            if (!Same(one[i], other[i]))
                return false;
        foreach (var member in one.Members)
            if (!Same(member.Value, other[member.Key]))
                return false;
        // Lists and objects that get this far have already matched. Texts go through Plain, so
        // "ff0000" equals "FF0000FF"; other values are compared as written.
        return one.IsText
            ? Plain(one.DecodeString()) == Plain(other.DecodeString())
            : one.Kind is JsonKind.List or JsonKind.Object || one.ToString() == other.ToString();
    }

    /// <summary>Colours are written in capitals, and with an alpha only where it can be changed.</summary>
    private static string? Plain(string? text) =>
        text is { Length: 6 or 8 } && text.All(char.IsAsciiHexDigit) ? text.ToUpperInvariant().PadRight(8, 'F') : text;
}
