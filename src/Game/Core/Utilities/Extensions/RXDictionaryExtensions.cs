/*
 * Adds lookups to dictionaries that settle what a missing key gives: a newly stored value, or a
 * default that isn't stored.
 */
namespace Zomvara;

public static class RXDictionaryExtensions
{
    /// <summary>The value of the key. A missing one is added.</summary>
    public static V GetOrAdd<K, V>(this Dictionary<K, V> map, K key)
        where K : notnull
        where V : new()
    {
        // A key stored with null counts as present, so null is returned.
        if (!map.TryGetValue(key, out var value))
            map[key] = value = new V();
        return value;
    }

    public static bool TryGetValueAs<K, V, T>(this Dictionary<K, V> map, K key, out T value, T defaultValue)
        where K : notnull
    {
        var found = map.TryGetValue(key, out var stored);
        // The cast goes through object, so a boxed value must have exactly type T: a stored int
        // read as long throws.
        value = found ? (T)(object)stored! : defaultValue;
        return found;
    }
}
