/*
 * Tests effects that change the letters of a text after its layout (outline, spacing, waves and
 * shakes), then the search for links under a point and the waits between letters of a dialogue.
 * The tests of effects read Text.Shape, the list of vertices, and compare it before and after a
 * component is added or frames have passed. Make builds the plain texts on the shared canvas.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests;

public class TextEffectTests : IDisposable
{
    private readonly Headless game = Headless.Empty();
    private readonly Canvas canvas = Canvas.Make("Canvas");

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The fixed size gives alignment and wrapping a known room. A small width forces a second
    /// line.
    /// </summary>
    private Text Make(string text, TextAnchor anchor = TextAnchor.UpperLeft, float width = 300)
    {
        var made = Text.Make(canvas.transform, "Text", text, anchor);
        made.rectTransform.SetSize(width, 100);
        return made;
    }

    /// <summary>
    /// Each character of the string has six vertices, spaces and tags included, so letter 6 begins
    /// at vertex 36.
    /// </summary>
    private static float LetterX(Text text, int index) => text.Shape[index * 6].position.X;

    [Fact]
    public void An_outline_puts_eight_copies_beneath_that_fade_with_the_text()
    {
        var text = Make("ten glyphs");
        var plain = text.Shape.ToArray();
        var outline = text.gameObject.AddComponent<EightSidedOutline>();
        outline.effectDistance = 1000;
        // Larger distances are cut to 600.
        Assert.Equal(600, outline.effectDistance);
        outline.effectDistance = 2;
        // Ten characters with six vertices make 60, and eight copies with the text itself make 9 *
        // 60 = 540. The text comes last, so it is drawn over its copies.
        Assert.Equal(540, text.Shape.Count);
        Assert.Equal(plain, text.Shape[^60..]);
        // The eighth copy begins at vertex 420 and lies 2 units to the left and 2 down.
        Assert.Equal(plain[0].position + new Vector3(-2, -2, 0), text.Shape[7 * 60].position);
        // The highest byte is the opacity, so this is black at about one half.
        Assert.Equal(0x80000000u, text.Shape[0].color);
        text.color = Color.white.WithAlpha(0);
        Assert.Equal(0u, text.Shape[0].color >> 24);
    }

    /// <summary>
    /// Spacing 10 at size 20 adds 2 units between neighbours. Five letters grow by 4 * 2 = 8 in
    /// all, which goes to the right, to the left or half to each side: centred, the first letter
    /// moves by -4.
    /// </summary>
    [Theory]
    [InlineData(TextAnchor.UpperCenter, "-4 -2 0 2 4")]
    [InlineData(TextAnchor.UpperLeft, "0 2 4 6 8")]
    [InlineData(TextAnchor.UpperRight, "-8 -6 -4 -2 0")]
    public void Letters_spread_around_their_alignment(TextAnchor anchor, string moves)
    {
        var text = Make("hello", anchor);
        text.fontSize = 20;
        var before = Enumerable.Range(0, 5).Select(i => LetterX(text, i)).ToArray();
        text.gameObject.AddComponent<LetterSpacing>(s => s.spacing = 10);
        Assert.Equal(moves, string.Join(" ", before.Select((x, i) => LetterX(text, i) - x)));
    }

    [Fact]
    public void Wrapped_lines_and_tags_spread_line_by_line()
    {
        // A width of 14 at size 10 has room for two letters, so the text breaks before "cd". These
        // are characters 6 and 7, as the tag before them counts.
        var text = Make("ab <b>cd</b>", TextAnchor.UpperLeft, 14);
        text.fontSize = 10;
        Assert.Equal(2, text.lineCount);
        var before = new[] { 0, 1, 6, 7 }.Select(i => LetterX(text, i)).ToArray();
        text.gameObject.AddComponent<LetterSpacing>(s =>
        {
            s.spacing = 10;
            s.useRichText = true;
        });
        // At size 10 the step is 1 unit. The second line starts again at 0, so neither the first
        // line nor the tags push it along.
        Assert.Equal(new float[] { 0, 1, 0, 1 }, new[] { 0, 1, 6, 7 }.Select((c, i) => LetterX(text, c) - before[i]));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Single_letters_move(bool rich)
    {
        var text = rich ? RichText.Make(canvas.transform, "Rich", "a<b>bc</b>") : Make("a<b>bc</b>");
        game.Frame();
        // In rich texts, letters are counted without tags.
        var (number, letter) = rich ? (1, 4) : (4, 4);
        // In both kinds of text, b is character 4 of Shape. Only the number given to AddCharIndex
        // differs.
        var place = text.Shape[letter * 6].position;
        var still = text.Shape[0].position;
        var mover = GameObject.Assemble(() =>
        {
            var c = text.gameObject.AddComponent<LetterMovementController>();
            c.letterShakeInterval = .1f;
            if (rich)
                text.gameObject.AddComponent<LetterMovementTMP>(m => m.movementController = c);
            else
                text.gameObject.AddComponent<LetterMovement>(m => m.movementController = c);
            return c;
        });
        mover.AddCharIndex(number, LetterMovementType.Wave, [1, 1]);
        mover.AddCharIndex(number, LetterMovementType.Shake, [1]);
        game.Frames(3);
        var moved = text.Shape[letter * 6].position - place;
        // Wave and shake together move the letter up or down but not sideways, and the letter a
        // before it stays in place.
        Assert.Equal((0f, true), (moved.X, moved.Y != 0));
        Assert.Equal(still, text.Shape[0].position);

        // Stopped time freezes the offset instead of removing it. Only ClearAllChars puts the
        // letter back, and does so without a frame.
        Time.timeScale = 0;
        game.Frames(3);
        Assert.Equal(moved, text.Shape[letter * 6].position - place);
        mover.ClearAllChars();
        Assert.Equal(place, text.Shape[letter * 6].position);
    }

    [Fact]
    public void A_shake_holds_between_its_steps()
    {
        var mover = Make("a").gameObject.AddComponent<LetterMovementController>(c => c.letterShakeInterval = .1f);
        mover.AddCharIndex(0, LetterMovementType.Shake, [1]);
        // The first offset is there as soon as the shake is added, before any frame.
        Assert.NotEqual(Vector3.Zero, mover.charOffsets[0]);
        var seen = new HashSet<Vector3>();
        for (var i = 0; i < 100; i++)
        {
            game.Frame(.01);
            seen.Add(mover.charOffsets[0]);
        }
        // 100 frames of .01 seconds make one second, and a new offset every .1 seconds makes about
        // ten. One more or less allows for rounding.
        Assert.InRange(seen.Count, 9, 11);
    }

    /// <summary>
    /// Characters are counted with the tags: "Link" is 22 to 25, so 24 lies in it and 30 after the
    /// closing tag. In the third text 44 is the place right after "three" and still finds y. An
    /// address without quotes and a place beyond the end give null.
    /// </summary>
    [Theory]
    [InlineData("<a href=\"https://a.b\">Link</a> end", 24, "https://a.b")]
    [InlineData("<a href=\"https://a.b\">Link</a> end", 30, null)]
    [InlineData("no <a href=\"x\">one</a> two <a href=\"y\">three</a>", 44, "y")]
    [InlineData("no <a href=x>one</a>", 14, null)]
    [InlineData("plain", 2, null)]
    [InlineData("plain", 9, null)]
    public void A_character_knows_its_link(string text, int character, string? address) =>
        Assert.Equal(address, TextHyperlinks.FindAddress(text, character));

    [Fact]
    public void A_point_finds_its_character_or_the_nearer_line()
    {
        var text = Make("ab\ncd");
        var first = text.layout.lines[0];
        var second = text.layout.lines[1];
        // Takes x from the left edge of the text, while y is passed on unchanged.
        int At(float x, float y) => TextHyperlinks.GetCharacterIndexFromPosition(text, new Vector2(x + text.rectTransform.rect.xMin, y));
        Assert.Equal(0, At(2, first.topY - 3));
        Assert.Equal(1, At(8, first.topY - 3));
        Assert.Equal(4, At(8, second.topY - 3));
        // Right of a line the answer is its line break, character 2. Far below the last line it is
        // 5, the length of the text.
        Assert.Equal(2, At(200, first.topY - 3));
        Assert.Equal(5, At(2, second.topY - 50));

        // Only texts with links catch the pointer.
        var middle = text.rectTransform.LocalToScreen(text.rectTransform.rect.center);
        Assert.Empty(EventSystem.HitTest(middle));
        text.gameObject.AddComponent<TextHyperlinks>();
        Assert.Single(EventSystem.HitTest(middle));
    }

    [Fact]
    public void Dialogue_waits_follow_the_speed_and_the_pause()
    {
        // At double speed a wait of .1 seconds lasts .05, which is five frames of .01. A sixth
        // allows for rounding.
        ZVTime.speed = 2;
        var wait = new WaitForSecondsForDialogueCharacters(.1f);
        var frames = 0;
        // The first check never ends the loop and only counts, so it is taken off again in the
        // range below.
        Assert.True(game.Until(() => frames++ > 0 && !wait.keepWaiting, maxSeconds: 1, step: .01));
        Assert.InRange(frames - 1, 5, 6);
        ZVTime.speed = 1;
        // A wait of zero is over at once, without a frame.
        Assert.False(new WaitForSecondsForDialogueCharacters(0).keepWaiting);
    }
}
