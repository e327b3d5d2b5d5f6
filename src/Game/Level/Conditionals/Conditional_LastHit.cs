/*
 * Judges only the newest hit of the chosen row, or of all rows together, against a wanted result
 * or against the whole group of early and late ones.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Asks how the last press on a row went.</summary>
[ConditionalInfo(isConstant: false)]
public sealed class Conditional_LastHit : Conditional
{
    public const int AnyRow = -1;

    [JsonProperty, Row(includeAll: true)]
    public int row { get; set; }

    [JsonProperty("result")]
    public OffsetType resultType { get; set; } = OffsetType.Perfect;

    public override bool Check(LevelEvent_Base levelEvent, bool negated)
    {
        var hits = level?.HitsOfRow(row) ?? [];
        // Before the first hit, neither the condition nor its negation holds.
        if (hits.Count == 0)
            return false;
        var last = hits[^1];
        // Negation isn't a plain reversal: a last hit of Null doesn't satisfy it, here or in the
        // group below.
        if (resultType != OffsetType.AnyEarlyOrLate)
            return negated ? last != OffsetType.Null && last != resultType : last == resultType;
        return negated
            ? last is OffsetType.Perfect or OffsetType.Missed
            : last is OffsetType.SlightlyEarly or OffsetType.SlightlyLate or OffsetType.VeryEarly or OffsetType.VeryLate;
    }

    public override string ToString() =>
        $"{ZVString.Get("editor.Conditionals.lastHitDescription")} {ZVString.Get($"enum.OffsetType.{resultType}")}";
}
