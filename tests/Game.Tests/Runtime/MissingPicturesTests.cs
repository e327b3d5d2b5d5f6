/*
 * Checks what the log says about pictures that are missing, locked or damaged. Each test writes a
 * LevelFolder, loads it with Play and counts matching lines in Complaints. The second test loads
 * the level again to tell a file that gets another try from one that doesn't.
 */
using Xunit;

namespace Zomvara.Game.Tests.Runtime;

public sealed class MissingPicturesTests
{
    /// <summary>There is a picture, but it has no voice. That is no fault.</summary>
    [Fact]
    public void The_log_names_each_missing_picture_with_its_event_and_nothing_else()
    {
        using var folder = new LevelFolder(
            LevelTexts.Write(
                67,
                """
                { "bar": 1, "beat": 1, "type": "SetBackgroundColor", "rooms": [0], "backgroundType": "Image", "image": ["a.png", "wall.png"] },
                { "bar": 1, "beat": 1, "type": "SetForeground", "rooms": [0], "image": ["rain.png"] },
                { "bar": 2, "beat": 3, "type": "ShowDialogue", "text": "gone.png: Hello\na.png: Hello" }
                """,
                decorations: """{ "id": "1", "row": 0, "filename": "tree.png", "depth": 0, "visible": true }"""
            )
        ).AddPicture("a.png", 8);
        using var play = new Play(folder.Level).Begin();
        play.RunTo(3);
        string[] expected = ["wall.png", "rain.png", "gone.png", "tree.png"];
        // The count rules out further complaints, such as one about a.png, which exists and is
        // used twice.
        Assert.Equal(expected.Length, play.Complaints.Length);
        Assert.All(expected, file => Assert.Single(play.Complaints, line => line.Contains($"\"{file}\"") && line.Contains("at bar")));
    }

    [Fact]
    public void A_picture_that_another_program_held_comes_with_the_next_try_and_a_damaged_one_is_read_once()
    {
        // Declared before play, so it is disposed after it, when the game no longer reads the
        // folder.
        using var folder = new LevelFolder(
            LevelTexts.Write(67, """{ "bar": 1, "beat": 1, "type": "SetForeground", "rooms": [0], "image": ["held.png", "bad.png"] }""")
        ).AddPicture("held.png", 8);
        File.WriteAllText(Path.Combine(folder.Folder, "bad.png"), "no picture");
        // FileShare.None makes the game's attempt to open the file fail until other is disposed.
        var other = File.Open(Path.Combine(folder.Folder, "held.png"), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        using var play = new Play(folder.Level);
        Assert.Equal((1, 1), (Unread("held.png"), Unread("bad.png")));
        other.Dispose();
        var before = play.Scene;
        scnBase.GoToLevelWithExternalPath(folder.Level);
        // The old scene is loaded already, so the condition must also ask for a different one.
        Assert.True(play.Until(() => play.Scene is { levelFinishedLoading: true } scene && scene != before, 20));
        // Complaints keeps the lines of both loads. Still one each means that held.png was read
        // this time and bad.png brought no second complaint.
        Assert.Equal((1, 1), (Unread("held.png"), Unread("bad.png")));
        Assert.Equal(8, ZVEditorUtils.LoadLevelTexture(LevelSource.ExternalPath, "held.png")?.width);

        int Unread(string picture) => play.Complaints.Count(line => line.Contains($"{picture} cannot be read", StringComparison.Ordinal));
    }
}
