namespace Zomvara;

/// <summary>The scene of the level editor.</summary>
public class scnEditor : ZVBase
{
    public static scnEditor? instance;

    /// <summary>The document as text.</summary>
    public string zvlevelText = "";
    public bool userIsEditingAnInputField;
    public bool playAsSoonItReloads;
    public bool xmasSeason;

    /// <summary>The bar from which the level is played.</summary>
    public int startBar = 1;

    /// <summary>The preview of dialogues.</summary>
    public ZVInk? inkEditor;

    public virtual void OnBeat() { }

    public virtual void ShowLevelLoadingError(LevelErrorName error) { }
}
