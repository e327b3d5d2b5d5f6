/*
 * Add sorts a component into a start queue and up to two step lists, one for the frame and one for
 * its end. A pass first empties the start queue, then lets its list settle, and only then walks
 * it. While it walks, additions go to a side list and removals merely raise a flag, so the list
 * being enumerated stays unchanged. Each component carries a flag per list that prevents it from
 * being listed twice.
 */
using System.Reflection;

namespace Zomvara.Engine;

/// <summary>
/// Runs the frame steps of all components by order number, then age. Components that are added during a pass wait for the next one; those
/// destroyed or disabled during it are skipped. Only classes that override a step are listed.
/// </summary>
internal static class Steps
{
    /// <summary>
    /// Caches the reflection result per class, so the lookup runs once for each type. Reset keeps
    /// it, because the answer depends on the type alone.
    /// </summary>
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

    public static void NoteRemoved()
    {
        // Only raises flags; the next Settle of each list drops the components that are then not
        // enabled.
        frame.HasRemoved = true;
        frameEnd.HasRemoved = true;
    }

    public static void RunFrame() => Run(frame);

    public static void RunFrameEnd() => Run(frameEnd);

    /// <summary>
    /// Runs OnStart of new components, and of those that are made by it. The rounds are limited, because each could make new ones.
    /// </summary>
    public static void RunStarts()
    {
        for (var round = 0; round < 100 && starting.Count > 0; round++)
        {
            // The copy lets OnStart queue further components, which form the next round. Whatever
            // is left after 100 rounds stays queued for the next call.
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
        // Starts come before Settle, so components listed by an OnStart still join this pass.
        RunStarts();
        list.Settle();
        foreach (var c in list.Items)
        {
            // An earlier step in the same pass may have disabled this one, which stays in the list
            // until the next Settle.
            if (!c.Enabled)
                continue;
            Scenes.Current = c.gameObject.scene;
            try
            {
                if (StepCosts.areCounted)
                    StepCosts.Count(c, list.Step);
                else
                    list.Step(c);
            }
            catch (Exception e)
            {
                // Catching per component lets the rest of the pass go on after one step fails.
                Log.Exception(e, c);
            }
        }
    }

    /// <summary>
    /// GetMethod returns the most derived version, so an override inherited from a class in between
    /// counts too.
    /// </summary>
    private static bool Has(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);

    /// <summary>Components in the order of their steps; added and leavers are worked in between two passes.</summary>
    private sealed class StepList(
        Action<Component> step,
        Func<Component, int> order,
        Func<Component, bool> isListed,
        Action<Component, bool> setListed
    )
    {
        private readonly List<Component> added = [];
        private Predicate<Component>? isRemoved;
        private List<Component> items = [];
        private List<Component> spare = [];

        public Action<Component> Step => step;
        public List<Component> Items => items;
        public bool HasRemoved;

        public void Add(Component c)
        {
            if (isListed(c))
                return;
            setListed(c, arg2: true);
            added.Add(c);
        }

        public void Settle()
        {
            if (HasRemoved)
            {
                HasRemoved = false;
                items.RemoveAll(isRemoved ??= TakeIfRemoved);
                added.RemoveAll(isRemoved);
            }
            if (added.Count == 0)
                return;
            // Merges two sorted lists: orders 0 and 5 with added 3 and 7 give 0, 3, 5, 7.
            added.Sort(Compare);
            spare.Clear();
            int i = 0;
            int j = 0;
            while (i < items.Count || j < added.Count)
                spare.Add(j == added.Count || i < items.Count && Compare(items[i], added[j]) <= 0 ? items[i++] : added[j++]);
            added.Clear();
            (items, spare) = (spare, items);
            // Drops the references in the old list but keeps its capacity for the next merge.
            spare.Clear();
        }

        public void Clear()
        {
            items.Clear();
            added.Clear();
            HasRemoved = false;
        }

        private bool TakeIfRemoved(Component c)
        {
            // A component enabled again before Settle keeps its place. For others, clearing the
            // flag allows a later Add.
            if (c.Enabled)
                return false;
            setListed(c, arg2: false);
            return true;
        }

        private int Compare(Component a, Component b)
        {
            // Age breaks ties because List.Sort is not stable.
            var (p, q) = (order(a), order(b));
            return p != q ? p.CompareTo(q) : a.Age.CompareTo(b.Age);
        }
    }
}
