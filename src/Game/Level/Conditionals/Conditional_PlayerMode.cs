/*
 * Compares the number of players with the wanted mode, which also picks the icon and the text.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Asks whether one or two players play.</summary>
[ConditionalInfo(isConstant: true)]
public sealed class Conditional_PlayerMode : Conditional
{
    [JsonProperty("twoPlayerMode")]
    public bool playerModeIsTwoPlayer { get; set; }

    /// <summary>
    /// The running level decides; without one, the game's global setting does, so the condition can
    /// still be answered.
    /// </summary>
    public override bool Check(LevelEvent_Base levelEvent, bool negated) =>
        (level?.TwoPlayerMode ?? GC.twoPlayerMode) == playerModeIsTwoPlayer != negated;

    public override string GetSprite() => playerModeIsTwoPlayer ? base.GetSprite() : "ConditionalIcons/PlayerMode_1p";

    public override string ToString() => ZVString.Get($"editor.Conditionals.playerMode{(playerModeIsTwoPlayer ? "Two" : "One")}");
}
