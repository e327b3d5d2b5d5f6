/*
 * Drives the game's clock, scrConductor, frame by frame and checks when it prepares and begins
 * bars and when it counts beats. PlayedRows records this in Beats and Bars and calls PreBar for
 * each preparation, which comes a latency of 0.6 s before the bar. At 120 BPM a bar of eight beats
 * lasts 4 s, so at 3.6 s the next bar is prepared but not begun, the moment many tests pick. Tests
 * change tempo, play style or bar number from outside or within PreBar, and measure from
 * startOfNextBar, read after Start or a jump.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class ClockTests
{
    private const double Frame = PlayedRows.Step;

    /// <summary>Each beat comes in the first frame after its time. The first beat of the second bar may come a frame later.</summary>
    private static void AssertBeats(double[] expected, List<double> beats)
    {
        Assert.Equal(expected.Length, beats.Count);
        // A beat may come up to two frames late, but not early.
        for (var i = 0; i < expected.Length; i++)
            Assert.InRange(beats[i] - expected[i], 0, 2 * Frame + 1e-6);
    }

    [Fact]
    public void Every_beat_comes_once_also_around_a_change_of_tempo()
    {
        using var played = new PlayedRows();
        played.Game.PreBar = bar =>
        {
            // Called within PreBar, the change belongs to the bar in preparation and leaves the
            // running one alone.
            if (bar == 2)
                played.Clock.AddBPMChange(4, 60);
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        // Bar 1 lasts 4 s. Bar 2 has four beats of half a second and four of a second. Bar 3 keeps the slower tempo.
        played.RunTo(start + 4 + 6 + 3.5);
        double[] expected = [0, .5, 1, 1.5, 2, 2.5, 3, 3.5, 4, 4.5, 5, 5.5, 6, 7, 8, 9, 10, 11, 12, 13];
        AssertBeats([.. expected.Select(t => start + t)], played.Game.Beats);
        Assert.Equal([1, 2, 3], played.Game.Bars.Select(b => b.Bar));
        Assert.Equal(60, played.Clock.bpm);
    }

    [Fact]
    public void A_tempo_that_is_set_while_a_bar_runs_counts_from_its_last_beat_on()
    {
        using var played = new PlayedRows();
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 2.2);
        // The last beat was at 2 s, so the next one comes at 3 s, not at 3.2 s. The three beats
        // left end with it at 5 s, and bar 2 begins at 6 s.
        played.Clock.SetBPM(60);
        played.RunTo(start + 9.5);
        AssertBeats([.. new[] { 0, .5, 1, 1.5, 2, 3, 4, 5, 6, 7, 8, 9 }.Select(t => start + t)], played.Game.Beats);
        Assert.Equal([1, 2], played.Game.Bars.Select(b => b.Bar));
    }

    [Fact]
    public void A_bar_is_prepared_a_latency_ahead()
    {
        using var played = new PlayedRows();
        var prepared = new List<(int Bar, double Ahead)>();
        played.Game.PreBar = bar => prepared.Add((bar, played.Clock.startOfNextBar - played.Now));
        played.Start();
        // Bar 3 is prepared at 7.4 s and bar 4 at 11.4 s, so 11 s give exactly three bars.
        played.RunTo(played.Clock.startOfNextBar + 11);
        Assert.Equal([1, 2, 3], prepared.Select(p => p.Bar));
        Assert.All(prepared, p => Assert.InRange(p.Ahead, 0.6 - 3 * Frame, 0.6 + 1e-6));
    }

    [Fact]
    public void A_first_bar_that_repeats_is_always_prepared_as_early()
    {
        using var played = new PlayedRows(300);
        var ahead = new List<double>();
        played.Game.PreBar = _ => ahead.Add(played.Clock.startOfNextBar - played.Now);
        played.Start();
        played.Clock.playStyle = played.Clock.playStyleCache = PlayStyle.Loop;
        // At 300 BPM a bar lasts 1.6 s, so 80 s hold about fifty repetitions. The step fits
        // neither beat nor bar, so a lead that shrinks a little each time would leave the range.
        played.RunTo(played.Clock.startOfNextBar + 80, 0.0123);
        Assert.True(ahead.Count > 40);
        Assert.All(ahead, a => Assert.InRange(a, 0.6 - 2 * 0.0123, 0.6 + 1e-6));
    }

    [Fact]
    public void A_song_that_repeats_keeps_its_loudness_its_side_and_the_beat()
    {
        using var played = new PlayedRows();
        // The speed applies to the whole song: 120 BPM become 180, the 16 beats last 5.333 s, and
        // the offset of 0.3 s shrinks to 0.2 s.
        ZVTime.speed = 1.5f;
        scrConductor.GlobalPanningInvert = -1;
        played.Clock.SetBPM(120);
        var song = scrConductor.songOffsets.Get("sndTutorial");
        song.offset = 0.3f;
        song.volume = 0.5f;
        song.numberOfBeatsFromSongStart = 16;
        played.Clock.PlaySong(song.name, null, pan: 0.4f);
        var start = played.Clock.startOfSong;
        played.RunTo(start + 20);
        // The song has 16 beats at 180 BPM. The first one comes 0.2 s after the start of the file.
        var starts = Audio.Notes.Where(n => n.Name == song.name).Select(n => Math.Round(n.Time + 0.2 - start, 3)).ToArray();
        Assert.Equal([0, 5.333, 10.667, 16], starts[..4]);
        // The inverted panning turns 0.4 into -0.4. Both values are read after several
        // repetitions, so they have to pass from one to the next.
        Assert.Equal((0.5f, -0.4f), (played.Clock.volume, played.Clock.pan));
    }

    /// <summary>A level can stop everything that moves on the screen.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Mistakes_are_heard_again_after_a_moment(float visualSpeed)
    {
        using var played = new PlayedRows();
        played.Start();
        Engine.Time.timeScale = visualSpeed;
        // The second sound comes too soon after the first and is dropped, which PlayFeedback tells
        // with null. It has to work with a time scale of 0 as well, so the wait can't be measured
        // in visual time.
        Assert.Equal([true, false], [IsHeard(), IsHeard()]);
        played.RunTo(played.Now + 0.1);
        Assert.True(IsHeard());

        static bool IsHeard() => scrConductor.PlayFeedback(GameSoundType.SmallMistake) is not null;
    }

    [Fact]
    public void A_song_that_is_stopped_while_it_repeats_ends()
    {
        using var played = new PlayedRows();
        played.Clock.SetBPM(120);
        var song = scrConductor.songOffsets.Get("sndTutorial");
        song.numberOfBeatsFromSongStart = 16;
        played.Clock.PlaySong(song.name, null);
        // At 120 BPM the 16 beats last 8 s, so a repetition is due within the 2 s after this stop.
        // It must not go on playing.
        played.RunTo(played.Clock.startOfSong + 7);
        played.Clock.StopSong(2);
        played.RunTo(played.Now + 2.1);
        Assert.DoesNotContain(AudioManager.Instance!.liveSources, static s => s.isPlaying);
    }

    [Fact]
    public void The_visual_offset_moves_bars_and_beats_but_not_their_preparation()
    {
        using var played = new PlayedRows();
        scrConductor.calibration_v = 0.1f;
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 1.3);
        // The start doesn't contain the visual offset, so every beat is seen 0.1 s after its time
        // in the music. The fourth one, at 1.6 s, lies behind the end of the run.
        AssertBeats([start + .1, start + .6, start + 1.1], played.Game.Beats);
    }

    [Fact]
    public void Beats_to_seconds_and_back()
    {
        using var played = new PlayedRows();
        var clock = played.Clock;
        // The changes are added in the wrong order on purpose. By position, two beats last 0.5 s,
        // four last 1 s and two last 0.25 s, which makes 5.5 s for the bar.
        clock.AddBPMChange(6, 240);
        clock.AddBPMChange(2, 60);
        Assert.Equal(2 * .5f + 4 * 1 + 2 * .25f, clock.BeatToTime(8), 4);
        Assert.Equal(-.5f, clock.BeatToTime(-1), 4);
        Assert.Equal(clock.BeatToTime(8), clock.barLength, 4);
        clock.OnNewBar();
        // The way back is tried in each of the three tempos and on both ends: beat 3 is at 2 s,
        // beat 5.5 at 4.5 s.
        foreach (var beat in (float[])[0, 1, 3, 5.5f, 7])
            Assert.Equal(beat, clock.TimeToBeatRefreshOnBar(clock.BeatToTime(beat)), 3);
        // The next bar begins with the change that was added last.
        clock.OnPreBar();
        Assert.Equal(60, clock.bpm);
    }

    /// <summary>A movement on the last beat of a bar ends with this bar, whatever comes after it.</summary>
    [Fact]
    public void A_beat_keeps_its_length_until_the_next_bar_brings_another_tempo()
    {
        using var played = new PlayedRows();
        played.Game.PreBar = bar =>
        {
            if (bar == 2)
                played.Clock.AddBPMChange(0, 60);
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 3.6);
        // Bar 2 was prepared at 3.4 s with 60 BPM, but bar 1 still runs, so a beat is half a
        // second long until 4 s.
        Assert.Equal(0.5f, played.Clock.DurationBeatsToTime(7, 1), 3);
        played.RunTo(start + 4.1);
        Assert.Equal(1, played.Clock.DurationBeatsToTime(0, 1), 3);
    }

    /// <summary>In the last moments of a bar, new beats belong to the next one, which is already prepared.</summary>
    [Fact]
    public void A_beat_that_is_made_at_the_end_of_a_bar_has_the_tempo_of_the_next_one()
    {
        using var played = new PlayedRows();
        played.Game.PreBar = bar =>
        {
            if (bar == 2)
                played.Clock.SetBPM(60);
        };
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 3.6);
        played.Game.AddBeat(0, 0);
        // The seventh pulse comes six beats after the first. At 60 BPM these are 6 s, while the
        // tempo of the running bar would give 3 s.
        Assert.Equal(6, Assert.Single(played.Game.beats).inputTime - played.Clock.startOfNextBar, 3);
    }

    /// <summary>
    /// The result is in seconds and not below the goal: two beats of 0.5 s, or three of 0.25 s. At
    /// 30 BPM, half a beat of 2 s is enough.
    /// </summary>
    [Theory]
    [InlineData(0.59f, 120, 1)]
    [InlineData(0.59f, 30, 1)]
    [InlineData(0.59f, 240, 0.75f)]
    public void Durations_are_rounded_to_the_music(float goal, float bpm, float expected)
    {
        using var played = new PlayedRows(bpm);
        Assert.Equal(expected, played.Clock.NearestBPMMultiple(goal), 4);
    }

    [Fact]
    public void Impossible_numbers_of_a_level_are_left_out()
    {
        using var played = new PlayedRows();
        var clock = played.Clock;
        // Each value is refused both as the tempo and as a change within the bar. A change that
        // got through would show in the length of the bar, which has to stay at 8 * 0.5 = 4 s.
        foreach (var bpm in (float[])[0, -1, float.NaN, float.PositiveInfinity, float.MaxValue])
        {
            clock.SetBPM(bpm);
            clock.AddBPMChange(2, bpm);
        }
        clock.crotchetsPerBar = 0;
        clock.crotchetsPerBar = int.MaxValue;
        Assert.Equal((120, 8, 4), (clock.bpm, clock.crotchetsPerBar, clock.barLength));
    }

    [Fact]
    public void The_latency_fits_into_a_bar()
    {
        using var played = new PlayedRows();
        // One beat at 120 BPM makes a bar of 0.5 s, shorter than the usual latency of 0.6 s. The
        // latency goes down to just below the bar, and a warning is written.
        played.Clock.crotchetsPerBar = 1;
        Assert.Equal(0.49f, scrConductor.latency, 4);
        Assert.Contains("Warning: Latency altered to be below default, may be unstable.", played.Lines);
    }

    [Fact]
    public void Play_styles_hold_repeat_and_release_the_bars()
    {
        using var played = new PlayedRows();
        var prepared = new List<int>();
        played.Game.PreBar = prepared.Add;
        played.Start();
        var start = played.Clock.startOfNextBar;

        played.RunTo(start + 1);
        played.Clock.SetPlayStyle(PlayStyleChange.Prolong);
        played.RunTo(start + 9);
        Assert.Equal([1], prepared);
        // The prolonged bar passes its end at 4 s and 8 s without a new preparation, while its
        // beats go on: 18 in 9 s.
        Assert.Equal(18, played.Game.Beats.Count);
        // The release waits for the end of the current round, at 12 s. Bar 2 is therefore prepared
        // at 11.4 s.
        played.Clock.SetPlayStyle(PlayStyleChange.OnNextBar);
        played.RunTo(start + 13);
        Assert.Equal([1, 2], prepared);

        // Bar 2 began at 12 s and now repeats at 16 s and 20 s, and each repetition is prepared
        // anew.
        played.Clock.SetPlayStyle(PlayStyleChange.Loop);
        played.RunTo(start + 21);
        Assert.Equal([1, 2, 2, 2], prepared);
        // From here on the bars 1 and 2 take turns, at 24 s and 28 s.
        played.Clock.FreezeLoopBetween(1, 2);
        played.RunTo(start + 29);
        Assert.Equal([1, 2, 2, 2, 1, 2], prepared);
        Assert.DoesNotContain(played.Lines, l => l.StartsWith("Exception"));
    }

    // The second change comes when the next bar is already prepared.
    [Theory]
    [InlineData(1)]
    [InlineData(3.6)]
    public void A_bar_can_be_prolonged_once_and_a_jump_comes_after_it(double askedAt)
    {
        using var played = new PlayedRows();
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + askedAt);
        // The target is set before the style, since forceFix can prepare the next bar within that
        // call.
        played.Clock.barNumberToGo = 5;
        played.Clock.SetPlayStyle(PlayStyleChange.OnNextBar, forceFix: true);
        played.Clock.SetPlayStyle(PlayStyleChange.ProlongOneBar);
        // The bar lasts 8 s instead of 4 s, so just before that no other bar may have begun. The
        // jump to bar 5 is kept meanwhile and comes at 8 s.
        played.RunTo(start + 7.9);
        Assert.Equal([1], played.Game.Bars.Select(b => b.Bar));
        played.RunTo(start + 9);
        Assert.Equal([1, 5], played.Game.Bars.Select(b => b.Bar));
    }

    [Fact]
    public void A_jump_asked_for_after_the_preparation_takes_the_bar_back()
    {
        using var played = new PlayedRows();
        var prepared = new List<int>();
        played.Game.PreBar = bar =>
        {
            prepared.Add(bar);
            played.Game.AddBeat(0, 0);
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 3.6);
        Assert.Equal([1, 2], prepared);
        played.Clock.barNumberToGo = 5;
        played.Clock.SetPlayStyle(PlayStyleChange.OnNextBar, forceFix: true);
        // Bar 5 is prepared within the call, with no frame between. The beat of bar 2 is taken
        // back, so a single one is left.
        Assert.Equal([1, 2, 5], prepared);
        Assert.Single(played.Game.beats);
        played.RunTo(start + 4.1);
        Assert.Equal([1, 5], played.Game.Bars.Select(b => b.Bar));
        // The new bar takes the place of the one taken back and begins at 4 s too, although its
        // preparation came later than usual.
        Assert.InRange(played.Game.Bars[1].Time - start - 4, 0, 2 * Frame);
    }

    [Fact]
    public void A_bar_that_is_held_from_its_very_start_keeps_its_beats()
    {
        using var played = new PlayedRows();
        played.Game.NewBar = bar =>
        {
            // The style changes while bar 2 is just beginning, so its first beat has to be neither
            // lost nor doubled.
            if (bar == 2)
                played.Clock.SetPlayStyle(PlayStyleChange.Prolong);
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 10.1);
        // 21 beats reach to 10 s, past the end of bar 2 at 8 s.
        AssertBeats([.. Enumerable.Range(0, 21).Select(i => start + i / 2.0)], played.Game.Beats);
        Assert.Equal([1, 2], played.Game.Bars.Select(b => b.Bar));
    }

    /// <summary>After a talk, a lesson goes on one latency later, wherever the beat is then.</summary>
    [Fact]
    public void Beats_go_on_until_the_bar_that_ends_a_prolonged_one()
    {
        using var played = new PlayedRows();
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 1);
        played.Clock.SetPlayStyle(PlayStyleChange.Prolong);
        played.RunTo(start + 5.1);
        played.Clock.SetPlayStyle(PlayStyleChange.Immediately);
        played.RunTo(start + 6.8);
        // The change at 5.1 s lets the new bar begin 0.6 s later, at 5.7 s. The old bar still
        // brings its beat at 5.5 s, and from 5.7 s on the beats are counted anew.
        AssertBeats([.. Enumerable.Range(0, 12).Select(i => start + i / 2.0), start + 5.7, start + 6.2, start + 6.7], played.Game.Beats);
    }

    /// <summary>In lessons, a hit that comes late in its bar ends the repetition of this bar, and the next bar repeats in its turn.</summary>
    [Fact]
    public void A_bar_that_ends_a_repetition_in_the_last_moment_can_repeat_itself()
    {
        using var played = new PlayedRows();
        played.Game.PreBar = bar =>
        {
            if (bar < 3)
                played.Clock.SetPlayStyle(PlayStyleChange.Loop);
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 3.6);
        // Bar 1 was prepared for another round at 3.4 s, and this call puts bar 2 in its place.
        // PreBar sets the loop for bar 2 during the change, and that setting has to outlast it, so
        // bar 2 is heard twice.
        played.Clock.SetPlayStyle(PlayStyleChange.OnNextBar);
        played.RunTo(start + 8.1);
        Assert.Equal([1, 2, 2], played.Game.Bars.Select(b => b.Bar));
    }

    [Fact]
    public void Scrubbing_skips_bars_with_all_that_is_pending()
    {
        using var played = new PlayedRows();
        var done = new List<int>();
        played.Game.PreBar = bar =>
        {
            // Each bar leaves an action for its beat 2, which the jump passes over. The actions of
            // the skipped bars have to run all the same, in order and once.
            scrExecuteOnCertainBeat.Add(() => done.Add(bar), 2);
            played.Game.AddBeat(0, 0);
        };
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 0.5);
        var routine = played.Game.StartRoutine(played.Clock.ScrubToBarNum(7));
        // A limited number of frames lets a stuck routine fail the test instead of hanging it.
        for (var i = 0; i < 10 && !routine.isDone; i++)
            played.Frame();
        Assert.True(routine.isDone);
        Assert.Equal(7, played.Clock.barNumber);
        Assert.False(Audio.Paused);
        Assert.False(played.Clock.isScrubbing);
        Assert.Equal([1, 2, 3, 4, 5], done.Where(b => b <= 5));
        // After the jump, the bar plays as usual.
        played.RunTo(played.Clock.startOfNextBar + 0.1);
        Assert.Equal(7, played.Game.Bars[^1].Bar);
        // The beat is hit 3 s after its bar starts, and 0.1 s have passed, so 2.9 s are left.
        Assert.Single(played.Game.beats, b => b.inputTime > played.Now + 2.8);
    }

    [Fact]
    public void A_scrub_that_gets_stuck_still_gives_the_sound_back()
    {
        using var played = new PlayedRows();
        played.Game.PreBar = bar =>
        {
            // The field is set directly at every preparation of bar 3, so the jump can't get past
            // this bar. The routine has to give up, write an error and still release the sound.
            if (bar == 3)
                played.Clock.playStyle = PlayStyle.Loop;
        };
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 0.5);
        var routine = played.Game.StartRoutine(played.Clock.ScrubToBarNum(9));
        for (var i = 0; i < 10 && !routine.isDone; i++)
            played.Frame();
        Assert.True(routine.isDone);
        Assert.False(Audio.Paused);
        Assert.False(played.Clock.isScrubbing);
        Assert.Contains("Error: Cant exit loop. Play style is stuck", played.Lines);
    }

    /// <summary>The latency and the visual offset together are longer than most of these bars.</summary>
    [Theory]
    [InlineData(120, 1, Frame)]
    [InlineData(180, 2, Frame)]
    [InlineData(600, 1, Frame)]
    [InlineData(180, 4, 0.9)]
    public void Every_bar_begins_however_short_it_is_and_however_long_a_frame_takes(float bpm, int beats, double step)
    {
        using var played = new PlayedRows(bpm);
        // Together with the latency this makes 0.69 s, while the bars of the first three cases
        // last 0.5 s, 0.667 s and 0.1 s.
        scrConductor.calibration_v = 0.09f;
        played.Clock.crotchetsPerBar = beats;
        var leads = new List<double>();
        played.Game.PreBar = _ => leads.Add(played.Clock.startOfNextBar - played.Now);
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 10, step);
        var bars = played.Game.Bars.ConvertAll(static b => b.Bar);
        Assert.True(bars.Count > 5);
        // The numbers have to be consecutive, so a bar that is skipped or begun twice shows here.
        Assert.Equal(Enumerable.Range(1, bars.Count), bars);
        // Each bar is still prepared early enough for its sounds.
        if (step == Frame)
            Assert.All(leads, static lead => Assert.True(lead > 0.03, $"{lead}"));
    }

    /// <summary>A jump ends a latency before the next bar. Until that begins, the bar before it plays on.</summary>
    [Theory]
    [InlineData(1.7)]
    [InlineData(3.6)]
    public void After_a_jump_the_last_beats_of_the_skipped_bar_come_in_time(double jumpsAt)
    {
        using var played = new PlayedRows();
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + jumpsAt);
        played.Clock.ScrubToNextBar();
        // The jump moves the start of the next bar, so it is read afterwards.
        var start = played.Clock.startOfNextBar;
        // The latency of 0.6 s is 1.2 beats long, so the jump lands on beat 6.8. Beat 7 is still
        // to come, half a second before the bar.
        Assert.Equal(8 - 0.6f / 0.5f, played.Clock.currentBeat, 3);
        played.Game.Beats.Clear();
        played.RunTo(start + 0.6);
        AssertBeats([start - 0.5, start, start + 0.5], played.Game.Beats);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_jump_from_the_middle_of_a_bar_keeps_beats_in_their_place(bool withSong)
    {
        using var played = new PlayedRows();
        // The player presses on the fifth beat of the second bar.
        played.Game.PreBar = bar =>
        {
            if (bar == 1)
                played.Game.AddBeat(0, 6);
        };
        if (withSong)
            played.Clock.PlaySong("sndTutorial", null);
        else
            played.Start();
        played.RunTo(played.Clock.startOfNextBar + 1.7);
        played.Clock.ScrubToNextBar();
        var beat = Assert.Single(played.Game.beats);
        // The pending beat is moved with the jump and keeps its distance to the bar. Left at its
        // old time, it would come too late.
        Assert.Equal(2, beat.inputTime - played.Clock.startOfNextBar, 3);
        if (withSong)
            Assert.Equal(4 - 0.6, played.Clock.currentSong!.time - played.Clock.songHeaderLengthDSpeedAdjusted, 2);
    }
}
