/*
 * Shows a text on the status sign for a time given in beats or seconds. OnCreate fills a new event
 * with an example text, while Decode adapts events read from a file. Run turns the text into its
 * final form and leaves the display to a callback on the beat.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows a text on the status sign.</summary>
[LevelEventInfo(categories: [EventCategory.Text])]
public sealed class LevelEvent_ShowStatusSign : LevelEvent_Base, IDurationHaver
{
    private const string KeyBegins = "[[";
    private const string KeyEnds = "]]";

    [JsonProperty, InputField(lineType: LineType.MultiLineNewline, characterLimit: 0, inputFieldHeight: 42, multiline: true)]
    public string? text { get; set; } = "";

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; } = 4;

    /// <summary>Whether the duration is in beats instead of seconds.</summary>
    [JsonProperty, ToggleGroup]
    public bool useBeats { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(EnableNarrateIf)), ToggleGroup]
    public bool narrate { get; set; } = true;

    /// <summary>The player uses narration, which exists only on desktops.</summary>
    public bool EnableNarrateIf() => OperatingSystem.IsWindows() || OperatingSystem.IsMacOS() || OperatingSystem.IsLinux();

    public override string? GetTooltipText() => text;

    public override void OnCreate()
    {
        base.OnCreate();
        text = ZVString.Get("editor.ShowStatusSign.example");
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // This comes after base.Decode, so that false replaces the default true in files up to
        // version 50.
        if (fields.Version <= 50)
            narrate = false;
    }

    public override void Run()
    {
        if (conductor.isScrubbing)
            return;
        // With "Hi |[[a]]", the pieces "Hi " and "[[a]]" are translated separately and joined
        // without the bar.
        var shown = string.Concat((text ?? "").Split('|').Select(Translated));
        // An event at beat 1 passes 0 here; seconds are used as they are.
        var seconds = useBeats ? conductor.DurationBeatsToTime(beat - 1, duration) : duration;
        // The level's values are filled in only when the beat comes, so they are those of that
        // moment.
        RunOnBeat(() =>
            game.statusText.SetStatusText(game.currentLevel.WithValues(shown), null, seconds, narrate || Narration.SpeaksAllOfLevel)
        );
    }

    /// <summary>The text of a key in double square brackets; any other text stays.</summary>
    internal static string Translated(string piece) =>
        piece.StartsWith(KeyBegins, StringComparison.Ordinal)
        && piece.EndsWith(KeyEnds, StringComparison.Ordinal)
        && piece.Length >= KeyBegins.Length + KeyEnds.Length
            ? ZVString.Get(piece[KeyBegins.Length..^KeyEnds.Length])
            : piece;
}
