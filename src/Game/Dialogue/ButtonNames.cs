namespace Zomvara;

/// <summary>What talks call the players' buttons, in the player's language and for the device in use.</summary>
public static class ButtonNames
{
    /// <summary>The variables in which stories find them.</summary>
    public static readonly string[] variables = ["P1ControlName", "P2ControlName", "AnyControlName"];

    public static string Of(string variable)
    {
        // On a pad, whoever plays alone can use all of its buttons.
        var isAnyButton = scnBase.isCustomButton || scnBase.isGamepad && !GC.twoPlayerMode;
        return ZVString.Get($"dialogue.{variable}" + (isAnyButton ? ".customButton" : ""));
    }
}
