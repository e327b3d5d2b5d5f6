namespace Zomvara;

/// <summary>
/// A sign at the lower edge that slides in, shows a short text, and slides out again. A heartbeat is drawn on both sides of the text.
/// </summary>
public sealed class LEDSign : ZVBase
{
    public const float StatusTextTime = 4;

    /// <summary>The usual height of the sign, in pixels above the lower edge.</summary>
    public const float UsualY = 1;

    /// <summary>In lessons, the sign hangs between the row and the hand, so that both stay visible.</summary>
    public const float LessonY = 38;

    private const float SideWidth = 45;

    /// <summary>The height for one line of text.</summary>
    private const float Height = 21;

    /// <summary>The part of the pattern below the heartbeat. A higher sign repeats it.</summary>
    private const int RepeatedRows = 3;
    private const int RowsBelow = 2;

    /// <summary>The width of one step of the pattern behind the text. The text keeps at least this distance from its ends.</summary>
    private const float PatternWidth = 3;

    /// <summary>Texts that would be wider than this in bold letters are written in plain ones.</summary>
    private const float MaxBoldWidth = 250;

    /// <summary>Texts that are wider than this have several lines.</summary>
    private const float MaxWidth = scrVfxControl.CanvasWidth - 2 * SideWidth - 4 * PatternWidth;

    /// <summary>The sign tells after each press whether it was early or late.</summary>
    public static bool showMarginError;

    public Text message = null!;

    /// <summary>The middle part of the sign, which is as wide as the text.</summary>
    public RectTransform messageBackground = null!;
    public Ease showEase = Ease.OutBack;
    public Ease hideEase = Ease.InBack;
    public float animDuration = 0.25f;
    public float hiddenYPos = -Height - 8;
    public float showYPos = UsualY;
    public bool hideTextAfterSomeTime;
    public bool useUnscaledDeltaTime;
    public float remainingStatusTextTime;
    private KeyHelper? pauseKey;

    public RectTransform rect => (RectTransform)transform;
    public string text => message.text;

    public static string status
    {
        set => scnGame.instance?.statusText.SetStatusText(value);
    }

    public static Color statusColor
    {
        set
        {
            if (scnGame.instance is { } game)
                game.statusText.message.color = value;
        }
    }

    public static void ResetStatics() => showMarginError = false;

    /// <summary>Makes the sign. It stays hidden until it gets a text.</summary>
    public static LEDSign Make(Canvas canvas) =>
        GameObject.Assemble(() =>
        {
            var sign = RectTransform.Make("StatusSign", canvas.transform);
            // The middle part reaches a little under both ends. Otherwise a gap would show at some sizes of the window.
            var middle = Piece("sign_mid", left: 0);
            middle.rectTransform.Fill(SideWidth - PatternWidth, 0, SideWidth - PatternWidth);
            Piece("sign_left", left: 0);
            Piece("sign_right", left: 1);
            var words = UI.Label(sign, "", TextAnchor.MiddleCenter, Color.white, bold: true);
            words.rectTransform.Fill(SideWidth, 0, SideWidth);
            words.wrap = false;
            return sign.gameObject.AddComponent<LEDSign>(s =>
            {
                s.message = words;
                s.messageBackground = middle.rectTransform;
                sign.Put(TextAnchor.LowerCenter, 0, s.hiddenYPos, 2 * SideWidth, Height);
            });

            Image Piece(string frame, float left)
            {
                var sprite = Resources.LoadSprite("Row/Gauge", frame).WithBorder(0, (int)Height - RepeatedRows - RowsBelow, 0, RowsBelow);
                var piece = Image.Make(sign, frame, sprite, ImageType.Tiled);
                piece.rectTransform.anchorMin = new(left, 0);
                piece.rectTransform.anchorMax = new(left, 1);
                piece.rectTransform.pivot = new(left, 0);
                piece.rectTransform.sizeDelta = new(SideWidth, 0);
                piece.catchesPointer = false;
                return piece;
            }
        });

    /// <summary>Shows a text for some seconds. An empty text hides the sign.</summary>
    public void SetStatusText(
        string? text,
        Color? color = null,
        float duration = StatusTextTime,
        bool narrate = false,
        bool useUnscaledTime = false
    )
    {
        if (string.IsNullOrEmpty(text))
        {
            Hide();
            return;
        }
        SetText(text);
        remainingStatusTextTime = duration;
        useUnscaledDeltaTime = useUnscaledTime;
        hideTextAfterSomeTime = true;
        if (color is { } c)
            message.color = c;
        if (narrate)
            Narrate(text);
    }

    /// <summary>Shows a text in the player's language until it is hidden.</summary>
    public void Show(string textToken, bool narrate)
    {
        var text = ZVString.Get(textToken);
        SetText(text);
        if (narrate)
            Narrate(text);
    }

    /// <summary>Shows how the players pause, with the key that does it on their device, until the sign is hidden.</summary>
    public void ShowPause(string textToken)
    {
        pauseKey ??= KeyHelper.Make(transform, "", (ZVInputAction.Cancel, Key.Escape));
        pauseKey.ControllerTypeWasUpdated();
        pauseKey.rect.Put(TextAnchor.MiddleLeft, SideWidth, 0, pauseKey.rect.width, pauseKey.rect.height);
        message.rectTransform.Fill(SideWidth + pauseKey.rect.width, 0, SideWidth);
        Show(textToken, narrate: false);
        Narration.Say(text, NarrationCategory.Notification, actions: NarrationActionName.ToPause);
    }

    /// <summary>From now on, the sign comes from the upper edge.</summary>
    public void HangFromTop()
    {
        showYPos = scrVfxControl.CanvasHeight - Height - UsualY;
        hiddenYPos = scrVfxControl.CanvasHeight - hiddenYPos - Height;
        Tweens.Kill(rect);
        rect.anchoredY = hiddenYPos;
    }

    /// <summary>Hides the sign, also from the result of a last press.</summary>
    public void EndFeedback()
    {
        showMarginError = false;
        Hide();
    }

    public void Hide() => Slide(hiddenYPos - (hangsFromTop ? 0 : extraHeight), hideEase);

    public void SetText(string value)
    {
        message.font = Fonts.Bold;
        message.text = value;
        if (message.preferredWidth > MaxBoldWidth)
            message.font = Fonts.Plain;
        var wanted = scnGame.instance?.currentLevel?.statusSignWidth ?? -1;
        var width = MathF.Min(message.preferredWidth, MaxWidth) + (pauseKey?.rect.width ?? 0);
        rect.SetSize((wanted == -1 ? (MathF.Ceiling(width / (2 * PatternWidth)) + 1) * 2 * PatternWidth : wanted) + 2 * SideWidth);
        message.wrap = message.preferredWidth > MaxWidth;
        var more = message.preferredHeight - message.preferredHeight / message.lineCount;
        rect.SetSize(rect.width, Height + MathF.Ceiling(more / RepeatedRows) * RepeatedRows);
        Slide(showYPos - (hangsFromTop ? extraHeight : 0), showEase);
    }

    private bool hangsFromTop => showYPos > scrVfxControl.CanvasHeight / 2f;

    private float extraHeight => rect.height - Height;

    public void Narrate(string str) => Narration.Say(ZVUtils.RemoveRichTextColorTags(str), NarrationCategory.Notification);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!hideTextAfterSomeTime || remainingStatusTextTime <= 0)
            return;
        remainingStatusTextTime -= useUnscaledDeltaTime ? Time.unscaledDeltaTime : Time.deltaTime;
        if (remainingStatusTextTime <= 0)
            Hide();
    }

    private void Slide(float to, Ease ease)
    {
        Tweens.Kill(rect);
        rect.TweenAnchoredY(to, animDuration, new() { ease = ease, unscaled = true });
    }
}
