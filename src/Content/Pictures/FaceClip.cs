/*
 * Reads the table of clips and picks those that apply to a person. ReadAll checks each row and
 * turns its face words into positions in the list of faces, so that list must keep the order in
 * which the sheet is printed. Of then chooses among the finished clips, one for each name.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>A line of clips.txt: what somebody, or everybody, can do with the faces that they have.</summary>
public sealed record FaceClip(string[] Who, string Name, string Loop, double Rate, int[] Frames)
{
    public const string Path = "pictures/clips.txt";

    private const string Everybody = "*";
    private static readonly string[] Loops = ["no", "yes", "onBeat"];

    /// <summary>Own clips stand before everybody's of the same name.</summary>
    public static IEnumerable<FaceClip> Of(Person person, IEnumerable<FaceClip> all) =>
        all.Where(c => c.Who.Contains(person.Id) || c.Who.Contains(Everybody))
            .GroupBy(c => c.Name)
            .Select(same => same.OrderBy(c => c.Who.Contains(Everybody)).First());

    public static FaceClip[] ReadAll(Source source, IReadOnlyDictionary<string, Person> people, string[] faces)
    {
        var clips = new List<FaceClip>();
        foreach (var (line, f) in source.Rows(Path))
        {
            // At least five fields means that a clip has at least one face word, and so at least
            // one frame. The invariant culture reads "7.5" alike on every machine.
            if (f.Length < 5 || !Loops.Contains(f[2]) || !double.TryParse(f[3], CultureInfo.InvariantCulture, out var rate))
                throw new ContentError(Path, line, "a clip has WHO NAME LOOP RATE FACE ...; LOOP is no, yes or onBeat");
            var who = f[0].Split(',');
            if (who.FirstOrDefault(w => w != Everybody && !people.ContainsKey(w)) is { } stranger)
                throw new ContentError(Path, line, $"nobody is called {stranger}");
            clips.Add(new FaceClip(who, f[1], f[2], rate, [.. f[4..].SelectMany(word => ReadFace(word, faces, line))]));
        }
        return [.. clips];
    }

    /// <summary>"beep0x4" is the face beep0, four times.</summary>
    private static IEnumerable<int> ReadFace(string word, string[] faces, int line)
    {
        var cut = word.LastIndexOf('x');
        // For "beep0x4" cut is 5 and times 4. Without a positive count times is not above 0, and
        // the whole word is looked up as a name: "beep0x0" is an error unless a face is called
        // that.
        var times = cut > 0 && int.TryParse(word.AsSpan(cut + 1), CultureInfo.InvariantCulture, out var n) ? n : 0;
        var face = Array.IndexOf(faces, times > 0 ? word[..cut] : word);
        return face >= 0 ? Enumerable.Repeat(face, Math.Max(1, times)) : throw new ContentError(Path, line, $"there is no face \"{word}\"");
    }
}
