using System.Numerics;

namespace Zomvara;

/// <summary>A rope that is held up in rays of light, like a prize.</summary>
public sealed class BungeeRope : ZVBase
{
    private const string TemplateName = "PublicPrefabs/BungeeRope/BungeeRope";
    private const float Bob = 2;
    private const float BobSeconds = 1;
    private const int Order = 40;
    private const float LightsSize = 190;
    private const int Rays = 5;

    private static readonly Color raysColor = Color.Rgb(0xff7d26);

    public SubdivisionSpotlightController lightsController = null!;
    public GameObject rope = null!;

    internal static void Register() =>
        Templates.Register(
            TemplateName,
            static root =>
                root.AddComponent<BungeeRope>(static made =>
                {
                    made.lightsController = RowTemplate.BuildSpotlights(made.transform);
                    made.lightsController.quad.size = new Vector2(LightsSize, LightsSize);
                    made.rope = new GameObject("Rope", made.transform);
                    var drawn = made.rope.AddComponent<SheetSprite>();
                    drawn.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "BungeeRope");
                    // Rows lie in front of both.
                    drawn.sortingLayer = made.lightsController.quad.sortingLayer = SortingLayer.Background;
                    drawn.sortingOrder = Order;
                    made.lightsController.quad.sortingOrder = Order - 1;
                })
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        rope.transform.y = -Bob;
        rope.transform.TweenLocalY(
            Bob,
            BobSeconds,
            new()
            {
                ease = Ease.InOutSine,
                loops = -1,
                loop = LoopKind.Yoyo,
            }
        );
        lightsController.Init();
        lightsController.raysAlpha = 0;
        lightsController.spotlightColors = [raysColor];
        lightsController.DoSubdiv(0, 0, Rays);
    }
}
