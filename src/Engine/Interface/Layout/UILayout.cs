namespace Zomvara.Engine;

/// <summary>Updates changed layout groups and size fitters: once a frame before drawing, or at once on request.</summary>
public static class UILayout
{
    private const int MaxRounds = 8;

    private static readonly List<RectTransform> waiting = [];
    private static readonly List<RectTransform> now = [];

    /// <summary>Brings all layout up to date.</summary>
    public static void Update()
    {
        // Children whose size has changed can mark their groups again.
        for (var round = 0; waiting.Count > 0 && round < MaxRounds; round++)
        {
            now.AddRange(waiting);
            waiting.Clear();
            foreach (var r in now)
            {
                r.AwaitsLayout = false;
                try
                {
                    if (!r.Destroyed)
                        Rebuild(r);
                }
                catch (Exception e)
                {
                    Log.Exception(e, r);
                }
            }
            now.Clear();
        }
    }

    /// <summary>Lays out this element and everything below it now.</summary>
    public static void ForceNow(RectTransform rect)
    {
        Rebuild(rect, everything: true);
        Rebuild(rect, everything: true);
    }

    internal static void MarkDirty(RectTransform rect)
    {
        // Only the topmost affected group or fitter is updated, and it updates all below it.
        RectTransform? top = rect.Layout is not null || rect.Fitter is not null ? rect : null;
        for (var r = rect; r.parent is RectTransform { } parent && (parent.Layout is not null || parent.Fitter is not null); r = parent)
            top = parent;
        if (top is null || top.AwaitsLayout)
            return;
        top.AwaitsLayout = true;
        waiting.Add(top);
        top.MarkDirty();
    }

    internal static void Rebuild(RectTransform rect) => Rebuild(rect, everything: false);

    internal static float PreferredWidth(RectTransform r) =>
        r.Element is { preferredWidth: >= 0 and var size } ? size : r.Layout?.Preferred.X ?? TextOf(r)?.preferredWidth ?? r.width;

    internal static float PreferredHeight(RectTransform r) =>
        r.Element is { preferredHeight: >= 0 and var size } ? size : r.Layout?.Preferred.Y ?? TextOf(r)?.preferredHeight ?? r.height;

    private static Text? TextOf(RectTransform r) => (r.Graphic ?? r.GetComponent<Graphic>()) as Text;

    internal static void ResetStatics()
    {
        waiting.Clear();
        now.Clear();
    }

    private static void Rebuild(RectTransform rect, bool everything)
    {
        if (!rect.gameObject.activeSelf)
            return;
        if (everything)
            for (var i = 0; i < rect.childCount; i++)
                if (rect.GetChild(i) is RectTransform child)
                    Rebuild(child, everything: true);
        rect.Fitter?.Fit();
        rect.Layout?.Arrange();
        // The preferred size may have changed with the arrangement.
        rect.Fitter?.Fit();
    }
}
