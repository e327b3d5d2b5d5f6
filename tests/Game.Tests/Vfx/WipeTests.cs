/*
 * Checks two screen effects in an empty headless game: a wipe made of a grid of sprite pieces, and
 * bubbles that appear by the shapes of a mask. Each test builds its own objects, lets frames pass
 * and then reads the pieces or particles.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Vfx;

public sealed class WipeTests : IDisposable
{
    private readonly Headless game = Headless.Empty();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_wipe_closes_in_on_one_thing_and_opens_again_from_another()
    {
        var camera = new GameObject("Camera") { transform = { localPosition = new Vector3(1000, 99, -200) } }.AddComponent<Camera>();
        camera.orthographicSize = 99;
        camera.aspect = 16f / 9;
        var wipe = new GameObject("Wipe", camera.transform).AddComponent<ZVGameTransition>();
        var door = new GameObject("Door") { transform = { localPosition = new Vector3(1000, 99, 0) } }.transform;
        game.Frame();
        Assert.Equal((23, 13), (wipe.transitionPieceArray.GetLength(0), wipe.transitionPieceArray.GetLength(1)));

        wipe.isReversed = true;
        wipe.PlayTransition(door, isReverting: false);
        // The door lies on the camera's axis, so the core is the middle of 23 by 13 pieces,
        // counted from 0.
        Assert.Equal((11, 6), (wipe.xCorePos, wipe.yCorePos));
        // A corner is 11 columns and 6 rows from the core; the larger distance sets the number of
        // delays.
        Assert.Equal(11 * wipe.layerTimeDelay + wipe.pieceTransitionDuration + 0.5f, wipe.transitionDuration, 0.001f);
        game.Frames(20);
        Assert.True(Frame(0, 0) > Frame(11, 6));
        // Seconds times 60 gives frames. The 20 frames already run make up for the fraction that
        // the cast drops.
        game.Frames((int)(wipe.transitionDuration * 60));
        Assert.Equal((7, 7), (Frame(0, 0), Frame(11, 6)));

        wipe.isReversed = false;
        wipe.PlayTransition(door, isReverting: true);
        game.Frames(12);
        Assert.True(Frame(0, 0) > Frame(11, 6));
        game.Frames((int)(wipe.transitionDuration * 60));
        Assert.Equal((0, 0), (Frame(0, 0), Frame(11, 6)));

        int Frame(int column, int row) => int.Parse(wipe.transitionPieceArray[column, row]!.sprite.sprite!.name);
    }

    [Fact]
    public void Bubbles_appear_only_inside_the_shapes_or_only_outside()
    {
        var mask = new GameObject("Mask").AddComponent<BubbleMask>();
        var circle = new GameObject("Circle", mask.transform)
        {
            transform = { localPosition = new Vector3(176, 99, 0) },
        }.AddComponent<CircleShape>();
        circle.radius = 40;
        mask.shapes.Add(circle);
        game.Frames(30);
        var bubbles = mask.bubbles[0];
        // Without bubbles Farthest would return 0 and pass the next check, hence the lower bound.
        Assert.InRange(bubbles.count, 5, bubbles.capacity);
        Assert.True(Farthest() < 70);
        mask.invert = true;
        bubbles.Clear();
        game.Frames(30);
        Assert.True(Farthest() > 150);
        mask.playing = false;
        var frozen = bubbles.particles[0].position;
        game.Frames(10);
        Assert.Equal(frozen, bubbles.particles[0].position);

        float Farthest()
        {
            var farthest = 0f;
            // Particle positions are local to the bubbles' transform, so they go to world space
            // before they are compared with the circle.
            foreach (ref var p in bubbles.particles)
                farthest = MathF.Max(farthest, Vector3.Distance(bubbles.transform.TransformPoint(p.position), circle.transform.position));
            return farthest;
        }
    }
}
