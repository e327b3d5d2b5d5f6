/*
 * Checks the limits on levels that come from other players: they may call methods and borrow the
 * class of a story level, but must not touch saved progress, hold the player in a level or
 * override settings for calm pictures. Start builds such a level as text and begins it, Call runs
 * method calls in it as if the level had made them, and Saved turns the current save slot into a
 * text that can be compared before and after. The later tests check that unusual rows, scenery and
 * volume don't disturb play or outlast the level.
 */
using Xunit;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>What levels from other players can't do: change the story, or take the player's protection away.</summary>
public sealed class StrangersLevelTests
{
    private const string Row = "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\" }";

    /// <summary>
    /// The way to another level is opened first, so the calls that follow run while the change is
    /// under way. The level then also fails, and the saved slot has to stay the same through all of
    /// it.
    /// </summary>
    [Theory]
    [InlineData("PaigesReckoning", "SetEnding(true)")]
    [InlineData("Montage", "SetLevelAsPassed()", "PrepNextLevel()")]
    public void A_level_changes_nothing_in_the_story_while_it_leads_to_another_one(string storyClass, params string[] lines)
    {
        using var play = Start(storyClass);
        play.RunTo(1);
        var before = Saved();
        Call(["GoToLevelInstantly(str:Intro)", .. lines]);
        play.Scene.FailLevel(null);
        Assert.Equal(before, Saved());
        // The level is past bar 0, so the 0 below really means that the failure left no bar of
        // death behind.
        Assert.NotEqual(0, play.Clock.barNumber);
        Assert.Equal(0, scnGame.lastBarDiedAt);
    }

    /// <summary>
    /// A stranger may lead to a story level, but the calls there only count if the player had it
    /// open already. The comparison of the slot has to agree with that in both cases.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_of_the_story_that_a_stranger_leads_to_is_saved_only_if_it_was_open(bool isOpen)
    {
        using var play = Start("");
        // A rank of NotFinished is what makes the level open here. It is set before the snapshot,
        // so that it doesn't count as a change.
        if (isOpen)
            Persistence.SetLevelRank(Level.Montage, Rank.NotFinished);
        var before = Saved();
        var first = play.Scene;
        Call(["GoToLevelInstantly(str:Montage)"]);
        // The level that follows begins without a press, so it is enough to wait for it.
        Assert.True(play.Until(() => play.Scene != first && play.Scene.startTheGameCalled, 20));
        Call(["SetLevelAsPassed()", "PrepNextLevel()"]);
        play.Scene.FailLevel(null);
        Assert.Equal(isOpen, Persistence.GetLevelRank(Level.Montage).passed);
        Assert.Equal(isOpen, before != Saved());
    }

    /// <summary>
    /// A scene of the story is under way when the titles are shown and left again. It must still be
    /// the one to return to.
    /// </summary>
    [Fact]
    public void Titles_that_a_stranger_leads_to_end_no_scene_of_the_story()
    {
        using var play = Start("");
        Persistence.BeginScene("cutscene_airport");
        var first = play.Scene;
        Call(["GoToLevelInstantly(str:OpeningCreds)"]);
        Assert.True(play.Until(() => play.Scene != first && play.Scene.startTheGameCalled, 20));
        scnBase.GoToLevelSelect();
        Assert.Equal("cutscene_airport", Persistence.ReturnToScene());
    }

    /// <summary>
    /// The first half tries to block the pause from a stranger's level; the second plays the story
    /// level itself, where the block works but has to give way within 100 s.
    /// </summary>
    [Fact]
    public void Only_the_story_can_block_the_pause_and_not_for_long()
    {
        using var play = Start("Montage");
        Call(["b9 = true", "FailBoss(true)"]);
        Assert.False(scnGame.pauseBlocked);
        play.Tap(Key.Escape);
        Assert.True(play.Scene.paused);

        using var story = new Play("Montage");
        scnGame.pauseBlocked = true;
        story.Tap(Key.Escape);
        Assert.False(story.Scene.paused);
        story.Until(static () => !scnGame.pauseBlocked, 100);
        story.Tap(Key.Escape);
        Assert.True(story.Scene.paused);
    }

    /// <summary>
    /// A jump between levels starts the next one without a press. If the target doesn't exist, that
    /// must not carry over to the level the player picks afterwards.
    /// </summary>
    [Fact]
    public void After_a_way_to_nowhere_the_next_level_waits_for_its_first_press()
    {
        using var play = Start("");
        // Read while the level is still there, since it is needed after the scene has gone.
        var path = scnGame.currentLevelPath!;
        Call(["GoToLevelInstantly(str:Nowhere)"]);
        Assert.True(play.Until(static () => scnGame.instance is null && scnBase.instance is not null, 20));
        scnBase.GoToLevelWithExternalPath(path);
        Assert.True(play.WaitForLevel());
        Assert.False(play.Scene.startTheGameCalled);
    }

    /// <summary>
    /// Quitting half a second into the change must win over it: the next scene has to be one
    /// without a game in it.
    /// </summary>
    [Fact]
    public void Whoever_quits_while_the_level_leads_to_another_one_has_left()
    {
        using var play = Start("");
        var first = play.Scene;
        Call(["GoToLevel(str:Garden)"]);
        play.Until(static () => false, 0.5);
        first.Quit();
        Assert.True(play.Until(() => scnBase.instance is { } scene && scene != first, 20));
        Assert.Null(scnGame.instance);
    }

    /// <summary>
    /// The player's own settings are a limit that a level can only go below. Each step reads the
    /// result from the camera instead of the fields the level wrote to.
    /// </summary>
    [Fact]
    public void A_level_can_calm_flashes_and_backgrounds_but_not_strengthen_them()
    {
        using var play = Start("");
        var vfx = ZVBase.Vfx;
        // Nobody has turned anything down yet.
        Call(["vfx.flashIntensity = 0", "vfx.backgroundDimming = 0"]);
        Assert.Equal((true, 1), Shown());
        Persistence.SetFlashIntensity(10);
        Persistence.SetBackgroundDimming(50);
        Call(["vfx.flashIntensity = 1", "vfx.backgroundDimming = 5"]);
        Assert.Equal((false, 0.55f), Shown());
        // 0.0 / 0.0 is NaN, for which comparisons such as less or greater are false, so it can
        // slip through a limit made of them. The picture has to stay as it was.
        Call(["vfx.flashIntensity = 0.0 / 0.0", "vfx.backgroundDimming = 0.0 / 0.0"]);
        Assert.Equal((false, 0.55f), Shown());
        Persistence.SetFlashIntensity(100);
        Call(["vfx.flashIntensity = 1", "vfx.backgroundDimming = 0"]);
        Assert.Equal((true, 0.1f), Shown());

        (bool Inverts, float Background) Shown()
        {
            // A duration of 0 makes both effects complete at once, so they can be read in the same
            // step.
            vfx.InvertScreenColors(true, 0);
            vfx.BgColor(Color.white, 0);
            return (vfx.GetCamera(0).GetFilter("Invert").enabled, MathF.Round(vfx.GetCamera(0).camera.backgroundColor.r, 3));
        }
    }

    /// <summary>A long flash is calm and may be bright, unless the next one follows at once.</summary>
    [Fact]
    public void A_level_cannot_flicker_with_long_flashes_or_with_words()
    {
        // The two flashes start at beats 2 and 2.5 and would each last far longer than the half
        // beat between them.
        const string White = "\"type\": \"CustomFlash\", \"rooms\": [0], \"startColor\": \"FFFFFF\", \"endOpacity\": 100, \"duration\": 50";
        using var play = new Play(
            LevelTexts.Write(67, $"{{ \"bar\": 1, \"beat\": 2, {White} }}, {{ \"bar\": 1, \"beat\": 2.5, {White} }}", Row)
        ).Begin();
        Persistence.SetFlashIntensity(10);
        var overlay = ZVBase.Vfx.GetRoomOverlay(0).sprite;
        var beat = play.Clock.crotchet;
        // Beat 2 starts one beat into the level, so 1.25 is between the two flashes and 1.75 is
        // after the second. The first is at full brightness, and the second has to be dimmed.
        play.RunTo(1.25 * beat);
        Assert.Equal(1, overlay.color.r, 0.01);
        play.RunTo(1.75 * beat);
        Assert.InRange(overlay.color.r, 0.1, 0.3);

        Call(["vfx.FlashTextUIInstant(str:a, 10, true)"]);
        Assert.InRange(ZVBase.Vfx.GetRoomOverlay(scrVfxControl.TopCameraIndex).sprite.color.a, 0.05, 0.2);
    }

    /// <summary>
    /// Both mistakes have to be reported once and not again in every frame, so the level runs for
    /// five seconds before the lines are compared.
    /// </summary>
    [Fact]
    public void An_event_without_a_room_and_a_row_without_its_partner_cost_one_line_each()
    {
        const string Events = """
            { "bar": 1, "beat": 2, "type": "ShowDialogue", "rooms": [], "text": "a" },
            { "bar": 1, "beat": 3, "type": "TintRows", "row": 0, "rooms": [0], "tint": true }
            """;
        using var play = new Play(
            LevelTexts.Write(67, Events, Row.Replace(" }", ", \"rowToMimic\": 99 }", StringComparison.Ordinal))
        ).Begin();
        play.RunTo(5);
        Assert.Equal(
            [
                "Warning: [LevelBase] ShowDialogue at bar 1, beat 2 names no room.",
                "Warning: [LevelBase] Row 0 mimics row 99, which doesn't exist.",
            ],
            play.Complaints
        );
    }

    /// <summary>
    /// Compares the heights of the first two beds soon after the start and again in bar 9, by which
    /// time the scenery must not have moved them.
    /// </summary>
    [Fact]
    public void A_level_with_the_scenery_of_a_duet_keeps_its_beds_in_their_places()
    {
        using var play = Start("VododiDuet", $"{Row}, {Row.Replace("\"row\": 0", "\"row\": 1", StringComparison.Ordinal)}");
        play.RunTo(1);
        var places = Places();
        Assert.True(play.Until(() => play.Clock.barNumber == 9, 60));
        Assert.Equal(places, Places());

        float[] Places() => [.. play.Scene.rows.Take(2).Select(static row => row.ent!.transform.y)];
    }

    /// <summary>
    /// Builds seven rows, 0 to 6, and puts the only beat on the last one. The automatic player has
    /// to hit it without any complaint.
    /// </summary>
    [Fact]
    public void A_level_with_the_scenery_of_the_trailer_can_have_more_beds_than_it()
    {
        const int lastRow = 6;
        var rows = Enumerable
            .Range(0, lastRow + 1)
            .Select(static i => Row.Replace("\"row\": 0", $"\"row\": {i}", StringComparison.Ordinal));
        using var play = Start("Trailer", string.Join(", ", rows));
        DebugSettings.instance.Auto = true;
        play.RunTo(1);
        play.Scene.AddBeat(lastRow, 0);
        play.RunTo(10);
        Assert.Equal([OffsetType.Perfect], play.Hits);
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// The mixer is shared by the scenes, so what the level set has to be taken back on the way to
    /// the calibration.
    /// </summary>
    [Fact]
    public void The_volume_of_a_level_ends_with_it()
    {
        using var play = Start("");
        play.Scene.currentLevel.data!.settings.levelVolume = 2;
        play.Until(static () => false, 0.1);
        Assert.Equal(10, ZVUtils.GetMixerParameter(MixerParameters.LevelMasterVolume));
        scnBase.ReturnHereAfterCalibration();
        scnBase.GoToCalibration();
        play.Until(static () => scnCalibration.instance is { overlay.color.a: 0 });
        Assert.Equal(0, ZVUtils.GetMixerParameter(MixerParameters.LevelMasterVolume));
    }

    /// <summary>
    /// Adds the story class by putting it in front of a known key of the text. If LevelTexts.Write
    /// stopped writing that key, Replace would change nothing and the class would silently be
    /// missing.
    /// </summary>
    private static Play Start(string storyClass, string rows = Row) =>
        new Play(
            LevelTexts
                .Write(67, rows: rows)
                .Replace("\"songNameHue\"", $"\"customClass\": \"{storyClass}\", \"songNameHue\"", StringComparison.Ordinal)
        ).Begin();

    /// <summary>
    /// Looks up the current level again for every line, so a call that replaced it would be
    /// followed by calls in the new one.
    /// </summary>
    private static void Call(string[] lines)
    {
        foreach (var line in lines)
            new CustomMethodCall(line, scnGame.instance.currentLevel).Run();
    }

    /// <summary>
    /// Sorts the entries, so that only their content counts and not the order in which the
    /// dictionary gives them.
    /// </summary>
    private static string Saved() =>
        string.Join('\n', Persistence.currentSlot.dict!.Select(static kept => $"{kept.Key}: {kept.Value}").Order());
}
