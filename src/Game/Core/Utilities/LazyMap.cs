/*
 * Keeps the allowed keys apart from the values made so far. The indexer, Values and the enumerator
 * go through TryGetValue, which calls make for a known key without a stored value.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Zomvara;

/// <summary>A dictionary with fixed keys, whose values are made on first use.</summary>
public sealed class LazyMap<TKey, TValue>(IEnumerable<TKey> keys, Func<TKey, TValue> make) : IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    /// <summary>
    /// Copied at construction; duplicate keys count once.
    /// </summary>
    private readonly HashSet<TKey> known = [.. keys];
    private readonly Dictionary<TKey, TValue> made = [];

    public int Count => known.Count;
    public IEnumerable<TKey> Keys => known;
    /// <summary>
    /// Enumerating makes the missing values. It walks known, not made, so storing them doesn't
    /// disturb it.
    /// </summary>
    public IEnumerable<TValue> Values => known.Select(key => this[key]);
    public TValue this[TKey key] => TryGetValue(key, out var value) ? value : throw new KeyNotFoundException($"There is no {key}");

    public bool ContainsKey(TKey key) => known.Contains(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        if (made.TryGetValue(key, out value))
            return true;
        if (!known.Contains(key))
            return false;
        // Stored only after make returns: if it throws, the next lookup tries again. A null result
        // is kept too.
        made[key] = value = make(key);
        return true;
    }

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() =>
        known.Select(key => KeyValuePair.Create(key, this[key])).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
