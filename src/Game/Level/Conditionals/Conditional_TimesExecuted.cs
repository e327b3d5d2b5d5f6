/*
 * Compares the event's own run count with a limit and needs no level for it.
 */
using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Lets an event run only so many times.</summary>
[ConditionalInfo(isConstant: false)]
public sealed class Conditional_TimesExecuted : Conditional
{
    [JsonProperty]
    public int maxTimes { get; set; }

    /// <summary>
    /// The comparison comes before the negation: with a limit of 1 this holds at 0 runs and fails
    /// from 1 on.
    /// </summary>
    public override bool Check(LevelEvent_Base levelEvent, bool negated) => levelEvent.timesRun < maxTimes != negated;

    public override string GetSprite() => maxTimes == 1 ? "ConditionalIcons/TimesExecuted_Once" : base.GetSprite();

    public override string ToString() =>
        ZVString.Get("editor.Conditionals.timesExecutedDescription").Replace("[maxTimes]", maxTimes.ToString(CultureInfo.InvariantCulture));
}
