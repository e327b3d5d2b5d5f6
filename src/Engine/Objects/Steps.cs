using System.Reflection;

namespace Zomvara.Engine;

/// <summary>
/// Runs the frame steps of all components by order number, then age. A pass walks what was there when it began and skips what was
/// destroyed or switched off meanwhile. Only classes that have a step are listed.
/// </summary>
internal static class Steps
{
    private static readonly Dictionary<Type, (bool Frame, bool FrameEnd)> kinds = [];
    private static readonly StepList frame = new(
        c => c.RunFrame(),
        c => c.FrameOrder,
        c => c.ListedForFrame,
        (c, on) => c.ListedForFrame = on
    );
    private static readonly StepList frameEnd = new(
        c => c.RunFrameEnd(),
        c => c.FrameEndOrder,
        c => c.ListedForFrameEnd,
        (c, on) => c.ListedForFrameEnd = on
    );
    private static readonly List<Component> starting = [];

    public static void Add(Component c)
    {
        if (!c.Started)
            starting.Add(c);
        var type = c.GetType();
        if (!kinds.TryGetValue(type, out var kind))
            kinds[type] = kind = (Has(type, "OnFrame"), Has(type, "OnFrameEnd"));
        if (kind.Frame)
            frame.Add(c);
        if (kind.FrameEnd)
            frameEnd.Add(c);
    }

    public static void NoteLeaver()
    {
        frame.HasLeavers = true;
        frameEnd.HasLeavers = true;
    }

    public static void RunFrame() => Run(frame);

    public static void RunFrameEnd() => Run(frameEnd);

    /// <summary>Starts what is new, and what that makes; at most a few rounds, for a start may make another for ever.</summary>
    public static void RunStarts()
    {
        for (var round = 0; round < 100 && starting.Count > 0; round++)
        {
            var now = starting.ToArray();
            starting.Clear();
            Array.Sort(now, static (a, b) => a.FrameOrder != b.FrameOrder ? a.FrameOrder.CompareTo(b.FrameOrder) : a.Age.CompareTo(b.Age));
            foreach (var c in now)
                c.RunStart();
        }
    }

    public static void Reset()
    {
        frame.Clear();
        frameEnd.Clear();
        starting.Clear();
    }

    private static void Run(StepList list)
    {
        RunStarts();
        list.Settle();
        foreach (var c in list.Items)
        {
            if (!c.Enabled)
                continue;
            Scenes.Current = c.gameObject.scene;
            try
            {
                list.Step(c);
            }
            catch (Exception e)
            {
                Log.Exception(e, c);
            }
        }
    }

    private static bool Has(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);

    /// <summary>Components in the order of their steps; comers and leavers are worked in between two passes.</summary>
    private sealed class StepList(
        Action<Component> step,
        Func<Component, int> order,
        Func<Component, bool> isListed,
        Action<Component, bool> setListed
    )
    {
        private readonly List<Component> comers = [];
        private Predicate<Component>? hasLeft;
        private List<Component> items = [];
        private List<Component> spare = [];

        public Action<Component> Step => step;
        public List<Component> Items => items;
        public bool HasLeavers;

        public void Add(Component c)
        {
            if (isListed(c))
                return;
            setListed(c, arg2: true);
            comers.Add(c);
        }

        public void Settle()
        {
            if (HasLeavers)
            {
                HasLeavers = false;
                items.RemoveAll(hasLeft ??= Left);
                comers.RemoveAll(hasLeft);
            }
            if (comers.Count == 0)
                return;
            comers.Sort(Compare);
            spare.Clear();
            int i = 0,
                j = 0;
            while (i < items.Count || j < comers.Count)
                spare.Add(j == comers.Count || i < items.Count && Compare(items[i], comers[j]) <= 0 ? items[i++] : comers[j++]);
            comers.Clear();
            (items, spare) = (spare, items);
            spare.Clear();
        }

        public void Clear()
        {
            items.Clear();
            comers.Clear();
            HasLeavers = false;
        }

        private bool Left(Component c)
        {
            if (c.Enabled)
                return false;
            setListed(c, arg2: false);
            return true;
        }

        private int Compare(Component a, Component b)
        {
            var (p, q) = (order(a), order(b));
            return p != q ? p.CompareTo(q) : a.Age.CompareTo(b.Age);
        }
    }
}
