namespace Zomvara;

/// <summary>Gives the text on its object the language's font when the object starts.</summary>
public sealed class ZVUITextFontManager : ZVBase
{
    public bool inactive;
    public bool changeFontForLanguage;
    public bool isStatusText;
    public bool isLevelEditor;

    protected override void OnStart()
    {
        base.OnStart();
        if (!inactive && GetComponent<Text>() is { } text)
            ZVStringToUIText.Apply(text, changeFontForLanguage, isStatusText, 0);
    }
}
