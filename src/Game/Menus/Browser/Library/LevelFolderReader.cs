using System.Globalization;

namespace Zomvara;

/// <summary>Turns a level's folder into an entry of the list. It needs no scene and may run on any thread.</summary>
public static class LevelFolderReader
{
    public const string LocalLevelIdentifier = "Local";
    public const string SteamLevelIdentifier = "Steam";

    private const string MainName = "main";
    private const string TimePattern = "M/d/yyyy h:mm:ss tt";

    /// <summary>Under this key the cache knows a level.</summary>
    public static string KeyOf(string folder, bool fromSteam = false) =>
        $"{(fromSteam ? SteamLevelIdentifier : LocalLevelIdentifier)}/{NameOf(folder)}";

    /// <summary>
    /// Returns the level of a folder, or null if there is none. If its file has not changed since the cache knows it, the file isn't opened.
    /// </summary>
    public static CustomLevelData? Read(string folder, LevelCache cache, bool fromSteam = false, ulong publishedId = 0)
    {
        var key = KeyOf(folder, fromSteam);
        var level = new CustomLevelData(fromSteam) { path = folder, publishedId = publishedId };
        if (!FillFromCache(level, key, cache) && !FillFromFile(level))
            return null;
        cache.AddOrUpdate(key, level.settings);
        return level;
    }

    /// <summary>Completes an entry with what its level file says. Mistakes in the settings are mended as far as possible.</summary>
    public static void Fill(CustomLevelData level, string mainFile, ZVLevelData data)
    {
        var settings = data.settings;
        settings.firstSongFileName = data.GetFirstSongFileName();
        settings.firstSongoffset = data.GetFirstSongOffset();
        settings.bpm = data.GetSongBPM(settings.previewSongName);
        settings.lastModifiedTime = WriteTimeOf(mainFile);
        settings.mainZVLevelRelativePath = ZVUtils.GetRelativePath(mainFile, level.path);
        if (IsLegacy(mainFile))
            CompleteLegacy(ref settings, level.path);
        else
            LevelValidation.ForceSettingsValidation(level.path, ref settings);
        Fill(level, mainFile, settings);
    }

    private static bool FillFromCache(CustomLevelData level, string key, LevelCache cache)
    {
        if (!cache.TryGet(key, out var known) || LevelFiles.PathInside(level.path, known.mainZVLevelRelativePath) is not { } mainFile)
            return false;
        // The author has saved an old level under the name that levels have now.
        if (
            known.mainZVLevelRelativePath != LevelValidation.MainFilename
            && File.Exists(Path.Combine(level.path, LevelValidation.MainFilename))
        )
            return false;
        // A file that is gone has the time 1601, so it counts as changed.
        if (WriteTimeOf(mainFile) != known.lastModifiedTime)
            return false;
        Fill(level, mainFile, known);
        return true;
    }

    private static bool FillFromFile(CustomLevelData level)
    {
        try
        {
            if (ZVPackageInstaller.FindLevelFile(level.path) is not { } mainFile)
            {
                Log.Info("No zvlevel was found inside: " + level.path);
                return false;
            }
            var data = ZVLevelData.ReadAside(LevelFiles.ReadLevel(mainFile), onlySettings: true);
            if (data.errorName == LevelErrorName.LevelSettingsNull)
                throw new FormatException("its settings cannot be read");
            Fill(level, mainFile, data);
            return true;
        }
        catch (Exception e)
        {
            // Whatever is wrong with one level, the others are listed.
            Log.Error($"4 - Error loading {level.path} - Error desearializing: {e.Message}");
            return false;
        }
    }

    private static void Fill(CustomLevelData level, string mainFile, in ZVLevelSettings settings)
    {
        level.settings = settings;
        level.mainZVLevelFilePath = mainFile;
        level.isLegacyLevel = IsLegacy(mainFile);
        level.name = level.isLegacyLevel ? Path.GetFileNameWithoutExtension(mainFile) : settings.song;
    }

    /// <summary>Old levels tell little about themselves, so their folders do.</summary>
    private static void CompleteLegacy(ref ZVLevelSettings settings, string folder)
    {
        if (string.IsNullOrEmpty(settings.song))
            settings.song = Path.GetFileNameWithoutExtension(NameOf(folder));
        if (string.IsNullOrEmpty(settings.artist))
            settings.artist = Path.GetFileName(Path.GetDirectoryName(Path.TrimEndingDirectorySeparator(folder)));
        settings.canBePlayedOn = LevelPlayMode.BothModes;
    }

    private static bool IsLegacy(string mainFile) => Path.GetFileNameWithoutExtension(mainFile) != MainName;

    private static string NameOf(string folder) => Path.GetFileName(Path.TrimEndingDirectorySeparator(folder));

    private static string WriteTimeOf(string file) => SafeFile.WrittenAt(file).ToString(TimePattern, CultureInfo.InvariantCulture);
}
