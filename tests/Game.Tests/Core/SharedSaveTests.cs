/*
 * Checks how a save joins three states: what this game read last, what the file holds now and what
 * was changed here. Tests write the first state before folder.Play(), the second while the game
 * runs, and then save. Ranks from SetLevelRank and SetCustomLevelRank are written in the
 * background, so PlayerPrefsJson.FinishWriting has to come before the file is read. Copies take
 * turns through saves.lock. A save that can't get the lock or the disk stays waiting and is tried
 * again by a later frame, a later save or the end of the game.
 */
using Xunit;

namespace Zomvara.Game.Tests.Core;

/// <summary>Two copies of the game have the same saves. The test writes to the files what the other copy saves.</summary>
public sealed class SharedSaveTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// A null for before is a file without the rank, for other a copy that saves nothing, and for
    /// own no change here. With B, S and A, the S of the other copy stays although A was set here
    /// later.
    /// </summary>
    [Theory]
    [InlineData("B", "S", null, "S")]
    [InlineData("B", null, "S", "S")]
    [InlineData("B", "S", "A", "S")]
    [InlineData("B", "A", "S", "S")]
    [InlineData(null, "S", "A", "S")]
    [InlineData(null, "S", null, "S")]
    public void TheBetterRankStays(string? before, string? other, string? own, string expected)
    {
        // Has to be written before the start, since the game compares later changes with what it
        // read then.
        WriteRank(before);
        using var game = folder.Play();
        if (other is not null)
            WriteRank(other);
        if (own is not null)
            Persistence.SetLevelRankInternal(Level.SVT, Rank.FromString(own));
        Persistence.SaveAll();
        Assert.Contains($"\"Level_SVT_rank\":\"{expected}\"", folder.Read("slot0.zvsave"));
        // The joined rank must also reach memory, or this game would go on showing its older one.
        Assert.Equal(expected, Persistence.GetLevelRank(Level.SVT).ToString());
    }

    /// <summary>A time of 0 means none.</summary>
    [Theory]
    [InlineData(9.5f, 8.5f, 8.5f)]
    [InlineData(8.5f, 9.5f, 8.5f)]
    [InlineData(0f, 9.5f, 9.5f)]
    [InlineData(9.5f, 0f, 9.5f)]
    public void TheShorterTimeOfTheTappingGameStays(float other, float own, float expected)
    {
        // Starts from 20.5, so the times below are changes on both sides.
        folder.Write("slot0.zvsave", "{\"version\":42,\"vevuvur_score\":20.5}");
        using var game = folder.Play();
        folder.Write("slot0.zvsave", $"{{\"version\":42,\"vevuvur_score\":{other}}}");
        Persistence.SetVevuvurScore(own);
        Persistence.SaveAll();
        // Plain minimum would be wrong: of 9.5 and 0 it would take 0 and so erase the time.
        Assert.Equal(expected, Persistence.GetVevuvurScore());
    }

    /// <summary>The other copy turns it off. Who plays here keeps it, and the last choice of any player is there at the next start.</summary>
    [Theory]
    [InlineData("", true, false)]
    [InlineData("off", false, false)]
    [InlineData("off on", true, true)]
    [InlineData("usual", false, false)]
    public void ARunningCopyKeepsItsCalmPicture(string chosenHere, bool here, bool atNextStart)
    {
        folder.Write("settings.zvsave", "{\"version\":42,\"reduced_flash\":true}");
        using (folder.Play())
        {
            folder.Write("settings.zvsave", "{\"version\":42,\"reduced_flash\":false,\"CustomLevel_a_normal\":\"S\"}");
            // An empty string gives no choice at all, "off on" gives two in a row, and "usual"
            // removes the setting instead of storing a value.
            foreach (var choice in chosenHere.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (choice == "usual")
                    Persistence.reducedFlash.Reset();
                else
                    Persistence.SetReducedFlash(choice == "on");
            // The way into a level saves too.
            for (var i = 0; i < 2; i++)
            {
                // Runs twice because the first save has seen the file with the other copy's
                // choice. The second must still not switch the picture of the running game.
                Persistence.SetCustomLevelRank("b", Rank.A, speed: 1);
                PlayerPrefsJson.FinishWriting();
                Assert.Equal(here, Persistence.GetReducedFlash());
                // The rank of the other copy is taken over from the same file whose flash setting
                // is held back.
                Assert.Equal("S", Persistence.GetCustomLevelRank("a", 1).ToString());
            }
        }
        using var next = folder.Play();
        // The new start reads what the disk has: false from the other copy if nothing was chosen
        // here, true after "off on".
        Assert.Equal(atNextStart, Persistence.GetReducedFlash());
    }

    [Fact]
    public void SettingsOfTheOtherCopyStayTheNewestAfterASaveThatFailed()
    {
        folder.Write("settings.zvsave", "{\"version\":42,\"music_volume\":3}");
        using var game = folder.Play();
        var obstacle = Directory.CreateDirectory(Path.Combine(folder.Path, "settings.zvsave.new"));
        Persistence.generalPrefs.Set("sfx_volume", 7);
        // Two saves fail while the other copy goes from volume 5 to 6. If the 5 read during the
        // first attempt were taken for a choice made here, it would beat the 6 in the end.
        foreach (var volume in (int[])[5, 6])
        {
            folder.Write("settings.zvsave", $"{{\"version\":42,\"music_volume\":{volume}}}");
            Persistence.generalPrefs.Save();
        }
        obstacle.Delete();
        Persistence.generalPrefs.Save();
        Assert.Contains("\"music_volume\":6,\"sfx_volume\":7", folder.Read("settings.zvsave"));
    }

    [Fact]
    public void AFileThatSomebodyDeletesComesBackWithWhatBothCopiesHaveSaved()
    {
        folder.Write("settings.zvsave", "{\"version\":42,\"music_volume\":3}");
        using var game = folder.Play();
        folder.Write("settings.zvsave", "{\"version\":42,\"music_volume\":5}");
        // Nothing was changed here, but the save takes the 5 of the other copy into memory.
        Persistence.generalPrefs.Save();
        File.Delete(Path.Combine(folder.Path, "settings.zvsave"));
        Persistence.generalPrefs.Set("sfx_volume", 7);
        Persistence.generalPrefs.Save();
        // A deleted file must not count as every key being removed. It is rebuilt from memory,
        // with 5 from the last save and not the 3 from the start.
        Assert.Contains("\"music_volume\":5,\"sfx_volume\":7", folder.Read("settings.zvsave"));
    }

    [Fact]
    public void WhatTheFirstStartSetsGivesWayToWhatThePlayerChose()
    {
        using var game = folder.Play();
        folder.Write("settings.zvsave", "{\"version\":42,\"global_volume\":4}");
        // No player has chosen a volume in this game, so what the start set itself must not count
        // as a change against the 4.
        Persistence.SaveAll();
        Assert.Contains("\"global_volume\":4", folder.Read("settings.zvsave"));
    }

    /// <summary>A rank can also be taken back, as long as nobody else has played the level meanwhile.</summary>
    [Fact]
    public void AWorseRankThatIsForcedIsSaved()
    {
        WriteRank("S");
        using var game = folder.Play();
        // The file still has the S that was read at the start, so the forced A may replace it. B
        // follows at once and has to win over the A that this game has just set or saved.
        foreach (var rank in (Rank[])[Rank.A, Rank.B])
            Persistence.SetLevelRank(Level.SVT, rank, force: true);
        PlayerPrefsJson.FinishWriting();
        Assert.Contains("\"Level_SVT_rank\":\"B\"", folder.Read("slot0.zvsave"));
    }

    [Fact]
    public void AnErasedSlotDoesNotComeBack()
    {
        WriteRank("B");
        using (folder.Play())
        {
            // Erasing writes the file at once, with no further save needed.
            Persistence.DeleteSlotData(0);
            Assert.DoesNotContain("rank", folder.Read("slot0.zvsave"));
        }
        var erased = folder.Read("slot0.zvsave");
        WriteRank("B");
        // The other copy erases the slot while this game still has the B in memory. The save at
        // the end of the game must take over the removal instead of writing the B back.
        using (folder.Play())
            folder.Write("slot0.zvsave", erased);
        Assert.DoesNotContain("rank", folder.Read("slot0.zvsave"));
    }

    /// <summary>Players link saves into a folder that their computers share.</summary>
    [Fact]
    public void ALinkStaysOneWhenItsFileIsDamagedOrErased()
    {
        // Windows lets only some users make links.
        if (OperatingSystem.IsWindows())
            return;
        folder.Write("shared.zvsave", "damaged, but not short");
        var link = Path.Combine(folder.Path, "slot0.zvsave");
        // The target is a relative name, so it is found from the folder of the link.
        File.CreateSymbolicLink(link, "shared.zvsave");
        using var game = folder.Play();
        Persistence.SetLevelRankInternal(Level.SVT, Rank.S);
        Persistence.SaveAll();
        // The rank has to arrive in the target. Putting a new file in place of slot0.zvsave would
        // cut the link and leave the shared file as it was.
        Assert.Contains("\"Level_SVT_rank\":\"S\"", folder.Read("shared.zvsave"));
        Persistence.DeleteSlotData(0);
        Assert.DoesNotContain("rank", folder.Read("shared.zvsave"));
        Assert.Equal("shared.zvsave", new FileInfo(link).LinkTarget);
    }

    [Fact]
    public void ASaveThatIsHeldAsTheGameEndsIsWrittenAMomentLater()
    {
        WriteRank("B");
        FileStream held;
        using (folder.Play())
        {
            Persistence.SetLevelRankInternal(Level.SVT, Rank.S);
            // Taken after the rank is set and before the game ends, so the save at the end meets a
            // locked file.
            held = new FileStream(Path.Combine(folder.Path, "slot0.zvsave"), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            // Lets go from another thread after 200 milliseconds, while the end of the game is
            // still trying. Without that patience the S would be lost.
            _ = Task.Delay(200).ContinueWith(_ => held.Dispose(), TaskScheduler.Default);
        }
        Assert.Contains("\"Level_SVT_rank\":\"S\"", folder.Read("slot0.zvsave"));
    }

    [Fact]
    public void WhatTheDiskDidNotTakeDuringALevelIsSavedLater()
    {
        WriteRank("B");
        using (folder.Play())
        {
            var obstacle = Directory.CreateDirectory(Path.Combine(folder.Path, "slot0.zvsave.new"));
            Persistence.SetLevelRank(Level.SVT, Rank.S);
            PlayerPrefsJson.FinishWriting();
            // FinishWriting returns although the write failed, so this mark is what remembers that
            // the slot still has to be saved.
            Assert.True(PlayerPrefsJson.anyIsWaiting);
            // Makes room before the game is disposed, whose last save then writes the S.
            obstacle.Delete();
        }
        Assert.Contains("\"Level_SVT_rank\":\"S\"", folder.Read("slot0.zvsave"));
    }

    /// <summary>The second one doesn't wait until the disk has the first.</summary>
    [Fact]
    public void SavesThatFollowEachOtherAllArrive()
    {
        WriteRank("B");
        using var game = folder.Play();
        // The second S is no better than the first, but an equal rank is stored and saved as well,
        // so three saves of one file follow each other without a pause.
        foreach (var rank in (Rank[])[Rank.A, Rank.S, Rank.S])
            Persistence.SetLevelRank(Level.SVT, rank);
        Persistence.SetCustomLevelRank("a", Rank.A, speed: 1);
        PlayerPrefsJson.FinishWriting();
        Assert.Contains("\"Level_SVT_rank\":\"S\"", folder.Read("slot0.zvsave"));
        Assert.Contains("\"CustomLevel_a_normal\":\"A\"", folder.Read("settings.zvsave"));
        // It is the turn of the other copy.
        using var turn = FileLock.Take(Path.Combine(folder.Path, "saves.lock"));
        // Take gives null while somebody else has the lock, so this shows that the game gave it
        // back after its last save.
        Assert.NotNull(turn);
    }

    [Fact]
    public void ARankIsSavedOnceTheOtherCopyHasSaved()
    {
        WriteRank("B");
        using var game = folder.Play();
        // The lock is held just while the rank is set, so the save finds it taken and has to wait.
        using (FileLock.Take(Path.Combine(folder.Path, "saves.lock")))
            Persistence.SetLevelRank(Level.SVT, Rank.S);
        Assert.True(PlayerPrefsJson.anyIsWaiting);
        // No menu must be open for it.
        Assert.Null(scnBase.instance?.tell);
        // One frame is enough to start the waiting save, which then runs in the background and has
        // to be finished before the file is read.
        game.Frame();
        PlayerPrefsJson.FinishWriting();
        Assert.Contains("\"Level_SVT_rank\":\"S\"", folder.Read("slot0.zvsave"));
    }

    [Fact]
    public void TheEndWaitsWhileTheOtherCopySavesToABusyDisk()
    {
        using var game = folder.Play();
        Persistence.SetLevelRankInternal(Level.SVT, Rank.S);
        var held = FileLock.Take(Path.Combine(folder.Path, "saves.lock"));
        // Lets go after one and a half seconds, so the call below has to keep trying that long
        // before it can return true.
        _ = Task.Delay(1500).ContinueWith(_ => held!.Dispose(), TaskScheduler.Default);
        Assert.True(PlayerPrefsJson.SaveAllFilesPatiently());
        Assert.Contains("\"Level_SVT_rank\":\"S\"", folder.Read("slot0.zvsave"));
    }

    [Fact]
    public void EachCopyHasAFolderOfItsOwnForPackages()
    {
        var temp = Path.Combine(folder.Path, "Temp");
        foreach (var run in (string[])["1", "2"])
        {
            Directory.CreateDirectory(Path.Combine(temp, run));
            File.WriteAllText(Path.Combine(temp, run, "main.zvlevel"), "{}");
            File.WriteAllText(Path.Combine(temp, run + ".lock"), "");
        }
        // The held lock marks folder 1 as in use by a running copy. It has to be taken before the
        // start, when the game looks for a folder.
        using var other = FileLock.Take(Path.Combine(temp, "1.lock"));
        using var game = folder.Play();
        Assert.Equal(Path.Combine(temp, "2"), LevelValidation.TempLevelsFolder);
        // Folder 2 was free, so the game takes it and clears away what an earlier run left there,
        // while folder 1 keeps its level.
        Assert.False(Directory.Exists(LevelValidation.TempLevelsFolder));
        Assert.True(File.Exists(Path.Combine(temp, "1", "main.zvlevel")));
    }

    /// <summary>
    /// Null still writes a valid file, just without the rank, which isn't the same as having no
    /// file.
    /// </summary>
    private void WriteRank(string? rank) =>
        folder.Write("slot0.zvsave", rank is null ? "{\"version\":42}" : $"{{\"version\":42,\"Level_SVT_rank\":\"{rank}\"}}");

    [Fact]
    public void ARankWaitsForTheOtherCopyEvenIfTheLastSaveHasJustSucceeded()
    {
        using var game = folder.Play();
        Persistence.SetCustomLevelRank("a", Rank.B, speed: 1);
        // Waits for the first save without calling FinishWriting, so the second rank meets a game
        // that has just saved with success.
        SpinWait.SpinUntil(static () => !PlayerPrefsJson.isWriting);
        using (FileLock.Take(Path.Combine(folder.Path, "saves.lock")))
            Persistence.SetCustomLevelRank("b", Rank.B, speed: 1);
        // The success of the save for "a" must not hide that "b" is still unsaved.
        Assert.True(PlayerPrefsJson.anyIsWaiting);
        PlayerPrefsJson.SaveWaitingFiles();
        // Can be read at once: SaveWaitingFiles returns after the file is written.
        Assert.Contains("\"CustomLevel_b_normal\":\"B\"", folder.Read("settings.zvsave"));
    }

    /// <summary>The other copy plays another patient of the same slot. In the title, the slots are shown as they are on the disk.</summary>
    [Fact]
    public void WhoeverPlaysTheStoryKeepsTheirPlaceInIt()
    {
        folder.Write("slot0.zvsave", "{\"version\":42,\"just_finished_level\":\"Intimate\"}");
        using var game = folder.Play();
        // From here the slot counts as being played, so saves keep the place in the story that
        // this game has in memory.
        Persistence.PlaySlot(0);
        folder.Write(
            "slot0.zvsave",
            "{\"version\":42,\"just_finished_level\":\"OrientalTechno\",\"unfinished_scene\":\"Act5Intro\","
                + "\"OrientalInsomniac_checkpoint\":20,\"Level_SVT_rank\":\"S\"}"
        );
        Persistence.SetLastPlayedLevel(Level.Intimate);
        Persistence.SetLevelRank(Level.Intimate, Rank.A);
        PlayerPrefsJson.FinishWriting();
        // The last level, checkpoint and scene belong to the place and stay as they are here. The
        // rank of the other copy doesn't, so its S is taken over.
        Assert.Equal("Intimate", Persistence.GetLastPlayedLevel());
        Assert.Equal(0, Persistence.GetCheckpoint(nameof(Level.OrientalInsomniac)));
        Assert.Null(Persistence.ReturnToScene());
        Assert.Equal("S", Persistence.GetLevelRank(Level.SVT).ToString());

        // Ends the playing of the slot. Intimate is also what the file held at the start, so
        // setting it changed nothing, and the place of the other copy is still on the disk to be
        // shown.
        Persistence.ReturnToPlayedSlot();
        Persistence.SaveAll();
        Assert.Equal("OrientalTechno", Persistence.GetLastPlayedLevel());

        // An erased slot has no place to keep.
        Persistence.PlaySlot(0);
        folder.Write("slot0.zvsave", "{\"version\":42}");
        Persistence.SaveAll();
        // The file has no place any more, so the one in memory must go too, although the slot is
        // being played again.
        Assert.NotEqual("OrientalTechno", Persistence.GetLastPlayedLevel());
    }
}
