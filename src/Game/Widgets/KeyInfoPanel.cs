/*
 * Builds two strips that rest just beyond the right edge and brings one in by moving it left by
 * the width of its active children. Callers pick the shortcut row by keys or by texts; ShowHints
 * turns the hints on or off, and Slide moves the strip once their widths are known. At the end of
 * each frame the panel polls SteamWorkshop, if usesWorkshopPanel is set and Steam is initialized,
 * and opens or closes the workshop strip through ToggleWorkshopPanel. That sets
 * showingWorkshopPanel, which Slide reads to keep the shortcut strip away. The static
 * lastShortcuts holds the row to return to.
 */
namespace Zomvara;

/// <summary>
/// A strip at the lower edge that shows which keys do something now. In the browser of levels, a second strip tells what the workshop
/// downloads. Only one of them is out.
/// </summary>
public sealed class KeyInfoPanel : ZVBase
{
    /// <summary>A strip that slides in from the right edge.</summary>
    public readonly record struct Info(RectTransform rect, HorizontalLayoutGroup layout)
    {
        /// <summary>
        /// Counts one spacing for each active child, one more than lies between them, so a gap
        /// stays free at the right edge. With a left padding of 4, a spacing of 8 and active
        /// children 30 and 40 wide, the result is 4 + 38 + 48 = 90. Inactive children add nothing.
        /// </summary>
        public float GeUnfoldWidth()
        {
            var width = layout.padding.left;
            for (var i = 0; i < rect.childCount; i++)
                if (rect.GetChild(i) is RectTransform { gameObject.activeSelf: true } child)
                    width += layout.spacing + child.width;
            return width;
        }
    }

    private const float InfoPanelToggleAnimDuration = 0.3f;
    private const float MaxDownloadingTitleWidth = 150;
    private const float Height = 12;
    private const float Gap = 8;
    private const float PulseSeconds = 1;
    private const string Texts = "customLevelSelect.helpPanel.";

    public static KeyInfoPanel? instance;
    /// <summary>
    /// The hints that the last row chosen by keys really showed. Rows chosen by texts don't change
    /// it, which is why they can be undone.
    /// </summary>
    public static List<KeyHelper>? lastShortcuts;

    /// <summary>
    /// Set this before OnStart, which turns the workshop strip off if it is still false.
    /// </summary>
    public bool usesWorkshopPanel;
    public Info shortcutsPanel;
    public Info workshopPanel;
    public List<KeyHelper> shortcutKeyHelpers = [];
    public Text stateText = null!;
    public Text downloadingTitleText = null!;
    public Text installationCounterText = null!;
    public RectTransform downloadingTitleMask = null!;
    public Image workshopPanelBackground = null!;
    public Color workshopPanelBackgroundDefaultColor = Theme.Ink;
    public Color workshopPanelBackgroundFirstColor = Color.Rgb(0x0B6A78);
    public Color workshopPanelBackgroundSecondColor = Theme.Plum;
    public bool showingWorkshopPanel;

    private int itemsSubscribedCache;
    private int itemsInstalledCache;
    private Routine? sliding;

    /// <summary>There is nothing to explain now. Who changes to another device doesn't see the row before again.</summary>
    private bool isEmpty;

    public RectTransform rect => (RectTransform)transform;

    private bool reportsWorkshop => usesWorkshopPanel && SteamIntegration.initialized;

    // The start of the game finds this method by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        lastShortcuts = null;
    }

    /// <summary>Makes both strips, out of view. A hint is a text with the keys that it explains.</summary>
    public static KeyInfoPanel Make(Transform canvas, params (string text, ZVInputAction action, Key key)[] hints) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("KeyInfoPanel", canvas).PutAcross(0, 0, Height);
            // The strips reach beyond the right edge. When the title makes room for the settings, they would come in again on the left.
            root.gameObject.AddComponent<ClipRect>();
            var workshop = Strip(root, "Workshop", out var workshopGround);
            var shortcuts = Strip(root, "Shortcuts", out _);
            foreach (var (text, action, key) in hints)
                KeyHelper.Make(shortcuts.rect, text, (action, key)).text.color = Theme.Paper;
            // OnCreate reads shortcutsPanel, so the fields have to be set in this callback, and
            // the hints must already hang below the strip.
            return root.gameObject.AddComponent<KeyInfoPanel>(panel =>
            {
                panel.shortcutsPanel = shortcuts;
                panel.workshopPanel = workshop;
                panel.workshopPanelBackground = workshopGround;
                // The layout group places its children in the order in which they are made: state,
                // title, counter.
                panel.stateText = Words(workshop.rect, "State");
                var mask = RectTransform.Make("TitleMask", workshop.rect);
                mask.SetSize(0, Height);
                mask.gameObject.AddComponent<ClipRect>();
                panel.downloadingTitleMask = mask;
                panel.downloadingTitleText = Words(mask, "Title");
                panel.installationCounterText = Words(workshop.rect, "Counter");
            });
        });

    /// <summary>Shows the hints for these keys. Null shows the current row anew, and an empty row none.</summary>
    public void UpdateShortcutsRow(Key[]? shortcuts)
    {
        if (shortcuts is null)
        {
            // Picks the remembered hints again, so that each is checked against the device in use
            // now.
            if (!isEmpty)
                RestorePreviousShortcuts();
            return;
        }
        isEmpty = shortcuts.Length == 0;
        // One matching button is enough to show a hint that explains several. An empty row skips
        // this: the old hints stay in the strip while it slides out, and lastShortcuts keeps its
        // value.
        if (shortcuts.Length > 0)
            lastShortcuts = ShowHints(hint => Array.Exists(hint.buttons, button => shortcuts.Contains(button.keyCode)));
        UpdateShortcutsPanel(forcehide: shortcuts.Length == 0);
    }

    /// <summary>Shows the hints with these texts. <see cref="RestorePreviousShortcuts"/> brings back the row before.</summary>
    public void UpdateShortcutsRowWithStrings(string[] localizationKeys)
    {
        if (localizationKeys.Length > 0)
            ShowHints(hint => localizationKeys.Contains(hint.localizationKey));
        UpdateShortcutsPanel(forcehide: localizationKeys.Length == 0);
    }

    public void RestorePreviousShortcuts()
    {
        if (lastShortcuts is not { } last)
            return;
        // The returned list is dropped on purpose of the rule above: a hint that the present
        // device hides stays in lastShortcuts.
        ShowHints(last.Contains);
        UpdateShortcutsPanel(forcehide: false);
    }

    public void UpdateShortcutsPanel(bool forcehide)
    {
        // A slide that still waits for its two frames is dropped, so of several calls in one frame
        // only the last one moves the strip.
        sliding?.Stop();
        sliding = StartRoutine(Slide(forcehide));
    }

    public void ToggleWorkshopPanel(bool show)
    {
        // Must be set before the shortcut row is restored below, since the slide started there
        // decides by it whether the row comes in.
        showingWorkshopPanel = show;
        scrConductor.PlayImmediately(
            show ? "sndShortcutsPanelSlideIn" : "sndShortcutsPanelSlideOut",
            1,
            ZVUtils.GetMixerGroup(MixerPath.CustomLevelSelect),
            ignoreListenerPause: true
        );
        // The texts may have changed just before this call, and SlideTo measures the children.
        UILayout.ForceNow(workshopPanel.rect);
        RestorePreviousShortcuts();
        if (show)
            Narration.Say($"{stateText.text} {downloadingTitleText.text} {installationCounterText.text}", NarrationCategory.Notification);
        // The pulse loops without end and would go on competing with the new colour if it weren't
        // stopped here.
        Tweens.Kill(workshopPanelBackground);
        workshopPanelBackground.TweenColor(
            show ? workshopPanelBackgroundFirstColor : workshopPanelBackgroundDefaultColor,
            PulseSeconds,
            new()
            {
                ease = Ease.OutExpo,
                unscaled = true,
                onComplete = show ? null : Pulse,
            }
        );
        SlideTo(workshopPanel, show);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        // Takes in inactive hints too, because ShowHints can only turn on what is in this list.
        shortcutKeyHelpers = shortcutsPanel.rect.gameObject.GetComponentsInChildren<KeyHelper>(includeInactive: true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (reportsWorkshop)
            ToggleWorkshopPanel(show: false);
        else
            workshopPanel.rect.gameObject.SetActive(false);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (reportsWorkshop)
            ReportDownloads();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // If a newer panel has taken over instance, the statics are no longer this one's to clear.
        if (instance != this)
            return;
        instance = null;
        lastShortcuts = null;
    }

    private static Info Strip(Transform parent, string name, out Image ground)
    {
        ground = Image.Make(parent, name);
        ground.color = Theme.Ink;
        ground.catchesPointer = false;
        var strip = ground.rectTransform.Put(TextAnchor.LowerRight, 0, 0, MenuStage.Width, Height);
        // With the pivot at its left edge and the anchor at the parent's right edge, the strip is
        // out of view at x = 0, and x = -90 uncovers its first 90 units.
        strip.pivot = new(0, 0);
        var layout = strip.gameObject.AddComponent<HorizontalLayoutGroup>(static row =>
        {
            row.padding = (Gap / 2, 0, 0, 1);
            row.childAlignment = TextAnchor.LowerLeft;
            row.spacing = Gap;
        });
        return new Info(strip, layout);
    }

    private static Text Words(Transform parent, string name)
    {
        var words = Text.Make(parent, name, "", TextAnchor.MiddleLeft, Theme.Paper);
        words.wrap = false;
        words.rectTransform.Put(TextAnchor.MiddleLeft, 0, 0, 0, Height);
        return words;
    }

    /// <summary>Returns the hints that are shown. Some devices lack a button, and a hint without its button would only confuse.</summary>
    private List<KeyHelper> ShowHints(Predicate<KeyHelper> isWanted)
    {
        var shown = new List<KeyHelper>();
        foreach (var hint in shortcutKeyHelpers)
        {
            var isShown = isWanted(hint);
            // Hints are told of a new device only when they are wanted. This has to come before
            // the next statement, which reads the type and shouldShow. Keyboard hints are shown
            // whatever shouldShow says.
            if (isShown && KeyHelper.currentInfo is { } device && hint.currentControllerType != device.type)
                hint.ControllerTypeWasUpdated();
            isShown = isShown && (hint.currentControllerType == ControllerType.Keyboard || hint.shouldShow);
            hint.gameObject.SetActive(isShown);
            if (isShown)
                shown.Add(hint);
        }
        return shown;
    }

    private IEnumerator<Wait> Slide(bool forcehide)
    {
        // The hints know their widths after their first frame.
        yield return Wait.Frame;
        yield return Wait.Frame;
        UILayout.ForceNow(shortcutsPanel.rect);
        // showingWorkshopPanel is read only now, after the wait, so a change made during these
        // frames still counts.
        SlideTo(shortcutsPanel, isOut: !showingWorkshopPanel && !forcehide);
    }

    private static void SlideTo(in Info strip, bool isOut)
    {
        // The new move starts from wherever the strip is, so a strip that is already out just
        // adjusts to its new width.
        Tweens.Kill(strip.rect);
        strip.rect.TweenAnchoredX(
            isOut ? -strip.GeUnfoldWidth() : 0,
            InfoPanelToggleAnimDuration,
            new() { ease = Ease.OutExpo, unscaled = true }
        );
    }

    private void Pulse() =>
        workshopPanelBackground.TweenColor(
            workshopPanelBackgroundSecondColor,
            PulseSeconds,
            new()
            {
                ease = Ease.InOutQuad,
                loops = -1,
                loop = LoopKind.Yoyo,
                unscaled = true,
            }
        );

    private void ReportDownloads()
    {
        var subscribed = SteamWorkshop.ItemsSubscribed;
        // Closes the strip once both counts are zero. The cached counts and the texts stay, so if
        // the same counts return, the last branch below opens the strip with the texts it had.
        if (subscribed == 0 && SteamWorkshop.itemsUnsubscribed == 0)
        {
            if (showingWorkshopPanel)
                ToggleWorkshopPanel(show: false);
            return;
        }
        var titleChanged = ShowTitle(SteamWorkshop.GetCurrentDownloadingItemTitle);
        var installed = SteamWorkshop.ItemsInstalled;
        if ((subscribed, installed) != (itemsSubscribedCache, itemsInstalledCache))
        {
            (itemsSubscribedCache, itemsInstalledCache) = (subscribed, installed);
            // With 3 subscribed and 1 installed, the state is the downloading text and the counter
            // reads (1/3). At 3 of 3 the state changes and the counter disappears. With 0
            // subscribed both are empty, and only a title can remain.
            var isReady = installed >= subscribed;
            var state = ZVString.Get(Texts + (isReady ? "allInstalled" : "downloading")).Replace("[levelsNumber]", $"{subscribed}");
            Show(stateText, subscribed == 0 ? "" : state);
            Show(installationCounterText, isReady ? "" : $"({installed}/{subscribed})");
            // Called even if the strip is already out: the new texts need a new width, and the
            // sound and the narration come again.
            ToggleWorkshopPanel(show: true);
        }
        else if (subscribed > 0 && (titleChanged || !showingWorkshopPanel))
            ToggleWorkshopPanel(show: true);
    }

    private bool ShowTitle(string title)
    {
        if (downloadingTitleText.text == title)
            return false;
        Show(downloadingTitleText, title);
        // Measured after the text and its font are set. A title 90 wide gets a mask of 90; one of
        // 220 is cut at 150.
        downloadingTitleMask.SetSize(MathF.Min(downloadingTitleText.preferredWidth, MaxDownloadingTitleWidth));
        downloadingTitleMask.gameObject.SetActive(title != "");
        return true;
    }

    private static void Show(Text text, string words)
    {
        MenuWords.SetInFont(text, words);
        text.rectTransform.SetSize(text.preferredWidth);
        // An inactive text counts neither its width nor its spacing in GeUnfoldWidth, so an empty
        // one leaves no hole.
        text.gameObject.SetActive(words != "");
    }
}
