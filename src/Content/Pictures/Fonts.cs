/*
 * Prints each face into one picture 256 pixels wide, with a text table that tells where every
 * letter lies, and then writes the kerning pairs. Make only describes the step; its action creates
 * one press that all faces and the kerning share. WriteFace first finds a place for every letter,
 * since the height of the picture follows from the last row, and then draws and lists them in the
 * same order.
 */
using System.Text;

namespace Zomvara.Content;

/// <summary>The four faces, each as one picture with a table of its letters, and the kerning.</summary>
public static class Fonts
{
    private const int Width = 256;

    private readonly record struct Face(string Name, int Above, int Capitals, int Below, int LineStep, int WordSpace);

    private static readonly Face[] Faces =
    [
        new("plain", 4, 7, 3, 13, 3),
        new("bold", 4, 7, 3, 13, 4),
        new("small", 0, 5, 1, 7, 2),
        new("digits", 0, 16, 0, 20, 6),
    ];

    /// <summary>
    /// The inputs name the palette as well as the letters, because the pictures are printed in its
    /// colours.
    /// </summary>
    public static Step Make(Stock stock) =>
        new(
            "Fonts",
            [Palette.Path, LetterPress.List, .. stock.Source.In(LetterPress.Folder)],
            typeof(Fonts),
            output =>
            {
                var press = new LetterPress(stock.Source);
                foreach (var face in Faces)
                    WriteFace(output, face, press, stock.Palette);
                WriteKerning(output, press);
            }
        );

    private static void WriteFace(StepOutput output, Face face, LetterPress press, Palette palette)
    {
        var letters = press.Characters(face.Name).Select(c => (Code: c.Value, Letter: press.Print(c, face.Name))).ToArray();
        var table = new StringBuilder()
            .Append($"# above capitals {face.Above}, capitals {face.Capitals}, below the line {face.Below}, ")
            .Append($"from line to line {face.LineStep}, word space {face.WordSpace}\n")
            .Append("# code x y width height top advance\n");
        // For "plain" this is 4 + 7 + 3 + 3 = 17 rows.
        var rowHeight = face.Above + face.Capitals + face.Below + 3;
        var places = new List<(int X, int Y)>();
        var (x, y) = (0, 0);
        foreach (var (_, letter) in letters)
        {
            // A letter may end exactly at the edge: at x = 250 a width of 6 still fits, while 7
            // starts a new row.
            if (x + letter.Width > Width)
            {
                x = 0;
                y += rowHeight;
            }
            places.Add((x, y));
            // One clear column keeps neighbours apart.
            x += letter.Width + 1;
        }

        var canvas = new Canvas(Width, y + rowHeight);
        for (var i = 0; i < letters.Length; i++)
        {
            var (code, letter) = letters[i];
            // Min throws on an empty sequence, so every letter needs a pixel.
            var top = letter.Pixels.Min(p => p.Y);
            var low = letter.Pixels.Max(p => p.Y) + 1;
            // Letters are moved up to the top of their row; the table keeps top so that the height
            // can be restored. Pixels in rows 4 to 10 give top 4, low 11 and height 7.
            foreach (var pixel in letter.Pixels)
                canvas[places[i].X + pixel.X, places[i].Y + pixel.Y - top] = palette["paper"];
            table.Append($"{code:X4} {places[i].X} {places[i].Y} {letter.Width} {low - top} {top} {letter.Width + 1}\n");
        }
        output.Write($"Fonts/{face.Name}.png", canvas.Print(palette).ToPng());
        output.Write($"Fonts/{face.Name}.txt", table.ToString());
    }

    private static void WriteKerning(StepOutput output, LetterPress press)
    {
        var table = new StringBuilder()
            .Append("# face, left letter, right letters that move by so many pixels; letters with accents ")
            .Append("move like those without\n");
        foreach (var face in new[] { "plain", "bold" })
        foreach (var left in LetterPress.After.Distinct())
        {
            // Sorting before grouping keeps the right letters of a line in order. Pairs that don't
            // move closer are left out, and a left letter without any gets no line.
            var moved = LetterPress.Before.Order().GroupBy(right => press.Kerning(left, right, face)).Where(pairs => pairs.Key < 0);
            foreach (var pairs in moved.OrderByDescending(p => p.Key))
                table.Append($"{face} {left} {pairs.Key} {string.Concat(pairs)}\n");
        }
        output.Write("Fonts/kerning.txt", table.ToString());
    }
}
