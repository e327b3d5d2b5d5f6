/*
 * Turns a small table into credits and compares the rich text, then checks the names shown by two
 * props made from templates. The tests start the logo scene first, so that a running game is there
 * to make objects in. Write leads from the table to the text: it makes the credits on a new
 * canvas, reads the table and updates them.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The credits are written from a table, and the visitors' names fill ten lines evenly.</summary>
public sealed class CreditsTests : MenuPlay
{
    [Fact]
    public void Rows_become_sections_roles_and_lines()
    {
        Start(GC.SceneLogo);
        // The first row is a header and is dropped. A lone name becomes a section in capitals, two
        // colons a smaller title, and a role that repeats is written once. Quoted cells may hold
        // commas, and doubled quotes stand for one. The entry credits.tools is a key, shown as
        // TOOLS.
        var table = string.Join(
            '\n',
            "A,B,C",
            "Cast,,",
            "Band,Zadi,guitar",
            "Band,\"Zureda, \"\"Z\"\"\",coffee",
            "::Thanks,,",
            "To,you,",
            "credits.tools,,",
            "Pictures,Silk,"
        );
        var text = Write(table).text.text;
        Assert.Equal(
            "\n\n\n<color=#FB3C68>CAST</color>"
                + "\n\n<color=#FFC629>Band</color>\nZadi"
                + "\nZureda, \"Z\" <color=#aaa>coffee</color>"
                + "\n\n<color=#F45AA5>Thanks</color>"
                + "\nTo <color=#aaa>you</color>"
                + "\n\n\n<color=#FB3C68>TOOLS</color>\n"
                + "\nPictures <color=#aaa>Silk</color>",
            text
        );
    }

    [Fact]
    public void The_names_in_the_titles_follow_a_change_of_the_language()
    {
        Start(GC.SceneLogo);
        var names = Templates.Find(LevelBase.LevelAssetName<ZVCreditsNames>())!.Make().GetComponent<ZVCreditsNames>()!;
        Wait(0.1);
        var janitor = names.portraits[^1];
        names.ShowThis(janitor);
        // The portrait is already showing and isn't shown again, so its text must follow the
        // change by itself.
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        Wait(0.1);
        Assert.Equal("Hausmeister", janitor.GetComponentInChildren<TextMesh>()!.text);
    }

    [Fact]
    public void Names_go_into_the_shortest_line()
    {
        Start(GC.SceneLogo);
        var prop = Templates.Find(LevelBase.LevelAssetName<ZVCredits>())!.Make().GetComponent<ZVCredits>()!;
        prop.SwitchToPreorders();
        // A blank line separates the rows; empty pieces where the two halves meet are dropped
        // before counting.
        var lines = (prop.hCred.topText.text + prop.hCred.bottomText.text).Split("\n\n", StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(HorizontalCredits.RowCount, lines.Length);
        Assert.Contains(">Samurai<", lines[0], StringComparison.Ordinal);
        var lengths = lines.Select(static l => l.Length).ToArray();
        // If the longest line has 1000 characters, the shortest needs more than 600. Colour tags
        // count as well, since this is the raw text.
        Assert.True(lengths.Min() > 0.6 * lengths.Max());
    }

    private static Credits Write(string table)
    {
        var credits = Credits.Make(Canvas.Make("Canvas").transform, 200);
        // The closing line break is added here because string.Join puts none after the last row.
        credits.Read(table + "\n");
        credits.UpdateCredits();
        return credits;
    }
}
