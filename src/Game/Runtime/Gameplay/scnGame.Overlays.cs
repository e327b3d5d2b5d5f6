using System.Numerics;

namespace Zomvara;

// What levels show over the rooms and over everything else: words, a picture seen through letters, a coloured veil, a loading sign.
public partial class scnGame
{
    private const int MaskOrder = -20;
    private const int WordsOrder = -5;
    private const int FrontOrder = 70;

    /// <summary>A word over the picture that a level shows for some beats.</summary>
    public Text flashTextUI = null!;

    /// <summary>The black cover with the letters through which a picture is seen.</summary>
    public GameObject maskFlash = null!;
    public Text textMask = null!;

    /// <summary>What is seen through the letters.</summary>
    public RawImage textMaskTexture = null!;

    /// <summary>A veil over everything, hidden at first.</summary>
    public Image frontOfAllOverlay = null!;

    /// <summary>A sign that something is loading.</summary>
    public Image activityIndicator = null!;

    /// <summary>The sign turns with this.</summary>
    public RectTransform activityIndicatorPivot = null!;

    internal void AddOverlays(Camera interfaceCamera)
    {
        var masks = GameplayScene.MakeCanvas("TextMask", interfaceCamera, ZVLayer.UI, transform, MaskOrder);
        var cover = Image.Make(masks.transform, "MaskFlash");
        cover.color = Color.black;
        cover.rectTransform.Fill();
        maskFlash = cover.gameObject;
        textMask = Text.Make(cover.transform, "TextMask", "", TextAnchor.MiddleCenter, Color.white);
        textMask.rectTransform.Fill();
        textMask.isMask = true;
        textMaskTexture = RawImage.Make(textMask.transform, "Picture");
        textMaskTexture.rectTransform.Fill();
        maskFlash.SetActive(false);

        var words = GameplayScene.MakeCanvas("FlashText", interfaceCamera, ZVLayer.UI, transform, WordsOrder);
        flashTextUI = Text.Make(words.transform, "FlashTextUI", "", TextAnchor.MiddleCenter, Color.white);
        flashTextUI.rectTransform.Fill();
        flashTextUI.gameObject.AddComponent<FourSidedOutline>().effectDistance = new Vector2(1, 1);
        flashTextUI.gameObject.SetActive(false);

        var front = GameplayScene.MakeCanvas("FrontOfAll", interfaceCamera, ZVLayer.UI, transform, FrontOrder);
        frontOfAllOverlay = Image.Make(front.transform, "FrontOfAllOverlay");
        frontOfAllOverlay.rectTransform.Fill();
        frontOfAllOverlay.catchesPointer = false;
        frontOfAllOverlay.gameObject.SetActive(false);
        activityIndicatorPivot = RectTransform.Make("ActivityIndicatorPivot", front.transform);
        activityIndicatorPivot.Put(TextAnchor.MiddleCenter, 0, 0, 0, 0);
        activityIndicator = Image.Make(activityIndicatorPivot, "ActivityIndicator", Resources.LoadSprite("Menus/desktop/wool/0"));
        activityIndicator.gameObject.SetActive(false);
    }
}
