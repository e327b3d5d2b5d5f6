/*
 * Checks the late levels: how mistakes are shared between rows and players, how the credits
 * scroll, and where rooms and windows end up after a defeat, a restart or a change of level.
 * Mistakes are handed in through OnMistakeOrHeal or Play.Answer instead of being played. Tests of
 * late bars set scnGame.lastBarDiedAt before Begin, which lets the level start near that
 * checkpoint, and wait until the clock has stopped scrubbing. After a restart or a change of
 * level, play.Scene is another scene, so the old one is kept for comparison.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class Act7Tests
{
    /// <summary>The limit itself still ranks, and the mistake that goes past it is the last one allowed.</summary>
    [Fact]
    public void The_locked_door_counts_the_mistakes_of_all_rows_together()
    {
        using var play = new Play(nameof(Level.Bitterness)).Begin();
        play.RunTo(1);
        var level = play.Scene.currentLevel;
        var limit = level.missesToCrackHeart;
        // The mistakes alternate between rows 0 and 2, and there is one more than the limit. With
        // a limit of 10, eleven are survived and the twelfth fails, although neither row has more
        // than seven.
        for (var i = 0; i <= limit; i++)
            play.Scene.OnMistakeOrHeal(0, 1, play.Scene.rows[i % 2 * 2]);
        Assert.False(level.failedLevel);
        play.Scene.OnMistakeOrHeal(0, 1, play.Scene.rows[0]);
        Assert.True(level.failedLevel);
    }

    /// <summary>Nothing else shows there how many mistakes are left.</summary>
    [Theory]
    [InlineData(Level.Bitterness, 2)]
    [InlineData(Level.PaigesReckoning, 1)]
    public void Where_all_mistakes_count_together_every_heart_shows_them(Level name, int secondRow)
    {
        using var play = new Play(name.ToString(), settings: "switcherTwoPlayer=1").Begin();
        play.RunTo(1);
        var level = play.Scene.currentLevel;
        scrHeart[] hearts = [play.Scene.rows[0].ent!.heart, play.Scene.rows[secondRow].ent!.heart];
        // One mistake less than the limit is made, shared between the two rows, so neither row has
        // enough of its own for the last crack.
        for (var i = 1; i < level.missesToCrackHeart; i++)
        {
            var row = play.Scene.rows[i % 2 * secondRow];
            play.Scene.OnMistakeOrHeal(0, 1, row);
            // Only the heart of the row that made the mistake is advanced here. The other has to
            // follow from the common count, and both must end on their last frame.
            row.ent!.CrackAdvance(1, ignoreBoss2Hack: false);
        }
        Assert.All(hearts, static heart => Assert.Equal(heart.animator.frameCount - 1, heart.prevCrackFrame));
    }

    /// <summary>The partner has left the room. Only the first three missed beats count.</summary>
    [Theory]
    [InlineData(Level.Bitterness)]
    [InlineData(Level.PaigesReckoning)]
    [InlineData(Level.Montage)]
    [InlineData(Level.Montage2)]
    public void Where_all_mistakes_count_together_nobody_loses_by_those_of_the_other(Level name)
    {
        using var play = new Play(name.ToString(), settings: "switcherTwoPlayer=1").Begin();
        play.RunTo(1);
        var level = play.Scene.currentLevel;
        var limit = level.missesToCrackHeart;
        // With a limit of 10, these 30 misses count as 3. The eight late presses that follow make
        // 11, which is still allowed, and one more fails.
        play.Answer(ZVPlayer.P2, OffsetType.Missed, 3 * limit);
        // The mistake that goes past the limit is the last one allowed.
        play.Answer(ZVPlayer.P1, OffsetType.VeryLate, limit - 3 + 1);
        Assert.False(level.failedLevel);
        play.Answer(ZVPlayer.P1, OffsetType.VeryLate, 1);
        Assert.True(level.failedLevel);
    }

    /// <summary>Each press of a small child shows that the seat isn't empty, so the next missed beats count again.</summary>
    [Theory]
    [InlineData(Level.Bitterness)]
    [InlineData(Level.PaigesReckoning)]
    [InlineData(Level.Montage)]
    [InlineData(Level.Montage2)]
    public void Whoever_presses_well_wins_beside_somebody_who_hits_every_sixth_beat(Level name)
    {
        const int beats = 200;
        using var play = new Play(name.ToString(), settings: "switcherTwoPlayer=1").Begin();
        play.RunTo(1);
        // P1 is late on 17 of the 200 beats. P2 hits 34 and misses 166, in runs of five. Counting
        // three of each run would add 100 mistakes, so frequent returns must not make the misses
        // of P2 decide the fight.
        for (var beat = 0; beat < beats; beat++)
        {
            play.Answer(ZVPlayer.P1, beat % 12 == 0 ? OffsetType.VeryLate : OffsetType.Perfect);
            play.Answer(ZVPlayer.P2, beat % 6 == 0 ? OffsetType.Perfect : OffsetType.Missed);
        }
        Assert.False(play.Scene.currentLevel.failedLevel);
    }

    [Fact]
    public void Zureda_comes_back_from_behind_the_counter_and_the_ward_moves_in_its_own_room()
    {
        using var play = new Play(nameof(Level.Bitterness)).Begin();
        play.RunTo(1);
        var level = (Level_Bitterness)play.Scene.currentLevel;
        var zureda = play.Scene.rows[2].ent!.character.GetComponent<SpriteRenderer>()!;
        // Remembered before the first move, because coming back must restore exactly these values
        // and not some default.
        var (layer, order) = (zureda.sortingLayer, zureda.sortingOrder);
        level.MoveZuredaLayer(true);
        Assert.Equal((SortingLayer.Background, 6), (zureda.sortingLayer, zureda.sortingOrder));
        level.MoveZuredaLayer(false);
        Assert.Equal((layer, order), (zureda.sortingLayer, zureda.sortingOrder));

        level.SetHospitalX(20);
        // The ward is placed in the world and not within its room. Room 2 begins two offsets to
        // the right, and the 20 counts from there.
        Assert.Equal(2 * ZVRoom.RoomsXOffset + 20, play.Scene.rooms[2].hospitalWard!.transform.x);
        level.SneakyKaleidoscope(1);
        // Called twice with different values, of which neither may switch off the café in room 1
        // or cause a complaint.
        level.SneakyKaleidoscope(9);
        Assert.True(play.Scene.rooms[1].coffeeShop!.gameObject.activeSelf);
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void A_face_keeps_its_own_ink_when_its_row_is_tinted()
    {
        using var play = new Play(nameof(Level.Blurred)).Begin();
        play.RunTo(1);
        var level = (Level_Blurred)play.Scene.currentLevel;
        var (farmer, samurai) = (play.Scene.rows[0].ent!, play.Scene.rows[1].ent!);
        level.TintCharacter(0, "#4fae3d", 0);
        // The row as a whole is coloured red after the tint. The face must keep the tint as its
        // overlay and not take over the red.
        farmer.SetOverrideAdditiveColor(Color.red);
        Assert.Equal(Color.Rgb(0x4fae3d), farmer.character.shaderData.overlayColor);
        Assert.NotEqual(Color.red, farmer.character.shaderData.additiveColor);
        // Row 9 must be answered with one complaint, and the tint may not land on another row
        // instead.
        level.TintCharacter(9, "#4fae3d", 0);
        Assert.Single(play.Complaints);
        Assert.NotEqual(Color.Rgb(0x4fae3d), samurai.character.shaderData.overlayColor);
    }

    [Fact]
    public void The_visitors_end_the_scrolling_of_the_names()
    {
        using var play = new Play(nameof(Level.HelpingHands)).Begin();
        play.RunTo(1);
        var level = (Level_HelpingHands)play.Scene.currentLevel;
        var prop = GameObject.FindComponents<ZVCredits>()[0];
        level.creditsSpeed = -50;
        // Update2 is called by hand to apply the speed at once. A negative speed may not move the
        // names below their start at 0.
        level.Update2();
        Assert.Equal(0, prop.transform.y);
        level.creditsSpeed = 0;
        // This change of speed would run for ten seconds, far beyond the end of the test.
        level.TweenCreditsSpeed(50, 10, nameof(Ease.Linear));
        play.RunTo(2);
        Assert.True(level.creditsSpeed > 0);
        level.BeginPreorders();
        // The change of speed is still due to run here. If the visitors only set the speed to 0
        // without ending it, the next frames would raise it again.
        play.RunTo(3);
        Assert.Equal(0, level.creditsSpeed);
        Assert.True(prop.preorders.activeSelf);
    }

    [Fact]
    public void The_beds_keep_up_with_the_song_after_a_long_frame()
    {
        using var play = new Play(nameof(Level.HelpingHands)).Begin();
        play.RunTo(1);
        var level = (Level_HelpingHands)play.Scene.currentLevel;
        var names = GameObject.FindComponents<ZVCredits>()[0].transform;
        level.Update2();
        level.creditsSpeed = 20;
        // A single frame of a whole second at a speed of 20 has to move the names by 20. A step
        // that was cut short for long frames would leave them behind the song.
        play.Frame(1);
        level.Update2();
        Assert.Equal(20, names.y, 0.1);
    }

    [Fact]
    public void The_beds_keep_time_also_between_names_in_a_smooth_font()
    {
        using var play = new Play(nameof(Level.HelpingHands)).Begin();
        var names = GameObject.FindComponents<ZVCredits>()[0].credits;
        var depth = names.BedDepth(8);
        ZVString.ChangeLanguage(SystemLanguage.Japanese, setLanguageForVoice: false);
        // The names are laid out again for the new language and its font. The depth of the same
        // bed may differ by no more than 3, or the beds would drift from the song.
        names.UpdateCredits();
        Assert.Equal(depth, names.BedDepth(8), 3f);
    }

    [Fact]
    public void Zir_asks_you_to_supper_if_Vuzuz_has_flown()
    {
        using var play = new Play(nameof(Level.HelpingHands));
        var level = play.Scene.currentLevel;
        // Read without Begin, as the descriptions are filled in while the level loads.
        Assert.Equal(ZVString.Get("HelpingHands.vuzuzLeaves.F"), level.rankDescriptions[0]);
        Persistence.SetVuzuzEnding(value: true);
        // The ending was changed after loading, so the descriptions have to be looked up again
        // before they can show it.
        level.SetRankDescriptionsFromLocalizationData(play.Scene.levelIdentifier);
        Assert.Equal(ZVString.Get("HelpingHands.F"), level.rankDescriptions[0]);
    }

    /// <summary>Not on the café's counter, and not between two rooms that change places.</summary>
    [Theory]
    [InlineData(27)]
    [InlineData(33)]
    [InlineData(66)]
    public void Whoever_loses_the_last_fight_lies_upstairs(int bar)
    {
        using var play = new Play(nameof(Level.Montage)).Begin();
        play.RunTo(1);
        var level = (Level_Montage)play.Scene.currentLevel;
        // Nobody presses on the way to the bar. Without this the fight would be lost before the
        // place that is to be tested.
        level.missesToCrackHeart = float.MaxValue;
        Assert.True(play.Until(() => play.Clock.barNumber > bar));
        level.FailBoss(survivedSomehow: false);
        // Gives the rooms three seconds to reach their places after the defeat.
        play.RunTo(play.Now + 3);
        Assert.True(play.Scene.rooms[0].abandonedWard!.gameObject.activeInHierarchy);
        Assert.Equal(0.5f, MiddleOf(0), 0.01f);
        // A middle of 1.5 lies a full window width to the right of 0.5, so rooms 1 and 2 are out
        // of sight and only room 0 fills the window.
        Assert.Equal(1.5f, MiddleOf(1), 0.01f);
        Assert.Equal(1.5f, MiddleOf(2), 0.01f);
        Assert.Equal(3, play.Scene.rows[0].room);

        float MiddleOf(int room) => play.Scene.rooms[room].quad.NormalizedRect().center.X;
    }

    [Fact]
    public void The_last_fight_goes_on_in_one_room_after_the_two_windows()
    {
        using var play = new Play(nameof(Level.Montage));
        scnGame.lastBarDiedAt = 72;
        play.Begin();
        // The clock passes other bars while it scrubs, so the bar number only counts once that is
        // over.
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber >= 70, 3));
        Assert.Equal(1, play.Scene.rooms[0].quad.NormalizedRect().width, 0.01f);
    }

    [Fact]
    public void Whoever_loses_between_the_three_windows_sees_one_whole_room()
    {
        using var play = new Play(nameof(Level.Montage2));
        play.Begin().RunTo(1);
        // The level is begun in the ordinary way and then moved to bar 188, in place of a start
        // from a checkpoint.
        play.Scene.StartRoutine(play.Clock.ScrubToBarNum(188));
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber >= 188, 5));
        ((Level_Montage2)play.Scene.currentLevel).FailBoss();
        // Waits a second for the windows to settle after the defeat. Room 0 must then have the
        // full width and room 1 lie beside it.
        play.Until(static () => false, 1);
        Assert.Equal(1, play.Scene.rooms[0].quad.NormalizedRect().width, 0.01f);
        Assert.Equal(1.5f, play.Scene.rooms[1].quad.NormalizedRect().center.X, 0.01f);
    }

    [Fact]
    public void Whoever_comes_back_for_a_perfect_run_can_read_that_it_was_one()
    {
        using var play = new Play(nameof(Level.Montage));
        // Stored before the restart, so that the new scene loads with the level already cleared.
        Persistence.SetLevelRank(Level.Montage, Rank.BossClear);
        var first = play.Scene;
        first.Restart();
        // The old scene stays in place for a while after Restart. Waiting for a different instance
        // keeps the rest of the test from working on the one that is about to go.
        Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != first, 20));
        Assert.True(play.WaitForLevel());
        // Set after the restart and before Begin, which starts from it.
        scnGame.lastBarDiedAt = 72;
        play.Begin();
        var scene = play.Scene;
        var level = (Level_Montage)scene.currentLevel;
        // Before the first beat of the checkpoint is due
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber == 72, 5));
        level.b9 = true;
        level.FailBoss(survivedSomehow: true);
        Assert.True(play.Until(() => scene.statusText.text == ZVString.Get("rankscreen.bossPerfectCaps"), 20));
        var shown = play.Now;
        Assert.True(play.Until(() => scnGame.instance != scene, 20));
        // The text must stay between four and five seconds before the next scene replaces this
        // one, long enough to be read.
        Assert.InRange(play.Now - shown, 4, 5);
    }

    /// <summary>Nobody can pause in the scene between the two levels.</summary>
    [Fact]
    public void The_first_half_of_the_last_fight_is_won_at_once_and_the_second_waits_for_a_lost_pad()
    {
        using var play = new Play(nameof(Level.Montage));
        var pad = InputFeed.ConnectPad("Pad");
        scnGame.lastBarDiedAt = 72;
        play.Begin();
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber == 72, 5));
        // The pad is used once in the fight, so it is a pad somebody plays with that drops out
        // later.
        InputFeed.PadDown(pad, PadButton.South);
        play.Frame();
        var scene = play.Scene;
        var level = (Level_Montage)scene.currentLevel;
        level.b9 = true;
        level.FailBoss(survivedSomehow: true);
        // No frame has run since the fight was won. Rank and next level must already be stored, so
        // that leaving now loses nothing.
        Assert.True(Persistence.GetLevelRank(Level.Montage).passed);
        Assert.Equal(nameof(Level.Montage2), Persistence.GetLastPlayedLevel());
        InputFeed.DisconnectPad(pad);
        play.Frame();
        // The missing pad doesn't pause the scene that is on its way out, as the change to the
        // next level would otherwise stop.
        Assert.False(scene.paused);
        Assert.True(play.Until(() => scnGame.instance is { levelFinishedLoading: true } next && next != scene, 40));
        // Three seconds are given for the second half to begin by itself. It has to be loaded and
        // still be waiting.
        play.Until(static () => false, 3);
        Assert.Equal((nameof(Level.Montage2), false), (play.Scene.levelIdentifier, play.Scene.startTheGameCalled));
    }

    [Theory]
    [InlineData(Level.Montage, 71)]
    [InlineData(Level.Bitterness, 97)]
    public void A_restart_after_a_dance_of_windows_begins_in_the_players_own_window(Level level, int checkpoint)
    {
        using var play = new Play(level.ToString());
        scnGame.lastBarDiedAt = checkpoint + 1;
        play.Begin();
        // The level starts shortly before the bar where the player lost: for checkpoint 71 that
        // bar is 72, and play may resume from 70 on.
        Assert.True(play.Until(() => !play.Clock.isScrubbing && play.Clock.barNumber >= checkpoint - 1, 3));
        var windows = play.Scene.windowChoreographer!;
        // At rest, the picture is in the player's own window, although the bars that were skipped
        // had moved it about.
        Assert.True(windows.resting);
        // Otherwise the dance would begin with all of them in the middle.
        Assert.True(windows.preparedFirstTime);
    }
}
