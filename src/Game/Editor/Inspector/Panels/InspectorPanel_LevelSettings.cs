/*
 * Builds and fills the form for what belongs to the whole level, on two pages of which one is
 * visible at a time. BuildLines makes both pages, and ShowLines brings the parts that depend on
 * several settings up to date. Edits run through Change or Record, which hand the history a text
 * of the settings and the palette, and tell the document when something changed. Two flags carry
 * work over to a later moment: countsAreOld waits until the general page is visible, and songIsNew
 * waits until the preview song has loaded.
 */
using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// Edits what belongs to the whole level. One page is about playing it, the other one about what players read before they do.
/// </summary>
public sealed class InspectorPanel_LevelSettings : FormPanel
{
    /// <summary>
    /// Also cut off from the names of level errors in MarkRequirements, where the rest must equal
    /// the name of a line.
    /// </summary>
    private const string LabelPrefix = "editor.LevelSettings.";
    private const string GeneralPage = "general";
    private const string ExportPage = "export";
    private const string RequiredMark = " <color=#ee3350>*</color>";
    private const int LetterWidth = 11;
    private const int PaletteColumns = 7;
    private const int DefaultVolume = 100;
    /// <summary>
    /// In percent, while the setting holds a factor, so 200 is stored as 2.
    /// </summary>
    private const int MaxVolume = 200;
    /// <summary>
    /// The slider moves in whole steps from 0 to 100, while the setting holds 0 to 1.
    /// </summary>
    private const int MaxHue = 100;

    /// <summary>
    /// The place of a letter is the index into settings.rankMaxMistakes, so the order here decides
    /// which entry a field writes.
    /// </summary>
    private static readonly string[] mistakeRanks = ["D", "C", "B", "A"];
    /// <summary>
    /// The place of a letter is the index into settings.rankDescription. It isn't the index used
    /// for mistakes: "D" is 1 here and 0 there.
    /// </summary>
    private static readonly string[] descriptionRanks = ["F", "D", "C", "B", "A", "S"];

    /// <summary>
    /// The index of a picker is the index of its colour in the document's palette.
    /// </summary>
    private readonly ColorPicker[] colorPalettePickers = new ColorPicker[ZVEditorConstants.ColorPaletteSize];
    /// <summary>
    /// The file names behind the options of the dropdown, in the same order. Index 0 is the empty
    /// name, which stands for no file.
    /// </summary>
    private readonly List<string> separateLevels = [];
    /// <summary>
    /// Stays true while the export page is open, so the counting is done once when the general page
    /// appears, not after each change.
    /// </summary>
    private bool countsAreOld;
    /// <summary>
    /// Set when a song is chosen and cleared when its loading ends. Between the two, OnSongLoaded
    /// knows that the times must be fitted to the new song.
    /// </summary>
    private bool songIsNew;
    private ToggleGroup pages = null!;
    private RectTransform general = null!;
    private RectTransform export = null!;
    private Text totalHits = null!;
    private ApprovalLevelBadge approvalLevelBadge = null!;
    private InputField artistPermission = null!;
    private PreviewSongTester preview = null!;
    private Text previewSongMessage = null!;
    private InputField previewSongStartTime = null!;
    private InputField previewSongDuration = null!;
    private Button previewSongPlay = null!;
    private Text songLabelHueLabel = null!;
    private RawImage hueStrip = null!;
    private RawImage greyStrip = null!;
    private Image songLabelHueResult = null!;
    private Dropdown separate2PLevel = null!;
    private Text separate2PLevelErrorText = null!;

    private static EditorDocument document => model.document;

    /// <summary>The settings of the open level. Lists in them are replaced, never changed, because undo steps may have them too.</summary>
    private static ref ZVLevelSettings settings => ref document.levelSettings;

    /// <summary>Shows the settings of the open level.</summary>
    /// <param name="changeActivePanel">Goes to the first page.</param>
    public void UpdateUI(bool changeActivePanel)
    {
        // The toggle is set before the form is filled, because ToggleSettings reads the page from
        // it.
        if (changeActivePanel)
            ShowToggle(pages, GeneralPage);
        // Counts and loaded song may belong to the level shown before, so both are given up before
        // the form is filled.
        countsAreOld = true;
        preview.Forget();
        Fill();
    }

    /// <summary>Goes to the page with all that players read about the level.</summary>
    public void ShowExport()
    {
        ShowToggle(pages, ExportPage);
        ToggleSettings();
    }

    /// <summary>Shows the chosen page.</summary>
    public void ToggleSettings()
    {
        // With no active toggle the name is null, which isn't the general page, so the export page
        // is shown.
        var isGeneral = pages.ActiveToggle?.name == GeneralPage;
        general.gameObject.SetActive(isGeneral);
        export.gameObject.SetActive(!isGeneral);
        // ShowCounts clears the flag, so going back and forth between the pages counts only once.
        if (isGeneral && countsAreOld)
            ShowCounts();
    }

    /// <summary>Starts or stops the part of the song that players hear in the list of levels.</summary>
    public void TogglePlayPreviewSong()
    {
        if (preview.isPlaying)
        {
            preview.Stop();
        }
        else
        {
            // Plays the stored times. Typed times that aren't stored yet reach the player through
            // PlayTypedTimes.
            preview.Play(settings.previewSongStartTime, settings.previewSongDuration);
            editor.PauseIfUnpaused();
        }
    }

    /// <summary>Lets the author hear how the part begins again.</summary>
    public void SeekPlayPreviewSongLoop()
    {
        // Jumping to the loop needs a playing song, so a stopped one is started first.
        if (!preview.isPlaying)
            TogglePlayPreviewSong();
        preview.SeekLoop();
    }

    internal override bool Follow(EditorChange change)
    {
        if (!base.Follow(change))
            return false;
        // The flag is only ever raised here. A change of blocks while the export page is open
        // leaves it true, and the counts follow when the general page is opened.
        countsAreOld |= (change & (EditorChange.Blocks | EditorChange.Palette)) != 0;
        if (countsAreOld || (change & EditorChange.Settings) != 0)
            Fill();
        return true;
    }

    protected override void OnFrame()
    {
        // The icon is taken from the state of the player and not set by the click, because
        // BrowsePreviewSong, for one, stops the song without touching the button.
        base.OnFrame();
        ((Image)previewSongPlay.words!).sprite = Resources.LoadSprite("UI/Tools", preview.isPlaying ? "pause" : "play");
    }

    /// <summary>The settings have no event. An edit that changes anything is one undo step.</summary>
    protected override void OnEdited(Action? then, string? sound)
    {
        if (sound is not null)
            LevelEditorPlaySound(sound, defaultGroup);
        // SaveEdited runs inside Change, so that the history can take the state before and after
        // it. The follow-up comes last and finds the new values stored.
        Change(SaveEdited);
        then?.Invoke();
    }

    protected override void BuildLines()
    {
        preview = gameObject.AddComponent<PreviewSongTester>();
        pages = ToggleLine(Line("", 16), [(GeneralPage, GetLocalizedString(GeneralPage)), (ExportPage, GetLocalizedString(ExportPage))]);
        // Set silently, as a normal change would run OpenPage with its sound while the pages don't
        // exist yet.
        pages.toggles[0].SetSilently(true);
        foreach (var page in pages.toggles)
            RegisterToggle(page, (_, sound, _) => OpenPage(sound!), null, "sndButtonClick");
        // Each page is made right before its lines, which are then found below it by name. Moving
        // a builder above its Page call would put the lines elsewhere.
        general = Page(GeneralPage);
        BuildGeneral();
        export = Page(ExportPage);
        BuildExport();
        // Must come last, because it looks up the finished lines by their names.
        MarkRequirements();
    }

    protected override void ShowLines()
    {
        // A special type of artist needs no file with a permission, so the line is shown only for
        // None.
        ShowLine(artistPermission, settings.specialArtistType == SpecialArtistType.None);
        approvalLevelBadge.UpdateUI(EditorWebServices.ApprovalOf(settings.artist), onlyColor: true);
        ShowPreviewSong();
        ShowHue();
        // Also brings the counts up to date if they are old and the general page is open.
        ToggleSettings();
    }

    /// <summary>Only levels for one and for two players may have a second file.</summary>
    protected override void Settle()
    {
        // The name is cleared and not just hidden, so going from BothModes to another mode and
        // back begins with no file chosen.
        if (settings.canBePlayedOn != LevelPlayMode.BothModes)
            settings.separate2PLevelFilename = "";
    }

    // The page about playing

    private void BuildGeneral()
    {
        totalHits = Message(Theme.Plum);
        var mistakes = Line("rankMaxMistakes", isWide: true);
        for (var i = 0; i < mistakeRanks.Length; i++)
        {
            // The lambdas run later and need a copy of their own. With i itself, all of them would
            // see its last value, 4, which is outside the array.
            var rank = i;
            // Each field gets a quarter of the line, less a gap of 3.
            var step = mistakes.width / mistakeRanks.Length;
            var field = RankField<ZVInputField>(mistakes, mistakeRanks[i], i * step, 0, step - 3);
            field.contentType = ContentType.Integer;
            BindField(field, () => TextOf(settings.rankMaxMistakes![rank]), text => SetWhole(text, most => SetMistakes(rank, most)), null);
        }
        const int LineHeight = (int)UI.FieldHeight + 2;
        var descriptions = Line("rankDescription", descriptionRanks.Length * LineHeight, isWide: true);
        for (var i = 0; i < descriptionRanks.Length; i++)
        {
            var rank = i;
            // Lines are stacked downwards by a negative y, so rank "C" at index 2 lies two line
            // heights below the top.
            var field = RankField<InputField>(descriptions, descriptionRanks[i], 0, -i * LineHeight, descriptions.width);
            BindField(field, () => settings.rankDescription![rank] ?? "", text => SetDescription(rank, text), null);
        }
        Divider();
        var volume = (ZVInputField)NumberField("levelVolume", ContentType.Integer, "%");
        volume.isNullableField = true;
        BindField(volume, ShownVolume, SetVolume, null);
        BuildPalette();
        Divider();
        // Any value other than HorizontalStrips shows as off, and switching off writes Nothing.
        CheckBox(
            "multiplayerAppearance",
            static () => settings.multiplayerAppearance == MultiplayerAppearance.HorizontalStrips,
            static isOn => settings.multiplayerAppearance = isOn ? MultiplayerAppearance.HorizontalStrips : MultiplayerAppearance.Nothing
        );
        CheckBox("seizureWarning", static () => settings.seizureWarning, static isOn => settings.seizureWarning = isOn);
    }

    private static T RankField<T>(RectTransform place, string rank, float x, float y, float width)
        where T : InputField, new()
    {
        // The letter takes the first 11 units and the field the rest: at x 0 with a width of 50,
        // the field begins at 11 and is 39 wide.
        Text.Make(place, rank, rank, Corner.MiddleLeft, Theme.Plum).rectTransform.Put(Corner.UpperLeft, x, y, LetterWidth, UI.FieldHeight);
        var field = UI.Field<T>(place, "Field " + rank);
        field.rectTransform.Put(Corner.UpperLeft, x + LetterWidth, y, width - LetterWidth, UI.FieldHeight);
        return field;
    }

    private void BuildPalette()
    {
        // Whole division drops a line that isn't full, so the palette size has to be a multiple of
        // PaletteColumns.
        const int Lines = ZVEditorConstants.ColorPaletteSize / PaletteColumns;
        var place = Line("colorPalette", Lines * (UI.FieldHeight + 2), isWide: true);
        var step = place.width / PaletteColumns;
        for (var i = 0; i < colorPalettePickers.Length; i++)
        {
            var (index, column, line) = (i, i % PaletteColumns, i / PaletteColumns);
            var picker = colorPalettePickers[i] = ColorPicker.Make(place, $"{i}");
            picker.storesAlpha = true;
            // These pickers define the palette, so they offer only colours of their own and no
            // reference to a palette slot.
            picker.canUsePalette = false;
            ((RectTransform)picker.transform).Put(Corner.UpperLeft, column * step, -line * (UI.FieldHeight + 2), step - 2, UI.FieldHeight);
            // The last action tells of the palette separately, because Record only tells of
            // settings. Follow then marks the counts as old, and with them the stars on used
            // colours.
            Bind(
                picker,
                () => picker.color = document.colorPalette[index] ?? "",
                () => document.colorPalette[index] = picker.color,
                static () => document.Tell(EditorChange.Palette)
            );
        }
    }

    private static void SetMistakes(int rank, int most)
    {
        // A negative number leaves the entry as it was, and filling the form puts the old number
        // back into the field.
        if (most < 0)
            return;
        int[] changed = [.. settings.rankMaxMistakes!];
        changed[rank] = most;
        settings.rankMaxMistakes = changed;
    }

    private static void SetDescription(int rank, string text)
    {
        // The list may be shared with undo steps, so a copy is changed and then put in its place.
        string?[] changed = [.. settings.rankDescription!];
        changed[rank] = text;
        settings.rankDescription = changed;
    }

    /// <summary>
    /// Rounding makes up for what a float loses, so a percentage that was typed comes back as the
    /// same number. The limits only touch what is shown: a stored 3 appears as 200 and stays 3
    /// until it is edited.
    /// </summary>
    private static string ShownVolume() => TextOf((int)Math.Clamp(MathF.Round(settings.levelVolume * 100), 0, MaxVolume));

    private static void SetVolume(string text)
    {
        // Numbers outside the range go to its nearest end, and anything unreadable becomes the
        // default: "250" gives 200 and a factor of 2, "-5" gives 0, and an empty field gives 100
        // and a factor of 1.
        var percent = int.TryParse(text, CultureInfo.InvariantCulture, out var typed) ? Math.Clamp(typed, 0, MaxVolume) : DefaultVolume;
        settings.levelVolume = percent / 100f;
    }

    /// <summary>Counts the presses of the level, and marks the colours that its events use.</summary>
    private void ShowCounts()
    {
        countsAreOld = false;
        // ConvertAll makes a new list, so removing the base events below doesn't touch the
        // document. They count neither as presses nor as users of a colour.
        var events = document.eventControls.ConvertAll(static block => block.levelEvent);
        events.RemoveAll(static levelEvent => levelEvent.isBaseEvent);
        ShowMessage(totalHits, $"{ZVString.Get(LabelPrefix + "totalHits")} {RankRules.CountPresses(events, document.bars)}");
        // One array is handed to all events, each of which marks its own colours, so a slot is
        // true as soon as one event uses it.
        var isUsed = new bool[ZVEditorConstants.ColorPaletteSize];
        // Inactive events mark no colour, although they are still passed to CountPresses above.
        foreach (var levelEvent in events)
            if (levelEvent.active && levelEvent.defaultTab is Tab.Actions or Tab.Rooms or Tab.Sprites or Tab.Windows)
                levelEvent.GetPaletteColorsUsed(document.colorPalette, isUsed);
        for (var i = 0; i < isUsed.Length; i++)
            colorPalettePickers[i].star.gameObject.SetActive(isUsed[i]);
    }

    // The page about what players read

    private void BuildExport()
    {
        TextField("song", static () => settings.song, static text => settings.song = text).characterLimit = LevelValidation.MaxSongLength;
        BuildArtist();
        List(
            "specialArtistType",
            Enum.GetValues<SpecialArtistType>(),
            static () => settings.specialArtistType,
            static type => settings.specialArtistType = type
        );
        artistPermission = FileField(
            "artistPermission",
            static () => settings.artistPermissionFileName,
            static name => settings.artistPermissionFileName = name,
            () => ChooseImage(FileSelectors.NoLimit, static name => settings.artistPermissionFileName = name)
        );
        TextField("artistLinks", static () => settings.artistLinks, static text => settings.artistLinks = text);
        TextField("author", static () => settings.author, static text => settings.author = text).characterLimit =
            LevelValidation.MaxAuthorLength;
        TextField("description", static () => settings.description, static text => settings.description = text, lines: 4).characterLimit =
            LevelValidation.MaxDescriptionLength;
        TextField("tags", static () => settings.tags, static text => settings.tags = text);
        Divider();
        FileField(
            "previewImage",
            static () => settings.previewImageName,
            static name => settings.previewImageName = name,
            () => ChooseImage(LevelValidation.PreviewImageMaxFileSize, static name => settings.previewImageName = name)
        );
        FileField(
            "syringeIcon",
            static () => settings.syringeIconName,
            static name => settings.syringeIconName = name,
            () => ChooseImage(LevelValidation.SyringeIconMaxFileSize, static name => settings.syringeIconName = name)
        );
        BuildHue();
        Divider();
        BuildPreviewSong();
        Divider();
        List(
            "difficulty",
            Enum.GetValues<LevelDifficulty>(),
            static () => settings.difficulty,
            static difficulty => settings.difficulty = difficulty
        );
        // The modes are written out, unlike the difficulties above, so one that is added to the
        // enum appears here only when it is added to this list too.
        List(
            "canBePlayedOn",
            [LevelPlayMode.OnePlayerOnly, LevelPlayMode.TwoPlayerOnly, LevelPlayMode.BothModes],
            static () => settings.canBePlayedOn,
            static mode => settings.canBePlayedOn = mode
        );
        // Made without options, because LoadSeparate2PLevelOptions reads the folder each time the
        // list is shown.
        separate2PLevel = UI.Dropdown(Line("separate2PLevel", isWide: true), "List", []);
        separate2PLevel.rectTransform.Fill();
        Bind(separate2PLevel, LoadSeparate2PLevelOptions, ChooseSeparateLevel);
        separate2PLevelErrorText = Message(Theme.Red);
    }

    /// <summary>While the author types, the popup lists known artists. The badge shows what the chosen one allows.</summary>
    private void BuildArtist()
    {
        var artist = TextField("artist", static () => settings.artist, static text => settings.artist = text);
        artist.characterLimit = LevelValidation.MaxArtistLength;
        artist.onValueChanged += text =>
        {
            // The badge follows the typed text before it is stored. The popup needs the focus as
            // well, otherwise filling the field from the settings would open it.
            approvalLevelBadge.UpdateUI(EditorWebServices.ApprovalOf(text), onlyColor: true);
            if (artist.isFocused)
                editor.popups.Get<ArtistSearchPopup>().ToggleArtistPopup(artist.rectTransform, text, TakeArtist);
        };
        approvalLevelBadge = ApprovalLevelBadge.Make(artist.transform);
        ((RectTransform)approvalLevelBadge.transform).Put(Corner.MiddleRight, -3, 0, 9, 9);
        approvalLevelBadge.onClick = static () =>
        {
            // Looks up the stored artist and not the typed one. An artist that isn't known has
            // nothing to show, so the click does nothing.
            if (EditorWebServices.Find(settings.artist) is not { } known)
                return;
            // The badge lies in the field, which has got the keys by this click.
            EventSystem.selected = null;
            editor.popups.Get<ArtistUIDisclaimer>().SetData(known, onlyCheckingMode: true);
        };
    }

    /// <summary>
    /// The popup answers outside the form's own saving, so the choice goes through Change, which
    /// records it and refills the field with the full name.
    /// </summary>
    private void TakeArtist(string artist) => Change(() => settings.artist = artist);

    /// <summary>Marks what a level must have, and explains what is wanted.</summary>
    private void MarkRequirements()
    {
        var visualizer = LevelConditionVisualizer.Make(editor.popups.transform);
        foreach (var setting in LevelErrorContainer.Shared.showableErrors)
        {
            // For example "editor.LevelSettings.song" becomes "song", the name of the line to be
            // marked.
            var key = setting.settingNameToken.Replace(LabelPrefix, "");
            // A setting without a line on either page, or whose line has no label, is skipped.
            var line = export.Find(key) ?? general.Find(key);
            if (line?.Find("Label")?.GetComponent<Text>() is not { } label)
                continue;
            // The mark is added to the text that is there, so a second run over the same lines
            // would give two stars.
            if (setting.required)
                label.text += RequiredMark;
            if (!setting.errors.Exists(static error => error.recommended))
                continue;
            var help = Image.Make(line, "Help", Resources.LoadSprite("UI/Tools", "help"));
            // Placed 3 behind the words, but never closer than 12 to the right edge of the label.
            // With a label 100 wide and words of 95, that is 88 instead of 98. The width is read
            // after the star was added, so the star is included.
            help.rectTransform.Put(Corner.UpperLeft, MathF.Min(label.preferredWidth + 3, label.rectTransform.width - 12), -1, 11, 11);
            help.gameObject.AddComponent<ClickReport>().onClick = () => visualizer.Show((RectTransform)line, [setting.settingName]);
        }
    }

    /// <summary>
    /// The file is chosen after this method has returned, so the write goes through Change by
    /// itself and becomes an undo step.
    /// </summary>
    private void ChooseImage(long maximumSize, Action<string> write) =>
        FileSelectors.ShowFileSelectorForImage(ZVString.Get("editor.dialog.selectImage"), maximumSize, name => Change(() => write(name)));

    private void BuildHue()
    {
        var slider = SliderLine("songLabelHue", 0, MaxHue, static () => (int)MathF.Round(settings.songLabelHue * MaxHue), SetHue);
        // The label is looked up from the line two levels above the slider, because ShowHue
        // changes its words. This relies on how SliderLine nests its objects.
        songLabelHueLabel = slider.transform.parent!.parent!.Find("Label")!.GetComponent<Text>()!;
        var place = Line("", 8);
        hueStrip = RawImage.Make(place, "Hues", LabelColors.Strip(isGrey: false));
        greyStrip = RawImage.Make(place, "Greys", LabelColors.Strip(isGrey: true));
        // Both strips lie on the same spot, and ShowHue leaves only one of them active.
        foreach (var strip in new[] { hueStrip, greyStrip })
            strip.rectTransform.Put(Corner.UpperLeft, Property.labelSize + 7, 0, 29, 4);
        songLabelHueResult = EditorLook.Block(place, "Result", Color.white);
        songLabelHueResult.rectTransform.Put(Corner.UpperRight, 0, 0, SliderField.FieldWidth, 8);
        CheckBox("songLabelGrayscale", static () => settings.songLabelGrayscale, static isGrey => settings.songLabelGrayscale = isGrey);

        // Without the cast to float, whole division would turn each hue below 100 into 0. With it,
        // 37 is stored as 0.37.
        static void SetHue(int hue) => settings.songLabelHue = Math.Clamp(hue, 0, MaxHue) / (float)MaxHue;
    }

    private void ShowHue()
    {
        // Limits what is shown for a value outside 0 to 1, without changing the setting.
        var (hue, isGrey) = (Math.Clamp(settings.songLabelHue, 0, 1), settings.songLabelGrayscale);
        // One slider serves both cases: it picks a hue for coloured labels and a brightness for
        // grey ones, so its label changes with the check box.
        LocalizeLabel(songLabelHueLabel, isGrey ? "songLabelValue" : "songLabelHue", fromKey: false);
        songLabelHueResult.color = LabelColors.Of(hue, isGrey);
        hueStrip.gameObject.SetActive(!isGrey);
        greyStrip.gameObject.SetActive(isGrey);
    }

    // The song that players hear in the list of levels

    private void BuildPreviewSong()
    {
        FileField("previewSong", static () => settings.previewSongName, SetPreviewSong, BrowsePreviewSong);
        previewSongMessage = Message(Theme.Plum);
        var buttons = Line("", 18);
        previewSongPlay = UI.ToolButton(buttons, "Play", Resources.LoadSprite("UI/Tools", "play"), TogglePlayPreviewSong);
        previewSongPlay.rectTransform.Put(Corner.UpperLeft, 0, 0, 24, 18);
        var loop = UI.ToolButton(buttons, "Loop", Resources.LoadSprite("UI/Tools", "refresh"), SeekPlayPreviewSongLoop);
        loop.rectTransform.Put(Corner.UpperLeft, 26, 0, 24, 18);
        // Trimmed for use as a unit beside the fields. OnSongLoaded puts the same text right
        // behind a number and keeps any space in it.
        var seconds = ZVString.Get(LabelPrefix + "seconds").Trim();
        previewSongStartTime = NumberField("previewSongStartTime", ContentType.Decimal, seconds);
        BindField(previewSongStartTime, static () => NumberText.Write(settings.previewSongStartTime), SetStart, null);
        previewSongDuration = NumberField("previewSongDuration", ContentType.Decimal, seconds);
        BindField(previewSongDuration, static () => NumberText.Write(settings.previewSongDuration), SetDuration, null);
        // Typing only changes what is heard. SetStart and SetDuration store the times when the
        // field is saved.
        previewSongStartTime.onValueChanged += _ => PlayTypedTimes();
        previewSongDuration.onValueChanged += _ => PlayTypedTimes();
    }

    private void ShowPreviewSong()
    {
        var songName = settings.previewSongName ?? "";
        // Without a song there is nothing to measure the times against, so they can't be edited.
        previewSongStartTime.interactable = previewSongDuration.interactable = songName != "";
        if (songName == "")
            ShowMessage(previewSongMessage, "");
        preview.Load(songName, OnSongLoaded);
        // Loading may end later, so the buttons follow what is loaded now, and OnSongLoaded sets
        // them again.
        ShowLine(previewSongPlay, preview.loadedClip is not null);
    }

    private void OnSongLoaded(ZVAudioLoadType result)
    {
        // Shows either the length with at most two decimals, such as 90.5, or the name of the
        // result that kept the song from loading.
        var message = preview.loadedClip is { } clip
            ? $"{ZVString.Get(LabelPrefix + "previewSongTotalDuration")}{ZVString.colon}{clip.Length:0.##}{ZVString.Get(LabelPrefix + "seconds")}"
            : ZVString.GetEnumValue(result);
        ShowMessage(previewSongMessage, message);
        ShowLine(previewSongPlay, preview.loadedClip is not null);
        // A song that the level already had keeps its times, whatever they are.
        if (songIsNew && preview.loadedClip is not null)
            Record(() =>
            {
                // Sending the stored times through the setters fits them to the new song: a start
                // of 80 in a song of 60 seconds becomes 0, and the duration is then cut to what is
                // left.
                SetStart(NumberText.Write(settings.previewSongStartTime));
                SetDuration(NumberText.Write(settings.previewSongDuration));
            });
        // Cleared after a failed load too, so later loads leave the times alone until a song is
        // chosen again.
        songIsNew = false;
    }

    private void BrowsePreviewSong()
    {
        preview.Stop();
        FileSelectors.ShowFileSelectorForAudio(
            ZVString.Get("editor.dialog.selectSound"),
            FileSelectors.NoLimit,
            name =>
            {
                // Another file may have taken the place of one with this name.
                preview.Forget();
                // If the name is the same as before, no setting changes and nothing is told, but
                // Change still fills the form, and that loads the file again.
                Change(() => SetPreviewSong(name));
            }
        );
    }

    private void SetPreviewSong(string name)
    {
        settings.previewSongName = name;
        // Set while the name is written, which is before the form is filled and the loading
        // begins, so OnSongLoaded finds it.
        songIsNew = true;
    }

    private void SetStart(string text)
    {
        // The start must leave at least one second of the song: with 60 seconds, 59 is taken and
        // 59.5 becomes 0. As long as no song is loaded, there is no upper limit.
        var last = preview.loadedClip is { } clip ? clip.Length - 1 : float.MaxValue;
        settings.previewSongStartTime = NumberText.TryRead(text, out var start) && start >= 0 && start <= last ? start : 0;
        // A later start leaves less of the song, so the duration has to be checked again.
        EndWithSong();
    }

    private void SetDuration(string text)
    {
        var isAllowed =
            NumberText.TryRead(text, out var duration)
            && duration is >= LevelValidation.MinPreviewSongDuration and <= LevelValidation.MaxPreviewSongDuration;
        // A duration that is unreadable or out of range becomes the default and not the nearest
        // limit.
        if (!isAllowed)
            duration = LevelValidation.DefaultPreviewSongDuration;
        settings.previewSongDuration = duration;
        EndWithSong();
    }

    private void EndWithSong()
    {
        // Cuts the duration at the end of the song: from 55 in a song of 60 seconds, at most 5 are
        // left. Without a loaded song the length isn't known, and the duration stays.
        if (preview.loadedClip is { } clip)
            settings.previewSongDuration = MathF.Min(settings.previewSongDuration, clip.Length - settings.previewSongStartTime);
    }

    /// <summary>While the song plays, the author hears what is typed.</summary>
    private void PlayTypedTimes()
    {
        // Half-typed numbers are common here, so times the setters would refuse are ignored, and
        // the song goes on as before. Nothing is stored.
        if (
            preview is { isPlaying: true, loadedClip: { } clip }
            && NumberText.TryRead(previewSongStartTime.text, out var start)
            && NumberText.TryRead(previewSongDuration.text, out var duration)
            && start >= 0
            && start <= clip.Length - 1
            && duration is >= LevelValidation.MinPreviewSongDuration and <= LevelValidation.MaxPreviewSongDuration
        )
            preview.Play(start, duration);
    }

    // The level for two players

    /// <summary>Lists the other levels of the folder. A chosen one that is gone stays in the list.</summary>
    public void LoadSeparate2PLevelOptions()
    {
        var chosen = settings.separate2PLevelFilename ?? "";
        separateLevels.Clear();
        separateLevels.Add("");
        var isUsed = settings.canBePlayedOn == LevelPlayMode.BothModes;
        // A level that was never saved has no folder, and then only the empty choice is offered.
        // Backups and the open level itself are left out.
        if (isUsed && editor.levelFolder is { } folder && Directory.Exists(folder))
            separateLevels.AddRange(
                Directory
                    .EnumerateFiles(folder, "*.zvlevel")
                    .Select(static file => Path.GetFileName(file))
                    .Where(static file => !LevelValidation.IsBackup(file) && file != Path.GetFileName(editor.openedFilePath))
            );
        var isMissing = !separateLevels.Contains(chosen);
        // Keeps the setting visible and makes sure that IndexOf below finds it.
        if (isMissing)
            separateLevels.Add(chosen);
        separate2PLevel.interactable = isUsed;
        separate2PLevel.SetOptions(separateLevels.Select(NameOf));
        // Silent, because showing the stored choice is no edit.
        separate2PLevel.SetSilently(separateLevels.IndexOf(chosen));
        // Only a file that was found in the folder is checked, so levelFolder can't be null when
        // it is used.
        var isBroken =
            chosen != "" && !isMissing && LevelValidation.GetSeparate2PLevelErrors(editor.levelFolder!, chosen) != LevelErrorName.None;
        ShowMessage(separate2PLevelErrorText, isBroken ? ZVString.Get("editor.PublishLevel.Separate2PLevelErrors") : "");

        string NameOf(string file)
        {
            if (file == "")
                return ZVString.Get(LabelPrefix + "noneSelected");
            return isMissing && file == chosen ? $"{file} {ZVString.Get(LabelPrefix + "missing")}" : file;
        }
    }

    private void ChooseSeparateLevel()
    {
        var file = separateLevels[separate2PLevel.value];
        // The file is looked up again, as it may have vanished since the list was made. One that
        // is gone is stored as no file.
        var isThere = file != "" && editor.levelFolder is { } folder && LevelFiles.Find(folder, file) is not null;
        settings.separate2PLevelFilename = isThere ? file : "";
    }

    // Pages and undo

    private void OpenPage(string sound)
    {
        LevelEditorPlaySound(sound, defaultGroup);
        // Changing the page is no edit, so it leaves no undo step.
        ToggleSettings();
    }

    private void Change(Action write)
    {
        // The form is filled even when nothing has changed, so a refused input gives way to the
        // stored value.
        Record(write);
        Fill();
    }

    /// <summary>Like <see cref="Change"/>, but the panel shows what has changed only when the author isn't typing.</summary>
    private static void Record(Action write)
    {
        // The document is told only if the write made a difference to what Describe returns.
        if (model.history.Try(Describe, write))
            document.Tell(EditorChange.Settings);
    }

    private static string Describe()
    {
        var text = new LevelText();
        settings.Encode(text, includeCacheData: false);
        // The palette belongs to the document and not to the settings. Without it here, an edit of
        // a colour would look like no change and get no undo step.
        return text + string.Join(' ', document.colorPalette);
    }
}
