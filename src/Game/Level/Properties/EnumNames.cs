using System.Collections.Concurrent;
using System.Globalization;

namespace ZVLevelEditor;

/// <summary>Finds the members of an enumeration by their number, or by their name in any letter case.</summary>
internal sealed class EnumNames
{
    private static readonly ConcurrentDictionary<Type, EnumNames> all = new();

    private readonly Type type;
    private readonly Dictionary<int, string> names = [];
    private readonly Dictionary<string, int>.AlternateLookup<ReadOnlySpan<char>> values;

    private EnumNames(Type type)
    {
        this.type = type;
        var byName = new Dictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        foreach (var value in Enum.GetValues(type))
        {
            var number = Convert.ToInt32(value, CultureInfo.InvariantCulture);
            names[number] = value.ToString()!;
            byName[names[number]] = number;
        }
        values = byName.GetAlternateLookup<ReadOnlySpan<char>>();
    }

    public static EnumNames Of(Type type) => all.GetOrAdd(type, t => new EnumNames(t));

    /// <summary>The member's name, or its number when there is no such member.</summary>
    public string NameOf(int value) => names.TryGetValue(value, out var name) ? name : value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Reads a member by its name or number. Anything else gives the member 0.</summary>
    public int Parse(ReadOnlySpan<char> text)
    {
        if (values.TryGetValue(text, out var value))
            return value;
        return
            Enum.TryParse(type, text, ignoreCase: true, out var parsed)
            && Convert.ToInt32(parsed, CultureInfo.InvariantCulture) is var number
            && names.ContainsKey(number)
            ? number
            : 0;
    }
}
