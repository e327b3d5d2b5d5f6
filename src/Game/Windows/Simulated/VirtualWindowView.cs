namespace Zomvara;

/// <summary>Shows a simulated window: its picture in a frame with a title. The window in front is awake, the others sleep.</summary>
public sealed class VirtualWindowView : ZVBase
{
    private const int LongestName = 200;
    private const string AsleepFrame = "window_behind";

    // Where the frame has room for the title, between its face and its buttons
    private const float TitleLeft = 14;
    private const float TitleRight = 26;
    private const float TitleBottom = 2;

    // How far the frame reaches beyond the view; its shadow lies right and below.
    private const float FrameLeft = 4;
    private const float FrameRight = 7;
    private const float FrameTop = 15;
    private const float FrameBottom = 7;

    // Set by the builder
    public RectTransform rectTransform = null!;
    public RawImage rawImage = null!;
    public Image borderImage = null!;
    public Text titleLabel = null!;

    private Sprite awake = null!;
    private Sprite asleep = null!;

    public static VirtualWindowView Make(RectTransform container, int index) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("VirtualWindow" + index, container);
            root.Put(TextAnchor.LowerLeft, 0, 0, 0, 0);
            var view = root.gameObject.AddComponent<VirtualWindowView>();
            view.rectTransform = root;
            view.awake = Theme.Frame($"window_{index + 1}");
            view.asleep = Theme.Frame(AsleepFrame);
            view.borderImage = Image.Make(root, "Border", view.awake, ImageType.Sliced);
            view.borderImage.rectTransform.Fill(-FrameLeft, -FrameBottom, -FrameRight, -FrameTop);
            var title = RectTransform.Make("Title", view.borderImage.transform).PutAcross(1, 0, FrameTop, TitleLeft, TitleRight);
            title.gameObject.AddComponent<ClipRect>();
            view.titleLabel = Text.Make(title, "Text", "", TextAnchor.MiddleLeft, Theme.Ink);
            view.titleLabel.wrap = false;
            view.titleLabel.rectTransform.Fill(bottom: TitleBottom);
            view.rawImage = RawImage.Make(root, "Picture");
            view.rawImage.rectTransform.Fill();
            return view;
        });

    public void RenameWindow(string name, bool append)
    {
        name = append ? titleLabel.text + name : name;
        titleLabel.text = name.Length > LongestName ? name[..LongestName] + "..." : name;
    }

    public void ShowFrame(bool show) => borderImage.gameObject.SetActive(show);

    /// <summary>Whether the paper of the frame lies behind the picture.</summary>
    public void ShowPaper(bool show) => borderImage.opening = show ? null : (FrameLeft, FrameTop, FrameRight, FrameBottom);

    public void WakeUp(bool isAwake) => borderImage.sprite = isAwake ? awake : asleep;
}
