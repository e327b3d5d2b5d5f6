/*
 * Checks how sprites are batched, tinted, outlined, masked, tiled and sliced, by counting draw
 * calls or reading single pixels. Each test gets a 16 x 9 screen from SmallScreen, on which a unit
 * is a pixel, places boxes, runs a frame and compares colours. Texture rows count from the top but
 * screen rows from the bottom, so texture pixel 0, 0 of a box of height 3 at the origin appears at
 * 0, 2. Many tests replace the sprite that Box made, as that one shows the whole texture and not
 * one frame of a sheet.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class SpriteTests : SmallScreen
{
    [Fact]
    public void Looks_colours_and_places_share_a_draw_call()
    {
        using var game = Game(out _);
        // One texture is shared on purpose, because Box makes a new one in each call that brings
        // none.
        var texture = Square(2);
        // Boxes of 2 x 2 stand side by side, eight to a row. The overlay's strength differs in
        // each, and flash and border alternate, so no two looks are equal.
        for (var i = 0; i < 30; i++)
        {
            var box = Box(Color.red, i % 8 * 2, i / 8 * 2, 2, texture: texture);
            box.look = new SpriteLook
            {
                overlay = Color.blue.WithAlpha(i / 30f),
                flash = i % 2,
                border = i % 3 == 0 ? Color.white : Color.clear,
            };
        }
        game.Frame();
        Assert.Equal(1, GraphicsDevice.drawCalls);
        // Another blend mode can't join the batch, so this one box raises the count to two.
        Box(Color.red, 0, 0, 2, texture: texture).blend = Blend.Additive;
        game.Frame();
        Assert.Equal(2, GraphicsDevice.drawCalls);
    }

    [Fact]
    public void A_covered_sprite_is_drawn_as_soon_as_its_cover_moves_or_fades()
    {
        using var game = Game(out _);
        var (back, front) = (Box(Color.red, 0, 0, 4), Box(Color.blue, 0, 0, 4, z: -1));
        back.sprite = front.sprite;
        back.cover = front;
        AssertDrawn(1);
        // Moved up by 2, the front box leaves the two lowest rows of the back one open.
        front.transform.y = 2;
        AssertDrawn(2);
        front.transform.y = 0;
        // The front box is in place again but lets the back one shine through, so both are needed.
        front.color = Color.blue.WithAlpha(0.5f);
        AssertDrawn(2);
        front.color = Color.blue;
        // A cover that is switched off no longer hides anything. The one call left must then be
        // the back box, which the red pixel confirms.
        front.enabled = false;
        AssertDrawn(1);
        Assert.Equal(Color.red, Pixel(1, 1));

        void AssertDrawn(int sprites)
        {
            // Without this, both sprites would share a draw call.
            back.blend = sprites > 1 ? Blend.Additive : Blend.Normal;
            game.Frame();
            Assert.Equal(sprites, GraphicsDevice.drawCalls);
        }
    }

    /// <summary>
    /// Each entry pairs a look with the colour that a red box takes before a green background.
    /// Additive blue on red gives ff00ff, and greyscale turns red into .299 * 255 = 76, or 4c.
    /// Black together with an overlay gives the overlay's blue, so the overlay goes on top of the
    /// black. An opacity of 0 leaves the green background.
    /// </summary>
    public static TheoryData<SpriteLook, uint> Looks =>
        new()
        {
            {
                new SpriteLook { overlay = Color.blue.WithAlpha(1) },
                0x0000ff
            },
            {
                new SpriteLook { additive = Color.blue },
                0xff00ff
            },
            {
                new SpriteLook { flash = 1 },
                0xffffff
            },
            {
                new SpriteLook { black = 1 },
                0x000000
            },
            {
                new SpriteLook { black = 1, overlay = Color.blue },
                0x0000ff
            },
            {
                new SpriteLook { greyscale = 1 },
                0x4c4c4c
            },
            {
                new SpriteLook { opacity = 0 },
                0x00ff00
            },
        };

    [Theory]
    [MemberData(nameof(Looks))]
    public void A_look_changes_how_a_sprite_is_printed(SpriteLook look, uint expected)
    {
        using var game = Game(out var camera);
        // Green sets a box that has vanished apart from one that was painted black.
        camera.backgroundColor = Color.green;
        Box(Color.red, 0, 0).look = look;
        game.Frame();
        Assert.Equal(Color.Rgb(expected), Pixel(1, 1));
    }

    [Fact]
    public void White_and_half_grey_take_the_tones_of_the_look_and_all_others_stay()
    {
        using var game = Game(out _);
        var texture = Square(3);
        // The top row holds white, half grey and a dark purple, which has to pass through
        // unchanged. It is read at y = 2, the top row of a box that is 3 high.
        texture.SetPixel(1, 0, Color.Rgb(0x808080));
        texture.SetPixel(2, 0, Color.Rgb(0x2a1240));
        Box(Color.white, 0, 0, 3, texture: texture).look = new SpriteLook { lightTone = Color.red, darkTone = Color.blue };
        game.Frame();
        Assert.Equal(Color.red, Pixel(0, 2));
        Assert.Equal(Color.blue, Pixel(1, 2));
        Assert.Equal(Color.Rgb(0x2a1240), Pixel(2, 2));
    }

    [Fact]
    public void An_outline_lies_one_unit_around_the_shape_and_never_shows_the_next_frame_of_the_sheet()
    {
        using var game = Game(out _);
        var sheet = new Texture2D(8, 4);
        // The whole sheet is filled, so the frame to the right of the drawn one is solid too. An
        // outline that looked beyond its own frame would find those pixels.
        sheet.Pixels.AsSpan().Fill(255);
        var box = Box(Color.red, 0, 0);
        box.sprite = new Sprite
        {
            texture = sheet,
            width = 4,
            height = 4,
            anchor = new Vector2(0, 4),
        };
        box.transform.position = new Vector3(3, 3, 0);
        box.look = new SpriteLook { border = Color.blue };
        game.Frame();
        // The box covers 3 to 6 in both directions, so 6, 6 is its last pixel and column 7 belongs
        // to the outline.
        Assert.Equal(Color.red, Pixel(6, 6));
        Assert.Equal(Color.blue, Pixel(7, 4));
        // The outline lies beside the edges only: 2, 3 and 3, 2 touch a side of the box, while 2,
        // 2 meets it just at the corner and stays black.
        Assert.Equal([Color.blue, Color.blue, Color.black], new[] { Pixel(2, 3), Pixel(3, 2), Pixel(2, 2) });
        Assert.Equal(Color.black, Pixel(8, 4));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(.5f, 0)]
    [InlineData(0, .5f)]
    [InlineData(.5f, .5f)]
    public void Between_two_pixels_a_border_never_shows_the_next_frame_either(float x, float y)
    {
        using var game = Game(out _);
        // The middle frame of a 3 x 3 sheet is cleared and its neighbours stay solid. An empty
        // frame has nothing to outline, so a border could come only from the neighbours.
        var sheet = Square(24);
        for (var i = 0; i < 64; i++)
            sheet.SetPixel(8 + i % 8, 8 + i / 8, Color.clear);
        // Outline and glow are both tried, each with a solid box and with a slightly clear one.
        foreach (var (outline, alpha) in new[] { (true, 1f), (false, 1), (true, .9f), (false, .9f) })
        {
            var box = Box(Color.red.WithAlpha(alpha), 0, 0);
            box.sprite = new Sprite
            {
                texture = sheet,
                x = 8,
                y = 8,
                width = 8,
                height = 8,
            };
            box.transform.position = new Vector3(8 + x, 8 + y, 0);
            box.look = new SpriteLook { border = Color.blue, outline = outline };
            game.Frame();
            // Byte 2 of a pixel is blue. The box is tinted red, so blue can come only from the
            // border.
            Assert.All(GraphicsDevice.ReadBack(GraphicsDevice.Screen).Chunk(4), static pixel => Assert.Equal(0, pixel[2]));
            // The box has to go before the next round, or it would still be drawn beside the next
            // one.
            box.gameObject.Destroy();
        }
    }

    [Fact]
    public void A_common_border_runs_around_all_parts_and_not_between_them()
    {
        using var game = Game(out _);
        var around = new GameObject("Border").AddComponent<CommonBorder>();
        // Two boxes of 4 stand edge to edge and cover 2 to 9. Pixels 5 and 6 lie on either side of
        // the seam and must stay red, while 1 and 10 lie just outside and take the border.
        foreach (var x in new[] { 2, 6 })
        {
            var part = Box(Color.red, x, 2);
            part.look = new SpriteLook { border = Color.blue };
            around.Add(part);
        }
        game.Frame();
        Assert.Equal([Color.blue, Color.red, Color.red, Color.red, Color.blue], new[] { 1, 5, 6, 9, 10 }.Select(x => Pixel(x, 4)));
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void A_border_that_was_worked_out_before_looks_like_a_new_one(bool outline, bool mirrored)
    {
        using var game = Game(out _);
        // The shape is lopsided, so a kept border that wasn't mirrored along with the box would
        // stand out.
        var shape = Square(4, Color.clear);
        foreach (var (x, y) in new[] { (1, 1), (2, 1), (1, 2), (0, 3) })
            shape.SetPixel(x, y, Color.red);
        var around = new GameObject("Border").AddComponent<CommonBorder>();
        var box = Box(Color.white, mirrored ? 9 : 5, 3, texture: shape);
        box.flipX = mirrored;
        box.look = new SpriteLook
        {
            border = Color.blue,
            outline = outline,
            glowPower = .8f,
        };
        around.Add(box);
        // Two frames are run so that the second can use the border kept from the first.
        game.Frames(2, .1);
        var kept = GraphicsDevice.ReadBack(GraphicsDevice.Screen);
        // Borders of sprites that aren't solid are worked out anew in each frame.
        box.color = Color.white.WithAlpha(.997f);
        game.Frame();
        var anew = GraphicsDevice.ReadBack(GraphicsDevice.Screen);
        // An alpha of .997 is about 254 of 255, which alone changes a colour by about one step. A
        // difference of up to 3 leaves room for that and for rounding.
        Assert.All(kept.Zip(anew), static pair => Assert.InRange(pair.First - pair.Second, -3, 3));
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, .5f)]
    public void A_character_brings_its_own_outline_and_glow(bool outline, float strength)
    {
        using var game = Game(out _);
        var body = Square(4, Color.clear);
        body.SetPixel(1, 1, Color.red);
        // The outline texture marks a pixel that doesn't touch the body, so a border worked out
        // from the body's shape would turn up in another place.
        var around = Square(4, Color.clear);
        around.SetPixel(3, 3, Color.white);
        var box = Box(Color.white, 0, 0, texture: body);
        box.sprite = new Sprite
        {
            texture = body,
            width = 4,
            height = 4,
            anchor = new Vector2(0, 4),
            outlineTexture = around,
            glowTexture = around,
        };
        box.look = new SpriteLook
        {
            border = Color.green,
            outline = outline,
            glowPower = .5f,
        };
        game.Frame();
        // The body's pixel 1, 1 appears at 1, 2. Its neighbour 2, 2 stays black, as no outline is
        // derived from the body.
        Assert.Equal((Color.red, Color.black), (Pixel(1, 2), Pixel(2, 2)));
        // Texture pixel 3, 3 appears at 3, 0. As an outline it has the full green of the border,
        // and as a glow it has the glowPower of .5.
        Assert.Equal(strength, Pixel(3, 0).g, .01f);
    }

    [Fact]
    public void Masked_sprites_show_inside_or_outside_of_the_shapes_of_their_layer()
    {
        using var game = Game(out _);
        var mask = new GameObject("Mask").AddComponent<SpriteMask>();
        // The mask covers 0 to 1 in both directions, a quarter of each box. Both boxes lie in the
        // same place, so without masking one of them would show at both pixels.
        mask.sprite = Sprite.Of(Square(2), new Vector2(0, 2));
        var inside = Box(Color.red, 0, 0);
        inside.maskInteraction = MaskInteraction.VisibleInside;
        var outside = Box(Color.green, 0, 0);
        outside.maskInteraction = MaskInteraction.VisibleOutside;
        game.Frame();
        Assert.Equal(Color.red, Pixel(1, 1));
        Assert.Equal(Color.green, Pixel(3, 1));
    }

    [Fact]
    public void A_tiled_sprite_repeats_its_own_frame_and_a_sliced_one_keeps_its_borders()
    {
        using var game = Game(out _);
        var texture = Square(3);
        texture.SetPixel(0, 0, Color.red);
        var box = Box(Color.white, 0, 0, 3, texture: texture);
        box.mode = SpriteMode.Tiled;
        // 9 x 6 units hold three by two copies of the 3 x 3 texture. Its red corner therefore
        // returns in the top row at 0, 3 and 6, and column 9 is already outside.
        box.size = new Vector2(9, 6);
        game.Frame();
        for (var x = 0; x < 9; x++)
            Assert.Equal(x % 3 == 0 ? Color.red : Color.white, Pixel(x, 5));
        Assert.Equal(Color.black, Pixel(9, 5));
        box.sprite = new Sprite
        {
            texture = texture,
            width = 3,
            height = 3,
            anchor = new Vector2(0, 3),
            border = (1, 1, 1, 1),
        };
        // Sliced, the corner keeps its one pixel while the middle grows. Merely stretched to three
        // times its width, the red would also cover pixel 1, 5.
        box.mode = SpriteMode.Sliced;
        game.Frame();
        Assert.Equal(Color.red, Pixel(0, 5));
        Assert.Equal(Color.white, Pixel(1, 5));
        Assert.Equal(Color.white, Pixel(8, 0));
    }

    [Theory]
    [InlineData(SpriteMode.Tiled, 4, 0, false)]
    [InlineData(SpriteMode.Simple, 4, 0, false)]
    [InlineData(SpriteMode.Simple, 4, .5f, true)]
    [InlineData(SpriteMode.Simple, -4, 0, true)]
    public void A_picture_that_repeats_stays_in_its_frame_and_has_one_outline(SpriteMode mode, float tiles, float offset, bool beginsWhite)
    {
        using var game = Game(out _);
        // Green fills the sheet around a frame of one red and one white pixel. It must not appear,
        // so a repeat that ran out of its frame would be noticed.
        var sheet = Square(4, Color.green);
        sheet.SetPixel(2, 0, Color.red);
        sheet.SetPixel(3, 0, Color.white);
        var box = Box(Color.white, 3, 3, texture: sheet);
        box.sprite = new Sprite
        {
            texture = sheet,
            x = 2,
            width = 2,
            height = 1,
            anchor = new Vector2(0, 1),
        };
        box.mode = mode;
        box.size = new Vector2(8, 1);
        // Tiled, the size of 8 holds four copies of the frame, which is 2 wide. A simple sprite is
        // stretched to the same 8 by its scale of 4, and the shift repeats the frame inside it.
        if (mode == SpriteMode.Simple)
        {
            box.shift = new SpriteShift
            {
                pivot = new Vector2(.5f),
                tiles = new Vector2(tiles, 1),
                offset = new Vector2(offset, 0),
            };
            box.transform.localScale = new Vector3(4, 1, 1);
        }
        foreach (var border in new[] { Color.clear, Color.blue })
        {
            box.look = new SpriteLook { border = border };
            game.Frame();
            // The strip covers 3 to 10, so red falls on the odd columns. An offset of half a frame
            // moves the pattern by one pixel, and a negative count mirrors it, so both begin with
            // white.
            for (var x = 3; x < 11; x++)
                Assert.Equal(x % 2 == 1 != beginsWhite ? Color.red : Color.white, Pixel(x, 3));
            var around = border == Color.clear ? Color.black : border;
            // The four places lie just outside of both ends and above and below the middle. The
            // loop before has shown that no border runs between the copies.
            Assert.All(new[] { (2, 3), (11, 3), (7, 4), (7, 2) }, at => Assert.Equal(around, Pixel(at.Item1, at.Item2)));
        }
    }
}
