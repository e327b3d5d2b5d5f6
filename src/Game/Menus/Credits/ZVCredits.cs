using System.Numerics;

namespace Zomvara;

/// <summary>
/// The credits at the end of a story level: the game's name, everybody who took part, and then the visitors in lines that pass sideways.
/// The level moves the whole thing.
/// </summary>
public sealed class ZVCredits : ZVBase
{
    private const float GapAfterVisitors = 40;
    private const float TextWidth = 220;
    private const float StripHeight = 150;

    /// <summary>So close, five lines of visitors fit on each side of the player's bed.</summary>
    private const float VisitorsLineSpacing = 0.5f;
    private const float LiftOfUpperVisitors = 12;
    private const float DropOfLowerVisitors = 14;
    private const float MarginBesideNames = 20;
    private const float MarginAboveNames = 6;

    /// <summary>Between them lies the player's bed.</summary>
    private const float EndOfUpperVisitors = 84;
    private const float StartOfLowerVisitors = 119;

    /// <summary>Beds that ride with the names lie before them.</summary>
    private const int Order = -10;

    /// <summary>Where the whole thing goes for the visitors.</summary>
    private static readonly Vector2 placeForVisitors = new(3000, 500);

    public Logo logo = null!;
    public Credits credits = null!;
    public GameObject main = null!;
    public GameObject preorders = null!;

    /// <summary>The visitors, and those whose names are written in Chinese, Japanese or Korean.</summary>
    public HorizontalCredits hCred = null!;
    public HorizontalCredits hCredCJK = null!;

    private KnittedGround ground = null!;
    private KnittedGround groundOfUpperVisitors = null!;
    private KnittedGround groundOfLowerVisitors = null!;

    internal static void Register() => Templates.Register(LevelBase.LevelAssetName<ZVCredits>(), Build);

    /// <summary>Lays the blanket under the names. The ward runs past beside it.</summary>
    public void SpreadGround()
    {
        var width = MathF.Round(credits.text.preferredWidth) + 2 * MarginBesideNames;
        ground.Spread(
            MathF.Round((MenuStage.Width - width) / 2),
            MenuStage.Height - MarginAboveNames,
            width,
            credits.text.preferredHeight + MenuStage.Height
        );
    }

    /// <summary>Writes the names of the visitors, which takes longer than a frame. Returns how far the first of them reach.</summary>
    public float WriteVisitors()
    {
        hCredCJK.Populate();
        return hCred.Populate();
    }

    /// <summary>Hides the credits and shows the visitors.</summary>
    public void SwitchToPreorders()
    {
        transform.localPosition = transform.localPosition with { X = placeForVisitors.X, Y = placeForVisitors.Y };
        main.SetActive(false);
        preorders.SetActive(true);
        var width = WriteVisitors();
        ((RectTransform)hCredCJK.transform).anchoredX = width + MenuStage.Width + GapAfterVisitors;
        width += 2 * MarginBesideNames;
        groundOfUpperVisitors.Spread(-MarginBesideNames, 0, width, EndOfUpperVisitors);
        groundOfLowerVisitors.Spread(-MarginBesideNames, StartOfLowerVisitors, width, MenuStage.Height - StartOfLowerVisitors);
    }

    private static void Build(GameObject root)
    {
        var prop = root.AddComponent<ZVCredits>();
        var canvas = Canvas.Make("Canvas", root.transform, Order);
        canvas.mode = CanvasMode.World;
        canvas.rectTransform.SetSize(MenuStage.Width, MenuStage.Height);
        // The prop stands at the lower left corner of the picture.
        canvas.rectTransform.localPosition = new Vector3(MenuStage.Width / 2, MenuStage.Height / 2, 0);
        var main = MenuStage.Page(canvas.transform, "Main");
        prop.main = main.gameObject;
        prop.logo = Logo.Make(main);
        prop.ground = KnittedGround.Make(main, lies: false);
        prop.credits = Credits.Make(main, TextWidth);
        prop.credits.rect.anchoredY = -MenuStage.Height;
        var visitors = MenuStage.Page(canvas.transform, "Preorders");
        prop.preorders = visitors.gameObject;
        // They come in from the right.
        visitors.anchoredX = MenuStage.Width;
        visitors.anchoredY = -placeForVisitors.Y;
        prop.groundOfUpperVisitors = KnittedGround.Make(visitors, lies: true);
        prop.groundOfLowerVisitors = KnittedGround.Make(visitors, lies: true);
        prop.hCred = MakeStrips("Visitors", "visitors");
        prop.hCredCJK = MakeStrips("VisitorsCJK", "visitorsCJK");
        prop.preorders.SetActive(false);

        HorizontalCredits MakeStrips(string name, string asset)
        {
            var place = RectTransform.Make(name, visitors).Put(TextAnchor.MiddleLeft, 0, 0, 1, MenuStage.Height);
            var strips = place.gameObject.AddComponent<HorizontalCredits>();
            strips.asset = asset;
            strips.topText = Strip("Top", TextAnchor.LowerLeft, StripHeight / 2 + LiftOfUpperVisitors);
            strips.bottomText = Strip("Bottom", TextAnchor.UpperLeft, -StripHeight / 2 - DropOfLowerVisitors);
            return strips;

            Text Strip(string part, TextAnchor anchor, float y)
            {
                var text = Text.Make(place, part, "", anchor, Theme.Paper);
                text.rectTransform.Put(TextAnchor.MiddleLeft, 0, y, 1, StripHeight);
                text.wrap = false;
                text.lineSpacing = VisitorsLineSpacing;
                return text;
            }
        }
    }
}
