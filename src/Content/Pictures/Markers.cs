/*
 * Renders the small markers of players and characters into two sprite sheets. Write first fills a
 * sheet of still markers, with a sign for each of the two players and a shrunken head for people
 * not in Machines, then a sheet of numbered frames for the machines. Signs are printed from "mark"
 * grids in two chosen inks; heads are cut out of the neutral picture that PeoplePress draws. Both
 * kinds share one canvas size and anchor, so they are interchangeable in place.
 */
namespace Zomvara.Content;

/// <summary>Draws the markers beside a row's heart, which show the player or the character that plays for the computer.</summary>
public static class Markers
{
    private const int Width = 13;
    private const int Height = 15;
    private const int AnchorX = 6;
    private const int AnchorY = 8;
    private const int Pictures = 4;

    // Markers show a face at half size. Characters without a head are cropped below the tips of hair and hats.
    private const int Shrink = 2;
    /// <summary>
    /// Counted in pixels of the full picture: a face at (36, 40) gives a cut that starts at (26,
    /// 24) and spans 22 by 26 pixels.
    /// </summary>
    private const int LeftOfFace = 10;
    private const int AboveFace = 16;
    private const int Above = 3;
    /// <summary>
    /// Two less than the marker's width and height, which leaves a free pixel on each side for the
    /// contour.
    /// </summary>
    private const int HeadWidth = 11;
    private const int HeadHeight = 13;
    private const int LeftmostMiddle = 30;
    private const int RightmostMiddle = 42;

    // These markers are drawn as machines: the default, and the computer itself.
    private static readonly string[] Machines = ["Zuda", "CPU"];

    public static void Write(StepOutput output, IEnumerable<Person> people, Stock stock)
    {
        var palette = stock.Palette;
        var still = new SheetPacker();
        Add(still, "P1", Sign("p1", "blue", "blue2"));
        Add(still, "P2", Sign("p2", "orange", "orange2"));
        foreach (var person in people.Where(p => !Machines.Contains(p.Id)))
            Add(still, person.Id, Head(stock.Press, person.Id, palette));
        still.Write(output, "CPUIcons");

        var moving = new SheetPacker();
        foreach (var machine in Machines)
            for (var i = 1; i <= Pictures; i++)
                Add(moving, $"{machine}_marker_{i}", Sign("cpu" + i, "silver2", "plum"));
        moving.Write(output, "CPUIcons/Animations");

        void Add(SheetPacker sheet, string name, Canvas sign) =>
            sheet.Add(new SheetFrame(name, 0, 0, 0, 0, AnchorX, AnchorY), sign.Print(palette));

        Canvas Sign(string frame, string light, string shade)
        {
            var inks = new Inks(palette) { ["accent2"] = palette[light], ["accent1"] = palette[shade] };
            var sign = new Canvas(Width, Height);
            stock.Grids["mark", frame].Print(sign, AnchorX, AnchorY, inks, "mid");
            return sign;
        }
    }

    private static Canvas Head(PeoplePress press, string id, Palette palette)
    {
        var person = press.Print(id, "neutral");
        var (left, top) = press.FaceOf(id) is { } face ? (face.X - LeftOfFace, face.Y - AboveFace) : Upper(person);
        var head = new Canvas(Width, Height);
        for (var y = 0; y < HeadHeight; y++)
        for (var x = 0; x < HeadWidth; x++)
            head[x + 1, y + 1] = Commonest(left + x * Shrink, top + y * Shrink);
        return head.Outline(palette["ink"]);

        // Contour pixels count half. Otherwise the smaller picture would consist of contours.
        byte Commonest(int x, int y)
        {
            var votes = new Dictionary<byte, int>();
            for (var j = 0; j < Shrink; j++)
            for (var i = 0; i < Shrink; i++)
            {
                var ink = person[x + i, y + j];
                votes[ink] = votes.GetValueOrDefault(ink) + (ink == palette["ink"] ? 1 : 2);
            }
            // Two contour pixels against two of skin are 2 votes to 4, so skin wins; three against
            // one are 3 to 2, so the contour stays. A tie goes to the lowest ink number, which
            // puts transparent first.
            return votes.OrderByDescending(v => v.Value).ThenBy(v => v.Key).First().Key;
        }
    }

    private static (int Left, int Top) Upper(Canvas person)
    {
        var top = Array.FindIndex(person.Inks, i => i > 0) / person.Width + Above;
        var columns = Enumerable
            .Range(0, person.Width)
            .Where(x => Enumerable.Range(top, HeadHeight * Shrink).Any(y => person[x, y] > 0))
            .ToArray();
        // HeadWidth is also half the cut in full pixels, so it leads from the middle to the left
        // side: columns 20 to 51 have the middle 36 and give left 25. The limits stop a part that
        // sticks out sideways from dragging the cut along.
        return (Math.Clamp((columns[0] + columns[^1] + 1) / 2, LeftmostMiddle, RightmostMiddle) - HeadWidth, top);
    }
}
