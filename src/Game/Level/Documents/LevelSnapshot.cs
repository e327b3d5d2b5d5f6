using System.Text;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>A saved state of a level in the editor. When it is read back, its events have the same ids as before.</summary>
public sealed class LevelSnapshot
{
    private const string IdStart = "\t\t{ \"uid\": ";

    private readonly List<string> parts;
    private readonly int firstEvent;
    private readonly List<int> ids;

    internal LevelSnapshot(List<string> parts, int firstEvent, List<int> ids)
    {
        this.parts = parts;
        this.firstEvent = firstEvent;
        this.ids = ids;
    }

    /// <summary>The ids of the events, in their order. Rows and decorations aren't among them.</summary>
    public IReadOnlyList<int> eventIds => ids;

    public override string ToString() => string.Concat(parts);

    public ZVLevelData Read() => ZVLevelData.ReadSnapshot(ToString());

    /// <summary>Reads the level with only some of its events, which are given by their numbers in the order.</summary>
    internal ZVLevelData Read(IReadOnlyList<int> events)
    {
        var text = new StringBuilder();
        for (var i = 0; i < firstEvent; i++)
            text.Append(parts[i]);
        foreach (var number in events)
            text.Append(parts[firstEvent + number]);
        for (var i = firstEvent + ids.Count; i < parts.Count; i++)
            text.Append(parts[i]);
        return ZVLevelData.ReadSnapshot(text.ToString());
    }

    /// <summary>True if the event hasn't changed since this snapshot. A later one must have been taken after its last change.</summary>
    internal bool Holds(int number, LevelEvent_Base levelEvent) => ReferenceEquals(parts[firstEvent + number], levelEvent.snapshotText);

    /// <summary>True if both are the same state, with the same events.</summary>
    public bool IsSameAs(LevelSnapshot other) => parts.SequenceEqual(other.parts);

    /// <summary>True if both would be saved as the same file, whatever the ids of their events are.</summary>
    public bool SavesTheSameAs(LevelSnapshot other)
    {
        if (parts.Count != other.parts.Count)
            return false;
        for (var i = 0; i < parts.Count; i++)
            if (!ReferenceEquals(parts[i], other.parts[i]) && !WithoutId(parts[i]).SequenceEqual(WithoutId(other.parts[i])))
                return false;
        return true;
    }

    private static ReadOnlySpan<char> WithoutId(string part) =>
        part.StartsWith(IdStart, StringComparison.Ordinal) ? part.AsSpan(part.IndexOf(',')) : part;
}
