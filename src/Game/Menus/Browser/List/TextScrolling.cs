namespace Zomvara;

/// <summary>Lets texts that are wider than their place run through it again and again.</summary>
public static class TextScrolling
{
    private const string ArtistSongHorizontalSeparator = "          ";
    private const float SecondsALetter = 0.1f;
    private const float SecondsToRead = 1;

    /// <summary>Starts to scroll a text if it is wider than its place.</summary>
    /// <param name="textData">What the text shows without the repetition.</param>
    public static void CheckTextScrolling(RectTransform textRect, Text text, string textData, float maxWidth)
    {
        if (text.preferredWidth <= maxWidth)
            return;
        textData = textData.RemoveNewLines().RemoveSizeTags();
        text.text = textData + ArtistSongHorizontalSeparator;
        var width = text.preferredWidth;
        // The text is there twice, so that the repetition can't be seen.
        text.text += textData;
        // A canvas skips texts whose rectangles are far outside, so the rectangle has to reach as far as the words.
        textRect.SetSize(width: text.preferredWidth);
        textRect.TweenAnchoredX(
            textRect.anchoredX - width,
            text.text.Length * SecondsALetter,
            new()
            {
                ease = Ease.Linear,
                delay = SecondsToRead,
                loops = -1,
                unscaled = true,
            }
        );
    }

    public static void CheckStopTextScrolling(RectTransform textRect, Text text, float maxWidth, float duration, float defaultPos)
    {
        if (text.preferredWidth <= maxWidth)
            return;
        Tweens.Kill(textRect);
        textRect.TweenAnchoredX(defaultPos, duration, new() { ease = Ease.InExpo, unscaled = true });
    }
}
