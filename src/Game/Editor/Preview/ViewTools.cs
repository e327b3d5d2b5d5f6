/*
 * Builds a column of tool buttons at the upper right of the given screen and keeps it in step with
 * the editor's view. Make lays the buttons out from top to bottom and stores in fields those that
 * change later. Clicks only call the view, which holds the state. OnFrameEnd reads that state back
 * and shows, hides or relabels the tools to match.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The tools beside the game's picture. Some are only there while the pointer is near it.</summary>
public sealed class ViewTools : ZVEditorBase
{
    /// <summary>
    /// The scale tool shows only if the view's largest preview scale is above this.
    /// </summary>
    private const float LeastChoice = 1.1f;
    private const int Step = 20;
    private const int LabelHeight = 8;

    private Button scale = null!;
    private Text scaleLabel = null!;
    /// <summary>
    /// The scale for which the label was last written. It starts at 0, so any other scale fills the
    /// empty label on the first frame.
    /// </summary>
    private float shownScale;
    private Button camera = null!;
    private Button mute = null!;
    private Button windowDance = null!;
    private Button ratio = null!;
    /// <summary>
    /// Only pointing at the picture sets this. Pointing at its ground keeps it set, so coming in
    /// across the ground shows nothing until the picture is reached.
    /// </summary>
    private bool isNear;

    public static ViewTools Make(RectTransform screen) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("ViewTools", screen);
            root.Put(TextAnchor.UpperRight, 0, 0, EditorLook.ToolColumnWidth, 7 * Step + LabelHeight);
            return root.gameObject.AddComponent<ViewTools>(tools =>
            {
                // Next places a tool at y and then lowers y by Step, so the order of calls is the
                // order on screen. The icons land at -4, -24, -52 (after the label's extra 8), -72
                // and -92, and the ratio at -112.
                var y = -4;
                Next("expand", () => editor.view.ToggleFullscreen());
                tools.scale = Next("search", () => editor.view.CycleGamePreviewScale());
                tools.scaleLabel = Text.Make(tools.scale.transform, "Scale", "", TextAnchor.MiddleCenter, Theme.Paper);
                tools.scaleLabel.font = Fonts.Small;
                tools.scaleLabel.wrap = false;
                tools.scaleLabel.rectTransform.Put(TextAnchor.LowerCenter, 0, -LabelHeight, EditorLook.ToolColumnWidth, LabelHeight);
                y -= LabelHeight;
                tools.mute = Next("soundOn", () => editor.view.ToggleMute());
                tools.camera = Next("camera", () => editor.view.TakeScreenshot());
                tools.camera.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
                tools.windowDance = Next("windowDanceOff", () => editor.view.CycleWindowDance());
                // This tool is made with text, so OnFrameEnd casts its words to Text, but those of
                // the icon tools to Image.
                tools.ratio = UI.ToolButton(root, "16:9", () => editor.view.CycleWindowDanceRatio());
                tools.ratio.rectTransform.Put(TextAnchor.UpperRight, -3, y, 34, 18);
                tools.ratio.canBeSelected = false;

                Button Next(string icon, Action run)
                {
                    var button = EditorLook.Tool(root, icon, -3, y, run, TextAnchor.UpperRight);
                    y -= Step;
                    return button;
                }
            });
        });

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var view = editor.view;
        // The pointer may go from the picture to a tool.
        isNear = view.isPointedAt || isNear && view.isGroundPointedAt;
        var usesWindows = isNear && editor.LevelUsesWindowDance;
        scale.gameObject.SetActive(view.maxGamePreviewScale > LeastChoice);
        if (shownScale != view.gamePreviewScale)
        {
            shownScale = view.gamePreviewScale;
            scaleLabel.text = $"{shownScale:0.#}x";
        }
        camera.gameObject.SetActive(isNear);
        // While the sound is muted, this tool stays in view wherever the pointer is.
        mute.gameObject.SetActive(isNear || view.muteActive);
        windowDance.gameObject.SetActive(usesWindows);
        ratio.gameObject.SetActive(usesWindows);
        ((Image)mute.words!).sprite = Resources.LoadSprite("UI/Tools", view.muteActive ? "soundOff" : "soundOn");
        // Hidden tools may keep an old ratio or icon, as the call that shows them also updates
        // them.
        if (!usesWindows)
            return;
        ((Text)ratio.words!).text = PreviewView.ratioText[view.currentRatioIndex];
        var icon = view.currentWindowMovement switch
        {
            WindowMovement.Off => "windowDanceOff",
            WindowMovement.Simulate => "windowDanceSimulate",
            _ => "windowDanceScreen",
        };
        ((Image)windowDance.words!).sprite = Resources.LoadSprite("UI/Tools", icon);
    }
}
