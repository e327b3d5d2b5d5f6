/*
 * Checks what the Ink compiler reports for faulty sources, how it limits long and deeply nested
 * ones, and how it joins included files. Compile returns null on failure and hands each message to
 * a callback, which the tests collect. Included files come from Read, so no disk is needed.
 */
using Xunit;

namespace Zomvara.Ink.Tests;

public class CompilerTests
{
    [Theory]
    [InlineData("a\n-> nowhere", "file:2: there is no 'nowhere' to go to")]
    [InlineData("a\n\n{x}", "file:3: there is no variable, knot or list item 'x'")]
    [InlineData("~ x = 1", "file:1: there is no variable 'x' to set")]
    [InlineData("VAR x = 1\nVAR x = 2", "file:2: 'x' is declared already, in line 1")]
    [InlineData("== k\na\n-> END\n== k\nb\n-> END", "file:4: there is a 'k' already, in line 1")]
    [InlineData("-> k(1)\n== k\na\n-> END", "file:1: 'k' takes 0 values, but gets 1")]
    [InlineData("{true: a|b|c}", "file:1: a condition in a line has at most two alternatives, with one '|' between them")]
    [InlineData("a {1 + } b", "file:1: expected a value, a condition or alternatives in braces, but saw '1 + } b'")]
    [InlineData("{true:\n a\n== k\nb\n-> END", "file:1: expected a closing brace '}', but saw '== k'")]
    [InlineData("INCLUDE other", "file:1: there is no 'other' to include")]
    [InlineData("INCLUDE again", "again:1: 'again' includes itself")]
    [InlineData("INCLUDE broken", "broken:2: there is no 'x' to go to")]
    public void An_error_names_its_file_and_line(string source, string expected)
    {
        // The whole list is compared, so one mistake may not bring further messages with it.
        var messages = new List<string>();

        Assert.Null(Compiler.Compile(source, message => messages.Add(message.ToString()), "file", Read));
        Assert.Equal([expected], messages);
    }

    /// <summary>
    /// Additions inside the text and around it count together: 900 + 90 = 990 passes, 900 + 200 =
    /// 1100 does not. Half of the outer ones come after the text, so the count has to go on past
    /// it.
    /// </summary>
    [Theory]
    [InlineData(900, 90, true)]
    [InlineData(900, 200, false)]
    [InlineData(0, 1100, false)]
    public void What_is_calculated_inside_a_text_counts_as_part_of_the_calculation(int outside, int inside, bool isAllowed)
    {
        var text = "\"" + string.Concat(Enumerable.Repeat("{1+1}", inside)) + "\"";
        var sum = string.Concat(Enumerable.Repeat("1+", outside / 2));
        Assert.Equal(isAllowed, Compiler.Compile($"VAR x = 0\n~ x = {sum}{text}+{sum}1", static _ => { }) is not null);
    }

    [Fact]
    public void All_errors_are_told_at_once()
    {
        var lines = new List<int>();

        Compiler.Compile("-> a\n{b\nfine\n~ c = 1\n~ temp = 2\n* [x\n-> d", message => lines.Add(message.Line));

        Assert.Equal([1, 2, 4, 5, 6, 7], lines.Order().Distinct());
    }

    [Fact]
    public void Included_knots_and_lines_join_the_story()
    {
        var story = Compiler.Compile("INCLUDE hall\nmain\n-> hall", message => Assert.Fail(message.ToString()), "file", Read)!;

        Assert.Equal("from the hall/main/in the hall/", Stories.Play(story));
    }

    /// <summary>
    /// Unlimited recursion would overflow the stack, which ends a .NET process and can't be caught,
    /// so the compiler has to stop by itself with a message.
    /// </summary>
    [Fact]
    public void Deep_nesting_is_an_error_and_no_crash()
    {
        foreach (var piece in (string[])["{true:", "{\"", "{(", "{-", "* ", "{f(", "{a|", "{\n- true:", "x + ", "{!"])
        {
            var message = "";
            Compiler.Compile("~ temp x = 1\n{" + string.Concat(Enumerable.Repeat(piece, 20_000)), m => message = m.ToString());
            Assert.NotEmpty(message);
        }
    }

    /// <summary>
    /// A null tells the compiler that there is no such file.
    /// </summary>
    private static string? Read(string name) =>
        name switch
        {
            "hall" => "from the hall\n== hall\nin the hall\n-> END",
            "again" => "INCLUDE again",
            "broken" => "a\n-> x",
            _ => null,
        };
}
