namespace Zomvara;

/// <summary>
/// Fills the library, and then shows the current level in the television: its picture and a part of its song, or what is wrong with it. Both
/// are loaded when the list has come to rest.
/// </summary>
public sealed class LevelFeed(scnCLS browser)
{
    public const float TimeToUpdateDetail = 0.2f;

    private const string Texts = "customLevelSelect.";
    private const float SecondsToShowNoLevels = 0.5f;

    private static readonly NarrationActionName[] levelActions =
    [
        NarrationActionName.ToSelect,
        NarrationActionName.ToNavigateVertical,
        NarrationActionName.ToSearchCustomLevels,
        NarrationActionName.ToGoBack,
    ];

    /// <summary>What is wrong with the level that was shown last.</summary>
    public List<LevelErrorName> currentLevelErrors = [];

    private Routine? sending;
    private Routine? loadingFiles;
    private Routine? playingClip;

    /// <summary>The last loading found a level.</summary>
    public bool hasLoadedAnyLevel { get; private set; }

    public scnCLS.LevelPendingData? CurrentLevelPendingData =>
        browser.CurrentLevelData is { } level ? browser.lastLevelsPendingData.GetValueOrDefault(level.path) : null;

    // The library

    /// <summary>Loads the levels and opens the library. After a level, the list is the one from before.</summary>
    /// <param name="timeToLoadLevels">So many seconds the player sees at least that something is being loaded.</param>
    public IEnumerator<Wait> LoadLevelsData(float timeToLoadLevels)
    {
        var detail = browser.detail;
        browser.ShowingWard = false;
        browser.WaitForOpening();
        detail.ShowContent(DetailContent.Loading);
        Narration.Say(ZVString.Get(Texts + "loading"), NarrationCategory.Navigation);
        yield return Wait.For(browser.ward.Hide());
        browser.WaitForOpening();
        if (timeToLoadLevels > 0)
            yield return Wait.RealSeconds(timeToLoadLevels);

        if (scnCLS.CachedData.hasSavedData)
        {
            browser.levelsData = scnCLS.CachedData.levelsData;
            var reading = DesktopLevelLoader.ReadAgain(scnCLS.CachedData.currentLevelData, TakeEditedLevel);
            while (reading.MoveNext())
                yield return reading.Current;
            // Whoever changes an installed level usually goes on with a copy, in a folder of its own.
            if (
                scnEditor.cameFromCustomLevelSelect
                && Path.GetDirectoryName(scnEditor.GetLastUsedFilePath()) is { } folder
                && OwnLevels.IsInLibrary(folder)
                && !browser.levelsData.Exists(level => level.path == folder)
            )
                for (reading = DesktopLevelLoader.ReadAgain(new() { path = folder }, TakeEditedLevel); reading.MoveNext(); )
                    yield return reading.Current;
        }
        else
            for (var reading = ReadLevels(); reading.MoveNext(); )
                yield return reading.Current;
        scnEditor.cameFromCustomLevelSelect = false;
        hasLoadedAnyLevel = browser.levelsData.Count > 0;
        ShowList();
        scnCLS.CachedData.ClearData();
        if (!hasLoadedAnyLevel)
        {
            ShowNoLevels();
            yield break;
        }

        detail.Rest();
        SetBpm();
        for (var showing = SendLevelDataToLevelDetail(loadingLevelsData: true, timeToUpdate: -1); showing.MoveNext(); )
            yield return showing.Current;
        yield return Wait.RealSeconds(0.1);
        browser.carousel.CurrentLevel?.PlayPlungerIdle(play: true);
        browser.ToggleLevels(showLevels: true);
    }

    // The current level

    /// <summary>Shows the current level, instead of one that may still be on its way.</summary>
    public void Restart(float timeToUpdate)
    {
        sending?.Stop();
        // The television still shows the level before.
        browser.canSelectLevel = false;
        sending = browser.StartRoutine(SendLevelDataToLevelDetail(loadingLevelsData: false, timeToUpdate));
    }

    public void Stop(float fadeSeconds = 0)
    {
        browser.selection.isWanted = false;
        sending?.Stop();
        playingClip?.Stop();
        browser.previewSongPlayer.Stop(fadeSeconds);
    }

    public void StopClip() => playingClip?.Stop();

    /// <summary>The player goes on to another level, so nothing of this one must arrive any more.</summary>
    public void LeaveLevel()
    {
        DesktopLevelLoader.CancelSongLoad();
        browser.canSelectLevel = false;
        Stop();
        loadingFiles?.Stop();
        browser.detail.HideErrors();
        browser.ShowDetailStaticNoise = true;
    }

    /// <summary>Decorations move to the beat of the current level, at the speed that the player has chosen.</summary>
    public void SetBpm()
    {
        if (browser.CurrentLevelData is { } level)
            BpmAnimationManager.instance?.SetBpm(
                level.settings.bpm * browser.detail.speed.GetCurrentLevelSpeed(),
                level.settings.firstSongoffset
            );
    }

    // Narration

    public void NarrateCurrentLevel()
    {
        if (browser.CurrentLevelData is not { } level)
            return;
        var isWrapped = browser.carousel.CurrentLevel is { isWrapped: true };
        // To find out what is wrong with a level, its files are read. That would slow down the wheel.
        var text = Narration.IsEnabled ? TextOf(level, isWrapped) : "";
        Narration.Say(
            text,
            NarrationCategory.Navigation,
            browser.carousel.CurrentLevelIndex + 1,
            browser.levelsData.Count,
            ElementType.None,
            actions: isWrapped
                ? [NarrationActionName.ToUnwrap, NarrationActionName.ToNavigateVertical, NarrationActionName.ToGoBack]
                : levelActions
        );
    }

    private static string Plain(string? text) => (text ?? "").RemoveRichTextColorTags();

    private string TextOf(CustomLevelData level, bool isWrapped)
    {
        string text;
        if (isWrapped)
            text = ZVString.Get(Texts + "unopenedLevel").Replace("[pressToOpen]", browser.detail.neverSelectedText.text);
        else if (IsPlayable(level))
            text = Describe(level);
        else
            text = ZVString
                .Get(Texts + "errorLevel")
                .Replace(
                    "[error]",
                    Narration.AddPause(ZVString.Get(Texts + "errorLoadingLevel"), Narration.LongPause)
                        + ZVString.Get(Texts + "checkDetails")
                );
        return text.Replace("[song]", Plain(level.settings.song)).Replace("[artist]", Plain(level.settings.artist));
    }

    private string Describe(CustomLevelData level)
    {
        var rank = Persistence.GetCustomLevelRank(level.Hash, browser.detail.speed.GetCurrentLevelSpeed());
        var rankText = rank.isNormalRank
            ? ZVString.Get(Texts + "bestRank").Replace("[rank]", ZVString.Get("narration.rank." + rank))
            : ZVString.Get(Texts + "unplayed");
        return ZVString
            .Get(Texts + "unwrappedLevel")
            .Replace("[difficulty]", ZVString.GetEnumValue(level.settings.difficulty))
            .Replace("[rank]", rankText)
            .Replace("[author]", Plain(level.settings.author))
            .Replace("[playerModes]", ZVString.GetEnumValue(level.settings.canBePlayedOn));
    }

    private bool IsPlayable(CustomLevelData level) =>
        level.isLegacyLevel || browser.lastLevelsPendingData.ContainsKey(level.path) || FindErrors(level).Count == 0;

    // Private steps of the library

    private IEnumerator<Wait> ReadLevels()
    {
        // Otherwise both would add the same levels.
        browser.firstReading?.Stop();
        browser.levelsData = [];
        // Their authors may have replaced pictures and songs.
        browser.lastLevelsPendingData.Clear();
        var reading = SteamIntegration.initialized
            ? SteamWorkshop.GetLocalItems()
            : DesktopLevelLoader.LoadLevelsPreviewFromPath(LevelValidation.CustomLevelsPath);
        while (reading.MoveNext())
            yield return reading.Current;
        DesktopLevelLoader.RemoveUnusedLevelsCacheFromDict();
        DesktopLevelLoader.SaveCacheLevelsDict();
        var found = browser.levelsData;
        var sorting = Task.Run(() => LibraryOrder.BySong(found));
        yield return Wait.For(sorting);
        browser.levelsData = LibraryOrder.NewFirst(sorting.Result);
        // The memory that reading used is freed now, so that it doesn't halt the wheel later.
        System.GC.Collect();
    }

    /// <summary>Prepares the beds. After a level, the same one is current, also among the results of a search.</summary>
    private void ShowList()
    {
        var played = scnCLS.CachedData.currentLevelData;
        if (scnCLS.CachedData.levelFileData is { } files)
            browser.lastLevelsPendingData[scnCLS.CachedData.currentLevelPath] = files;
        if (!scnCLS.CachedData.selectedSearchedLevel || browser.search.isWanted)
            browser.carousel.ShowSyringes(browser.levelsData, browser.levelsData.IndexOf(played), loadingLevelsData: true);
        else
            browser.search.Restore(scnCLS.CachedData.searchInput, played);
    }

    /// <summary>The level before was edited, so its name, picture and song can be others now.</summary>
    private void TakeEditedLevel(CustomLevelData edited)
    {
        var index = browser.levelsData.IndexOf(scnCLS.CachedData.currentLevelData);
        if (index < 0)
            return;
        // A copy stands beside its level.
        if (browser.levelsData[index].path == edited.path)
            browser.levelsData.RemoveAt(index);
        browser.levelsData.Insert(index, edited);
        scnCLS.CachedData.currentLevelData = edited;
        scnCLS.CachedData.levelFileData = null;
        // The search may not find it any more.
        scnCLS.CachedData.selectedSearchedLevel &= edited.SearchText.Contains(
            CustomLevelData.ForSearch(scnCLS.CachedData.searchInput),
            StringComparison.Ordinal
        );
    }

    private void ShowNoLevels()
    {
        browser.search.Forget();
        browser.ShowDetailStaticNoise = false;
        browser.infoPanel.UpdateShortcutsRow(scnCLS.LibraryEmptyShortcuts);
        browser.detail.ShowNoLevels();
        browser.carousel.HideWheel();
        browser.detail.MoveTo(
            new(0, LevelDetail.IdleWardPos.Y),
            SecondsToShowNoLevels,
            () =>
            {
                browser.CanReceiveInput = browser.detail.canReceiveInputs = true;
                browser.detail.mascot.AnimateDetailIdle(animate: true);
            }
        );
        browser.detail.NarrateIntro();
    }

    // Private steps of the current level

    private IEnumerator<Wait> SendLevelDataToLevelDetail(bool loadingLevelsData, float timeToUpdate)
    {
        if (timeToUpdate > 0)
        {
            browser.ShowDetailStaticNoise = true;
            yield return Wait.RealSeconds(timeToUpdate);
        }
        if (browser.carousel.CurrentLevel is not { } syringe)
            yield break;
        syringe.ToggleSyringeUsb(showing: true, moveInstantly: false);
        browser.detail.mascot.ChangeChickenAnimation(ChickenAnimName.Idle);
        browser.previewSongPlayer.Stop(0);
        playingClip?.Stop();
        if (syringe.isWrapped)
        {
            browser.detail.ShowNeverSelected();
            Finish(keepNoise: false);
            yield break;
        }

        var level = syringe.level;
        var pending = CurrentLevelPendingData;
        if (!level.isLegacyLevel)
        {
            currentLevelErrors = [];
            if (pending is null)
            {
                // A level can name another one for two players, and reading that takes long.
                var finding = Task.Run(() => FindErrors(level));
                yield return Wait.For(finding);
                currentLevelErrors = finding.Result;
            }
            if (currentLevelErrors.Count == 0 && pending?.clip is null)
            {
                loadingFiles?.Stop();
                loadingFiles = browser.StartRoutine(DesktopLevelLoader.LoadPendingLevelFiles(level, onlyPreviewSong: pending is not null));
                yield return Wait.For(loadingFiles);
                pending = CurrentLevelPendingData;
            }
            if (pending is null)
            {
                // Its files are all there, so the picture is the one that can't be read.
                if (currentLevelErrors.Count == 0)
                    currentLevelErrors = [LevelErrorName.PreviewImageWrongExtension];
                browser.detail.ShowErrorLoadingData();
                Finish(keepNoise: false);
                yield break;
            }
            playingClip = browser.StartRoutine(
                PlayLevelPreviewAudioClip(pending, level.settings.previewSongStartTime, level.settings.previewSongDuration)
            );
        }
        browser.detail.ShowLevelData(pending);
        Finish(keepNoise: loadingLevelsData);

        void Finish(bool keepNoise)
        {
            if (!keepNoise)
                browser.ShowDetailStaticNoise = false;
            browser.canSelectLevel = true;
        }
    }

    private IEnumerator<Wait> PlayLevelPreviewAudioClip(scnCLS.LevelPendingData pending, float startTime, float duration)
    {
        while (pending.clip is null)
            yield return Wait.Frame;
        browser.previewSongPlayer.Stop(0);
        browser.previewSongPlayer.Play(pending.clip, startTime, duration, isCLS: true);
        SetBpm();
    }

    private static List<LevelErrorName> FindErrors(CustomLevelData level) =>
        LevelValidation.GetSharedErrors(
            LevelErrorContainer.Shared.GetErrorsToCheck(),
            LevelValidation.GetLevelSettingsErrors(level.path, level.settings)
        );
}
