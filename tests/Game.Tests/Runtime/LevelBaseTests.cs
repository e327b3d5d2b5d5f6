/*
 * Checks what a level does in the running game: the line chosen after a failure, effects over the
 * whole screen, the limit on rows, and formulas in texts and conditions. The failure test calls
 * DialogueVariants directly and needs no game. The others start a Play on a text from
 * LevelTexts.Write, change the current level or the scene in place, and read the result from there
 * or from ZVBase.Vfx, letting frames pass first where an effect needs time.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Runtime;

public class LevelBaseTests
{
    /// <summary>
    /// At bar 20 the latest place reached is 17, and three deaths pick the third entry of its list.
    /// In { 1, 3, 2 } that is also the last, so the name ends in Max; in { 1, 3, 2, 4 } a fourth
    /// follows, so it ends in 3. In { 4, -1, -2, 5 } the third is negative, and the last one, 5, is
    /// taken.
    /// </summary>
    [Theory]
    [InlineData(20, new[] { 1, 3, 2 }, "Boss_AfterBar_17_WithDeaths_Max", 2)]
    [InlineData(20, new[] { 1, 3, 2, 4 }, "Boss_AfterBar_17_WithDeaths_3", 2)]
    [InlineData(20, new[] { 4, -1, -2, 5 }, "Boss_AfterBar_17_WithDeaths_Max", 5)]
    [InlineData(20, new[] { 4 }, "Boss_AfterBar_17", 4)]
    // Nothing is said for this place: what is said anywhere holds.
    [InlineData(20, new[] { -1 }, "Boss", 7)]
    [InlineData(5, new[] { 1, 3, 2 }, "Boss", 7)]
    public void What_is_said_after_a_failure_depends_on_where_and_how_often(int lastBar, int[] after17, string knot, int variations)
    {
        List<GameOverBarInfo> places = [new(9, [1]), new(17, after17), new(33, [1])];
        // The death in bar 5 lies before bar 17 and must not count: with four deaths, the second
        // case would reach its last entry.
        var deaths = new Dictionary<int, int>
        {
            [5] = 1,
            [18] = 1,
            [19] = 1,
            [20] = 1,
        };
        Assert.Equal((knot, variations), DialogueVariants.AfterFailure(places, new(-1, [7]), "Boss", deaths, lastBar));
    }

    [Fact]
    public void An_effect_over_the_picture_starts_from_its_neutral_value_and_shares_its_filter()
    {
        using var play = new Play(LevelTexts.Write(67));
        var level = play.Scene.currentLevel;
        var filter = ZVBase.Vfx.GetCamera(-1).GetFilter("BrightnessContrastSaturation");
        level.AddThemeFX(ZVThemeFX.Brightness, -1, effectIntensity: 0.5f);
        level.AddThemeFX(ZVThemeFX.Contrast, -1, effectIntensity: 2, duration: 1);
        play.Game.Frames(30);
        Assert.Equal(0.5f, filter["_Brightness"]);
        // Contrast must still be on its way from 1 to 2 here, while brightness, added without a
        // duration, has arrived.
        Assert.InRange(filter["_Contrast"], 1.1f, 1.9f);
        level.DisableThemeFX(ZVThemeFX.Brightness, -1);
        play.Game.Frames(60);
        // Ending brightness brings back its neutral 1 but must leave contrast alone, as both are
        // values of the same filter.
        Assert.Equal((1, 2), (filter["_Brightness"], filter["_Contrast"]));
        level.DisableThemeFX(ZVThemeFX.Contrast, -1);
        Assert.True(filter.changesNothing);
    }

    [Fact]
    public void Noise_may_lie_over_the_whole_screen()
    {
        using var play = new Play(LevelTexts.Write(67));
        play.Scene.currentLevel.AddThemeFX(ZVThemeFX.Noise, -1);
        var noise = ZVBase.Vfx.fxNoise;
        Assert.Equal((GC.GameHUDLayer, true), (noise.gameObject.layer, noise.visible));
        play.Scene.currentLevel.DisableThemeFX(ZVThemeFX.Noise, -1);
        Assert.False(noise.visible);
    }

    [Fact]
    public void Reduced_flashing_calms_a_glitch_that_shows_already()
    {
        using var play = new Play(LevelTexts.Write(67));
        play.Scene.currentLevel.AddThemeFX(ZVThemeFX.GlitchObstruction, -1);
        Assert.InRange(ChangesInASecond(), 50, 61);
        // The flag is set after the effect has started, so the glitch has to look at it while
        // running; its picture then changes about every tenth frame.
        play.Scene.reducedFlash = true;
        Assert.InRange(ChangesInASecond(), 5, 6);

        int ChangesInASecond()
        {
            var glitch = ZVBase.Vfx.fxGlitch;
            var changes = 0;
            for (var i = 0; i < 60; i++)
            {
                var before = glitch.currentFrame;
                play.Game.Frame();
                changes += glitch.currentFrame == before ? 0 : 1;
            }
            return changes;
        }
    }

    [Fact]
    public void More_rows_than_a_level_can_have_are_left_out()
    {
        var rows = string.Join(
            ", ",
            Enumerable
                .Range(0, 18)
                .Select(static i => $"{{ \"row\": {i}, \"rowType\": \"Classic\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }}")
        );
        using var play = new Play(LevelTexts.Write(67, rows: rows));
        // Of 18 rows 16 stay. Assert.Single also returns the line, so one complaint has to cover
        // both rows.
        Assert.Contains("2 more are left out", Assert.Single(play.Complaints));
        Assert.All(play.Scene.rows, static row => Assert.NotNull(row.ent));
    }

    [Theory]
    [InlineData("Score: {i0 + 1}", "Score: 5")]
    [InlineData("{!b3} {!!b3}", "True False")]
    [InlineData("{f0}, {bpm * 2}, {IIf(b3, 3, 5)}", "0.5, 200, 5")]
    [InlineData("{Rand(1)}{Rand(IIf(b3, 3, 1))}", "11")]
    [InlineData("no formula, {a]b}", "no formula, {a]b}")]
    public void Texts_hold_formulas_over_what_the_level_knows(string text, string expected)
    {
        using var play = new Play(LevelTexts.Write(67));
        var level = play.Scene.currentLevel;
        level.i0 = 4;
        level.f0 = 0.5f;
        Assert.Equal(expected, level.EvaluateCurlyBracketsInString(text));
        // The last text is a sum of about a million characters. It has to end in an exception that
        // can be caught, since a stack overflow would end the whole test process.
        foreach (var wrong in (string[])["{x + 1}", "{foo + 1}", $"{{1{string.Concat(Enumerable.Repeat("+1", 500_000))}}}"])
            Assert.ThrowsAny<Exception>(() => level.EvaluateCurlyBracketsInString(wrong));
    }

    [Theory]
    [InlineData("{b0}")]
    [InlineData("{b0} == true")]
    [InlineData("!{b1} == {b0}")]
    public void A_condition_can_hold_truth_values_in_brackets(string expression)
    {
        using var play = new Play(LevelTexts.Write(67));
        play.Scene.currentLevel.b0 = true;
        var condition = new Conditional_Custom { customExpression = expression };
        Assert.True(condition.Check(new LevelEvent_Flash(), negated: false));
        Assert.False(condition.Check(new LevelEvent_Flash(), negated: true));
    }
}
