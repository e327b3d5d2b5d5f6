/*
 * Installs the waiting packages one after another and sorts them into installed ones and errors.
 * Install() walks over the list, and for each package Install(level) runs a PackageInstall and
 * files its result. Both are routines that pass their waits on, so the panel keeps running in
 * between. Stop sets flags that are looked at along the way, and packages that weren't finished
 * stay in toInstallIS. While isInstalling is set no second run begins, and the end of a run
 * unlocks the buttons that its start had locked.
 */
namespace Zomvara;

public sealed partial class LevelImporter
{
    private const string ErrorColor = "#FF0404";

    public void Install_Public() => StartRoutine(Install());

    /// <summary>Installs all waiting packages. An error costs only its own package.</summary>
    public IEnumerator<Wait> Install()
    {
        if (isInstalling)
            yield break;
        isInstalling = true;
        PlaySound("sndImportInstallButtonClick");
        ToggleInsertUrlContainer(show: false, select: false, playSound: false);
        ShowContent(ContentName.Installing);
        // A Stop during an earlier run leaves both set, and they would end this run early.
        wantsToStop = ZVPackageInstaller.cancelDownload = false;
        // A copy, because Install(level) takes packages out of toInstallIS while the loop runs.
        levelsToInstall = [.. toInstallIS.levels];
        CanToggleClearButton = false;
        foreach (var level in levelsToInstall)
            level.canToggleRemoveButton = false;
        Narration.Say(
            ZVString.Get(Texts + "installingLevels").Replace("[number]", $"{levelsToInstall.Count}"),
            NarrationCategory.Notification
        );
        yield return Wait.Frame;

        foreach (var level in levelsToInstall)
        {
            // The inner routine is stepped by hand, so that its waits become waits of this one and
            // the loop goes on when it has ended.
            using (var installing = Install(level))
                while (installing.MoveNext())
                    yield return installing.Current;
            UpdateInfoContentHeight();
            yield return Wait.Frame;
            if (wantsToStop)
                break;
        }

        var saving = Task.WhenAll(DesktopLevelLoader.SaveCacheLevelsDict(), DeleteTempFolder());
        yield return Wait.For(saving);
        isInstalling = false;
        ResetStopButton();
        CanToggleClearButton = true;
        // Goes over the waiting list and not over levelsToInstall: what is left there after a stop
        // can be removed by the player again.
        foreach (var level in toInstallIS.levels)
            level.canToggleRemoveButton = true;
        ShowContent(ContentName.LevelsInstalled);
        UpdateInfoContentHeight();
        yield return Wait.Frame;
        infoScrollView.verticalNormalizedPosition = 1;
        PlaySound("sndImportInstallFinish");
        NarrateInfoSection(errorsIS);
        NarrateInfoSection(installedIS);
        Narration.Say(ZVString.Get("narration.pressEnterToConfirm"), NarrationCategory.Instruction);
    }

    /// <summary>Ends the installation: a download at once, otherwise after the package that is being installed.</summary>
    public void Stop()
    {
        // One flag is asked by the running PackageInstall and after each package, the other
        // belongs to the download. Install clears both when it begins.
        wantsToStop = ZVPackageInstaller.cancelDownload = true;
        stopButton.interactable = false;
        stopButtonLabel.text = ZVString.Get(Texts + "stopping");
        PlayHammer();
    }

    /// <summary>Lists the package that is being installed among the errors.</summary>
    public void AddLevelToErrorSection(ImportLevel level, string message)
    {
        level.canToggleCheckIssuesButton = true;
        errorsImportingLevel = true;
        level.errorToken = message;
        // The reason stands below the name: a link and its server share the first line.
        var text = level.infoText.text.Replace("\n", ", ");
        // An empty message leaves a single line. Otherwise "song.zip" and "server" on two lines
        // become "song.zip, server" with the reason in red below.
        errorsIS.AddWhole(level, message == "" ? text : $"{text}\n<color={ErrorColor}>{message}</color>");
        PlaySound("sndImportInstallError");
        Narration.Say($"{text}\n{message}", NarrationCategory.Notification);
    }

    private IEnumerator<Wait> Install(ImportLevel level)
    {
        errorsImportingLevel = false;
        level.progressImage.SetActive(true);
        level.progressText.SetActive(level.isUrl);
        var install = new PackageInstall(level.path, level.isUrl, cls.levelsData);
        using (var running = install.Run(level.progress, () => wantsToStop))
            while (running.MoveNext())
                yield return running.Current;
        level.progressText.SetActive(false);
        level.progressImage.SetActive(false);
        // Asked before the result is looked at, because leaving here skips the removal from
        // toInstallIS at the end.
        if (install.isStopped)
        {
            // The package stays in the list and can be installed later.
            level.progress.text = "0%";
            yield break;
        }
        level.settings = install.settings;
        level.errorsName = install.errorsName;
        if (install.level is { } installed)
        {
            level.customLevel = installed;
            level.path = installed.path;
            // A level that the player deleted by hand may have had this folder.
            cls.levelsData.RemoveAll(old => old.path == installed.path);
            cls.lastLevelsPendingData.Remove(installed.path);
            cls.levelsData.Add(installed);
            DesktopLevelLoader.AddOrUpdateLevelCache(LevelFolderReader.KeyOf(installed.path), installed.settings);
            // Colours or line breaks of the title could hide where the package came from.
            var title = install.title.RemoveNewLines().RemoveRichTextColorTags();
            // The text is put together while infoText still names the package, which gives the
            // title with "(song.zip, server)" below it.
            installedIS.Add(level, $"{title}\n({level.infoText.text.Replace("\n", ", ")})");
            PlaySound("sndImportInstallSuccess");
        }
        else
            AddLevelToErrorSection(level, install.error ?? "");
        toInstallIS.Remove(level);
    }

    private static async Task DeleteTempFolder()
    {
        var folder = LevelValidation.TempLevelsFolder;
        // A text that comes back is the reason for a failure. It is logged, and the installation
        // still comes to its normal end.
        if (Directory.Exists(folder) && await ZVUtils.TryDeleteDirectory(folder) is { Length: > 0 } error)
            Log.Error("10: IOException: " + error);
    }
}
