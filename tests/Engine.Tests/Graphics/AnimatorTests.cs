/*
 * Plays a looping and a hiding clip on an image, and steps the game by hand to check the frames,
 * the events and the final state.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class AnimatorTests
{
    [Fact]
    public void A_loop_tells_its_frames_and_ends_with_its_last_one_when_asked()
    {
        using var game = Headless.Empty();
        var sheet = new SpriteSheet(
            "lamp",
            new Texture2D(4, 1),
            SheetFile.Parse("frame a 0 0 1 1 0 0\nframe b 1 0 1 1 0 0\nclip blink Loop 0:6 1:6\nclip off Hide 1:6")
        );
        var image = Image.Make(Canvas.Make("Canvas").transform, "Lamp");
        var frames = new List<int>();
        var ends = 0;
        var animator = image.gameObject.AddComponent<SpriteAnimator>(a =>
        {
            a.sheet = sheet;
            a.onFrameChanged = frames.Add;
            a.onClipEnd = _ => ends++;
        });

        animator.Play("blink");
        game.Frames(3, .1);
        // Play tells frame 0 at once, and each of the three steps then brings the next one.
        Assert.Equal([0, 1, 0, 1], frames);
        animator.stopOnLoopEnding = true;
        game.Frames(3, .1);
        // The loop had ended once before, and now ends again without going back to frame 0, so no
        // fifth frame is told.
        Assert.Equal((4, 2, false), (frames.Count, ends, animator.isPlaying));
        Assert.Equal("b", image.sprite!.name);

        animator.Play("off");
        Assert.True(image.enabled);
        game.Frames(2, .1);
        Assert.False(image.enabled);
    }
}
