/*
 * Builds a small panel beside the inspector and shows it while Tab is held or its language list is
 * open, unless the author is typing in a field. Make has to assemble the widgets first; OnFrame
 * then decides on the visibility, fills the list when it is first needed and picks Zuda's face. A
 * chosen language goes through the list's callback to the editor, which restarts in it.
 */
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>While Tab is held: the version of the editor, its language, and Zuda, who knows more than he tells at first.</summary>
public sealed class AboutEditor : ZVEditorBase
{
    private const int Width = 206;
    private const int Height = 22;
    private const int LanguageWidth = 84;

    private RectTransform panel = null!;
    private Image zuda = null!;
    private Dropdown languages = null!;

    public static AboutEditor Make(RectTransform screen) =>
        GameObject.Assemble(() =>
            screen.gameObject.AddComponent<AboutEditor>(about =>
            {
                about.panel = EditorLook.Block(screen, "About", Theme.Ink).rectTransform;
                about.panel.Put(TextAnchor.UpperLeft, EditorLook.InspectorWidth + 4, -4, Width, Height);
                var icon = EditorLook.Tool(about.panel, "autoplay", 2, -2, () => editor.mascot.OnAdvancedZudaClick());
                about.zuda = (Image)icon.words!;
                var version = Text.Make(about.panel, "Version", ZVEditorConstants.DisplayVersion, TextAnchor.MiddleLeft, Theme.Paper);
                version.rectTransform.Fill(24, 0, LanguageWidth);
                about.languages = UI.Dropdown(about.panel, "Languages", []);
                about.languages.rectTransform.Put(TextAnchor.MiddleRight, -2, 0, LanguageWidth, UI.FieldHeight);
                // The index counts in the order of ZVString.AvailableLanguages, because
                // FillLanguages adds the names in that order. Sorting the names for display would
                // switch to the wrong language.
                about.languages.onValueChanged = chosen =>
                {
                    // The author may still cancel to save first.
                    about.ShowLanguage();
                    editor.SwitchLanguageAndRestart(ZVString.AvailableLanguages[chosen]);
                };
                about.panel.gameObject.SetActive(false);
            })
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        // The open list keeps the panel up by itself, so Tab can be released while choosing.
        var isShown = (Input.GetKey(Key.Tab) || languages.isOpen) && !editor.userIsEditingAnInputField;
        // An empty list means that it was not filled yet, so the names are loaded once, and only
        // if the panel is ever shown.
        if (isShown && languages.options.Count == 0)
            FillLanguages();
        panel.gameObject.SetActive(isShown);
        zuda.sprite = Resources.LoadSprite("UI/Tools", Persistence.GetAdvancedEditorFeatures() ? "autoplayHeart" : "autoplay");
    }

    /// <summary>Each name stands in the texts of its language, so this takes a moment.</summary>
    private void FillLanguages()
    {
        languages.AddOptions(ZVString.AvailableLanguages.Select(ZVString.GetNativeLanguageName));
        ShowLanguage();
    }

    /// <summary>
    /// A language that isn't in the list gives an index of -1, which becomes 0, the first entry.
    /// </summary>
    private void ShowLanguage() => languages.SetSilently(Math.Max(0, ZVString.AvailableLanguages.ToList().IndexOf(ZVString.language)));
}
