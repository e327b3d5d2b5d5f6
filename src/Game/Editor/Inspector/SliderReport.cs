namespace Zomvara;

/// <summary>Reports the changes of a slider: one for each click, drag and press of an arrow key.</summary>
internal sealed class SliderReport : Component, IPointerClick, IBeginDrag, IEndDrag
{
    private bool isDragged;

    /// <summary>The slider has been reported since it last moved, and its release is no change.</summary>
    private bool isHandedOver;

    /// <summary>Gets the sound of a click. A drag has none.</summary>
    public Action<string?>? onReleased;

    public void OnPointerClick(PointerEvent e)
    {
        // A click that ends a drag counts once.
        if (e.button == 0 && !isDragged)
            Report("sndSliderGrab");
    }

    public void OnBeginDrag(PointerEvent e) => isDragged = true;

    public void OnEndDrag(PointerEvent e)
    {
        isDragged = false;
        Report(null);
    }

    /// <summary>A command comes before the release: where the slider is now counts.</summary>
    public void HandOver()
    {
        if (!GetComponent<Slider>()!.isPressed)
            return;
        Report(null);
        isHandedOver = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GetComponent<Slider>()!.onValueChanged += _ =>
        {
            isHandedOver = false;
            if (!Input.GetMouseButton(0))
                onReleased?.Invoke(null);
        };
    }

    private void Report(string? sound)
    {
        if (!isHandedOver)
            onReleased?.Invoke(sound);
        isHandedOver = false;
    }
}
