namespace Zomvara;

/// <summary>The text of a level, with the name under which it is known.</summary>
/// <param name="isTutorial">The text is the lesson that comes before the level.</param>
/// <param name="storyClass">The level is written as this class. It has no text.</param>
public readonly record struct RequestedLevel(string text, string identifier, bool isTutorial = false, Type? storyClass = null)
{
    private const string Folder = "InternalLevels/";

    /// <summary>The identifier of a level's night version ends with this letter.</summary>
    private const string NightSuffix = "H";

    /// <summary>The level that <see cref="scnGame"/> was asked to load. Its text is empty when it cannot be read.</summary>
    public static RequestedLevel Find() =>
        scnGame.levelToLoadSource switch
        {
            LevelSource.ExternalPath => OfFile(scnGame.currentLevelPath ?? ""),
            LevelSource.CutscenesPath => OfCutscene(scnGame.internalIdentifier ?? ""),
            _ => OfStoryLevel(scnGame.internalIdentifier ?? ""),
        };

    /// <summary>The first of these built-in texts that exists, and its path. Its folder may be written in lower case.</summary>
    public static string? LoadLevelTextAsset(string?[]? candidates, out string? resolvedPath)
    {
        resolvedPath = null;
        if (candidates is null)
            return null;
        var tried = new List<string>();
        foreach (var candidate in candidates)
        {
            if (string.IsNullOrEmpty(candidate))
                continue;
            var slash = candidate.LastIndexOf('/');
            string[] paths = slash > 0 ? [candidate, candidate[..slash].ToLowerInvariant() + candidate[slash..]] : [candidate];
            foreach (var path in paths)
            {
                tried.Add(path);
                if (Resources.ReadText(path) is not { } text)
                    continue;
                Log.Info("[scnGame] level chart resolved: " + path);
                resolvedPath = path;
                return text;
            }
        }
        Log.Info("[scnGame] no level chart found. Tried: " + string.Join(", ", tried));
        return null;
    }

    private static RequestedLevel OfFile(string file)
    {
        try
        {
            if (file.EndsWith('.' + GC.ZVZipFileExtension, StringComparison.OrdinalIgnoreCase))
                scnGame.currentLevelPath =
                    Unpack(file) ?? throw new RefusedFileException(ZVString.Get("zvPackageInstaller.zvLevelNotFound"));
            return new RequestedLevel(LevelFiles.ReadLevel(scnGame.currentLevelPath ?? ""), file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
        {
            Log.Error($"[scnGame] {Path.GetFileName(file)} cannot be opened: {e.Message}");
            // These messages are about the package itself, so the player can do something about it.
            if (e is RefusedFileException or InvalidDataException)
                scnBase.levelError = FileErrors.Describe(e);
            return new RequestedLevel("", file);
        }
    }

    /// <summary>Unpacks into the folder for packages that are played but not installed. The next start of the game empties it.</summary>
    private static string? Unpack(string package)
    {
        var folder = ZVUtils.GetAvailableDirectoryName(
            Path.Combine(LevelValidation.TempLevelsFolder, ZVPackageInstaller.FolderNameOf(package))
        );
        ZipUtils.Unzip(package, folder);
        return ZVPackageInstaller.FindZVLevel(folder);
    }

    private static RequestedLevel OfCutscene(string name) =>
        new(LoadLevelTextAsset([scnBase.PathForCutscene(name)], out scnGame.currentLevelPath) ?? "", name);

    private static RequestedLevel OfStoryLevel(string id)
    {
        var day = id.TrimEnd('H');
        if (scnGame.attemptToLoadTutorial)
        {
            scnGame.attemptToLoadTutorial = false;
            if (FindText($"{id}/{id}.tutorial", $"{day}/{day}.tutorial.night") is { } tutorial)
            {
                if (GC.twoPlayerMode && ZVInput.actuallySwapped)
                    ZVInput.SwapP1AndP2Controls(changePersistence: false);
                return new RequestedLevel(tutorial, id + "Tutorial", isTutorial: true);
            }
        }
        var text = GC.twoPlayerMode ? FindText($"{id}/{id}.2p", $"{id}/{id}") : null;
        text ??= FindText($"{id}/{id}");
        if (text is null && id.EndsWith(NightSuffix, StringComparison.Ordinal))
            text = FindText($"{day}/{day}.night", $"{day}/{day}.night.night");
        return text is null ? new RequestedLevel("", id, storyClass: LevelSelector.GetLevelType(id)) : new RequestedLevel(text, id);
    }

    private static string? FindText(params string[] names)
    {
        var found = LoadLevelTextAsset([.. names.Select(static name => Folder + name)], out var path);
        if (found is not null)
            scnGame.currentLevelPath = path;
        return found;
    }
}
