/*
 * Lets the user export the open level as a package file or upload it to the Steam workshop. Show
 * connects to the store, collects the level's errors and opens the level view; SetView then
 * decides which buttons each view has. Both ways out go through PrepareToPublish, which asks its
 * questions and hands a LevelPublisher to the Publish routine, where the files are gathered and
 * then packed or uploaded. LoadPage fills the view of published items, and levelToUpdateIndex
 * carries the choice made there over to the upload. The error list from Show steers the buttons,
 * the text and the file extension.
 */
using System.Numerics;
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>
/// Makes a package of the open level, or puts it into the store's workshop. It shows what players will read about the level, or what is still
/// missing.
/// </summary>
public sealed class ZVPublishPopup : EditorPopup
{
    private const string Texts = "editor.PublishLevel.";
    private const int Width = 300;
    private const int Height = 190;
    private const int PictureWidth = 120;
    private const int PictureHeight = 68;
    private const int ButtonWidth = 146;
    private const int LineHeight = 13;
    private const int BodyY = Margin + 16;
    private const int ButtonStep = (int)UI.ButtonHeight + 2;

    /// <summary>Stands for a new item of the workshop.</summary>
    private const int NewItem = -1;

    /// <summary>
    /// Grows as needed and is reused from page to page. The button at an index belongs to the item
    /// at the same index in SteamWorkshop.resultItems; those beyond the end of a page stay hidden.
    /// </summary>
    private readonly List<Button> itemButtons = [];
    private ScrollView bodyScroll = null!;
    private Text body = null!;
    private Image pictureFrame = null!;
    private RawImage previewImage = null!;
    private RectTransform buttons = null!;
    private Button zvzipButton = null!;
    private Button editButton = null!;
    private Button forcePublishButton = null!;
    private Button steamPublishButton = null!;
    private Button steamUpdateExistingButton = null!;
    private Button steamUpdateSelectedButton = null!;
    private Button backButton = null!;
    private Button changePublishedItemPageNumberLeft = null!;
    private Button changePublishedItemPageNumberRight = null!;
    private AudioclipToOggEncoder oggEncoder = null!;

    /// <summary>
    /// Written by SetView alone, so leaving the busy view is what makes the popup closable by its
    /// shade again.
    /// </summary>
    private bool isBusy;
    /// <summary>
    /// An index into SteamWorkshop.resultItems, not an id of the workshop. It has a meaning only
    /// while the page from which it was chosen is still loaded.
    /// </summary>
    private int levelToUpdateIndex = NewItem;
    private int currentPublishedItemsPageNumber = 1;
    /// <summary>
    /// Found once in Show and not again while the popup is open. Empty means that the level is
    /// complete.
    /// </summary>
    private List<LevelErrorName> errors = [];

    private enum View
    {
        Level,
        Items,
        Busy,
    }

    private static ref ZVLevelSettings LevelSettings => ref model.document.levelSettings;
    private static bool hasStore => SteamIntegration.initialized;

    /// <summary>Whole lines, so that none is cut. The store needs a second row of buttons.</summary>
    private static int BodyHeight => (hasStore ? 9 : 11) * LineHeight;

    private bool ArtistHasDeclined => EditorWebServices.ApprovalOf(LevelSettings.artist) == ApprovalLevel.Declined;

    /// <summary>
    /// Either a permission file or a special artist type is enough as proof, and it is asked for
    /// only while the approval is pending. A declined artist is handled by SetView, which disables
    /// the store's buttons.
    /// </summary>
    private bool ArtistProofIsMissing =>
        string.IsNullOrEmpty(LevelSettings.artistPermissionFileName)
        && LevelSettings.specialArtistType == SpecialArtistType.None
        && EditorWebServices.ApprovalOf(LevelSettings.artist) == ApprovalLevel.Pending;

    /// <summary>While the level is packed or uploaded, closing the popup would end that.</summary>
    internal override bool closesOnShade => !isBusy;

    public void Show()
    {
        levelToUpdateIndex = NewItem;
        // Must come before the first use of hasStore, because the connection decides the height of
        // the body, the place of the buttons and which of them appear.
        SteamIntegration.OpenConnection();
        if (hasStore)
            SteamWorkshop.Initialize();
        // Needed before ShowLevel, which chooses between the summary and the list of what is
        // missing by this result.
        errors = FindErrors();
        // Placed here and not in Build, since BodyHeight depends on whether the store is connected
        // at this opening.
        buttons.Put(TextAnchor.UpperLeft, Margin, -BodyY - BodyHeight - 4, Width, 2 * ButtonStep);
        ShowLevel();
        OpenInMiddle(Width, Height);
    }

    /// <summary>Exports a level that others can't install yet, for example to work on it elsewhere.</summary>
    public void ForcePublish() =>
        editor.files.Choose(
            ZVString.Get("editor.ConfirmForceExport"),
            [ZVString.Get(Texts + "dialogCancel"), ZVString.Get(Texts + "dialogOK")],
            answer =>
            {
                // The answer is the index of the chosen button, so 1 is the OK button, and
                // cancelling does nothing.
                if (answer == 1)
                    PrepareToPublish(publishingToSteam: false);
            },
            harmless: 0
        );

    /// <summary>Opens the settings that players read.</summary>
    public void ShowLevelSettings()
    {
        Hide();
        editor.LevelSettingsClick();
        editor.levelSettingsPanel.ShowExport();
    }

    /// <summary>Asks all that must be known first.</summary>
    public void PrepareToPublish(bool publishingToSteam)
    {
        // The level is encoded and read back, so the publisher works on a copy of its own and not
        // on the open document.
        var publisher = new LevelPublisher(editor.openedFilePath, ZVLevelData.ReadAside(editor.EncodeData(), onlyActiveEvents: false));
        if (publisher.Separate2PLevelFileIsMissing)
            editor.files.Choose(
                ZVString.Get(Texts + "ZipWithMissingFile").Replace("[filename]", LevelSettings.separate2PLevelFilename),
                [ZVString.Get(Texts + "dialogCancel"), ZVString.Get(Texts + "PublishAs1POnly")],
                answer =>
                {
                    if (answer == 1)
                        GoOn();
                },
                harmless: 0
            );
        else
            GoOn();

        // Runs at once, or from the answer if the file for two players is missing. Only uploads
        // need the artist's proof; a package can be made without it.
        void GoOn()
        {
            if (!publishingToSteam)
                BrowsePublishedZVZipPath(publisher);
            else if (ArtistProofIsMissing)
                editor.files.Tell(ZVString.Get("editor.ArtistDisclaimer.artistNewRequirement").Replace("[artist]", LevelSettings.artist));
            else
                ConfirmPublishToSteam(publisher);
        }
    }

    /// <summary>Lists the player's own items, or shows the level again.</summary>
    public void ToggleSteamUpdate(bool show)
    {
        // Going back has to forget the chosen item: creating and replacing call the same method,
        // and this index is all that tells them apart. When the list is shown, its first item is
        // chosen after loading.
        levelToUpdateIndex = NewItem;
        if (show)
            LoadPage(1);
        else
            ShowLevel();
    }

    /// <summary>
    /// SetView shows at most one of these three: the first needs a complete level, the second an
    /// incomplete one, the third the list of items. In the busy view there is none, so nothing is
    /// clicked.
    /// </summary>
    protected internal override void Accept() =>
        Array.Find([zvzipButton, editButton, steamUpdateSelectedButton], static button => button.gameObject.activeSelf)?.Click();

    protected override void Build()
    {
        oggEncoder = gameObject.AddComponent<AudioclipToOggEncoder>();
        var title = UI.Label(panel, ZVString.Get("editor.PublishLevel"), bold: true);
        title.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin, Width, 13);
        bodyScroll = UI.ScrollView(panel, "Body");
        bodyScroll.scrollSensitivity = 2 * LineHeight;
        body = UI.Label(bodyScroll.content, "");
        body.wrap = true;
        pictureFrame = EditorLook.Block(panel, "Picture", Theme.Ink);
        pictureFrame.rectTransform.Put(
            TextAnchor.UpperLeft,
            Margin + Width - PictureWidth - 2,
            -BodyY,
            PictureWidth + 2,
            PictureHeight + 2
        );
        // The picture is scaled to cover the frame and can be larger than it in one direction, so
        // it has to be clipped.
        pictureFrame.gameObject.AddComponent<ClipRect>();
        previewImage = RawImage.Make(pictureFrame.transform, "Preview");

        buttons = RectTransform.Make("Buttons", panel);
        // Several buttons share a place, such as column 0 of row 0 for the package, the settings
        // and the way back. That works because SetView never shows two of the same place together;
        // keep this in mind when changing its conditions.
        zvzipButton = Add("makePackage", 0, 0, () => PrepareToPublish(publishingToSteam: false));
        editButton = Add("editSettings", 0, 0, ShowLevelSettings);
        forcePublishButton = Add("exportAnyway", 1, 0, ForcePublish);
        steamPublishButton = Add("toWorkshop", 1, 0, () => PrepareToPublish(publishingToSteam: true));
        steamUpdateExistingButton = Add("updateOld", 1, 1, () => ToggleSteamUpdate(show: true));
        backButton = Add("back", 0, 0, () => ToggleSteamUpdate(show: false));
        steamUpdateSelectedButton = Add("replace", 1, 0, () => PrepareToPublish(publishingToSteam: true));
        changePublishedItemPageNumberLeft = PageButton("previous", 0, -1);
        changePublishedItemPageNumberRight = PageButton("next", 20, 1);

        Button Add(string key, int column, int row, Action run)
        {
            var button = UI.Button(buttons, ZVString.Get(Texts + key), run, key);
            // Two columns fill the width exactly: the second begins at 146 + 8 = 154 and ends at
            // 154 + 146 = 300.
            button.rectTransform.Put(TextAnchor.UpperLeft, column * (ButtonWidth + 8), -row * ButtonStep, ButtonWidth, UI.ButtonHeight);
            return button;
        }

        // The page number is read at the click, not when the button is made. Nothing is checked
        // here against the first or last page, because SetView hides the button that would lead
        // past them.
        Button PageButton(string icon, int x, int by) =>
            EditorLook.Tool(buttons, icon, x, -ButtonStep - 2, () => LoadPage(currentPublishedItemsPageNumber + by));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!hasStore)
            return;
        // Steam hands over its results while its callbacks are being run, so the routines that
        // wait for a list or an upload rely on this happening frame after frame.
        SteamIntegration.CheckCallbacks();
        SteamWorkshop.CheckUploadInfo();
    }

    private static List<LevelErrorName> FindErrors()
    {
        // Without a level folder, the checks get an empty path instead of null.
        var folder = editor.levelFolder ?? "";
        var found = LevelValidation.GetLevelSettingsErrors(folder, LevelSettings);
        // The error about the event that finishes the level comes from the events and not from the
        // settings, so it is added before the whole list is compared with the errors to check.
        found.Add(LevelValidation.GetFinishLevelEventError(model.document.EventsOf<LevelEvent_Base>()));
        return LevelValidation.GetSharedErrors(LevelErrorContainer.Shared.GetErrorsToCheck(), found);
    }

    private void ShowLevel()
    {
        // The order matters: SetView sets the buttons, ShowPicture shows or hides the frame, and
        // ShowText then measures the width that the frame leaves.
        SetView(View.Level);
        ShowPicture(errors.Count == 0 ? ZVEditorUtils.LoadLevelTexture(LevelSource.ExternalPath, LevelSettings.previewImageName) : null);
        ShowText(errors.Count == 0 ? Summary() : ZVString.Get(Texts + "incompleteSettings") + "\n" + Missing());
    }

    private string Missing() => string.Join("\n", LevelErrorContainer.Shared.Describe(errors, LevelSettings));

    private static string Summary()
    {
        ref var settings = ref LevelSettings;
        var lines = new List<string>
        {
            $"{settings.levelName}\n{Grey(Texts + "byLabel")} {settings.author}",
            $"{Grey("editor.LevelSettings.description")}\n{OrNone(settings.description)}",
            $"{Grey("editor.LevelSettings.tags")}{ZVString.colon}{OrNone(settings.tags)}",
            ModeOf(settings),
        };
        // The song is optional. Its lines go in at index 1, between the name with the author and
        // the description.
        if (!string.IsNullOrEmpty(settings.previewSongName))
        {
            // The settings hold a start and a duration, but an end is shown: a start of 75 and a
            // duration of 20 give "01:15 - 01:35".
            var end = settings.previewSongStartTime + settings.previewSongDuration;
            lines.Insert(
                1,
                $"{Grey("editor.LevelSettings.previewSong")}\n{settings.previewSongName} ({Clock(settings.previewSongStartTime)} - {Clock(end)})"
            );
        }
        return string.Join("\n", lines);

        static string Grey(string key) => $"<color=#888>{ZVString.Get(key)}</color>";
        static string OrNone(string? text) => string.IsNullOrEmpty(text) ? ZVString.Get(Texts + "none") : text;
        // Fractions are cut off, not rounded, and there are no hours: 3700 seconds become "61:40".
        static string Clock(float seconds) => $"{(int)seconds / 60:D2}:{(int)seconds % 60:D2}";
    }

    /// <summary>
    /// The case with a file name must stay before the plain one for both modes, which would
    /// otherwise catch it too. An empty name counts as no separate level, and any other mode is
    /// described as being for one player.
    /// </summary>
    private static string ModeOf(in ZVLevelSettings settings) =>
        settings.canBePlayedOn switch
        {
            LevelPlayMode.BothModes when settings.separate2PLevelFilename is { Length: > 0 } second =>
                $"{ZVString.Get(Texts + "1and2pSeparateLevel")} {second}{MissingMark(second)}",
            LevelPlayMode.BothModes => ZVString.Get(Texts + "BothLevels"),
            LevelPlayMode.TwoPlayerOnly => ZVString.Get(Texts + "2pOnlyLevel"),
            _ => ZVString.Get(Texts + "1pOnlyLevel"),
        };

    private static string MissingMark(string file) =>
        LevelFiles.Find(editor.levelFolder ?? "", file) is null
            ? $" <color=#ee3350>{ZVString.Get("editor.LevelSettings.missing")}</color>"
            : "";

    /// <summary>
    /// Sets every button anew from the view, the errors and the state of the store, so that no view
    /// depends on the one before it. Callers add the text afterwards, and the item buttons if there
    /// are any.
    /// </summary>
    private void SetView(View view)
    {
        var isComplete = errors.Count == 0;
        var showsLevel = view == View.Level;
        isBusy = view == View.Busy;
        var mayUseStore = isComplete && hasStore && showsLevel;
        zvzipButton.gameObject.SetActive(isComplete && showsLevel);
        editButton.gameObject.SetActive(!isComplete && showsLevel);
        // An incomplete level can be exported only if it has been opened from or saved to a file,
        // as the path must not be empty.
        forcePublishButton.gameObject.SetActive(!isComplete && showsLevel && editor.openedFilePath != "");
        steamPublishButton.gameObject.SetActive(mayUseStore);
        steamUpdateExistingButton.gameObject.SetActive(mayUseStore);
        // With a declined artist the buttons stay visible but can't be clicked. Making a package
        // is not affected.
        steamPublishButton.interactable = steamUpdateExistingButton.interactable = !ArtistHasDeclined;
        backButton.gameObject.SetActive(view == View.Items);
        steamUpdateSelectedButton.gameObject.SetActive(view == View.Items);
        // Division rounded up. If a page held 50 items, 101 of them would give (101 + 49) / 50 = 3
        // pages, and none would give 0.
        var pages = (SteamWorkshop.totalPublishedItems + SteamWorkshop.MaxItemsPerPage - 1) / SteamWorkshop.MaxItemsPerPage;
        changePublishedItemPageNumberLeft.gameObject.SetActive(view == View.Items && currentPublishedItemsPageNumber > 1);
        changePublishedItemPageNumberRight.gameObject.SetActive(view == View.Items && currentPublishedItemsPageNumber < pages);
        // Hidden in the view of items too. The loader then shows as many as the page has, so a
        // short page leaves no buttons of a longer one behind.
        foreach (var button in itemButtons)
            button.gameObject.SetActive(false);
        // The level view is left out because ShowLevel sets its picture right after this.
        if (view != View.Level)
            ShowPicture(null);
    }

    private void ShowText(string text)
    {
        // With a picture, 300 - 128 = 172 units are left for the text; without one it gets all
        // 300. The frame must therefore be shown or hidden before this is called.
        var width = Width - (pictureFrame.gameObject.activeSelf ? PictureWidth + 8 : 0);
        ((RectTransform)bodyScroll.transform).Put(TextAnchor.UpperLeft, Margin, -BodyY, width, BodyHeight);
        body.text = text;
        // The height of 10 is only provisional. The text wraps, so its preferred height is known
        // once both the words and the width are set.
        body.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, width - 14, 10);
        body.rectTransform.SetSize(height: body.preferredHeight);
        bodyScroll.content.SetSize(height: body.preferredHeight);
        // New text starts at its top, wherever the last one was scrolled to.
        bodyScroll.verticalNormalizedPosition = 1;
    }

    /// <summary>The picture covers its frame.</summary>
    private void ShowPicture(Texture? picture)
    {
        pictureFrame.gameObject.SetActive(picture is not null);
        previewImage.picture = picture;
        if (picture is null)
            return;
        // The larger of the two ratios makes the picture cover both directions. One of 200 by 200
        // has 0.6 and 0.34, so it becomes 120 by 120 and loses parts at the top and bottom.
        var size =
            new Vector2(picture.width, picture.height)
            * MathF.Max((float)PictureWidth / picture.width, (float)PictureHeight / picture.height);
        previewImage.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, size.X, size.Y);
    }

    private void ConfirmPublishToSteam(LevelPublisher publisher) =>
        editor.files.Choose(
            ZVString.Get(Texts + "steamConfirmationDialog"),
            [ZVString.Get(Texts + "dialogCancel"), ZVString.Get(Texts + "dialogUpload")],
            answer =>
            {
                // The store is checked again at the answer, since the connection may have changed
                // while the question was open.
                if (answer == 1 && hasStore)
                    StartRoutine(Publish(publisher, zvZipPath: null));
            },
            harmless: 0
        );

    private void BrowsePublishedZVZipPath(LevelPublisher publisher)
    {
        var name = ZVUtils.SanitizeFileName(publisher.level.settings.levelName, ' ').Replace("  ", "");
        if (name.Trim() == "-")
            name = Path.GetFileNameWithoutExtension(editor.openedFilePath);
        // Comes after the fallback, so that the name taken from the level's file is cleaned as
        // well.
        foreach (var sign in LevelValidation.InvalidFileNameChars)
            name = name.Replace(sign, "");
        // What others can't install doesn't look like a package.
        var extension = errors.Count > 0 ? "zip" : "zvzip";
        editor.files.Ask(
            FileDialog.SaveFile(
                ZVString.Get(Texts + "saveZVZip"),
                Path.Combine(scnEditor.GetLastUsedFolder(), $"{name}.{extension}"),
                new FileKind(ZVString.Get("customLevelSelect.import.zvzipFiles"), extension)
            ),
            path => StartRoutine(Publish(publisher, path))
        );
    }

    /// <param name="publisher">Has a copy of the level.</param>
    /// <param name="zvZipPath">The package. Null publishes in the workshop.</param>
    private IEnumerator<Wait> Publish(LevelPublisher publisher, string? zvZipPath)
    {
        editor.PauseIfUnpaused();
        // This key names the work in the text, both before and after the files are gathered.
        var busy =
            zvZipPath is not null ? "exporting"
            : levelToUpdateIndex == NewItem ? "publishing"
            : "updating";
        SetView(View.Busy);
        ShowText(ZVString.Get(Texts + busy));
        // Gives the busy text a frame to appear before the work begins.
        yield return Wait.Frame;
        yield return Wait.For(StartRoutine(publisher.Gather(oggEncoder, ShowProgress)));
        // While songs were converted, ShowProgress wrote over this text, so it is set again for
        // packing or uploading.
        ShowText(ZVString.Get(Texts + busy));
        // From here on, null means success. The first problem found is kept and stops the later
        // steps, so nothing is packed or uploaded from an incomplete folder.
        var problem = publisher.problem;
        if (problem is null && !publisher.isComplete)
            problem = $"{ZVString.Get(Texts + "errorExporting")} {publisher.folder}";
        else if (problem is null && zvZipPath is not null)
            problem = Pack(publisher, zvZipPath);
        else if (problem is null)
        {
            yield return Wait.For(StartRoutine(Upload(publisher)));
            if (!SteamWorkshop.OperationSucceeded)
                problem = ZVString.Get(Texts + SteamWorkshop.errors[0]);
        }
        // Done after success and failure alike, but not before packing or uploading has ended, as
        // the upload reads from this folder. It runs in the background, and the popup doesn't wait
        // for it.
        if (Directory.Exists(publisher.folder))
            _ = Task.Run(() => ZVUtils.TryDeleteDirectory(publisher.folder));
        // Leaves the busy view before the result is told, whatever the result is.
        ShowLevel();
        if (problem is not null)
            editor.files.Tell(problem);
        else if (zvZipPath is not null)
            editor.files.Choose(
                ZVString.Get(Texts + "finishExport"),
                [ZVString.Get(Texts + "dialogOK"), ZVString.Get("customLevelSelect.showInFolder")],
                answer =>
                {
                    if (answer == 1)
                        ZVUtils.RevealInExplorer(zvZipPath);
                },
                harmless: 0
            );
        else
            TellUploaded();

        void ShowProgress(string song, float percent) =>
            ShowText($"{ZVString.Get(Texts + "Converting").Replace("[filename]", song)} {percent:0}%");
    }

    /// <summary>An old package is replaced only by a whole new one.</summary>
    private static string? Pack(LevelPublisher publisher, string zvZipPath)
    {
        // Returns null on success, or else the text for the user. The package is written under
        // this second name first, so a failure while zipping leaves the old file untouched.
        var beside = zvZipPath + ".new";
        try
        {
            ZipUtils.Zip(beside, publisher.files);
            SafeFile.Replace(beside, zvZipPath);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("error zipping level when exporting: " + e.Message);
            // Removes the half-written package. File.Delete raises nothing if the file was never
            // created.
            File.Delete(beside);
            return $"{ZVString.Get(Texts + "errorExporting")} {FileErrors.Describe(e)}";
        }
    }

    private IEnumerator<Wait> Upload(LevelPublisher publisher)
    {
        var settings = publisher.level.settings;
        // For a new item the index is -1, which ElementAtOrDefault answers with a default value,
        // so the default id is passed on. For an update, the list must still hold the page on
        // which the item was chosen.
        var old = SteamWorkshop.resultItems.ElementAtOrDefault(levelToUpdateIndex);
        return SteamWorkshop.UploadToWorkshop(
            settings.levelName,
            publisher.folder,
            Path.Combine(publisher.folder, settings.previewImageName ?? ""),
            settings.description,
            LevelPublisher.TagsOf(settings),
            old.id
        );
    }

    private static void TellUploaded()
    {
        var text = ZVString.Get(Texts + "finishPublish");
        // Warnings come with an upload that succeeded, so they are added to the good news, one on
        // each line.
        foreach (var warning in SteamWorkshop.warnings)
            text += "\n" + ZVString.Get(Texts + warning);
        editor.files.Choose(
            text,
            [ZVString.Get(Texts + "done"), ZVString.Get(Texts + "viewInWorkshop"), ZVString.Get(Texts + "agreement")],
            static answer =>
            {
                if (answer == 1)
                    SteamWorkshop.ShowLastUploadedItemOnWorkshop();
                else if (answer == 2)
                    SteamWorkshop.OpenAgreement();
            },
            harmless: 0
        );
    }

    private void LoadPage(int page)
    {
        // Stored before loading, because SetView later compares it with the number of pages to
        // decide which arrows to show.
        currentPublishedItemsPageNumber = page;
        SetView(View.Busy);
        ShowText(ZVString.Get("editor.loading"));
        StartRoutine(LoadPublishedItemsPageNumber(page));
    }

    private IEnumerator<Wait> LoadPublishedItemsPageNumber(int page)
    {
        yield return Wait.For(StartRoutine(SteamWorkshop.GetPublishedItems(page, ShowItemProgress)));
        // An empty list can mean that the player has published nothing or that the request failed.
        // OperationSucceeded tells which, and either way the level is shown again.
        if (SteamWorkshop.resultItems.Count == 0)
        {
            ShowLevel();
            editor.files.Tell(
                ZVString.Get(Texts + (SteamWorkshop.OperationSucceeded ? "noPublishedLevels" : SteamWorkshop.errors[0].ToString()))
            );
            yield break;
        }
        // First hides all item buttons and the picture; the loop then shows the ones needed.
        SetView(View.Items);
        ShowText("");
        for (var i = 0; i < SteamWorkshop.resultItems.Count; i++)
        {
            // The index climbs by one, so at most one button is missing at a time and adding it
            // keeps the indices equal.
            if (i == itemButtons.Count)
                itemButtons.Add(MakeItemButton(i));
            ((Text)itemButtons[i].words!).text = SteamWorkshop.resultItems[i].title;
            itemButtons[i].gameObject.SetActive(true);
        }
        // Must follow ShowText, which has just fitted the content to an empty text.
        bodyScroll.content.SetSize(height: SteamWorkshop.resultItems.Count * UI.FieldHeight);
        // Chooses the first item at once, so that the button for replacing has a target. The check
        // above makes sure that there is one.
        ShowPublicSteamLevel(0);

        void ShowItemProgress(int index)
        {
            var count = Math.Min(SteamWorkshop.MaxItemsPerPage, SteamWorkshop.totalPublishedItems);
            ShowText($"{ZVString.Get(Texts + "loadingPublishedLevels")} ({index + 1}/{count})");
        }
    }

    private Button MakeItemButton(int index)
    {
        // The button remembers its place in the list and not an item, which is why it can serve
        // other pages too.
        var button = UI.ToolButton(bodyScroll.content, "", () => ShowPublicSteamLevel(index));
        // 300 - 120 - 24 = 156 units wide, so it ends before the picture, which begins 178 units
        // from the left.
        button.rectTransform.Put(TextAnchor.UpperLeft, 0, -index * UI.FieldHeight, Width - PictureWidth - 24, UI.FieldHeight);
        return button;
    }

    /// <summary>Chooses the item that the next upload replaces.</summary>
    private void ShowPublicSteamLevel(int index)
    {
        levelToUpdateIndex = index;
        // Goes through hidden buttons as well, so none keeps the look of a choice from another
        // page.
        for (var i = 0; i < itemButtons.Count; i++)
            itemButtons[i].look = i == index ? Theme.ToolWordsOn : Theme.ToolWords;
        ShowPicture(PictureFile.Find(SteamWorkshop.resultItems[index].previewImagePath));
    }
}
