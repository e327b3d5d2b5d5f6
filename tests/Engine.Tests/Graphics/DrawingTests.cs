/*
 * Draws tiny scenes on a screen of 16 x 9 pixels and checks single pixels read back from it or
 * from a render texture. A test builds its objects through the helpers of SmallScreen, calls Frame
 * to have them drawn and only then reads pixels; a second Frame shows what a changed setting does.
 * Pixel rows count upwards from the bottom, and what the engine reports is found in game.Lines.
 * GraphicsDevice is static, so its state is common to the tests: every game is disposed at the end
 * of its scope, and a changed device setting is put back.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class DrawingTests : SmallScreen
{
    [Fact]
    public void A_sprite_stands_where_its_object_stands()
    {
        using var game = Game(out _);
        Box(Color.red, 2, 1);
        game.Frame();
        Assert.Empty(game.Lines);
        // The box is 4 units wide and high and a unit is a pixel here, so it covers columns 2 to 5
        // and rows 1 to 4. The two red pixels are opposite corners; the three black ones lie just
        // outside its right, left and lower edges.
        Assert.Equal(Color.red, Pixel(2, 1));
        Assert.Equal(Color.red, Pixel(5, 4));
        Assert.Equal(Color.black, Pixel(6, 4));
        Assert.Equal(Color.black, Pixel(1, 1));
        Assert.Equal(Color.black, Pixel(2, 0));
    }

    [Fact]
    public void What_lies_on_top_is_decided_by_layer_then_order_then_distance_then_age()
    {
        using var game = Game(out _);
        // Each step lets a stronger rule overturn the result of a weaker one. Red is made first,
        // so age alone would put green on top; that red is seen shows that the smaller z counts
        // for more.
        var near = Box(Color.red, 0, 0, z: 1);
        var far = Box(Color.green, 0, 0, z: 5);
        game.Frame();
        Assert.Equal(Color.red, Pixel(1, 1));
        far.sortingOrder = 1;
        game.Frame();
        Assert.Equal(Color.green, Pixel(1, 1));
        // Green still has the higher sortingOrder, 1 against 0, so red can only win here through
        // its layer.
        near.sortingLayer = SortingLayer.Foreground;
        game.Frame();
        Assert.Equal(Color.red, Pixel(1, 1));
        // Blue equals red in layer, order and z, which leaves age to decide: the newer one is on
        // top.
        Box(Color.blue, 0, 0, z: 1).sortingLayer = SortingLayer.Foreground;
        game.Frame();
        Assert.Equal(Color.blue, Pixel(1, 1));
    }

    [Fact]
    public void Half_clear_colours_arrive_straight_when_a_target_is_read_back()
    {
        using var game = Game(out var camera);
        camera.target = new RenderTexture(16, 9);
        camera.backgroundColor = Color.clear;
        Box(Color.red.WithAlpha(.5f), 0, 0);
        game.Frame();
        // Half clear red over nothing must read back with red at 1, not at .5, so the colour may
        // not stay multiplied by its alpha. Alpha gets a tolerance because a byte cannot hold one
        // half exactly: 127 / 255 is .498 and 128 / 255 is .502.
        var pixel = Pixel(1, 1, camera.target);
        Assert.Equal((1f, 0f, 0f), (pixel.r, pixel.g, pixel.b));
        Assert.Equal(.5f, pixel.a, .01f);
    }

    [Fact]
    public void Cameras_draw_on_top_of_each_other_by_depth_and_see_only_their_layers()
    {
        using var game = Game(out var first);
        first.backgroundColor = Color.blue;
        var second = Looking(depth: 1);
        second.clear = CameraClear.DepthOnly;
        second.layerMask = 1u << 11;
        // The masks are complements, so each object is seen by exactly one camera: the one on
        // layer 11 by the second, all others by the first.
        first.layerMask = ~second.layerMask;
        Box(Color.red, 0, 0).gameObject.layer = 11;
        // With a single camera this order would put green over red. Red is expected all the same,
        // since the second camera draws later and sorting does not reach across cameras.
        Box(Color.green, 0, 0).sortingOrder = 5;
        game.Frame();
        Assert.Equal(Color.red, Pixel(1, 1));
        // No box covers column 9, so blue here shows that the second camera kept the colours of
        // the first.
        Assert.Equal(Color.blue, Pixel(9, 1));
        // Now the second camera draws before the first, whose green box then covers the red one.
        second.depth = -1;
        game.Frame();
        Assert.Equal(Color.green, Pixel(1, 1));
    }

    [Fact]
    public void The_screen_keeps_its_picture_when_no_camera_clears_it()
    {
        using var game = Game(out var camera);
        var box = Box(Color.red, 0, 0);
        game.Frame();
        camera.clear = CameraClear.DepthOnly;
        // The box covered columns 0 to 3 and now covers 8 to 11. Both places must be red, as the
        // colours of the first frame stay when only depths are cleared.
        box.transform.x = 8;
        game.Frame();
        Assert.Equal(Color.red, Pixel(1, 1));
        Assert.Equal(Color.red, Pixel(9, 1));
    }

    /// <summary>
    /// The expected colours can be worked out per channel from the box ff8000 and the background
    /// 336699. Row 1, 1 is their sum: ff + 33 stops at ff, 80 + 66 is e6 and 00 + 99 is 99. Row 2,
    /// 10 is their product: 80 x 66 / ff is 33. Row 4, 10 is the box times what the background
    /// lacks: ff x cc / ff is cc and 80 x 99 / ff is 4d.
    /// </summary>
    [Theory]
    [InlineData(1, 10, 0xff8000)]
    [InlineData(1, 1, 0xffe699)]
    [InlineData(2, 10, 0x333300)]
    [InlineData(4, 10, 0xcc4d00)]
    [InlineData(5, 10, 0xff8000)]
    [InlineData(7, 10, 0xff8000)]
    public void Blending_goes_by_numbers_and_never_makes_an_opaque_picture_clear(int first, int second, uint expected)
    {
        using var game = Game(out var camera);
        camera.backgroundColor = Color.Rgb(0x336699);
        Box(Color.Rgb(0xff8000), 0, 0).blend = new Blend((BlendFactor)first, (BlendFactor)second);
        game.Frame();
        Assert.Equal(Color.Rgb(expected), Pixel(1, 1));
    }

    [Theory]
    [InlineData(CameraClear.Nothing, false)]
    [InlineData(CameraClear.Nothing, true)]
    [InlineData(CameraClear.DepthOnly, true)]
    public void Solid_things_hide_what_a_later_camera_draws_behind_them_unless_it_clears_their_depths(CameraClear clear, bool filtered)
    {
        using var game = Game(out var first);
        // The screen had no depth buffer before, and the first camera that needs one doesn't clear it.
        game.Frame();
        // Cleared by neither camera in the first two cases, the depths that the red square writes
        // are still there when the second camera draws. With DepthOnly the second camera drops
        // them first, and green shows although it lies behind.
        first.clear = CameraClear.Nothing;
        var second = Looking(depth: 1);
        second.clear = clear;
        // Mask 1 is layer 0 and mask 2 is layer 1, so the first camera sees only the red square
        // and the second only the green one.
        first.layerMask = 1;
        second.layerMask = 2;
        if (filtered)
            first.AddEffect(new Filter("Invert"));
        Solid(Color.red, 0, 0);
        Solid(Color.green, 1, 5);
        game.Frame();
        // Invert turns red (1, 0, 0) into (0, 1, 1). The filtered cases check that the depths
        // outlive an effect, which passes the colours through another picture.
        var firstColor = filtered ? new Color(0, 1, 1) : Color.red;
        Assert.Equal(clear == CameraClear.DepthOnly ? Color.green : firstColor, Pixel(8, 4));

        // Both switches matter: the red square has to write its depth and the green one has to
        // test against it, or green would cover red in each case. The larger z is farther from the
        // camera.
        static void Solid(Color color, int layer, float z)
        {
            var solid = new GameObject("Solid") { layer = layer }.AddComponent<MeshRenderer>();
            solid.mesh = Mesh.square;
            solid.color = color;
            solid.material = new Material("Sprite") { depthTest = true, depthWrite = true };
            solid.transform.position = new Vector3(8, 4.5f, z);
            solid.transform.localScale = new Vector3(4, 4, 1);
        }
    }

    [Fact]
    public void Hot_air_leaves_a_half_clear_picture_half_clear()
    {
        using var game = Game(out var camera);
        camera.backgroundColor = Color.red.WithAlpha(.5f);
        Box(Color.white, 0, 0).material = new Material("HeatGlass");
        game.Frame();
        // The background has one colour, so wherever the glass takes its picture from, it finds
        // the same value. The pixel beside the box therefore serves as the expected one, alpha
        // included, without a number that depends on rounding.
        Assert.Equal(Pixel(9, 1), Pixel(1, 1));
    }

    [Fact]
    public void A_closed_line_has_whole_corners_and_one_width()
    {
        using var game = Game(out _);
        var line = new GameObject("Line").AddComponent<LineRenderer>();
        // The points lie on pixel centres, so a line one unit wide fills whole pixels: columns 2
        // and 9, rows 1 and 6. A notch at a corner or a wider stroke would change at least one
        // pixel.
        line.points.AddRange([new(2.5f, 1.5f, 0), new(9.5f, 1.5f, 0), new(9.5f, 6.5f, 0), new(2.5f, 6.5f, 0)]);
        line.closed = true;
        line.color = Color.red;
        game.Frame();
        for (var y = 0; y < 9; y++)
        for (var x = 0; x < 12; x++)
        {
            // True on the rim of the rectangle only: (2, 1) is a corner and on the line, (3, 3) is
            // inside the rectangle but on none of its sides.
            var onLine = x is >= 2 and <= 9 && y is >= 1 and <= 6 && (x is 2 or 9 || y is 1 or 6);
            Assert.Equal(onLine ? Color.red : Color.black, Pixel(x, y));
        }
    }

    [Fact]
    public void Smoothed_pictures_have_no_dark_edge()
    {
        using var game = Game(out var camera);
        camera.backgroundColor = Color.white;
        var texture = new Texture2D(4, 4) { filter = TextureFilter.Bilinear };
        // Fills the inner 2 x 2 pixels, (1, 1), (2, 1), (1, 2) and (2, 2), and leaves the rim
        // clear. Smoothing mixes white with that rim, and if the colour of clear pixels took part,
        // grey would appear.
        for (var i = 0; i < 4; i++)
            texture.SetPixel(1 + i % 2, 1 + i / 2, Color.white);
        var box = Box(Color.white, 0, 0, texture: texture);
        box.transform.localScale = new Vector3(2, 2, 1);
        game.Frame();
        // At twice its size the picture covers 8 x 8 pixels, all of which are looked at. White on
        // white stays white only if the clear rim adds no darkness.
        Assert.All(Enumerable.Range(0, 64), i => Assert.Equal(Color.white, Pixel(i % 8, i / 8)));
    }

    [Fact]
    public void A_shader_that_does_not_work_costs_one_line_and_is_seen()
    {
        using var game = Game(out _);
        Box(Color.white, 0, 0).material = new Material("NoSuchShader");
        // Three frames with a single line show that the failure is remembered and not reported
        // again each time it is drawn.
        game.Frames(3);
        var line = Assert.Single(game.Lines);
        Assert.Contains("NoSuchShader.glsl", line);
        Assert.Equal(new Color(1, 0, 1), Pixel(1, 1));
    }

    [Fact]
    public void A_renderer_that_throws_costs_itself_alone()
    {
        using var game = Game(out _);
        new GameObject("Broken").AddComponent<BrokenRenderer>();
        Box(Color.red, 0, 0);
        game.Frame();
        // The exception must be named once and must not keep the box, which has nothing to do with
        // it, from the screen.
        Assert.Contains("BrokenRenderer", Assert.Single(game.Lines));
        Assert.Equal(Color.red, Pixel(1, 1));
    }

    [Fact]
    public void A_picture_that_changes_before_it_is_drawn_costs_one_line()
    {
        using var game = Headless.Empty(pictures: true);
        new GameObject("Camera").AddComponent<Camera>().transform.position = new(0, 0, -200);
        // The bytes are asked for by a function, so they can disagree with the size given before.
        // A 4 x 4 picture needs 64 bytes at four per pixel: the first function brings only 4, the
        // second throws.
        foreach (var load in new Func<byte[]>[] { () => new byte[4], () => throw new IOException("it is gone") })
            new GameObject("Thing").AddComponent<SpriteRenderer>(r => r.sprite = Sprite.Of(new Texture2D(4, 4, load)));
        game.Frames(3);
        // Two bad pictures over three frames give two lines, so each is reported once, and the
        // frame count shows that the game went on.
        Assert.Equal(2, game.Lines.Count(l => l.Contains("cannot be read")));
        Assert.Equal(3, Time.frameCount);
    }

    /// <summary>
    /// An angle of 0 or 180 degrees has no usable tangent of its half, a size of 0 leaves no height
    /// to divide by, a scale of 0 cannot be inverted, and NaN spreads through every calculation.
    /// </summary>
    [Theory]
    [InlineData(0, 99, 1)]
    [InlineData(180, 99, 1)]
    [InlineData(float.NaN, float.NaN, 1)]
    [InlineData(60, 0, 0)]
    public void A_camera_with_impossible_numbers_never_ends_the_game(float fieldOfView, float size, float scale)
    {
        using var game = Headless.Empty(pictures: true);
        // One camera of each kind, as the angle matters to the perspective one and the size to the
        // other.
        foreach (var perspective in new[] { true, false })
            new GameObject("Camera").AddComponent<Camera>(c =>
            {
                c.perspective = perspective;
                c.fieldOfView = fieldOfView;
                c.orthographicSize = size;
                c.transform.localScale = new(scale);
            });
        new GameObject("Thing").AddComponent<SpriteRenderer>(r => r.sprite = Sprite.Of(new Texture2D(4, 4)));
        new GameObject("World").AddComponent<TextMesh>(t => t.text = "a");
        game.Frames(2);
        Assert.Equal(2, Time.frameCount);
    }

    [Fact]
    public void An_effect_may_draw_another_camera_by_hand()
    {
        using var game = Game(out var first);
        var byHand = Looking();
        // Disabled, so it is not drawn as part of the frame but only when the effect calls Render
        // on it.
        byHand.enabled = false;
        byHand.target = new RenderTexture(16, 9);
        byHand.layerMask = 1 << 1;
        var last = Looking(depth: 1);
        last.clear = CameraClear.Nothing;
        last.layerMask = 1 << 2;
        // The three cameras see layers 0, 1 and 2 in turn, so each box belongs to one camera. The
        // first sees none of them and only carries the effect.
        first.layerMask = 1;
        first.AddEffect(new DrawsCamera(byHand));
        Box(Color.red, 0, 0).gameObject.layer = 1;
        var blue = Box(Color.white, 8, 0);
        blue.gameObject.layer = 2;
        // The box itself is white, and only its look makes it blue. The last camera draws after
        // the nested one, so blue at (9, 1) shows that the nested drawing spoilt neither its
        // objects nor their looks.
        blue.look = new SpriteLook { overlay = Color.blue };
        game.Frame();
        Assert.Equal(Color.red, Pixel(1, 1, byHand.target));
        Assert.Equal(Color.blue, Pixel(9, 1));
    }

    [Fact]
    public void A_camera_whose_target_was_released_draws_nowhere()
    {
        using var game = Game(out var camera);
        camera.target = new RenderTexture(16, 9);
        Box(Color.red, 0, 0);
        game.Frame();
        camera.target.Release();
        game.Frame();
        // Copying onto a released texture must do nothing: it neither throws nor reports a line,
        // and reading the texture back gives no bytes.
        GraphicsDevice.Blit(GraphicsDevice.Screen, camera.target);
        Assert.Empty(game.Lines);
        Assert.Empty(GraphicsDevice.ReadBack(camera.target));
        // Alpha 0 means that nothing reached the screen, so a camera that lost its target does not
        // fall back to it.
        Assert.Equal(0, Pixel(1, 1).a);
    }

    [Theory]
    [InlineData(false, false, 0)]
    [InlineData(true, false, 1)]
    [InlineData(false, true, 2)]
    [InlineData(true, true, 3)]
    public void A_picture_is_copied_into_a_part_of_another_and_turned_over(bool flipX, bool flipY, int upperLeft)
    {
        using var game = Game(out _);
        Color[] corners = [Color.red, Color.green, Color.blue, Color.white];
        var picture = Square(2);
        // Bit 0 of the index is the column and bit 1 the row, counted from the top. Turning over
        // flips one bit, so i ^ upperLeft finds the colour: with flipX alone, place 0 gets corner
        // 1, green.
        for (var i = 0; i < 4; i++)
            picture.SetPixel(i % 2, i / 2, corners[i]);
        var target = new RenderTexture(4, 4);
        GraphicsDevice.Clear(target, Color.yellow);
        // The rectangle is not in pixels of the target. It lands on columns 2 and 3 and rows 2 and
        // 3, the upper right quarter.
        GraphicsDevice.BlitInto(picture, target, new Rect(176, 99, 176, 99), flipX, flipY);
        for (var i = 0; i < 4; i++)
            Assert.Equal(corners[i ^ upperLeft], Pixel(2 + i % 2, 3 - i / 2, target));
        // These pixels lie directly left of and below the copy and must keep their yellow.
        Assert.Equal((Color.yellow, Color.yellow), (Pixel(1, 3, target), Pixel(2, 1, target)));
    }

    [Fact]
    public void Small_letters_have_all_pixels_of_the_window_over_a_picture_that_has_few()
    {
        using var game = Game(out var below);
        GraphicsDevice.mostRows = 3;
        try
        {
            below.backgroundColor = Color.red;
            below.layerMask = 1;
            var letters = Looking(depth: 1);
            letters.clear = CameraClear.Nothing;
            letters.needsAllPixels = true;
            Box(Color.blue, 8, 4, size: 1).gameObject.layer = 1;
            game.Frame();
            var seen = GraphicsDevice.Finished;
            // The screen keeps its 3 rows for the lower camera, while the finished picture has all
            // 9 because one camera asks for them.
            Assert.Equal((16, 9, 3), (seen.width, seen.height, GraphicsDevice.Screen.height));
            // The blue box is one unit wide, which is exactly one pixel at full size.
            Assert.Equal((Color.red, Color.blue, Color.red), (Pixel(7, 4, seen), Pixel(8, 4, seen), Pixel(9, 4, seen)));
            letters.enabled = false;
            game.Frame();
            Assert.Equal(3, GraphicsDevice.Finished.height);
        }
        finally
        {
            // The setting is static and would shrink the pictures of later tests, so it is reset
            // even when an assertion fails.
            GraphicsDevice.mostRows = 0;
        }
    }

    [Fact]
    public void One_game_after_another_draws_the_same_pictures()
    {
        // The texture is made before both games and outlives the first, so the second has to draw
        // it after the device of the first was disposed.
        var texture = Square(4);
        for (var i = 0; i < 2; i++)
        {
            using var game = Game(out _);
            Box(Color.red, 0, 0, texture: texture);
            game.Frame();
            Assert.Equal(Color.red, Pixel(1, 1));
        }
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        using var game = Game(out var camera);
        var texture = Square(2);
        // An array, because walking through one with foreach allocates nothing; another sequence
        // could spoil the measurement below.
        var boxes = Enumerable.Range(0, 200).Select(i => Box(Color.red, i % 16, i / 16, 2, texture: texture)).ToArray();
        for (var i = 0; i < 50; i++)
            boxes[i].look = new SpriteLook { flash = .5f, border = Color.blue };
        boxes[7].maskInteraction = MaskInteraction.VisibleOutside;
        var sparks = new GameObject("Sparks").AddComponent<ParticleSystem>();
        sparks.sprites = [Sprite.Of(texture)];
        sparks.rate = 100;
        sparks.startSpeed = (1, 5);
        sparks.opacity = .5f;
        foreach (
            var effect in new ImageEffect[]
            {
                new Filter("Blur") { ["_Size"] = 2 },
                new VideoBloom { LargeAmount = 1 },
                new Filter("VhsTape") { ["_RollX"] = 1 },
            }
        )
            camera.AddEffect(effect);
        // Lets lists and buffers grow to their full size first, so that the frames measured below
        // find all they need.
        game.Frames(60);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
        {
            foreach (var box in boxes)
                box.transform.x += .01f;
            sparks.Simulate(.02f);
            // Called directly instead of game.Frame, so only the moves, the particles and the
            // drawing are measured.
            GraphicsDevice.DrawFrame();
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_mask_without_letters_hides_all_that_it_contains()
    {
        using var game = Game(out _);
        var letters = Text.Make(Canvas.Make("Canvas").transform, "Letters");
        letters.rectTransform.Fill();
        Image.Make(letters.transform, "Picture").rectTransform.Fill();
        game.Frame();
        // Shows that the picture is visible without the mask, so the black seen later is the work
        // of the mask.
        Assert.Equal(Color.white, Pixel(1, 1));
        letters.isMask = true;
        game.Frame();
        Assert.Equal(Color.black, Pixel(1, 1));
    }

    [Fact]
    public void On_a_screen_of_odd_height_a_picture_of_the_interface_keeps_all_its_lines()
    {
        using var game = Game(out _);
        // Neighbouring lines always differ, so a line that is doubled or left out shifts the
        // colours after it.
        Color[] lines = [Color.red, Color.green, Color.blue, Color.white, Color.red, Color.green, Color.blue];
        var texture = new Texture2D(1, lines.Length);
        for (var y = 0; y < lines.Length; y++)
            texture.SetPixel(0, y, lines[y]);
        texture.Apply();
        var canvas = Canvas.Make("Canvas").transform;
        for (var x = 0; x < 3; x++)
        {
            var picture = RawImage.Make(canvas, "Picture", texture);
            picture.rectTransform.Put(TextAnchor.UpperLeft, x, -x, 1, lines.Length);
        }
        game.Frame();
        // Picture x starts x rows below the top, so its line y is on row 8 - x - y. For x = 2 the
        // last line, 6, is on row 0.
        for (var x = 0; x < 3; x++)
            Assert.Equal(lines, lines.Select((_, y) => Pixel(x, 8 - x - y)));
    }

    [Fact]
    public void A_picture_ends_where_its_texture_ends()
    {
        using var game = Game(out _);
        var texture = new Texture2D(1, 1);
        texture.SetPixel(0, 0, Color.white);
        texture.Apply();
        var picture = RawImage.Make(Canvas.Make("Canvas").transform, "Picture", texture);
        picture.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, 2, 4);
        // The picture asks for heights from -1 to 1 and is 4 rows high, so its lower 2 rows lie
        // outside the texture. They must stay black instead of repeating the white pixel.
        picture.uvRect = new Rect(0, -1, 1, 2);
        game.Frame();
        Assert.Equal((Color.black, Color.white), (Pixel(0, 1), Pixel(0, 2)));
    }

    private sealed class DrawsCamera(Camera camera) : ImageEffect
    {
        public override EffectOrder order => EffectOrder.Paste;

        public override void Draw(RenderTexture source, RenderTexture target)
        {
            // Renders in the middle of the other camera's effects, then copies the source on,
            // since the target would otherwise not receive the picture.
            camera.Render();
            GraphicsDevice.Blit(source, target);
        }
    }

    private sealed class BrokenRenderer : Renderer
    {
        protected override void Collect(DrawList list) => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void The_end_of_a_very_long_text_is_seen_while_it_is_typed()
    {
        using var game = Headless.Empty(pictures: true, width: 100, height: 20);
        var field = UI.Field(Canvas.Make("Canvas").transform, "Name", new string('H', 400));
        field.rectTransform.Fill();
        field.selectAllOnFocus = false;
        field.ActivateInputField();
        game.Frames(2);
        // Looks for ink at any of the columns 30 to 69, since the exact place of a letter depends
        // on the font.
        Assert.Contains(Theme.Ink, Enumerable.Range(30, 40).Select(static x => Pixel(x, 10)));
    }
}
