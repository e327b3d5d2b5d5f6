namespace Zomvara.Engine;

/// <summary>On or off. In a group it goes off when another one goes on.</summary>
public class Toggle : Selectable, IPointerClick
{
    private bool on;
    private ToggleGroup? group_;
    private WidgetLook? onLook;
    private WidgetLook? offLook;

    /// <summary>Shown only while it is on: the check mark.</summary>
    public Graphic? mark { get; set; }

    /// <summary>Hears of every change, by hand or by code.</summary>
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

    public void SetSilently(bool value) => Set(value, notify: false);

    /// <summary>Two looks that it changes between.</summary>
    public void SetLooks(WidgetLook whenOn, WidgetLook whenOff)
    {
        onLook = whenOn;
        offLook = whenOff;
        ShowValue();
    }

    /// <summary>The new state holds before anybody else on this object hears of the click.</summary>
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
