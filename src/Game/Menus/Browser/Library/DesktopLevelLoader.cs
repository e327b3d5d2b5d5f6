namespace Zomvara;

/// <summary>
/// Fills the list of levels, and loads picture and song of the level that is shown. The folders and the cache are read in the background,
/// one task after the other, so that no frame waits for thousands of levels.
/// </summary>
public static class DesktopLevelLoader
{
    private const string CacheFileName = "LevelsCache.zv";

    /// <summary>A picture that takes more memory is not shown: it would be for a few pixels on the screen. One of the largest screens fits.</summary>
    private const long MaxPreviewBytes = 34L << 20;

    /// <summary>The list keeps many icons.</summary>
    private const long MaxIconBytes = 2L << 20;

    private static LevelCache? cache;
    private static Task work = Task.CompletedTask;
    private static Routine? songLoad;

    public static string CacheLevelsFilePath => Path.Combine(Persistence.DataPath, CacheFileName);

    /// <summary>The song of a level is being read. <see cref="CancelSongLoad"/> ends that.</summary>
    public static bool isLoadingSong => songLoad is { isDone: false };

    internal static void ResetStatics()
    {
        cache = null;
        work = Task.CompletedTask;
        songLoad = null;
    }

    // The cache

    public static Task InitializeCacheLevelsDict() => Run(static cache => cache.Read());

    public static Task AddOrUpdateLevelCache(string levelKey, ZVLevelSettings settings) =>
        Run(cache => cache.AddOrUpdate(levelKey, settings));

    /// <summary>Forgets the levels that the last scans did not find.</summary>
    public static Task RemoveUnusedLevelsCacheFromDict() => Run(static cache => cache.RemoveUnused());

    public static Task SaveCacheLevelsDict() => Run(static cache => cache.Save());

    // The list

    /// <summary>Adds the levels of a folder to the browser's list. Each direct sub-folder may hold one.</summary>
    public static IEnumerator<Wait> LoadLevelsPreviewFromPath(string levelsFolder) => LoadLevels([], levelsFolder);

    /// <summary>Adds the levels of installed workshop items to the browser's list, and then those of a folder.</summary>
    public static IEnumerator<Wait> LoadLevels(IReadOnlyList<WorkshopFolder> items, string levelsFolder)
    {
        var found = new List<CustomLevelData>();
        var reading = Run(cache =>
        {
            foreach (var (id, folder) in items)
                Add(LevelFolderReader.Read(folder, cache, fromSteam: true, id));
            foreach (var folder in FoldersIn(levelsFolder))
                Add(LevelFolderReader.Read(folder, cache));
        });
        yield return Wait.For(reading);
        // The player may have left the browser meanwhile.
        scnCLS.instance?.levelsData.AddRange(found);

        void Add(CustomLevelData? level)
        {
            if (level is not null)
                found.Add(level);
        }
    }

    /// <summary>Reads a level again, and hands it over if its file was changed since. Its author may work on it.</summary>
    public static IEnumerator<Wait> ReadAgain(CustomLevelData level, Action<CustomLevelData> onChanged)
    {
        CustomLevelData? read = null;
        yield return Wait.For(Run(cache => read = LevelFolderReader.Read(level.path, cache, level.isFromSteam, level.publishedId)));
        if (read is not null && read.settings.lastModifiedTime != level.settings.lastModifiedTime)
            onChanged(read);
    }

    // The level that is shown

    /// <summary>Loads the preview image and the preview song of a level. The browser gets them when they are ready.</summary>
    public static IEnumerator<Wait> LoadPendingLevelFiles(CustomLevelData? level, bool onlyPreviewSong)
    {
        if (level is null || scnCLS.instance is not { } browser)
            yield break;
        var (folder, settings) = (level.path, level.settings);
        if (!onlyPreviewSong && LoadImageFromPath(GetValidImageInPath(folder, settings.previewImageName)) is { } image)
        {
            // A level whose picture is too large can be played all the same.
            var isShown = Fits(image, MaxPreviewBytes);
            for (var preparing = image.Prepare(); isShown && preparing.MoveNext(); )
                yield return preparing.Current;
            image.filter = Engine.TextureFilter.Bilinear;
            browser.AddLevelFileDataToCache(isShown ? image : null, folder);
        }
        if ((LevelFiles.Find(folder, settings.previewSongName) ?? LevelFiles.Find(folder, settings.firstSongFileName)) is { } song)
            LoadAudioClipToLevel(song, folder, settings.previewSongStartTime);
    }

    /// <summary>Returns the path of a picture of the level, or an empty text for what is no picture, doesn't exist or lies elsewhere.</summary>
    public static string GetValidImageInPath(string folder, string? imageName) =>
        LevelFiles.IsImageFile(imageName) ? LevelFiles.Find(folder, imageName) ?? "" : "";

    /// <summary>Loads an icon of a level in the background and hands it over. A damaged one is logged, and nothing happens.</summary>
    public static IEnumerator<Wait> LoadImageAsyncFromPath(string path, Action<Texture2D> onLoaded)
    {
        if (LoadImageFromPath(path) is not { } image || !Fits(image, MaxIconBytes))
            yield break;
        for (var preparing = image.Prepare(); preparing.MoveNext(); )
            yield return preparing.Current;
        onLoaded(image);
    }

    /// <summary>Opens a picture. Its pixels are read at the first draw, or in the background by <see cref="Texture2D.Prepare"/>.</summary>
    public static Texture2D? LoadImageFromPath(string path) => path == "" ? null : PictureFile.Find(path);

    /// <summary>Reads a song in the background up to the end of its preview, and gives it to the level's pending data. Only the latest song arrives.</summary>
    public static void LoadAudioClipToLevel(string songPath, string levelFolder, float startTime)
    {
        CancelSongLoad();
        if (scnCLS.instance is not { } browser)
            return;
        if (ZVUtils.GetAudioType(Path.GetExtension(songPath)) == AudioType.Unknown)
        {
            Log.Warning("Extension from preview song file is not supported: " + songPath);
            browser.previewSongPlayer?.Stop(0);
            return;
        }
        songLoad = browser.StartRoutine(LoadSong(browser, songPath, levelFolder, startTime + PreviewSongPlayer.MaxSeconds));
    }

    /// <summary>Makes sure that the song that is being read doesn't arrive.</summary>
    public static void CancelSongLoad()
    {
        songLoad?.Stop();
        songLoad = null;
    }

    private static bool Fits(Texture2D image, long maxBytes)
    {
        if (4L * image.width * image.height <= maxBytes)
            return true;
        Log.Warning($"The picture {image.name} is too large to be shown: {image.width} x {image.height}");
        return false;
    }

    private static IEnumerator<Wait> LoadSong(scnCLS browser, string path, string levelFolder, float endTime)
    {
        var opening = AudioClip.Open(path);
        yield return Wait.For(opening);
        var clip = opening.Result;
        try
        {
            if (!Audio.NotesOnly)
            {
                var loading = clip.Load();
                yield return Wait.Until(() => loading.IsCompleted || clip.ReadyLength > endTime);
                clip.StopLoading();
                yield return Wait.For(loading);
            }
        }
        finally
        {
            // When the player goes on, nobody needs the rest, and the level that starts may need the processor.
            clip.StopLoading();
        }
        var known = browser.lastLevelsPendingData;
        if (clip.Samples == 0 || !known.Remove(levelFolder, out var pending))
            yield break;
        pending.clip = clip;
        // Now it is the latest one.
        known[levelFolder] = pending;
        browser.ForgetOldLevelFiles();
    }

    private static IEnumerable<string> FoldersIn(string levelsFolder) =>
        Directory.Exists(levelsFolder)
            ? Directory.EnumerateDirectories(levelsFolder).Where(static folder => !ZVPackageInstaller.IsUnfinished(folder))
            : [];

    /// <summary>Does this with the cache when everything before it is done. An error is logged and ends only this.</summary>
    private static Task Run(Action<LevelCache> step)
    {
        cache ??= new LevelCache(CacheLevelsFilePath);
        var known = cache;
        return work = work.ContinueWith(
            _ =>
            {
                try
                {
                    step(known);
                }
                catch (Exception e)
                {
                    Log.Error("[DesktopLevelLoader] " + e);
                }
            },
            TaskScheduler.Default
        );
    }
}
