/*
 * Turns the lines of a song into tables that are looked up by name, and into the tracks, settings
 * and files of a Song. The constructor does all the work: a line at the margin goes to Open, which
 * stores it and may return a delegate, and that delegate takes the indented lines up to the next
 * line at the margin. Chords and patterns are read on the spot, but the words of tunes are
 * gathered and read last, since a tune may go on in a later line. Sections and the order keep
 * their source lines, and the names in them aren't looked up here.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>The material of a song as it is written: tunes, chords, steps and drum patterns by name, and sections that use them.</summary>
public sealed class SongText
{
    /// <param name="Bar">Beats in each of its bars.</param>
    public sealed record Section(int Bars, double Bar, SoundSettings Settings, List<SourceLine> Parts, List<SourceLine> Moves);

    public readonly record struct ChordSpan(double Beat, double Beats, Chord Chord);

    /// <summary>A pattern and how many of its steps make a beat.</summary>
    public sealed record Steps(int PerBeat, string Pattern);

    /// <summary>
    /// Rows are a list, so they keep their order and a track may stand in more than one.
    /// </summary>
    public sealed record Beat(int PerBeat, List<(string Track, string Pattern)> Rows);

    private const double Strong = 1;
    private const double Normal = .8;
    private const double Soft = .55;

    private readonly Dictionary<string, List<(SourceLine Line, string Word)>> tuneWords = [];
    /// <summary>
    /// The bar length in force at each line at the margin, by line number. Tunes are read after the
    /// last line, when the field bar may have moved on.
    /// </summary>
    private readonly Dictionary<int, double> barOfLine = [];
    /// <summary>
    /// Tunes, steps and beats share one set of names. Chords aren't entered, so they may have the
    /// name of a tune.
    /// </summary>
    private readonly Dictionary<string, string> kindOf = [];
    private double bar = 8;

    public SongText(string name, IEnumerable<SourceLine> lines)
    {
        Song = new Song(name);
        // Null after a line that takes nothing under it, so an indented line there is an error.
        Action<SourceLine>? block = null;
        foreach (var line in lines)
        {
            try
            {
                if (!line.IsIndented)
                    block = Open(line);
                else if (block is null)
                    throw line.Error("nothing is open that this line could belong to");
                else
                    block(line);
            }
            catch (Exception e) when (e is IndexOutOfRangeException or ArgumentException or FormatException)
            {
                // Words are indexed without a check of their count, so a missing one ends up here.
                // A name that is added twice to a dictionary comes here as an ArgumentException.
                throw line.Error(e is IndexOutOfRangeException ? "this line is not complete" : e.Message);
            }
        }
        foreach (var (tune, words) in tuneWords)
            Tunes.Add(tune, ReadTune(words));
    }

    public Song Song { get; }
    public Dictionary<string, (double Length, List<SongNote> Notes)> Tunes { get; } = [];
    public Dictionary<string, (double Length, List<ChordSpan> Spans)> Chords { get; } = [];
    public Dictionary<string, Steps> StepPatterns { get; } = [];
    public Dictionary<string, Beat> Beats { get; } = [];
    public Dictionary<string, Section> Sections { get; } = [];
    public List<(SourceLine Line, string Section)> Order { get; } = [];

    /// <summary>Reads a line at the margin; answers what takes the indented lines under it.</summary>
    private Action<SourceLine>? Open(SourceLine line)
    {
        var words = line.Words;
        barOfLine[line.Number] = bar;
        // A section says only the name: a bass that shares it with a drum pattern would play the drums.
        if (words[0] is "tune" or "steps" or "beat" && !kindOf.TryAdd(words[1], words[0]) && kindOf[words[1]] != words[0])
            throw line.Error($"\"{words[1]}\" is already the name of a {kindOf[words[1]]}");
        switch (words[0])
        {
            case "track":
                var track = new SoundSettings();
                track.Take(words.Skip(3));
                track.Set("voice", words[2]);
                Song.Tracks.Add(words[1], track);
                return null;
            case "tune":
                // The same name again continues the tune. Each word keeps its line, so that errors
                // and bar lines are still judged by the line it came from.
                if (!tuneWords.TryGetValue(words[1], out var tune))
                    tuneWords.Add(words[1], tune = []);
                tune.AddRange(words.Skip(2).Select(w => (line, w)));
                return null;
            case "chords":
                Chords.Add(words[1], ReadChords(line, words.Skip(2)));
                return null;
            case "steps":
                StepPatterns.Add(words[1], new Steps(int.Parse(words[2], CultureInfo.InvariantCulture), Pattern(words.Skip(3))));
                return null;
            case "beat":
                var beat = new Beat(int.Parse(words[2], CultureInfo.InvariantCulture), []);
                Beats.Add(words[1], beat);
                return row => beat.Rows.Add((row.Words[0], Pattern(row.Words.Skip(1))));
            case "section":
                var settings = new SoundSettings();
                settings.Take(words.Skip(3));
                // The section keeps the bar length of this moment; a later "bar" line doesn't
                // change it.
                var section = new Section(int.Parse(words[2], CultureInfo.InvariantCulture), bar, settings, [], []);
                Sections.Add(words[1], section);
                return row => (row.Words[0] == "move" ? section.Moves : section.Parts).Add(row);
            case "order":
                Order.AddRange(words.Skip(1).Select(w => (line, w)));
                return null;
            case "file":
                Song.Files.Add(ReadFile(words));
                return null;
            case "bar":
                // Holds for the lines below it, up to the next "bar". The song's own setting is
                // filled just once, so the first "bar" line decides it.
                bar = Number(words[1]);
                if (!Song.Settings.Has("bar"))
                    Song.Settings.Set("bar", bar);
                return null;
            default:
                Song.Settings.Set(words[0], words[1]);
                return null;
        }
    }

    /// <summary>"file NAME 5-9 mute=TRACK,TRACK": bars 5 to 8; "5" is all from there on.</summary>
    private static SongFile ReadFile(string[] words)
    {
        var settings = new SoundSettings();
        var rest = settings.Take(words.Skip(2));
        // Without a range the file begins at bar 1. "5-9" gives 5 and 9, "5" gives 5 and 0, where
        // 0 means that there is no end.
        var bars = rest.Length == 0 ? ["1"] : rest[0].Split('-');
        return new SongFile(words[1], (int)Number(bars[0]), bars.Length > 1 ? (int)Number(bars[1]) : 0, settings.Word("mute"));
    }

    /// <summary>
    /// Spaces and bar lines are there for the eye: "x--- | x-x-" becomes "x---x-x-".
    /// </summary>
    private static string Pattern(IEnumerable<string> words) => string.Concat(words).Replace("|", "");

    /// <summary>
    /// A chord without a length lasts 4 beats, whatever the one before it had. "C G:2" gives C at
    /// beat 0 for 4 beats, G at beat 4 for 2, and a length of 6.
    /// </summary>
    private (double, List<ChordSpan>) ReadChords(SourceLine line, IEnumerable<string> words)
    {
        var spans = new List<ChordSpan>();
        double beat = 0;
        foreach (var word in words)
        {
            if (word == "|")
            {
                CheckBar(line, beat);
                continue;
            }
            var (symbol, beats) = SplitLength(word, 4);
            spans.Add(new ChordSpan(beat, beats, Chord.Parse(symbol)));
            beat += beats;
        }
        return (beat, spans);
    }

    private (double, List<SongNote>) ReadTune(List<(SourceLine Line, string Word)> words)
    {
        var notes = new List<SongNote>();
        double beat = 0;
        // A length stays in force until another is written, also across lines and rests. "X:2 Y
        // -:1" puts X at beat 0 and Y at beat 2, both for 2 beats, then rests for 1, so the tune
        // is 5 beats long.
        double beats = 1;
        foreach (var (line, word) in words)
        {
            if (word == "|")
            {
                CheckBar(line, beat);
                continue;
            }
            // The mark is the last character, after any length, and must be cut off before
            // SplitLength reads the number.
            var strength = word[^1] switch
            {
                '!' => Strong,
                '?' => Soft,
                _ => Normal,
            };
            // The constructor's catch doesn't cover tunes, as they are read after its loop, so the
            // line is added to the error here.
            try
            {
                (var names, beats) = SplitLength(word.TrimEnd('!', '?'), beats);
                foreach (var name in names.Split('+'))
                    if (name != "-")
                        notes.Add(new SongNote(beat, beats, Pitch.Midi(name), strength, NoteOrigin.Tune));
            }
            catch (FormatException e)
            {
                throw line.Error(e.Message);
            }
            beat += beats;
        }
        return (beat, notes);
    }

    private void CheckBar(SourceLine line, double beat)
    {
        var length = barOfLine[line.Number];
        // Measures the distance to the nearest bar line on either side, because lengths such as
        // 1/3 don't add up exactly. With 8 beats in a bar, beat 15.9999999 passes, being just
        // short of 16, and beat 6 fails, being 2 away from 8.
        var over = beat % length;
        if (Math.Min(over, length - over) > 1e-6)
            throw line.Error($"a bar line stands at beat {beat.ToString(CultureInfo.InvariantCulture)}");
    }

    /// <summary>
    /// "G:3/2" gives "G" and 1.5; without a colon the length is the one passed in. An empty length,
    /// as in "G:", fails in Number with a FormatException.
    /// </summary>
    private static (string Text, double Beats) SplitLength(string word, double otherwise)
    {
        var colon = word.IndexOf(':');
        if (colon < 0)
            return (word, otherwise);
        var length = word[(colon + 1)..].Split('/');
        return (word[..colon], Number(length[0]) / (length.Length > 1 ? Number(length[1]) : 1));
    }

    private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}
