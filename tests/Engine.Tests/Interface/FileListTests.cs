/*
 * Drives FileDialog as a player would, feeding keys, text, pad buttons, wheel and mouse into a
 * Headless game and checking which paths come back. xunit makes a new instance for each test, so
 * the constructor builds a fresh folder and Dispose removes it. Input that is fed is dealt with in
 * the frames that follow, so Press and Click take turns between feeding and running frames. Their
 * timing matters: presses three frames apart count as a double press, while "..." in Press waits
 * long enough for the next one to count on its own. Answer then turns the dialog's state into a
 * text to compare.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class FileListTests : IDisposable
{
    /// <summary>
    /// The first extension is the one that a bare name gets, so "new" is saved as new.zvlevel. Case
    /// doesn't matter in the comparison: night.ZIP is listed under "zip".
    /// </summary>
    private static readonly FileKind levels = new("Levels", "zvlevel;zip");

    private readonly Headless game = Headless.Empty();
    private readonly string folder = Directory.CreateTempSubdirectory("zomvara").FullName;

    public FileListTests()
    {
        // WriteAllText makes no folders, so "ward" has to exist before the files in it are
        // written.
        Directory.CreateDirectory(Path.Combine(folder, "ward"));
        foreach (var file in new[] { "readme.txt", "b.zvlevel", "ward/night.ZIP", "ward/day.zvlevel", "ward/song.ogg" })
            File.WriteAllText(Path.Combine(folder, file), "");
    }

    public void Dispose()
    {
        game.Dispose();
        Headless.DeleteFolder(folder);
    }

    /// <summary>
    /// Stands for the game under the dialog and writes down the input that still reaches it. A key
    /// held for one frame gives "Space down", "more" and, a frame later, "Space up".
    /// </summary>
    private sealed class Below : Component
    {
        public readonly List<string> Heard = [];

        protected override void OnFrame()
        {
            base.OnFrame();
            foreach (var key in Enum.GetValues<Key>())
            {
                if (Input.GetKeyDown(key))
                    Heard.Add($"{key} down");
                if (Input.GetKeyUp(key))
                    Heard.Add($"{key} up");
            }
            if (Input.typedText.Length > 0 || Input.anyKey)
                Heard.Add("more");
        }
    }

    /// <summary>Presses keys and types texts, one after the other. Three dots are a moment in between.</summary>
    private void Press(params string[] all)
    {
        // An entry that is neither dots nor the exact name of a Key is typed as text. Names are
        // compared with their case, so "A" is a key and "b" is text.
        foreach (var one in all)
        {
            if (one == "...")
            {
                game.Frames(30);
                continue;
            }
            if (Enum.TryParse<Key>(one, out var key))
                InputFeed.KeyDown(key);
            else
                InputFeed.Text(one);
            // The key is down for one frame, and two more follow its release. Two entries without
            // dots in between are thus three frames apart, which makes a double press.
            game.Frame();
            InputFeed.KeyUp(key);
            game.Frames(2);
        }
    }

    /// <summary>
    /// "open" means that the dialog still waits, and an empty text that it ended without a path.
    /// Paths are relative to the test's folder, in the order in which the dialog gives them.
    /// </summary>
    private string Answer(FileDialog dialog) =>
        dialog.isDone ? string.Join(" ", dialog.paths.Select(p => Path.GetRelativePath(folder, p))) : "open";

    [Fact]
    public void The_dialog_reads_aloud_where_it_is_and_what_is_chosen()
    {
        var spoken = new List<string>();
        // Set before the dialog opens, as the opening itself is the first thing spoken.
        FileDialog.Words = () =>
            new()
            {
                spokenKeys = "Keys",
                nothingHere = "Nothing",
                speak = sentences => spoken.Add(string.Join("|", sentences.Where(static s => s != ""))),
            };
        // An empty folder that sorts before "ward". With b.zvlevel that makes the "list of 3",
        // since readme.txt is not of the kind asked for.
        Directory.CreateDirectory(Path.Combine(folder, "attic"));
        FileDialog.OpenFile("Open", folder, many: false, levels);
        game.Frames(30);
        // Down speaks the attic, Return enters it and finds nothing, Left goes back and speaks
        // both the row it came from and the place, End speaks the last row and F1 the keys.
        Press("Down", "Return", "...", "Left", "...", "End", "F1");
        var here = Path.GetFileName(folder);
        Assert.Equal(
            [
                $"Open|{here}|list of 3|Keys",
                "attic, folder",
                "attic|Nothing",
                "attic, folder",
                $"{here}|list of 3|attic, folder",
                "b.zvlevel",
                "Keys",
            ],
            spoken
        );
    }

    [Fact]
    public void A_pad_finds_a_file_and_closes_the_dialog()
    {
        var pad = InputFeed.ConnectPad("Pad");
        game.Frame();
        // Down and South enter "ward", the first row. Down and South again take day.zvlevel, which
        // sorts before night.ZIP. In the next line East closes a new dialog without a path.
        Assert.Equal("ward/day.zvlevel", Answer(Ask(PadButton.Down, PadButton.South, PadButton.Down, PadButton.South)));
        Assert.Equal("", Answer(Ask(PadButton.Down, PadButton.East)));

        FileDialog Ask(params PadButton[] buttons)
        {
            var dialog = FileDialog.OpenFile("Open", folder, many: true, levels);
            game.Frames(5);
            foreach (var button in buttons)
            {
                InputFeed.PadDown(pad, button);
                game.Frame();
                InputFeed.PadUp(pad, button);
                // Long enough that the next button isn't taken for the second half of a double
                // press.
                game.Frames(30);
            }
            return dialog;
        }
    }

    [Fact]
    public void Keys_find_a_file_and_nobody_below_hears_of_them()
    {
        var below = new GameObject("Below").AddComponent<Below>();
        // A goes down before there is a dialog and is never released here. The "A up" below comes
        // from the opening dialog alone: without it, the game would think the key held for as long
        // as the dialog is open.
        InputFeed.KeyDown(Key.A);
        game.Frame();
        below.Heard.Clear();
        var dialog = FileDialog.OpenFile("Open", folder, many: false, levels);
        game.Frames(3);
        Assert.Equal(["A up"], below.Heard);

        // The letters "ni" choose the row that begins with them, whatever its case, so Return
        // takes night.ZIP and not day.zvlevel.
        Press("Down", "Return", "ni", "Return");
        Assert.Equal("ward/night.ZIP", Answer(dialog));
        // With the dialog closed, keys reach the game again.
        Press("Space");
        Assert.Equal(["A up", "Space down", "more", "Space up"], below.Heard);
    }

    /// <summary>
    /// "b" becomes b.zvlevel, which exists, so the first Return only asks. After a pause, Return
    /// alone keeps the old file and Right with Return replaces it. Escape leaves the question first
    /// and, after a pause, the dialog. Separators are dropped from a name, so "../../x" can't leave
    /// the folder. An empty text types nothing: the suggested "level" stays, and a Return six
    /// frames after the opening is too early to accept it.
    /// </summary>
    [Theory]
    // The typed name, the keys that follow, and the expected answer
    [InlineData("new", "Return", "new.zvlevel")]
    [InlineData("new.ZIP", "Return", "new.ZIP")]
    [InlineData(" ", "Return new Return", "new.zvlevel")] // without a name, one types on
    [InlineData("b", "Return", "open")]
    [InlineData("b", "Return Return", "open")] // pressed twice
    [InlineData("b", "Return ... Return", "open")] // keeps the old file
    [InlineData("b", "Return ... Right Return", "b.zvlevel")]
    [InlineData("b", "Return ... Return ... new Return", "new.zvlevel")]
    [InlineData("b", "Return Escape", "open")]
    [InlineData("b", "Return Escape Escape", "open")] // pressed twice
    [InlineData("b", "Return Escape Escape ... new Return", "new.zvlevel")]
    [InlineData("b", "Return Escape ... Escape", "")]
    [InlineData("../../x", "Return", "....x.zvlevel")]
    [InlineData("ward", "Return", "open")]
    [InlineData("", "Return", "open")]
    [InlineData("", "Return ... Return", "level.zvlevel")]
    public void A_saved_file_has_its_extension_and_replaces_nothing_unasked(string name, string keys, string answer)
    {
        var dialog = FileDialog.SaveFile("Save", Path.Combine(folder, "level"), levels);
        game.Frames(3);
        Press([name, .. keys.Split(' ')]);
        Assert.Equal(answer, Answer(dialog));
    }

    /// <summary>
    /// The first press closes the list that "Kinds" opened. The second, three frames later, must
    /// not go through to the dialog, where Return would save and Escape would cancel. After a pause
    /// Return counts again, and the typed name is still there.
    /// </summary>
    [Theory]
    [InlineData("Escape")]
    [InlineData("Return")]
    public void A_double_press_closes_the_list_of_kinds_and_not_the_dialog(string key)
    {
        var dialog = FileDialog.SaveFile("Save", Path.Combine(folder, "level"), levels);
        game.Frames(20);
        Press("new");
        Click("Kinds");
        Press(key, key);
        Assert.Equal("open", Answer(dialog));
        Press("...", "Return");
        Assert.Equal("new.zvlevel", Answer(dialog));
    }

    [Fact]
    public void The_name_of_an_old_file_is_suggested_and_typed_over()
    {
        var dialog = FileDialog.SaveFile("Save", Path.Combine(folder, "b.zvlevel"), levels);
        game.Frames(20);
        // The suggested name is replaced as a whole by the first text; otherwise "new" would be
        // added to b.zvlevel.
        Press("new", "Return");
        Assert.Equal("new.zvlevel", Answer(dialog));
    }

    /// <summary>
    /// While one dialog is open, further calls give dialogs that end with no path, and the first
    /// one goes on. The third call also has to leave the first able to take typed text after the
    /// focus was lost.
    /// </summary>
    [Fact]
    public void A_second_press_asks_for_no_second_dialog()
    {
        var first = FileDialog.SaveFile("Save", Path.Combine(folder, "level"), levels);
        var second = FileDialog.SaveFile("Save", Path.Combine(folder, "level"), levels);
        game.Frame();
        // The key that was pressed twice takes the focus from whatever has it.
        EventSystem.selected = null;
        var third = FileDialog.SaveFile("Save", Path.Combine(folder, "level"), levels);
        game.Frames(3);
        Press("new", "Return");
        Assert.Equal(("new.zvlevel", "", ""), (Answer(first), Answer(second), Answer(third)));
    }

    [Fact]
    public void Nothing_of_a_long_frame_is_lost()
    {
        for (var i = 0; i < 40; i++)
            File.WriteAllText(Path.Combine(folder, $"a{i:00}.txt"), "");
        var dialog = FileDialog.OpenFile("Open", folder);
        game.Frames(3);
        // Both texts arrive before the next frame. The search has to join them with the "m" to
        // "readm"; if one were dropped, it would not lead to readme.txt.
        InputFeed.Text("re");
        InputFeed.Text("ad");
        Press("m", "Return");
        Assert.Equal("readme.txt", Answer(dialog));

        dialog = FileDialog.SaveFile("Save", folder);
        game.Frames(3);
        InputFeed.Text("quic");
        game.Frame();
        // No frame runs between this text and the Return, so both fall into the same one. The
        // letter has to be in the name before Return accepts it.
        InputFeed.Text("k");
        Press("Return");
        Assert.Equal("quick", Answer(dialog));

        dialog = FileDialog.OpenFile("Open", folder);
        game.Frames(20);
        InputFeed.MouseMove(PlaceOf("a01.txt"));
        // Both turns arrive before the next frame and have to be added up. One alone scrolls three
        // rows and would leave a04.txt in sight.
        InputFeed.Wheel(new Vector2(0, -1));
        InputFeed.Wheel(new Vector2(0, -1));
        game.Frames(2);
        // Two turns of the wheel scroll by six rows: the folder and five files.
        Assert.Throws<InvalidOperationException>(() => PlaceOf("a04.txt"));
        Click("a05.txt");
        Click("Open");
        Assert.Equal("a05.txt", Answer(dialog));
    }

    [Fact]
    public void Several_can_be_chosen_and_folders_too()
    {
        var files = FileDialog.OpenFile("Songs", Path.Combine(folder, "ward"), many: true);
        game.Frames(3);
        // Held by hand, since Press would release it before A goes down. Control and A together
        // choose all three files.
        InputFeed.KeyDown(Key.LeftControl);
        Press("A");
        InputFeed.KeyUp(Key.LeftControl);
        Press("Return");
        Assert.Equal("ward/day.zvlevel ward/night.ZIP ward/song.ogg", Answer(files));

        var place = FileDialog.OpenFolder("Where?", Path.Combine(folder, "ward"));
        game.Frames(3);
        // Backspace goes up and leaves "ward", the folder it came from, chosen. Return therefore
        // answers with "ward" and not with the folder around it.
        Press("Backspace", "Return");
        Assert.Equal("ward", Answer(place));
    }

    /// <summary>The position of the row or button with this text or name.</summary>
    private static Vector2 PlaceOf(string words)
    {
        // Tries points in steps of 8 by 4 and looks only at the topmost hit, so what is covered or
        // scrolled away isn't found. The first point that fits is returned, not the middle.
        for (var y = 0; y < Screen.height; y += 4)
        for (var x = 0; x < Screen.width; x += 8)
            if (
                EventSystem.HitTest(new Vector2(x, y)) is [var top, ..]
                && (
                    top.gameObject.name == words || top.gameObject.GetComponent<Selectable>()?.GetComponentInChildren<Text>()?.text == words
                )
            )
                return new Vector2(x, y);
        throw new InvalidOperationException($"\"{words}\" is not seen");
    }

    private void Click(string words, int times = 1)
    {
        // The place is looked up once, so a second click goes to the same point even if something
        // else lies there by then.
        InputFeed.MouseMove(PlaceOf(words));
        for (var i = 0; i < times; i++)
        {
            InputFeed.MouseDown(0);
            game.Frame();
            InputFeed.MouseUp(0);
            game.Frames(2);
        }
    }

    [Fact]
    public void The_mouse_reaches_the_list_and_nothing_below()
    {
        var clicks = 0;
        var page = UI.Button(Canvas.Make("Canvas").transform, "Below", () => clicks++);
        page.rectTransform.Fill();
        // The dialog has to take clicks even while the game has switched its own events off, and
        // the button that fills the page must get none of them.
        EventSystem.enabled = false;
        var dialog = FileDialog.OpenFile("Open", folder, many: false, levels);
        game.Frames(20);
        // Two clicks enter a folder. One click on a file only chooses it, and "Open" gives the
        // answer.
        Click("ward", 2);
        Click("day.zvlevel");
        Click("Open");
        Assert.Equal(("ward/day.zvlevel", 0), (Answer(dialog), clicks));
        EventSystem.enabled = true;
        game.Frames(3);
        Click("Below");
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_file_can_be_saved_in_a_new_folder()
    {
        var dialog = FileDialog.SaveFile("Save", Path.Combine(folder, "level.zvlevel"), levels);
        // Replaces the typed name once a new folder is made, while that typed name, without its
        // extension, becomes the folder's: tram.zvlevel gives tram/main.zvlevel.
        dialog.nameInNewFolder = "main.zvlevel";
        game.Frames(20);
        Press("tram.zvlevel");
        // Nothing is made without a question.
        Click("New folder", 2);
        Press("...", "Escape", "...");
        Assert.Equal(["ward"], Directory.GetDirectories(folder).Select(Path.GetFileName));
        Click("New folder");
        Press("...", "Return", "...");
        Click("New folder");
        // A press that comes too soon doesn't end the typing.
        Press("Return", "...", "second", "Return", "...");
        Click("Save");
        Assert.Equal("tram/second/main.zvlevel", Answer(dialog));
    }

    [Fact]
    public void A_typed_name_replaces_the_one_that_a_new_folder_suggests()
    {
        var dialog = FileDialog.SaveFile("Save", Path.Combine(folder, "level.zvlevel"), levels);
        dialog.nameInNewFolder = "main.zvlevel";
        game.Frames(20);
        Click("New folder");
        // The first Return makes the folder "level". The text typed after it replaces the
        // suggested main.zvlevel instead of doubling it.
        Press("...", "Return", "...", "main.zvlevel", "Return");
        Assert.Equal("level/main.zvlevel", Answer(dialog));
    }

    [Fact]
    public void A_file_can_be_saved_in_a_folder_above()
    {
        var dialog = FileDialog.SaveFile("Save", Path.Combine(folder, "ward", "level.zvlevel"), levels);
        game.Frames(20);
        // Going up changes the folder and keeps the name, so the answer is level.zvlevel beside
        // "ward".
        Click("Up");
        game.Frames(3);
        Click("Save");
        Assert.Equal("level.zvlevel", Answer(dialog));
    }

    [Fact]
    public void A_folder_that_is_gone_costs_a_line()
    {
        var dialog = FileDialog.OpenFile("Open", folder);
        game.Frames(3);
        // The row is still listed when the folder vanishes. Entering it has to log one line and
        // leave the dialog usable, so that Backspace leads back to b.zvlevel.
        Directory.Delete(Path.Combine(folder, "ward"), recursive: true);
        Press("Down", "Return");
        Assert.Contains("cannot be read", Assert.Single(game.Lines));
        Press("Backspace", "b.", "Return");
        Assert.Equal("b.zvlevel", Answer(dialog));
    }
}
