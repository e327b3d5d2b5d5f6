/*
 * Tests the clock that drives animations by the beat, and two players of sprite frames, of which
 * one follows that clock and the other has a fixed duration. Each test gets its own Headless game
 * and steps it by hand, so the results depend on counted frames and not on real time.
 */
using Xunit;

namespace Zomvara.Game.Tests.Vfx;

public sealed class BeatClockTests : IDisposable
{
    private readonly Headless game = Headless.Empty();

    /// <summary>
    /// The calibration is static and could still hold another test's value, which would shift the
    /// offsets measured here.
    /// </summary>
    public BeatClockTests() => ZVCalibration.calibration_v = 0;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// 250 is halved to 125 and 35 doubled to 70, while 200 still passes unchanged. Zero, negative,
    /// infinite and undefined tempos can't be brought into range that way and give 100.
    /// </summary>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(-5, 100)]
    [InlineData(250, 125)]
    [InlineData(35, 70)]
    [InlineData(200, 200)]
    [InlineData(float.PositiveInfinity, 100)]
    [InlineData(float.NaN, 100)]
    public void Tempos_are_halved_or_doubled_until_they_suit_an_animation(float bpm, float expected)
    {
        var clock = new GameObject("Clock").AddComponent<BpmAnimationManager>();
        clock.SetBpm(bpm, 0);
        Assert.Equal(expected, clock.bpm);
    }

    /// <summary>
    /// At pitch 1 a beat lasts 0.5 s, so from 10.2 the next one is at 10.5, 0.3 s away. At pitch
    /// 1.5 the same stretch of song passes in 0.2 s.
    /// </summary>
    [Theory]
    [InlineData(10, 0, 1, 0)]
    [InlineData(10.2f, 0, 1, 0.3f)]
    [InlineData(10.2f, 0, 1.5f, 0.2f)]
    [InlineData(10, -1e9f, 1, 0)]
    public void The_first_beat_is_the_next_one_after_the_preview_starts(float start, float offset, float speed, float expected)
    {
        var player = new GameObject("Clock").AddComponent<PreviewSongPlayer>();
        player.startTime = start;
        player.audioSource.pitch = speed;
        var clock = player.gameObject.AddComponent<BpmAnimationManager>();
        clock.SetBpm(120 * speed, offset);
        Assert.Equal(expected, clock.offset, 0.01f);
    }

    [Fact]
    public void Beats_stay_with_the_sound_and_move_sprites()
    {
        var clock = new GameObject("Clock").AddComponent<BpmAnimationManager>();
        var beats = 0;
        clock.onBeat += _ => beats++;
        var image = Image.Make(Canvas.Make("Menu").transform, "Patient");
        var frames = image.gameObject.AddComponent<BpmSpriteAnimation>();
        Sprite[] sprites = [scrQuad.Unit, Sprite.Of(new Texture2D(1, 1), default)];
        frames.currentAnimData = new() { sprites = sprites };
        frames.Play();
        clock.SetBpm(120, 0);
        game.Frames(12);
        Assert.Equal(sprites[0], image.sprite);
        game.Frames(12);
        Assert.Equal(sprites[1], image.sprite);
        // 606 frames make 10.1 s. With a beat each 0.5 s, counting the one at 0, that gives 21.
        game.Frames(582);
        Assert.Equal(21, beats);
        frames.Stop();
        Assert.Equal(sprites[0], image.sprite);
    }

    [Fact]
    public void Frames_play_as_often_as_asked_and_rest_on_the_usual_one()
    {
        var image = Image.Make(Canvas.Make("Menu").transform, "Patient");
        var sprites = Enumerable.Range(0, 4).Select(static i => new Sprite { name = $"{i}", texture = new Texture2D(1, 1) }).ToArray();
        var animation = image.gameObject.AddComponent<SpriteAnimation>();
        animation.currentAnimationData = new()
        {
            sprites = sprites,
            loops = 2,
            defaultSpriteIndex = 3,
        };
        animation.singleSpriteDuration = 0.1f;
        animation.Play();
        var seen = image.sprite!.name;
        while (animation.playing)
        {
            game.Frame(0.1);
            seen += image.sprite.name;
        }
        // Two rounds of 0123, then the default sprite 3 once more when playing ends.
        Assert.Equal("012301233", seen);
    }
}
