/*
 * Renders a song to a WAV file, then prints its measurements and how well the presses of the
 * levels fit its notes. Run finds the content folder, reads and plays the song, and passes each
 * level from LevelsFor through LevelPresses and SongAccents to the second Print. The limits in the
 * printed texts are for the reader: missing them doesn't change the exit code.
 */
namespace Zomvara.Content;

/// <summary>"song SONG.txt OUT.wav": renders one song as the build does, and prints what a composer wants to know of it.</summary>
public static class SongCommand
{
    public static int Run(string path, string wavPath)
    {
        try
        {
            var source = new Source(ContentFolder(path));
            // From here on the path is relative to the content folder, with forward slashes like
            // the source's own paths. ContentFolder needs the path as it was given, so it goes
            // first.
            path = Path.GetRelativePath(source.Folder, Path.GetFullPath(path)).Replace('\\', '/');
            var song = SongSteps.Read(source, path);
            var instruments = SoundPlaces.ReadInstruments(source);
            // The meter listens while the song is played, and SongFigures asks it for results, so
            // it can be measured only after Play.
            var meter = new LeadMeter(song);
            var sound = SongPlayer.Play(song, instruments, meter.Listen);
            // Written before the levels are read, so a mistake in a chart still leaves the sound
            // to listen to.
            File.WriteAllBytes(wavPath, WavFile.Write(sound));
            Print(song, new SongFigures(song, sound, meter));
            var accents = new SongAccents(song, instruments);
            foreach (var (file, text) in LevelsFor(source, path))
                Print(file, LevelPresses.Read(text), accents);
            return 0;
        }
        catch (ContentError e)
        {
            Console.Error.WriteLine($"{e.File}({e.Line}): {e.Message}");
            return 1;
        }
    }

    /// <summary>The folder above the song that holds the instruments.</summary>
    private static string ContentFolder(string path)
    {
        // Climbs from the song's own folder; above the root GetDirectoryName gives null, which
        // ends the search.
        var folder = Path.GetDirectoryName(Path.GetFullPath(path));
        while (folder is not null && !File.Exists(Path.Combine(folder, SoundPlaces.InstrumentsPath)))
            folder = Path.GetDirectoryName(folder);
        return folder ?? throw new ContentError(path, 0, $"no folder above this file has {SoundPlaces.InstrumentsPath}");
    }

    /// <summary>The level files that could play the song. A package's song is known to its own level only.</summary>
    private static IEnumerable<(string File, string Text)> LevelsFor(Source source, string path)
    {
        var isPackaged = Path.GetFileName(path) == PackageSteps.SongName;
        var charts = isPackaged ? [path.Replace(PackageSteps.SongName, PackageSteps.LevelName)] : source.In(LevelSteps.Folder, ".txt");
        return charts.SelectMany(chart => LevelText.Versions(source, chart));
    }

    private static void Print(Song song, SongFigures figures)
    {
        // 125.5 seconds are printed as 2:05.5.
        Line($"{song.Name}: {(int)figures.Seconds / 60}:{figures.Seconds % 60:00.0}");
        Line($"  loudness {figures.Loudness:0.0} LUFS, target {figures.Target:0.0}");
        Line($"  true peak {figures.TruePeak:0.0} dB, at most -1");
        Line($"  lead over the rest, 300 to 4000 Hz: {figures.Lead:0.0} dB, at least 2, also in each section with a tune");
        foreach (var s in figures.Sections)
            Line($"    bar {s.Bar, 3} {s.Section, -8} {s.Decibels, 5:0.0} dB  {s.Lead}{(s.IsTune ? "" : " (no tune)")}");
        Line($"  loudest to quietest four bars: {figures.Dynamics:0.0} LU, at least 4");
        // One mark for each LU above -45, so -14 draws 31; values outside the range are clamped,
        // as a negative count would throw.
        foreach (var (bar, loudness) in figures.Curve)
            Line($"    bar {bar, 3} {loudness, 6:0.0} {new string('#', (int)Math.Clamp(loudness + 45, 0, 45))}");
        if (song.Unplayed.Count > 0)
            Line($"  never played: {string.Join(", ", song.Unplayed)}");
    }

    private static void Print(string file, LevelPresses level, SongAccents accents)
    {
        var presses = level.Presses.Where(accents.IsPlayedTo).ToArray();
        // Levels that play other songs are passed over, which also keeps the share below from
        // dividing by zero.
        if (presses.Length == 0)
            return;
        var misses = presses.Where(p => !accents.Meet(p)).ToArray();
        var share = 100.0 * (presses.Length - misses.Length) / presses.Length;
        // The presses a minute are those of the whole level, the share only of presses to this
        // song. With 40 presses and 2 misses it is 95.
        Line($"  {file}: {level.PerMinute:0} presses a minute; {share:0} % of {presses.Length} on the music, at least 95");
        if (misses.Length > 0)
            Line($"    beside it: {string.Join(", ", misses.Select(m => m.Place))}");
    }

    /// <summary>
    /// Takes the text unformatted, so that numbers get a decimal point whatever the system's
    /// culture.
    /// </summary>
    private static void Line(FormattableString text) => Console.WriteLine(FormattableString.Invariant(text));
}
