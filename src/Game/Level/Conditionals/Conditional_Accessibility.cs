/*
 * Turns one of two accessibility settings of the running level into a condition, with an icon and
 * a name chosen by the same effect type.
 */
using Zomvara;

namespace ZVLevelEditor;

public enum ConditionalEffectType
{
    Flashy,
    Narration,
}

/// <summary>Asks whether the player has chosen reduced flashing, or narration.</summary>
[ConditionalInfo(isConstant: true)]
public sealed class Conditional_Accessibility : Conditional
{
    [JsonProperty]
    public ConditionalEffectType effectType { get; set; }

    /// <summary>
    /// Flashy holds while reduced flashing is off, so it is the setting turned round. Without a
    /// level, Flashy counts as true and Narration as false, and only then is the negation applied.
    /// </summary>
    public override bool Check(LevelEvent_Base levelEvent, bool negated) =>
        effectType switch
        {
            ConditionalEffectType.Flashy => !(level?.ReducedFlash ?? false),
            ConditionalEffectType.Narration => level?.NarrationEnabled ?? false,
            _ => false,
        } != negated;

    public override string GetSprite() =>
        effectType switch
        {
            ConditionalEffectType.Flashy => "ConditionalIcons/Accessibility_Flashy",
            ConditionalEffectType.Narration => "ConditionalIcons/Narration",
            _ => base.GetSprite(),
        };

    public override string ToString() => ZVString.Get($"enum.ConditionalEffectType.{effectType}");
}
