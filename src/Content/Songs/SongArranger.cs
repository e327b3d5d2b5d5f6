/*
 * Turns the parsed text of a song into a Song whose notes, moves, marks and bars are counted in
 * beats from its beginning. Arrange walks the play order once, and its `now` is the beat on which
 * the next section starts. Lay repeats a line's items over one section, Place decides what an item
 * means, and the notes made there go through Put, which moves them to their place in the song and
 * files them by track. The bar check, the unplayed names and the sorting come last, as they need
 * all the sections laid.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>Lays the sections of a song one after another and writes out every note.</summary>
public sealed class SongArranger
{
    /// <summary>
    /// In beats. Sums of fractions such as 1/3 can end just short of a border; without this slack a
    /// full section would get one more item, or a step would take the chord before its own.
    /// </summary>
    private const double Hair = 1e-6;
    private const double StepStrength = .8;

    private readonly SongText text;
    private readonly Song song;

    /// <summary>Tunes, steps and drum patterns that some section plays.</summary>
    private readonly HashSet<string> played = [];

    private SongArranger(SongText text)
    {
        this.text = text;
        song = text.Song;
    }

    public static Song Read(string name, IEnumerable<SourceLine> lines) => new SongArranger(new SongText(name, lines)).Arrange();

    /// <summary>What a line of a section plays with: its settings, and the place of the section.</summary>
    private readonly record struct Part(
        SourceLine Line,
        string Track,
        double Start,
        double Length,
        double Bar,
        int Up,
        double Strength,
        (double Length, List<SongText.ChordSpan> Spans)? Chords
    )
    {
        public SongText.ChordSpan ChordAt(double beat)
        {
            if (Chords is not { } chords)
                throw Line.Error("this section has no chords");
            // The beat counts from the start of the section, and chords shorter than the section
            // come round again: with 8 beats of chords, beat 9 reads the chord at beat 1.
            beat = beat % chords.Length + Hair;
            return chords.Spans.First(c => c.Beat <= beat && beat < c.Beat + c.Beats);
        }
    }

    private Song Arrange()
    {
        double now = 0;
        foreach (var (line, name) in text.Order)
        {
            // Tried before the section names, so a section called "90" could not be reached. The
            // invariant culture reads "92.5" alike on each machine.
            if (double.TryParse(name, NumberStyles.Float, CultureInfo.InvariantCulture, out var tempo))
            {
                // SongPlayer plays a loop's notes a second time, shifted by the song's length.
                // After a tempo change that second round would not run at the pace of the first.
                if (song.IsLoop)
                    throw line.Error("a loop keeps its tempo");
                // ChangeTempo works out its second from the changes before it, so the calls must
                // come in the order of their beats, as they do here.
                song.ChangeTempo(now, tempo);
                continue;
            }
            if (!text.Sections.TryGetValue(name, out var section))
                throw line.Error($"there is no section \"{name}\"");
            song.Marks.Add((now, name));
            foreach (var part in section.Parts)
                Lay(part, section, now);
            foreach (var move in section.Moves)
                song.Moves.Add(ReadMove(move, section, now));
            // Sections may differ in the length of their bars, so the beat of each bar is stored
            // and not computed later from its number.
            for (var bar = 0; bar < section.Bars; bar++)
                song.Bars.Add(now + bar * section.Bar);
            now += section.Bars * section.Bar;
        }
        if (song.Files.Count == 0)
            song.Files.Add(new SongFile(song.Name));
        // Bars count from 1 here. In a song of 16 bars the highest Next is 16, which leaves out
        // the last bar; only 0 reaches the end.
        if (song.Files.Find(f => f.First < 1 || f.First > song.Bars.Count || f.Next > song.Bars.Count) is { } file)
            throw new ContentError(text.Order[0].Line.File, 1, $"the file \"{file.Name}\" has bars that the song lacks");
        song.Length = now;
        song.Unplayed.AddRange(Unplayed());
        foreach (var notes in song.Notes.Values)
        {
            // Several lines can write to one track, each from the start of the section, so the
            // notes arrive out of order. SongPlayer compares each note with the one before it and
            // needs them by beat. The sort is stable: notes of one beat keep their order.
            var sorted = notes.OrderBy(n => n.Beat).ToArray();
            notes.Clear();
            notes.AddRange(sorted);
        }
        return song;
    }

    /// <summary>Plays the items of a line in turn, again and again until the section is full.</summary>
    private void Lay(SourceLine line, SongText.Section section, double now)
    {
        var settings = new SoundSettings();
        var items = settings.Take(line.Words.Skip(1));
        // Without an item the remainder by items.Length below would divide by zero.
        if (items.Length == 0)
            throw line.Error("this track plays nothing");
        var chordName = section.Settings.Word("chords");
        if (chordName != "" && !text.Chords.ContainsKey(chordName))
            throw line.Error($"there are no chords \"{chordName}\"");
        var part = new Part(
            line,
            line.Words[0],
            now,
            section.Bars * section.Bar,
            section.Bar,
            (int)section.Settings["up"],
            settings.Get("v", 1),
            chordName == "" ? null : text.Chords[chordName]
        );
        // Cut to whole octaves before it is multiplied: 1.5 gives 12 half tones and not 18.
        var octaves = (int)settings["oct"] * 12;
        double beat = 0;
        // The last item may reach over the end: a tune of 6 beats in a section of 16 starts at 0,
        // 6 and 12, and Put drops its notes from beat 16 on.
        for (var i = 0; beat < part.Length - Hair; i++)
            beat += Place(part, items[i % items.Length], beat, part.Up + octaves);
    }

    private IEnumerable<string> Unplayed()
    {
        var sections = text.Order.Select(o => o.Section).ToHashSet();
        // Chords count as played when a section in the play order names them, even if no line
        // there uses them.
        var chords = text.Sections.Where(s => sections.Contains(s.Key)).Select(s => s.Value.Settings.Word("chords")).ToHashSet();
        return
        [
            .. Rest("track", song.Tracks.Keys, song.Notes.ContainsKey),
            .. Rest("tune", text.Tunes.Keys, played.Contains),
            .. Rest("chords", text.Chords.Keys, chords.Contains),
            .. Rest("steps", text.StepPatterns.Keys, played.Contains),
            .. Rest("beat", text.Beats.Keys, played.Contains),
            .. Rest("section", text.Sections.Keys, sections.Contains),
        ];

        static IEnumerable<string> Rest(string kind, IEnumerable<string> names, Func<string, bool> isPlayed) =>
            names.Where(name => !isPlayed(name)).Select(name => $"{kind} {name}");
    }

    /// <summary>Returns how many beats the item took.</summary>
    private double Place(Part part, string item, double at, int up)
    {
        if (item == "-")
            return part.Bar;
        // These words and "-" are taken before the names, so a tune called "hold" would not be
        // found.
        if (item is "hold" or "roots")
            return PlaceChords(part, at, up, item == "roots");
        // One set serves tunes, beats and steps. They are looked up in that order, so a tune hides
        // a beat of the same name.
        played.Add(item);
        if (text.Tunes.TryGetValue(item, out var tune))
        {
            foreach (var n in tune.Notes)
                Put(part, part.Track, at, n with { Midi = n.Midi + up });
            return tune.Length;
        }
        // Drum rows name their own tracks and aren't transposed; the line gives only its strength.
        if (text.Beats.TryGetValue(item, out var beat))
            return PlaceDrums(part, beat, at);
        if (text.StepPatterns.TryGetValue(item, out var steps))
            return PlaceSteps(part, steps, at, up);
        throw part.Line.Error($"nothing is called \"{item}\"");
    }

    /// <summary>Every chord for as long as it lasts, or its bass note alone.</summary>
    private double PlaceChords(Part part, double at, int up, bool roots)
    {
        var centre = Centre(part);
        double beat = 0;
        // Runs to the end of the section under the same condition as the loop in Lay, so items
        // that follow "hold" or "roots" on the line get no turn.
        while (at + beat < part.Length - Hair)
        {
            var span = part.ChordAt(at + beat);
            // The shift is added after the notes are chosen, so it moves the whole chord and keeps
            // its shape.
            foreach (var midi in roots ? [Pitch.Near(span.Chord.Bass, centre)] : span.Chord.Voicing(centre))
                Put(part, part.Track, at, new SongNote(beat, span.Beats, midi + up, StepStrength, NoteOrigin.Chord));
            beat += span.Beats;
        }
        return beat;
    }

    private double PlaceDrums(Part part, SongText.Beat beat, double at)
    {
        foreach (var (track, pattern) in beat.Rows)
        {
            if (!song.Tracks.ContainsKey(track))
                throw part.Line.Error($"a beat plays on \"{track}\", which is no track");
            for (var i = 0; i < pattern.Length; i++)
            {
                var c = pattern[i];
                if (c == '.')
                    continue;
                var strength = c switch
                {
                    'X' => 1,
                    'o' => .45,
                    _ => .75,
                };
                // A digit raises the drum by that many half tones: "3" plays 63, while "x" stays
                // at 60. Digits get the middle strength.
                var midi = 60 + (char.IsDigit(c) ? c - '0' : 0);
                Put(part, track, at, new SongNote((double)i / beat.PerBeat, 1.0 / beat.PerBeat, midi, strength, NoteOrigin.Drum));
            }
        }
        // The first row sets the length for all. The cast keeps the fraction: 6 steps at 4 per
        // beat take 1.5 beats and not 1.
        return (double)beat.Rows[0].Pattern.Length / beat.PerBeat;
    }

    private double PlaceSteps(Part part, SongText.Steps steps, double at, int up)
    {
        var pattern = steps.Pattern;
        for (var i = 0; i < pattern.Length; i++)
        {
            // A "-" was already counted into the note before it; after a "." it is silent too.
            if (pattern[i] is '.' or '-')
                continue;
            var length = 1;
            // "c--." at 4 steps per beat gives one chord of three steps, .75 beats long.
            while (i + length < pattern.Length && pattern[i + length] == '-')
                length++;
            var beat = (double)i / steps.PerBeat;
            var beats = (double)length / steps.PerBeat;
            var strength = pattern[i] == 'C' ? 1 : StepStrength;
            foreach (var midi in Step(part, steps, i, at))
                Put(part, part.Track, at, new SongNote(beat, beats, midi + up, strength, NoteOrigin.Steps));
        }
        return (double)pattern.Length / steps.PerBeat;
    }

    private int[] Step(Part part, SongText.Steps steps, int i, double at)
    {
        var centre = Centre(part);
        var chord = part.ChordAt(at + (double)i / steps.PerBeat).Chord;
        var bass = Pitch.Near(chord.Bass, centre);
        var c = steps.Pattern[i];
        switch (c)
        {
            case 'c' or 'C':
                return chord.Voicing(centre);
            case >= 'w' and <= 'z':
                var notes = chord.Voicing(centre);
                // Counts up the voicing from its lowest note and goes on an octave higher when it
                // runs out: of three notes, "z" is the first plus 12.
                return [notes[(c - 'w') % notes.Length] + 12 * ((c - 'w') / notes.Length)];
            case '<' or '>':
                // Leads into the next step that sounds, from half a tone below or above the bass
                // of its chord: towards 43, "<" plays 42 and ">" 44. At the end of the pattern,
                // that is the step right after it.
                var next = i + 1;
                while (next < steps.Pattern.Length && steps.Pattern[next] is '.' or '-')
                    next++;
                return [Pitch.Near(part.ChordAt(at + (double)next / steps.PerBeat).Chord.Bass, centre) + (c == '>' ? 1 : -1)];
            case '1':
                return [bass];
            case '8':
                return [bass + 12];
            case '3' or '5' or '7':
                // "3", "5" and "7" take the second, third and fourth entry. The added root gives a
                // chord of three notes a fourth one.
                int[] classes = [.. chord.Classes, chord.Root];
                var above = (classes[(c - '1') / 2] - bass % 12 + 12) % 12;
                // Always above the bass, by 1 to 12 half tones. For C/E with the bass at 52, "5"
                // is G, 3 higher, at 55; "3" is E itself and becomes the octave, 64.
                return [bass + (above == 0 ? 12 : above)];
            default:
                throw part.Line.Error($"\"{c}\" is no step");
        }
    }

    private int Centre(Part part) =>
        song.Tracks.TryGetValue(part.Track, out var track)
            ? (int)track.Get("at", 60)
            : throw part.Line.Error($"there is no track \"{part.Track}\"");

    private void Put(Part part, string track, double at, SongNote note)
    {
        // Only the start counts: a note that begins in time keeps its full length and may ring
        // into the next section.
        if (at + note.Beat >= part.Length - Hair)
            return;
        if (!song.Tracks.ContainsKey(track))
            throw part.Line.Error($"there is no track \"{track}\"");
        // The list is made with the first note, so a track without an entry is one that plays
        // nothing; Unplayed and SongPlayer rely on that.
        if (!song.Notes.TryGetValue(track, out var notes))
            song.Notes.Add(track, notes = []);
        // Three offsets add up: a section at 32, an item 6 beats into it and a note at 1.5 give
        // 39.5. The strength may pass 1 here; SongPlayer caps it.
        notes.Add(note with { Beat = part.Start + at + note.Beat, Strength = note.Strength * part.Strength });
    }

    /// <summary>"move pad cut 500 > 6000 0-3", the bars may be left out.</summary>
    private SongMove ReadMove(SourceLine line, SongText.Section section, double now)
    {
        var words = line.Words;
        if (words.Length < 6 || words[4] != ">")
            throw line.Error("expected: move TRACK cut|vol FROM > TO BAR-BAR");
        // These bars count from 0 within the section, and the second is where the move stops:
        // "0-3" with bars of 4 beats covers beats 0 to 12.
        var bars = words.Length > 6 ? words[6].Split('-') : ["0", section.Bars.ToString(CultureInfo.InvariantCulture)];
        return new SongMove(
            words[1],
            words[2],
            now + Number(bars[0]) * section.Bar,
            now + Number(bars[1]) * section.Bar,
            Number(words[3]),
            Number(words[5])
        );

        static double Number(string s) => double.Parse(s, CultureInfo.InvariantCulture);
    }
}
