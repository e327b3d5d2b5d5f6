using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows an expression on a row's character, or replaces one of its standard expressions.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed partial class LevelEvent_PlayExpression : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(returnsExpression: true, includesNone: true)]
    public string? expression { get; set; } = GC.NeutralExpression;

    [JsonProperty, Checkbox]
    public bool replace { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableTargetIf))]
    public new OverrideExpression target { get; set; }

    public bool EnableTargetIf() => replace;
}
