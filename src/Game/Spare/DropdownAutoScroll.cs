namespace Zomvara;

/// <summary>Opens a list of options at the selected one.</summary>
public sealed class DropdownAutoScroll : ZVBase
{
    /// <summary>By default the scroll view of this object, and the nearest drop-down list above it.</summary>
    public ScrollView? scrollRect;
    public Dropdown? dropdown;
    private bool didUpdate;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (didUpdate)
            return;
        didUpdate = true;
        scrollRect ??= GetComponent<ScrollView>();
        for (var t = transform; dropdown is null && t is not null; t = t.parent)
            dropdown = t.GetComponent<Dropdown>();
        if (dropdown is { options.Count: > 1 } list && scrollRect?.verticalBar is { } bar)
            bar.value = 1 - (float)list.value / (list.options.Count - 1);
    }
}
