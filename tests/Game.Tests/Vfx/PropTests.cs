/*
 * Tests things that move in the picture: sprites in a room with perspective, a bouncing ball,
 * shaking, a trail and smoke on a bent box. Objects are built by hand in a Headless game, which is
 * then stepped frame by frame, and their positions are compared with worked-out values. Frames are
 * counted at sixty to the second.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Vfx;

public sealed class PropTests : IDisposable
{
    private readonly Headless game = Headless.Empty();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The visible rows fit a size of 352 / (352 + z) around a vanishing point at height 99: at z =
    /// 352 the size is 0.5, and 99 - 40 * 0.5 gives 79. Things below the floor are hidden, and so
    /// are those at or just before z = -352, where the divisor reaches zero and the size would
    /// explode.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 176, 59, 1)]
    [InlineData(0, 352, 176, 79, 0.5f)]
    [InlineData(-1, 0, 0, 0, 0)]
    [InlineData(0, -352, 0, 0, 0)]
    [InlineData(0, -351.6f, 0, 0, 0)]
    public void Things_get_smaller_with_the_distance(float y, float z, float seenX, float seenY, float size)
    {
        var thing = new GameObject("Thing").transform;
        var room = new GameObject("Room").AddComponent<Perspective2DRoom>();
        Assert.Equal(size > 0, room.ApplyPerspective(thing, new Vector3(0, y, z), Vector3.One));
        // For a hidden thing only the returned false counts, as there is no position to compare.
        if (size == 0)
            return;
        Assert.Equal((seenX, seenY, size), (thing.x, thing.y, thing.localScale.X));
        var sprite = new GameObject("Sprite").AddComponent<Perspective2DSprite>(s =>
        {
            s.room = room;
            s.sprite = s.gameObject.AddComponent<SheetSprite>();
        });
        // The way back: from the place and size on the screen the position in the room must come
        // out again.
        Assert.Equal(new Vector3(0, y, z), room.GetProjectedPosition(sprite, thing.localPosition, thing.localScale));
    }

    [Fact]
    public void A_ball_is_in_its_place_in_the_frame_in_which_it_appears()
    {
        var room = new GameObject("Room").AddComponent<Perspective2DRoom>();
        Perspective2DSprite? ball = null;
        // The ball is made by a tween in the middle of a frame, and Until stops as soon as it
        // exists. It must already stand at its projected place, or it would flash up elsewhere for
        // one frame.
        Tween.Call(
            0.1f,
            () =>
                ball = new GameObject("Ball", room.transform).AddComponent<Perspective2DSprite>(b =>
                {
                    b.room = room;
                    b.sprite = b.gameObject.AddComponent<SheetSprite>();
                })
        );
        Assert.True(game.Until(() => ball is not null));
        Assert.Equal((176, 59), (ball!.transform.x, ball.transform.y));
    }

    [Fact]
    public void A_ball_bounces_fades_and_is_gone()
    {
        var isGone = false;
        var room = new GameObject("Room").AddComponent<Perspective2DRoom>();
        var ball = GameObject.Assemble(() =>
        {
            var made = new GameObject("Ball", room.transform);
            var sprite = made.AddComponent<Perspective2DSprite>();
            sprite.room = room;
            sprite.sprite = made.AddComponent<SheetSprite>();
            sprite.position = new Vector3(0, 50, 100);
            // The shadow is a child of the ball, so it has to disappear with it.
            sprite.shadow = new GameObject("Shadow", made.transform).AddComponent<SheetSprite>();
            return made.AddComponent<FallingBaseball>(b =>
            {
                b.perspective2DSprite = sprite;
                b.onDestroy = () => isGone = true;
            });
        });
        var shadow = ball.perspective2DSprite.shadow!;
        var heights = new List<float>();
        for (var i = 0; i < 80; i++)
        {
            game.Frame();
            heights.Add(ball.perspective2DSprite.position.Y);
        }
        // The first frame near the floor. FindIndex gives -1 if the ball never gets there, which
        // the range below rejects too. A later height above 4 then proves the bounce.
        var floor = heights.FindIndex(static h => h < 3);
        Assert.InRange(floor, 10, 70);
        Assert.True(heights.Skip(floor).Max() > 4);
        Assert.True(game.Until(() => isGone, 5));
        Assert.False(shadow.Exists());
    }

    /// <summary>A patient winces at a mistake while a level shakes the row: each may begin and end first.</summary>
    [Theory]
    [InlineData(0, 10, 3, 20)]
    [InlineData(0, 20, 3, 10)]
    [InlineData(3, 10, 0, 20)]
    [InlineData(3, 20, 0, 10)]
    [InlineData(3, 20, 3, 10)]
    public void What_shakes_in_two_ways_ends_in_its_place(int winceFrom, int winceFrames, int shakeFrom, int shakeFrames)
    {
        var heart = new GameObject("Heart").transform;
        heart.localPosition = new Vector3(50, 60, 0);
        for (var i = 0; i < 30; i++)
        {
            // The second movement may start while the first has the heart out of place. If it took
            // that spot for home, the heart would end up displaced. Thirty frames outlast the
            // latest end, at 3 + 20.
            if (i == shakeFrom)
                heart.TweenShakePosition(shakeFrames / 60f, new Vector3(8, 8, 0));
            if (i == winceFrom)
                ZVUtils.Shake(heart, winceFrames, 5);
            game.Frame();
        }
        Assert.Equal(new Vector3(50, 60, 0), heart.localPosition);
    }

    [Fact]
    public void A_trail_follows_a_frame_behind_and_gets_fainter()
    {
        var ball = new GameObject("Ball", new GameObject("Room").transform);
        ball.AddComponent<SheetSprite>().sprite = scrQuad.Unit;
        ball.AddComponent<SpeedTrail>();
        for (var i = 0; i < 6; i++)
        {
            ball.transform.x = 10 * i;
            game.Frame();
        }
        // The copies are siblings of the ball, so they are searched from the parent, and Skip(1)
        // leaves out the ball itself.
        var trail = ball.transform.parent!.gameObject.GetComponentsInChildren<SheetSprite>(includeInactive: true).Skip(1).ToArray();
        // The ball stands at 50 after the last frame, and the three copies hold its places from
        // one, two and three frames before.
        Assert.Equal([40f, 30, 20], trail.Select(static t => t.transform.x));
        Assert.Equal([0.6f, 0.4f, 0.2f], trail.Select(static t => t.color.a));
    }

    [Fact]
    public void Smoke_bows_with_what_it_covers()
    {
        var box = new GameObject("Box").AddComponent<SheetSprite>();
        box.sprite = scrQuad.Unit;
        box.useBend = true;
        box.Bend(0.5f);
        var smoke = new GameObject("Smoke", box.transform).AddComponent<SmokeTexturizer>(s => s.reference = box);
        game.Frame();
        // Vertices with an even index form the left edge. A bend of 0.5 moves its middle from -0.5
        // to 0 while both ends stay. The last value is rounded because the curve doesn't end
        // exactly on -0.5.
        var left = smoke.GetComponent<MeshRenderer>()!.mesh!.vertices.Where(static (_, i) => i % 2 == 0).Select(static v => v.X).ToArray();
        Assert.Equal((-0.5f, 0f, -0.5f), (left[0], left[left.Length / 2], MathF.Round(left[^1], 3)));
    }
}
