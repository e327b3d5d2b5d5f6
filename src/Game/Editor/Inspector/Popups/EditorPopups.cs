using ZVLevelEditor;

namespace Zomvara;

/// <summary>The small windows that controls open. There is one of each kind, made when it is first needed.</summary>
public sealed class EditorPopups : ZVEditorBase
{
    private const float ShadeAlpha = 0.35f;

    private readonly List<EditorPopup> popups = [];
    private Image shade = null!;

    /// <summary>Unseen while a colour is taken from the picture, it keeps that click from everything below.</summary>
    private Image cover = null!;
    private MethodAutocompleteUI? methods;
    private AnswerDelay escapeDelay;

    /// <summary>The second Escape of a double press that closed a list or the dialog for files is meant for nothing below them.</summary>
    private AnswerDelay coverDelay;

    /// <summary>The second click of a double click that took a colour from the picture must not choose another one, nor close the popup.</summary>
    private AnswerDelay pickDelay;

    /// <summary>The methods that fit what the author types.</summary>
    public MethodAutocompleteUI autocomplete => methods ??= MethodAutocompleteUI.Make(transform);

    public bool hasOpen => popups.Exists(static popup => popup.isOpen);

    /// <summary>A popup is open or was just closed: a double press on Escape closes it and leaves the panel below open.</summary>
    public bool takesEscape => hasOpen || !escapeDelay.isOverForKeys || !coverDelay.isOverForKeys;

    public bool takesKeys => popups.Exists(static popup => popup.isOpen && popup.takesKeys);

    public bool hasMenu => popups.Exists(static popup => popup is { isOpen: true } and EditorMenu);

    /// <summary>The level is dimmed.</summary>
    public bool hasShade => popups.Exists(static popup => popup.isOpen && popup.usesShade);

    /// <param name="screen">The popups lie above all that it has so far.</param>
    public static EditorPopups Make(Transform screen) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Popups", screen).Fill();
            var shade = EditorLook.Block(root, "Shade", Theme.Ink.WithAlpha(ShadeAlpha));
            shade.rectTransform.Fill();
            shade.gameObject.SetActive(false);
            var cover = EditorLook.Block(root, "Cover", Color.clear);
            cover.rectTransform.Fill();
            cover.gameObject.SetActive(false);
            var popups = root.gameObject.AddComponent<EditorPopups>(p => (p.shade, p.cover) = (shade, cover));
            shade.gameObject.AddComponent<Button>(b =>
            {
                b.canBeSelected = false;
                b.onClick = popups.Dismiss;
            });
            return popups;
        });

    public T Get<T>()
        where T : EditorPopup, new()
    {
        if (popups.Find(static popup => popup is T) is T known)
            return known;
        var made = EditorPopup.Make<T>(this);
        popups.Add(made);
        return made;
    }

    public void HideAll()
    {
        foreach (var popup in popups)
            popup.Hide();
    }

    /// <summary>The author clicks elsewhere, saves, or takes back a step.</summary>
    internal void Dismiss()
    {
        foreach (var popup in popups)
            if (popup.closesOnShade)
                popup.Hide();
    }

    internal void NoteClosing()
    {
        escapeDelay.Start();
        UpdateShade();
    }

    internal void UpdateShade()
    {
        var picksFromPicture = editor.pickerUsingCrosshair is not null;
        if (picksFromPicture)
        {
            pickDelay.Start();
            cover.transform.SetAsLastSibling();
        }
        shade.gameObject.SetActive(hasShade && !picksFromPicture);
        cover.gameObject.SetActive(hasShade && !pickDelay.isOverForClicks);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // These get the keys first: the dialog for files, an open list, the choice of a colour in the picture, and what lies over the popups.
        if (FileDialog.isOpen || scnEditor.isListOpen || editor.pickerUsingCrosshair is not null)
            coverDelay.Start();
        else if (!editor.isLeaving && !editor.settingsMenu.showing && !editor.dialog.gameObject.activeSelf)
            ReadAnswer();
        UpdateShade();
    }

    private void ReadAnswer()
    {
        var isTyping = editor.userIsEditingAnInputField;
        var isReturnDown = Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter);
        // The first Escape only ends the typing. A pad has nothing to do with it.
        if (ZVInput.cancelPress && (!isTyping || PadPlayers.AnyPadButtonDown))
        {
            if (!coverDelay.isOverForKeys)
                return;
            foreach (var popup in popups)
                if (popup.isOpen)
                    popup.Decline();
        }
        else if (isReturnDown || PadPlayers.AnyPadButtonDown && ZVInput.anyPlayerPress)
            FindAsked(isTyping)?.Accept();
    }

    /// <summary>The popup that Return answers.</summary>
    private EditorPopup? FindAsked(bool isTyping) =>
        popups.Find(popup => popup.takesReturn && popup.usesShade && (popup.asksForText || !isTyping));
}
