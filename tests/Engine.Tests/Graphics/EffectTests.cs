/*
 * Runs image effects over a world of 32 x 18 units whose left half is red and whose right half is
 * black, and compares the bytes that come out. Game builds that scene and At reads one pixel of
 * the screen. Some tests add effects to the camera and draw a frame, others call Draw with render
 * textures of their own, which leaves the camera out and allows comparing two results. Bytes come
 * back four to a pixel, with the top row first.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class EffectTests
{
    /// <summary>A camera on an empty 32 x 18 world, with a red left half.</summary>
    private static Headless Game(out Camera camera)
    {
        var game = Headless.Empty(pictures: true, width: 32, height: 18);
        camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.position = new Vector3(16, 9, -200);
        // Half the height of the view, so 18 units fill 18 rows and a unit is a pixel. With the
        // camera at (16, 9) the world's origin is the lower left corner of the screen.
        camera.orthographicSize = 9;
        var texture = new Texture2D(16, 18);
        // Sets all channels to 255, opaque white, so that the tint below gives pure red.
        texture.Pixels.AsSpan().Fill(255);
        var half = new GameObject("Half").AddComponent<SpriteRenderer>();
        half.sprite = Sprite.Of(texture, new Vector2(0, 18));
        half.color = Color.red;
        return game;
    }

    /// <summary>
    /// Counts y from the bottom while the bytes start at the top: At(2, 4) reads row 13, which
    /// begins at pixel 416, so byte 418 x 4 = 1672.
    /// </summary>
    private static Color At(int x, int y) =>
        Color.FromPacked(BitConverter.ToUInt32(GraphicsDevice.ReadBack(GraphicsDevice.Screen), ((17 - y) * 32 + x) * 4));

    [Fact]
    public void What_is_passed_over_as_neutral_would_change_nothing()
    {
        using var game = Game(out _);
        game.Frame(1);
        var result = new RenderTexture(32, 18);
        var plain = GraphicsDevice.ReadBack(GraphicsDevice.Screen);
        foreach (var name in Filters.Names)
        {
            // The null stands for the filter with its values untouched. After it each parameter is
            // moved alone, on a new filter, so a wrong claim can be traced to one name.
            foreach (var parameter in new Filter(name).material.Values.Keys.Prepend(null))
            {
                var filter = new Filter(name);
                if (parameter is not null)
                    filter[parameter] += .4f;
                // Only filters that claim to change nothing are checked, by drawing them all the
                // same and comparing each byte with the plain picture.
                if (!filter.changesNothing)
                    continue;
                filter.Draw(GraphicsDevice.Screen, result);
                Assert.True(plain.AsSpan().SequenceEqual(GraphicsDevice.ReadBack(result)), $"{name}: {parameter}");
            }
        }
    }

    [Theory]
    [InlineData(.4f)]
    [InlineData(-1)]
    public void Every_filter_changes_half_clear_pictures_like_solid_ones(float awayFromNeutral)
    {
        using var game = Game(out _);
        game.Frame(1);
        var picture = new Texture2D(32, 18);
        for (var i = 0; i < 32 * 18; i++)
            picture.SetPixel(i % 32, i / 32, i % 32 < 12 ? new Color(.9f, .3f, .1f) : new Color(.2f, .5f, .8f));
        var (solid, clear, result) = (new RenderTexture(32, 18), new RenderTexture(32, 18), new RenderTexture(32, 18));
        GraphicsDevice.Blit(picture, solid);
        // Starts at 3 to hit the alpha bytes alone; 153 / 255 is .6. The solid copy was made
        // before this and stays opaque, so the two differ in alpha only.
        for (var i = 3; i < picture.Pixels.Length; i += 4)
            picture.Pixels[i] = 153;
        picture.Apply();
        GraphicsDevice.Blit(picture, clear);

        // Failures are collected, so one run names all filters that fail and not just the first.
        var wrong = new List<string>();
        foreach (var name in Filters.Names)
        {
            var filter = new Filter(name);
            // The copy is needed because the loop writes to the values that it walks through.
            foreach (var (parameter, neutral) in filter.material.Values.ToArray())
                filter[parameter] = neutral.X + awayFromNeutral;
            // This parameter needs another texture, which this test doesn't have.
            if (name == "Pixelate")
                filter["_Overlaid"] = 0;
            filter.Draw(solid, result);
            var expected = GraphicsDevice.ReadBack(result);
            filter.Draw(clear, result);
            var got = GraphicsDevice.ReadBack(result);
            // Colours may be 6 steps apart, for rounding. An alpha byte counts as wrong only where
            // the solid result is opaque and the clear one has lost its 153; where the filter
            // itself makes things clear, nothing is asked.
            var different = Enumerable
                .Range(0, got.Length)
                .Count(i => i % 4 == 3 ? expected[i] == 255 && got[i] != 153 : Math.Abs(got[i] - expected[i]) > 6);
            if (different > 0)
                wrong.Add($"{name}: {different} values");
        }
        Assert.Empty(game.Lines);
        Assert.Empty(wrong);
    }

    /// <summary>Only the slice that it repeats is drawn, and that must be all that it shows.</summary>
    [Theory]
    [InlineData(6, 0, 1)]
    [InlineData(6, 1.2f, 0)]
    [InlineData(5, 3, 1)]
    [InlineData(2, 4.4f, 0)]
    [InlineData(1, 5.8f, 1)]
    public void A_kaleidoscope_shows_nothing_but_what_was_drawn_for_it(int slices, float offset, float symmetry)
    {
        using var game = Game(out var camera);
        var paper = new Texture2D(32, 18);
        // Red grows with the column and green with the row, so each pixel has its own colour and a
        // sample from a wrong place is noticed.
        for (var i = 0; i < 32 * 18; i++)
            paper.SetPixel(i % 32, i / 32, new Color(i % 32 / 32f, i / 32 / 18f, 1));
        var picture = new GameObject("Picture").AddComponent<SpriteRenderer>();
        (picture.sprite, picture.sortingOrder) = (Sprite.Of(paper, new Vector2(0, 18)), 1);
        game.Frame();
        var (drawn, expected) = (new RenderTexture(32, 18), new RenderTexture(32, 18));
        GraphicsDevice.Blit(GraphicsDevice.Screen, drawn);
        var filter = new Filter("Mirror")
        {
            ["_Divisor"] = MathF.Tau / slices,
            ["_Offset"] = offset,
            ["_Symmetry"] = symmetry,
            ["_Roll"] = 0.3f,
        };
        // The expected picture comes from the complete image, before the filter is on the camera
        // and can influence what is drawn.
        filter.Draw(drawn, expected);
        camera.AddEffect(filter);
        // Wipes the earlier frame, so that its pixels cannot stand in for some that the next frame
        // fails to draw.
        GraphicsDevice.Clear(GraphicsDevice.Screen, Color.black);
        game.Frame();
        Assert.Equal(GraphicsDevice.ReadBack(expected), GraphicsDevice.ReadBack(GraphicsDevice.Screen));
    }

    [Fact]
    public void A_border_colours_the_outermost_units_alone()
    {
        using var game = Game(out _);
        // One pixel per unit, so a border of one unit is one pixel wide.
        var (width, height) = ((int)GraphicsDevice.UnitsWide, (int)GraphicsDevice.UnitsHigh);
        var image = new RenderTexture(width, height);
        GraphicsDevice.Clear(image, Color.black);
        new ImageBorder { color = Color.red.WithAlpha(.5f) }.Draw(image, image);
        var reds = GraphicsDevice.ReadBack(image).Where(static (_, i) => i % 4 == 0).ToArray();
        // A frame of 4 x 3 pixels has 2 x (4 + 3 - 2) = 10 on its rim and 2 x 1 inside. The two
        // counts add up to the whole image, so no other value can occur.
        Assert.Equal(2 * (width + height - 2), reds.Count(static red => red is 127 or 128));
        Assert.Equal((width - 2) * (height - 2), reds.Count(static red => red == 0));
        // Corners belong to two sides, and colouring them twice would give about 191 instead of
        // 127 or 128.
        Assert.All([reds[0], reds[width - 1], reds[^1], reds[^width]], static corner => Assert.InRange(corner, 127, 128));
    }

    [Fact]
    public void A_rolling_picture_goes_on_from_where_it_is_when_its_speed_changes()
    {
        using var game = Game(out var camera);
        game.Frames(50, .1);
        var tape = new Filter("VhsTape") { ["_RollX"] = 1 };
        camera.AddEffect(tape);
        game.Frames(4, .1);
        tape["_RollX"] = 2;
        // Four steps of .1 at speed 1 and one of .05 at speed 2 make .5, half a width, so the
        // halves have changed places. Multiplying the time by the new speed would give another
        // offset.
        game.Frame(.05);
        Assert.Equal([Color.black, Color.red], new[] { At(2, 4), At(30, 4) });
        tape["_RollX"] = 0;
        tape["_RollY"] = 1;
        // Without sideways speed the picture is back in its columns. The roll upwards cannot be
        // seen, as each column has one colour.
        game.Frame(.1);
        Assert.Equal([Color.red, Color.black], new[] { At(2, 4), At(30, 4) });
    }

    [Fact]
    public void A_pencil_draws_in_the_colour_that_it_is_given()
    {
        using var game = Game(out var camera);
        var pencil = new Filter("Pencil")
        {
            ["_Blend"] = 1,
            ["_Size"] = .01f,
            ["_Intensity"] = 1,
        };
        pencil.material.SetColor("_Color", Color.red);
        camera.AddEffect(pencil);
        game.Frame();
        // The pixel with the least green is where the pencil covers most. A grey stroke has equal
        // channels and could not have twice as much red as green.
        var drawn = GraphicsDevice.ReadBack(GraphicsDevice.Screen).Chunk(4).MinBy(static p => p[1])!;
        Assert.True(drawn[0] > 2 * drawn[1], $"{drawn[0]}, {drawn[1]}, {drawn[2]}");
    }

    [Fact]
    public void Effects_run_in_the_order_of_their_kinds()
    {
        using var game = Game(out var camera);
        camera.AddEffect(new Filter("Flip") { ["_FlipX"] = 1 });
        camera.AddEffect(new Filter("ScanLines") { enabled = false });
        camera.AddEffect(new Filter("Pencil"));
        camera.AddEffect(new Filter("Invert"));
        camera.AddEffect(new Filter("Greyscale") { enabled = false });
        game.Frame();
        // The list is sorted by kind and not by when an effect was added, and disabled effects
        // keep their place in it.
        Assert.Equal(["Greyscale", "Invert", "Pencil", "ScanLines", "Flip"], camera.Effects.Select(e => ((Filter)e).name));
        // Flipping brings red to the right and inverting makes it (0, 1, 1), while black becomes
        // white on the left. Greyscale is disabled, or the colour would be gone.
        Assert.Equal(new Color(0, 1, 1), At(24, 4));
        Assert.Equal(Color.white, At(4, 4));
    }

    [Fact]
    public void Tiles_repeat_the_picture()
    {
        using var game = Game(out var camera);
        camera.AddEffect(new Filter("Tile") { ["_TileX"] = 2 });
        game.Frame();
        // Each of the two copies is 16 pixels wide, 8 red and 8 black, so the colour changes at
        // columns 8, 16 and 24.
        Assert.Equal([Color.red, Color.black, Color.red, Color.black], new[] { At(2, 4), At(12, 4), At(18, 4), At(28, 4) });
    }

    [Fact]
    public void A_hue_of_a_third_makes_red_green()
    {
        using var game = Game(out var camera);
        camera.AddEffect(new Filter("HueShift") { ["_Hue"] = 1 / 3f });
        game.Frame();
        Assert.Equal(Color.green, At(2, 4));
    }

    [Fact]
    public void Bloom_lets_bright_parts_shine_over_their_edge()
    {
        using var game = Game(out var camera);
        camera.AddEffect(
            new VideoBloom
            {
                Threshold = .1f,
                MasterAmount = 4,
                KernelSize = 4,
                LargeAmount = 1,
            }
        );
        game.Frame();
        // Column 17 is black without bloom, since red ends at column 15. Green must stay 0, as
        // only red light spreads.
        Assert.True(At(17, 9).r > .1f);
        Assert.Equal(0, At(17, 9).g);
    }

    [Fact]
    public void An_effect_that_throws_leaves_the_picture()
    {
        using var game = Game(out var camera);
        camera.AddEffect(new Broken());
        game.Frame();
        Assert.Contains("Broken", Assert.Single(game.Lines));
        Assert.Equal(Color.red, At(2, 4));
    }

    private sealed class Broken : ImageEffect
    {
        public override EffectOrder order => EffectOrder.Paste;

        public override void Draw(RenderTexture source, RenderTexture target) => throw new InvalidOperationException("broken");
    }
}
