/*
 * Feeds short texts, given as arrays of lines, to the readers of songs, sounds and levels. The
 * theories expect a ContentError that carries the number of the faulty line, counted from 1. The
 * facts compile a level text and read the result with ZVLevelData, so they check what the game
 * gets rather than the compiled form.
 */
using Xunit;
using Zomvara.Content;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class ContentTextTests
{
    /// <summary>
    /// The only instrument that the sounds below can name is "tick".
    /// </summary>
    private static readonly string[] instruments = ["[tick]", "kind=drum len=.03 click=1"];

    [Theory]
    [InlineData(2, "bar 8", "tune A d5:3 |")]
    [InlineData(1, "tune A d5 h2 |")]
    [InlineData(1, "chords C G:4 Xm:4 |")]
    [InlineData(3, "section A 4", "  lead -", "order B")]
    [InlineData(3, "track lead tick", "section A 4", "  lead nothing", "order A")]
    [InlineData(2, "section A 4", "  lead hold", "order A")]
    [InlineData(1, "track lead")]
    [InlineData(2, "steps a 1 1...", "beat a 1", "  kick x...")]
    public void A_fault_in_a_song_names_its_line(int line, params string[] text) =>
        AssertLine(line, () => SongArranger.Read("song", SoundSource.Lines("song", text)));

    /// <summary>
    /// Among the cases are a sound based on one that does not exist, two sounds based on each
    /// other, a sound without notes and a note before any heading.
    /// </summary>
    [Theory]
    [InlineData(2, "[a]", "0 drum c4 .1 1")]
    [InlineData(1, "[a of=b]")]
    [InlineData(1, "[a of=b]", "[b of=a]")]
    [InlineData(1, "[a]")]
    [InlineData(1, "0 tick c4 .1 1")]
    [InlineData(2, "[a]", "0 tick c4")]
    public void A_fault_in_a_sound_names_its_line(int line, params string[] text) =>
        AssertLine(
            line,
            () =>
                EffectList.Read(
                    Instruments.Read(SoundSource.Lines("instruments", instruments)),
                    [("Sfx/Test", SoundSource.Lines("sound", text))]
                )
        );

    /// <summary>
    /// The faults include a bar that is no number, a beat for the undeclared row b and a condition
    /// that nobody has declared.
    /// </summary>
    [Theory]
    [InlineData(2, "row a player=P1", "x beat a tick=1")]
    [InlineData(2, "row a player=P1", "3 beat b tick=1")]
    [InlineData(2, "row a player=P1", "3 Flash if=late")]
    [InlineData(1, "song")]
    public void A_fault_in_a_level_names_its_line(int line, params string[] text) =>
        AssertLine(line, () => Zomvara.Content.LevelText.Compile(SoundSource.Lines("level", text)));

    [Fact]
    public void Events_reach_a_sprite_by_its_name()
    {
        string[] text = ["row a player=P1", "sprite egg filename=egg.png depth=3", "3.2 Move egg position=[50,60]"];
        var level = ZVLevelData.Read(Zomvara.Content.LevelText.Compile(SoundSource.Lines("level", text)));
        var move = Assert.Single(level.levelEvents.OfType<LevelEvent_Move>());
        // The text says "egg" but the event holds a target, so looking that up must lead back to
        // the sprite with the same picture.
        Assert.Equal("egg.png", level.FindSprite(move.target)?.filename);
    }

    [Fact]
    public void Each_text_has_a_number_of_its_own_so_that_none_is_left_out()
    {
        string[] text = ["1 FloatingText text=a", "2-3 FloatingText text=b", "4 FloatingText id=7 text=c"];
        var level = ZVLevelData.Read(Zomvara.Content.LevelText.Compile(SoundSource.Lines("level", text)));
        int[] numbers = [.. level.levelEvents.OfType<LevelEvent_FloatingText>().Select(static t => t.id)];
        // The range 2-3 makes two events, so three lines give four. All four numbers differ, and
        // the one set by hand stays 7 on the last event.
        Assert.Equal((4, 7), (numbers.Distinct().Count(), numbers[3]));
    }

    [Fact]
    public void Silent_beats_are_told_whenever_they_change_in_the_order_of_play()
    {
        // Written out of order on purpose. "1-5/2" stands for bars 1, 3 and 5, and "2-6/2" for 2,
        // 4 and 6, so the pattern of row a changes in each bar from 1 to 6.
        string[] text =
        [
            "row a player=P1",
            "9 xs a pattern=------",
            "1-5/2 xs a pattern=--xx--",
            "2-6/2 xs a pattern=----xx",
            "7 xs a pattern=----xx",
            "8 NarrateRowInfo a infoType=Connect",
            "4 xs row=2 pattern=x-----",
        ];
        var level = ZVLevelData.Read(Zomvara.Content.LevelText.Compile(SoundSource.Lines("level", text)));
        var told = level.levelEvents.OfType<LevelEvent_NarrateRowInfo>().Where(static e => e.infoType == NarrateInfoType.Update);
        // Each entry is bar, row and pattern. Bar 7 repeats the pattern of bar 6 and is not told;
        // bar 9 is, as it clears the pattern. The Connect event in bar 8 is filtered out above,
        // and row 2 is told apart from row 0 in bar 4.
        Assert.Equal(
            ["1 0 --xx--", "2 0 ----xx", "3 0 --xx--", "4 0 ----xx", "4 2 x-----", "5 0 --xx--", "6 0 ----xx", "9 0 ------"],
            told.Select(static e => $"{e.bar} {e.row} {e.customPattern}")
        );
    }

    [Fact]
    public void Events_name_their_conditions()
    {
        string[] text = ["condition early i0==1", "condition wide b6", "3 Flash if=~wide&f"];
        var level = ZVLevelData.Read(Zomvara.Content.LevelText.Compile(SoundSource.Lines("level", text)));
        var flash = Assert.Single(level.levelEvents);
        Assert.Equal(["f"], flash.globalConditionals);
        // Conditions count from 1 in the order of their lines, so "wide" is 2, and the ~ before it
        // gives ~2, which is -3. The list read below counts from 0, so the same condition is at
        // index 1 there. "f" is not declared in the text and goes to the global ones.
        Assert.Equal([~2], flash.conditionals);
        Assert.Equal("b6", ((Conditional_Custom)level.conditionals[1]).customExpression);
    }

    /// <summary>
    /// Assert.Throws wants exactly a ContentError, so a reader that fails with another exception,
    /// or not at all, does not pass.
    /// </summary>
    private static void AssertLine(int line, Action read) => Assert.Equal(line, Assert.Throws<ContentError>(read).Line);
}
