namespace Zomvara.Content;

/// <summary>The voices by name. "[name]" or "[name parent]" opens a block, every other line holds key=value pairs.</summary>
public sealed class Instruments
{
    private readonly Dictionary<string, SoundSettings> voices = [];
    private readonly Dictionary<string, string> parents = [];

    public static Instruments Read(IEnumerable<SourceLine> lines)
    {
        var table = new Instruments();
        SoundSettings? current = null;
        foreach (var line in lines)
        {
            if (line.Text[0] == '[')
            {
                var names = line.Text.Trim('[', ']', ' ').Split(' ', StringSplitOptions.RemoveEmptyEntries);
                current = names.Length > 1 ? new SoundSettings(table.Find(names[1], line)) : new SoundSettings();
                table.voices[names[0]] = current;
                if (names.Length > 1 && names[0] != names[1])
                    table.parents[names[0]] = names[1];
            }
            else if (current is null || current.Take(line.Words).Length > 0)
            {
                throw line.Error("expected key=value pairs of an instrument");
            }
        }
        return table;
    }

    /// <summary>The first ancestor of a voice: "snare" for "brush", which inherits from it.</summary>
    public string Family(string name)
    {
        while (parents.TryGetValue(name, out var parent))
            name = parent;
        return name;
    }

    public SoundSettings Find(string name, SourceLine user) =>
        voices.TryGetValue(name, out var voice) ? voice : throw user.Error($"there is no instrument \"{name}\"");
}
