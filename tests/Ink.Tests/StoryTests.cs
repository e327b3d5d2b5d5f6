/*
 * Checks how a compiled story behaves when a game drives it: when bound functions run, what
 * survives a move, how values cross over, and which messages end the story. Stories.Compile turns
 * the ink source into a Story and fails the test if none results. Stories.Play then runs it into
 * one string, with "/" for a line's end, "#" before a tag, choices in brackets and messages in
 * angle brackets. Tests that must look between two lines call Continue themselves.
 */
using Xunit;

namespace Zomvara.Ink.Tests;

public class StoryTests
{
    [Fact]
    public void A_function_of_the_game_runs_when_its_line_is_wanted()
    {
        var calls = 0;
        var story = Stories.Compile("EXTERNAL f()\nA\n~ f()\nB");
        story.BindExternalFunction(
            "f",
            () =>
            {
                calls++;
            }
        );

        // The tuple is evaluated from left to right, so calls is read after Continue has returned.
        // It is still 0 after "A", since f has to wait until "B" is asked for.
        Assert.Equal(("A\n", 0), (story.Continue(), calls));
        Assert.Equal(("B\n", 1), (story.Continue(), calls));
        Assert.False(story.CanContinue);
    }

    [Fact]
    public void One_that_is_safe_to_look_ahead_runs_before_and_again()
    {
        var calls = 0;
        var story = Stories.Compile("EXTERNAL f()\nA\n~ f()\nB");
        // Bound this way, f runs once while the story looks past "A" and again when "B" is
        // fetched, so two lines make two calls.
        story.BindGeneralFunction("f", _ => calls++);

        Assert.Equal(("A\n", 1), (story.Continue(), calls));
        Assert.Equal(("B\n", 2), (story.Continue(), calls));
    }

    [Fact]
    public void Looking_ahead_leaves_no_trace()
    {
        var story = Stories.Compile("VAR x = 1\nA\n~ x = 2\n-> k\n== k\nB {k} {x}\n-> END");

        story.Continue();

        // The look past "A" already reached x = 2 and entered k, yet x reads 1 here and k counts
        // one visit below, not two.
        Assert.Equal(1, story.Variables["x"]);
        Assert.Equal("B 1 2\n", story.Continue());
    }

    [Fact]
    public void Arguments_take_the_types_of_the_function()
    {
        object[] got = [];
        var story = Stories.Compile("EXTERNAL f(a, b, c, d)\n{f(\"2.5\", 2.5, 3, 1)} {f(1, \"7\", true, 0)}");
        // The lambda returns the array's length, hence "4 4". The array keeps only the second
        // call: 1 becomes 1f, "7" becomes 7, true becomes "true" and 0 becomes false.
        story.BindExternalFunction("f", (float a, int b, string c, bool d) => (got = [a, b, c, d]).Length);

        Assert.Equal("4 4\n", story.Continue());
        Assert.Equal([1f, 7, "true", false], got);
    }

    [Fact]
    public void A_failing_or_missing_function_ends_the_story_with_a_message()
    {
        const string Source = "EXTERNAL f(a)\nA\n{f(1)}\nB";
        var story = Stories.Compile(Source);
        story.BindExternalFunction<int>("f", _ => throw new InvalidOperationException("broken"));

        Assert.Equal("A/<RUNTIME ERROR: the function 'f' failed: broken>", Stories.Play(story));
        Assert.Equal(
            "A/<RUNTIME ERROR: the function 'f' is EXTERNAL, but the game does not have it>",
            Stories.Play(Stories.Compile(Source))
        );
        // With nothing bound, the ink function of the same name steps in for the external one.
        Assert.Equal("A/1 of ours/B/", Stories.Play(Stories.Compile(Source + "\n== function f(a)\n~ return a + \" of ours\"")));
    }

    [Fact]
    public void Moving_to_a_knot_keeps_counts_and_used_choices()
    {
        var story = Stories.Compile("top\n== k\n{k} {a|b}\n* one\n* two\n- -> END\n== m\n= s\nS\n-> END");

        Assert.True(story.MoveTo("k"));
        Assert.Equal("1 a/[one|two]one/", Stories.Play(story, 0));
        Assert.True(story.MoveTo("k"));
        // The second visit counts 2, moves the alternative on to "b" and no longer offers "one",
        // which was chosen before.
        Assert.Equal("2 b/[two]", Stories.Play(story));
        // A failed move returns false and leaves the story where it was, with its choices still
        // open.
        Assert.False(story.MoveTo("k_2p"));
        Assert.Equal(["two"], story.CurrentChoices.Select(choice => choice.Text));
        Assert.True(story.MoveTo("m.s"));
        Assert.Equal("S/", Stories.Play(story));
    }

    [Fact]
    public void A_function_of_the_game_can_move_the_story_and_let_it_go_on()
    {
        var story = Stories.Compile(
            "EXTERNAL go(deeper)\nA\n{go(false)} lost\nlost\n== k\nK1\nK2\n{go(true)}\n-> END\n== m\nM1\nM2\n-> END"
        );
        var inner = "";
        story.BindExternalFunction(
            "go",
            (bool deeper) =>
            {
                story.MoveTo(deeper ? "m" : "k");
                // This nested Continue takes "M1" while the outer one is still running, so Play
                // only gets "M2". The rest of the line that called go is dropped.
                if (deeper)
                    inner = story.Continue();
            }
        );

        Assert.Equal("A/K1/K2/M2/", Stories.Play(story));
        Assert.Equal("M1\n", inner);
    }

    [Fact]
    public void The_game_reads_and_writes_declared_variables()
    {
        var story = Stories.Compile("VAR type = \"Active\"\nVAR stays = false\nVAR count = 1\n{type} {stays} {count}\n== k\n-> END");

        Assert.Equal("Active", story.Variables["type"]);
        Assert.True(story.Variables.Declares("stays"));
        Assert.True(story.Variables.TrySet("stays", true));
        Assert.True(story.Variables.TrySet("count", 2.5f));
        Assert.False(story.Variables.TrySet("k", 1));
        Assert.Null(story.Variables["other"]);
        Assert.Equal("Active true 2.5/", Stories.Play(story));
    }

    /// <summary>
    /// Each source ends by a limit or an error instead of hanging. The doubled text starts with 2
    /// characters and passes 1000000 at the 19th doubling, with 1048576.
    /// </summary>
    [Theory]
    [InlineData("A\n-> k\n== k\n-> k", "A/<RUNTIME ERROR: the story runs in circles without another line>")]
    [InlineData("A\n{f()}\n== function f\n~ return f()", "A/<RUNTIME ERROR: more than 1000 tunnels or functions call each other>")]
    [InlineData("VAR s = \"aa\"\n-> k\n== k\n~ s = s + s\n-> k", "<RUNTIME ERROR: a text has more than 1000000 characters>")]
    [InlineData("{1 / (1 - 1)}", "<RUNTIME ERROR: a number is divided by 0>")]
    [InlineData("-> k\n== k\n* {false} a", "<RUNTIME ERROR: ran out of content. Do you need a '-> DONE' or '-> END'?>")]
    public void What_cannot_go_on_ends_with_a_message(string source, string expected)
    {
        var story = Stories.Compile(source);

        Assert.Contains(expected, Stories.Play(story));
        Assert.False(story.CanContinue);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"inkVersion\":21,\"root\":[\n[\"^a\"")]
    [InlineData("{\"inkVersion\":18,\"root\":[null]}")]
    [InlineData("{\"inkVersion\":21,\"root\":[{\"no\":1},null]}")]
    [InlineData("{\"inkVersion\":21,\"root\":\"a\"}")]
    public void What_is_no_compiled_story_says_so(string json)
    {
        var message = "";

        // FromJson returns null and reports through the callback. The message starts empty, so
        // NotEmpty proves that the callback ran.
        Assert.Null(Story.FromJson(json, m => message = m.Text));
        Assert.NotEmpty(message);
    }

    [Fact]
    public void A_compiled_story_of_the_oldest_version_plays()
    {
        // The text starts with a byte order mark, which the reader has to accept.
        var story = Story.FromJson(
            "\uFEFF{\"inkVersion\":19,\"root\":[[\"^Hi\",{\"#\":\"tag\"},\"\\n\",null],\"done\",null],\"listDefs\":{}}"
        )!;

        Assert.Equal("Hi/#tag", Stories.Play(story));
    }
}
