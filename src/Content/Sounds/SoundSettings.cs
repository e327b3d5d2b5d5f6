using System.Globalization;

namespace Zomvara.Content;

/// <summary>The key=value pairs of an instrument, a track or a line of an effect; numbers are read once.</summary>
public sealed class SoundSettings
{
    private readonly Dictionary<string, double> numbers = [];
    private readonly Dictionary<string, string> words = [];

    public SoundSettings() { }

    public SoundSettings(SoundSettings parent)
    {
        numbers = new(parent.numbers);
        words = new(parent.words);
    }

    public double this[string key] => numbers.GetValueOrDefault(key);

    public double Get(string key, double otherwise) => numbers.TryGetValue(key, out var value) ? value : otherwise;

    public string Word(string key, string otherwise = "") => words.GetValueOrDefault(key, otherwise);

    public bool Has(string key) => numbers.ContainsKey(key) || words.ContainsKey(key);

    public void Set(string key, string value)
    {
        if (double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            numbers[key] = number;
        else
            words[key] = value;
    }

    public void Set(string key, double value) => numbers[key] = value;

    /// <summary>Copies all pairs of the other settings into these. Equal keys are overwritten.</summary>
    public SoundSettings With(SoundSettings other)
    {
        foreach (var (key, value) in other.numbers)
            numbers[key] = value;
        foreach (var (key, value) in other.words)
            words[key] = value;
        return this;
    }

    /// <summary>All pairs in a fixed order: equal settings give equal texts.</summary>
    public override string ToString() =>
        string.Join(
            ' ',
            numbers
                .Select(n => string.Create(CultureInfo.InvariantCulture, $"{n.Key}={n.Value}"))
                .Concat(words.Select(w => $"{w.Key}={w.Value}"))
                .Order(StringComparer.Ordinal)
        );

    /// <summary>Stores every "key=value" among the words and returns the remaining words.</summary>
    public string[] Take(IEnumerable<string> source)
    {
        var rest = new List<string>();
        foreach (var word in source)
        {
            var sign = word.IndexOf('=');
            if (sign < 0)
                rest.Add(word);
            else
                Set(word[..sign], word[(sign + 1)..]);
        }
        return [.. rest];
    }
}
