/*
 * Holds the settings of a row's movement and the conditions under which each can be edited. Most
 * depend on Moves, which is false only for a whole row with customPosition off. Ease and
 * deceleration exclude each other, depending on whether accelerationDuration is null.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, turns and scales a row, its character or its heart.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed partial class LevelEvent_MoveRow : LevelEvent_Base, IDurationHaver
{
    /// <summary>
    /// Hides the text field target of the base class, which code that holds the event as
    /// LevelEvent_Base still gets.
    /// </summary>
    [JsonProperty, ToggleGroup]
    public new MoveRowTarget target { get; set; }

    /// <summary>Off hands the row back to the layout of its room.</summary>
    [JsonProperty(enableIfMethod: nameof(IsWholeRow)), Checkbox]
    public bool customPosition { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(Moves)), ExpPositionPicker(percent: false)]
    public FloatExpression2? rowPosition { get; set; } = new(50, 50);

    [JsonProperty(enableIfMethod: nameof(Moves)), ExpPositionPicker, Off]
    public FloatExpression2? scale { get; set; } = new(1, 1);

    [JsonProperty(enableIfMethod: nameof(Moves)), InputField("º"), Off]
    public FloatExpression? angle { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnablePivotIf)), InputField("%"), Off]
    public float? pivot { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(Moves)), InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableEaseIf))]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>
    /// Null turns acceleration off and enables ease. A value of 0 still counts as set, so it
    /// disables ease and enables decelerationDuration.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(Moves)), FloatInfo(0), InputField("beats"), Off]
    public float? accelerationDuration { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableDecelerationIf)), FloatInfo(0), InputField("beats"), Off]
    public float? decelerationDuration { get; set; } = 0;

    public bool IsWholeRow() => target == MoveRowTarget.WholeRow;

    public bool Moves() => !IsWholeRow() || customPosition;

    public bool EnablePivotIf() => IsWholeRow() && customPosition;

    public bool EnableEaseIf() => Moves() && accelerationDuration is null;

    public bool EnableDecelerationIf() => Moves() && accelerationDuration is not null;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // Has to follow base.Decode, so that nothing read from the fields replaces it. Version 24
        // always gets true, while version 25 keeps what was decoded.
        if (ZVLevelData.currentVersion <= 24)
            customPosition = true;
    }
}
