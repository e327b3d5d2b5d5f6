namespace Zomvara;

/// <summary>The sign that slides in with a short text, and out when its time is over. A heartbeat runs through it, left and right of the text.</summary>
public sealed class LEDSign : ZVBase
{
    public const float StatusTextTime = 4;

    /// <summary>Just above the lower edge.</summary>
    public const float UsualY = 1;

    private const float SideWidth = 45;

    private const float Height = 21;

    /// <summary>One step of the pattern behind the text, and the least room that the text has beside it.</summary>
    private const float PatternWidth = 3;

    /// <summary>More does not fit on the picture in wide letters.</summary>
    private const float WidestBold = 250;

    /// <summary>Every judged press shows how far off it was.</summary>
    public static bool showMarginError;

    public Text message = null!;

    /// <summary>The part behind the text; its width follows the text.</summary>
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

    /// <summary>The sign on a canvas, out of sight.</summary>
    public static LEDSign Make(Canvas canvas) =>
        GameObject.Assemble(() =>
        {
            var sign = RectTransform.Make("StatusSign", canvas.transform);
            // It reaches a step under both ends: at odd sizes of the picture a gap would show.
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

    /// <summary>Shows a text for a time; an empty one hides the sign.</summary>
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

    /// <summary>Shows a text of the chosen language until it is hidden.</summary>
    public void Show(string textToken, bool narrate)
    {
        var text = ZVString.Get(textToken);
        SetText(text);
        if (narrate)
            Narrate(text);
    }

    public void Hide() => Slide(hiddenYPos, hideEase);

    public void SetText(string value)
    {
        message.font = Fonts.Bold;
        message.text = value;
        if (message.preferredWidth > WidestBold)
            message.font = Fonts.Plain;
        var wanted = game.currentLevel?.statusSignWidth ?? -1;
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
