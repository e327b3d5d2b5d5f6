/*
 * Plays the menus with simulated keys and then reads the settings file to see whether a changed
 * music volume reached the disk. A save is made to fail by a folder that occupies the name with
 * ".new" at its end, or held up by taking saves.lock. Each test changes a value only after such a
 * setup, so that the value is still unsaved when the dialog, the wait or App.Quit is checked.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>What the player changed in the menus is on the disk before the game ends, or the player hears about it.</summary>
public sealed class SavingTests : MenuPlay
{
    private const string Settings = "settings.zvsave";

    [Fact]
    public void The_settings_are_saved_when_they_close()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        while (Menu.options.currentName != "settings")
            Press(Key.Down);
        Press(Key.Space);
        Persistence.SetMusicVolume(4);
        Press(Key.Escape);
        // Writing may still be under way when the menu closes, so the file is read only after this
        // call.
        PlayerPrefsJson.FinishWriting();
        Assert.Contains("\"music_volume\":4", File.ReadAllText(Path.Combine(Persistence.DataPath, Settings)));
    }

    [Fact]
    public void The_player_is_told_once_that_nothing_can_be_saved()
    {
        Start(GC.SceneMainMenu);
        Persistence.SaveAll();
        Wait(1);
        var obstacle = Directory.CreateDirectory(Path.Combine(Persistence.DataPath, Settings + ".new"));
        Persistence.SetMusicVolume(4);
        Persistence.SaveAll();
        // The message has to come between 0.5 and 1.5 seconds after the failed save.
        Wait(0.5);
        Assert.Null(Menu.dialog);
        Wait(1);
        Assert.Contains("save", Menu.dialog!.message.text);
        // One press closes the dialog. It stays closed for seven seconds although the obstacle is
        // still there.
        Press(Key.Space, 7);
        Assert.False(Menu.dialog.gameObject.activeSelf);
        obstacle.Delete();
        // Nothing calls SaveAll again, so the waiting alone must bring the value to the disk.
        Wait(6);
        Assert.Contains("\"music_volume\":4", File.ReadAllText(Path.Combine(Persistence.DataPath, Settings)));
    }

    [Fact]
    public void The_player_is_told_of_another_copy_that_no_longer_reacts()
    {
        Start(GC.SceneMainMenu);
        Persistence.SaveAll();
        using (FileLock.Take(Path.Combine(Persistence.DataPath, "saves.lock")))
        {
            Persistence.SetMusicVolume(4);
            Persistence.SaveAll();
            // A held lock is reported later than a failed write: not after 9 seconds, but by 12.
            Wait(9);
            Assert.Null(Menu.dialog);
            Wait(3);
        }
        Assert.Equal(ZVString.Get("mainMenu.saveHeldUp"), Menu.dialog!.message.text);
        Wait(6);
        PlayerPrefsJson.FinishWriting();
        Assert.Contains("\"music_volume\":4", File.ReadAllText(Path.Combine(Persistence.DataPath, Settings)));
    }

    [Fact]
    public void The_game_stays_open_once_if_its_end_would_lose_something()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Directory.CreateDirectory(Path.Combine(Persistence.DataPath, Settings + ".new"));
        Persistence.SetMusicVolume(4);
        App.Quit();
        Assert.False(App.isQuitting);
        Assert.True(Menu.dialog!.gameObject.activeSelf);
        // The obstacle is still there, so the second request ends the game in spite of the unsaved
        // value.
        App.Quit();
        Assert.True(App.isQuitting);
    }

    [Fact]
    public void Where_the_game_can_show_no_message_its_end_waits_until_the_player_has_read_one()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        Menu.settingsMenu.Show();
        Wait(1);
        var obstacle = Directory.CreateDirectory(Path.Combine(Persistence.DataPath, Settings + ".new"));
        Persistence.SetMusicVolume(4);
        App.Quit();
        Assert.True(App.isQuitting);
        var message = ZVString.Get("mainMenu.saveFailedAtEnd");
        // Only this handler removes the obstacle, and only when the message is logged. Reading 4
        // after the restart therefore shows that saving was tried again after the message.
        Log.Written += MakeRoom;
        Start(GC.SceneMainMenu);
        Log.Written -= MakeRoom;
        Assert.Equal(4, Persistence.GetMusicVolume());

        void MakeRoom(LogKind kind, string text, string stack)
        {
            if (text == message)
                obstacle.Delete();
        }
    }

    [Fact]
    public void The_slot_that_was_played_last_stays_the_current_one()
    {
        Start(GC.SceneMainMenu);
        Assert.Equal(0, Persistence.currentSlotIndex);
        Persistence.PlaySlot(1);
        Start(GC.SceneMainMenu);
        Assert.Equal(1, Persistence.currentSlotIndex);
    }
}
