/*
 * Turns a seed into the text of a level, plays that level in fixed steps and gathers the
 * exceptions it logs or throws. Run picks the event types and goes through the seeds; Write builds
 * the text and gets the properties from Value, EnumValue and Number. One Random passes through
 * them all, so a draw that is added or moved gives other levels for the same seeds. Exceptions are
 * grouped by their text across seeds, and the figures come after the last one.
 */
using System.Globalization;
using System.Text;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>
/// Plays random levels that are well-formed, with events of every type and with ordinary and extreme values. None may throw an exception.
/// </summary>
public static class LevelRandom
{
    private const int Levels = 500;
    private const int Bars = 8;
    private const int EventsABar = 10;
    private const int Rows = 4;

    /// <summary>Long frames keep the run short.</summary>
    private const double FrameSeconds = 0.05;
    /// <summary>
    /// At 0.05 seconds a frame this allows about 1200 frames, for levels whose clock doesn't get
    /// past the last bar.
    /// </summary>
    private const double MaxSeconds = 60;
    private const int FramesAfterwards = 20;

    /// <summary>
    /// Drawn for rows, whole numbers, enums stored as numbers and volumes, mostly without a check
    /// of the range that the property allows.
    /// </summary>
    private static readonly int[] wholes = [0, 1, 2, 3, 4, 7, 50, 100, -1, -2, 9, 17, 1000, int.MaxValue, int.MinValue];
    private static readonly double[] fractions = [0, 0.25, 0.5, 1, 2, 3.5, 10, 100, -1, -50, 1e-6, 1e6, 3e38, -3e38];

    /// <summary>
    /// Each entry brings its own quotes, because Write puts it into the JSON as it stands.
    /// </summary>
    private static readonly string[] calls =
    [
        "\"i0++\"",
        "\"i1 = Rand(5)\"",
        "\"skippable = true\"",
        "\"SkipLevel()\"",
        "\"vfx.SetVignetteAlpha(0.5)\"",
        "\"room9.SetVignetteAlpha(0.5)\"",
        "\"SetClumsyRow(9, 1)\"",
        "\"nothing(\"",
    ];

    public static void Run()
    {
        Log.ToConsole = false;
        // Write gives each event a bar, so only types that use one are drawn. Sorting keeps the
        // index of a type, and with it the level of a seed, from depending on the order of the
        // dictionary.
        var types = LevelEventInfo.All.Values.Where(static info => info.attribute.usesBar).OrderBy(static info => info.name).ToArray();
        var found = new Dictionary<string, (int Count, int Seed)>();
        var ran = new HashSet<LevelEventType>();
        var broken = 0;
        // LEVEL_SEED above zero plays that one level, unless LEVEL_COUNT asks for more, and prints
        // up to 30 lines of each stack instead of 3. Zero counts as not set.
        var first = (int)LongPlay.Setting("LEVEL_SEED", 0);
        var count = (int)LongPlay.Setting("LEVEL_COUNT", first > 0 ? 1 : Levels);
        for (var seed = first; seed < first + count; seed++)
        {
            var exceptions = new List<string>();
            void Listen(LogKind kind, string text, string stack)
            {
                // A short stack lets the same failure in different levels give the same text, so
                // that they are counted together.
                if (kind == LogKind.Exception)
                    exceptions.Add(text + "\n" + string.Join('\n', stack.Split('\n').Take(first > 0 ? 30 : 3)));
            }
            try
            {
                // The play is disposed at the end of the try block, while Listen is still
                // attached, so exceptions logged during the clean-up count too. If the constructor
                // throws, the catch below records it, and removing the listener that was never
                // added does nothing.
                using var play = new Play(Write(new Random(seed), types));
                Log.Written += Listen;
                play.Begin();
                // Ends at bar 10, two bars after the last events, or earlier if the level has been
                // left and its clock is gone.
                for (var t = 0.0; t < MaxSeconds && play.Clock.Exists() && play.Clock.barNumber < Bars + 2; t += FrameSeconds)
                    play.Frame(FrameSeconds);
                // Only events that were prepared count as covered, and a level that has already
                // been left adds none.
                if (play.Clock.Exists() && scnGame.instance is { currentLevel: { } level })
                    ran.UnionWith(level.levelEvents.Where(static e => e.prepared).Select(static e => e.type));
                // What a level leaves behind can fail in the scene after it.
                Scenes.Load("scnSplash");
                for (var i = 0; i < FramesAfterwards; i++)
                    play.Frame(FrameSeconds);
            }
            catch (Exception e)
            {
                exceptions.Add($"outside: {e}");
            }
            Log.Written -= Listen;
            // Counts levels, not exceptions: a level with three different ones adds 1 here and
            // three entries to the table.
            if (exceptions.Count > 0)
                broken++;
            // The first seed is kept when the count goes up, so the report names a level with
            // which to repeat the failure.
            foreach (var text in exceptions)
                found[text] = found.TryGetValue(text, out var known) ? (known.Count + 1, known.Seed) : (1, seed);
        }
        Log.ToConsole = true;
        foreach (var (text, (times, seed)) in found.OrderByDescending(static e => e.Value.Count).Take(40))
            Console.WriteLine($"    {times} times, first in level {seed}: {text}");
        // One level has only 80 events from Write, too few to ask for all types, so a single level
        // skips this check.
        if (count > 1)
            Figure.AtLeast("random levels: types of events in them", ran.Count, LevelEventInfo.All.Count, "");
        Figure.AtMost($"random levels that throw, of {count}", broken, 0, "");
    }

    private static string Write(Random dice, LevelEventInfo[] types)
    {
        var events = new StringBuilder();
        for (var bar = 1; bar <= Bars; bar++)
        for (var i = 0; i < EventsABar; i++)
        {
            var info = types[dice.Next(types.Length)];
            // Quarter steps from 1 to 4.75: a draw of 0 gives 1, and 15 gives 1 + 3.75.
            var beat = 1 + dice.Next(16) / 4.0;
            events.Append(CultureInfo.InvariantCulture, $"{{ \"bar\": {bar}, \"beat\": {beat}, \"type\": \"{info.name}\", \"y\": 0");
            // One row in eight comes from the extreme values, the others from the four rows that
            // exist.
            if (info.usesRow)
                events.Append(
                    CultureInfo.InvariantCulture,
                    $", \"row\": {(dice.Next(8) == 0 ? wholes[dice.Next(wholes.Length)] : dice.Next(Rows))}"
                );
            // The level defines only the decoration "d1", so "none" is a target that can't be
            // found.
            if (info.attribute.usesTargetId)
                events.Append(CultureInfo.InvariantCulture, $", \"target\": \"{(dice.Next(8) == 0 ? "none" : "d1")}\"");
            if (info.attribute.roomsUsage != RoomsUsage.NotUsed)
                events.Append(dice.Next(8) == 0 ? ", \"rooms\": [9]" : $", \"rooms\": [{dice.Next(5)}]");
            if (dice.Next(8) == 0)
                events.Append(", \"if\": \"1d2\"");
            if (dice.Next(6) == 0)
                events.Append(CultureInfo.InvariantCulture, $", \"tag\": \"t{dice.Next(3)}\"");
            // About a third of the properties are left out, besides those for which Value returns
            // null, so events are also read with gaps.
            foreach (var property in info.propertiesInfo)
                if (!property.onlyUI && dice.Next(3) > 0 && Value(dice, property) is { } value)
                    events.Append(CultureInfo.InvariantCulture, $", \"{property.name}\": {value}");
            // The last event ends with a comma too, so the reader has to accept one before the
            // closing bracket.
            events.Append(" },\n");
        }
        var rows = string.Join(
            ',',
            Enumerable
                .Range(0, Rows)
                .Select(static i =>
                    $"{{ \"row\": {i}, \"rooms\": [{i % 2}], \"rowType\": \"{(i % 2 == 0 ? "Classic" : "Oneshot")}\", \"player\": \"P1\", \"character\": \"Samurai\" }}"
                )
        );
        return $$"""
            { "settings": { "version": {{ZVEditorConstants.CurrentVersion}}, "rankMaxMistakes": [20, 15, 10, 5],
            "rankDescription": ["f", "d", "c", "b", "a", "s"] },
            "rows": [{{rows}}],
            "decorations": [{ "id": "d1", "row": 0, "rooms": [0], "filename": "Samurai", "depth": 0, "visible": true }],
            "conditionals": [{ "type": "Custom", "name": "a", "id": 1, "expression": "i0 < 5" }],
            "events": [{{events}}] }
            """;
    }

    /// <summary>A value that the property can read, or null for those that are left out.</summary>
    private static string? Value(Random dice, BasePropertyInfo property) =>
        property switch
        {
            BoolPropertyInfo => dice.Next(2) == 0 ? "true" : "false",
            IntPropertyInfo { min: var min, max: var max } => Usual(dice)
                ? $"{Math.Clamp(dice.Next(10), min, max)}"
                : $"{wholes[dice.Next(wholes.Length)]}",
            FloatPropertyInfo => Number(dice),
            FloatExpressionPropertyInfo => Number(dice),
            Vector2PropertyInfo or Float2PropertyInfo or FloatExpression2PropertyInfo => $"[{Number(dice)}, {Number(dice)}]",
            ColorPropertyInfo => dice.Next(2) == 0 ? "\"pal3\"" : "\"ff8000\"",
            EnumPropertyInfo choice => EnumValue(dice, choice),
            NullablePropertyInfo optional => dice.Next(4) == 0 ? "null" : Value(dice, optional.underlyingPropertyInfo),
            SoundDataPropertyInfo => $"{{ \"filename\": \"Shaker\", \"volume\": {wholes[dice.Next(wholes.Length)]} }}",
            StringPropertyInfo when property.name == "methodName" => calls[dice.Next(calls.Length)],
            StringPropertyInfo => dice.Next(3) switch
            {
                0 => "\"\"",
                1 => "\"{i0} [x] text\"",
                _ => null,
            },
            _ => null,
        };

    private static string EnumValue(Random dice, EnumPropertyInfo property)
    {
        var values = Enum.GetValues(property.enumType);
        var value = values.GetValue(dice.Next(values.Length))!;
        // An enum written by name is always one of its members. Written as a number, it is one of
        // the extreme values in a quarter of the cases, and need not be a member.
        if (!property.asInt)
            return $"\"{value}\"";
        return $"{(Usual(dice) ? Convert.ToInt32(value, CultureInfo.InvariantCulture) : wholes[dice.Next(wholes.Length)])}";
    }

    private static bool Usual(Random dice) => dice.Next(4) > 0;

    /// <summary>
    /// Usually 0 to 9.75 in quarter steps. The invariant culture matters: with a decimal comma, 2.5
    /// would become two numbers inside an array.
    /// </summary>
    private static string Number(Random dice) =>
        (Usual(dice) ? dice.Next(40) / 4.0 : fractions[dice.Next(fractions.Length)]).ToString(CultureInfo.InvariantCulture);
}
