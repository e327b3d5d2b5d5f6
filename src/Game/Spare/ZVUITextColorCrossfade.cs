/*
 * Blends the text's colour along a sine of unscaled time, so the fade ignores the time scale.
 */
namespace Zomvara;

/// <summary>Fades a text back and forth between two colours.</summary>
public sealed class ZVUITextColorCrossfade : Component
{
    public Color colorA;
    public Color colorB;
    public float speed;

    private Text text = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        text = GetComponent<Text>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Moves the sine from -1..1 to 0..1: a sine of -1 gives colorA, 0 the even mix and 1
        // colorB.
        text.color = Color.Lerp(colorA, colorB, (float)(Math.Sin(Time.unscaledTime * speed) + 1) / 2);
    }
}
