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

    private const float Height = 21;

    /// <summary>The width of one step of the pattern behind the text. The text keeps at least this distance from its ends.</summary>
    private const float PatternWidth = 3;

    /// <summary>Texts that would be wider than this in bold letters are written in plain ones.</summary>
    private const float MaxBoldWidth = 250;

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
            var middle = Piece("sign_mid", TextAnchor.LowerCenter);
            middle.rectTransform.Fill(SideWidth - PatternWidth, 0, SideWidth - PatternWidth);
            middle.type = ImageType.Tiled;
            Piece("sign_left", TextAnchor.LowerLeft);
            Piece("sign_right", TextAnchor.LowerRight);
            var words = UI.Label(sign, "", TextAnchor.MiddleCenter, Color.white, bold: true);
            words.rectTransform.Fill();
            words.wrap = false;
            return sign.gameObject.AddComponent<LEDSign>(s =>
            {
                s.message = words;
                s.messageBackground = middle.rectTransform;
                sign.Put(TextAnchor.LowerCenter, 0, s.hiddenYPos, 2 * SideWidth, Height);
            });

            Image Piece(string frame, TextAnchor edge)
            {
                var piece = Image.Make(sign, frame, Resources.LoadSprite("Row/Gauge", frame));
                piece.rectTransform.Put(edge, 0, 0, SideWidth, Height);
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

    public void Hide() => Slide(hiddenYPos, hideEase);

    public void SetText(string value)
    {
        message.font = Fonts.Bold;
        message.text = value;
        if (message.preferredWidth > MaxBoldWidth)
            message.font = Fonts.Plain;
        var wanted = scnGame.instance?.currentLevel?.statusSignWidth ?? -1;
        rect.SetSize(
            (wanted == -1 ? (MathF.Ceiling(message.preferredWidth / (2 * PatternWidth)) + 1) * 2 * PatternWidth : wanted) + 2 * SideWidth
        );
        Slide(showYPos, showEase);
    }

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
