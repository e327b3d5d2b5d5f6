using System.Numerics;

namespace Zomvara;

/// <summary>The pointer of the sleeve painter. It follows the mouse, the arrow keys or a stick, and presses what lies under it.</summary>
public sealed class SleevePaintCrosshair : ZVBase
{
    /// <summary>The middle of the picture, from its lower left corner.</summary>
    private const int positionOffset = 6;

    // With keys and sticks a step begins slowly, so that single pixels can be reached.
    private const float SlowestSpeed = 30;
    private const float FastestSpeed = 170;
    private const float SecondsToFastest = 0.6f;
    private const float colorSpeed = 4;

    private static readonly Color purple = Color.Rgb(0x9A62EA);
    private static readonly Color yellow = Theme.Yellow;

    public RectTransform canvas = null!;
    public Image image = null!;

    /// <summary>The point in units from the lower left corner of the canvas.</summary>
    public Vector2 currentPosition;

    private readonly List<PointerHit> hits = [];
    private Vector2 lastMousePos;
    private float movingSeconds;
    private SleeveButton? currentButton;
    private SleeveButton? heldButton;

    /// <summary>The point in screen pixels.</summary>
    public Vector2 screenPosition => canvas.LocalToScreen(currentPosition + canvas.rect.position);

    protected override void OnStart()
    {
        base.OnStart();
        lastMousePos = Engine.Input.mousePosition;
        ShowPosition();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Release();
        PointAt(null);
    }

    public bool PointsAt(SleeveButton button) => currentButton == button;

    /// <summary>The scene calls this in each frame in which the player can paint.</summary>
    /// <param name="keysMove">False while the player types: only the mouse moves and presses then.</param>
    public void Follow(bool keysMove)
    {
        Move(keysMove);
        var pulse = Math.Clamp(MathF.Sin((float)Time.unscaledTime * colorSpeed), 0, 1);
        image.color = Color.Lerp(purple, yellow, pulse);
        EventSystem.HitTest(screenPosition, hits);
        PointAt(ButtonBelow());
        // While the undo key is down, it is no press.
        var byKey = keysMove && ZVInput.anyPlayerPress && !Engine.Input.GetKeyDown(Key.Z);
        if (currentButton is not null && (byKey || Engine.Input.GetMouseButtonDown(0)))
            Press(currentButton);
        else if (byKey && hits.Count > 0 && hits[0].gameObject.GetComponentInParent<InputField>() is { } field)
            EventSystem.Click(field.gameObject);
        else if (!ZVInput.anyPlayerIsPressed && !Engine.Input.GetMouseButton(0))
            Release();
    }

    private void Move(bool byKeys)
    {
        var mouse = Engine.Input.mousePosition;
        if (mouse != lastMousePos)
        {
            lastMousePos = mouse;
            currentPosition = canvas.ScreenToLocal(mouse) - canvas.rect.position;
        }
        else if (byKeys)
        {
            var keys = new Vector2(
                (ZVInput.rightIsPressed ? 1 : 0) - (ZVInput.leftIsPressed ? 1 : 0),
                (ZVInput.upIsPressed ? 1 : 0) - (ZVInput.downIsPressed ? 1 : 0)
            );
            var way = keys == Vector2.Zero ? new Vector2(ZVInput.xAxis, ZVInput.yAxis) : keys;
            movingSeconds = way == Vector2.Zero ? 0 : movingSeconds + Time.unscaledDeltaTime;
            var speed = SlowestSpeed + (FastestSpeed - SlowestSpeed) * MathF.Min(1, movingSeconds / SecondsToFastest);
            currentPosition += Vector2.Clamp(way, -Vector2.One, Vector2.One) * speed * Time.unscaledDeltaTime;
        }
        currentPosition = Vector2.Clamp(currentPosition, Vector2.Zero, canvas.size - Vector2.One);
        ShowPosition();
    }

    private void ShowPosition() =>
        image.rectTransform.anchoredPosition = new Vector2(
            MathF.Round(currentPosition.X) - positionOffset,
            MathF.Round(currentPosition.Y) - positionOffset
        );

    private SleeveButton? ButtonBelow()
    {
        foreach (var hit in hits)
            if (hit.gameObject.GetComponent<SleeveButton>() is { } button)
                return button;
        return null;
    }

    private void PointAt(SleeveButton? button)
    {
        if (button == currentButton)
            return;
        currentButton?.Point(on: false);
        currentButton = button;
        button?.Point(on: true);
    }

    private void Press(SleeveButton button)
    {
        heldButton = button;
        button.onHold?.Invoke(obj: true);
        button.Click();
    }

    private void Release()
    {
        heldButton?.onHold?.Invoke(obj: false);
        heldButton = null;
    }
}
