/*
 * Drives the editor's publish popup against a store client that keeps its items in a folder, so
 * that the test can read back what was published. Publish opens the popup if it has to, clicks one
 * of its buttons and answers the two dialogs that follow, while ClickIn finds a button below the
 * popup's transform. The client is set and Setup is called once the editor runs, before the popup
 * is first shown.
 */
using Xunit;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Puts the open level into the store's workshop, and then a new version in its place.</summary>
public class WorkshopPublishingTests : EditorPlay
{
    private static ZVPublishPopup Popup => Editor.popups.Get<ZVPublishPopup>();

    [Fact]
    public void A_level_is_published_and_replaced()
    {
        var file = Path.Combine(FileFolder, "level", "main.zvlevel");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // Makes three events, one for each of the bars 1, 2 and 3.
        var events = string.Join(", ", Enumerable.Range(1, 3).Select(static bar => $"{{ \"type\": \"FinishLevel\", \"bar\": {bar} }}"));
        File.WriteAllText(file, LevelTexts.Read(67, events).Encode());
        // Four bytes for each of 120 x 68 pixels; the fixed seed gives the same picture in each
        // run.
        var picture = new byte[120 * 68 * 4];
        new Random(1).NextBytes(picture);
        File.WriteAllBytes(Path.Combine(FileFolder, "level", "cover.png"), PictureFile.EncodePng(picture, 120, 68));
        var items = Directory.CreateDirectory(Path.Combine(FileFolder, "store")).FullName;
        Start("scnEditor", file);
        SteamIntegration.client = new FolderStore(items);
        SteamIntegration.Setup();
        Game.Frames(5);
        // Through the reference, the assignments below reach the settings in the document itself.
        ref var settings = ref Editor.model.document.levelSettings;
        (settings.artist, settings.song, settings.author, settings.previewImageName) = ("We", "First", "Us", "cover.png");
        settings.specialArtistType = SpecialArtistType.AuthorIsArtist;

        Publish("toWorkshop");
        var item = Assert.Single(Directory.GetDirectories(items));
        Assert.Contains("\"song\": \"First\"", File.ReadAllText(Path.Combine(item, "main.zvlevel")));

        Editor.model.document.levelSettings.song = "Second";
        // "updateOld" has to be clicked before "replace", so the popup is opened here and not left
        // to Publish.
        Popup.Show();
        Game.Frames(15);
        ClickIn("updateOld");
        Game.Frames(30);
        Publish("replace");
        // The path is the same as before, so the new version has not become a second item.
        Assert.Equal([item], Directory.GetDirectories(items));
        Assert.Contains("\"song\": \"Second\"", File.ReadAllText(Path.Combine(item, "main.zvlevel")));
        Assert.DoesNotContain(Game.Lines, line => line.StartsWith("Exception", StringComparison.Ordinal));
    }

    [Fact]
    public void Whoever_publishes_a_level_without_a_file_reads_what_is_missing()
    {
        Start("scnEditor");
        Editor.model.document.levelSettings.previewImageName = "cover.png";
        Popup.Show();
        Game.Frames(15);
        Assert.True(Popup.isOpen);
        AssertNoException();
    }

    private void Publish(string button)
    {
        if (!Popup.isOpen)
        {
            Popup.Show();
            Game.Frames(15);
        }
        ClickIn(button);
        Game.Frames(30);
        Click(Editor.dialog.buttons[1]);
        // Waits for the final message, since the button clicked after it belongs to that message
        // and not to the question before.
        Assert.True(Game.Until(() => Editor.dialog.message.text == ZVString.Get("editor.PublishLevel.finishPublish")));
        Game.Frames(30);
        Click(Editor.dialog.buttons[0]);
        Game.Frames(30);
    }

    private void ClickIn(string button) => Click(Popup.transform.Find("Panel/Buttons")!.Find(button)!);
}
