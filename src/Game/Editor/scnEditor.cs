namespace Zomvara;

/// <summary>The scene of the level editor.</summary>
public class scnEditor : ZVBase
{
    public static scnEditor? instance;

    /// <summary>The preview of dialogues.</summary>
    public ZVInk? inkEditor;
}
