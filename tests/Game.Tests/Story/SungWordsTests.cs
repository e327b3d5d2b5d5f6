/*
 * Measures translated texts with a real text component and fails when one is too wide for its
 * place on the screen. Each test goes through the available languages, gives one shared text the
 * font and the string, and has Width measure it at a given size. Texts that are too wide are
 * gathered in a list, so that one run reports them together instead of stopping at the first. The
 * language is static state, so Dispose puts it back to English.
 */
using Xunit;
using Zomvara.Game.Tests.Rooms;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public sealed class SungWordsTests : IDisposable
{
    /// <summary>From the face to the edge of the picture, and from the face to the burst around the button.</summary>
    private const float BesideFace = 294;
    /// <summary>
    /// The limit for vuzuz alone, 12 units tighter than that of the other singers.
    /// </summary>
    private const float BesideCap = 282;
    private const float BetweenFaceAndBurst = 168;

    private readonly Play play = new(RoomLevel.Text([0]));
    private readonly Text shown = Text.Make(new GameObject("Words").transform, "Text", "", TextAnchor.MiddleCenter, Color.white);
    private readonly List<string> wide = [];

    public void Dispose()
    {
        ZVString.ChangeLanguage(SystemLanguage.English, setLanguageForVoice: false);
        play.Dispose();
    }

    [Fact]
    public void What_is_sung_in_the_race_fits_beside_the_singers_in_all_languages()
    {
        foreach (var language in ZVString.AvailableLanguages)
        {
            ZVString.ChangeLanguage(language, setLanguageForVoice: false);
            shown.font = ZVString.currentFontPack.font;
            foreach (var voices in (string[])["Diduza", "ZomvaDog"])
            foreach (var singer in (string[])["vuzuz", "mrRizodovoz", "mrsRizodovoz", "politician"])
            foreach (var line in ZVString.Get($"level.{voices}.{singer}").Split('\n'))
            {
                // Measured is what SplitLyricsLines makes of the line, joined again, not the raw
                // text of the translation.
                shown.text = string.Concat(LyricsGame.SplitLyricsLines(line, useLinebreak: false)).Trim();
                // A line has to fit twice: at size 16 beside the face, and at the small size
                // within the 168 units before the burst.
                if (Width(16) > (singer == "vuzuz" ? BesideCap : BesideFace) || Width(StripWords.smallSize) > BetweenFaceAndBurst)
                    wide.Add($"{language}, {singer}: {shown.text} is {Width(16):0} or {Width(StripWords.smallSize):0} units wide");
            }
        }
        Assert.True(wide.Count == 0, string.Join('\n', wide));
    }

    /// <summary>A second line would lie on the row.</summary>
    [Fact]
    public void The_warning_of_a_last_mistake_fits_on_one_line_in_all_languages()
    {
        foreach (var language in ZVString.AvailableLanguages)
        {
            ZVString.ChangeLanguage(language, setLanguageForVoice: false);
            shown.font = ZVString.currentFontPack.flashFont.font;
            shown.text = ZVString.Get("status.lowHealth");
            if (Width(32) > scrVfxControl.ZVWidth)
                wide.Add($"{language}: {shown.text} is {Width(32):0} units wide");
        }
        Assert.True(wide.Count == 0, string.Join('\n', wide));
    }

    /// <summary>
    /// Works on the shared text, so font and string must be set before the call, and the size stays
    /// changed after it.
    /// </summary>
    private float Width(int size)
    {
        shown.fontSize = size;
        return shown.preferredWidth;
    }
}
