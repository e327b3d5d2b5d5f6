/*
 * Checks who is hurt, what is thrown and what is overheard in levels that are mostly played to a
 * given bar. Presses come from Auto or from PressAt, and some tests leave them out to cause
 * misses. Several conditions given to Until do work of their own: they run repeatedly during the
 * song and press or collect the beats that have turned up since.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class Act5Tests
{
    [Fact]
    public void Whoever_holds_on_into_an_empty_bar_overhears_something_and_makes_no_mistake()
    {
        const double longer = 1.5;
        using var play = new Play(nameof(Level.AthleteTherapy)).Begin();
        var known = new HashSet<Beat>();
        var heard = false;
        play.Until(
            () =>
            {
                // Add returns false for a beat that is already known, so a beat is pressed once
                // although it stays in the list for many frames.
                foreach (var beat in play.Scene.beats.Where(b => b.player == ZVPlayer.P1 && known.Add(b)))
                {
                    var held = beat.isHeldClap ? beat.releaseTime - beat.inputTime : 0.05;
                    // The hold in bar 6 lasts 1.5 seconds past its release and so reaches into the
                    // empty bar. Other holds end on time, and plain beats get a short tap of 0.05.
                    if (beat.isHeldClap && beat.bar == 6)
                        held += longer;
                    play.PressAt(play.Since(beat.inputTime), held);
                }
                // The line may be over before bar 8, so having heard it once is remembered.
                heard |= ZVInk.mainDialogue is { isPlaying: true, currentKnot: "heard_1" };
                return play.Clock.barNumber == 8;
            },
            60
        );
        Assert.True(heard);
        Assert.Equal(0, play.Mistakes);
    }

    [Fact]
    public void A_cup_that_the_samurai_misses_hurts_the_batter()
    {
        const int barAfterFirstCups = 39;
        using var play = new Play(nameof(Level.AthleteFinale)).Begin();
        // Nobody presses here, so the cups are missed. They must count against row 0, the batter,
        // and leave row 1 at zero.
        play.Until(() => play.Clock.barNumber == barAfterFirstCups, 60);
        Assert.Equal(0, play.Scene.rows[1].ent!.rowMisses);
        Assert.True(play.Scene.rows[0].ent!.rowMisses > play.Scene.rows[0].ent!.row.mistakeWeight);
    }

    [Fact]
    public void Cups_that_one_player_misses_hurt_nobody_on_the_other_side()
    {
        const int barAfterFirstCups = 39;
        using var play = new Play(nameof(Level.AthleteFinale), settings: "switcherTwoPlayer=1").Begin();
        var known = new HashSet<Beat>();
        play.Until(
            () =>
            {
                // Only the beats of P2 are pressed and those of P1 go by. Row 0 must then have
                // misses and row 2 none.
                foreach (var beat in play.Scene.beats.Where(b => b.player == ZVPlayer.P2 && known.Add(b)))
                    play.PressAt(play.Since(beat.inputTime), key: Play.P2);
                return play.Clock.barNumber == barAfterFirstCups;
            },
            60
        );
        Assert.Equal(0, play.Scene.rows[2].ent!.rowMisses);
        Assert.NotEqual(0, play.Scene.rows[0].ent!.rowMisses);
    }

    [Fact]
    public void Two_batters_who_hit_the_same_balls_have_the_same_score()
    {
        using var play = new Play(nameof(Level.LuckyBreak), settings: "switcherTwoPlayer=1").Begin();
        DebugSettings.instance.Auto = true;
        play.Until(static () => ZVBase.conductor.barNumber == 6, 60);
        var stadium = play.Scene.rooms[0].athleteWard!;
        // Two scores of zero would be equal as well, so a hit has to have counted first.
        Assert.NotEqual(0, stadium.currentHomeScore);
        Assert.Equal(stadium.currentHomeScore, stadium.currentGuestScore);
    }

    [Theory]
    [InlineData("1")]
    [InlineData("2")]
    public void Balls_fly_to_the_batter_and_cups_to_the_samurai_at_every_speed(string speed)
    {
        const int barAfterMixedBars = 63;
        using var play = new Play(nameof(Level.AthleteFinale), settings: "switcherGameSpeed=" + speed).Begin();
        DebugSettings.instance.Auto = true;
        var beats = new HashSet<Beat>();
        var thrown = new HashSet<GameObject>();
        play.Until(
            () =>
            {
                beats.UnionWith(play.Scene.beats);
                // Inactive sprites are included, and the set outlives a single frame, so something
                // thrown early still counts at the end. Several sprites on one object count once.
                thrown.UnionWith(play.Scene.rooms[0].GetComponentsInChildren<SheetSprite>(true).Select(static c => c.gameObject));
                return play.Clock.barNumber == barAfterMixedBars;
            },
            100
        );
        // One ball for each beat of row 0 and one cup for each beat of row 1. A wrong object at
        // either speed upsets both sums.
        Assert.Equal(beats.Count(static b => b.rowID == 0), thrown.Count(static t => t.name == "Baseball"));
        Assert.Equal(beats.Count(static b => b.rowID == 1), thrown.Count(static t => t.name == "Thrown Cup"));
    }

    [Fact]
    public void The_oldest_afterimage_makes_room_for_the_next()
    {
        using var play = new Play(nameof(Level.Freezeshot)).Begin();
        var images = Afterimages.Make(2, filmedRoom: 2, shownInRoom: 3);
        // No interval has been set yet. Switching on must then show nothing and complain once.
        images.Toggle(true);
        Assert.DoesNotContain(images.afterimageRenderers, static quad => quad.visible);
        Assert.Single(play.Complaints);

        images.pasteIntervalSeconds = 0.5f;
        images.Toggle(true);
        // Two whole intervals of 0.5 fit into 1.2 seconds, as many as there are images. The index
        // must still point to one of the two.
        play.RunTo(play.Now + 1.2);
        Assert.Equal(1, images.currentTextureIndex);
    }

    [Fact]
    public void A_ball_that_was_hit_flies_on_at_the_same_speed()
    {
        using var play = new Play(nameof(Level.AthleteFinale)).Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Hits.Count == 1, 60));
        var ball = play.Scene.rooms[0].GetComponentsInChildren<Perspective2DSprite>().Single(static b => b.gameObject.name == "Baseball");
        var heights = new List<float>();
        for (var i = 0; i < 20; i++)
        {
            play.Frame();
            heights.Add(ball.position.Y);
        }
        // Both differences span ten frames, one from the start and one up to the end. At a steady
        // speed they are equal, while a ball that slows down or speeds up would miss the tolerance
        // of 1.
        Assert.Equal(heights[10] - heights[0], heights[19] - heights[9], 1f);
    }
}
