namespace Zomvara;

/// <summary>
/// A message box with up to three answers. It hangs on strings and drops in from above. The caller hides it when it has got the answer:
/// <c>dialog.Show(question, ["Yes", "No"], i => dialog.Hide(i == 0 ? Delete : null));</c>
/// </summary>
public sealed class ZVDialog : ZVBase
{
    private const int MaxOptions = 3;
    private const float Width = 245;
    private const float MaxWidth = 344;
    private const float Margin = 18;
    private const float ButtonMargin = 10;
    private const float ButtonGap = 12;
    private const float HeightBesideMessage = 75;
    private const float MaxMessageHeight = 105;
    private const float Middle = 88;
    private const float LowestTop = 10;
    private const float StringsHeight = 40;
    private const float SecondsAPose = 0.5f;
    private const float ShadeAlpha = 0.55f;
    private const int InterfaceDepth = 50;
    private const string Sounds = MixerPath.Interface;

    public delegate void DialogHideCallback();

    public Text message = null!;
    public List<DialogButton> buttons = [];

    /// <summary>Dims what lies behind the box.</summary>
    public Image overlay = null!;
    public float showDuration = 0.3f;
    public Ease showEase = Ease.OutBack;
    public float hideDuration = 0.3f;
    public Ease hideEase = Ease.InBack;

    /// <summary>Return and Escape close the box without an answer, unless the player has selected one with the arrows.</summary>
    public bool hideOnEnterPressed;

    /// <summary>Called each time the box has left the screen, until a caller changes it.</summary>
    public DialogHideCallback? onHideComplete;

    /// <summary>Called before the box appears, so that its scene can make room.</summary>
    public Action? onShow;

    private Action<int>? callback;
    private NightPrint? night;
    private Image strings = null!;
    private IReadOnlyList<Sprite> stringFrames = [];
    private float restY;
    private int optionCount;
    private int? escapeAnswer;
    private int selected;
    private AnswerDelay delay;
    private bool hasChosenByKeys;

    /// <summary>The player wanted to get out of the question while it still appeared.</summary>
    private bool escapeWaits;
    private int shownFrame;

    /// <summary>The answer was given or the box is on its way out, so further clicks and keys mean nothing.</summary>
    private bool isDone;
    private bool isHiding;

    private RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Adds a box to a scene, in front of everything else.</summary>
    public static ZVDialog Make(Transform scene)
    {
        var camera = new GameObject("DialogCamera", scene).AddComponent<Camera>();
        camera.transform.localPosition = new(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, -200);
        camera.depth = InterfaceDepth;
        camera.layerMask = 1u << ZVLayer.UI;
        camera.clear = CameraClear.DepthOnly;
        var canvas = GameplayScene.MakeCanvas("DialogCanvas", camera, ZVLayer.UI, scene, order: InterfaceDepth);
        canvas.lettersFirst = true;
        var dialog = MakeIn(canvas.transform);
        dialog.night = NightPrint.Make(scene, InterfaceDepth - 1);
        return dialog;
    }

    /// <summary>Adds a box to a canvas, in front of what the canvas has so far.</summary>
    public static ZVDialog MakeIn(Transform canvas)
    {
        var overlay = Image.Make(canvas, "DialogOverlay");
        overlay.rectTransform.Fill();
        overlay.gameObject.SetActive(false);
        var box = UI.Panel(canvas, "Dialog", "panel_night");
        var dialog = box.gameObject.AddComponent<ZVDialog>();
        dialog.overlay = overlay;
        dialog.stringFrames = Resources.LoadSheet("Menus/dialog/strings").frames;
        dialog.strings = Image.Make(box.transform, "Strings", dialog.stringFrames[0], ImageType.Tiled);
        dialog.strings.catchesPointer = false;
        dialog.strings.rectTransform.Put(TextAnchor.UpperCenter, 0, 0, 232, StringsHeight * 2);
        dialog.strings.rectTransform.pivot = new(0.5f, 0);
        dialog.message = Text.Make(box.transform, "Message", "", TextAnchor.UpperCenter, Theme.Ink);
        for (var i = 0; i < MaxOptions; i++)
            dialog.buttons.Add(DialogButton.Make(box.transform));
        box.gameObject.SetActive(false);
        return dialog;
    }

    /// <summary>Shows a message that the player can only close.</summary>
    public void Tell(string text, Action? onClosed = null) =>
        Show(text, [ZVString.Get("editor.PublishLevel.dialogOK")], _ => Hide(onClosed is null ? null : () => onClosed()), onEscape: 0);

    /// <summary>Shows a question, if no other is being shown.</summary>
    /// <param name="text">The question.</param>
    /// <param name="options">The answers.</param>
    /// <param name="onChosen">Gets the index of the chosen answer, once.</param>
    /// <param name="onEscape">The answer that Escape gives, or null if it gives none.</param>
    /// <param name="first">The answer that is selected at first. It must be one that loses nothing.</param>
    public void Show(string text, string[] options, Action<int>? onChosen, int? onEscape = null, int first = 0)
    {
        if (gameObject.activeSelf)
            return;
        onShow?.Invoke();
        if (options.Length > buttons.Count)
        {
            Log.Error($"too many options ({options.Length}), please set less options than {buttons.Count}");
            return;
        }
        gameObject.SetActive(true);
        isDone = hasChosenByKeys = escapeWaits = false;
        delay.Start();
        shownFrame = Time.frameCount;
        scrConductor.PlayImmediately("sndEditorPopupLarge", 1, ZVUtils.GetMixerGroup(Sounds), ignoreListenerPause: true);
        ShowOverlay();
        Arrange(text, options);
        Select(first);
        Tweens.Kill(rectTransform);
        rectTransform.anchoredY = HiddenY;
        rectTransform.TweenAnchoredY(
            restY,
            showDuration,
            new()
            {
                ease = showEase,
                unscaled = true,
                id = GC.NoKillOnReload,
            }
        );
        callback = onChosen;
        escapeAnswer = onEscape;
        Narration.Set(text, ElementType.HorizontalMenu, options.Length);
        Narration.Say(
            options[first],
            NarrationCategory.Navigation,
            actions: [NarrationActionName.ToConfirmReturn, NarrationActionName.ToGoBack]
        );
    }

    /// <summary>Lets the box slide out. The action runs when it is gone.</summary>
    public void Hide(DialogHideCallback? onComplete)
    {
        if (!gameObject.activeSelf || isHiding)
            return;
        isDone = isHiding = true;
        scrConductor.PlayImmediately("sndEditorPopdownLarge", 1, ZVUtils.GetMixerGroup(Sounds), ignoreListenerPause: true);
        Tweens.Kill(rectTransform);
        rectTransform.anchoredY = restY;
        rectTransform.TweenAnchoredY(
            HiddenY,
            hideDuration,
            new()
            {
                ease = hideEase,
                unscaled = true,
                // The editor's preview may be loaded meanwhile, and the answer must not get lost.
                id = GC.NoKillOnReload,
                onComplete = () =>
                {
                    isHiding = false;
                    gameObject.SetActive(false);
                    onComplete?.Invoke();
                    onHideComplete?.Invoke();
                },
            }
        );
        HideOverlay();
    }

    public void ShowOverlay()
    {
        night?.Fade(1, showDuration);
        overlay.gameObject.SetActive(true);
        Tweens.Kill(overlay);
        overlay.color = Color.black.WithAlpha(0);
        // The image is there even where it isn't seen, because it keeps clicks from what lies behind.
        if (night is null)
            overlay.TweenAlpha(ShadeAlpha, showDuration, new() { unscaled = true, id = GC.NoKillOnReload });
    }

    public void HideOverlay()
    {
        night?.Fade(0, hideDuration);
        Tweens.Kill(overlay);
        overlay.TweenAlpha(
            0,
            hideDuration,
            new()
            {
                unscaled = true,
                id = GC.NoKillOnReload,
                onComplete = () => overlay.gameObject.SetActive(false),
            }
        );
    }

    /// <summary>Called by a button that was clicked.</summary>
    public void SelectedOption(DialogButton button)
    {
        if (delay.TakesClick())
            Answer(buttons.IndexOf(button));
    }

    /// <summary>Called by a button that the pointer has reached.</summary>
    public void PointAt(DialogButton button)
    {
        if (!isDone)
            Select(buttons.IndexOf(button));
    }

    /// <summary>Before the menu over which the box lies.</summary>
    protected override int FrameOrder => -50;

    protected override void OnFrame()
    {
        base.OnFrame();
        strings.sprite = stringFrames[(int)(Time.unscaledTime / SecondsAPose) % stringFrames.Count];
        if (!isDone)
            ReadKeys();
        ZVInput.TakeMenuKeys();
    }

    private void ReadKeys()
    {
        if (editorMode && isTypingOn)
            delay.Start();
        var escape = escapeWaits || Engine.Input.GetKeyDown(Key.Escape) || ZVInput.cancelPress;
        if (!delay.isOverForKeys)
        {
            // A message must be seen before it closes.
            escapeWaits = escape && optionCount > 1 && Time.frameCount != shownFrame;
            return;
        }
        var enter = Engine.Input.GetKeyDown(Key.Return) || Engine.Input.GetKeyDown(Key.KeypadEnter);
        if (hideOnEnterPressed && (escape || enter && !hasChosenByKeys))
            Hide(null);
        else if (escape && escapeAnswer is { } answer)
            Answer(answer);
        else if (ZVInput.leftPress || ZVInput.rightPress)
            MoveSelection(ZVInput.leftPress ? -1 : 1);
        else if (optionCount > 0 && (enter || IsConfirmed()))
            Answer(selected);
    }

    /// <summary>Whoever saves while typing has not seen yet that a question came.</summary>
    private static bool isTypingOn
    {
        get
        {
            for (var key = Key.A; key <= Key.Digit0; key++)
                if (Engine.Input.GetKeyDown(key))
                    return true;
            return false;
        }
    }

    /// <summary>
    /// In the editor, authors type and use shortcuts, so of the keys with which players press, only the space bar answers there. At first, it
    /// belongs to a text.
    /// </summary>
    private bool IsConfirmed() =>
        editorMode
            ? Engine.Input.GetKeyDown(Key.Space) && delay.isOverForErasing || PadPlayers.AnyPadButtonDown && ZVInput.anyPlayerPress
            : ZVInput.selectPress || ZVInput.anyPlayerPress;

    private void Answer(int index)
    {
        if (isDone || callback is null)
            return;
        isDone = true;
        callback(index);
    }

    private float HiddenY => restY + rectTransform.height + Middle;

    private void Arrange(string text, string[] options)
    {
        optionCount = options.Length;
        var gaps = ButtonGap * Math.Max(0, options.Length - 1);
        var buttonsWidth = ArrangeButtons(options, MaxWidth - 2 * ButtonMargin - gaps) + gaps;
        var width = MathF.Max(Width, buttonsWidth + 2 * ButtonMargin);
        message.rectTransform.Put(TextAnchor.UpperCenter, 0, -Margin + 3, width - 2 * Margin, MaxMessageHeight);
        MenuWords.Set(message, text);
        var height = MathF.Round(MathF.Min(MaxMessageHeight, message.preferredHeight) + HeightBesideMessage);
        rectTransform.Put(TextAnchor.UpperCenter, 0, 0, width, height);
        restY = -MathF.Max(LowestTop, MathF.Round(Middle - height / 2));
        var x = -buttonsWidth / 2;
        foreach (var button in buttons.Take(options.Length))
        {
            var size = button.rectTransform.sizeDelta;
            button.rectTransform.Put(TextAnchor.LowerCenter, MathF.Round(x + size.X / 2), Margin, size.X, size.Y);
            x += size.X + ButtonGap;
        }
    }

    /// <summary>Gives each button the width that it needs. If that is too much for all of them, the letters get narrower.</summary>
    private float ArrangeButtons(string[] options, float room)
    {
        var bold = true;
        var widths = Measure();
        if (widths.Sum() > room)
        {
            bold = false;
            widths = Measure();
        }
        var share = MathF.Min(1, room / MathF.Max(1, widths.Sum()));
        for (var i = 0; i < buttons.Count; i++)
        {
            if (i < options.Length)
                buttons[i].Show(options[i], MathF.Floor(widths[i] * share), bold);
            else
                buttons[i].gameObject.SetActive(false);
        }
        return buttons.Take(options.Length).Sum(static b => b.rectTransform.sizeDelta.X);

        float[] Measure() => [.. options.Select((option, i) => buttons[i].WidthFor(option, bold))];
    }

    private void MoveSelection(int way)
    {
        if (optionCount == 0)
            return;
        hasChosenByKeys = true;
        Select((selected + way + optionCount) % optionCount);
        Narration.Say(buttons[selected].label.text, NarrationCategory.Navigation);
    }

    private void Select(int index)
    {
        selected = index;
        for (var i = 0; i < buttons.Count; i++)
            buttons[i].SetSelected(i == index);
    }
}
