/*
 * Looks up a value and casts it to the type that the caller wants.
 */
namespace Zomvara;

public static class RXDictionaryExtensions
{
    public static bool TryGetValueAs<K, V, T>(this Dictionary<K, V> map, K key, out T value, T defaultValue) where K : notnull
    {
        var found = map.TryGetValue(key, out var stored);
        // Only a missing key gives defaultValue; a stored null doesn't.
        value = found ? (T)(object)stored! : defaultValue;
        return found;
    }
}
