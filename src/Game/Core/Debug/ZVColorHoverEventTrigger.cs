/*
 * Fades the Graphic on the same object to enterColor or exitColor as the pointer comes and goes.
 * The resting colour isn't read from the element, so exitColor must be set to match it.
 */
namespace Zomvara;

/// <summary>Changes the colour of an element while the pointer is over it.</summary>
public class ZVColorHoverEventTrigger : Component, IPointerEnter, IPointerExit
{
    public float duration = 0.1f;
    public Ease ease = Ease.InOutQuad;
    public Color enterColor = Color.white;
    public Color exitColor = Color.white;

    private Tween? colorTween;
    private Graphic? graphic;

    protected override void OnCreate()
    {
        base.OnCreate();
        graphic = GetComponent<Graphic>();
    }

    public void OnPointerEnter(PointerEvent e) => GoTo(enterColor);

    public void OnPointerExit(PointerEvent e) => GoTo(exitColor);

    private void GoTo(Color color)
    {
        // Stops the fade under way, so two tweens never compete for the colour.
        colorTween?.Kill();
        colorTween = graphic?.TweenColor(color, duration, new() { ease = ease, unscaled = true });
    }
}
