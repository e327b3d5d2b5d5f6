using System.Diagnostics;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Zomvara;

/// <summary>
/// One save file in memory: the settings or one of three slots. Only <see cref="Save"/> writes it to the disk. Keys of the desktop window
/// live in the preference store, because they belong to this computer and not to the player.
/// </summary>
public sealed class PlayerPrefsJson(PlayerPrefsJson.FileType fileType)
{
    public enum FileType
    {
        Settings,
        Slot0,
        Slot1,
        Slot2,
    }

    public enum FileLocation
    {
        Automatic,
        UserFolder,
        PersistentDataFolder,
    }

    public const string FileExtension = ".zvsave";
    public const string BackupFileExtension = ".old";
    public const string ReleaseVersionKey = "version";

    private const int MinTextLength = 10;

    // A virus scanner, a backup or a sync program can hold a file for a moment.
    private const int OpenAttempts = 10;
    private const int MillisecondsBetweenAttempts = 100;

    // On a busy disk, the other copy of the game may need some seconds for a file.
    private const int AttemptsBesideOtherCopy = 100;
    private const string LockName = "saves.lock";
    private const string OtherCopySaves = "another copy of the game is saving";

    private enum ReadResult
    {
        Missing,
        Damaged,
        Held,
        Good,
    }

    public static readonly FileType[] AllFileTypes = [FileType.Settings, FileType.Slot0, FileType.Slot1, FileType.Slot2];

    private static readonly Dictionary<FileType, string> Filenames = new()
    {
        [FileType.Settings] = "settings",
        [FileType.Slot0] = "slot0",
        [FileType.Slot1] = "slot1",
        [FileType.Slot2] = "slot2",
    };

    private static readonly HashSet<string> nonSyncedKeys =
    [
        "windowdance_changed_resolution",
        "is_fullscreen",
        "window_x",
        "window_y",
        "resolution_width",
        "resolution_height",
    ];

    private static readonly SaveQueue queue = new();

    private static readonly Dictionary<FileType, PlayerPrefsJson> files = [];
    private static readonly Dictionary<FileType, string> filesPath = [];

    public readonly FileType fileType = fileType;
    public Dictionary<string, object?>? dict = [];

    private SaveLoss loss;

    /// <summary>The file or its backup couldn't be opened when the game started. It must be read before anything is saved.</summary>
    private bool isUnread;

    /// <summary>What the file held when it was read or written last.</summary>
    private Dictionary<string, object?> inFile = [];

    /// <summary>What this copy of the game has changed since then.</summary>
    private readonly SaveChanges changes = new();

    /// <summary>These values replace the file, whatever is in it.</summary>
    private bool replacesFile;

    /// <summary>Why the last attempt to save failed, or null if it didn't.</summary>
    private string? problem;

    /// <summary>Why the file couldn't be opened.</summary>
    private string openingError = "";

    internal static void ResetStatics() => ClearAllFiles();

    // The files

    /// <summary>True while the disk still writes what was saved last.</summary>
    public static bool isWriting => queue.isBusy;

    /// <summary>True while changes are only in memory, because the disk is still writing or couldn't.</summary>
    public static bool anyIsWaiting
    {
        get
        {
            if (isWriting)
                return true;
            NoteWritten();
            // This is asked in every frame, so it must not allocate.
            foreach (var prefs in files.Values)
                if (prefs.problem is not null)
                    return true;
            return false;
        }
    }

    /// <summary>True if nothing is wrong but that another copy of the game was saving at the same time.</summary>
    public static bool onlyOtherCopyIsInTheWay => files.Values.All(static prefs => prefs.problem is null or OtherCopySaves);

    /// <summary>Reads all four, each from its backup if need be. False when at least one had to start empty.</summary>
    public static bool LoadAllFiles()
    {
        ClearAllFiles();
        // Another copy of the game may be saving.
        using var taken = FileLock.Take(LockPath, OpenAttempts * MillisecondsBetweenAttempts);
        var complete = true;
        foreach (var type in AllFileTypes)
            complete &= LoadOrStartEmpty(type);
        return complete;
    }

    private static bool LoadOrStartEmpty(FileType type)
    {
        var main = Read(type, isBackup: false, out var prefs);
        if (main == ReadResult.Good)
        {
            AddFile(prefs);
            Attempt($"back up {Filenames[type]}", prefs.SaveBackup);
            return true;
        }
        var backup = Read(type, isBackup: true, out prefs);
        if (main == ReadResult.Damaged)
            MarkCorruptFile(type, isBackup: false);
        if (backup == ReadResult.Damaged)
            MarkCorruptFile(type, isBackup: true);
        prefs.isUnread |= main == ReadResult.Held;
        prefs.loss = (main, backup) switch
        {
            (ReadResult.Held, _) or (_, ReadResult.Held) or (ReadResult.Missing, ReadResult.Missing) => SaveLoss.None,
            (_, ReadResult.Good) => SaveLoss.LastSitting,
            _ => SaveLoss.Everything,
        };
        AddFile(prefs);
        if (backup == ReadResult.Good)
            Log.Warning($"PlayerPrefsJson: {Filenames[type]} could not be read; going on with its backup");
        return backup == ReadResult.Good;
    }

    /// <summary>The greatest loss among the files, for the player to know. Each is told once.</summary>
    public static SaveLoss TakeLoss()
    {
        var greatest = SaveLoss.None;
        foreach (var prefs in files.Values)
        {
            greatest = (SaveLoss)Math.Max((int)greatest, (int)prefs.loss);
            prefs.loss = SaveLoss.None;
        }
        return greatest;
    }

    public static bool LoadFile(FileType fileType, bool loadBackup, out PlayerPrefsJson prefs)
    {
        FinishWriting();
        return Read(fileType, loadBackup, out prefs) == ReadResult.Good;
    }

    private static ReadResult Read(FileType fileType, bool isBackup, out PlayerPrefsJson prefs, int attempts = OpenAttempts)
    {
        prefs = new PlayerPrefsJson(fileType);
        // A link exists even if it leads nowhere.
        var path = SafeFile.TargetOf(GetFilePath(fileType, isBackup));
        if (!ZVFile.Exists(path))
            return ReadResult.Missing;
        if (ReadText(path, attempts, out prefs.openingError) is not { } text)
        {
            prefs.isUnread = true;
            return ReadResult.Held;
        }
        if (!ValidateJson(text))
            return ReadResult.Damaged;
        try
        {
            prefs.dict = SaveJson.Read(text);
        }
        catch (Exception e) when (e is JsonException or FormatException)
        {
            Log.Info($"There was an error deserializing save file in path {path}.\nException: {e}");
            prefs.dict = null;
        }
        if (prefs.dict is not null)
        {
            prefs.inFile = new(prefs.dict);
            return ReadResult.Good;
        }
        Log.Info($"Deserializing save in path {path} is null.");
        prefs.dict = [];
        return ReadResult.Damaged;
    }

    /// <summary>Reads a file, or returns null if it can't be opened in any of the attempts.</summary>
    private static string? ReadText(string path, int attempts, out string error)
    {
        error = "";
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return ZVFile.ReadAllText(path);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (attempt < attempts)
                {
                    Thread.Sleep(MillisecondsBetweenAttempts);
                    continue;
                }
                // Whoever tries only once has a message of his own.
                if (attempts > 1)
                    Log.Warning($"PlayerPrefsJson: {path} cannot be opened now: {e.Message}");
                error = e.Message;
                return null;
            }
        }
    }

    /// <summary>A quick check that tells a save file from a damaged one.</summary>
    public static bool ValidateJson(string json)
    {
        if (json.Length < MinTextLength)
        {
            Log.Warning("PlayerPrefsJson: encoded JSON is way too short, seems corrupted: " + json);
            return false;
        }
        if (json.AsSpan(0, 3).Contains('{'))
            return true;
        Log.Warning("PlayerPrefsJson: doesn't start with {");
        return false;
    }

    public static string GetFilePath(
        FileType fileType,
        bool loadBackup = false,
        bool corruptedFile = false,
        FileLocation location = FileLocation.Automatic
    )
    {
        string path;
        if (corruptedFile)
        {
            var name = string.Format(
                CultureInfo.InvariantCulture,
                "corrupted_{0}_{1:yyyy'-'MM'-'dd'_'HH'-'mm'-'ss}",
                Filenames[fileType],
                DateTime.Now
            );
            path = Path.Combine(GetFileFolderPath(), name + FileExtension);
        }
        else if (!filesPath.TryGetValue(fileType, out path!))
            path = filesPath[fileType] = Path.Combine(GetFileFolderPath(), Filenames[fileType] + FileExtension);
        return loadBackup ? path + BackupFileExtension : path;
    }

    /// <summary>The player's data folder, or "User" beside the game in a store's library, which the store then carries along.</summary>
    public static string GetFileFolderPath()
    {
        if (!ZVBase.appIsInSteamLibrary || BuildKind.IsShowFloor)
            return Persistence.DataPath;
        var folder = Path.Combine(GameFolder, "User");
        Attempt("make the folder for saves", () => ZVDirectory.CreateDirectory(folder));
        return folder;
    }

    /// <summary>The folder of the program, or the one that holds the bundle on a Mac.</summary>
    internal static string GameFolder
    {
        get
        {
            var folder = Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory);
            for (var up = folder; ZVBase.platform == Platform.Mac && up is not null; up = Path.GetDirectoryName(up))
                if (up.EndsWith(".app", StringComparison.Ordinal))
                    return Path.GetDirectoryName(up) ?? folder;
            return folder;
        }
    }

    public static bool FileExists(FileType fileType, FileLocation location = FileLocation.Automatic)
    {
        FinishWriting();
        return Exists(fileType);
    }

    private static bool Exists(FileType fileType) => ZVFile.Exists(SafeFile.TargetOf(GetFilePath(fileType)));

    public static void AddFile(PlayerPrefsJson prefs) => files.TryAdd(prefs.fileType, prefs);

    public static PlayerPrefsJson CreateFile(FileType fileType)
    {
        var prefs = new PlayerPrefsJson(fileType);
        AddFile(prefs);
        return prefs;
    }

    public static PlayerPrefsJson Get(FileType fileType)
    {
        if (files.TryGetValue(fileType, out var prefs))
            return prefs;
        Read(fileType, isBackup: false, out prefs);
        // The file stays in memory, or the next call would lose values that this caller sets.
        AddFile(prefs);
        return prefs;
    }

    public static void ClearAllFiles()
    {
        FinishWriting();
        files.Clear();
        filesPath.Clear();
    }

    /// <summary>Saves all files once. False if one of them couldn't be saved.</summary>
    public static bool SaveAllFiles()
    {
        foreach (var prefs in files.Values)
            prefs.Save();
        return !anyIsWaiting;
    }

    public static void SaveAllFilesBesideGame()
    {
        foreach (var prefs in files.Values)
            prefs.SaveBesideGame();
    }

    /// <summary>Saves all files, and tries again for a second if it must, or longer while another copy saves. False if that was of no use.</summary>
    public static bool SaveAllFilesPatiently()
    {
        // One attempt may itself take a second, while another program holds a file.
        for (var watch = Stopwatch.StartNew(); !SaveAllFiles(); )
        {
            var attempts = onlyOtherCopyIsInTheWay ? AttemptsBesideOtherCopy : OpenAttempts;
            if (watch.ElapsedMilliseconds >= attempts * MillisecondsBetweenAttempts)
                return false;
            Thread.Sleep(MillisecondsBetweenAttempts);
        }
        return true;
    }

    /// <summary>Saves what couldn't be saved before.</summary>
    public static void SaveWaitingFiles()
    {
        FinishWriting();
        foreach (var prefs in files.Values.Where(static prefs => prefs.problem is not null))
            prefs.Save();
    }

    /// <summary>The same, but the game goes on while the disk writes.</summary>
    public static void SaveWaitingFilesBesideGame()
    {
        foreach (var prefs in files.Values)
            if (prefs.problem is not null)
                prefs.SaveBesideGame();
    }

    /// <summary>What has changed until now was set by the start of the game and not by the player.</summary>
    internal static void NoteStart()
    {
        foreach (var prefs in files.Values)
            prefs.changes.NoteStart();
    }

    private static string LockPath => Path.Combine(GetFileFolderPath(), LockName);

    /// <summary>Renames an unreadable file to a name with the time, so that nothing is lost.</summary>
    public static void MarkCorruptFile(FileType fileType, bool isBackup)
    {
        var path = GetFilePath(fileType, isBackup);
        if (!ZVFile.Exists(path))
            return;
        var stamped = GetFilePath(fileType, isBackup, corruptedFile: true);
        var aside = stamped;
        for (var i = 0; ZVFile.Exists(aside); i++)
            aside = stamped + "." + i;
        Attempt(
            $"move the unreadable file {path} aside",
            () =>
            {
                // A link stays, so that the next save goes where it leads.
                ZVFile.Move(SafeFile.TargetOf(path), aside);
                Log.Warning($"PlayerPrefsJson: {path} could not be read and was kept as {aside}");
            }
        );
    }

    public static bool CreateFromBytes(byte[] bytes, out Dictionary<string, object?>? fileContent)
    {
        fileContent = null;
        var text = Encoding.UTF8.GetString(bytes);
        if (!ValidateJson(text))
            return false;
        try
        {
            fileContent = SaveJson.Read(text);
        }
        catch (JsonException e)
        {
            Log.Info($"There was an error deserializing save data.\nException: {e}");
        }
        return fileContent is not null;
    }

    // One file

    /// <summary>
    /// Writes the values that this copy of the game has changed, and takes over what others have played. If that can't be done now, the values
    /// wait for the next attempt.
    /// </summary>
    public void Save()
    {
        SaveBesideGame();
        FinishWriting();
    }

    /// <summary>
    /// Saves, and lets the game go on while the disk writes. That may take longer than a frame, which nobody should feel while playing to music.
    /// </summary>
    public void SaveBesideGame()
    {
        if (dict is null)
        {
            Log.Warning("PlayerPrefsJson: 'dict' is null");
            return;
        }
        var canBegin = queue.TryBegin(LockPath);
        // What was saved before counts first: it must not hide that these values still wait.
        NoteWritten();
        if (!canBegin)
        {
            NoteProblem(OtherCopySaves);
            return;
        }
        try
        {
            NoteProblem(JoinFile(dict));
        }
        finally
        {
            queue.End();
        }
    }

    /// <summary>Waits until the disk has what was saved last.</summary>
    public static void FinishWriting()
    {
        queue.Wait();
        NoteWritten();
    }

    private static void NoteWritten()
    {
        while (queue.TryTakeDone(out var done))
        {
            if (done.problem is null)
                done.prefs.NoteSaved(done.values, done.lastChange);
            done.prefs.NoteProblem(done.problem);
        }
    }

    /// <summary>An error that lasts has one line in the log, and that the other copy is saving is none.</summary>
    private void NoteProblem(string? reason)
    {
        if (reason is not null && reason != problem && reason != OtherCopySaves)
            Log.Error($"PlayerPrefsJson: {Filenames[fileType]}{FileExtension} is not saved yet: {reason}");
        problem = reason;
    }

    private void NoteSaved(Dictionary<string, object?> values, int lastChange)
    {
        inFile = values;
        changes.Forget(lastChange);
        replacesFile = false;
    }

    /// <summary>
    /// Joins the values with those in the file, and has the result written if it is new. Returns the reason if that can't be done now.
    /// </summary>
    /// <param name="own">The values of this copy of the game.</param>
    private string? JoinFile(Dictionary<string, object?> own)
    {
        // No other copy can change the file before this is in it.
        var coming = queue.ValuesFor(this);
        var before = coming ?? inFile;
        var mustWrite = false;
        if (coming is null && ReadAgain(out mustWrite) is { } reason)
            return reason;
        var joined = replacesFile ? new(own) : changes.Join(own, before, coming ?? inFile, IsShared);
        isUnread = false;
        joined[ReleaseVersionKey] = own[ReleaseVersionKey] = Releases.releaseNumber;
        var text = SaveJson.Write(joined);
        if (!ValidateJson(text))
            return null;
        if (mustWrite || text != SaveJson.Write(coming ?? inFile))
            queue.Add(new(this, GetFilePath(fileType), joined, text, changes.last));
        // The disk may still refuse what is on its way.
        else if (coming is null)
            NoteSaved(joined, changes.last);
        return null;
    }

    /// <summary>
    /// Reads what another copy of the game may have written. If the file is gone, what was known of it counts. Returns the reason if it can't
    /// be opened now.
    /// </summary>
    private string? ReadAgain(out bool mustWrite)
    {
        var readsBackup = isUnread && !Exists(fileType);
        var result = Read(fileType, readsBackup, out var old, attempts: 1);
        mustWrite = readsBackup || result != ReadResult.Good;
        if (result == ReadResult.Held)
            return $"its old file cannot be opened: {old.openingError}";
        if (result == ReadResult.Damaged)
            MarkCorruptFile(fileType, readsBackup);
        if (result == ReadResult.Good)
            inFile = old.inFile;
        return null;
    }

    /// <summary>
    /// All copies of the game share the progress. Each keeps its settings while it runs, or they would change in the middle of a level, and
    /// its player's place in the story, unless the slot was erased.
    /// </summary>
    private bool IsShared(string key)
    {
        if (isUnread)
            return true;
        return fileType == FileType.Settings
            ? Persistence.IsCustomLevelRank(key)
            : !Persistence.IsOwnPlace(key) || !inFile.ContainsKey(key);
    }

    public void SaveBackup()
    {
        FinishWriting();
        if (!File.Exists(GetFilePath(fileType)))
            return;
        var bytes = ZVFile.ReadAllBytes(GetFilePath(fileType));
        var backup = GetFilePath(fileType, loadBackup: true);
        // The game starts sooner if a slow disk has nothing to write.
        if (!File.Exists(backup) || !bytes.AsSpan().SequenceEqual(ZVFile.ReadAllBytes(backup)))
            SafeFile.TryWrite(backup, bytes);
    }

    public void Delete()
    {
        dict = [];
        Replace();
        foreach (var path in (string[])[GetFilePath(fileType), GetFilePath(fileType, loadBackup: true)])
            if (ZVFile.Exists(path))
                Attempt($"delete {path}", () => ZVFile.Delete(SafeFile.TargetOf(path)));
        // An empty file tells another copy of the game that these values are gone. It would write them again otherwise.
        Save();
    }

    public void CopyFrom(PlayerPrefsJson other)
    {
        dict = new(other.dict ?? []);
        Replace();
    }

    private void Replace()
    {
        FinishWriting();
        replacesFile = true;
        isUnread = false;
    }

    // Values

    public void Remove(string key)
    {
        dict?.Remove(key);
        changes.Note(key);
    }

    public void Remove(params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            Remove(key);
    }

    public bool ContainsKey(string key) => dict?.ContainsKey(key) == true;

    public int GetReleaseVersion() => GetInt(ReleaseVersionKey, 0);

    public string? GetString(string key, string? defaultValue)
    {
        if (nonSyncedKeys.Contains(key))
            return Preferences.GetString(key, defaultValue ?? "");
        return Find(key) is string s ? s : defaultValue;
    }

    public bool GetBool(string key, bool defaultValue)
    {
        if (nonSyncedKeys.Contains(key))
            return Preferences.GetInt(key, defaultValue ? 1 : 0) == 1;
        return Find(key) is bool b ? b : defaultValue;
    }

    public int GetInt(string key, int defaultValue)
    {
        if (nonSyncedKeys.Contains(key))
            return Preferences.GetInt(key, defaultValue);
        return Find(key) is int i ? i : defaultValue;
    }

    /// <summary>Accepts any value that can be a number, because 2.0 is written as 2.</summary>
    public float GetFloat(string key, float defaultValue) =>
        !ContainsKey(key)
            ? defaultValue
            : Find(key) switch
            {
                null => 0,
                int i => i,
                float f => f,
                double d => (float)d,
                bool b => b ? 1 : 0,
                string s when float.TryParse(s, CultureInfo.InvariantCulture, out var f) => f,
                _ => defaultValue,
            };

    public string? Get(string key, string? defaultValue) => GetString(key, defaultValue);

    public bool Get(string key, bool defaultValue) => GetBool(key, defaultValue);

    public int Get(string key, int defaultValue) => GetInt(key, defaultValue);

    public float Get(string key, float defaultValue) => GetFloat(key, defaultValue);

    public T Get<T>(string key, T defaultValue)
        where T : struct, Enum => GetEnum(key, defaultValue);

    public T GetEnum<T>(string key, T defaultValue)
        where T : struct, Enum => Find(key) is string { Length: > 0 } name ? ZVUtils.ParseEnum(name, defaultValue) : defaultValue;

    public Dictionary<string, object?>? GetDict(string key) => ContainsKey(key) ? Find(key) as Dictionary<string, object?> : [];

    public List<object?>? GetList(string key) => ContainsKey(key) ? Find(key) as List<object?> : [];

    public void Set(string key, int value) => SetGeneric(key, value);

    public void Set(string key, float value) => SetGeneric(key, value);

    public void Set(string key, string? value) => SetGeneric(key, value);

    public void Set(string key, bool value) => SetGeneric(key, value);

    public void Set(string key, List<object?> value) => SetGeneric(key, value);

    public void Set(string key, Dictionary<string, object?> value) => SetGeneric(key, value);

    public void Set<T>(string key, T value)
        where T : struct, Enum => SetGeneric(key, value.ToString());

    private object? Find(string key) => dict?.GetValueOrDefault(key);

    private void SetGeneric(string key, object? value)
    {
        if (!nonSyncedKeys.Contains(key))
        {
            SetInFile(key, value);
            return;
        }
        switch (value)
        {
            case int i:
                Preferences.SetInt(key, i);
                break;
            case float f:
                Preferences.SetFloat(key, f);
                break;
            case string s:
                Preferences.SetString(key, s);
                break;
            case bool b:
                Preferences.SetInt(key, b ? 1 : 0);
                break;
        }
    }

    /// <summary>Sets a value of any kind that files have.</summary>
    internal void SetInFile(string key, object? value)
    {
        dict ??= [];
        // Whoever sets the same value again has changed nothing.
        if (!dict.TryGetValue(key, out var old) || !SaveChanges.AreSame(old, value))
            changes.Note(key);
        dict[key] = value;
    }

    /// <summary>Logs an error of the disk instead of throwing it.</summary>
    private static void Attempt(string what, Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"PlayerPrefsJson: could not {what}: {e.Message}");
        }
    }
}
