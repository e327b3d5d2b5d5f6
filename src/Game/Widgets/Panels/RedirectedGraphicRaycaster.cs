using System.Numerics;

namespace Zomvara;

/// <summary>Lets the pointer use an interface whose image is shown in this rectangle, like the desktop on a drawn monitor.</summary>
public sealed class RedirectedGraphicRaycaster : ZVBase
{
    /// <summary>Where the image is seen. By default it is the rectangle of this object.</summary>
    public RectTransform? sourceRect;

    /// <summary>The interface whose camera draws the image.</summary>
    public Canvas targetRaycaster = null!;

    /// <summary>Without this, the interface gets the pointer as if it covered the whole screen.</summary>
    public bool overrideTarget = true;

    protected override void OnEnable()
    {
        base.OnEnable();
        sourceRect ??= (RectTransform)transform;
        if (overrideTarget)
            targetRaycaster.pointerMap = Redirect;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (targetRaycaster.Exists() && targetRaycaster.pointerMap == Redirect)
            targetRaycaster.pointerMap = null;
    }

    /// <summary>Points on the left and the lower edge belong to the rectangle, those on the right and the upper edge don't.</summary>
    private Vector2? Redirect(Vector2 screen)
    {
        var area = sourceRect!.rect;
        var low = sourceRect.LocalToScreen(area.position);
        var high = sourceRect.LocalToScreen(area.position + area.size);
        if (screen.X < low.X || screen.Y < low.Y || screen.X >= high.X || screen.Y >= high.Y)
            return null;
        return (screen - low) / (high - low) * new Vector2(Screen.width, Screen.height);
    }
}
