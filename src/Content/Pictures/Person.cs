/*
 * Holds a person's block as a table from the first word of each line to the words after it, and
 * reads such blocks from the files of a folder. Has, All and Word let a line be missing, while
 * Need and Ramp throw a ContentError that points to the line where the block begins.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>A block of people/*.txt: which parts somebody is put together from, and their inks.</summary>
public sealed class Person(string id, string file, int line, IReadOnlyDictionary<string, string[]> words)
{
    public const string Folder = "people/";

    public string Id => id;
    public string File => file;
    public int Line => line;
    public string FullName => string.Join(' ', words.GetValueOrDefault("name", [id]));

    public bool Has(string key) => words.ContainsKey(key);

    public string[] All(string key) => words.GetValueOrDefault(key, []);

    /// <summary>
    /// A key that stands alone on its line gives null here, although Has says true.
    /// </summary>
    public string? Word(string key) => words.TryGetValue(key, out var w) && w.Length > 0 ? w[0] : null;

    public string Need(string key) => Word(key) ?? throw new ContentError(file, line, $"{id} lacks a line \"{key}\"");

    /// <summary>
    /// A missing word counts as 0, but one that is no number is an error. "lean 1 -2" gives 1 at
    /// index 0 and -2 at index 1.
    /// </summary>
    public int Number(string key, int index = 0)
    {
        var all = All(key);
        if (all.Length <= index)
            return 0;
        if (int.TryParse(all[index], CultureInfo.InvariantCulture, out var number))
            return number;
        throw new ContentError(file, line, $"\"{key}\" of {id} is no number");
    }

    /// <summary>Light tone and shade.</summary>
    public (string Light, string Shade) Ramp(string key)
    {
        var two = All(key);
        return two.Length == 2
            ? (two[0], two[1])
            : throw new ContentError(file, line, $"\"{key}\" of {id} needs a light tone and its shade");
    }

    public static Dictionary<string, Person> ReadAll(Source source)
    {
        var people = new Dictionary<string, Person>();
        foreach (var path in source.In(Folder, ".txt"))
        {
            // Starts anew with each file, so a block can't run on into the next one.
            Dictionary<string, string[]>? block = null;
            foreach (var (line, f) in source.Rows(path))
            {
                if (f[0] != "person")
                {
                    if (block is null)
                        throw new ContentError(path, line, "this line belongs to nobody: \"person NAME\" comes first");
                    // The Person already holds this same table, so lines read later still reach
                    // it. A key that is repeated within a block replaces the earlier line.
                    block[f[0]] = f[1..];
                }
                else if (f.Length != 2 || !people.TryAdd(f[1], new Person(f[1], path, line, block = [])))
                    throw new ContentError(path, line, f.Length == 2 ? $"two people are called {f[1]}" : "a person has a name of one word");
            }
        }
        return people;
    }
}
