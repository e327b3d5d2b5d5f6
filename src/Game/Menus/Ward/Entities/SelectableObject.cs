namespace Zomvara;

/// <summary>A door, a machine or a person to talk to.</summary>
public sealed class SelectableObject : SelectableEntity
{
    public const string TransitionKey = "transition:";

    /// <summary>Stands before the name of a knot that runs on both shifts.</summary>
    public const string InkKey = "ink:";

    /// <summary>What happens when the player chooses it: where a door leads, or the beginning of a knot's name.</summary>
    public string action = "";

    public bool isDoor => action.StartsWith(TransitionKey, StringComparison.Ordinal);

    /// <summary>The id of the entity at which a door arrives. The lift has several, and this is only the first.</summary>
    public string destination => action.Replace(TransitionKey, "");

    /// <summary>Runs the knot for the shift.</summary>
    public void ActionToPerform(Difficulty difficulty, string objectName, Action onEnd) =>
        ink.Run(scnLevelSelect.LevelSelectDialogueFile, objectName + (difficulty == Difficulty.Normal ? "_Normal" : "_Hard"), onEnd);
}
