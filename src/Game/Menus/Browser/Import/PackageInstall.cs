namespace Zomvara;

/// <summary>
/// Brings one level package from a file or a link into the folder of levels. Everything is checked before the level is moved there, so a
/// package that fails, or whose installation is stopped, leaves nothing behind.
/// </summary>
public sealed class PackageInstall(string path, bool isUrl, IEnumerable<CustomLevelData> installedLevels)
{
    private const string Texts = "customLevelSelect.import.";
    public const string LevelPackageNotFoundError = Texts + "levelPackageNotFound";
    public const string UnzippingError = Texts + "unzippingError";
    public const string MainSettingsError = Texts + "checkErrors";
    public const string MainEmptyError = Texts + "mainFileEmptyError";
    public const string MainCorruptError = Texts + "mainFileCorruptError";
    public const string MainNotFoundError = Texts + "mainFileNotFoundError";
    public const string MovingToCLSPathError = Texts + "movingToCLSPathError";
    public const string SameHashError = Texts + "sameHashError";
    public const string OwnLevelError = Texts + "ownLevelError";

    /// <summary>The end of an installation, with its reason as a text for the player.</summary>
    private sealed class Refusal(string message) : Exception(message);

    private readonly CustomLevelData[] knownLevels = [.. installedLevels];

    /// <summary>The installed level for which the package was refused.</summary>
    private CustomLevelData? sameLevel;

    /// <summary>Why the package was refused, as a text for the player. Null after a success.</summary>
    public string? error { get; private set; }

    /// <summary>The settings for which the package was refused.</summary>
    public List<LevelErrorName> errorsName { get; private set; } = [];

    /// <summary>The settings of the level, as far as they could be read.</summary>
    public ZVLevelSettings settings { get; private set; }

    /// <summary>The installed level. Null until the end, and after an error.</summary>
    public CustomLevelData? level { get; private set; }

    /// <summary>How the installed level is listed.</summary>
    public string title { get; private set; } = "";

    /// <summary>The player has stopped the installation before the package had arrived.</summary>
    public bool isStopped { get; private set; }

    /// <param name="progress">Shows how much of a link's package has arrived.</param>
    /// <param name="wantsToStop">Asked while a package is on its way. Once it has arrived, it is installed.</param>
    public IEnumerator<Wait> Run(Text? progress, Func<bool> wantsToStop)
    {
        var package = path;
        if (isUrl)
        {
            package = "";
            using (var fetching = Fetch(progress, wantsToStop, file => package = file))
                while (fetching.MoveNext())
                    yield return fetching.Current;
            if (isStopped || error is not null)
                yield break;
        }
        // Unpacking and reading may take seconds.
        yield return Wait.For(Task.Run(() => Install(package)));
        if (level is not null)
            OwnLevels.Remove(level.path);
        // Nobody tells an author to delete the folder with his work.
        if (sameLevel is not null && LevelDeletion.FilesOfAuthor(sameLevel).Length > 0)
            error = ZVString.Get(OwnLevelError);
    }

    private IEnumerator<Wait> Fetch(Text? progress, Func<bool> wantsToStop, Action<string> onArrived)
    {
        var (name, file) = ("", "");
        using (var asking = ZVPackageInstaller.GetFileNameFromUrl(path, (found, arrived) => (name, file) = (found, arrived)))
            while (asking.MoveNext())
                yield return asking.Current;
        if (file == "" && !wantsToStop())
        {
            var place = Path.Combine(LevelValidation.TempLevelsFolder, Path.GetFileNameWithoutExtension(name));
            file = ZVUtils.GetAvailableFilename(place, Path.GetExtension(name));
            using var loading = ZVPackageInstaller.DownloadPackage(path, file, progress);
            while (loading.MoveNext())
                yield return loading.Current;
            if (ZVPackageInstaller.anyErrors)
                error = ZVPackageInstaller.errorMessage;
        }
        isStopped = wantsToStop();
        onArrived(file);
    }

    private void Install(string package)
    {
        string? unpacked = null;
        try
        {
            if (!File.Exists(package))
                throw new Refusal(ZVString.Get(LevelPackageNotFoundError));
            ZVPackageInstaller.CheckFileIsZip(package);
            ThrowError();
            unpacked = Unpack(package);
            var mainFile = ZVPackageInstaller.FindZVLevel(unpacked);
            ThrowError();
            // Other archives may hold old levels, which lie in sub-folders, have other names and few settings.
            var isLevelPackage = Path.GetExtension(package).Equals("." + GC.ZVZipFileExtension, StringComparison.OrdinalIgnoreCase);
            var wantedFile = Path.Combine(unpacked, LevelValidation.MainFilename);
            if (isLevelPackage && mainFile != wantedFile)
            {
                Log.Error("4: The main.zvlevel file was not found at path:  " + wantedFile);
                throw new Refusal(ZVString.Get(MainNotFoundError));
            }
            var data = ReadLevel(mainFile!, isLevelPackage);
            settings = data.settings;
            if (isLevelPackage)
                CheckSettings(unpacked);
            Move(mainFile!, data, isLevelPackage);
        }
        catch (Refusal refusal)
        {
            error = refusal.Message;
        }
        catch (Exception e)
        {
            Log.Error("[PackageInstall] " + e);
            error = FileErrors.Describe(e);
        }
        finally
        {
            Delete(unpacked);
        }
    }

    private string Unpack(string package)
    {
        var name = ZVPackageInstaller.FolderNameOf(package);
        var folder = ZVUtils.GetAvailableDirectoryName(Path.Combine(LevelValidation.TempLevelsFolder, name));
        try
        {
            ZipUtils.Unzip(package, folder);
            return folder;
        }
        catch (Exception e)
        {
            Log.Error("1: " + e.Message);
            throw new Refusal(ZVString.Get(UnzippingError).Replace("[error]", FileErrors.Describe(e)));
        }
        finally
        {
            if (isUrl)
                LevelBackups.Delete(package);
        }
    }

    private static ZVLevelData ReadLevel(string mainFile, bool isLevelPackage)
    {
        try
        {
            var text = LevelFiles.ReadLevel(mainFile);
            var root = JsonValue.Parse(text);
            var isEmpty = string.IsNullOrWhiteSpace(text) || root.Exists && (root.Kind != JsonKind.Object || root.Count < 2);
            if (root.Exists)
                root.Release();
            if (isEmpty)
            {
                Log.Error($"{(isLevelPackage ? 2 : 7)}: rootDict null or empty:  {mainFile}");
                throw new Refusal(ZVString.Get(MainEmptyError));
            }
            var data = ZVLevelData.ReadToInstall(text);
            return data.errorName == LevelErrorName.LevelSettingsNull ? throw new FormatException("its settings cannot be read") : data;
        }
        catch (Exception e) when (e is not Refusal)
        {
            Log.Error($"{(isLevelPackage ? 3 : 8)}: Error desearializing json: {mainFile}\nException: {e.Message}");
            // That its text makes no sense is no news.
            throw new Refusal(
                e is FormatException ? ZVString.Get(MainCorruptError) : $"{ZVString.Get(MainCorruptError)}: {FileErrors.Describe(e)}"
            );
        }
    }

    private void CheckSettings(string folder)
    {
        var hash = new CustomLevelData { settings = settings }.Hash;
        // The player may have deleted the old level by hand.
        if (Array.Find(knownLevels, known => known.Hash == hash && File.Exists(known.mainZVLevelFilePath)) is { } same)
        {
            sameLevel = same;
            throw new Refusal(ZVString.Get(SameHashError));
        }
        errorsName = LevelValidation.GetSharedErrors(
            LevelErrorContainer.Shared.GetErrorsToCheck(),
            LevelValidation.GetLevelSettingsErrors(folder, settings)
        );
        if (errorsName.Count > 0)
            throw new Refusal(ZVString.Get(MainSettingsError));
    }

    private void Move(string mainFile, ZVLevelData data, bool isLevelPackage)
    {
        var source = Path.GetDirectoryName(mainFile)!;
        var folder = ZVPackageInstaller.MoveZVLevelFolder(source, LevelValidation.CustomLevelsPath);
        if (ZVPackageInstaller.anyErrors)
        {
            Log.Error($"5: from {source} to {LevelValidation.CustomLevelsPath}. {ZVPackageInstaller.errorMessage}");
            throw new Refusal($"{ZVString.Get(MovingToCLSPathError)}: {ZVPackageInstaller.errorMessage}");
        }
        title = isLevelPackage ? settings.levelName : $"{Path.GetFileName(source)} - {Path.GetFileNameWithoutExtension(mainFile)}";
        var installed = new CustomLevelData { path = folder };
        LevelFolderReader.Fill(installed, Path.Combine(folder, Path.GetFileName(mainFile)), data);
        level = installed;
    }

    private static void ThrowError()
    {
        if (ZVPackageInstaller.anyErrors)
            throw new Refusal(ZVPackageInstaller.errorMessage);
    }

    private static void Delete(string? folder)
    {
        if (!Directory.Exists(folder))
            return;
        try
        {
            Log.Info("Deleting level path " + folder);
            ZVUtils.SetDirectoryAttributes(folder);
            Directory.Delete(folder, recursive: true);
            Log.Info("Deleted level path successfully");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The folder for unpacked packages is emptied after all installations, and at the next start.
            Log.Error("9: IOException: " + e.Message);
        }
    }
}
