/*
 * Checks the Ink language by compiling short stories, playing them and comparing all they print
 * with one line of text. In that text "/" ends a line, "#" begins a tag and "[a|b]" lists the
 * choices offered. Plays passes its cases on to PlaysWithChoices without choices, so each story is
 * played both as compiled and after a trip through JSON.
 */
using Xunit;

namespace Zomvara.Ink.Tests;

public class LanguageTests
{
    /// <summary>
    /// The tunnel case visits k three times: {a|b} gives a, b, b and stays on its last part,
    /// {&amp;c|d} starts over with c, d, c, and {!e|f} gives e, f and then nothing. In the first
    /// list d is 8, as it follows c = 7.
    /// </summary>
    [Theory]
    // Text, blanks, glue
    [InlineData("One\n  two   words  \n\nthree", "One/two words/three/")]
    [InlineData("One <>\ntwo\n<>, three", "One two, three/")]
    [InlineData("a \\{b\\} \\# c // not this\nd /* nor\nthis */ e", "a {b} # c/d/e/")]
    [InlineData("{f()} eggs\n== function f\n{false: no}\nfive", "five eggs/")]
    [InlineData("~ f()\nend\n== function f\n~ return 1", "end/")]
    [InlineData("A\n{f()} B\n== function f\n~ temp s = \"x{1}\"", "A/B/")]
    // Values
    [InlineData("{7 / 2} {7 / 2.0} {7 mod 4} {2 * 3 + 1} {1 + 1 == 2} {\"a\" + 1}", "3 3.5 3 7 true a1/")]
    [InlineData("{3 * 5 / 2} {7 - 3 + 2} {not 1 == 0} {\"hello\" ? \"ell\"}", "6 6 true true/")]
    [InlineData("VAR x = 5\nCONST C = 2\n~ x += C\n~ x++\n{x}{x > 7: big}{x == 8:, eight|, other}", "8 big, eight/")]
    [InlineData("~ temp y = 1\n~ f(y)\n{y}\n== function f(ref x)\n~ x = x + 1", "2/")]
    [InlineData("-> k(1, 2)\n== k(a, b)\n-> s(b, a)\n== s(ref a, ref b)\n~ a = 5\n{a}{b}\n-> END", "51/")]
    // Alternatives
    [InlineData("-> k ->\n-> k ->\n-> k ->\n== k\n{a|b} {&c|d} {!e|f} {$g|h}<>,\n->->", "a c e g,/b d f h,/b c h,/")]
    [InlineData("VAR x = 2\n{x:\n- 1: one\n- 2: two\n- else: more\n}\n{\n- x > 5: big\n- else:\n small\n}", "two/small/")]
    [InlineData("VAR s = \"\"\n~ s = \"{a|b} or {true:{f()}}\"\n{s}\n== function f\nnot\n~ return", "a or not/")]
    // Lists
    [InlineData("LIST l = a, (b), c = 7, d\n{l} {LIST_ALL(l)} {LIST_INVERT(l)} {LIST_VALUE(d)} {l(7)}", "b a, b, c, d a, c, d 8 c/")]
    [InlineData("LIST l = a, b, c\n~ l += (a, c)\n{l}{l ? a: has a}\n~ l -= a\n{l}\n~ l--\n{l}{LIST_COUNT(l)}", "a, c has a/c/b1/")]
    [InlineData("LIST l = a, b\nVAR x = a\n~ x = l()\n{l()}{LIST_ALL(l())}: {x}{LIST_INVERT(x)} {LIST_COUNT(x)}", "a, b: a, b 0/")]
    // Tags
    [InlineData("# top\nline # one # two {1 + 1}\nnext", "line/#top#one#two 2next/")]
    public void Plays(string source, string expected) => PlaysWithChoices(source, expected);

    /// <summary>
    /// The numbers are the choices to take, counted from 0 among those offered. In "* a[b]c" the
    /// brackets split the text: "ab" is offered, and "ac" is printed once it is chosen.
    /// </summary>
    [Theory]
    [InlineData("* a[b]c\n  x\n+ d\n- end", "[ab|d]ac/x/end/", 0)]
    [InlineData("* a\n* * b\n* * c\n- - d\n* e\n- f", "[a|e]a/[b|c]c/d/f/", 0, 1)]
    [InlineData("- (top)\n* a\n* {top > 1} b\n+ c\n- {top < 2: -> top}\nend", "[a|c]a/[b|c]b/end/", 0, 0)]
    [InlineData("-> k\n== k\n* a -> k\n* -> out\n== out\ngone\n-> END", "[a]a gone/", 0)]
    // Threads offer choices beside the main text; what was chosen goes on in its own thread, variables included.
    [InlineData(
        "<- t(1)\n<- t(2)\n* mine\n- -> DONE\n== t(x)\nT{x}\n+ pick {x}\n- got {x}\n-> DONE",
        "T1/T2/[pick 1|pick 2|mine]pick 2/got 2/",
        1
    )]
    // A tunnel waits while the player chooses.
    [InlineData("-> t ->\nback\n== t\n* a\n* b\n- ->->", "[a|b]b/back/", 1)]
    [InlineData("-> t ->\nback\n== t\nin\n->-> out\n== out\nout\n-> END", "in/out/")]
    [InlineData(
        "VAR f = -> g\n-> f\n== g\n{TURNS_SINCE(-> g)}\n* a\n- {TURNS_SINCE(-> g)} {g} {READ_COUNT(f)}\n-> END",
        "0/[a]a/1 1 1/",
        0
    )]
    public void PlaysWithChoices(string source, string expected, params int[] choices)
    {
        var story = Stories.Compile(source);
        // Written before the story is played, so it holds the story as compiled.
        var json = story.ToJson();

        Assert.Equal(expected, Stories.Play(story, choices));
        Assert.Equal(expected, Stories.Play(Story.FromJson(json)!, choices));
    }

    [Fact]
    public void A_shuffle_brings_each_part_once_before_any_comes_again()
    {
        // The count of top is 1 on the first pass and ends the loop at 8, which makes eight
        // letters, two full rounds of four.
        var story = Stories.Compile("- (top) {~a|b|c|d}<>\n{top < 8: -> top}");

        var text = Stories.Play(story).Replace(" ", "");

        // The order within a round is random, so the letters are sorted before they are compared.
        Assert.Equal("abcd", string.Concat(text[..4].Order()));
        Assert.Equal("abcd", string.Concat(text[4..8].Order()));
    }
}
