/*
 * Compares the local time with the second last drawn in each frame, and rewrites the text only
 * when that second has changed.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>A clock with twelve hours, whose colon blinks.</summary>
public sealed class TimeDisplay : ZVBase
{
    private const string HiddenColon = "<color=#00000000>:</color>";

    public Text text = null!;
    /// <summary>
    /// No second equals -1, so the first frame draws.
    /// </summary>
    private int prevSecond = -1;

    protected override void OnCreate()
    {
        base.OnCreate();
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: false, cjkScale: 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var now = DateTime.Now;
        if (now.Second == prevSecond)
            return;
        prevSecond = now.Second;
        text.text = TextAt(now);
    }

    internal static string TextAt(DateTime time)
    {
        var key = "computer.time" + (time.Hour < 12 ? "AM" : "PM");
        var words = ZVString.Get(key).Replace("[time]", time.ToString("hh:mm", CultureInfo.InvariantCulture));
        // Even seconds make each colon transparent instead of removing it, so the digits keep
        // their places: 09:05:04 hides it, 09:05:05 shows it.
        return time.Second % 2 == 0 ? words.Replace(":", HiddenColon) : words;
    }
}
