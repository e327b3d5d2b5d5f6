namespace Zomvara;

/// <summary>Reports the changes of a slider: one for each click, drag and press of an arrow key.</summary>
internal sealed class SliderReport : Component, IPointerClick, IBeginDrag, IEndDrag
{
    private bool isDragged;

    /// <summary>Gets the sound of a click. A drag has none.</summary>
    public Action<string?>? onReleased;

    public void OnPointerClick(PointerEvent e)
    {
        // A click that ends a drag counts once.
        if (e.button == 0 && !isDragged)
            onReleased?.Invoke("sndSliderGrab");
    }

    public void OnBeginDrag(PointerEvent e) => isDragged = true;

    public void OnEndDrag(PointerEvent e)
    {
        isDragged = false;
        onReleased?.Invoke(null);
    }

    /// <summary>A command comes before the release: where the slider is now counts.</summary>
    public void HandOver()
    {
        if (GetComponent<Slider>()!.isPressed)
            onReleased?.Invoke(null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GetComponent<Slider>()!.onValueChanged += _ =>
        {
            if (!Input.GetMouseButton(0))
                onReleased?.Invoke(null);
        };
    }
}
