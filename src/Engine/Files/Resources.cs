using System.Text;

namespace Zomvara.Engine;

/// <summary>
/// What the builder made, by path without extension ("Row/beat"). What is missing or broken costs one log line and a stand-in that can
/// be seen. Everything is kept once loaded, until <see cref="Forget"/>.
/// </summary>
public static class Resources
{
    private static readonly Dictionary<(Type, string), object?> kept = [];

    /// <summary>The folder of the built content.</summary>
    public static string folder { get; private set; } = "";

    public static string? FindFile(string path, params ReadOnlySpan<string> extensions)
    {
        // Players' files name sounds and pictures too: they never lead out of the folder.
        if (Path.IsPathRooted(path) || path.Split('/', '\\').Contains(".."))
            return null;
        foreach (var extension in extensions)
        {
            var file = Path.Combine(folder, path + extension);
            if (File.Exists(file))
                return file;
        }
        return null;
    }

    /// <summary>A text (".json", ".txt", ".zvlevel"), or nothing.</summary>
    public static string? LoadText(string path) =>
        Keep<string>(
            path,
            () => FindFile(path, ".json", ".txt", ".zvlevel", "") is { } file ? File.ReadAllText(file, Encoding.UTF8) : null
        );

    public static byte[]? LoadBytes(string path) => FindFile(path, "", ".bytes") is { } file ? File.ReadAllBytes(file) : null;

    public static Texture2D LoadTexture(string path) =>
        FindTexture(path)
        ?? Keep<Texture2D>(
            path + "?",
            () =>
            {
                Log.Error($"There is no picture \"{path}\"");
                return PictureFile.StandIn(path);
            }
        )!;

    /// <summary>The picture, or nothing and no log line.</summary>
    public static Texture2D? FindTexture(string path) =>
        Keep<Texture2D>(path, () => FindFile(path, ".png") is { } file ? PictureFile.Load(file, path) : null);

    /// <summary>A picture with its frames and clips; one without a sheet is a single frame of its own name.</summary>
    public static SpriteSheet LoadSheet(string path) =>
        FindSheet(path) ?? Keep<SpriteSheet>(path + "?", () => SingleFrame(path, LoadTexture(path)))!;

    public static SpriteSheet? FindSheet(string path) =>
        Keep<SpriteSheet>(
            path,
            () =>
            {
                if (FindTexture(path) is not { } texture)
                    return null;
                if (FindFile(path, SheetFile.Extension) is not { } file)
                    return SingleFrame(path, texture);
                try
                {
                    return new SpriteSheet(path, texture, SheetFile.Parse(File.ReadAllText(file)));
                }
                catch (FormatException e)
                {
                    Log.Error($"The sheet \"{path}\" is broken: {e.Message}");
                    return SingleFrame(path, texture);
                }
            }
        );

    /// <summary>A frame by its whole path ("LevelEventIcons/Flash"), a picture of its own, or nothing and no log line.</summary>
    public static Sprite? FindSprite(string path)
    {
        if (FindSheet(path) is { } picture)
            return picture.frames[0];
        var cut = path.LastIndexOf('/');
        return cut > 0 ? FindSheet(path[..cut])?.Find(path[(cut + 1)..]) : null;
    }

    /// <summary>A frame of a sheet ("Row/beat", "lit"), a frame by its whole path, or a whole picture.</summary>
    public static Sprite LoadSprite(string path, string? frame = null)
    {
        if (frame is null)
            return FindSprite(path) ?? LoadSheet(path).frames[0];
        var sheet = LoadSheet(path);
        if (sheet.Find(frame) is { } found)
            return found;
        Log.Error($"The sheet \"{path}\" has no frame \"{frame}\"");
        return sheet.frames[0];
    }

    /// <summary>Drops what was loaded from this path, or everything.</summary>
    public static void Forget(string? path = null)
    {
        if (path is null)
            kept.Clear();
        else
            foreach (var key in kept.Keys.Where(k => k.Item2 == path || k.Item2 == path + "?").ToArray())
                kept.Remove(key);
    }

    /// <summary>Beside the program, or where a build of the sources leaves it.</summary>
    internal static void Open(string? wanted)
    {
        kept.Clear();
        folder = wanted ?? Path.Combine(AppContext.BaseDirectory, "resources");
        if (wanted is not null || Directory.Exists(folder))
            return;
        for (var up = new DirectoryInfo(AppContext.BaseDirectory); up is not null; up = up.Parent)
            if (Path.Combine(up.FullName, "build", "resources") is var built && Directory.Exists(built))
            {
                folder = built;
                return;
            }
    }

    private static SpriteSheet SingleFrame(string path, Texture2D texture)
    {
        var file = new SheetFile();
        file.Frames.Add(
            new SheetFrame(Path.GetFileName(path), 0, 0, texture.width, texture.height, texture.width / 2f, texture.height / 2f)
        );
        return new SpriteSheet(path, texture, file);
    }

    private static T? Keep<T>(string path, Func<T?> load)
        where T : class
    {
        lock (kept)
            if (kept.TryGetValue((typeof(T), path), out var old))
                return (T?)old;
        var loaded = load();
        lock (kept)
            kept[(typeof(T), path)] = loaded;
        return loaded;
    }
}
