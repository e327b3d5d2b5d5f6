namespace Zomvara;

/// <summary>A calm piece of the Long Bed's blanket behind names, with a knitted hem at two sides.</summary>
public sealed class KnittedGround : ZVBase
{
    private const string Pictures = "Menus/credits/";
    private const float HemWidth = 8;

    private static readonly Color wool = Color.Rgb(0x180C3C);

    private Image ground = null!;
    private Image firstHem = null!;
    private Image secondHem = null!;
    private bool lies;

    /// <param name="lies">The names pass sideways, so the hems are above and below them, and not at their sides.</param>
    public static KnittedGround Make(Transform parent, bool lies)
    {
        var place = MenuStage.Picture(parent, "Ground", null, 0, 0);
        var made = place.gameObject.AddComponent<KnittedGround>();
        made.ground = place;
        made.ground.color = wool;
        made.lies = lies;
        made.firstHem = Hem("FirstHem");
        made.secondHem = Hem("SecondHem");
        return made;

        Image Hem(string name)
        {
            var hem = MenuStage.Picture(place.transform, name, Resources.LoadSprite(Pictures + (lies ? "hem_lying" : "hem") + "/0"), 0, 0);
            hem.type = ImageType.Tiled;
            return hem;
        }
    }

    /// <summary>Places the blanket in its parent, counted from the upper left corner.</summary>
    public void Spread(float x, float y, float width, float height)
    {
        ground.rectTransform.Put(TextAnchor.UpperLeft, x, -y, width, height);
        if (lies)
        {
            firstHem.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, width, HemWidth);
            secondHem.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, width, HemWidth);
        }
        else
        {
            firstHem.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, HemWidth, height);
            secondHem.rectTransform.Put(TextAnchor.UpperRight, 0, 0, HemWidth, height);
        }
    }
}
