/*
 * Checks how level ranks, game results, slots and first-start calibration behave behind the static
 * Persistence, Rank and ZVCalibration classes. Tests that need saved state start a game on their
 * own folder with folder.Play() before they touch Persistence, and it ends with the test. Because
 * that state is static, a test sets the slot, platform or earlier rank it relies on itself.
 */
using Xunit;

namespace Zomvara.Game.Tests.Core;

public sealed class ProgressTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// An equal rank counts as stored too: B over B returns true, while B over B+ returns false.
    /// </summary>
    [Theory]
    [InlineData("B+", Rank.B, false)]
    [InlineData("B", Rank.Bplus, true)]
    [InlineData("B", Rank.B, true)]
    [InlineData("B-", Rank.B, true)]
    [InlineData("S-", Rank.Aplus, false)]
    [InlineData("NotAvailable", Rank.NotFinished, true)]
    public void OnlyABetterRankIsStored(string before, int rank, bool stored)
    {
        using var game = folder.Play();
        Persistence.SetLevelRankInternal(Level.Lofi, Rank.FromString(before));
        Assert.Equal(stored, Persistence.SetLevelRank(Level.Lofi, rank));
        // A refused rank must also leave the earlier text in place, which the return value alone
        // wouldn't show.
        Assert.Equal(stored ? new Rank(rank).ToString() : before, Persistence.GetLevelRank(Level.Lofi).ToString());
    }

    [Fact]
    public void TheFirstPassIsNoted()
    {
        using var game = folder.Play();
        Persistence.SetLevelRank(Level.Lofi, Rank.NotFinished);
        Assert.Equal(GameResult.LevelHasntBeenPassed, Persistence.GetGameResult());
        Persistence.SetLevelRank(Level.Lofi, Rank.B);
        Assert.Equal(GameResult.LevelJustPassed, Persistence.GetGameResult());
        // NotFinished is no pass, so B was the first one. The result is overwritten here to show
        // that S, a later pass, doesn't announce LevelJustPassed again.
        Persistence.SetGameResult(GameResult.PlayerQuitLevel);
        Persistence.SetLevelRank(Level.Lofi, Rank.S);
        Assert.Equal(GameResult.PlayerQuitLevel, Persistence.GetGameResult());
    }

    [Fact]
    public void EmptyingTheStoryLeavesOtherSlotsAlone()
    {
        using var game = folder.Play();
        Persistence.SetLevelRankInternal(Level.Lofi, Rank.S);
        // Calls without a slot argument work on currentSlotIndex, so from here slot 1 is filled
        // and emptied while slot 0 keeps its S.
        Persistence.currentSlotIndex = 1;
        Persistence.SetLevelRankInternal(Level.Lofi, Rank.A);
        Persistence.ToggleLevelsState(false);
        Assert.Equal(Rank.NotAvailable, (int)Persistence.GetLevelRank(Level.Lofi));
        Assert.Equal(Rank.S, (int)Persistence.GetLevelRank(Level.Lofi, twoPlayer: false, 0));
    }

    [Fact]
    public void AllLevelsPerfectAreAHundredPercent()
    {
        using var game = folder.Play();
        Assert.NotEmpty(GC.levelMetadata);
        foreach (var level in Enum.GetValues<Level>())
            Persistence.SetLevelRankInternal(level, Rank.Splus);
        Assert.Equal(100, Persistence.GetGameCompletion().percentCompletion, 3);
    }

    [Fact]
    public void ACopiedSlotIsItsOwn()
    {
        using var game = folder.Play();
        Persistence.SetLevelRankInternal(Level.Lofi, Rank.S);
        Persistence.Copy(0, 2, copySleeveSprites: false);
        // Changes slot 0 after the copy. If both slots shared one dictionary, slot 2 would now
        // read F.
        Persistence.SetLevelRankInternal(Level.Lofi, Rank.F);
        Assert.Equal("S", Persistence.GetLevelRank(Level.Lofi, twoPlayer: false, 2).ToString());
    }

    [Fact]
    public void RanksKeepTheirTexts()
    {
        // Runs from -20 to 20, so the gaps between the valid ranges are covered: 7, for example,
        // has to come back as F.
        foreach (var value in Enumerable.Range(-20, 41))
        {
            var rank = new Rank(value);
            Assert.Equal(
                value is >= -15 and <= -10 or >= -3 and <= 5 or >= 10 and <= 15 ? value : Rank.F,
                (int)Rank.FromString(rank.ToString())
            );
        }
        // Parsing heeds the case, so "b" gives 0 where "B-" gives -13, and null gives 0 instead of
        // throwing.
        Assert.Equal((-13, 0, 0), ((int)Rank.FromString("B-"), (int)Rank.FromString("b"), (int)Rank.FromString(null)));
        Assert.True(new Rank(Rank.Bminus).passed);
        Assert.False(new Rank(Rank.NotFinished).passed);
        Assert.Equal(
            (-1, 0, 5, 0),
            (
                new Rank(Rank.NotAvailable).ComparativeInt,
                new Rank(Rank.Fminus).ComparativeInt,
                new Rank(Rank.Splus).ComparativeInt,
                new Rank(7).ComparativeInt
            )
        );
        // Neither call changes its rank here: NotAvailable gets no plus, and A+ doesn't become A-.
        Assert.Equal((Rank.NotAvailable, Rank.Aplus), ((int)new Rank(Rank.NotAvailable).ToPlus(), (int)new Rank(Rank.Aplus).ToMinus()));
    }

    [Theory]
    [InlineData(Platform.Windows, 0.6f, 0.09f, 0.12f)]
    [InlineData(Platform.Linux, 0.6f, 0.09f, 0.12f)]
    [InlineData(Platform.Mac, 0.6f, 0.02f, 0.05f)]
    [InlineData(Platform.Android, 1.0f, 0.23f, 0.23f)]
    [InlineData(Platform.iOS, 1.0f, 0.05f, 0.07f)]
    [InlineData(Platform.Switch, 0.6f, 0.04f, 0.06f)]
    public void AFirstStartTakesThePresetsOfItsPlatform(Platform platform, float latency, float visual, float input)
    {
        using var game = folder.Play();
        // The start has already run Setup, so the settings are emptied and the platform is set
        // before it runs again.
        Persistence.generalPrefs.dict = [];
        ZVBase.platform = platform;
        ZVCalibration.Setup();
        Assert.Equal((latency, visual), (ZVCalibration.latency, ZVCalibration.calibration_v));
        Assert.Equal(input, ZVCalibration.calibration_i, 5);
        Assert.Equal(ZVCalibration.calibration_i, ZVCalibration.calibration_i_P2);

        // The second Setup replaces the assigned 0.8 with the preset but keeps the second player's
        // stored step: on Windows 0.12 becomes 0.13 and stays so.
        ZVCalibration.latency = 0.8f;
        ZVCalibration.IncreaseCalibrationP2();
        ZVCalibration.Setup();
        Assert.Equal(latency, ZVCalibration.latency);
        Assert.Equal(input + 0.01f, ZVCalibration.calibration_i_P2, 5);
    }
}
