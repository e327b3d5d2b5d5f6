using Zomvara.Engine;

namespace Zomvara;

/// <summary>The sign that slides in with a short text, and out when its time is over.</summary>
public sealed class LEDSign : ZVBase
{
    public const float StatusTextTime = 4;


    /// <summary>Every judged press shows how far off it was.</summary>
    public static bool showMarginError;

    public string text = "";
    public Color textColor = Color.white;
    public Ease showEase = Ease.OutBack, hideEase = Ease.InBack;
    public float animDuration = 0.25f;
    public float hiddenYPos, showYPos;
    public bool hideTextAfterSomeTime;
    public bool useUnscaledDeltaTime;
    public float remainingStatusTextTime;
    private Tween? slide;

    public static string status { set => scnGame.instance?.statusText.SetStatusText(value, null, StatusTextTime, false); }

    public static Color statusColor
    {
        set
        {
            if (scnGame.instance is { } game) game.statusText.textColor = value;
        }
    }

    public static void ResetStatics() => showMarginError = false;

    /// <summary>Shows a text for a time; an empty one hides the sign.</summary>
    public void SetStatusText(string? text, Color? color = null, float duration = StatusTextTime, bool narrate = false, bool useUnscaledTime = false)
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
        if (color is { } c) textColor = c;
        if (narrate) Narrate(text);
    }

    /// <summary>Shows a text of the chosen language until it is hidden.</summary>
    public void Show(string textToken, bool narrate)
    {
        var text = ZVString.Get(textToken);
        SetText(text);
        if (narrate) Narrate(text);
    }

    public void Hide() => Slide(hiddenYPos, hideEase);

    public void SetText(string value)
    {
        text = value;
        Slide(showYPos, showEase);
    }

    public void Narrate(string str) => Narration.Say(ZVUtils.RemoveRichTextColorTags(str), NarrationCategory.Notification);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!hideTextAfterSomeTime || remainingStatusTextTime <= 0) return;
        remainingStatusTextTime -= useUnscaledDeltaTime ? Time.unscaledDeltaTime : Time.deltaTime;
        if (remainingStatusTextTime <= 0) Hide();
    }

    private void Slide(float to, Ease ease)
    {
        slide?.Kill();
        slide = transform.TweenLocalY(to, animDuration, new() { ease = ease, unscaled = true });
    }
}
