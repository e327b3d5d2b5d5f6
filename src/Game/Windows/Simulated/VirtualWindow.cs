using System.Numerics;

namespace Zomvara;

/// <summary>A window on the desktop that the game draws. The stage is the game's own picture.</summary>
public sealed class VirtualWindow : Window
{
    // The frame as the dance counts it, in pixels
    private const int BorderSide = 2;
    private const int BorderTop = 12;
    private const int BorderBottom = 2;

    private readonly SimulateWDController controller;
    private readonly WindowChoreographer choreographer;
    private readonly VirtualWindowView view;

    /// <summary>The lower left corner of the view.</summary>
    private Int2 corner;
    private Int2 viewSize;

    public VirtualWindow(SimulateWDController controller, int index, WindowChoreographer choreographer)
        : base(index, choreographer)
    {
        this.controller = controller;
        this.choreographer = choreographer;
        view = controller.views[index];
        view.rawImage.picture = renderTexture;
        ResetTitle();
    }

    /// <summary>The view must have the size that its dancer gives it.</summary>
    public override bool Validate()
    {
        Vector2 usual = GetDefaultSize(choreographer);
        return viewSize == Int2.Max(Int2.Round(usual * choreographer.dancers[index].windowScale), WindowChoreographer.MinimumViewSize);
    }

    public override Int2 GetBorderSize() => (2 * BorderSide, BorderTop + BorderBottom);

    public override Int2 GetViewSize() => viewSize;

    public override Int2 GetPosition() => corner - (BorderSide, BorderBottom);

    /// <summary>Where a pixel of the desktop lies in the view: from 0 to 1, or outside.</summary>
    public Vector2 ShareAt(Vector2 place) => (place - corner) / viewSize;

    /// <summary>The pixel of the desktop at a place in the view.</summary>
    public Vector2 PlaceOf(Vector2 share) => corner + share * viewSize;

    public override void SetFrame(Int2 position, Int2 newViewSize)
    {
        corner = position + (BorderSide, BorderBottom);
        viewSize = Int2.Max(newViewSize, WindowChoreographer.MinimumViewSize);
        var scale = controller.pixelScale;
        view.rectTransform.anchoredPosition = (Vector2)corner / scale;
        view.rectTransform.sizeDelta = (Vector2)viewSize / scale;
    }

    public override void Show(bool visible) => view.gameObject.SetActive(visible);

    public override void SetTransparent(bool transparent)
    {
        base.SetTransparent(transparent);
        view.ShowPaper(!transparent);
    }

    public override void SetFrameless(bool frameless)
    {
        base.SetFrameless(frameless);
        view.ShowFrame(!frameless);
    }

    /// <summary>Counted from the back. The window in front is awake.</summary>
    public void SetOrder(int place, bool isInFront)
    {
        if (controller.viewContainer.GetChild(place) != view.transform)
            view.transform.SetSiblingIndex(place);
        view.WakeUp(isInFront);
    }

    protected override void SetTitle(string text) => view.RenameWindow(text, append: false);
}
