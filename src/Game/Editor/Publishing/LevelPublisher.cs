using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Gathers a level and all that it uses in a folder of its own, ready to be packed or uploaded. It works on a copy, so the open level stays
/// as it is whatever happens.
/// </summary>
public sealed class LevelPublisher(string levelPath, ZVLevelData level)
{
    private const string Ogg = ".ogg";
    private const int MaxNameLength = 250;
    private const string Texts = "editor.PublishLevel.";

    private readonly string from = Path.GetDirectoryName(Path.GetFullPath(levelPath))!;

    /// <summary>Where each file in the new folder comes from. To many systems, "Song.OGG" is the same file as "song.ogg".</summary>
    private readonly Dictionary<string, string> sources = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The level as it will be published.</summary>
    public ZVLevelData level { get; } = level;

    /// <summary>The new folder. It is deleted after the export, or by the next start of the game.</summary>
    public string folder { get; private set; } = "";

    /// <summary>What keeps the level from being published, for the author. Null while nothing does.</summary>
    public string? problem { get; private set; }

    /// <summary>Everything is in the folder. False also if a file couldn't be written there.</summary>
    public bool isComplete { get; private set; }

    public string[] files => Directory.GetFiles(folder);

    /// <summary>The level has a file of its own for two players, and it isn't there.</summary>
    public bool Separate2PLevelFileIsMissing =>
        level.settings is { canBePlayedOn: LevelPlayMode.BothModes, separate2PLevelFilename: { Length: > 0 } name }
        && LevelFiles.Find(from, name) is null;

    /// <param name="encoder">Converts the preview song.</param>
    /// <param name="progress">Gets the song's name and how many per cent of it are converted.</param>
    public IEnumerator<Wait> Gather(AudioclipToOggEncoder encoder, Action<string, float> progress)
    {
        using var steps = GatherFiles(encoder, progress);
        while (Advance(steps))
            yield return steps.Current;
    }

    /// <summary>Names that some systems can't have, or that are hidden there.</summary>
    public static bool IsPublishable(string name) =>
        name.Length <= MaxNameLength
        && !name.StartsWith('.')
        && name.Trim(' ', '.') != ""
        && !name.Any(char.IsControl)
        && !LevelValidation.InvalidFileNameChars.Any(name.Contains)
        && !LevelValidation.InvalidFileNames.Contains(name);

    /// <summary>The tags under which the workshop lists a level.</summary>
    public static string[] TagsOf(in ZVLevelSettings settings)
    {
        var approval = EditorWebServices.ApprovalOf(settings.artist);
        var tags = (settings.tags ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries).ToList();
        tags.Add(
            settings.difficulty switch
            {
                LevelDifficulty.Medium => "Medium",
                LevelDifficulty.Tough => "Tough",
                LevelDifficulty.VeryTough => "Very Tough",
                _ => "Easy",
            }
        );
        if (settings.seizureWarning)
            tags.Add("Seizure Warning");
        if (approval is ApprovalLevel.Pending or ApprovalLevel.Declined)
        {
            if (settings.specialArtistType == SpecialArtistType.PublicLicense)
                tags.Add("Public License");
            else if (settings.specialArtistType == SpecialArtistType.AuthorIsArtist)
                tags.Add("Composed by me");
            else if (approval == ApprovalLevel.Pending)
                tags.Add("New Artist");
        }
        if (settings.canBePlayedOn is LevelPlayMode.TwoPlayerOnly or LevelPlayMode.BothModes)
            tags.Add("Multiplayer");
        if (settings.canBePlayedOn is LevelPlayMode.OnePlayerOnly or LevelPlayMode.BothModes)
            tags.Add("Singleplayer");
        return [.. tags];
    }

    /// <summary>False at the end, or if the disk is full, say.</summary>
    private bool Advance(IEnumerator<Wait> steps)
    {
        try
        {
            return steps.MoveNext();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The level's files cannot be gathered in {folder}: {e.Message}");
            problem = $"{ZVString.Get(Texts + "errorExporting")} {FileErrors.Describe(e)}";
            return false;
        }
    }

    private IEnumerator<Wait> GatherFiles(AudioclipToOggEncoder encoder, Action<string, float> progress)
    {
        if (Separate2PLevelFileIsMissing)
        {
            level.settings.canBePlayedOn = LevelPlayMode.OnePlayerOnly;
            level.settings.separate2PLevelFilename = "";
        }
        folder = ZVUtils.GetAvailableDirectoryName(Path.Combine(LevelValidation.TempLevelsFolder, Path.GetFileName(from)));
        Directory.CreateDirectory(folder);
        if (!CopyFilesOf(levelPath, level, "missingFile", out var copied))
            yield break;
        if (LevelFiles.Find(from, level.settings.syringeIconName) is { } icon)
        {
            level.settings.syringeIconName = Path.GetFileName(icon);
            Copy(icon, level.settings.syringeIconName);
        }

        ZVLevelData? forTwo = null;
        if (level.settings.separate2PLevelFilename is { Length: > 0 } second)
        {
            forTwo = ReadLevelForTwo(second);
            if (forTwo is null || !CopyFilesOf(Path.Combine(from, second), forTwo, "separate2PMissingFile", out var more))
                yield break;
            copied.AddRange(more);
            // Players are only shown the settings of the main file.
            level.settings.seizureWarning |= forTwo.settings.seizureWarning;
        }

        // Built-in songs have no extension, and every player has them.
        if (level.settings.previewSongName is { Length: > 0 } song && LevelFiles.IsAudioFile(song))
            for (var steps = AddPreviewSong(song, forTwo, encoder, progress); steps.MoveNext(); )
                yield return steps.Current;
        if (problem is not null)
            yield break;
        foreach (var name in copied)
        {
            Flatten(level, name);
            if (forTwo is not null)
                Flatten(forTwo, name);
        }
        if (forTwo is not null)
        {
            level.settings.separate2PLevelFilename = NameForTwo(level.settings.separate2PLevelFilename!);
            WriteLevel(forTwo, level.settings.separate2PLevelFilename);
        }
        WriteLevel(level, LevelValidation.MainFilename);
        isComplete = true;
    }

    private void Refuse(string key, string name) => problem = ZVString.Get(Texts + key).Replace("[filename]", name);

    /// <summary>Copies what a level names, and answers with the names. All files land in one folder, as packages have no others.</summary>
    private bool CopyFilesOf(string path, ZVLevelData data, string complaint, out List<string> names)
    {
        names = [];
        var optional = new List<string>();
        foreach (var name in LevelFileList.GetFilesForLevel(path, optional, data).Skip(1))
        {
            if (name.EndsWith("." + GC.LevelFileExtension, StringComparison.OrdinalIgnoreCase))
                continue;
            if (LevelFiles.Find(from, name) is not { } source)
            {
                if (optional.Contains(name))
                    continue;
                Refuse(complaint, name);
                return false;
            }
            var target = BareName(name);
            if (!IsPublishable(target) || HasTwin(target, source))
            {
                Log.Warning("Invalid filename: " + target);
                Refuse("fileNameInvalid", name);
                return false;
            }
            Copy(source, target);
            names.Add(name);
        }
        return true;
    }

    private void Copy(string source, string name)
    {
        if (sources.TryAdd(name, source))
            SafeFile.Insist(() => File.Copy(source, Path.Combine(folder, name)));
    }

    /// <summary>A file with other content has the same name, or one that differs only in capital letters.</summary>
    private bool HasTwin(string name, string source) =>
        sources.TryGetValue(name, out var other)
        && other != source
        && !File.ReadAllBytes(other).AsSpan().SequenceEqual(File.ReadAllBytes(source));

    private static string BareName(string name) => name[(name.LastIndexOfAny(['/', '\\']) + 1)..];

    private static void Flatten(ZVLevelData data, string name)
    {
        if (BareName(name) is var bare && bare != name)
            LevelFileList.ReplaceFilename(name, bare, data);
    }

    /// <summary>Packages have their preview song as Ogg Vorbis. Other songs are converted, and the level plays the new file too.</summary>
    private IEnumerator<Wait> AddPreviewSong(
        string song,
        ZVLevelData? forTwo,
        AudioclipToOggEncoder encoder,
        Action<string, float> progress
    )
    {
        if (LevelFiles.Find(from, song) is not { } source)
        {
            Refuse("missingFile", song);
            yield break;
        }
        if (Path.GetExtension(song).Equals(Ogg, StringComparison.OrdinalIgnoreCase))
        {
            Copy(source, BareName(song));
            Flatten(level, song);
            yield break;
        }
        AudioManager.Instance!.ForgetExternal(source);
        ZVAudioLoadResult loaded = default;
        yield return Wait.For(encoder.StartRoutine(AudioManager.Instance.FindOrLoadAudioClipExternal(source, found => loaded = found)));
        if (loaded.type != ZVAudioLoadType.SuccessExternalClipLoaded || loaded.clip is not { } clip)
        {
            problem = $"{song}{ZVString.colon}{ZVString.GetEnumValue(loaded.type)}";
            yield break;
        }
        // The level may have another sound under the name that the converted song would get.
        var target = ZVUtils.GetAvailableFilename(Path.Combine(folder, Path.GetFileNameWithoutExtension(BareName(song))), Ogg);
        yield return Wait.For(
            encoder.StartRoutine(encoder.EncodeToOgg(clip, 0, clip.Length, target, (percent, _) => progress(song, percent)))
        );
        if (!File.Exists(target))
        {
            problem = $"{ZVString.Get(Texts + "errorExporting")} {song}";
            yield break;
        }
        // To Windows, this is also the song that the level names with other capital letters, and still needs.
        if (files.Contains(Path.Combine(folder, BareName(song))))
            File.Delete(Path.Combine(folder, BareName(song)));
        LevelFileList.ReplaceFilename(song, Path.GetFileName(target), level);
        if (forTwo is not null)
            LevelFileList.ReplaceFilename(song, Path.GetFileName(target), forTwo);
    }

    /// <summary>The level itself gets the main name, whatever its file is called here.</summary>
    private static string NameForTwo(string name) =>
        BareName(name).Equals(LevelValidation.MainFilename, StringComparison.OrdinalIgnoreCase)
            ? "two." + GC.LevelFileExtension
            : BareName(name);

    private ZVLevelData? ReadLevelForTwo(string name)
    {
        try
        {
            if (
                LevelFiles.Find(from, name) is { } path
                && LevelValidation.GetSeparate2PLevelErrors(from, name) == LevelErrorName.None
                && ZVLevelData.ReadAside(LevelFiles.ReadLevel(path)) is { errorName: LevelErrorName.None } read
            )
                return read;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException)
        {
            Log.Error($"{name}: {e.Message}");
        }
        Refuse("Separate2PLevelErrors", name);
        return null;
    }

    private void WriteLevel(ZVLevelData data, string name)
    {
        // Some events look up their row in the current level.
        var current = ZVLevelData.current;
        ZVLevelData.current = data;
        try
        {
            ZVFile.WriteAllText(Path.Combine(folder, name), data.Encode(), ZVEditorConstants.DefaultLevelEncoding);
        }
        finally
        {
            ZVLevelData.current = current;
        }
    }
}
