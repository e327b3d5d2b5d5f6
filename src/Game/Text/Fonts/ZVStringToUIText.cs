/*
 * Writes a translated text into the text component on its object and switches that component to
 * the current language's font. On creation, if enabled, RefreshText looks up the key, picks the
 * first matching kind of component and hands it to the Apply overload for that kind. The static
 * overloads also serve texts without this component. For Text and TextMesh they change sizes
 * relative to the present value, so repeating a call changes the size again.
 */
namespace Zomvara;

/// <summary>Fills the text on its object from a key and gives it the language's font.</summary>
public sealed class ZVStringToUIText : ZVBase
{
    public const float UITextSizeMultiplier = 4;
    public const float TextMeshSizeMultiplier = 5;
    public const float OutlineFactorPixel = 8;
    public const float OutlineFactorVector = 12;
    private const int TextMeshFontSize = 40;
    private const string StatusTextColor = "cececeff";

    public string key = "";
    public float cjkScale;
    public bool changeFontForLanguage = true;
    public bool isStatusText;
    public bool isLevelEditor;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (enabled)
            RefreshText();
    }

    public void RefreshText()
    {
        // Without a key, the component keeps its own text and only the font is applied.
        var words = key.Length > 0 ? ZVString.Get(key) : null;
        // A RichText also counts as a Text, but needs a font asset, so it is left to its own
        // branch below.
        if (GetComponent<Text>() is { } text and not RichText)
        {
            text.text = words ?? text.text;
            Apply(text, changeFontForLanguage, isStatusText, cjkScale);
        }
        else if (GetComponent<TextMesh>() is { } mesh)
        {
            mesh.text = words ?? mesh.text;
            Apply(mesh, changeFontForLanguage, cjkScale);
        }
        else if (GetComponent<RichText>() is { } rich)
        {
            rich.text = words ?? rich.text;
            Apply(rich, changeFontForLanguage, cjkScale);
        }
        else
        {
            Log.Error($"didn't found any uitext or textmesh to set ZVString with key: {key}, on the object {name}");
        }
    }

    /// <summary>Gives a text the language's font. Call it only once for each text, because every call enlarges it.</summary>
    public static void Apply(Text text, bool changeFontForLanguage, bool isStatusText, float cjkScale)
    {
        if (!changeFontForLanguage)
            return;
        // The size stays as it is here, because the enlargement below is meant for the language
        // font only.
        if (KeepsPixelFont)
        {
            text.font = ZVConstants.data.latinFontPack.font;
            text.bestFit = false;
            return;
        }
        text.font = ZVString.currentLanguageFont;
        text.lineSpacing = 1;
        // A size of 20 with a cjkScale of 1.5 becomes 26, and a scale of 0 keeps 20. Halves go to
        // the even number: 22.5 becomes 22.
        text.fontSize = (int)MathF.Round(text.fontSize + UITextSizeMultiplier * cjkScale, MidpointRounding.ToEven);
        if (text.GetComponent<EightSidedOutline>() is not { } outline)
            return;
        // Uses the size just set, so this must follow the enlargement: 24 gives a distance of 2.
        outline.effectDistance = text.fontSize / OutlineFactorVector;
        if (!isStatusText)
            return;
        outline.enabled = true;
        text.color = RXUtils.HexToColor(StatusTextColor);
    }

    public static void Apply(TextMesh textMesh, bool changeFontForLanguage, float cjkScale)
    {
        if (!changeFontForLanguage || KeepsPixelFont)
            return;
        textMesh.font = ZVString.currentLanguageFont;
        textMesh.lineSpacing = 1;
        textMesh.fontSize = TextMeshFontSize;
        // Divides the present value, so a second call would take 1 to 0.2 and then to 0.04.
        textMesh.characterSize /= TextMeshSizeMultiplier;
    }

    public static void Apply(RichText richText, bool changeFontForLanguage, float cjkScale)
    {
        if (changeFontForLanguage)
            richText.font = ZVString.currentLanguageFontAsset;
    }

    /// <summary>
    /// Chinese, Japanese and Korean always leave the pixel font; other languages do so only when
    /// the player's setting asks for it.
    /// </summary>
    private static bool KeepsPixelFont => !ZVString.isCJK && !Persistence.GetReducePixelFontUsage();
}
