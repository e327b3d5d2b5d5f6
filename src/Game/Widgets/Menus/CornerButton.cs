namespace Zomvara;

/// <summary>
/// The small plate that hangs from the upper edge near the right corner. There the mouse finds the way out of every scene: a click does what
/// the cancel key does.
/// </summary>
public sealed class CornerButton : Component
{
    public const float Width = 18;
    public const float Height = 17;
    private const float FromRight = 6;

    /// <summary>A click here doesn't press in scenes that are played with the mouse.</summary>
    public static bool isPointed =>
        EventSystem.FindHandler<IPointerClick>(EventSystem.pointed) is { } target && target.GetComponent<CornerButton>() is not null;

    /// <summary>Its sign is a break.</summary>
    /// <param name="onClick">What a click does instead.</param>
    public static CornerButton MakeBreak(Transform parent, Action? onClick = null)
    {
        var button = Make(parent, "Break", onClick);
        foreach (var x in (ReadOnlySpan<float>)[6, 10])
            MenuStage.Block(button.transform, "Bar", Theme.Ink, x, 4, 2, 8);
        return button;
    }

    /// <summary>Its sign is the way out.</summary>
    public static CornerButton MakeExit(Transform parent)
    {
        var button = Make(parent, "Exit", onClick: null);
        MenuStage.Picture(button.transform, "Door", Resources.LoadSprite("UI/Tools", "quit"), 4, 3);
        return button;
    }

    /// <summary>The plate alone, for what is written beside the button.</summary>
    public static Image MakePlate(Transform parent, string name, float width, float fromRight = 0)
    {
        var plate = MenuStage.Block(parent, name, Theme.Ink, 0, 0, width, Height);
        plate.rectTransform.Put(TextAnchor.UpperRight, -fromRight, 0, width, Height);
        var face = Image.Make(plate.transform, "Face");
        face.color = Theme.Paper;
        face.catchesPointer = false;
        face.rectTransform.Fill(left: 1, bottom: 1, right: 1);
        return plate;
    }

    private static CornerButton Make(Transform parent, string name, Action? onClick) =>
        Listen(MakePlate(parent, name, Width, FromRight), onClick);

    /// <summary>Lets a plate take clicks, which then don't press.</summary>
    public static CornerButton Listen(Image plate, Action? onClick)
    {
        plate.catchesPointer = true;
        plate.gameObject.AddComponent<MenuTarget>(target => target.onClick = onClick ?? ZVInput.CancelByMouse);
        return plate.gameObject.AddComponent<CornerButton>();
    }
}
