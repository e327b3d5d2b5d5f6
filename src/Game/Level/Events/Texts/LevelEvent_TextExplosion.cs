/*
 * Sends clusters of a word through the chosen rooms on the event's beat. A new event takes its
 * word from the editor's strings in OnCreate if there is one. Run reads text, colour and the other
 * properties only inside the callback, so they are taken when the beat comes.
 */
using Zomvara;

namespace ZVLevelEditor;

public enum TextExplosionMode
{
    OneColor,
    Random,
}

public enum TextExplosionDirection
{
    Left,
    Right,
}

/// <summary>Lets many copies of a word fly through rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRooms, categories: [EventCategory.Text])]
public sealed class LevelEvent_TextExplosion : LevelEvent_Base
{
    private const string ExampleKey = "editor.TextExplosion.exampleText";

    [JsonProperty, InputField(characterLimit: 100, multiline: true)]
    public string? text { get; set; } = "Example";

    [JsonProperty]
    public ColorOrPalette color { get; set; } = Color.black;

    [JsonProperty, ToggleGroup(icons: true)]
    public TextExplosionMode mode { get; set; }

    [JsonProperty, ToggleGroup(icons: true)]
    public TextExplosionDirection direction { get; set; }

    /// <summary>
    /// In percent: Run divides by 100, so the range 1 to 1000 becomes 0.01 to 10.
    /// </summary>
    [JsonProperty, FloatInfo(1, 1000), InputField("%")]
    public float speed { get; set; } = 100;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public override string? GetTooltipText() => text;

    public override void OnCreate()
    {
        base.OnCreate();
        // The var pattern matches anything, so only exists decides; without a string for the key,
        // "Example" stays.
        if (ZVString.GetWithCheck(ExampleKey, out var exists) is var example && exists)
            text = example;
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // After a jump, the words of all events before it would fly at once.
            if (conductor.isScrubbing)
                return;
            // Samurai mode replaces the word, even an empty one.
            var shown = ZVString.samuraiMode ? ZVString.SamuraiModeText : text ?? "";
            foreach (var room in rooms)
                scrVfxControl.RunScrollyTextCluster(
                    shown,
                    speed / 100,
                    ease,
                    mode == TextExplosionMode.Random,
                    color.ToColor().WithAlpha(1),
                    room,
                    direction == TextExplosionDirection.Right
                );
        });
}
