/*
 * Turns written descriptions of short sounds into effects with all their variants and notes
 * spelled out. Read first gathers the blocks of all texts, then makes one effect for each block,
 * or one for each member of a series. Make joins the settings and lines of a block with those of
 * the sounds it builds on, and AddParts turns each line into a recording or, through AddNotes,
 * into one or more notes. Errors are thrown with the source line they belong to.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>
/// Reads the texts of short sounds. "[name key=value]" opens one and each line under it plays something. "of=" takes over another
/// sound, "series=7" makes seven of them and puts their numbers where "#" stands.
/// </summary>
public sealed class EffectList
{
    /// <summary>
    /// Number counts the blocks in the order they are read, over all folders; Parent relies on it.
    /// </summary>
    private sealed record Block(int Number, string Name, string Folder, SoundSettings Settings, SourceLine Head, List<SourceLine> Lines);

    /// <summary>Half tones of the major pentatonic scale, for the members of a series with "climb=1".</summary>
    private static readonly int[] scale = [0, 2, 4, 7, 9, 12, 14, 16, 19, 21];

    private readonly Instruments instruments;
    private readonly Dictionary<string, Block> blocks = [];

    private EffectList(Instruments instruments) => this.instruments = instruments;

    /// <param name="texts">The lines of each file; its name is the folder of its sounds.</param>
    public static List<Effect> Read(Instruments instruments, IEnumerable<(string Folder, IEnumerable<SourceLine> Lines)> texts)
    {
        var list = new EffectList(instruments);
        foreach (var (folder, lines) in texts)
            list.ReadBlocks(folder, lines);
        var effects = new List<Effect>();
        foreach (var block in list.blocks.Values)
        {
            var settings = list.Settings(block);
            // The number goes into names and lines, the place counts from 0: "series=3 from=5"
            // gives numbers 5, 6 and 7 at places 0, 1 and 2. A sound without a series is made
            // once, with number 0.
            var first = (int)settings.Get("from", 1);
            for (var place = 0; place < Math.Max(1, settings["series"]); place++)
            {
                // Templates are made as well, so mistakes in them are reported even though they
                // aren't added.
                var effect = list.Make(block, settings["series"] == 0 ? 0 : first + place, place);
                // Sounds whose names begin with "." are templates for others and are not built.
                if (block.Name[0] != '.')
                    effects.Add(effect);
            }
        }
        return effects;
    }

    private void ReadBlocks(string folder, IEnumerable<SourceLine> lines)
    {
        Block? current = null;
        foreach (var line in lines)
        {
            if (line.Text[0] == '[')
            {
                var settings = new SoundSettings();
                // What is left after the key=value words is the name, which may thus have several
                // words.
                var name = string.Join(' ', settings.Take(line.Text.Trim('[', ']', ' ').Split(' ')));
                current = new Block(blocks.Count, name, folder, settings, line, []);
                if (!blocks.TryAdd(name, current))
                    throw line.Error($"there are two sounds \"{name}\"");
            }
            else if (current is null)
            {
                throw line.Error("a sound begins with [its name]");
            }
            else
            {
                current.Lines.Add(line);
            }
        }
    }

    private Effect Make(Block block, int number, int place)
    {
        var settings = Settings(block);
        var effect = new Effect(Numbered(block.Name, number), block.Folder, settings, []);
        foreach (var line in Lines(block))
            AddParts(effect, line, number, place);
        if (effect.Parts.Count == 0 && !settings.Has("silence"))
            throw block.Head.Error("this sound has no lines");
        return effect;
    }

    /// <summary>
    /// Goes up to the first ancestor and puts the settings of each descendant on top, so "series"
    /// and "from" are taken over too.
    /// </summary>
    private SoundSettings Settings(Block block) =>
        Parent(block) is { } parent ? new SoundSettings(Settings(parent)).With(block.Settings) : block.Settings;

    /// <summary>
    /// Inherited lines come first. A sound can add to them but not take one away.
    /// </summary>
    private IEnumerable<SourceLine> Lines(Block block) => Parent(block) is { } parent ? Lines(parent).Concat(block.Lines) : block.Lines;

    private Block? Parent(Block block)
    {
        var name = block.Settings.Word("of");
        if (name == "")
            return null;
        // A parent must have been read earlier. This rules out circles, on which Settings and
        // Lines would never end.
        return blocks.TryGetValue(name, out var parent) && parent.Number < block.Number
            ? parent
            : throw block.Head.Error($"there is no sound \"{name}\" before this one");
    }

    /// <summary>"second voice note length strength key=value...", or "second say recording key=value..."</summary>
    private void AddParts(Effect effect, SourceLine line, int number, int place)
    {
        var own = new SoundSettings();
        // Numbers are put in before the settings are split off, so "#" works in values too.
        // Inherited lines get the number of the sound being made.
        var words = own.Take(line.Words.Select(w => Numbered(w, number)));
        try
        {
            var start = Number(words[0]);
            // Half tones from the whole sound, from this line and from the climb: the fourth
            // member, at place 3, is 7 higher.
            var up = effect.Settings["up"] + own["up"] + (own["climb"] > 0 ? scale[place] : 0);
            if (words[1] == "say")
            {
                own.Set("shift", up);
                effect.Parts.Add(new EffectPart(start, own, "", 0, 0, own.Get("strength", 1), words[2]));
                return;
            }
            var voice = new SoundSettings(instruments.Find(words[1], line)).With(own);
            AddNotes(effect, voice, start, Pitch.Midi(words[2]), Number(words[3]), Number(words[4]), words[1], up, number);
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException)
        {
            throw line.Error(e is FormatException ? e.Message : "expected: second voice note length strength");
        }
    }

    private static void AddNotes(
        Effect effect,
        SoundSettings voice,
        double start,
        int midi,
        double seconds,
        double strength,
        string name,
        double up,
        int number
    )
    {
        // "times" voices of a crowd are scattered evenly, and always in the same way; "again" repeats a note in time, as often as the
        // number says.
        var times = Math.Max(1, (int)voice["times"]);
        // With "again", the sound numbered 3 plays its note three times; otherwise "repeat"
        // decides, and without it the note plays once.
        var again = voice["again"] > 0 ? number : (int)voice.Get("repeat", 1);
        for (var k = 0; k < times * again; k++)
        {
            // All members of a crowd play before the next repeat: 2 times and 3 repeats give the
            // members 0, 1, 0, 1, 0, 1 and the repeats 0, 0, 1, 1, 2, 2.
            var member = k % times;
            var repeat = k / times;
            // The fractional parts spread the members over 0 to 1 without a random source: .618
            // for member 1, .236 for member 2.
            var side = member * .618 % 1;
            var tune = member * .414 % 1;
            var own = new SoundSettings(voice);
            // The first member stays in tune. With "loose=.5", member 1 is off by (.414 - .5) * .5
            // * 2, rounded to -.09 half tones.
            var loose = member == 0 ? 0 : Math.Round((tune - .5) * voice["loose"] * 2, 2);
            own.Set("shift", voice["shift"] + up + loose + repeat * voice["step"]);
            // A crowd is spread from -.7 to .7, in place of any pan set for the voice.
            if (times > 1)
                own.Set("pan", 1.4 * side - .7);
            // A scatter of .3 among 3 members delays them by 0, .1 and .2 seconds; each repeat
            // adds one gap.
            var late = voice["scatter"] * member / times + voice["gap"] * repeat * (voice["again"] + voice["repeat"] > 0 ? 1 : 0);
            // The seed is made of names and k, so it is the same in each run, and renaming a sound
            // changes it.
            effect.Parts.Add(new EffectPart(start + late, own, $"{effect.Name}/{name}/{k}", midi, seconds, strength, ""));
        }
    }

    private static string Numbered(string text, int number) => text.Replace("#", number.ToString(CultureInfo.InvariantCulture));

    private static double Number(string s) => double.Parse(s, CultureInfo.InvariantCulture);
}
