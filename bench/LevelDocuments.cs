/*
 * Compares the level reader and writer with JsonDocument and Utf8JsonWriter on the same text, and
 * a snapshot after one change with a full encoding. Run makes the level with MakeLevel, encodes it
 * once and uses that text for both readers. For the writers, Flatten first turns the parsed text
 * into a list of steps, which WriteAsUtf8 then replays. MakeLevel also supplies the levels for the
 * benchmarks of damaged levels and of the library.
 */
using System.Text.Json;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>
/// Measures the reading, writing and snapshots of levels with 20,000 events, against .NET's own reader and writer of the same text.
/// </summary>
public static class LevelDocuments
{
    private const int Events = 20_000;

    public static void Run()
    {
        Log.ToConsole = false; // the game's texts are not loaded here, which would cause warnings
        var level = MakeLevel();
        var text = level.Encode();

        // Without this option JsonDocument.Parse throws at a comma before a closing bracket.
        var options = new JsonDocumentOptions { AllowTrailingCommas = true };
        Figure.AtMost(
            "Level read, against JsonDocument.Parse",
            Measure.Ratio(() => ZVLevelData.Read(text), () => JsonDocument.Parse(text, options).Dispose(), 60),
            3,
            "x"
        );

        // The elements that Flatten walks read from this document, so it must not be disposed
        // before the steps are listed.
        using var document = JsonDocument.Parse(text, options);
        var steps = new List<Step>();
        Flatten(document.RootElement, steps);
        Figure.AtMost("Level written, against Utf8JsonWriter", Measure.Ratio(() => level.Encode(), () => WriteAsUtf8(steps)), 3, "x");

        var snapshots = new LevelSnapshots(level);
        // Taken once outside the measurement, so that the first snapshot of the whole level does
        // not count as the cost of one change.
        snapshots.Take();
        var changed = level.levelEvents[Events / 2];
        Figure.AtMost(
            "Level encoded again after one change",
            Measure.Ratio(
                () =>
                {
                    // The event is only reported as changed; none of its properties are set here.
                    // Each measured call must report it again, or the next Take would have no new
                    // change to encode.
                    LevelSnapshots.Changed(changed);
                    snapshots.Take();
                },
                () => level.Encode()
            ),
            0.1,
            "x"
        );
        Log.ToConsole = true;
    }

    /// <summary>Makes a level with random events of all types, with tags, conditions and numbers as in real levels.</summary>
    public static ZVLevelData MakeLevel(int events = Events)
    {
        // The seed is fixed and the event types are sorted below, so the same number of events
        // gives the same level each time. An added or reordered call of random changes all values
        // drawn after it.
        var random = new Random(67);
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        level.settings.songLabelHue = 0.5f;
        // Rows and sprites come before the events, because the events pick a row below rows.Count
        // and a target from sprite0 to sprite29. The remainder spreads the rows over the player
        // values 0, 1 and 2.
        for (var i = 0; i < 16; i++)
            level.rows.Add(new LevelEvent_MakeRow { player = (ZVPlayer)(i % 3) });
        for (var i = 0; i < 30; i++)
            level.sprites.Add(new LevelEvent_MakeSprite { spriteId = $"sprite{i}" });
        // Its id is the 1 that some events below add to their conditionals, so that those refer to
        // a condition that exists.
        level.conditionals.Add(
            new Conditional_Custom
            {
                id = 1,
                tag = "late",
                description = "late",
                customExpression = "i0 > 3",
            }
        );
        var types = LevelEventInfo.All.Values.Where(info => info.attribute.usesType).OrderBy(info => info.eventTypeEnum).ToArray();
        for (var i = 0; i < events; i++)
        {
            var levelEvent = types[random.Next(types.Length)].NewEvent();
            levelEvent.OnCreate();
            // Forty events share a bar: event 85 lands in bar 1 + 85 / 40 = 3. Beats run from 1 to
            // 8.75 in quarters, and events within a bar are not sorted by beat.
            levelEvent.barAndBeat = new BarAndBeat(1 + i / 40, 1 + random.Next(32) / 4f);
            levelEvent.y = random.Next(4);
            if (levelEvent.info.usesRow)
                levelEvent.row = random.Next(level.rows.Count);
            if (levelEvent.info.attribute.usesTargetId)
                levelEvent.target = $"sprite{random.Next(30)}";
            if (random.Next(10) == 0)
                levelEvent.tag = "chorus";
            if (random.Next(20) == 0)
                levelEvent.conditionals.Add(1);
            // Fills the writable properties of exactly the type float, except duration, with 0 to
            // 12.375 in steps of an eighth. Nullable floats and other types keep the values they
            // had after NewEvent and OnCreate.
            foreach (var property in levelEvent.info.propertiesInfo)
                if (
                    property.propertyInfo.PropertyType == typeof(float)
                    && property.propertyInfo.CanWrite
                    && property.propertyInfo.Name != "duration"
                )
                    property.propertyInfo.SetValue(levelEvent, random.Next(100) / 8f);
            level.levelEvents.Add(levelEvent);
        }
        return level;
    }

    /// <summary>A call of the writer. They are listed before, so that only the writing is measured.</summary>
    private readonly record struct Step(JsonTokenType Kind, string? Text = null, float Number = 0);

    /// <summary>
    /// Lists the element depth first, in the order of the text: {"a": [1]} becomes StartObject,
    /// PropertyName a, StartArray, Number 1, EndArray, EndObject. Each start gets its matching end,
    /// which WriteAsUtf8 relies on.
    /// </summary>
    private static void Flatten(JsonElement element, List<Step> steps)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                steps.Add(new Step(JsonTokenType.StartObject));
                foreach (var member in element.EnumerateObject())
                {
                    steps.Add(new Step(JsonTokenType.PropertyName, member.Name));
                    Flatten(member.Value, steps);
                }
                steps.Add(new Step(JsonTokenType.EndObject));
                break;
            case JsonValueKind.Array:
                steps.Add(new Step(JsonTokenType.StartArray));
                foreach (var item in element.EnumerateArray())
                    Flatten(item, steps);
                steps.Add(new Step(JsonTokenType.EndArray));
                break;
            case JsonValueKind.Number:
                // Read as a float, so that WriteAsUtf8 formats single-precision numbers.
                steps.Add(new Step(JsonTokenType.Number, Number: element.GetSingle()));
                break;
            case JsonValueKind.String:
                steps.Add(new Step(JsonTokenType.String, element.GetString()));
                break;
            default:
                steps.Add(new Step(element.ValueKind == JsonValueKind.True ? JsonTokenType.True : JsonTokenType.False));
                break;
        }
    }

    private static void WriteAsUtf8(List<Step> steps)
    {
        // Starts at 4,194,304 bytes and grows if the text is longer. The buffer is made anew in
        // each call, so its allocation is part of the measured time.
        var buffer = new System.Buffers.ArrayBufferWriter<byte>(1 << 22);
        // With validation skipped, the writer does not check that starts and ends match; the order
        // of the steps has to be right.
        using var writer = new Utf8JsonWriter(buffer, new JsonWriterOptions { SkipValidation = true });
        foreach (var step in steps)
        {
            switch (step.Kind)
            {
                case JsonTokenType.StartObject:
                    writer.WriteStartObject();
                    break;
                case JsonTokenType.EndObject:
                    writer.WriteEndObject();
                    break;
                case JsonTokenType.StartArray:
                    writer.WriteStartArray();
                    break;
                case JsonTokenType.EndArray:
                    writer.WriteEndArray();
                    break;
                case JsonTokenType.PropertyName:
                    writer.WritePropertyName(step.Text!);
                    break;
                case JsonTokenType.String:
                    writer.WriteStringValue(step.Text);
                    break;
                case JsonTokenType.Number:
                    writer.WriteNumberValue(step.Number);
                    break;
                default:
                    writer.WriteBooleanValue(step.Kind == JsonTokenType.True);
                    break;
            }
        }
    }
}
