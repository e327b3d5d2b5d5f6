/*
 * Builds a bobbing rope in front of a fan of light rays and registers it as a template under a
 * fixed name. The callback given to Register makes the two children, rope and lights, and stores
 * them in the public fields. OnCreate then starts the motion and the rays, and it reads both
 * fields, so they must be filled before it runs.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A rope that is held up in rays of light, like a prize.</summary>
public sealed class BungeeRope : ZVBase
{
    private const string TemplateName = "PublicPrefabs/BungeeRope/BungeeRope";
    private const float Bob = 2;
    private const float BobSeconds = 1;
    private const int Order = 40;
    private const int Rays = 8;
    private const float RaysSpeed = 0.15f;
    private const float RayPixels = 4;

    // The rays end where the curtain does: so far above and below the middle of the rope.
    private const float LightsWidth = 130;
    private const float LightsTop = 42;
    private const float LightsBottom = -18;

    /// <summary>
    /// Both fields start as null and are set only by the template callback, so a bare component
    /// without it would fail in OnCreate.
    /// </summary>
    public SubdivisionSpotlightController lightsController = null!;
    public GameObject rope = null!;

    internal static void Register() =>
        Templates.Register(
            TemplateName,
            static root =>
                root.AddComponent<BungeeRope>(static made =>
                {
                    made.lightsController = RowTemplate.BuildSpotlights(made.transform);
                    made.lightsController.lightPicture = Resources.LoadSprite("Effects/PrizeRay");
                    made.lightsController.lightPixels = RayPixels;
                    made.lightsController.quad.size = new Vector2(LightsWidth, LightsTop - LightsBottom);
                    // Centres the quad between its edges: (42 - 18) / 2 = 12, and with a height of
                    // 60 it spans -18 to 42.
                    made.lightsController.cam.transform.y = made.lightsController.transform.y = (LightsTop + LightsBottom) / 2;
                    made.rope = new GameObject("Rope", made.transform);
                    var drawn = made.rope.AddComponent<SheetSprite>();
                    drawn.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "BungeeRope");
                    // Rows lie in front of both.
                    drawn.sortingLayer = made.lightsController.quad.sortingLayer = SortingLayer.Background;
                    drawn.sortingOrder = Order;
                    // One below the rope's 40 in the same layer, so the rays are drawn behind it.
                    made.lightsController.quad.sortingOrder = Order - 1;
                })
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        // Starts at the low end so that the endless yoyo swings evenly from -2 to 2. Only the rope
        // child moves; the lights are its sibling and stay still.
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
        lightsController.speed = RaysSpeed;
        lightsController.spotlightColors = [Color.white];
        lightsController.DoSubdiv(0, 0, Rays);
    }
}
