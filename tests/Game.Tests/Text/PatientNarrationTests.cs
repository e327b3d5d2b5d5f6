/*
 * Tests what the narration says about patients: their arrival, their skipped beats, their health
 * and the loss of a level. Each test sets up a small level with PlayedRows or Play, then calls
 * Narration or changes the misses of the rows. Texts come out as time passes in the game, so
 * frames are run before Speech.Spoken is checked.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Texts;

public sealed class PatientNarrationTests
{
    /// <summary>
    /// An x in the pattern is a skipped beat, counted from 1, so "-x--x-" gives beats 2 and 5. A
    /// length of 7 goes unsaid while 5 is named. Leaving and going online mention neither length
    /// nor beats.
    /// </summary>
    [Theory]
    [InlineData(RowType.Classic, NarrateInfoType.Connect, 7, "------", "Samurai is connected. No beats are skipped. ")]
    [InlineData(RowType.Classic, NarrateInfoType.Connect, 5, "-x--x-", "Samurai is connected. Row of 5 beats. Beats 2 5 are skipped. ")]
    [InlineData(RowType.Classic, NarrateInfoType.Disconnect, 5, "-x--x-", "Samurai leaves. ")]
    [InlineData(RowType.Oneshot, NarrateInfoType.Online, 5, "-x--x-", "Zuda treats Samurai and is online. ")]
    public void APatientIsIntroduced(RowType type, NarrateInfoType what, int length, string pattern, string said)
    {
        using var rows = new Rhythm.PlayedRows(type: type);
        Narration.NarrateRowInfo(rows.Game.rows[0], what, customPattern: pattern, customRowLength: length);
        rows.Frame();
        Assert.Equal(said, Speech.Spoken[^1]);
        // With two players the same sentence is expected again, with the player in front.
        GC.twoPlayerMode = true;
        Narration.NarrateRowInfo(rows.Game.rows[0], what, customPattern: pattern, customPlayer: ZVPlayer.P2, customRowLength: length);
        rows.Frame();
        Assert.Equal("Player two " + said, Speech.Spoken[^1]);
    }

    [Fact]
    public void A_name_and_the_beats_are_told_apart()
    {
        using var rows = new Rhythm.PlayedRows();
        Narration.NarrateRowInfo(rows.Game.rows[0], NarrateInfoType.Connect, soundOnly: true, customPattern: "-x----");
        rows.Frame();
        // With soundOnly the connection is not mentioned, and the full stop keeps the name from
        // running into the beats.
        Assert.Equal("Samurai. Beat 2 is skipped. ", Speech.Spoken[^1]);
    }

    [Fact]
    public void Of_health_only_the_newest_is_said_and_a_lost_level_at_once()
    {
        using var rows = new Rhythm.PlayedRows(
            rows: 2,
            level: static l =>
            {
                l.levelType = LevelType.Boss;
                // With 10 misses to the crack, each miss costs 10 percent: 1 leaves 90, 3 leave 70
                // and 4 leave 60.
                l.missesToCrackHeart = 10;
            }
        );
        GC.twoPlayerMode = true;
        rows.Game.rows[0].multiplayer = ZVPlayer.P1;
        rows.Game.rows[1].multiplayer = ZVPlayer.P2;
        var bars = rows.Game.hpController;
        bars.Setup();
        bars.Show(show: true, 1);
        rows.Frame();

        // No voice is set, so nothing tells when a text has been said.
        Miss(1);
        // Patient one's 90 percent is already out, while the text on patient two still waits.
        // Newer figures replace the waiting ones, so 80 percent is never said and both patients go
        // on with 70.
        Miss(2);
        Miss(3);
        // Gives the two waiting texts time to be said before the next miss.
        rows.RunTo(rows.Now + 8);
        // The new figure follows a text on patient one and comes as a bare "60%. ". The one for
        // patient two is still waiting when the level is lost, and is never said.
        Miss(4);
        var gameOver = ZVString.Get("status.gameOver") + ". ";
        rows.Game.FailLevel(null);
        rows.RunTo(rows.Now + 2.5);
        string[] said =
        [
            "Patient one has 90 percent health. ",
            "Patient two has 70 percent health. ",
            "Patient one has 70 percent health. ",
            "60%. ",
            gameOver,
        ];
        Assert.Equal(said, Speech.Spoken);

        // Takes the total of misses and not an addition, and sets it for both rows, so each call
        // has news of both patients.
        void Miss(int misses)
        {
            rows.Game.rows[0].ent!.rowMisses = rows.Game.rows[1].ent!.rowMisses = misses;
            bars.RefreshBars(playRecoverySound: false);
            rows.Frame();
        }
    }

    /// <summary>Only the beats are said when the same row changes its sound again. A new level begins anew.</summary>
    [Fact]
    public void EveryLevelNamesItsFirstPatient()
    {
        using var play = new Play(LevelTexts.Write(67, rows: "{ \"row\": 0, \"rowType\": \"Classic\", \"character\": \"Samurai\" }"));
        string[] said = [Announce(), Announce()];
        var first = play.Scene;
        first.Restart();
        // The restart takes some frames, and until then the old scene may still be the instance,
        // so a different one is waited for.
        Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != first, 20));
        play.WaitForLevel();
        // The third announcement is made here, after the restart, and must name the patient again.
        Assert.Equal([true, false, true], [.. said.Append(Announce()).Select(static s => s.Contains("Samurai", StringComparison.Ordinal))]);

        // Returns only what was said in the half second after the call. The condition is never
        // true, so Until runs for the whole time.
        string Announce()
        {
            var before = Speech.Spoken.Count;
            Narration.NarrateRowInfo(play.Scene.rows[0], NarrateInfoType.Update, soundOnly: true);
            play.Until(static () => false, mostSeconds: 0.5);
            return string.Concat(Speech.Spoken.Skip(before));
        }
    }
}
