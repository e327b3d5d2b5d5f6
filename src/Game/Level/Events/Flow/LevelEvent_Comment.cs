using Zomvara;

namespace ZVLevelEditor;

/// <summary>A note on the timeline. One that begins with "()=>" is a command.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_Comment : LevelEvent_Base
{
    [JsonProperty, InputField(lineType: LineType.MultiLineNewline, characterLimit: 0, inputFieldHeight: 70, multiline: true)]
    public string? text { get; set; } = "";

    [JsonProperty]
    public ColorOrPalette color { get; set; } = ZVConstants.data.colorPalette[10];

    [JsonProperty, Checkbox]
    public bool show { get; set; }

    public override void Encode(LevelText text)
    {
        usesY = tab != Tab.Sprites;
        base.Encode(text);
    }
}
