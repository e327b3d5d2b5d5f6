using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows or hides a row or parts of it.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed partial class LevelEvent_HideRow : LevelEvent_Base
{
    [JsonProperty]
    public RowVisibilityMode show { get; set; } = RowVisibilityMode.Hidden;

    [JsonProperty, ToggleGroup]
    public TransitionType transition { get; set; }

    protected override void Decode(EventFields fields)
    {
        // Until version 16 this was yes or no.
        var old = ZVLevelData.currentVersion <= 16 && fields[nameof(show)].IsBool ? fields.Take(nameof(show)) : default;
        base.Decode(fields);
        if (old.Exists)
            show = old.IsTrue ? RowVisibilityMode.Visible : RowVisibilityMode.Hidden;
    }
}
