/*
 * Gives lists, and in one case dictionaries, short forms for adding, taking from the ends,
 * filling, reordering and logging. The methods change the collection in place and keep no state of
 * their own.
 */
namespace Zomvara;

public static class RXListExtensions
{
    /// <summary>Adds the item unless it is null, and returns it.</summary>
    public static T ZVAdd<T>(this List<T> list, T item)
    {
        if (item is not null)
            list.Add(item);
        return item;
    }

    /// <summary>
    /// A null key is skipped and returned; a key that is already present makes Add throw.
    /// </summary>
    public static K ZVAdd<K, V>(this Dictionary<K, V> map, K key, V value)
        where K : notnull
    {
        if (key is not null)
            map.Add(key, value);
        return key!;
    }

    public static T GetLastObject<T>(this List<T> list) => list[^1];

    /// <summary>
    /// Taking from the end moves no other item. An empty list throws.
    /// </summary>
    public static T Pop<T>(this List<T> list)
    {
        var last = list[^1];
        list.RemoveAt(list.Count - 1);
        return last;
    }

    /// <summary>Removes and returns the first item, despite its name.</summary>
    public static T Unshift<T>(this List<T> list)
    {
        var first = list[0];
        // Moves all remaining items down by one, so the cost grows with the list.
        list.RemoveAt(0);
        return first;
    }

    public static void Fill<T>(this ICollection<T> collection, T value, int count)
    {
        collection.Clear();
        for (var i = 0; i < count; i++)
            collection.Add(value);
    }

    /// <summary>
    /// Fills up to the capacity, not the count: a new List with capacity 8 gets eight items, one
    /// without any capacity stays empty.
    /// </summary>
    public static void Fill<T>(this List<T> list, T value) => list.Fill(value, list.Capacity);

    /// <summary>Sorts in place. Equal items keep their order.</summary>
    public static void InsertionSort<T>(this IList<T> list, Comparison<T> comparison)
    {
        for (var j = 1; j < list.Count; j++)
        {
            var item = list[j];
            var i = j - 1;
            // Shifts larger items right until the place of item is free. For 3, 1, 2 the passes
            // give 1, 3, 2 and then 1, 2, 3.
            for (; i >= 0 && comparison(list[i], item) > 0; i--)
                list[i + 1] = list[i];
            list[i + 1] = item;
        }
    }

    public static List<T> Swap<T>(this List<T> list, int a, int b)
    {
        // An index b outside the list leaves it unchanged.
        if (b >= 0 && b < list.Count)
            (list[a], list[b]) = (list[b], list[a]);
        return list;
    }

    /// <summary>
    /// Uses a fresh generator, so RXRandom.Seed doesn't make this order repeatable.
    /// </summary>
    public static void Shuffle<T>(this IList<T> list) => RXRandom.Shuffle(list, new Random());

    public static void Log<T>(this List<T> list, string name = "") => Engine.Log.Info(Text(list, name));

    internal static string Text<T>(IEnumerable<T> items, string name) =>
        (name.Length > 0 ? name + ": " : "") + $"[{string.Join(",", items)}]";
}
