using System.Text;

namespace Zomvara.Engine;

/// <summary>
/// Loads the content that the builder made, by path without extension ("Row/beat"). A missing or broken file is logged and replaced by a
/// visible stand-in. Loaded content is kept.
/// </summary>
public static class Resources
{
    private static readonly Dictionary<(Type, string), object?> cache = [];

    /// <summary>The folder of the built content.</summary>
    public static string folder { get; private set; } = "";

    /// <summary>The folder beside the program. A game that "run" made has nothing but the date of its build there.</summary>
    private static string ownFolder = "";

    internal static Texture2D[] LoadedTextures
    {
        get
        {
            lock (cache)
                return [.. cache.Values.OfType<Texture2D>()];
        }
    }

    public static string? FindFile(string path, params ReadOnlySpan<string> extensions)
    {
        // Players' files can name sounds and textures too, but only inside this folder.
        if (Path.IsPathRooted(path) || path.Split('/', '\\').Contains(".."))
            return null;
        return FindIn(folder, path, extensions) ?? (ownFolder == folder ? null : FindIn(ownFolder, path, extensions));
    }

    /// <summary>Loads a text file (".json", ".txt", ".zvlevel"), or returns null.</summary>
    public static string? LoadText(string path) => Cached<string>(path, () => ReadText(path));

    /// <summary>Reads a text file anew each time, for large texts that are rarely needed.</summary>
    public static string? ReadText(string path) =>
        FindFile(path, ".json", ".txt", ".zvlevel", "") is { } file ? File.ReadAllText(file, Encoding.UTF8) : null;

    public static Texture2D LoadTexture(string path) =>
        FindTexture(path)
        ?? Cached<Texture2D>(
            path + "?",
            () =>
            {
                Log.Error($"There is no picture \"{path}\"");
                return PictureFile.StandIn(path);
            }
        )!;

    /// <summary>The texture, or null. A missing one isn't logged.</summary>
    public static Texture2D? FindTexture(string path) =>
        Cached<Texture2D>(path, () => FindFile(path, ".png") is { } file ? PictureFile.Load(file, path) : null);

    /// <summary>
    /// A texture with its frames and animation clips. Without a sheet file it has a single frame, with the texture's name.
    /// </summary>
    public static SpriteSheet LoadSheet(string path) => FindSheet(path) ?? MakeSheet(path);

    public static SpriteSheet? FindSheet(string path)
    {
        // Widgets ask for their pictures in each frame, so a known one costs no memory.
        lock (cache)
            if (cache.TryGetValue((typeof(SpriteSheet), path), out var known))
                return (SpriteSheet?)known;
        return ReadSheet(path);
    }

    private static SpriteSheet MakeSheet(string path) => Cached<SpriteSheet>(path + "?", () => SingleFrame(path, LoadTexture(path)))!;

    private static SpriteSheet? ReadSheet(string path) =>
        Cached<SpriteSheet>(
            path,
            () =>
            {
                var file = ReadSheetFile(path);
                if (FindTexture(file is { Picture.Length: > 0 } ? file.Picture : path) is not { } texture)
                    return null;
                return file is null ? SingleFrame(path, texture) : new SpriteSheet(path, texture, file);
            }
        );

    /// <summary>The list of frames, or null if there is none or it is broken.</summary>
    private static SheetFile? ReadSheetFile(string path)
    {
        if (FindFile(path, SheetFile.Extension) is not { } file)
            return null;
        try
        {
            return SheetFile.Parse(File.ReadAllText(file));
        }
        catch (FormatException e)
        {
            Log.Error($"The sheet \"{path}\" is broken: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Finds a frame by its full path ("LevelEventIcons/Flash"), or a whole texture. A missing one gives null and isn't logged.
    /// </summary>
    public static Sprite? FindSprite(string path)
    {
        lock (cache)
            if (cache.TryGetValue((typeof(Sprite), path), out var known))
                return (Sprite?)known;
        var cut = path.LastIndexOf('/');
        var found = FindSheet(path)?.frames[0] ?? (cut > 0 ? FindSheet(path[..cut])?.Find(path[(cut + 1)..]) : null);
        lock (cache)
            cache[(typeof(Sprite), path)] = found;
        return found;
    }

    /// <summary>Loads a frame of a sheet ("Row/beat", "lit"), a frame by its full path, or a whole texture.</summary>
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

    /// <summary>Finds the content folder: beside the program, or in the build folder of the sources.</summary>
    internal static void Open(string? wanted)
    {
        cache.Clear();
        folder = ownFolder = wanted ?? Path.Combine(AppContext.BaseDirectory, "resources");
        if (wanted is not null || File.Exists(Path.Combine(folder, SoundIndex.FileName)))
            return;
        for (var up = new DirectoryInfo(AppContext.BaseDirectory); up is not null; up = up.Parent)
            if (Path.Combine(up.FullName, "build", "resources") is var built && Directory.Exists(built))
            {
                folder = built;
                return;
            }
    }

    private static string? FindIn(string place, string path, ReadOnlySpan<string> extensions)
    {
        foreach (var extension in extensions)
        {
            var file = Path.Combine(place, path + extension);
            if (File.Exists(file))
                return file;
        }
        return null;
    }

    private static SpriteSheet SingleFrame(string path, Texture2D texture)
    {
        var file = new SheetFile();
        file.Frames.Add(
            new SheetFrame(Path.GetFileName(path), 0, 0, texture.width, texture.height, texture.width / 2f, texture.height / 2f)
        );
        return new SpriteSheet(path, texture, file);
    }

    private static T? Cached<T>(string path, Func<T?> load)
        where T : class
    {
        lock (cache)
            if (cache.TryGetValue((typeof(T), path), out var old))
                return (T?)old;
        var loaded = load();
        lock (cache)
            cache[(typeof(T), path)] = loaded;
        return loaded;
    }
}
