/*
 * Decides the order in which renderers add themselves to a DrawList. Add only queues a renderer;
 * Sort then drops disabled ones, appends the queue to items, computes new keys and sorts both
 * arrays together, so it has to run before Collect can reach a new renderer. Collect goes through
 * items for one camera, or through a copy sorted by that camera's own distances.
 * DrawList.PrepareMasks calls AddMasks, which reads the same items.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>All enabled renderers in drawing order. The order is kept from frame to frame, so most frames only check it.</summary>
internal static class DrawOrder
{
    /// <summary>If an insertion sort needs more moves than this for each renderer, a full sort is faster.</summary>
    private const int MaxMovesPerRenderer = 4;

    /// <summary>
    /// Waits here until the next Sort, so items does not change while Collect loops over it.
    /// </summary>
    private static readonly List<Renderer> added = [];
    private static Renderer[] items = new Renderer[256];
    private static Key[] keys = new Key[256];
    private static int count;

    // The order for a turned or perspective camera, from which the distances differ
    private static Renderer[] seenItems = [];
    private static Key[] seenKeys = [];

    /// <summary>
    /// While this is false, Sort does not look for disabled renderers. They stay listed, and
    /// Collect passes over them.
    /// </summary>
    public static bool HasRemoved;

    public static void Add(Renderer r)
    {
        // Without a graphics device, nothing would ever empty the list.
        if (r.ListedForDrawing || !GraphicsDevice.isRunning)
            return;
        // Prevents duplicates. A renderer that is disabled and enabled again before the next Sort
        // is still listed and keeps its place.
        r.ListedForDrawing = true;
        added.Add(r);
    }

    public static void Sort()
    {
        if (HasRemoved)
            DropRemoved();
        foreach (var r in added)
        {
            if (count == items.Length)
            {
                Array.Resize(ref items, count * 2);
                Array.Resize(ref keys, count * 2);
            }
            items[count++] = r;
        }
        added.Clear();
        // Keys are computed anew each time, because transforms, layers and materials may have
        // changed since the last sort.
        for (var i = 0; i < count; i++)
            keys[i] = KeyOf(items[i], items[i].transform.worldMatrix.M43);
        Sort(keys, items, count);
    }

    /// <summary>
    /// Lets every renderer that this camera sees add itself to the list. Null collects what lies over the finished screen.
    /// </summary>
    public static void Collect(DrawList list, Camera? camera)
    {
        if (camera is null || !camera.NeedsOwnDepthOrder)
        {
            Collect(list, camera, items, count);
            return;
        }
        if (seenItems.Length < count)
        {
            // Sized like items rather than count, so new arrays are needed only after items has
            // grown.
            seenItems = new Renderer[items.Length];
            seenKeys = new Key[items.Length];
        }
        var (eye, ahead) = (camera.transform.position, Vector3.Normalize(camera.transform.TransformVector(Vector3.UnitZ)));
        for (var i = 0; i < count; i++)
        {
            // Sorting a copy leaves the shared order intact for other cameras and the next frame.
            seenItems[i] = items[i];
            seenKeys[i] = KeyOf(items[i], Vector3.Dot(items[i].transform.position - eye, ahead));
        }
        Sort(seenKeys, seenItems, count);
        Collect(list, camera, seenItems, count);
        // Drops the references, so the copy does not keep removed renderers alive.
        Array.Clear(seenItems);
    }

    public static void AddMasks(DrawList list, SortingLayer layer)
    {
        for (var i = 0; i < count; i++)
            if (items[i] is SpriteMask { Enabled: true, visible: true } mask && mask.sortingLayer == layer)
                mask.AddShape(list);
    }

    public static void Reset()
    {
        added.Clear();
        Array.Clear(items);
        Array.Clear(seenItems);
        count = 0;
        HasRemoved = false;
    }

    private static void Collect(DrawList list, Camera? camera, Renderer[] from, int number)
    {
        var mask = camera?.layerMask ?? uint.MaxValue;
        for (var i = 0; i < number; i++)
        {
            var r = from[i];
            // Renderers that lie over the screen pass only when camera is null, the others only
            // when it is not.
            if (!r.visible || !r.Enabled || r.liesOverScreen != camera is null)
                continue;
            if (mask != uint.MaxValue && (mask >> r.gameObject.layer & 1) == 0)
                continue;
            if (r.onlyCamera is { } only && only != camera)
                continue;
            // A renderer that throws is logged, and the rest are still collected.
            try
            {
                r.Collect(list);
            }
            catch (Exception e)
            {
                Log.Exception(e, r);
            }
        }
    }

    private static void DropRemoved()
    {
        HasRemoved = false;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            // Moves the kept renderers forward without changing their order, so the list stays
            // nearly sorted.
            if (items[i].Enabled)
                items[kept++] = items[i];
            else
                items[i].ListedForDrawing = false;
        }
        Array.Clear(items, kept, count - kept);
        count = kept;
        added.RemoveAll(static r =>
        {
            if (r.Enabled)
                return false;
            r.ListedForDrawing = false;
            return true;
        });
    }

    private static void Sort(Key[] keys, Renderer[] items, int count)
    {
        // The budget is shared by the whole sort: 100 renderers allow 400 moves.
        var moves = MaxMovesPerRenderer * count;
        for (var i = 1; i < count; i++)
        {
            if (keys[i].CompareTo(keys[i - 1]) >= 0)
                continue;
            var (key, item) = (keys[i], items[i]);
            var to = i;
            for (; to > 0 && key.CompareTo(keys[to - 1]) < 0; to--)
            {
                keys[to] = keys[to - 1];
                items[to] = items[to - 1];
            }
            keys[to] = key;
            items[to] = item;
            if ((moves -= i - to) >= 0)
                continue;
            // The item is already back in place here, so both arrays are complete and can be
            // sorted as pairs.
            Array.Sort(keys, items, 0, count);
            return;
        }
    }

    private static Key KeyOf(Renderer r, float distance)
    {
        // Limited to 16 bits, so that it cannot spill into the sorting order above it.
        var queue = (uint)Math.Clamp(r.material?.renderQueue ?? 3000, 0, 0xffff);
        // Flipping the sign bit makes signed orders compare correctly as unsigned: -1 becomes
        // 0x7FFFFFFF and 0 becomes 0x80000000.
        var order = (uint)r.sortingOrder ^ 0x80000000;
        // The bits of a float compare like an integer once those of negative numbers are inverted. Far objects come first.
        var bits = BitConverter.SingleToUInt32Bits(distance + 0f);
        // Distance 2 gives 0x3FFFFFFF, 1 gives 0x407FFFFF, 0 gives 0x7FFFFFFF and -1 gives
        // 0xBF800000, so they are drawn in that order.
        var near = (bits & 0x80000000) != 0 ? bits : ~bits & 0x7fffffff;
        // Layer outranks order, then queue, then distance. Age settles ties, which Array.Sort
        // would otherwise leave in no fixed order.
        return new Key((ulong)r.sortingLayer << 48 | (ulong)order << 16 | queue, (ulong)near << 32 | (uint)r.Age);
    }

    private readonly record struct Key(ulong high, ulong low) : IComparable<Key>
    {
        public int CompareTo(Key o) => high != o.high ? high.CompareTo(o.high) : low.CompareTo(o.low);
    }
}
