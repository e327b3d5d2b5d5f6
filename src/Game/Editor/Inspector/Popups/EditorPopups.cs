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

    /// <summary>The methods that fit what the author types.</summary>
    public MethodAutocompleteUI autocomplete => methods ??= MethodAutocompleteUI.Make(transform);

    public bool hasOpen => popups.Exists(static popup => popup.isOpen);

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

    /// <summary>Another popup lies on top, or none.</summary>
    internal void NoteChange()
    {
        ZVInput.NoteNewMenu();
        UpdateShade();
    }

    private void UpdateShade()
    {
        var picksFromPicture = editor.pickerUsingCrosshair is not null;
        shade.gameObject.SetActive(hasShade && !picksFromPicture);
        // The click that chooses ends later than the choice.
        cover.gameObject.SetActive(hasShade && (picksFromPicture || cover.gameObject.activeSelf && Input.GetMouseButton(0)));
        if (picksFromPicture)
            cover.transform.SetAsLastSibling();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // An open list and the choice of a colour in the picture get the keys first.
        if (scnEditor.isListOpen || editor.pickerUsingCrosshair is not null)
            ZVInput.NoteNewMenu();
        else if (editor.keysAreFor is KeyOwner.Popup or KeyOwner.Level)
            ReadAnswer();
        UpdateShade();
    }

    private void ReadAnswer()
    {
        var isTyping = editor.userIsEditingAnInputField;
        // The first Escape only ends the typing. A pad has nothing to do with it.
        if (ZVInput.cancelPress && (!isTyping || PadPlayers.AnyPadButtonDown))
        {
            foreach (var popup in popups)
                if (popup.isOpen)
                    popup.Decline();
        }
        // Other keys that press are letters or commands here.
        else if (ZVInput.confirmPress && (Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter) || PadPlayers.AnyPadButtonDown))
            FindAsked(isTyping)?.Accept();
    }

    /// <summary>The popup that Return answers.</summary>
    private EditorPopup? FindAsked(bool isTyping) =>
        popups.Find(popup => popup.isOpen && popup.usesShade && (popup.asksForText || !isTyping));
}
