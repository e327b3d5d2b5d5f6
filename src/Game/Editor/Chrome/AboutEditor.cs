using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>While Tab is held: the version of the editor, and Zuda, who knows more than he tells at first.</summary>
public sealed class AboutEditor : ZVEditorBase
{
    private const int Width = 118;
    private const int Height = 22;

    private RectTransform panel = null!;
    private Image zuda = null!;

    public static AboutEditor Make(RectTransform screen) =>
        GameObject.Assemble(() =>
            screen.gameObject.AddComponent<AboutEditor>(about =>
            {
                about.panel = EditorLook.Block(screen, "About", Theme.Ink).rectTransform;
                about.panel.Put(TextAnchor.UpperLeft, EditorLook.InspectorWidth + 4, -4, Width, Height);
                var icon = EditorLook.Tool(about.panel, "autoplay", 2, -2, () => editor.mascot.OnAdvancedZudaClick());
                about.zuda = (Image)icon.words!;
                var version = Text.Make(about.panel, "Version", ZVEditorConstants.DisplayVersion, TextAnchor.MiddleLeft, Theme.Paper);
                version.rectTransform.Fill(24);
                about.panel.gameObject.SetActive(false);
            })
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        panel.gameObject.SetActive(Input.GetKey(Key.Tab) && !editor.userIsEditingAnInputField);
        zuda.sprite = Resources.LoadSprite("UI/Tools", Persistence.GetAdvancedEditorFeatures() ? "autoplayHeart" : "autoplay");
    }
}
