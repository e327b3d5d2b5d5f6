/*
 * Plays the title of a boss stage inside a running level and follows its upper word, first in the
 * normal course and then in glitch mode, where the game pretends to hang. The constructor brings
 * the level to 0.1 s and loads the title, and each test then calls Play and moves time forward.
 */
using Xunit;
using Zomvara.Game.Tests.Rooms;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Vfx;

public sealed class BossStageTextTests : IDisposable
{
    private readonly Play play = new Play(RoomLevel.Text([0])).Begin();
    private readonly ZVBossStageText title;

    public BossStageTextTests()
    {
        play.RunTo(0.1);
        title = play.Scene.currentLevel.LoadLevelAsset<ZVBossStageText>();
    }

    public void Dispose() => play.Dispose();

    [Fact]
    public void Both_words_slide_in_rest_and_slide_out()
    {
        title.Play(1, 1, 1);
        // Play has already put the word at its starting place, so its position must be read after
        // that call and before time moves on.
        var (begin, rest) = (title.upperText.transform.x, title.upperText.transform.x + ZVBossStageText.distance);
        foreach (var (time, x) in ((double, float)[])[(0.1, begin), (1.5, rest), (2.3, rest), (3.6, 800)])
        {
            play.RunTo(time);
            Assert.Equal(x, title.upperText.transform.x, 20f);
        }
        play.RunTo(3.9);
        Assert.False(title.gameObject.activeSelf);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_game_seems_to_crash_until_a_key_is_pressed_or_somebody_has_waited(bool hasPress)
    {
        title.glitchMode = true;
        title.Play(1, 1, 1);
        var begin = title.upperText.transform.x;
        play.RunTo(2.65);
        Assert.Equal(begin + 200, title.upperText.transform.x, 1f);
        play.RunTo(3.7);
        Assert.Equal(begin + 80, title.upperText.transform.x, 1f);
        Frames(1);
        Assert.Equal((true, 1), (Audio.Paused, title.glitchPhase));
        // Either a key ends the pretended crash, or nine more seconds of waiting do. Both ways
        // must lead to the same steps afterwards: overlay, activity indicator, and sound again.
        if (hasPress)
            InputFeed.KeyDown(Key.K);
        else
            Frames(9);
        Frames(1);
        Assert.Equal((true, false), (game.frontOfAllOverlay.gameObject.activeSelf, game.activityIndicator.gameObject.activeSelf));
        Frames(1);
        Assert.True(game.activityIndicator.gameObject.activeSelf && Audio.Paused);
        Frames(4);
        Assert.False(Audio.Paused);

        // Counts sixty frames to the second.
        void Frames(int seconds) => play.Game.Frames(seconds * 60);
    }

    private scnGame game => play.Scene;
}
