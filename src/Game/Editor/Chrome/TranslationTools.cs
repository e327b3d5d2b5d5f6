/*
 * Keeps a small column of two fetch buttons and a password field beside the inspector. Make hangs
 * the component on the screen and gives it an empty, hidden panel; from then on OnFrame compares
 * the wanted visibility with the present one and has Build fill the panel before its first
 * showing.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Fetches newer texts and dialogues. Only developers see this, and only where there is an address to fetch them from.</summary>
public sealed class TranslationTools : ZVEditorBase
{
    private const int Width = 104;
    private const int RowHeight = 20;

    /// <summary>
    /// Read once per instance, so an address set later has no effect on this one, while isDev is
    /// asked again on each frame.
    /// </summary>
    private readonly bool hasAddress = Tabulo.Settings.Instance.address != "";
    private RectTransform panel = null!;

    public static TranslationTools Make(RectTransform screen) =>
        GameObject.Assemble(() =>
            screen.gameObject.AddComponent<TranslationTools>(tools =>
            {
                tools.panel = RectTransform.Make("Translations", screen);
                tools.panel.Put(TextAnchor.UpperLeft, EditorLook.InspectorWidth + 4, -30, Width, 3 * RowHeight);
                // Only the panel is switched off. The component sits on the screen, so its OnFrame
                // can still show the panel.
                tools.panel.gameObject.SetActive(false);
            })
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        var isShown = hasAddress && ZVBase.isDev;
        if (isShown == panel.gameObject.activeSelf)
            return;
        // Children exist once Build has run, so showing the panel again neither doubles the
        // controls nor reads the password again.
        if (isShown && panel.childCount == 0)
            Build();
        panel.gameObject.SetActive(isShown);
    }

    /// <summary>Not before it is needed, because the password is in the system's keyring, which is slow.</summary>
    private void Build()
    {
        var texts = UI.ToolButton(panel, ZVString.Get("editor.fetchTexts"), editor.FetchLocalization);
        texts.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, Width, 18);
        var dialogues = UI.ToolButton(panel, ZVString.Get("editor.fetchDialogues"), editor.FetchInkLocalization);
        // Rows start at 0, -20 and -40; a button 18 high leaves a gap of 2.
        dialogues.rectTransform.Put(TextAnchor.UpperLeft, 0, -RowHeight, Width, 18);
        var password = UI.Field(
            panel,
            "Password",
            Persistence.GetLocalizationPassword(),
            placeholder: ZVString.Get("editor.translationPassword")
        );
        password.rectTransform.Put(TextAnchor.UpperLeft, 0, -2 * RowHeight, Width, UI.FieldHeight);
        password.contentType = ContentType.Password;
        password.onEndEdit = Persistence.SetLocalizationPassword;
    }
}
