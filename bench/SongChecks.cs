/*
 * Judges the songs as they are played from their texts, their built sound files, and the levels
 * that go with them. Run first listens to all songs in parallel and keeps what the checks need of
 * each in a Heard. Only then do the checks go one after another, because tunes are compared
 * between songs and a level's presses are looked up in the whole set. Each limit is reported
 * through Figure, and PrintMet comes last, after all figures are in.
 */
using Zomvara.Content;
using Zomvara.Game.Tests;

namespace Zomvara.Bench;

/// <summary>Every song and chart against what was asked of it. What falls short has a line of its own; the rest is counted.</summary>
public static class SongChecks
{
    private const double MaxLoudnessMiss = 1;
    private const double MaxTruePeak = -1;
    private const double MinDynamics = 4;
    private const double MinLead = 2;
    private const double MinShareOnMusic = 95;
    private const double MaxPaceMiss = 20;
    private const double MinSecondsBetweenPresses = .11;

    /// <summary>So many notes in a row make a tune that somebody recognises.</summary>
    private const int NotesOfATune = 10;

    private sealed record Heard(Song Song, SongFigures Figures, SongAccents Accents, double TruePeak, HashSet<string> Tunes);

    public static void Run()
    {
        var source = new Source(BuiltContent.Sources);
        var instruments = SoundPlaces.ReadInstruments(source);
        // Songs are heard on several threads that share the source and the instruments, so Listen
        // must not change either. AsOrdered keeps the order of the paths, which settles the order
        // of the reports and which song comes first in later look-ups.
        var songs = source
            .In(SoundPlaces.SongFolder, ".txt")
            .AsParallel()
            .AsOrdered()
            .Select(path => Listen(SongSteps.Read(source, path), instruments))
            .ToArray();
        foreach (var song in songs)
            Check(song);
        CheckTunes(songs);
        CheckLevels(source, songs);
        // Goals name the file of a song, not the song itself, and one song can have several files.
        var written = songs.SelectMany(s => s.Song.Files).Select(f => f.Name).ToHashSet();
        var missing = LevelList.Goals.Select(g => g.Song).Distinct().Where(name => !written.Contains(name)).ToArray();
        if (missing.Length > 0)
            Console.WriteLine("not written yet: " + string.Join(", ", missing));
        Figure.AtMost("songs: missing", missing.Length, 0, "");
        Figure.PrintMet("songs: ");
    }

    private static Heard Listen(Song song, Instruments instruments)
    {
        var meter = new LeadMeter(song);
        // The meter is filled while the song plays, so the figures can only be made from it
        // afterwards.
        var sound = SongPlayer.Play(song, instruments, meter.Listen);
        var figures = new SongFigures(song, sound, meter);
        return new Heard(song, figures, new SongAccents(song, instruments), song.Files.Max(f => BuiltPeak(f.Name)), TunesOf(song, figures));
    }

    /// <summary>The Ogg is a little higher than what it was made from.</summary>
    private static double BuiltPeak(string name)
    {
        using var file = SoundFile.Open(Path.Combine(BuiltContent.Folder, SoundPlaces.MusicOutput, name + ".ogg"));
        var samples = new float[file.Frames * file.Channels];
        // A read may bring fewer samples than asked for, so it goes on from where the last one
        // ended. If the file ends early, the rest stays silent.
        for (int at = 0, count; at < samples.Length && (count = file.Read(samples.AsSpan(at))) > 0; at += count) { }
        var sound = new StereoSound((int)file.Frames);
        // Left and right samples alternate, so this needs a file with two channels; with one, the
        // index would run past the end.
        for (var i = 0; i < sound.Length; i++)
        {
            sound.Left[i] = samples[2 * i];
            sound.Right[i] = samples[2 * i + 1];
        }
        // Full scale, 1, is 0 dB, and a peak of about 0.891 is -1 dB, the limit.
        return 20 * Math.Log10(Limiter.Peaks(sound).Max());
    }

    private static void Check(Heard heard)
    {
        var name = heard.Song.Name;
        var figures = heard.Figures;
        Figure.AtMost($"{name}: beside its loudness", Math.Abs(figures.Loudness - figures.Target), MaxLoudnessMiss, "LU", onlyShort: true);
        Figure.AtMost($"{name}: true peak", heard.TruePeak, MaxTruePeak, "dB", onlyShort: true);
        Figure.AtLeast($"{name}: lead over the rest", figures.Lead, MinLead, "dB", onlyShort: true);
        foreach (var s in figures.Sections.Where(s => s.IsTune))
            Figure.AtLeast($"{name}: lead over the rest from bar {s.Bar}", s.Decibels, MinLead, "dB", onlyShort: true);
        var unplayed = heard.Song.Unplayed;
        Figure.AtMost($"{name}: never played: {string.Join(", ", unplayed)}", unplayed.Count, 0, "", onlyShort: true);
        // Lessons and menus have music that goes round and round and stays as it is.
        if (IsOfALevel(heard.Song) && heard.Song.Settings["again"] == 0)
            Figure.AtLeast($"{name}: loudest to quietest four bars", figures.Dynamics, MinDynamics, "LU", onlyShort: true);
    }

    private static bool IsOfALevel(Song song) => song.Files.Any(f => LevelList.Goals.Any(g => g.Song == f.Name));

    /// <summary>All rows of notes of the song's leads, as steps from note to note and lengths.</summary>
    private static HashSet<string> TunesOf(Song song, SongFigures figures)
    {
        var tunes = new HashSet<string>();
        // A lead such as "a+b" names two tracks, and each gives rows of its own.
        foreach (var track in figures.Sections.SelectMany(s => s.Lead.Split('+')).Distinct())
        {
            // Of notes together the highest one is the tune.
            var notes = song.Notes[track]
                .Where(n => n.Origin == NoteOrigin.Tune)
                .GroupBy(n => n.Beat)
                .Select(together => together.MaxBy(n => n.Midi))
                .ToArray();
            // The rows overlap: twelve notes give three of them, nine give none.
            for (var i = 0; i + NotesOfATune <= notes.Length; i++)
            {
                var row = notes[i..(i + NotesOfATune)];
                // A repeated note is a rhythm, not a tune.
                if (row.Select(n => n.Midi).Distinct().Count() > 2)
                    tunes.Add(string.Join(' ', row.Select(n => FormattableString.Invariant($"{n.Midi - row[0].Midi}:{n.Beats:0.###}"))));
            }
        }
        return tunes;
    }

    private static void CheckTunes(Heard[] songs)
    {
        songs = [.. songs.Where(s => IsOfALevel(s.Song))];
        // Each song meets only those before it, so a pair is reported once.
        for (var i = 0; i < songs.Length; i++)
            foreach (var other in songs[..i])
            {
                if (songs[i].Song.Files.Any(f => other.Song.Files.Any(o => LevelList.AreRelated(f.Name, o.Name))))
                    continue;
                // Overlapping rows count separately, so twelve shared notes in succession can
                // count as three.
                var shared = songs[i].Tunes.Count(other.Tunes.Contains);
                Figure.AtMost($"{songs[i].Song.Name}: rows of notes as in {other.Song.Name}", shared, 0, "", onlyShort: true);
            }
    }

    private static void CheckLevels(Source source, Heard[] songs)
    {
        foreach (var path in source.In(LevelSteps.Folder, ".txt"))
        foreach (var (file, text) in Content.LevelText.Versions(source, path))
        {
            var parts = file.Split('.');
            var goal = LevelList.Goals.FirstOrDefault(g => g.Level == parts[0]);
            var level = LevelPresses.Read(text);
            // Files without a goal are passed over, as are those without presses, which have no
            // pace or gap to judge.
            if (goal.Level is null || level.Presses.Count == 0)
                continue;
            if (goal.Silent == "")
                CheckAccents(file, level, songs);
            // The brief counts the level itself, played alone.
            if (parts.Length == 2)
            {
                // With a goal of 60 presses a minute, 75 miss it by 25 %, too much, and 50 by
                // about 17 %.
                var miss = 100 * Math.Abs(level.PerMinute / goal.PressesAMinute - 1);
                var name = FormattableString.Invariant($"{file}: {level.PerMinute:0} presses a minute, beside {goal.PressesAMinute}");
                Figure.AtMost(name, miss, MaxPaceMiss, "%", onlyShort: true);
            }
            Figure.AtLeast($"{file}: shortest time between presses", level.ShortestGap, MinSecondsBetweenPresses, "s", onlyShort: true);
        }
    }

    private static void CheckAccents(string file, LevelPresses level, Heard[] songs)
    {
        // A press belongs to the first song that is played to it. Presses without one are left out
        // of the share: of 100 presses, 80 with a song and 76 of those on its accents make 95 %.
        var measured = level
            .Presses.Select(p => (Press: p, Song: songs.FirstOrDefault(s => s.Accents.IsPlayedTo(p))))
            .Where(p => p.Song is not null)
            .ToArray();
        // Without this, the share would be zero divided by zero.
        if (measured.Length == 0)
            return;
        var share = 100.0 * measured.Count(p => p.Song!.Accents.Meet(p.Press)) / measured.Length;
        Figure.AtLeast($"{file}: presses on the music", share, MinShareOnMusic, "%", onlyShort: true);
    }
}
