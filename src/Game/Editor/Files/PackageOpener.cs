namespace Zomvara;

/// <summary>Unpacks packages and opens the levels in them. They come from the author's files, or from behind a link.</summary>
public sealed class PackageOpener(scnEditor editor)
{
    private static FileKind[] packages => [new(ZVString.Get("customLevelSelect.import.zvzipFiles"), "zvzip;zip")];

    private Routine? opening;

    /// <summary>A link is being opened. Until then, the editor takes no keys.</summary>
    public bool openingLevel { get; private set; }

    public void OpenUrl(string url)
    {
        if (url == "" || openingLevel)
            return;
        editor.canReceiveInput = false;
        openingLevel = true;
        opening = editor.StartRoutine(Download(url));
    }

    public void CancelOpeningUrl()
    {
        if (!openingLevel)
            return;
        ZVPackageInstaller.cancelDownload = true;
        editor.StopRoutine(opening);
        Finish();
    }

    /// <summary>Unpacks a package beside itself, into a new folder, and opens the level inside.</summary>
    /// <param name="packagePath">The package. It stays as it is.</param>
    /// <param name="newDirectoryName">The name of the new folder. By default, that of the package.</param>
    public IEnumerator<Wait> OpenLevelPackage(string packagePath, string newDirectoryName = "")
    {
        // The dialog that chose the file closes first.
        yield return Wait.Frame;
        var level = ZVPackageInstaller.UnzipAndFindLevel(packagePath, newDirectoryName);
        if (ZVPackageInstaller.anyErrors || level is null)
            editor.files.Tell(ZVPackageInstaller.errorMessage);
        else if (editor.files.OpenFileWithPath(level))
        {
            // Closing the popup cancels a link that is still being opened, and then nobody would delete the package.
            Finish();
            editor.popups.Get<LinkPopup>().Hide();
        }
    }

    private IEnumerator<Wait> Download(string url)
    {
        var name = "";
        var arrived = "";
        ZVPackageInstaller.cancelDownload = false;
        yield return Wait.For(
            editor.StartRoutine(ZVPackageInstaller.GetFileNameFromUrl(url, (found, file) => (name, arrived) = (found, file)))
        );
        var suggestion = Path.Combine(scnEditor.GetLastUsedFolder(), Path.ChangeExtension(name, ".zvzip"));
        var dialog = FileDialog.SaveFile(ZVString.Get("editor.openURL.saveFolder"), suggestion, packages);
        yield return Wait.Until(() => dialog.isDone);
        if (dialog.path is not { } chosen)
        {
            Finish();
            yield break;
        }
        // The package is deleted in the end, so it never takes the place of a file of the author's.
        var package = ZVUtils.GetAvailableFilename(Path.ChangeExtension(chosen, null), ".zvzip");
        ZVPackageInstaller.anyErrors = false;
        if (arrived != "")
            File.Move(arrived, package);
        else
            yield return Wait.For(editor.StartRoutine(ZVPackageInstaller.DownloadPackage(url, package, progressText: null)));
        try
        {
            if (ZVPackageInstaller.anyErrors)
                editor.files.Tell(ZVPackageInstaller.errorMessage);
            else
                // Whoever cancels the link ends this, too.
                for (var steps = OpenLevelPackage(package, Path.GetFileNameWithoutExtension(chosen)); steps.MoveNext(); )
                    yield return steps.Current;
        }
        finally
        {
            LevelBackups.Delete(package);
            Finish();
        }
    }

    private void Finish()
    {
        opening = null;
        openingLevel = false;
        editor.canReceiveInput = true;
    }
}
