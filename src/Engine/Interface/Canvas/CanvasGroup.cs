namespace Zomvara.Engine;

/// <summary>The opacity of this object and everything below it, and whether they get input.</summary>
public sealed class CanvasGroup : Component
{
    private float alpha_ = 1;
    private bool interactable_ = true;
    private bool blocksPointer_ = true;

    public float alpha
    {
        get => alpha_;
        set
        {
            if (alpha_ == value)
                return;
            alpha_ = value;
            Changed();
        }
    }

    /// <summary>When false, widgets in the group don't react and look disabled.</summary>
    public bool interactable
    {
        get => interactable_;
        set
        {
            if (interactable_ == value)
                return;
            interactable_ = value;
            ShowStates();
        }
    }

    /// <summary>When false, the pointer passes through the group's elements.</summary>
    public bool blocksPointer
    {
        get => blocksPointer_;
        set
        {
            blocksPointer_ = value;
            Changed();
        }
    }

    /// <summary>When true, groups further up have no effect on this one.</summary>
    public bool ignoreParentGroups { get; set; }

    public Tween TweenAlpha(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => alpha_, v => alpha = v, to, seconds, o.On(this));

    /// <summary>True if all groups around this object let its widgets react.</summary>
    internal static bool Allows(Transform from)
    {
        for (Transform? t = from; t is not null; t = t.parent)
            if (t is RectTransform { Group: { } group })
            {
                if (!group.interactable_)
                    return false;
                if (group.ignoreParentGroups)
                    break;
            }
        return true;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (transform is RectTransform r)
            r.Group = this;
        Changed();
        if (!interactable_)
            ShowStates();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (transform is RectTransform r)
            r.Group = null;
        Changed();
        if (!interactable_)
            ShowStates();
    }

    private void ShowStates()
    {
        foreach (var widget in GetComponentsInChildren<Selectable>())
            widget.ShowState();
    }

    private void Changed() => (transform as RectTransform)?.MarkDirty();
}
