using System.Numerics;

namespace Zomvara;

/// <summary>The game's own window. While others dance nobody sees it, but it keeps the keyboard.</summary>
public sealed class PlayerWindow(Engine.GameWindow window)
{
    private readonly WindowMode mode = window.mode;
    private Vector2 place;
    private bool isHidden;

    /// <summary>Windows can't dance over a full screen.</summary>
    public bool isLarge => window.mode != WindowMode.Windowed;

    public void MakeSmall() => window.Restore();

    public void Hide(Int2 beyondStage)
    {
        if (isHidden)
            return;
        isHidden = true;
        place = window.position;
        window.opacity = 0;
        window.position = beyondStage;
    }

    public void Show()
    {
        if (!isHidden)
            return;
        isHidden = false;
        window.position = place;
        window.opacity = 1;
        // The level may have paused because the player has gone to another window.
        if (App.isFocused)
            window.Raise();
    }

    /// <summary>The window is as it was before the dance.</summary>
    public void GiveBack()
    {
        Show();
        if (mode == WindowMode.MaximizedWindow)
            window.Maximize();
        else if (mode != WindowMode.Windowed)
            window.fullScreen = true;
    }
}
