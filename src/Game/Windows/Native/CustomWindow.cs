using System.Numerics;

namespace Zomvara;

/// <summary>
/// A further window of the desktop. Its frame lies outside of all measures here. The desktop may need some frames to move it: what was asked
/// for counts.
/// </summary>
public sealed class CustomWindow : Window
{
    private const string Icon = "UI/Window/window_64";

    private readonly Engine.GameWindow window;
    private Int2 position;
    private Int2 viewSize;
    private bool isShown;

    /// <summary>The desktop has put the window over all others, because it was hidden before.</summary>
    public bool hasAppeared { get; private set; }

    private CustomWindow(int index, WindowChoreographer choreographer, Engine.GameWindow window)
        : base(index, choreographer)
    {
        this.window = window;
        window.picture = renderTexture;
        if (Resources.FindSprite(Icon) is { } icon)
            window.SetIcon(icon);
        // The dance isn't over because somebody closes one of its windows.
        window.CloseRequested += static () => { };
    }

    /// <summary>Null where no further window can be opened.</summary>
    public static CustomWindow? Open(int index, WindowChoreographer choreographer)
    {
        var (width, height) = WindowSizes.Scaled(choreographer.GetWindowScaleForDancing());
        return Engine.GameWindow.Open(DefaultTitle, width, height, visible: false) is { } window ? new(index, choreographer, window) : null;
    }

    public override bool Validate() => window.isOpen;

    public override Int2 GetBorderSize() => default;

    public override Int2 GetViewSize() => viewSize;

    public override Int2 GetPosition() => position;

    /// <summary>The middle of a stage on two monitors would lie between them.</summary>
    public override Int2 GetDefaultCenter(WindowChoreographer choreographer) => platformHelper.monitorCenter;

    public override void SetFrame(Int2 newPosition, Int2 newViewSize)
    {
        position = newPosition;
        viewSize = Int2.Max(newViewSize, WindowChoreographer.MinimumViewSize);
        Vector2 place = platformHelper.stage.ToDesktop(position, viewSize);
        // Also when the player has moved the window, or the desktop has as it appeared
        if (window.size != viewSize)
            window.size = viewSize;
        if (window.position != place)
            window.position = place;
        FollowStage();
    }

    public override void Show(bool visible)
    {
        isShown = visible;
        FollowStage();
    }

    public void ShowOnTop()
    {
        window.PutInFront();
        hasAppeared = false;
    }

    public override void SetFrameless(bool frameless)
    {
        base.SetFrameless(frameless);
        window.bordered = !frameless;
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        window.Dispose();
    }

    protected override void SetTitle(string text) => window.title = text;

    /// <summary>Desktops keep a strip of each window in sight, so a window beside the stage is hidden.</summary>
    private void FollowStage()
    {
        var visible = isShown && platformHelper.stage.Touches(position, viewSize);
        if (window.visible == visible)
            return;
        window.visible = visible;
        hasAppeared |= visible;
    }
}
