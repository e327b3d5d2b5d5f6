/*
 * Checks that laying out a long, changing text takes at most three times as long as shaping it
 * with HarfBuzz alone. Run measures this for the vector font and then for the plain one, with the
 * same Text object, the same two strings and one bare shaper.
 */
using HarfBuzzSharp;
using SkiaSharp;

namespace Zomvara.Bench;

/// <summary>Compares the layout of a text that changes in every frame to the mere shaping of the same letters.</summary>
public static class TextLayouts
{
    private const int Characters = 10_000;

    public static void Run()
    {
        using var game = Headless.Empty();
        // Two texts in turn, so that no result can be reused in the next frame.
        string[] texts = [Words(1), Words(2)];
        // Each side has its own counter. With a shared one, sides that take turns would each get
        // the same text again and again.
        var turn = 0;
        var bareTurn = 0;

        var text = Text.Make(Canvas.Make("Canvas").transform, "Text");
        text.font = Fonts.Vector;
        text.fontSize = 8;
        text.rectTransform.SetSize(600, 100);
        var bare = BareShaper();
        Figure.AtMost(
            "text layout against bare shaping",
            Measure.Ratio(
                () =>
                {
                    // Shape is read and thrown away, so that a layout made on demand falls into
                    // the measured time.
                    text.text = texts[turn++ % 2];
                    _ = text.Shape;
                },
                () => bare(texts[bareTurn++ % 2])
            ),
            3,
            "times"
        );

        text.font = Fonts.Plain;
        Figure.AtMost(
            "text layout of pixel letters against bare shaping",
            Measure.Ratio(
                () =>
                {
                    text.text = texts[turn++ % 2];
                    _ = text.Shape;
                },
                () => bare(texts[bareTurn++ % 2])
            ),
            3,
            "times"
        );
    }

    private static Action<string> BareShaper()
    {
        using var stream = SKTypeface.Default.OpenStream(out var index);
        var data = SKData.Create(stream);
        // The blob points into the memory of data, so data is released with the blob and not
        // before.
        var blob = new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly, data.Dispose);
        var face = new Face(blob, index);
        var font = new HarfBuzzSharp.Font(face);
        font.SetFunctionsOpenType();
        var buffer = new HarfBuzzSharp.Buffer();
        return text =>
        {
            // After shaping, the buffer holds glyphs instead of letters. Clearing also drops
            // direction and script, so they are guessed anew once the text is in.
            buffer.ClearContents();
            buffer.AddUtf16(text);
            buffer.GuessSegmentProperties();
            font.Shape(buffer);
        };
    }

    private static string Words(int seed)
    {
        // The fixed seed gives the same text in each run. About one character in six is a blank,
        // some 1,700 of the 10,000.
        var random = new Random(seed);
        var letters = new char[Characters];
        for (var i = 0; i < Characters; i++)
            letters[i] = random.Next(6) == 0 ? ' ' : (char)('a' + random.Next(26));
        return new string(letters);
    }
}
