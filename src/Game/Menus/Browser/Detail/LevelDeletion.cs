namespace Zomvara;

/// <summary>Deletes a level from the disk and from the library. It always removes the level that it was asked for, whichever is shown now.</summary>
public sealed class LevelDeletion(scnCLS browser)
{
    private const string Texts = "customLevelSelect.";
    private const float SlideOutX = -200;
    private const float SlideOutSeconds = 0.6f;
    private static readonly EnumerationOptions everything = new() { AttributesToSkip = 0 };

    private LevelDetail detail => browser.detail;

    /// <summary>
    /// What lies in a level's folder if its author works there, otherwise none. Unlike an installed level, it would be lost with them.
    /// </summary>
    public static string[] FilesOfAuthor(CustomLevelData level)
    {
        if (!Directory.Exists(level.path))
            return [];
        string[] files =
        [
            .. new DirectoryInfo(level.path)
                .EnumerateFileSystemInfos("*", everything)
                .Select(static file => file is DirectoryInfo ? file.Name + "/" : file.Name),
        ];
        var isOwn =
            level.isLegacyLevel
            || level.path == scnEditor.GetLastUsedFolder()
            || OwnLevels.Contains(level.path)
            || files.Any(static file => LevelValidation.IsBackup(file) || IsPackage(file));
        return isOwn ? [.. files.OrderBy(static file => !IsPackage(file) && !IsLevel(file)).ThenBy(static file => file)] : [];

        static bool IsPackage(string file) => file.EndsWith("." + GC.ZVZipFileExtension, StringComparison.OrdinalIgnoreCase);
        static bool IsLevel(string file) => file.EndsWith("." + GC.LevelFileExtension, StringComparison.OrdinalIgnoreCase);
    }

    public IEnumerator<Wait> RemoveLevel(CustomLevelData level)
    {
        if (!Try(() => ZVUtils.SetDirectoryAttributes(level.path)))
            yield break;
        yield return Wait.Frame;
        // The player may have deleted it by hand.
        if (Directory.Exists(level.path))
        {
            var aside = ZVPackageInstaller.SetAside(level.path);
            var deleting = Task.Run(() => ZVUtils.TryDeleteDirectory(aside ?? level.path));
            // Once it lies aside, the level is gone for the player, however long the rest takes.
            if (aside is null)
                yield return Wait.For(deleting);
            if (aside is null && deleting.Result is { Length: > 0 } error)
            {
                TellError(error);
                yield break;
            }
        }
        yield return Wait.Frame;
        Try(() => RemoveFromLibrary(level));
    }

    /// <summary>Tells that a level could not be deleted.</summary>
    public void TellError(string message)
    {
        Log.Error("Error deleting level: " + message);
        // The answers have hidden the frame around the chosen row.
        detail.Tell(
            ZVString.Get(Texts + "error.errorDeleteLevel").Replace("[error]", message),
            then: () => detail.selectorContainer.gameObject.SetActive(true)
        );
    }

    private bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception e)
        {
            TellError(FileErrors.Describe(e));
            return false;
        }
    }

    private void RemoveFromLibrary(CustomLevelData level)
    {
        var syringe = browser.carousel.CurrentLevel;
        if (syringe?.level != level || browser.ShowingWard)
        {
            var current = syringe?.level;
            Forget(level);
            ShowRest(current is null ? 0 : CurrentList().IndexOf(current));
            return;
        }
        var index = browser.carousel.CurrentLevelIndex;
        syringe.ToggleScrolling(scroll: false);
        browser.selection.DeselectLevel(deletedLevel: true);
        syringe.ToggleLiquidPressing(pressing: false, deletedLevel: true);
        syringe.ToggleSyringeUsb(showing: false, moveInstantly: false);
        browser.feed.StopClip();
        browser.previewSongPlayer.Stop(0.2f);
        browser.CLSPlaySound("sndLibrarySyringeDelete");
        syringe.StopMove();
        syringe.rect.TweenAnchoredX(
            SlideOutX,
            SlideOutSeconds,
            BrowserTween.With(
                Ease.OutExpo,
                then: () =>
                {
                    Forget(level);
                    browser.CanReceiveInput = true;
                    ShowRest(index);
                }
            )
        );
    }

    private List<CustomLevelData> CurrentList() => [.. browser.CurrentLevelsData];

    private void Forget(CustomLevelData level)
    {
        browser.lastLevelsPendingData.Remove(level.path);
        browser.levelsData.Remove(level);
        if (browser.search.showingSearchContent)
            browser.search.SetSearchData(browser.search.lastSearchInput);
    }

    /// <summary>Closes the gap. The next level becomes the current one; behind the last one, a long list begins again.</summary>
    private void ShowRest(int index)
    {
        var count = browser.CurrentLevelsData.Count;
        if (browser.levelsData.Count == 0)
        {
            if (!browser.ShowingWard)
                browser.Leave(scnBase.GoToCustomLevelSelect);
            return;
        }
        if (count == 0)
        {
            browser.carousel.ShowSyringes([], 0, loadingLevelsData: false);
            browser.search.ToggleLevelsSearchMode(oneColumnMode: true, skipAnimations: false);
            return;
        }
        if (index >= count)
            index = count > LevelCarousel.FewLevelsLimit ? 0 : count - 1;
        if (browser.ShowingWard)
            return;
        browser.carousel.ShowSyringesWithIndex(browser.CurrentLevelsData, index);
        browser.feed.Restart(-1);
        Narration.Set(ZVString.Get(Texts + "deleted"), ElementType.None, -1);
        Narration.Set(ZVString.Get(Texts + "ward.library"), ElementType.VerticalList, browser.levelsData.Count);
        browser.feed.NarrateCurrentLevel();
    }
}
