using System.IO.Compression;
using System.Text;

namespace Zomvara.Content;

/// <summary>Levels as players pass them on: a folder with a level and perhaps a song of its own becomes one ".zvzip".</summary>
public static class PackageSteps
{
    /// <summary>The source of a song that belongs to the package. Its level plays it as "song.ogg".</summary>
    public const string SongName = "song.txt";
    public const string LevelName = "main.txt";

    private const string Folder = "packages/";

    /// <summary>A fixed file time: a package that is built twice has the same bytes.</summary>
    private static readonly DateTimeOffset birthday = new(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public static IEnumerable<Step> List(Source source)
    {
        var instruments = SoundPlaces.ReadInstruments(source);
        foreach (var path in source.In(Folder, "/" + LevelName))
        {
            var folder = path[..^LevelName.Length];
            var songPath = folder + SongName;
            var step = new Step(folder, source.In(folder), typeof(PackageSteps), output => Make(source, folder, output));
            yield return source.Has(songPath) ? WithSong(step, source, songPath, instruments) : step;
        }
    }

    private static Step WithSong(Step step, Source source, string path, Instruments instruments)
    {
        try
        {
            var song = SongSteps.Read(source, path);
            return step with { Uses = SongSteps.VoicesOf(song, instruments), Weight = SongSteps.WeightOf(song) };
        }
        catch (ContentError e)
        {
            return Step.Faulty(path, e);
        }
    }

    private static void Make(Source source, string folder, StepOutput output)
    {
        using var archive = new MemoryStream();
        using (var package = new ZipArchive(archive, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (file, text) in LevelText.Versions(source, folder + LevelName))
                Add(file, Encoding.UTF8.GetBytes(text));
            foreach (var path in source.In(folder))
            {
                var name = path[folder.Length..];
                if (name == SongName)
                    Add("song.ogg", SongSteps.Render(source, path));
                else if (name != LevelName)
                    Add(name, source.Bytes(path));
            }

            void Add(string name, byte[] bytes)
            {
                var entry = package.CreateEntry(name, CompressionLevel.SmallestSize);
                entry.LastWriteTime = birthday;
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        output.Write($"Packages/{Path.GetFileName(folder.TrimEnd('/'))}.zvzip", archive.ToArray());
    }
}
