namespace Zomvara.Engine;

/// <summary>A switch. In a group it goes off when another one is switched on.</summary>
public class Toggle : Selectable, IPointerClick
{
    private bool on;
    private ToggleGroup? group_;
    private WidgetLook? onLook;
    private WidgetLook? offLook;

    /// <summary>The check mark, which shows only while the toggle is on.</summary>
    public Graphic? mark { get; set; }

    /// <summary>Called after every change, by the player or by code.</summary>
    public Action<bool>? onValueChanged { get; set; }

    public bool isOn
    {
        get => on;
        set => Set(value, notify: true);
    }

    public ToggleGroup? group
    {
        get => group_;
        set
        {
            group_?.Remove(this);
            group_ = value;
            value?.Add(this);
        }
    }

    /// <summary>In some groups, a click on the one that is on switches it off, which a double click doesn't mean.</summary>
    double? IPointerClick.secondsUntilNextClick => group_ is { allowAllOff: true } ? EventSystem.DoubleClickSeconds : null;

    public void SetSilently(bool value) => Set(value, notify: false);

    /// <summary>Sets the looks for on and off.</summary>
    public void SetLooks(WidgetLook whenOn, WidgetLook whenOff)
    {
        onLook = whenOn;
        offLook = whenOff;
        ShowValue();
    }

    /// <summary>Changes the state before other components of this object handle the click.</summary>
    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0 && isInteractable)
            isOn = !on;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ShowValue();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        group_?.Remove(this);
    }

    private void Set(bool value, bool notify)
    {
        if (on == value)
            return;
        // The last one that is on stays on, unless the group may be empty.
        if (!value && group_ is { allowAllOff: false, isClearing: false } g && g.ActiveToggle == this)
            return;
        on = value;
        ShowValue();
        if (value)
            group_?.OthersOff(this, notify);
        if (notify)
            onValueChanged?.Invoke(value);
    }

    private void ShowValue()
    {
        mark?.gameObject.SetActive(on);
        if (onLook is not null)
            look = on ? onLook : offLook;
    }
}
