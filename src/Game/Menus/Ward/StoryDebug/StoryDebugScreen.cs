/*
 * Gives developers a menu over the ward to replay the story, switch settings and fetch texts, and
 * keys that rank the selected level. OnFrame builds the frame of the menu when debugging is first
 * on; SetExpanded adds the controls when it is first opened. Jumps, rank keys and fetches all end
 * by loading the ward again, so the save has to be complete before that call. The static expanded
 * carries the open state over to the next ward.
 */
namespace Zomvara;

/// <summary>
/// Developers jump to any point of the story here, and fetch newer texts. The keys 1 to 4 give the selected patient's level a rank.
/// </summary>
public sealed class StoryDebugScreen : ZVBase
{
    private const float Width = 150;
    private const float RowHeight = 18;
    private const string AllPages = "All";

    private static readonly (Key Key, int Rank)[] rankKeys =
    [
        (Key.Digit1, Rank.NotAvailable),
        (Key.Digit2, Rank.NotFinished),
        (Key.Digit3, Rank.A),
        (Key.Digit4, Rank.Splus),
    ];

    /// <summary>The menu stays open when the ward is loaded again.</summary>
    public static bool expanded;

    public Dropdown storyDropdown = null!;
    private RectTransform? screenContainer;
    private RectTransform buttonsContainer = null!;
    private Button expandButton = null!;
    private Toggle vuzuzStays = null!;
    /// <summary>
    /// The rows used so far; Place counts them up, so the order of the calls in BuildButtons is the
    /// order on the screen.
    /// </summary>
    private int rows;

    /// <summary>
    /// Taken to exist whenever the menu runs. WardLock checks for null itself.
    /// </summary>
    private static scnLevelSelect ward => scnLevelSelect.instance!;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics() => expanded = false;

    protected override void OnFrame()
    {
        base.OnFrame();
        var isDeveloping = DebugSettings.instance.Debug;
        // Built once and then only shown or hidden. A player who never turns debugging on doesn't
        // pay for it.
        if (isDeveloping)
            screenContainer ??= Build();
        screenContainer?.gameObject.SetActive(isDeveloping);
        // The rank keys also work in a booth, where the menu itself stays hidden. Locked controls
        // stop them in both cases, so digits typed into the password don't change ranks.
        if (!isDeveloping && !scnBase.isBooth || ward.controlsAreLocked)
            return;
        foreach (var (key, rank) in rankKeys)
            if (Engine.Input.GetKeyDown(key))
                SetCurrentLevelRank(new Rank(rank));
    }

    /// <summary>Empties the slot, and plays the story up to a step.</summary>
    public void FastForwardToStoryStep(int target)
    {
        // Each step adds to what the earlier ones saved, so the slot has to be emptied first.
        Persistence.ToggleLevelsState(unlock: false);
        Persistence.SetFirstTimePlaying(true);
        Persistence.SetDidCalibration(false);
        // The target counts from 0 and is included: 0 plays one step, 3 plays four.
        foreach (var step in StoryStep.storySteps.Take(target + 1))
            step.action();
        // Comes after the steps, so the switch has the last word on the ending. It needs
        // vuzuzStays, which exists only once BuildButtons has run.
        Persistence.SetVuzuzEnding(vuzuzStays.isOn);
        Persistence.SaveCurrentSlot();
        scnBase.GoToLevelSelect();
    }

    public void SetCurrentLevelRank(Rank rank)
    {
        // Does nothing when no patient is selected, or when the patient has no level for the
        // current shift.
        if (ward.selectedPatient is not { } patient || !patient.levels.TryGetValue(ward.currentDifficulty, out var level))
            return;
        // Read before the new rank is written, since the result and the cutscene depend on the old
        // one. A level not passed before has its cutscene marked as not played.
        var wasPassed = Persistence.GetLevelRank(level).passed;
        if (wasPassed)
            Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        Persistence.SetPlayedPassedLevelCutscene(wasPassed);
        // Forced, as a key may ask for less than what is saved, such as NotAvailable for a level
        // with an A.
        Persistence.SetLevelRank(level, rank, force: true);
        Persistence.SetLastPlayedLevel(level);
        scnBase.GoToLevelSelect();
    }

    public void SetExpanded(bool on)
    {
        // Needs the button and the container, so Build has to make both before it calls this.
        expanded = on;
        ((Text)expandButton.words!).text = (on ? "Hide" : "Show") + " Story Debug Menu";
        // The password is in the system's keyring, which is slow.
        if (on && buttonsContainer.childCount == 0)
            BuildButtons();
        // A closed menu keeps its controls; the child count keeps them from being built twice.
        buttonsContainer.gameObject.SetActive(on);
    }

    private RectTransform Build()
    {
        var screen = RectTransform.Make("Screen", MenuStage.MakeCanvas(ward, "StoryDebug", order: 25).transform).Fill();
        expandButton = UI.ToolButton(screen, "", () => SetExpanded(!expanded));
        expandButton.canBeSelected = false;
        expandButton.rectTransform.Put(TextAnchor.UpperRight, -2, -20, Width, 16);
        buttonsContainer = RectTransform.Make("Buttons", screen).Put(TextAnchor.UpperRight, -2, -38, Width, 140);
        // Also gives the button its first words and reopens a menu that was open before the ward
        // was loaded.
        SetExpanded(expanded);
        return screen;
    }

    private void BuildButtons()
    {
        var paper = UI.Panel(buttonsContainer, "Paper", "panel_flat");
        paper.rectTransform.Fill(-4, 26, -4, -2);
        storyDropdown = UI.Dropdown(buttonsContainer, "Story", []);
        storyDropdown.AddOptions(
            StoryStep.storySteps.Select(static step => new DropdownOption(step.name) { color = step.color, selectable = step.isSelectable })
        );
        // Attached after the options are filled in, so that filling the list can't start a jump.
        storyDropdown.onValueChanged = FastForwardToStoryStep;
        Place(storyDropdown, Width);
        vuzuzStays = AddSwitch("Vuzuz stays", Persistence.GetVuzuzEnding(), KeepVuzuz);
        AddSwitch("Instant dialogue", DebugSettings.instance.InstantDialogue, SetInstantDialogue);
        AddFetch("Texts", ZVString.LocalizationSheet.Strings, "ZVLocalization");
        AddFetch("Dialogues", ZVString.LocalizationSheet.Dialogues, "InkLocalization");
        var password = UI.Field(
            buttonsContainer,
            "Password",
            Persistence.GetLocalizationPassword(),
            ZVString.Get("editor.translationPassword")
        );
        password.contentType = ContentType.Password;
        password.onEndEdit = Persistence.SetLocalizationPassword;
        password.gameObject.AddComponent<WardLock>(w => w.field = password);
        Place(password, Width);
    }

    private void Place(Selectable control, float width, float x = 0)
    {
        ((RectTransform)control.transform).Put(TextAnchor.UpperLeft, x, -rows * RowHeight, width, UI.FieldHeight);
        // Only a control at the left edge closes the row. A second one beside it must be placed
        // first: AddFetch puts the pages at x = 75, then the button at x = 0, and both share a
        // row.
        if (x == 0)
            rows++;
    }

    private Toggle AddSwitch(string text, bool isOn, Action<bool> onChanged)
    {
        var box = UI.CheckBox(buttonsContainer, text, isOn);
        box.canBeSelected = false;
        box.onValueChanged = onChanged;
        Place(box, Width);
        return box;
    }

    /// <summary>A button that fetches a document of the translators, and the list of its pages.</summary>
    private void AddFetch(string name, ZVString.LocalizationSheet sheet, string document)
    {
        const float half = Width / 2;
        var pages = UI.Dropdown(
            buttonsContainer,
            name + "Pages",
            [AllPages, .. Tabulo.Settings.Instance.GetDocByName(document)?.GetWorksheetNames() ?? []]
        );
        Place(pages, half, half);
        var fetch = UI.ToolButton(
            buttonsContainer,
            "Fetch " + name,
            () =>
            {
                // Before the first page stands "All".
                ZVString.FetchLocalization(sheet, pages.value - 1);
                scnBase.GoToLevelSelect();
            }
        );
        fetch.canBeSelected = false;
        // Two units narrower than half, which leaves a gap before the list.
        Place(fetch, half - 2);
    }

    private static void KeepVuzuz(bool stays)
    {
        // Saved at once, so the choice lasts even without a jump in the story.
        Persistence.SetVuzuzEnding(stays);
        Persistence.SaveCurrentSlot();
    }

    private static void SetInstantDialogue(bool on)
    {
        // The first line changes the running game, the second keeps the choice for later.
        DebugSettings.instance.InstantDialogue = on;
        Persistence.SetInstantDialogue(on);
    }

    /// <summary>Keeps the ward still while somebody types a password.</summary>
    private sealed class WardLock : Component
    {
        public InputField field = null!;
        private bool isLocked;

        protected override void OnFrame()
        {
            base.OnFrame();
            // Asked in each frame, but Lock writes only when the focus changes. Otherwise an idle
            // field would keep undoing locks set by others.
            Lock(field.isFocused);
        }

        /// <summary>The menu may be hidden while somebody types.</summary>
        protected override void OnDisable()
        {
            base.OnDisable();
            // A disabled component gets no more frames, so without this the ward would stay
            // locked.
            Lock(false);
        }

        private void Lock(bool on)
        {
            // Without a scene isLocked keeps its value too, so it goes on matching what was really
            // written.
            if (on == isLocked || scnLevelSelect.instance is not { } scene)
                return;
            isLocked = scene.controlsAreLocked = scene.enterIsLocked = on;
        }
    }
}
