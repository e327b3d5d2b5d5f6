using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The ward as a player uses it: from the title into the ward, into a level, and back.</summary>
public sealed class WardTests : MenuPlay
{
    private static scnLevelSelect Ward => scnLevelSelect.instance!;

    [Fact]
    public void Keys_lead_from_the_title_through_the_ward_into_a_level_and_back()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        Assert.Equal("1-1", Ward.selectedEntity.id);
        // The first press opens the details of the patient, the second one starts the level.
        Press(Key.Space, 1);
        Assert.True(Ward.heartMonitor.visible);
        Press(Key.Space);
        Assert.True(Game.Until(() => SceneName == GC.SceneGame, 6));
        Assert.Equal(nameof(Level.OrientalTechno), scnGame.internalIdentifier);

        Persistence.SetLevelRank(Level.OrientalTechno, Rank.A);
        scnBase.GoToLevelSelect();
        Wait(1);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
        Assert.Equal("1-1", Ward.selectedEntity.id);
        Assert.Contains(Ward.signs.rows, static row => row.Contains(">A<"));
        Assert.False(ZVUtils.Locked(Level.OrientalDubstep));
    }

    private void OpenWard(params (Level Level, int Rank)[] ranks)
    {
        Start(GC.SceneMainMenu);
        Persistence.currentSlotIndex = 0;
        Persistence.SetFirstTimePlaying(false);
        Persistence.SetDidCalibration(true);
        foreach (var (level, rank) in ranks)
            Persistence.SetLevelRank(level, rank, force: true);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        Wait(1);
        // The title, the options, the slot and its start
        Press(Key.Space, Key.Space, Key.Space, Key.Space);
        Assert.True(Game.Until(() => SceneName == GC.SceneLevelSelect, 5));
        Wait(1);
    }
}
