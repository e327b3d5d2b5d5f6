using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>The conditions that an event refers to. Most events have none, and then they have no such object either.</summary>
public sealed class EventConditions
{
    private const char Separator = '&';
    private const char Negation = '~';
    private const char BeforeDuration = 'd';

    /// <summary>Conditions of the level, by their ids. A negated condition has the complement of its id.</summary>
    public List<int> local { get; set; } = [];

    /// <summary>Conditions that every level has. A negated one begins with "~".</summary>
    public List<string> global { get; set; } = [];

    /// <summary>For how many beats the conditions are checked again; 0 checks them once.</summary>
    public float duration { get; set; }

    public bool Any => local.Count > 0 || global.Count > 0;

    /// <summary>References to all conditions: first those that every level has, then the level's own.</summary>
    public List<ConditionalID> All =>
        [.. global.Select(static gid => new ConditionalID(gid)), .. local.Select(static id => new ConditionalID(id))];

    /// <summary>
    /// Reads conditions such as "f&amp;1&amp;~3d2": "f", 1 and not 3, for two beats. The oldest files have a list of ids.
    /// </summary>
    public static EventConditions Decode(JsonValue value)
    {
        if (value.Kind == JsonKind.List)
            return new EventConditions { local = [.. value.DecodeIntArray()] };
        var parts = (value.DecodeString() ?? "").Split(BeforeDuration);
        if (parts.Length < 2 || !NumberText.TryRead(parts[1], out var beats))
            throw new FormatException($"The conditions {value} have no duration.");
        var read = new EventConditions { duration = beats };
        foreach (var item in parts[0].Split(Separator, StringSplitOptions.RemoveEmptyEntries))
        {
            var negated = item[0] == Negation;
            var id = negated ? item[1..] : item;
            if (int.TryParse(id, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
                read.local.Add(negated ? ~number : number);
            else if (Conditionals.usedGlobalConditionals.Contains(id))
                read.global.Add(item);
        }
        return read;
    }

    /// <summary>The text that <see cref="Decode"/> reads.</summary>
    public override string ToString()
    {
        var ids = global.Concat(local.Select(static id => id < 0 ? Negation + Text(~id) : Text(id)));
        return $"{string.Join(Separator, ids)}{BeforeDuration}{NumberText.Write(duration)}";

        static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);
    }
}
