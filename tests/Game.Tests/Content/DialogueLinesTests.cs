/*
 * Checks how a table of translated lines is read and put into a story. A fresh temporary folder
 * for each test holds German.txt, which Read writes and DialogueLines then loads through a Source.
 * Expected stories are built by plain text replacement, so a change to staging, comments or
 * untranslated lines shows up as a difference.
 */
using Xunit;
using Zomvara.Content;

namespace Zomvara.Game.Tests.Content;

public sealed class DialogueLinesTests : IDisposable
{
    /// <summary>
    /// Mixes spoken lines with things that must not count as speech: a comment with " = " in it, a
    /// quoted variable, waits, jumps and a bare command. Speech also hides in list items, in
    /// branches and in the brackets of a choice.
    /// </summary>
    private const string Story = """
        // Not said = nor this
        VAR name = "you"
        === start ===
        ~ wait(2)
        Zir_happy: Press {name} twice.
        [2P] Zir: <shake>Six</shake> beats.
          - Farmer: After lunch.
          - -> END
        {cycle:
        - Her chair.
        - else:
          It's warm.
        }
        + [Hold her hand] -> END
        DOTHIS
        -> END
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("lines").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_story_keeps_its_staging_and_speaks_another_language()
    {
        Assert.Equal(
            ["Press {name} twice.", "<shake>Six</shake> beats.", "After lunch.", "Her chair.", "It's warm.", "Hold her hand"],
            DialogueLines.ReadIn(Story).Select(static line => line.Text)
        );
        var lines = Read(
            "# lesson",
            "Press {name} twice. = Zweimal {name}.",
            "<shake>Six</shake> beats. = <shake>Sechs</shake> Schläge.",
            "Her chair. = Ihr Stuhl.",
            "Hold her hand = Ihre Hand halten",
            "Before lunch. = Vor dem Essen."
        );
        // "After lunch." and "It's warm." have no entry in the table, so they stay in English.
        var expected = Story
            .Replace("Press {name} twice.", "Zweimal {name}.")
            .Replace("<shake>Six</shake> beats.", "<shake>Sechs</shake> Schläge.")
            .Replace("Her chair.", "Ihr Stuhl.")
            .Replace("Hold her hand", "Ihre Hand halten");
        Assert.Equal(expected, lines.PutInto(Story));
        // The entry for "Before lunch." matches nothing in the story. It is the sixth line of the
        // table because the heading counts too.
        Assert.Equal(6, Assert.Single(lines.Unused(DialogueLines.ReadIn(Story).Select(static l => l.Text).ToHashSet())).Line);
    }

    [Fact]
    public void Two_people_who_say_the_same_in_English_can_differ_in_another_language()
    {
        // An entry with a speaker wins over the general one: Boy gets "Nö." whatever his mood or
        // [2P] mark, while Vuzuz falls back to "Nein.". "Yes." is known for Farmer alone, so Vuzuz
        // keeps it.
        var lines = Read("No. = Nein.", "Boy: No. = Nö.", "Farmer: Yes. = Jo.");
        Assert.Equal(
            "Vuzuz: Nein.\nBoy_happy: Nö.\n[2P] Boy: Nö.\nFarmer: Jo.\nVuzuz: Yes.",
            lines.PutInto("Vuzuz: No.\nBoy_happy: No.\n[2P] Boy: No.\nFarmer: Yes.\nVuzuz: Yes.")
        );
        Assert.Equal((true, false), (lines.Has("Farmer", "Yes."), lines.Has("Vuzuz", "Yes.")));
    }

    [Theory]
    [InlineData("Press {name} twice. = Zweimal.")]
    [InlineData("[shout]Ha! = Ha!")]
    [InlineData("Her chair.")]
    [InlineData("Her chair. = ")]
    public void A_fault_in_a_table_names_its_line(string line) =>
        Assert.Equal(2, Assert.Throws<ContentError>(() => Read("After lunch. = Nach dem Essen.", line)).Line);

    private DialogueLines Read(params string[] lines)
    {
        File.WriteAllLines(Path.Combine(folder, "German.txt"), lines);
        return new DialogueLines(new Source(folder), "German.txt");
    }
}
