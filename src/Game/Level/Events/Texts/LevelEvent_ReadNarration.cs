/*
 * Speaks the event's text on its beat, unless the level is being scrubbed or the category is
 * switched off. Run translates the text piece by piece, removes colour tags and fills in the
 * level's values, then hands the finished string to RunOnBeat.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Says a text to players who use narration.</summary>
[LevelEventInfo(categories: [EventCategory.Sounds])]
public sealed class LevelEvent_ReadNarration : LevelEvent_Base
{
    private const string ExampleKey = "editor.ReadNarration.exampleText";

    [JsonProperty, InputField(lineType: LineType.MultiLineNewline, characterLimit: 0, inputFieldHeight: 56, multiline: true)]
    public string? text { get; set; } = "";

    [
        JsonProperty,
        Dropdown([
            nameof(NarrationCategory.Notification),
            nameof(NarrationCategory.Description),
            nameof(NarrationCategory.Subtitles),
            nameof(NarrationCategory.Instruction),
        ])
    ]
    public NarrationCategory category { get; set; } = NarrationCategory.Description;

    public override string? GetTooltipText() => text;

    public override void OnCreate()
    {
        base.OnCreate();
        text = ZVString.Get(ExampleKey);
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // Only an absent field gets the example. A text that was saved empty stays empty.
        if (!fields.Has(nameof(text)))
            text = ZVString.Get(ExampleKey);
    }

    public override void Run()
    {
        if (conductor.isScrubbing || !Narration.CheckCategoryEnabled(category))
            return;
        // Bars separate pieces that are translated one by one: "One | Two" is looked up as "One"
        // and "Two", then joined with a space.
        var spoken = string.Join(' ', (text ?? "").Split('|').Select(static piece => LevelEvent_ShowStatusSign.Translated(piece.Trim())));
        spoken = game.currentLevel.WithValues(spoken.RemoveRichTextColorTags());
        RunOnBeat(() => Narration.Say(spoken, category));
    }
}
