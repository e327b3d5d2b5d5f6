/*
 * Darkens what lies left and right of a slice with two translucent quads that the template builds
 * once. Show moves the root to the middle of the slice and the bars to its edges; Hide switches
 * the whole object off.
 */
namespace Zomvara;

/// <summary>Two dark covers that leave a lit slice between them.</summary>
public sealed class ZVLightStrip : ZVBase
{
    private const int Reach = 400;
    private const int HalfHeight = 199;
    private const int Order = 150;

    public static readonly Template Template = new(
        "LightStrip",
        static root =>
        {
            var strip = root.AddComponent<ZVLightStrip>();
            strip.LeftBar = Bar("LeftBar");
            strip.RightBar = Bar("RightBar");

            scrQuad Bar(string name)
            {
                var bar = scrQuad.Make(name, root.transform);
                bar.SetSquare(0, -HalfHeight, Reach, HalfHeight, Order);
                bar.SetColor(Color.Rgb(0x2a1240).WithAlpha(0.7f));
                return bar;
            }
        }
    );

    public scrQuad LeftBar = null!;

    public scrQuad RightBar = null!;

    public void Show(float x, float sliceWidth)
    {
        gameObject.SetActive(true);
        xGlobal = x;
        // A quad's x is its left edge: with a slice of 50, the left bar covers -425 to -25 and the
        // right one 25 to 425.
        LeftBar.x = -Reach - sliceWidth / 2;
        RightBar.x = sliceWidth / 2;
    }

    public void Hide() => gameObject.SetActive(false);
}
