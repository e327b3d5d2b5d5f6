namespace Zomvara.Content;

/// <summary>A step for each song. It depends on the song's own text and on the instruments that it plays.</summary>
public static class SongSteps
{
    /// <summary>The weight of one second of one track.</summary>
    private const double WeightOfTrackSecond = .1;

    /// <summary>The songs in the order in which a new player hears them. What isn't in this list comes last.</summary>
    private const string OrderPath = SoundPlaces.SongFolder + "order.list";

    public static IEnumerable<Step> List(Source source)
    {
        var instruments = SoundPlaces.ReadInstruments(source);
        string[] order = source.Has(OrderPath) ? [.. source.Rows(OrderPath).Select(static row => row.Words[0])] : [];
        foreach (var path in source.In(SoundPlaces.SongFolder, ".txt"))
        {
            var place = Array.IndexOf(order, Path.GetFileNameWithoutExtension(path));
            yield return StepFor(source, path, instruments) with
            {
                Turn = place < 0 ? order.Length : place,
            };
        }
    }

    public static Song Read(Source source, string path) =>
        SongArranger.Read(Path.GetFileNameWithoutExtension(path), SoundPlaces.Lines(source, path));

    /// <summary>All of a song as an Ogg Vorbis file.</summary>
    public static byte[] Render(Source source, string path)
    {
        var song = Read(source, path);
        return SoundPlaces.Ogg(SongPlayer.Play(song, SoundPlaces.ReadInstruments(source)), song.IsLoop);
    }

    /// <summary>The instruments of a song, as text.</summary>
    public static string VoicesOf(Song song, Instruments instruments) =>
        string.Concat(
            song.Tracks.Select(t => t.Value.Word("voice"))
                .Distinct()
                .Select(v => $"{v} {instruments.Find(v, new SourceLine(song.Name, 0, v))}\n")
        );

    public static double WeightOf(Song song) => 1 + song.Notes.Count * SongPlayer.LengthOf(song) / StereoSound.Rate * WeightOfTrackSecond;

    private static Step StepFor(Source source, string path, Instruments instruments)
    {
        try
        {
            var song = Read(source, path);
            return new Step(path, [path], typeof(SongSteps), output => Make(song, instruments, output))
            {
                Uses = VoicesOf(song, instruments),
                Weight = WeightOf(song),
                Notes = [.. song.Files.Select(file => NoteOf(song, file))],
                LateFiles = [.. song.Files.Select(PathOf)],
            };
        }
        catch (ContentError e)
        {
            return Step.Faulty(path, e);
        }
    }

    /// <summary>Most songs are one file; some are cut into several, or written twice with different tracks.</summary>
    private static void Make(Song song, Instruments instruments, StepOutput output)
    {
        foreach (var version in song.Files.GroupBy(f => f.Mute))
        {
            var next = version.Any(f => f.Next == 0) ? 0 : version.Max(f => f.Next);
            var sound = SongPlayer.Play(version.Key == "" ? song : song.Without(version.Key, next), instruments);
            foreach (var file in version)
            {
                var (start, end) = SongPlayer.SpanOf(song, file);
                var part = end - start == sound.Length ? sound : sound.Slice(start, end - start);
                output.Write(PathOf(file), SoundPlaces.Ogg(part, song.IsLoop));
            }
        }
    }

    private static string PathOf(SongFile file) => $"{SoundPlaces.MusicOutput}/{file.Name}.ogg";

    /// <summary>What the tables say of a song. It is known before the song is played, so the game can begin without it.</summary>
    private static string NoteOf(Song song, SongFile file)
    {
        var (start, end) = SongPlayer.SpanOf(song, file);
        var entry = new SoundEntry(file.Name, PathOf(file), end - start, 2, StereoSound.Rate);
        var beat = (double)(song.Sample(song.Bars[file.First - 1]) - start) / StereoSound.Rate;
        return new BuiltSound(entry, new SoundOffset(file.Name, SoundPlaces.MusicOutput, beat, 1, (int)song.Settings["again"])).ToNote();
    }
}
