/*
 * Checks how saves are read, repaired, upgraded and written, from the JSON files in the game's
 * folder to the getters of Persistence. A typical test writes files first, because folder.Play()
 * reads and upgrades them as the game starts, then asks Persistence or reads the files again.
 * Ending the game saves as well, so blocks that dispose it and start another one check what really
 * reached the disk. Failures are provoked with damaged text, a file held open, or a folder that
 * occupies the name a new file needs.
 */
using Xunit;

namespace Zomvara.Game.Tests.Core;

public sealed class SaveTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void AFirstStartBeginsEmptyAndSavesWhatTheStartWrote()
    {
        using (folder.Play())
        {
            Assert.Equal(10, Persistence.GetGlobalVolume());
            Assert.True(Persistence.GetNarration());
            // The upgrade from version 8 writes ranks for these two levels, so a first start must
            // not pass for such an upgrade.
            Assert.Equal(Rank.NotAvailable, (int)Persistence.GetLevelRank(Level.BeansHopper));
            Assert.Equal(Rank.NotAvailable, (int)Persistence.GetLevelRank(Level.HelpingHands));
            Persistence.SaveAll();
        }
        Assert.Contains("\"version\":42", folder.Read("settings.zvsave"));
        Assert.DoesNotContain(folder.Files, f => f.StartsWith("corrupted"));
    }

    /// <summary>
    /// The cases are an empty file, an object without a version, text cut off in the middle, an
    /// array instead of an object, and half of a surrogate pair, which is no valid character.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("{\"version\":42,\"music_vol")]
    [InlineData("[1,2,3,4,5,6,7,8,9]")]
    [InlineData("{\"version\":42,\"half a character\":\"\\ud800\"}")]
    public void ABrokenFileGivesWayToItsBackupAndIsKept(string broken)
    {
        folder.Write("settings.zvsave", "{\"version\":42,\"music_volume\":3}");
        // This run leaves the backup with volume 3 behind, on which the next run falls back.
        using (folder.Play()) { }
        folder.Write("settings.zvsave", broken);
        using (folder.Play())
        {
            Assert.Equal(3, Persistence.GetMusicVolume());
            Assert.Equal(SaveLoss.LastSitting, PlayerPrefsJson.TakeLoss());
            // TakeLoss hands the loss out once and clears it, so the second call finds none.
            Assert.Equal(SaveLoss.None, PlayerPrefsJson.TakeLoss());
            Persistence.SaveAll();
        }
        var kept = Assert.Single(folder.Files, f => f.StartsWith("corrupted_settings_"));
        // The damaged text is kept unchanged under its new name, while the settings file gets the
        // values of the backup.
        Assert.Equal(broken, folder.Read(kept));
        Assert.Contains("\"music_volume\":3", folder.Read("settings.zvsave"));
    }

    [Fact]
    public void TheEndOfTheGameSavesTheWindowIfTheDiskTookNothingBefore()
    {
        using (folder.Play())
        {
            // A folder with the name of the new file makes both saves below fail.
            var obstacle = Directory.CreateDirectory(Path.Combine(folder.Path, "preferences.json.new"));
            Preferences.SetInt("window_width", 1056);
            Preferences.SaveBesideGame();
            Preferences.SetInt("window_height", 594);
            Preferences.Save();
            // With the obstacle gone before the game ends, the save at the end has to write both
            // values, although neither has been set again since.
            obstacle.Delete();
        }
        var saved = folder.Read("preferences.json");
        Assert.Contains("\"window_width\":\"1056\"", saved);
        Assert.Contains("\"window_height\":\"594\"", saved);
    }

    [Fact]
    public void AFileInUseByAnotherProgramLosesNothing()
    {
        using (folder.Play())
        {
            Persistence.SetFeedbackCounter(1);
            Persistence.SaveAll();
        }
        // The second run adds a rank to what the first has saved, so the saves hold counter 1 and
        // rank A before the slot is locked.
        using (folder.Play())
        {
            Persistence.SetLevelRankInternal(Level.SVT, Rank.A);
            Persistence.SaveAll();
        }
        // FileShare.None keeps the game from opening the slot, as another program would.
        var held = new FileStream(Path.Combine(folder.Path, "slot0.zvsave"), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        using (folder.Play())
        {
            // The slot couldn't be read, so the rank appears as not passed. Saving this state over
            // the file would lose the A.
            Assert.False(Persistence.GetLevelRank(Level.SVT).passed);
            Persistence.SetFeedbackCounter(2);
            Persistence.SaveAll();
            held.Dispose();
            // Once the file is free, saving joins both sides: rank A comes from the disk, and
            // counter 2, set while it was held, stays.
            Persistence.SaveAll();
            Assert.Equal((Rank.A, 2), ((int)Persistence.GetLevelRank(Level.SVT), Persistence.GetFeedbackCounter()));
        }
        // A file that can't be opened must not be taken for a damaged one and moved away.
        Assert.DoesNotContain(folder.Files, f => f.StartsWith("corrupted"));
        using (folder.Play())
            Assert.Equal((Rank.A, 2), ((int)Persistence.GetLevelRank(Level.SVT), Persistence.GetFeedbackCounter()));
    }

    [Fact]
    public void AnotherCopyOfTheGameDoesNotBringBackWhatWasReset()
    {
        using var game = folder.Play();
        Persistence.SetGlobalVolume(5);
        Persistence.SaveAll();
        // Stands for another copy that has changed the volume from 5 to 7 since the last save
        // here.
        folder.Write("settings.zvsave", folder.Read("settings.zvsave").Replace("\"global_volume\":5", "\"global_volume\":7"));
        Persistence.globalVolume.Reset();
        Persistence.SaveAll();
        // Reset removes the key, and this removal has to count as a change of its own. If the save
        // treated the key as merely unknown here, it would take the 7 back from the file.
        Assert.DoesNotContain("global_volume", folder.Read("settings.zvsave"));
    }

    [Fact]
    public void AnUpgradedSlotIsSavedBeforeTheSettingsForgetTheirRelease()
    {
        folder.Write("settings.zvsave", "{\"version\":8}");
        folder.Write("slot0.zvsave", "{\"version\":8,\"Level_BeansHopper_score\":35}");
        using var game = folder.Play();
        // Nothing in the test saves, so the start itself has written both files. The version in
        // the settings decides whether scores are converted. Were it raised to 42 while the slot
        // stayed unsaved, the next start would leave the score of 35 unconverted.
        Assert.Contains("\"version\":42", folder.Read("settings.zvsave"));
        Assert.Contains("\"Level_BeansHopper_rank\":\"B+\"", folder.Read("slot0.zvsave"));
        Assert.Contains("\"Level_HelpingHands_rank\"", folder.Read("slot0.zvsave"));
    }

    [Fact]
    public void AFileReadOnItsFirstUseKeepsWhatIsSetInIt()
    {
        using var game = folder.Play();
        Persistence.SaveAll();
        PlayerPrefsJson.ClearAllFiles();
        // After ClearAllFiles this setter is the first to use the settings. The file has to be
        // read before the value is set, or reading it would overwrite the value.
        Persistence.SetReducePixelFontUsage(true);
        Assert.True(Persistence.GetReducePixelFontUsage());
    }

    [Fact]
    public void WithoutAUsableBackupTheSlotStartsEmptyAndBothFilesAreKept()
    {
        folder.Write("slot1.zvsave", "nonsense, nonsense");
        folder.Write("slot1.zvsave.old", "more nonsense");
        using var game = folder.Play();
        // The slot and its backup are both unreadable, and each is kept under a name of its own.
        Assert.Equal(2, folder.Files.Count(f => f.StartsWith("corrupted_slot1_")));
        Assert.Empty(Persistence.slotPrefs[1].dict!);
        // With no backup to fall back on the loss is Everything, where a usable backup gives
        // LastSitting.
        Assert.Equal(SaveLoss.Everything, PlayerPrefsJson.TakeLoss());
    }

    [Fact]
    public void AFolderThatCannotBeWrittenCostsALineInTheLog()
    {
        folder.Write("settings.zvsave", "{\"version\":42,\"music_volume\":3}");
        // A folder has the name of the new file, so the file can't be written, whatever the user's rights are.
        Directory.CreateDirectory(Path.Combine(folder.Path, "settings.zvsave.new"));
        // The backup's new file is blocked in the same way, so neither of the two can be written.
        Directory.CreateDirectory(Path.Combine(folder.Path, "settings.zvsave.old.new"));
        using var game = folder.Play();
        Persistence.SetMusicVolume(4);
        Persistence.generalPrefs.Save();
        // A failed save throws nothing and keeps the new volume in memory, while the file below
        // still has its old, complete content.
        Assert.Equal(4, Persistence.GetMusicVolume());
        Assert.Contains("\"music_volume\":3", folder.Read("settings.zvsave"));
        Assert.Contains(game.Lines, l => l.StartsWith("Error") && l.Contains("settings.zvsave"));
    }

    [Fact]
    public void NumbersReadBackByTheRuleOfTheFile()
    {
        using var game = folder.Play();
        var prefs = Persistence.generalPrefs;
        prefs.Set("whole", 2.0f);
        prefs.Set("half", 1.5f);
        prefs.Set("tiny", 0.00001f);
        prefs.Set("endless", float.PositiveInfinity);
        prefs.Set("text", "tab\t \"quoted\" 熱");
        prefs.Save();
        // Reads the file into a separate object, so the values below come from the written text
        // and not from memory.
        Assert.True(PlayerPrefsJson.LoadFile(PlayerPrefsJson.FileType.Settings, loadBackup: false, out var read));
        Assert.Equal((2f, 2), (read.GetFloat("whole", 0), read.GetInt("whole", 0)));
        // 1.5 is no whole number, so GetInt returns the given default of 7, whereas 2.0 above can
        // be read as either type.
        Assert.Equal((1.5f, 7), (read.GetFloat("half", 0), read.GetInt("half", 7)));
        // The result is 0 and not the default of 9, so the key is in the file. A number as tiny as
        // 0.00001 and an infinite one both read back as 0.
        Assert.Equal(0, read.GetFloat("tiny", 9));
        Assert.Equal(0, read.GetFloat("endless", 9));
        Assert.Equal("tab\t \"quoted\" 熱", read.GetString("text", null));
    }

    [Fact]
    public void ReadingOldValuesKeepsThemInTheirBounds()
    {
        folder.Write(
            "settings.zvsave",
            """
            {"version":42,"flash_intensity":250,"background_dimming":-5,"panning_strength_2P":10,"music_volume":1.5,
             "defibrillator_p1":"hard","defibrillator_p2":"9","window_movement":"Off"}
            """
        );
        using var game = folder.Play();
        // 250 is cut to 100, -5 is raised to 0 and a panning of 10 is raised to 40. The music
        // volume of 1.5 isn't whole, so 10 takes its place.
        Assert.Equal(
            (100, 0, 40, 10),
            (
                Persistence.GetFlashIntensity(),
                Persistence.GetBackgroundDimming(),
                Persistence.GetPanningStrength2P(),
                Persistence.GetMusicVolume()
            )
        );
        // The name of a mode is matched whatever its case, so "hard" is Hard, while "9" names no
        // mode and gives Normal.
        Assert.Equal((DefibMode.Hard, DefibMode.Normal), (Persistence.GetDefibrillatorP1(), Persistence.GetDefibrillatorP2()));
        Assert.Equal(WindowMovement.Simulate, Persistence.GetWindowMovement());
    }

    /// <summary>
    /// In the first case the second player has no offset and takes the 0.07 of the first. In the
    /// second, "?" is no number, so the first player gets 0.08 instead of zero, and the stored 0.1
    /// of the second player stays.
    /// </summary>
    [Theory]
    [InlineData("{\"version\":1,\"calibration_v\":0.05,\"calibration_i\":0.07}", 0.07f, 0.07f)]
    [InlineData("{\"version\":42,\"calibration_v\":0.05,\"calibration_i\":\"?\",\"calibration_i_P2\":0.1}", 0.08f, 0.1f)]
    public void AMissingOffsetIsNoReasonToMissEveryBeat(string settings, float first, float second)
    {
        folder.Write("settings.zvsave", settings);
        using var game = folder.Play();
        Assert.Equal((first, second), (ZVCalibration.calibration_i, ZVCalibration.calibration_i_P2));
    }

    [Fact]
    public void TheWindowsStateStaysOutOfTheSettings()
    {
        using (folder.Play())
        {
            Persistence.SetIsFullscreen(true);
            Persistence.SetWindowXPosition(-40);
            // Deleting the saved data must not move the window or take it out of fullscreen. The
            // position is negative because a window may begin left of the main screen.
            Persistence.DeleteSavedData();
            Assert.Equal((true, -40), (Persistence.GetIsFullscreen(), Persistence.GetWindowXPosition()));
        }
        using (folder.Play())
            Assert.Equal((true, -40), (Persistence.GetIsFullscreen(), Persistence.GetWindowXPosition()));
    }

    /// <summary>
    /// A score of 35 replaces the stored D with B+ if the settings are of version 8. With settings
    /// of version 9 the D stays, although the slot file still says 8: the version of the settings
    /// decides.
    /// </summary>
    [Theory]
    [InlineData(8, 35, "B+")]
    [InlineData(8, 61, "S+")]
    [InlineData(9, 35, "D")]
    public void ScoresBecomeRanks(int release, int score, string rank)
    {
        folder.Write("settings.zvsave", $"{{\"version\":{release}}}");
        folder.Write("slot0.zvsave", $"{{\"version\":8,\"Level_BeansHopper_score\":{score},\"Level_BeansHopper_rank\":\"D\"}}");
        using var game = folder.Play();
        Assert.Equal(rank, Persistence.GetLevelRank(Level.BeansHopper).ToString());
    }

    [Fact]
    public void RanksOfCustomLevelsMoveToTheSettings()
    {
        folder.Write("settings.zvsave", "{\"version\":11}");
        // The part after the name is the speed, and without one it is 1. So 5 becomes S at normal
        // speed and 3 becomes B at 1.5, while "fast" is no number and costs a line in the log.
        folder.Write("slot0.zvsave", "{\"version\":11,\"CustomLevel_abc\":5,\"CustomLevel_abc_1.5\":3,\"CustomLevel_abc_fast\":4}");
        using var game = folder.Play();
        Assert.Equal(
            ("S", "B"),
            (Persistence.GetCustomLevelRank("abc", 1).ToString(), Persistence.GetCustomLevelRank("abc", 1.5f).ToString())
        );
        // The key that couldn't be converted leaves the slot as well, so it isn't tried again at
        // the next start.
        Assert.DoesNotContain(Persistence.slotPrefs[0].dict!.Keys, k => k.StartsWith("CustomLevel_"));
        Assert.Contains(game.Lines, l => l.StartsWith("CLS rank error at: CustomLevel_abc_fast"));
    }

    /// <summary>
    /// Settings of version 39 without a choice turn narration off, but a stored true is respected.
    /// From version 40 on, a missing key means the usual value, true.
    /// </summary>
    [Theory]
    [InlineData("{\"version\":39}", false)]
    [InlineData("{\"version\":39,\"narration\":true}", true)]
    [InlineData("{\"version\":40}", true)]
    public void WhoKnowsTheGameIsNotSpokenTo(string settings, bool speaks)
    {
        folder.Write("settings.zvsave", settings);
        // The progress lies in the second slot, so looking at the first alone wouldn't find it.
        folder.Write("slot1.zvsave", "{\"version\":39,\"Level_OrientalInsomniac_rank\":\"B\"}");
        using var game = folder.Play();
        Assert.Equal(speaks, Persistence.GetNarration());
    }

    [Fact]
    public void TheFirstReleasesSaveIsTakenOver()
    {
        folder.Write(
            "ZVdata.zvsave",
            """
            {"playerPrefKeyList":[{"key":"first_time_1","value":"0","type":"Bool"},{"key":"latency","value":"0.25","type":"Float"},
             {"key":"music_volume","value":"4","type":"Int"},{"key":"language","value":"German","type":"String"}]}
            """
        );
        using (folder.Play())
        {
            Persistence.ConvertOldSave();
            // Values are text with a type beside them in this format, so "0" of type Bool has to
            // arrive as false.
            Assert.False(Persistence.GetFirstTimePlaying());
            Assert.Equal((4, SystemLanguage.German), (Persistence.GetMusicVolume(), Persistence.GetLanguage()));
        }
        Assert.Contains("ZVdata_old.zvsave", folder.Files);
        // A second old save that can't be read must change nothing, so the volume of 4 stays. It
        // is kept too, and as ZVdata_old.zvsave exists by now, it gets a 0 after its name.
        folder.Write("ZVdata.zvsave", "broken");
        using (folder.Play())
        {
            Persistence.ConvertOldSave();
            Assert.Equal(4, Persistence.GetMusicVolume());
        }
        Assert.Contains("ZVdata_old0.zvsave", folder.Files);
    }
}
