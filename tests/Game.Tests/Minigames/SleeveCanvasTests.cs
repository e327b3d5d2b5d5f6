/*
 * Drives the canvas on which sleeves are painted and then reads the pixels of its texture. Stroke
 * sends a whole press, line and release, and Painted counts the pixels that hold any paint, so a
 * test is a few strokes or loads followed by a count or a look at single pixels.
 */
using Xunit;

namespace Zomvara.Game.Tests.Minigames;

public sealed class SleeveCanvasTests
{
    private static readonly Color red = Color.Rgb(0xEE3350);

    [Fact]
    public void A_stroke_has_no_gaps_and_one_step_takes_it_back()
    {
        var canvas = new SleeveCanvas();
        Stroke(canvas, (10, 10), (110, 30));
        // The line moves 20 rows over 100 columns, so the painted row differs along the way and
        // any row of a column will do.
        for (var x = 10; x < 110; x++)
            Assert.Contains(Enumerable.Range(0, SleeveCanvas.Height), y => canvas.texture.GetPixel(x, y) == red);
        Stroke(canvas, (200, 5), (200, 5));
        canvas.Undo();
        Assert.Equal((red, 0f), (canvas.texture.GetPixel(10, 10), canvas.texture.GetPixel(200, 5).a));
        // A second step back in a row reverts the first one: the dot returns, and the long stroke
        // isn't touched.
        canvas.Undo();
        Assert.Equal(red, canvas.texture.GetPixel(200, 5));
    }

    [Theory]
    [InlineData(0, 4)]
    [InlineData(1, 24)]
    [InlineData(2, 76)]
    public void Each_brush_has_its_size(int size, int pixels)
    {
        var canvas = new SleeveCanvas { brushSize = size };
        Stroke(canvas, (50, 20), (50, 20));
        Assert.Equal(pixels, Painted(canvas));
        canvas.Press((0, 0));
        canvas.Draw((0, 0), (0, 0), red);
        // In the corner a part of the brush lies outside the canvas and is cut off, so the largest
        // one may add at most 38 of its 76 pixels.
        Assert.InRange(Painted(canvas) - pixels, 1, pixels / 2);
    }

    [Fact]
    public void No_drawing_is_lost()
    {
        var drawing = new Texture2D(SleeveCanvas.Width, SleeveCanvas.Height);
        drawing.SetPixel(3, 4, red);
        var canvas = new SleeveCanvas();
        canvas.Load(drawing);
        // Nothing was changed yet, so a step back changes nothing either.
        canvas.Undo();
        Assert.Equal(red, canvas.texture.GetPixel(3, 4));
        Stroke(canvas, (100, 10), (100, 10));
        canvas.ClearAll();
        Assert.Equal(0, Painted(canvas));
        // A second clearing has nothing to clear, and doesn't forget what the first one took.
        canvas.ClearAll();
        canvas.Undo();
        Assert.Equal((red, red), (canvas.texture.GetPixel(3, 4), canvas.texture.GetPixel(100, 10)));
        // Unlike Load, replacing the drawing this way counts as a step that can be taken back.
        canvas.SetToTexture(new Texture2D(SleeveCanvas.Width, SleeveCanvas.Height));
        canvas.Undo();
        Assert.Equal(red, canvas.texture.GetPixel(100, 10));
    }

    [Fact]
    public void A_stroke_must_begin_on_the_sleeve()
    {
        var canvas = new SleeveCanvas();
        // The line reaches x = 50 on the sleeve, but its press was outside, so none of it is
        // painted.
        Stroke(canvas, (-5, 10), (50, 10));
        Assert.Equal(0, Painted(canvas));
        // It may leave the sleeve and come back.
        canvas.Press((50, 10));
        canvas.Draw((50, 10), (50, -30), red);
        canvas.Draw((50, -30), (60, 10), red);
        Assert.Equal(red, canvas.texture.GetPixel(60, 10));
    }

    /// <summary>Small drawings of an earlier version lay in the middle of the sleeve.</summary>
    [Theory]
    [InlineData(428, 30, 6, 6)]
    [InlineData(100, 10, 0, 30)]
    [InlineData(900, 80, 0, -40)]
    public void Drawings_of_other_sizes_find_their_place(int width, int height, int left, int top)
    {
        var drawing = new Texture2D(width, height);
        // The mark lies five rows above the lower edge. Heights 10 + 30 and 80 - 40 both give 40,
        // so it lands on (20, 35) in both cases.
        drawing.SetPixel(20, height - 5, red);
        var canvas = new SleeveCanvas();
        canvas.Load(drawing);
        Assert.Equal(red, canvas.texture.GetPixel(20 + left, height - 5 + top));
        Assert.Equal(1, Painted(canvas));
    }

    private static void Stroke(SleeveCanvas canvas, (int, int) from, (int, int) to)
    {
        canvas.Press(from);
        canvas.Draw(from, to, red);
        canvas.Release();
    }

    private static int Painted(SleeveCanvas canvas)
    {
        var count = 0;
        // A pixel takes four bytes, and the fourth is its alpha.
        for (var i = 3; i < canvas.texture.Pixels.Length; i += 4)
            count += canvas.texture.Pixels[i] > 0 ? 1 : 0;
        return count;
    }
}
