namespace Zomvara;

/// <summary>Changes the colour of an element while the pointer is over it.</summary>
public class ZVColorHoverEventTrigger : Component, IPointerEnter, IPointerExit
{
    public float duration = 0.1f;
    public Ease ease = Ease.InOutQuad;
    public Color enterColor = Color.white;
    public Color exitColor = Color.white;

    /// <summary>What changes its colour; by default the element itself.</summary>
    public Graphic? graphic;

    private Tween? colorTween;
    private bool isPointed;

    protected override void OnCreate()
    {
        base.OnCreate();
        graphic ??= GetComponent<Graphic>();
    }

    public void OnPointerEnter(PointerEvent e)
    {
        isPointed = true;
        GoTo(enterColor);
    }

    public void OnPointerExit(PointerEvent e)
    {
        isPointed = false;
        GoTo(exitColor);
    }

    /// <summary>Sets the colour to which the element returns, and in which it is while the pointer is elsewhere.</summary>
    public void Rest(Color color)
    {
        exitColor = color;
        if (isPointed)
            return;
        colorTween?.Kill();
        graphic?.color = color;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        isPointed = false;
        Rest(exitColor);
    }

    private void GoTo(Color color)
    {
        colorTween?.Kill();
        colorTween = graphic?.TweenColor(color, duration, new() { ease = ease, unscaled = true });
    }
}
