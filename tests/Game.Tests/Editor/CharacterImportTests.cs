/*
 * Runs the import of a custom character inside the editor and checks both the files in the level's
 * folder and the character the editor then holds. A test pairs an open level with a second folder
 * made by Collection, passes that folder's Milo.json to CharacterImport, and presses dialog
 * buttons through Answer where a question blocks the way. Both folders are disposed when the test
 * ends. Later repaints are simulated by changing write times and giving the game its focus back.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class CharacterImportTests : EditorPlay
{
    /// <summary>
    /// Collection replaces CLIP and looks for the exact text { "size" to insert more properties, so
    /// the spacing at the start matters.
    /// </summary>
    private const string Description = """
        { "size": [32, 32], "clips": [{ "name": "neutral", "frames": [0], "fps": 1, "loop": "yes" }, { "name": "CLIP", "frames": [1], "fps": 1, "loop": "yes" }] }
        """;

    [Fact]
    public void A_character_comes_into_the_level_with_its_files_and_dances_in_the_picker()
    {
        using var level = Open();
        using var collection = Collection("happy");

        string? imported = null;
        CharacterImport.InitializeCustomCharacterFromPath(Path.Combine(collection.Folder, "Milo.json"), name => imported = name);

        Assert.Equal("Milo", imported);
        // GetFiles promises no order, hence the sorting. The list is exact: an extra file such as
        // Milo_outline.png would fail it.
        Assert.Equal(
            ["Milo.json", "Milo.png", "Milo_happy.wav"],
            Directory.GetFiles(level.Folder, "Milo*").Select(Path.GetFileName).Order()
        );
        Assert.Equal(["Milo"], Editor.characters.ownNames);
        Assert.Equal(["neutral", "happy"], Editor.characters.Find(Character.Custom, "Milo")!.clips.Keys);
    }

    /// <summary>Authors choose the scale by the size of their pictures, or the box beside the line would show a chin.</summary>
    [Theory]
    [InlineData("", 26, 12)]
    [InlineData("\"rowPreviewScale\": 0.5, ", 32, 24)]
    public void The_row_shows_a_character_in_its_own_scale(string scale, int width, int height)
    {
        using var level = Open();
        using var collection = Collection("happy", scale);
        CharacterImport.InitializeCustomCharacterFromPath(Path.Combine(collection.Folder, "Milo.json"), static _ => { });
        // Row 0 is the Boy that Open put into the level. The fields are written directly, so the
        // document is told of the change below before the frames run.
        var row = Editor.model.document.rowsData[0];
        (row.character, row.customCharacterName) = (Character.Custom, "Milo");
        Editor.ShowTabSection(Tab.Rows, playSound: false);
        Editor.model.document.Tell(EditorChange.Rows);
        Game.Frames(2);
        var face = Editor.tabPanels.gameObject.GetComponentsInChildren<RawImage>().Find(static image => image.name == "Face")!;
        // The sheet has 64 pixels in each direction.
        Assert.Equal((width, height), ((int)(face.uvRect.width * 64), (int)(face.uvRect.height * 64)));
    }

    [Fact]
    public void The_author_is_asked_before_other_files_are_replaced_and_the_new_picture_gets_its_own_edge()
    {
        using var level = Open();
        using var collection = Collection("happy");
        var kept = Path.Combine(level.Folder, "Milo.png");
        File.WriteAllText(kept, "mine");
        var edge = Path.Combine(level.Folder, "Milo_outline.png");
        File.WriteAllText(edge, "drawn from mine");

        string? imported = null;
        CharacterImport.InitializeCustomCharacterFromPath(Path.Combine(collection.Folder, "Milo.json"), name => imported = name);
        // While the question is open, neither the callback has run nor the file been touched.
        Assert.Equal((null, "mine"), (imported, File.ReadAllText(kept)));

        Answer("editor.dialog.overwrite");
        Assert.Equal("Milo", imported);
        Assert.NotEqual("mine", File.ReadAllText(kept));
        Answer("editor.MakeRow.customCharacter.autogenerate");
        Assert.NotEqual("drawn from mine", File.ReadAllText(edge));
    }

    [Fact]
    public void A_character_that_was_painted_anew_is_seen_at_once_and_can_get_a_new_edge()
    {
        using var level = Open();
        using var collection = Collection("happy");
        CharacterImport.InitializeCustomCharacterFromPath(Path.Combine(collection.Folder, "Milo.json"), static _ => { });
        Answer("editor.MakeRow.customCharacter.autogenerate");
        var old = Editor.characters.Find(Character.Custom, "Milo")!.mainTexture;
        var edge = Path.Combine(level.Folder, "Milo_outline.png");
        var drawn = File.ReadAllBytes(edge);

        // Paint gives the picture a later time on each call, here one hour ahead and then two,
        // because the painted pixels are the same both times.
        Paint(1);
        Assert.NotSame(old, Editor.characters.Find(Character.Custom, "Milo")!.mainTexture);
        Answer("editor.MakeRow.customCharacter.keepEffects");
        // A second return without new painting must not repeat the question.
        ComeBack();
        Assert.False(Editor.dialog.gameObject.activeSelf);

        Paint(2);
        Answer("editor.MakeRow.customCharacter.autogenerate");
        // The bytes were read before the first painting, so this also shows that keepEffects left
        // the edge as it was.
        Assert.Equal(drawn, File.ReadAllBytes(Path.Combine(level.Folder, "Milo_outline_old.png")));
        Assert.NotEqual(drawn, File.ReadAllBytes(edge));
        ComeBack();
        Assert.False(Editor.dialog.gameObject.activeSelf);

        // The other program has only begun to write the picture.
        var unfinished = Path.Combine(level.Folder, "Milo.png");
        File.WriteAllText(unfinished, "");
        // Three hours is later than both paintings, so the time alone would count as a change; the
        // empty content is what must keep the dialog shut.
        File.SetLastWriteTimeUtc(unfinished, DateTime.UtcNow.AddHours(3));
        ComeBack();
        Assert.False(Editor.dialog.gameObject.activeSelf);

        void Paint(int hours)
        {
            var sheet = new Texture2D(64, 64);
            sheet.SetPixel(20, 20, Color.white);
            var file = Path.Combine(level.Folder, "Milo.png");
            File.WriteAllBytes(file, PictureFile.EncodePng(sheet.Pixels, 64, 64));
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow.AddHours(hours));
            ComeBack();
            // The pictures that are drawn now must be newer than one from the future.
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
        }

        void ComeBack()
        {
            // Focus has to be lost first, so that the second call is a real return to the game.
            Game.Focus(false);
            Game.Focus(true);
            Wait(1);
        }
    }

    [Fact]
    public void A_character_of_a_level_that_was_just_saved_is_seen_after_painting_too()
    {
        // The editor starts without a level here, so the folder becomes known only through saving.
        // The other tests open a level that already has a path.
        using var level = new LevelFolder("");
        using var collection = Collection("happy");
        Start("scnEditor");
        Game.Frames(3);
        FileDialog.Stand = _ => [Path.Combine(level.Folder, "new.zvlevel")];
        Editor.files.SaveFile();
        Game.Frames(3);
        CharacterImport.InitializeCustomCharacterFromPath(Path.Combine(collection.Folder, "Milo.json"), static _ => { });
        Answer("editor.MakeRow.customCharacter.dontGenerate");
        var old = Editor.characters.Find(Character.Custom, "Milo")!.mainTexture;

        Game.Focus(false);
        Game.Frame();
        // Only the time changes, not the pixels, so a different texture object proves that the
        // file was read again.
        File.SetLastWriteTimeUtc(Path.Combine(level.Folder, "Milo.png"), DateTime.UtcNow.AddMinutes(1));
        Game.Focus(true);
        Wait(1);
        Assert.NotSame(old, Editor.characters.Find(Character.Custom, "Milo")!.mainTexture);
    }

    private void Answer(string key)
    {
        Wait(1);
        // Buttons are found by their translated label, so the key must belong to a button of the
        // dialog that is open at this moment.
        Click(Editor.dialog.buttons.Find(button => button.GetComponentInChildren<Text>()?.text == ZVString.Get(key))!);
        Wait(1);
    }

    [Fact]
    public void A_character_whose_clip_no_file_can_be_named_after_is_refused()
    {
        using var level = Open();
        // A sound is named after character and clip, as in Milo_happy.wav. This clip would give
        // Milo_../happy.wav, which is a path and not a file name. The refusal must come before
        // anything is copied.
        using var collection = Collection("../happy");
        CharacterImport.InitializeCustomCharacterFromPath(
            Path.Combine(collection.Folder, "Milo.json"),
            _ => Assert.Fail("It was imported")
        );
        Assert.Empty(Directory.GetFiles(level.Folder, "Milo*"));
    }

    /// <summary>
    /// The caller owns the returned folder and must dispose it.
    /// </summary>
    private LevelFolder Open()
    {
        var level = new LevelFolder(LevelTexts.Read(67, "", "{ \"row\": 0, \"character\": \"Boy\" }").Encode());
        Start("scnEditor", level.Level);
        Game.Frame();
        return level;
    }

    /// <summary>
    /// The text in more lands before "size", so it must be empty or end with a comma, as in {
    /// "rowPreviewScale": 0.5, "size". The sound stays Milo_happy.wav whatever the clip is called.
    /// </summary>
    private static LevelFolder Collection(string clip, string more = "")
    {
        var folder = new LevelFolder("").AddPicture("Milo.png", 64).AddSilence("Milo_happy.wav", 1);
        File.WriteAllText(
            Path.Combine(folder.Folder, "Milo.json"),
            Description.Replace("CLIP", clip).Replace("{ \"size\"", $"{{ {more}\"size\"")
        );
        return folder;
    }
}
