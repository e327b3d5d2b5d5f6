/*
 * Tests LyricsGame, which shows the words of a song piece by piece and hands whole lines to the
 * narrator. Make builds a display, LoadLinesAndTimes gives it words and optional times, and after
 * that either the song's time or AdvanceText moves it on. The tests with a Play have narration
 * switched on and read what was said from the shared list Speech.Spoken, so they remember its
 * length beforehand and look only at what came later.
 */
using Xunit;
using Zomvara.Game.Tests.Rooms;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Vfx;

public sealed class LyricsTests
{
    /// <summary>
    /// A slash starts a new piece within a line: "ab/cd" shows "ab" and then "abcd", and "ef" is
    /// piece 2, hence "0 2". In multiline mode earlier lines stay on show. [linebreak] breaks the
    /// line without costing a step, so "z" is already piece 1.
    /// </summary>
    [Theory]
    [InlineData(false, "ab/cd\nef", "ab|abcd|ef", "abcd|ef", "0 2")]
    [InlineData(true, "x/y\nz", "x|xy\n|xy\nz", "xy\n", "0 2")]
    [InlineData(true, "x[linebreak]y\nz", "x\ny\n|x\ny\nz", "x\ny\n", "0 1")]
    public void Lines_grow_piece_by_piece_and_are_spoken_whole(
        bool multiline,
        string lines,
        string pieces,
        string spoken,
        string spokenFrom
    )
    {
        using var game = Headless.Empty();
        var lyrics = Make();
        // Blank lines and Windows line endings among the times are skipped, which leaves 0.5 and
        // 1.
        lyrics.LoadLinesAndTimes(lines, "0.5\r\n\r\n1\n", multiline);
        var shown = new List<string>();
        for (var i = 0; i < pieces.Split('|').Length; i++)
        {
            lyrics.AdvanceText();
            shown.Add(lyrics.textDisplay.text);
        }
        Assert.Equal(pieces.Split('|'), shown);
        Assert.Equal(spoken.Split('|'), lyrics.narrationText);
        Assert.Equal(spokenFrom, string.Join(' ', lyrics.narrationTimeIndex));
        Assert.Equal([0.5, 1], lyrics.timeSnapshots);
    }

    [Fact]
    public void Words_come_with_the_song_and_singers_who_say_the_same_are_heard_once()
    {
        using var play = new Play(RoomLevel.Text([0]), settings: "narration=1").Begin();
        var (first, second) = (Make(), Make());
        foreach (var lyrics in (LyricsGame[])[first, second])
        {
            lyrics.LoadLinesAndTimes("la/ la\nlo", "1\n1.5\n2", multilineMode: false);
            lyrics.autoNarration = true;
            lyrics.dontDestroyOnComplete = true;
            lyrics.fadeTime = 0.2f;
            lyrics.syncedLyrics = [first, second];
            // The difference between the level's time and the time in the song file. With it the
            // times 1, 1.5 and 2 can be compared directly with those given to RunTo.
            lyrics.offset = (float)play.Now - play.Clock.songFileTimeVisual;
        }
        var said = Speech.Spoken.Count;
        play.RunTo(1.1);
        Assert.Equal("la", first.textDisplay.text);
        play.RunTo(1.9);
        // The finished line has faded within its 0.2 s, before "lo" arrives at 2 and brings the
        // alpha back to 1.
        Assert.Equal(("la la", 0f), (second.textDisplay.text, second.canvasGroup.alpha));
        play.RunTo(2.1);
        Assert.Equal(("lo", 1f), (second.textDisplay.text, second.canvasGroup.alpha));
        // Both singers show the same lines, but as they are synced each line is heard once, and
        // whole, although "la la" appears in two pieces. The filter leaves out other things the
        // narrator says.
        Assert.Equal(["la la. ", "lo. "], Speech.Spoken.Skip(said).Where(static s => s.StartsWith('l')));
    }

    [Fact]
    public void Of_several_who_sing_at_once_only_the_leading_voice_is_read()
    {
        using var play = new Play(RoomLevel.Text([0]), settings: "narration=1").Begin();
        var (lead, other) = (Make(), Make());
        other.leadingVoice = lead;
        (LyricsGame Who, string Line)[] sung = [(other, "o alone"), (lead, "la"), (other, "o too"), (lead, "la la")];
        foreach (var who in (LyricsGame[])[lead, other])
        {
            who.manualAdvance = who.autoNarration = who.dontDestroyOnComplete = true;
            // Each singer gets only its own lines. The times may be null because the lines are
            // advanced by hand.
            who.LoadLinesAndTimes(string.Join('\n', sung.Where(s => s.Who == who).Select(static s => s.Line)), null, multilineMode: false);
        }
        var said = Speech.Spoken.Count;
        foreach (var (who, _) in sung)
        {
            who.AdvanceText();
            play.Frame();
        }
        // "o alone" is read because the leading voice hasn't begun. "o too" comes while the
        // leader's "la" is current, so it is left out.
        Assert.Equal(["o alone. ", "la. ", "la la. "], Speech.Spoken.Skip(said));
    }

    [Fact]
    public void The_outline_of_a_pale_text_doesnt_shine_through_it()
    {
        using var game = Headless.Empty();
        var lyrics = Make();
        lyrics.manualAdvance = true;
        lyrics.fadeTime = 1;
        lyrics.baseColor = Color.white.WithAlpha(0.5f);
        lyrics.LoadLinesAndTimes("la", null, multilineMode: false);
        lyrics.AdvanceText();
        // The outline gets 0.25 where the text has 0.5, so it is fainter than the letters it lies
        // behind.
        Assert.Equal((0.5f, 0.25f), (lyrics.textDisplay.color.a, lyrics.outline.effectColor.a));
    }

    [Fact]
    public void A_text_that_has_faded_out_can_fade_in_again_and_stay()
    {
        using var game = Headless.Empty();
        var lyrics = Make();
        // The only line is also the last one, so the object has to be kept beyond its end to be
        // faded in again.
        lyrics.manualAdvance = lyrics.dontDestroyOnComplete = true;
        lyrics.fadeTime = 0.1f;
        lyrics.LoadLinesAndTimes("la", null, multilineMode: false);
        lyrics.AdvanceText();
        game.Frames(12);
        Assert.Equal(0, lyrics.canvasGroup.alpha);
        lyrics.Fade(1, 0.1f);
        game.Frames(12);
        // The group and the text each have an alpha, and either one left at 0 would keep the words
        // invisible.
        Assert.Equal((1f, 1f), (lyrics.canvasGroup.alpha, lyrics.textDisplay.color.a));
    }

    /// <summary>
    /// The component sits on the canvas, while the words and their outline are on the object below
    /// it.
    /// </summary>
    private static LyricsGame Make()
    {
        var words = Text.Make(Canvas.Make("Lyrics").transform, "Text", "", TextAnchor.MiddleCenter, Color.white);
        return words.canvas!.gameObject.AddComponent<LyricsGame>(l =>
        {
            l.textDisplay = words;
            l.outline = words.gameObject.AddComponent<FourSidedOutline>();
        });
    }
}
