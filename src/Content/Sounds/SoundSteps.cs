/*
 * Lists the build steps for songs and short sounds and does their work. A song's step reads its
 * text and the instruments, plays it with SongPlayer and writes one Ogg file for each entry in its
 * Files. The last step renders the effects in parallel, then works out length and beat of the song
 * files from their texts alone, without playing them. Both kinds of result meet in one dictionary,
 * from which the index and the two JSON tables are written, so the tables must come last.
 */
using System.Collections.Concurrent;

namespace Zomvara.Content;

/// <summary>Everything heard: a step for each song, and one for all short sounds with the tables that name them.</summary>
public static class SoundSteps
{
    public const string SongFolder = "songs/",
        MusicFolder = "Music",
        SoundFolder = "sounds/";

    public const string InstrumentsPath = SoundFolder + "instruments.txt";

    private const string GameSoundsPath = SoundFolder + "game-sounds.txt";

    private static readonly string[] code = ["Sounds", "Songs"];

    public static IEnumerable<Step> List(Source source)
    {
        var songs = source.In(SongFolder, ".txt");
        // The longest song first: it decides how long the whole build takes.
        foreach (var path in songs.OrderByDescending(p => source.Bytes(p).Length))
            yield return new Step(path, [path, InstrumentsPath], code, output => PlayFiles(source, path, output));
        // The songs belong to this step's inputs as well, because MakeSounds reads their texts for
        // lengths and offsets.
        yield return new Step("sounds", [.. songs, .. source.In(SoundFolder)], code, output => MakeSounds(source, songs, output));
    }

    /// <summary>Plays a song's text into an Ogg Vorbis file.</summary>
    public static byte[] PlaySong(Source source, string path)
    {
        var song = ReadSong(source, path);
        return Ogg(SongPlayer.Play(song, ReadInstruments(source)), song.IsLoop);
    }

    /// <summary>Most songs are one file; some are cut into several, or written twice with different tracks.</summary>
    private static void PlayFiles(Source source, string path, StepOutput output)
    {
        var song = ReadSong(source, path);
        var instruments = ReadInstruments(source);
        // Files that mute the same tracks share one rendering, so a song cut into three parts with
        // equal Mute is played once and sliced three times.
        foreach (var version in song.Files.GroupBy(f => f.Mute))
        {
            var sound = SongPlayer.Play(version.Key == "" ? song : song.Without(version.Key), instruments);
            foreach (var file in version)
            {
                // The span comes from the whole song, not from the muted version, so it agrees
                // with the length that MakeSounds puts into the index.
                var (start, end) = SongPlayer.SpanOf(song, file);
                // A file that covers the whole song uses the rendering as it is, without a copy.
                var part = end - start == sound.Length ? sound : sound.Slice(start, end - start);
                output.Write($"{MusicFolder}/{file.Name}.ogg", Ogg(part, song.IsLoop));
            }
        }
    }

    public static Instruments ReadInstruments(Source source) => Instruments.Read(Lines(source, InstrumentsPath));

    /// <summary>
    /// The song is named after its file: "songs/dawn.txt" gives "dawn".
    /// </summary>
    public static Song ReadSong(Source source, string path) =>
        SongArranger.Read(Path.GetFileNameWithoutExtension(path), Lines(source, path));

    /// <summary>Every short sound; its folder is the name of its file.</summary>
    public static List<Effect> ReadEffects(Source source, Instruments instruments) =>
        EffectList.Read(
            instruments,
            source
                .In(SoundFolder, ".txt")
                .Where(p => char.IsUpper(Path.GetFileName(p)[0]))
                .Select(p => ("Sfx/" + Path.GetFileNameWithoutExtension(p), Lines(source, p)))
        );

    private static IEnumerable<SourceLine> Lines(Source source, string path) => SoundSource.Lines(path, source.Lines(path));

    private static byte[] Ogg(StereoSound sound, bool isLoop)
    {
        using var file = new MemoryStream();
        VorbisWriter.Write(file, [sound.Left, sound.Right], StereoSound.Rate, isLoop: isLoop);
        return file.ToArray();
    }

    private static void MakeSounds(Source source, string[] songs, StepOutput output)
    {
        var recordings = new Recordings(source);
        // ReadEffects takes only texts whose file name starts with a capital letter, which leaves
        // out instruments.txt and game-sounds.txt.
        var effects = ReadEffects(source, ReadInstruments(source));
        // Filled by several threads at once, hence the concurrent type. Names are the keys: if two
        // sounds share one, the later entry replaces the earlier, and songs come after the
        // effects.
        var made = new ConcurrentDictionary<string, (SoundEntry Entry, SoundOffset Offset)>();
        Parallel.ForEach(
            effects,
            effect =>
            {
                var (sound, beat) = EffectPlayer.Play(effect, recordings.Play);
                // Loops are long; everything else must be ready at once.
                var loops = effect.Settings["loop"] > 0;
                var path = $"{effect.Folder}/{effect.Name}{(loops ? ".ogg" : ".wav")}";
                output.Write(path, loops ? Ogg(sound, isLoop: true) : WavFile.Write(sound));
                // The beat changes from samples to seconds here: 4800 becomes .1. Without a
                // "volume" the effect gets 1.
                made[effect.Name] = (
                    new SoundEntry(effect.Name, path, sound.Length, sound.IsMono ? 1 : 2, StereoSound.Rate),
                    new SoundOffset(effect.Name, effect.Folder, (double)beat / StereoSound.Rate, effect.Settings.Get("volume", 1))
                );
            }
        );
        foreach (var path in songs)
        {
            var song = ReadSong(source, path);
            foreach (var file in song.Files)
            {
                var (start, end) = SongPlayer.SpanOf(song, file);
                // First counts bars from 1. The difference is the time in the file before its
                // first bar begins, which is 0 if the span starts right at that bar.
                var beat = (double)(song.Sample(song.Bars[file.First - 1]) - start) / StereoSound.Rate;
                made[file.Name] = (
                    new SoundEntry(file.Name, $"{MusicFolder}/{file.Name}.ogg", end - start, 2, StereoSound.Rate),
                    new SoundOffset(file.Name, MusicFolder, beat, 1, (int)song.Settings["again"])
                );
            }
        }

        var index = new SoundIndex();
        foreach (var (entry, _) in made.Values)
            index.Add(entry);
        output.Write(SoundIndex.FileName, index.Write());
        // The order of the values depends on the threads; Offsets sorts them by name, so the table
        // comes out the same in every build.
        output.Write("ZVSongOffsets.json", SoundTables.Offsets(made.Values.Select(m => m.Offset)));
        // A role that names a sound missing from the dictionary raises an error, so both loops
        // above must have finished.
        output.Write("ZVGameSounds.json", SoundTables.GameSounds(Lines(source, GameSoundsPath), made.ContainsKey));
    }
}
