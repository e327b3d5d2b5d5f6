/*
 * Compares the level's language with a chosen one; without a level nothing matches, so only the
 * negated condition holds.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Asks for the language of the game's texts.</summary>
[ConditionalInfo(isConstant: true)]
public sealed class Conditional_Language : Conditional
{
    [JsonProperty("Language")]
    public SystemLanguage languageName { get; set; }

    public override bool Check(LevelEvent_Base levelEvent, bool negated) => (level?.Language == languageName) != negated;

    public override string ToString() => $"{ZVString.Get("editor.language")} {ZVString.Get($"enum.SystemLanguage.{languageName}")}";
}
