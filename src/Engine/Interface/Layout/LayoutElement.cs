namespace Zomvara.Engine;

/// <summary>Tells the layout group above what this element wants; below 0 is no wish.</summary>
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

    /// <summary>The group leaves it where it is.</summary>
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
