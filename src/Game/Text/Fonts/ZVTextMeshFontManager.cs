namespace Zomvara;

/// <summary>Gives a text in the world a font that can write Chinese, Japanese or Korean where that is the language.</summary>
public sealed class ZVTextMeshFontManager : ZVBase
{
    public bool changeFontForLanguage;

    /// <summary>0 keeps the size.</summary>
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
