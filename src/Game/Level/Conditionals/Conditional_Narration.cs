/*
 * Compares the level's narration setting with a wanted value; a missing level counts as narration
 * off, so a condition that wants it off then holds.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Asks whether the game speaks to the player.</summary>
[ConditionalInfo(isConstant: false)]
public sealed class Conditional_Narration : Conditional
{
    [JsonProperty("narration")]
    public bool narrationEnabled { get; set; }

    public override bool Check(LevelEvent_Base levelEvent, bool negated) =>
        (level?.NarrationEnabled ?? false) == narrationEnabled != negated;

    public override string ToString() => ZVString.Get("editor.Conditionals.narrationEnabled");
}
