using System.Globalization;
using System.Text;

namespace Zomvara.Engine;

/// <summary>A built sound: its file in the resource folder, and its length and format, known without opening the file.</summary>
public readonly record struct SoundEntry(string Name, string Path, int Samples, int Channels, int Frequency)
{
    public double Seconds => (double)Samples / Frequency;
}

/// <summary>
/// All built sounds by name ("sndClap"). The builder lists them in "Sounds.index", one on each line, with fields separated by tabs because
/// names can have blanks.
/// </summary>
public sealed class SoundIndex
{
    public const string FileName = "Sounds.index";

    private readonly Dictionary<string, SoundEntry> entries = new(StringComparer.Ordinal);

    public IReadOnlyCollection<SoundEntry> Entries => entries.Values;

    public static SoundIndex Parse(string text)
    {
        var index = new SoundIndex();
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            if (line.Length == 0)
                continue;
            var f = line.Split('\t');
            if (f.Length != 5 || !Number(f[2], out var samples) || !Number(f[3], out var channels) || !Number(f[4], out var frequency))
                throw new FormatException($"{FileName}, line {number}: expected name, path, samples, channels and frequency");
            index.Add(new SoundEntry(f[0], f[1], samples, channels, frequency));
        }
        return index;

        static bool Number(string s, out int value) => int.TryParse(s, NumberStyles.None, CultureInfo.InvariantCulture, out value);
    }

    public void Add(SoundEntry entry) => entries.Add(entry.Name, entry);

    /// <summary>Finds a sound by its name. Folders before it are ignored ("Sfx/Beatsounds/sndKick").</summary>
    public bool Find(string name, out SoundEntry entry) => entries.TryGetValue(name[(name.LastIndexOfAny(['/', '\\']) + 1)..], out entry);

    public string Write()
    {
        var text = new StringBuilder();
        foreach (var e in entries.Values.OrderBy(e => e.Name, StringComparer.Ordinal))
            text.Append(CultureInfo.InvariantCulture, $"{e.Name}\t{e.Path}\t{e.Samples}\t{e.Channels}\t{e.Frequency}\n");
        return text.ToString();
    }
}
