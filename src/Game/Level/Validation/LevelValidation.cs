/*
 * Finds faults in a level's settings and in the files they name. Each check returns a single
 * error, or None when all is well, and GetLevelSettingsErrors gathers them into one list.
 * ForceSettingsValidation runs that list through Repair and checks again until nothing more
 * changes. CheckLevelForErrors and GetSharedErrors then compare what was found with the errors the
 * caller cares about, such as those from LevelErrorContainer.GetErrorsToCheck.
 */
using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Checks a level's settings and files before it is published, installed or listed, and mends what can be mended.</summary>
public static class LevelValidation
{
    public const int MaxArtistLength = 256;
    public const int MaxSongLength = 256;
    public const int MaxAuthorLength = 256;
    public const int MaxDescriptionLength = 1000;
    /// <summary>
    /// For a single tag, while MaxTagTotalLength is for the whole text with its commas and spaces.
    /// </summary>
    public const int MaxTagLength = 254;
    public const int MaxTagTotalLength = 1024;
    public const long PreviewImageMaxFileSize = 2_000_000;
    public const long SyringeIconMaxFileSize = 20_000;

    /// <summary>As the editor's slider and the messages count it; the settings hold a hundredth.</summary>
    public const float MinSongLabelHue = 0;
    public const float MaxSongLabelHue = 100;
    public const float Saturation = 60;
    public const float Brightness = 95;
    public const float MinPreviewSongDuration = 1;
    public const float MaxPreviewSongDuration = 20;
    public const float DefaultPreviewSongStartTime = 0;
    public const float DefaultPreviewSongDuration = 10;
    public static readonly int[] DefaultRankMaxMistakes = [20, 15, 10, 5];
    public const int MinFinishLevelEventNumber = 3;
    public const string ErrorTokenPreffix = "settingRequirement.";
    public const string MainFilename = "main.zvlevel";
    public const string BackupFilename = "backup.zvlevel";
    public static readonly Vector2 PreviewImageRecommendedDimensions = new(120, 68);
    public static readonly Vector2 SyringeIconRecommendedDimensions = new(19, 15);
    public static readonly string[] InvalidFileNameChars = ["<", ">", ":", "\"", "/", "\\", "|", "?", "*"];
    /// <summary>
    /// Both ranges give the digits 0 to 9, so with the four names above there are 24 in all.
    /// </summary>
    public static readonly string[] InvalidFileNames =
    [
        "CON",
        "PRN",
        "AUX",
        "NUL",
        .. Enumerable.Range(0, 10).Select(i => $"COM{i}"),
        .. Enumerable.Range(0, 10).Select(i => $"LPT{i}"),
    ];

    /// <summary>Windows keeps these names for devices. To many versions of it, "aux.png" is the same device as "AUX".</summary>
    public static bool IsOfDevice(string name) =>
        InvalidFileNames.Contains(name.Split('.')[0].TrimEnd(' '), StringComparer.OrdinalIgnoreCase);

    /// <summary>Packages are unpacked and prepared for publishing in this folder.</summary>
    public static string TempLevelsFolder => TempFolders.ofThisRun;

    /// <summary>
    /// Each read goes through InDocuments, which makes the folder if it isn't there yet.
    /// </summary>
    public static string CustomLevelsPath => InDocuments("Levels");
    public static string CustomCharactersPath => InDocuments("Characters");

    /// <summary>Whether the editor gives a file this name to keep unsaved changes in it. Levels in one folder number theirs.</summary>
    public static bool IsBackup(string path)
    {
        // The dot is at 6, so "backup" must match exactly, and what follows, less its leading
        // digits, must be ".zvlevel". "backup12.zvlevel" leaves "12.zvlevel", then ".zvlevel", and
        // passes; "backups.zvlevel" doesn't. The prefix test comes first because it also ensures
        // that the name is long enough to be sliced.
        var start = BackupFilename.IndexOf('.');
        var name = Path.GetFileName(path.AsSpan());
        return name.StartsWith(BackupFilename.AsSpan(0, start), StringComparison.Ordinal)
            && name[start..].TrimStart("0123456789").SequenceEqual(BackupFilename.AsSpan(start));
    }

    /// <summary>
    /// Looks at the settings only; the events have a check of their own in
    /// GetFinishLevelEventError.
    /// </summary>
    public static List<LevelErrorName> GetLevelErrors(string levelDirectory, ZVLevelData? data) =>
        data is null ? [LevelErrorName.LevelDataNull] : GetLevelSettingsErrors(levelDirectory, data.settings);

    /// <summary>Finds the errors in a level's settings, in the order in which the editor shows them.</summary>
    public static List<LevelErrorName> GetLevelSettingsErrors(string levelDirectory, ZVLevelSettings settings)
    {
        // Settings equal to the default struct count as missing, which gives one error instead of
        // one for each empty field. Repair has no case for it, so ForceSettingsValidation returns
        // it unchanged.
        if (settings.Equals(default(ZVLevelSettings)))
            return [LevelErrorName.LevelSettingsNull];
        // One entry for each check, in the order in which the errors are returned. The preview
        // song passes None for a missing name, which makes it optional. The second level is looked
        // at only if both modes are allowed and a file is named. A hue that is NaN fails both
        // comparisons and so counts as out of range.
        LevelErrorName[] found =
        [
            CheckString(settings.artist, MaxArtistLength, LevelErrorName.ArtistNull, LevelErrorName.ArtistLength),
            CheckString(settings.song, MaxSongLength, LevelErrorName.SongNull, LevelErrorName.SongLength),
            CheckString(settings.author, MaxAuthorLength, LevelErrorName.AuthorNull, LevelErrorName.AuthorLength),
            CheckTags(settings.tags),
            settings.description?.Length > MaxDescriptionLength ? LevelErrorName.DescriptionLength : LevelErrorName.None,
            CheckFile(
                levelDirectory,
                settings.previewImageName,
                GC.SupportedImageFiles,
                LevelErrorName.PreviewImageNull,
                LevelErrorName.PreviewImageFileNotFound,
                LevelErrorName.PreviewImageWrongExtension,
                LevelErrorName.PreviewImageFileSize,
                PreviewImageMaxFileSize
            ),
            GetSignatureImageError(levelDirectory, settings),
            CheckFile(
                levelDirectory,
                settings.previewSongName,
                GC.SupportedAudioFiles,
                LevelErrorName.None,
                LevelErrorName.PreviewSongFileNotFound,
                LevelErrorName.PreviewSongWrongExtension
            ),
            settings.canBePlayedOn == LevelPlayMode.None ? LevelErrorName.CanBePlayedOnNull : LevelErrorName.None,
            settings.canBePlayedOn == LevelPlayMode.BothModes && !string.IsNullOrEmpty(settings.separate2PLevelFilename)
                ? GetSeparate2PLevelErrors(levelDirectory, settings.separate2PLevelFilename)
                : LevelErrorName.None,
            settings.songLabelHue * 100 is >= MinSongLabelHue and <= MaxSongLabelHue
                ? LevelErrorName.None
                : LevelErrorName.SongLabelHueOutRange,
            settings.rankMaxMistakes is null ? LevelErrorName.RankMaxMistakesNull : LevelErrorName.None,
            GetPreviewSongError(settings),
        ];
        // Checks that found nothing left None in their place, which is no error and must not reach
        // the callers.
        return [.. found.Where(error => error != LevelErrorName.None)];
    }

    /// <summary>
    /// Reports one fault at a time: with a start of -2 and a duration of 30, only the start is
    /// named until it is corrected.
    /// </summary>
    private static LevelErrorName GetPreviewSongError(ZVLevelSettings settings)
    {
        if (settings.previewSongStartTime < 0)
            return LevelErrorName.PreviewSongStartTimeNegative;
        // Both ends are allowed. NaN fails the comparison and is reported too.
        return settings.previewSongDuration is >= MinPreviewSongDuration and <= MaxPreviewSongDuration
            ? LevelErrorName.None
            : LevelErrorName.PreviewSongDurationOutRange;
    }

    public static LevelErrorName GetSignatureImageError(string levelDirectory, ZVLevelSettings settings) =>
        CheckFile(
            levelDirectory,
            settings.syringeIconName,
            GC.SupportedImageFiles,
            LevelErrorName.SyringeIconNull,
            LevelErrorName.SyringeIconFileNotFound,
            LevelErrorName.SyringeIconWrongExtension,
            LevelErrorName.SyringeIconFileSize,
            SyringeIconMaxFileSize
        );

    /// <summary>A missing or unreadable file counts as one that holds no level.</summary>
    public static LevelErrorName GetSeparate2PLevelErrors(string levelDirectory, string separate2PLevelFilename)
    {
        // This comes before CheckFile, so a file that can't be found is reported as
        // Deserialization.
        if (LevelFiles.Find(levelDirectory, separate2PLevelFilename) is not { } path)
            return LevelErrorName.Separate2PLevelDeserialization;
        try
        {
            var root = JsonValue.Parse(LevelFiles.ReadLevel(path));
            // A level needs an object with at least two members at its root, so "{}" or a list is
            // refused.
            if (root.Kind != JsonKind.Object || root.Count < 2)
                return LevelErrorName.Separate2PLevelDeserialization;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Only failures to read the file are turned into an error of the level; other
            // exceptions go on to the caller.
            return LevelErrorName.Separate2PLevelDeserialization;
        }
        // The file is there and its content has passed, so what is left to find is a wrong
        // extension. Without the last two arguments, no size limit applies.
        return CheckFile(
            levelDirectory,
            separate2PLevelFilename,
            [GC.LevelFileExtension],
            LevelErrorName.Separate2PLevelNull,
            LevelErrorName.Separate2PLevelNotFound,
            LevelErrorName.Separate2PLevelWrongExtension
        );
    }

    /// <summary>The end of a level has three steps, each with an event of its own.</summary>
    public static LevelErrorName GetFinishLevelEventError(IEnumerable<LevelEvent_Base> levelEvents) =>
        levelEvents.OfType<LevelEvent_FinishLevel>().Count() < MinFinishLevelEventNumber
            ? LevelErrorName.FinishLevelEventNumberNotEnough
            : LevelErrorName.None;

    /// <summary>
    /// Corrects the settings and returns the errors that remain. One correction can uncover an error that the check had not reached,
    /// so the settings are checked again until nothing more can be corrected. The names of pictures that aren't there stay: the author may
    /// only add them later.
    /// </summary>
    public static List<LevelErrorName> ForceSettingsValidation(string levelDirectory, ref ZVLevelSettings settings)
    {
        // This ends because each correction leaves a value that passes its own check. With a start
        // of -2 and a duration of 30, the first round sets the start to 0, the second sets the
        // duration to 20, and the third mends nothing and returns.
        while (true)
        {
            var errors = GetLevelSettingsErrors(levelDirectory, settings);
            var mended = false;
            // The operator |= calls Repair even when mended is already true, so one round corrects
            // every error it can. With || the later ones would be skipped.
            foreach (var error in errors)
                mended |= Repair(ref settings, error);
            if (!mended)
                return errors;
        }
    }

    /// <summary>
    /// True means that the level is free of the errors to check, not that it has some.
    /// </summary>
    public static bool CheckLevelForErrors(IEnumerable<LevelErrorName> errorsToCheck, IEnumerable<LevelErrorName> levelErrors) =>
        !errorsToCheck.Intersect(levelErrors).Any();

    /// <summary>
    /// The result keeps the order of levelErrors and names each error once.
    /// </summary>
    public static List<LevelErrorName> GetSharedErrors(
        IEnumerable<LevelErrorName> errorsToCheck,
        IEnumerable<LevelErrorName> levelErrors
    ) => [.. levelErrors.Intersect(errorsToCheck)];

    /// <summary>
    /// Text of nothing but spaces counts as missing. The limit itself is allowed: at 256, a text of
    /// 256 characters passes and one of 257 fails.
    /// </summary>
    public static LevelErrorName CheckString(string? value, int length, LevelErrorName valueNull, LevelErrorName valueLength)
    {
        if (string.IsNullOrWhiteSpace(value))
            return valueNull;
        return value.Length > length ? valueLength : LevelErrorName.None;
    }

    /// <summary>
    /// Tests the name, the extension, the presence and the size, in that order, and returns the
    /// first fault. A caller for whom the file is optional passes None as filenameNull.
    /// </summary>
    public static LevelErrorName CheckFile(
        string levelDirectory,
        string? filename,
        string[] extensions,
        LevelErrorName filenameNull,
        LevelErrorName fileNotFound,
        LevelErrorName fileWrongExtension,
        LevelErrorName fileSizeLimitExceeded = LevelErrorName.None,
        long maxFileSize = 0
    )
    {
        if (string.IsNullOrEmpty(filename))
            return filenameNull;
        // The extensions have to be listed in lower case and without the dot, since "cover.PNG" is
        // looked up as "png".
        if (!extensions.Contains(Path.GetExtension(filename).TrimStart('.').ToLowerInvariant()))
            return fileWrongExtension;
        if (LevelFiles.Find(levelDirectory, filename) is not { } path)
            return fileNotFound;
        // Without a limit, the first two conditions stop before the file's size is read. A file of
        // exactly the limit passes.
        var tooLarge = fileSizeLimitExceeded != LevelErrorName.None && maxFileSize > 0 && new FileInfo(path).Length > maxFileSize;
        return tooLarge ? fileSizeLimitExceeded : LevelErrorName.None;
    }

    /// <summary>The smallest size, in the same proportions, at which an image covers the recommended size.</summary>
    public static Vector2 GetImageFixedSize(Vector2 texture, Vector2 recommendedDimensions) =>
        texture * Math.Max(recommendedDimensions.X / texture.X, recommendedDimensions.Y / texture.Y);

    /// <summary>
    /// The total length comes first, so an overlong text with an empty tag in it gives TagsLength,
    /// which Repair can correct.
    /// </summary>
    private static LevelErrorName CheckTags(string? tags)
    {
        if (tags?.Length > MaxTagTotalLength)
            return LevelErrorName.TagsLength;
        // Splitting an empty text still gives one empty tag, so null, "" and "a,,b" all end as
        // TagsNull.
        foreach (var tag in (tags ?? "").Split(',', StringSplitOptions.TrimEntries))
        {
            if (tag == "")
                return LevelErrorName.TagsNull;
            if (tag.Length > MaxTagLength)
                return LevelErrorName.TagsLength;
        }
        return LevelErrorName.None;
    }

    /// <summary>Corrects one error. False when that isn't possible.</summary>
    private static bool Repair(ref ZVLevelSettings settings, LevelErrorName error)
    {
        // The cases that cut a text rely on the check: a length error is only given for text that
        // is longer than the limit, so it isn't null and the range is valid.
        switch (error)
        {
            case LevelErrorName.ArtistLength:
                settings.artist = settings.artist![..MaxArtistLength];
                return true;
            case LevelErrorName.SongLength:
                settings.song = settings.song![..MaxSongLength];
                return true;
            case LevelErrorName.AuthorLength:
                settings.author = settings.author![..MaxAuthorLength];
                return true;
            case LevelErrorName.DescriptionLength:
                settings.description = settings.description![..MaxDescriptionLength];
                return true;
            case LevelErrorName.PreviewSongStartTimeNegative:
                settings.previewSongStartTime = DefaultPreviewSongStartTime;
                return true;
            case LevelErrorName.PreviewSongDurationOutRange:
                // Math.Clamp returns NaN for NaN, which would fail the next check again and keep
                // ForceSettingsValidation in its loop forever. Other values move to the nearest
                // end: 30 becomes 20, and 0 becomes 1.
                settings.previewSongDuration = float.IsNaN(settings.previewSongDuration)
                    ? DefaultPreviewSongDuration
                    : Math.Clamp(settings.previewSongDuration, MinPreviewSongDuration, MaxPreviewSongDuration);
                return true;
            case LevelErrorName.TagsLength:
                settings.tags = ShortenTags(settings.tags!);
                return true;
            case LevelErrorName.CanBePlayedOnNull:
                settings.canBePlayedOn = LevelPlayMode.OnePlayerOnly;
                return true;
            case LevelErrorName.SongLabelHueOutRange:
                // The settings hold a hundredth of the slider's value, so the limits become 0 and
                // 1. NaN is replaced first, for the same reason as with the duration.
                settings.songLabelHue = float.IsNaN(settings.songLabelHue)
                    ? 0
                    : Math.Clamp(settings.songLabelHue, MinSongLabelHue / 100, MaxSongLabelHue / 100);
                return true;
            case LevelErrorName.RankMaxMistakesNull:
                // A copy, so that a change to this level's ranks doesn't alter the shared
                // defaults.
                settings.rankMaxMistakes = [.. DefaultRankMaxMistakes];
                return true;
            // Missing names and faulty files need the author, so they stay in the list that
            // ForceSettingsValidation returns.
            default:
                return false;
        }
    }

    /// <summary>Returns as many of the tags as are allowed.</summary>
    private static string ShortenTags(string tags)
    {
        const string Separator = ", ";
        var kept = "";
        foreach (var tag in tags.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // The separator belongs to the added piece so that the total counts it. Four tags of
            // 254 take 254 + 3 * 256 = 1022 characters, and a fifth would need at least three
            // more, which is over 1024.
            var more = (kept == "" ? "" : Separator) + (tag.Length > MaxTagLength ? tag[..MaxTagLength] : tag);
            // Stops at the first tag that doesn't fit, even if a later one is shorter, so the tags
            // kept are the first ones in their order.
            if (kept.Length + more.Length > MaxTagTotalLength)
                break;
            kept += more;
        }
        return kept;
    }

    private static string InDocuments(string folder)
    {
        var path = Path.Combine(App.documentsFolder, "Zomvara", folder);
        try
        {
            Directory.CreateDirectory(path);
        }
        // Without this folder, there are no levels in it, but the editor can still save elsewhere.
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The folder {path} cannot be made: {e.Message}");
        }
        // The path is returned even if the folder couldn't be made, so callers can't count on its
        // being there.
        return path;
    }
}
