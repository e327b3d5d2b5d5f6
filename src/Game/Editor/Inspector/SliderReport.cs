namespace Zomvara;

/// <summary>Reports the changes of a slider: one for each click, drag and press of an arrow key.</summary>
internal sealed class SliderReport : Component, IPointerUp
{
    /// <summary>The slider has moved since it was last reported.</summary>
    private bool hasMoved;

    /// <summary>The author still drags the slider, and the level doesn't have its value yet.</summary>
    public bool isAhead => hasMoved && GetComponent<Slider>()!.isPressed;

    /// <summary>Gets the sound of a click. A drag has none.</summary>
    public Action<string?>? onReleased;

    public void OnPointerUp(PointerEvent e) => Report(e.dragging ? null : "sndSliderGrab");

    /// <summary>A command comes before the release: where the slider is now counts.</summary>
    public void HandOver() => Report(null);

    protected override void OnCreate()
    {
        base.OnCreate();
        var slider = GetComponent<Slider>()!;
        slider.onValueChanged += _ =>
        {
            hasMoved = true;
            if (!slider.isPressed)
                HandOver();
        };
    }

    private void Report(string? sound)
    {
        if (!hasMoved)
            return;
        hasMoved = false;
        onReleased?.Invoke(sound);
    }
}
