namespace Zomvara.Engine;

/// <summary>The size that an element asks of its layout group. Values below 0 ask for nothing.</summary>
public sealed class LayoutElement : Component
{
    private float width = -1;
    private float height = -1;
    private bool ignored;

    public float preferredWidth
    {
        get => width;
        set
        {
            width = value;
            Changed();
        }
    }
    public float preferredHeight
    {
        get => height;
        set
        {
            height = value;
            Changed();
        }
    }

    /// <summary>When true, the layout group doesn't move this element.</summary>
    public bool ignoreLayout
    {
        get => ignored;
        set
        {
            ignored = value;
            Changed();
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ((RectTransform)transform).Element = this;
        Changed();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ((RectTransform)transform).Element = null;
        Changed();
    }

    private void Changed() => UILayout.MarkDirty((RectTransform)transform);
}
