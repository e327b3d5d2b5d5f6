/*
 * Runs the menu of signs at the browser's entrance, where keys or the pointer move one selection
 * and confirm it. Initialize has to fill the signs first, and an index has to be set before
 * anything reads CurrentWardOption. Each change of sign passes through the setter of
 * CurrentWardOptionIndex, which swaps the signs and rewrites the television's text; the callers
 * add sounds and narration. SelectWardOption then shuts off the browser's input and hands over to
 * the feed, the importer, the store or the exit.
 */
namespace Zomvara;

/// <summary>The entrance of the browser: a row of signs, and the television says what is behind the chosen one.</summary>
public sealed class BrowserWard : ZVBase
{
    private const float HiddenX = -190;
    private const float HideSeconds = 0.3f;
    private const float ShowSeconds = 0.5f;
    private const float MusicVolume = 0.45f;
    private const float MusicFadeSeconds = 0.5f;
    private const string Texts = "customLevelSelect.ward";

    public List<WardOption> wardOptions = [];
    public RectTransform optionsContainer = null!;
    public Text detailTitle = null!;
    public Text detailDescription = null!;
    public LEDSign sign = null!;
    public AudioSource music = null!;

    /// <summary>
    /// -1 means that no sign has been chosen yet. CurrentWardOption throws in that state.
    /// </summary>
    private int currentWardOptionIndex = -1;

    public WardOption CurrentWardOption => wardOptions[currentWardOptionIndex];

    public int CurrentWardOptionIndex
    {
        get => currentWardOptionIndex;
        set
        {
            // Choosing the current sign again restarts neither its animation nor the noise.
            if (currentWardOptionIndex == value)
                return;
            // The first sign is there from the start, so the television has nothing to tune.
            if (currentWardOptionIndex >= 0)
            {
                cls.ShowDetailStaticNoise = true;
                CurrentWardOption.Hide();
            }
            // The old sign must be hidden before this line, because CurrentWardOption follows the
            // index and means the new sign from here on.
            currentWardOptionIndex = value;
            CurrentWardOption.Show(static () => cls.ShowDetailStaticNoise = false);
            ShowDetail();
        }
    }

    /// <summary>
    /// Worked out at each read; the store is asked about its overlay only while the workshop's sign
    /// is the current one.
    /// </summary>
    private bool isWithoutOverlay => CurrentWardOption.optionName == WardOptionName.OpenSteamWorkshop && !SteamWorkshop.OverlayEnabled();

    /// <summary>Called once by the scene when it is made. Signs that would lead nowhere are left out.</summary>
    public void Initialize()
    {
        foreach (var name in Enum.GetValues<WardOptionName>())
        {
            var isThere = name switch
            {
                WardOptionName.OpenSteamWorkshop => SteamIntegration.initialized,
                WardOptionName.ImportLevels => !scnBase.isSteamDeck,
                _ => true,
            };
            if (!isThere)
                continue;
            // The count before adding is the new sign's index, so a sign left out leaves no gap.
            // Each pass has its own variable, which the pointer's handlers below keep.
            var place = wardOptions.Count;
            var option = WardOption.Make(optionsContainer, name, place);
            option.gameObject.AddComponent<MenuTarget>(target =>
            {
                target.onPointed = () =>
                {
                    // Change would repeat the sound and the narration even for the current sign,
                    // so that one is ruled out here.
                    if (cls.canReadWardKeys && place != currentWardOptionIndex)
                        Change(place);
                };
                target.onClick = () =>
                {
                    // This selects the current sign, not the one at this place; it is onPointed
                    // that makes the pointed sign current.
                    if (cls.canReadWardKeys)
                        SelectWardOption();
                };
            });
            wardOptions.Add(option);
        }
    }

    /// <summary>Reads the keys of the entrance.</summary>
    public void ReadKeys()
    {
        // At most one action is taken per call. An arrow does nothing while the opposite one is
        // held, and the later keys are still looked at.
        if (ZVInput.downPress && !ZVInput.upIsPressed)
            ChangeWardOption(1);
        else if (ZVInput.upPress && !ZVInput.downIsPressed)
            ChangeWardOption(-1);
        else if (Engine.Input.GetKeyDown(ZVInputType_Keyboard.ImportKey))
            OpenImporter();
        else if (ZVInput.confirmPress)
            SelectWardOption();
        else if (ZVInput.cancelPress)
            GoTowardsExit();
    }

    /// <summary>The signs leave to the left. The tween ends when they are gone.</summary>
    public Tween Hide()
    {
        sign.Hide();
        return Slide(HiddenX, HideSeconds, Ease.InExpo);
    }

    /// <summary>
    /// Only the row of signs waits for the delay. The title appears at once and silently;
    /// NarrateWardName reads the same text out when asked for the full context.
    /// </summary>
    public void Show(float delay)
    {
        sign.Show(Texts, narrate: false);
        Slide(0, ShowSeconds, Ease.OutExpo, delay);
    }

    /// <param name="fullContext">Also says where the player is.</param>
    public void NarrateWardName(bool fullContext)
    {
        if (fullContext)
            Narration.Set(ZVString.Get(Texts), ElementType.VerticalMenu, wardOptions.Count);
        Narration.Say(
            ZVString.Get(CurrentWardOption.nameKey),
            NarrationCategory.Navigation,
            currentWardOptionIndex + 1,
            wardOptions.Count,
            ElementType.None,
            description: ZVString.Get(CurrentWardOption.descriptionKey),
            actions:
            [
                NarrationActionName.ToSelect,
                NarrationActionName.ToNavigateVertical,
                NarrationActionName.ToImport,
                NarrationActionName.ToGoBack,
            ]
        );
    }

    public void PlayPauseWardBackgroundMusic(bool play)
    {
        // A fade still under way would pull the volume against the new one. Music that is still
        // fading out counts as playing, so it goes on instead of starting again.
        Tweens.Kill(music);
        if (play && !music.isPlaying)
            music.Play();
        var fade = BrowserTween.With(Ease.OutExpo);
        if (play)
            music.DOFade(MusicVolume, MusicFadeSeconds, fade);
        else
            music.DOFadeStop(MusicFadeSeconds, fade);
    }

    /// <summary>
    /// The ending of a sign's sound names: ImportLevels gives "sndWardSelectImport". Other signs
    /// use their enum name, so renaming such a value also changes the sound that is asked for.
    /// </summary>
    private static string SoundOf(WardOptionName name) =>
        name switch
        {
            WardOptionName.OpenSteamWorkshop => "Workshop",
            WardOptionName.ImportLevels => "Import",
            _ => name.ToString(),
        };

    /// <summary>
    /// Ends a slide that is still running, so Show and Hide can interrupt each other.
    /// </summary>
    private Tween Slide(float x, float seconds, Ease ease, float delay = 0)
    {
        Tweens.Kill(optionsContainer);
        return optionsContainer.TweenAnchoredX(x, seconds, BrowserTween.With(ease, delay: delay));
    }

    private void ShowDetail()
    {
        MenuWords.Set(detailTitle, ZVString.Get(CurrentWardOption.nameKey));
        MenuWords.Set(
            detailDescription,
            ZVString.Get(isWithoutOverlay ? Texts + ".workshopDisabledDescription" : CurrentWardOption.descriptionKey),
            bold: false
        );
    }

    /// <summary>
    /// The count is added because % keeps a minus sign in C#. With four signs, up from 0 gives (0 -
    /// 1 + 4) % 4 = 3, and down from 3 gives 8 % 4 = 0.
    /// </summary>
    private void ChangeWardOption(int direction) => Change((currentWardOptionIndex + direction + wardOptions.Count) % wardOptions.Count);

    private void Change(int index)
    {
        // The index comes first, since the second sound and the narration are those of the new
        // sign.
        CurrentWardOptionIndex = index;
        cls.CLSPlaySound("sndWardSelect");
        cls.CLSPlaySound("sndWardSelect" + SoundOf(CurrentWardOption.optionName));
        NarrateWardName(fullContext: false);
    }

    private void OpenImporter()
    {
        var index = wardOptions.FindIndex(static option => option.optionName == WardOptionName.ImportLevels);
        // Without an import sign, as on the Steam Deck, the key does nothing.
        if (index < 0)
            return;
        CurrentWardOptionIndex = index;
        SelectWardOption();
    }

    /// <summary>
    /// The first cancel only moves to the exit sign; cancelling there selects it.
    /// </summary>
    private void GoTowardsExit()
    {
        if (CurrentWardOption.optionName == WardOptionName.Exit)
        {
            SelectWardOption();
            return;
        }
        // The next Escape leaves, but not the second press of a double one.
        ZVInput.NoteNewMenu();
        cls.CLSPlaySound("sndWardSelectExit");
        // The last sign is taken for the exit, so Exit must keep the highest value in
        // WardOptionName, whose order is the order of the signs.
        CurrentWardOptionIndex = wardOptions.Count - 1;
        CurrentWardOption.Flash();
        NarrateWardName(fullContext: false);
    }

    private void SelectWardOption()
    {
        var name = CurrentWardOption.optionName;
        CurrentWardOption.Flash();
        cls.CLSPlaySound("sndWardButton");
        if (name is WardOptionName.Exit or WardOptionName.OpenSteamWorkshop)
            cls.CLSPlaySound("sndWardButton" + SoundOf(name));
        // Shut off before the handover, so that no second choice can follow. Only the branch that
        // opens an address turns it on again here; after the others, that is up to whatever takes
        // over.
        cls.CanReceiveInput = false;
        switch (name)
        {
            case WardOptionName.Library:
                SteamWorkshop.ClearItemsInfoCache();
                cls.StartRoutine(cls.feed.LoadLevelsData(-1));
                break;
            // This guarded case must stand before the plain one, which would take it too.
            case WardOptionName.OpenSteamWorkshop when isWithoutOverlay:
                App.OpenAddress(SteamWorkshop.WorkshopAddress);
                cls.CanReceiveInput = true;
                break;
            case WardOptionName.OpenSteamWorkshop:
                // The store tells when the player has closed its pages.
                SteamWorkshop.OpenWorkshop();
                break;
            case WardOptionName.ImportLevels:
                cls.importer.Showing = true;
                break;
            // Besides Exit, a new option without a case of its own would end up here and leave the
            // browser.
            default:
                cls.Exit();
                break;
        }
    }
}
