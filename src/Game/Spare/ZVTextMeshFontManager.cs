namespace Zomvara;

/// <summary>Gives a text in the world a font with Chinese, Japanese or Korean characters if the language needs it.</summary>
public sealed class ZVTextMeshFontManager : ZVBase
{
    public bool changeFontForLanguage;

    /// <summary>The character size for these languages. 0 keeps the size.</summary>
    public float sizeIfCJK;
    public bool enlargeForMobile;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!changeFontForLanguage || !ZVString.isCJK || GetComponent<TextMesh>() is not { } mesh)
            return;
        mesh.font = ZVString.currentLanguageFont;
        if (sizeIfCJK != 0)
            mesh.characterSize = sizeIfCJK;
    }
}
