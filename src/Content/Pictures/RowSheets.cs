/*
 * Draws the pieces of a row from text grids and packs them on one shared picture. Write reads the
 * list into pieces, copies clips between sheets that are alike, and then draws pieces, blankets
 * and feet. Each of these adds its packer to the sheets field, which is written in one go once all
 * have been added. The table of patients, with their colours and skins, comes last. A wrong row or
 * a frame that doesn't fit stops the work with a ContentError.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>Reads row/sheets.txt and prints the pieces of a row; who lies in the bed changes only cloth, hem and feet.</summary>
public sealed class RowSheets(Stock stock)
{
    public const string List = "pictures/row/sheets.txt";

    // The size of the canvas on which a beat box is drawn before it is cropped.
    private const int Room = 128;
    /// <summary>
    /// Every grid of a piece is printed with its first anchor on this point, so parts of different
    /// sizes line up.
    /// </summary>
    private const int Middle = Room / 2;
    private const int HemTop = 18;

    private readonly Palette palette = stock.Palette;
    private readonly GridBook grids = stock.Grids;

    /// <summary>All of them share a picture, because a row is drawn from many.</summary>
    private readonly List<(string Path, SheetPacker Sheet)> sheets = [];

    /// <summary>
    /// One "sheet" row, together with the "still" and "clip" rows that follow it.
    /// </summary>
    private sealed record Piece(string Name, string Kind, int Line)
    {
        /// <summary>
        /// Null means that the frame takes size and anchor from its first grid.
        /// </summary>
        public (int Width, int Height, int X, int Y)? Size { get; init; }
        public bool Shadow { get; init; }
        public bool Tiled { get; init; }
        public string Rim { get; init; } = "";
        public string Like { get; init; } = "";
        public (string From, string To)[] Inks { get; init; } = [];
        public List<ClipLine> Clips { get; } = [];
        public List<string> Stills { get; } = [];
    }

    /// <summary>
    /// End is "stay", "loop" or "hide", or else the name of the clip that follows.
    /// </summary>
    private sealed record ClipLine(string Name, string End, (string From, string To)[] Inks, (string Frame, int Ticks)[] Run, int Line);

    public void Write(StepOutput output)
    {
        var pieces = Read();
        // Clips must be copied before anything is drawn, since the frames to draw are found
        // through them. Only clips are taken over, not stills, inks or size. Pieces are handled in
        // the order of the list, so clips that the other sheet borrows itself are included only if
        // it comes earlier.
        foreach (var piece in pieces.Where(p => p.Like.Length > 0))
        {
            var other =
                pieces.Find(p => p.Name == piece.Like) ?? throw new ContentError(List, piece.Line, $"there is no sheet \"{piece.Like}\"");
            piece.Clips.AddRange(other.Clips);
        }
        foreach (var piece in pieces)
            AddPiece(piece);
        AddBlankets();
        AddFeet();
        // Frames of all sheets are laid out together here, so a sheet added later would be missing
        // from the picture.
        SheetPacker.WriteTogether(output, "Row/Pieces", sheets);
        WritePatients(output);
    }

    private void AddPiece(Piece piece)
    {
        var sheet = new SheetPacker();
        // Names of frames already on the sheet. A frame that several clips use, or one clip
        // repeats, is drawn once.
        var made = new HashSet<string>();
        foreach (var still in piece.Stills)
            AddFrame(still, [], piece.Line);
        foreach (var clip in piece.Clips)
        {
            var run = clip.Run.Select(r => (AddFrame(r.Frame, clip.Inks, clip.Line), r.Ticks)).ToArray();
            var end = clip.End switch
            {
                "stay" => ClipEnd.Stay,
                "loop" => ClipEnd.Loop,
                "hide" => ClipEnd.Hide,
                _ => ClipEnd.Next,
            };
            // Any unknown word for the end is taken as a clip's name, so a misspelt "loop" is
            // caught here. Copied clips count as well.
            if (end == ClipEnd.Next && piece.Clips.All(c => c.Name != clip.End))
                throw new ContentError(List, clip.Line, $"there is no clip \"{clip.End}\" to go on with");
            sheet.AddClip(clip.Name, end, end == ClipEnd.Next ? clip.End : "", run);
        }
        sheets.Add(("Row/" + piece.Name, sheet));

        string AddFrame(string frame, (string From, string To)[] inks, int line)
        {
            // A clip with its own inks needs its own copy of the frame. The name takes the target
            // of the first change only: frame "a" with x>red becomes "a_red".
            var name = inks.Length > 0 ? $"{frame}_{inks[0].To}" : frame;
            if (!made.Add(name))
                return name;
            // The clip's changes come after the sheet's, so the clip wins where both change the
            // same ink.
            var (canvas, x, y) = Print(piece, frame, [.. piece.Inks, .. inks], line);
            sheet.Add(new SheetFrame(name, 0, 0, 0, 0, x, y), canvas.Print(palette));
            return name;
        }
    }

    /// <summary>
    /// A frame such as "a+b" is grid a with b laid over it. The steps build on each other: base,
    /// overlays, contour with shadow, rim, and the cut to size at the end.
    /// </summary>
    private (Canvas Canvas, int AnchorX, int AnchorY) Print(Piece piece, string frame, (string From, string To)[] changes, int line)
    {
        var parts = frame.Split('+');
        var inks = RowInks();
        // The target is looked up in the palette and not among the changed inks, so one change
        // never feeds another.
        foreach (var (from, to) in changes)
            inks[from] = palette.Find(to, List, line);
        var whole = new Canvas(Room, Room);
        var first = Grid(parts[0]);
        var at = first.FirstAnchor;
        first.Print(whole, Middle - at.X, Middle - at.Y, inks);
        foreach (var part in parts.Skip(1))
            Lay(Grid(part));
        if (piece.Shadow)
            whole = WithShadow(whole.Outline(palette["ink"]));
        // Drawn on the canvas that already holds the shadow, so the rim goes around both. Outline
        // changes the canvas itself, which is why its result can be dropped here.
        if (piece.Rim.Length > 0)
            whole.Outline(palette.Find(piece.Rim, List, piece.Line));

        var (width, height, x, y) = piece.Size ?? (first.Width, first.Height, at.X, at.Y);
        var cut = new Canvas(width, height);
        if (piece.Tiled)
        {
            // Repeats the grid from the middle to the right and down, so its anchor belongs in its
            // upper left cell. With a width of 32 and a grid of 10 x 8, i = 396 is column 12, row
            // 12, and takes the grid's cell 2, 4.
            for (var i = 0; i < width * height; i++)
                cut.Inks[i] = whole[Middle + i % width % first.Width, Middle + i / width % first.Height];
            return (cut, x, y);
        }
        // Moves the middle onto the anchor: with x = 13 the shift is -51, and column 64 lands on
        // 13.
        cut.Put(whole, x - Middle, y - Middle);
        // Ink 0 is clear. Fewer coloured pixels than before the cut mean that something was cut
        // off, and a contour, shadow or rim counts too.
        if (cut.Inks.Count(i => i > 0) != whole.Inks.Count(i => i > 0))
            throw new ContentError(List, line, $"the frame \"{frame}\" is larger than its sheet allows");
        return (cut, x, y);

        Grid Grid(string name) =>
            grids.Find(piece.Kind, name) ?? throw new ContentError(List, line, $"{piece.Kind}-row.txt has no frame \"{name}\"");

        // Cracks show only on the heart itself, never on its contour.
        void Lay(Grid over)
        {
            // The overlay gets a canvas of its own so that each pixel can be compared with what
            // lies below. Where the base is clear nothing is added, so an overlay can't widen the
            // shape.
            var top = new Canvas(Room, Room);
            over.Print(top, Middle - over.FirstAnchor.X, Middle - over.FirstAnchor.Y, inks);
            for (var i = 0; i < top.Inks.Length; i++)
                if (top.Inks[i] > 0 && whole.Inks[i] > 0 && whole.Inks[i] != palette["ink"])
                    whole.Inks[i] = top.Inks[i];
        }
    }

    private Canvas WithShadow(Canvas shape)
    {
        var both = new Canvas(Room, Room);
        var shadow = shape.Flat(palette["ink"]);
        both.Put(shadow, 1, 1);
        both.Put(shadow, 2, 2);
        // The shape goes on last and covers the shadow, which then shows only to the lower right.
        both.Put(shape, 0, 0);
        return both;
    }

    /// <summary>One blanket for each patient, with the patient's hem.</summary>
    private void AddBlankets()
    {
        var inks = RowInks();
        var cloth = grids["line", "blanket"];
        foreach (var person in stock.People.Values)
        {
            var blanket = new Canvas(cloth.Width, cloth.Height);
            cloth.Print(blanket, 0, 0, inks);
            if (grids.Find("hems", person.Id) is { } hem)
            {
                // The band is filled first, so that clear pixels of the hem show accent2 and not
                // the cloth's pattern. Patients without a hem keep the plain cloth.
                blanket.Rect(0, HemTop, cloth.Width, hem.Height, inks["accent2"]);
                // The hem is repeated across the cloth: a hem 16 wide on a cloth of 40 is printed
                // at 0, 16 and 32.
                for (var x = 0; x < cloth.Width; x += hem.Width)
                    hem.Print(blanket, x, HemTop, inks);
            }
            var sheet = new SheetPacker();
            sheet.Add(new SheetFrame("0", 0, 0, 0, 0, cloth.FirstAnchor.X, cloth.FirstAnchor.Y), blanket.Print(palette));
            sheets.Add(("Row/Blanket/" + person.Id, sheet));
        }
    }

    /// <summary>The feet in every skin colour.</summary>
    private void AddFeet()
    {
        // Patients without a skin word drop out as nulls, and a skin that several share gets one
        // sheet.
        foreach (var skin in stock.People.Values.Select(p => p.Word("skin")).OfType<string>().Distinct())
        {
            var inks = RowInks();
            inks["skin2"] = palette[skin + "2"];
            inks["skin1"] = palette[skin + "1"];
            var sheet = new SheetPacker();
            foreach (var mood in new[] { "rest", "tap", "happy", "prehit", "missed" })
            {
                var grid = grids["feet", "row_" + mood];
                var feet = new Canvas(26, 18);
                // The grid's "heel" anchor is put at 13, 16, and the frame below names the same
                // point as its anchor. Change both together, or the feet shift.
                grid.Print(feet, 13, 16, inks, "heel");
                sheet.Add(new SheetFrame(mood, 0, 0, 0, 0, 13, 16), feet.Outline(palette["ink"]).Print(palette));
            }
            sheets.Add(("Row/Feet/" + skin, sheet));
        }
    }

    /// <summary>The table of patients: light colour, shade and skin of each.</summary>
    private void WritePatients(StepOutput output)
    {
        var lines = stock.People.Values.Select(p =>
            $"{p.Id} {Hex(p.Ramp("accent").Light)} {Hex(p.Ramp("accent").Shade)} {p.Word("skin") ?? "skinA"}"
        );
        output.Write("Row/Patients.txt", string.Join('\n', lines.Prepend("# who, light tone, shade, skin")) + "\n");

        // Writes the lowest byte first and drops the highest: 0xFF3366CC gives "cc6633".
        string Hex(string ink)
        {
            var c = palette.Color(palette[ink]);
            return $"{(byte)c:x2}{(byte)(c >> 8):x2}{(byte)(c >> 16):x2}";
        }
    }

    /// <summary>Accents are white and grey: the game replaces exactly these by the row's colours.</summary>
    private Inks RowInks()
    {
        // A new table for each call, because Print and AddFeet change theirs.
        var inks = new Inks(palette);
        inks["accent2"] = palette["tone2"];
        inks["accent1"] = palette["tone1"];
        return inks;
    }

    private List<Piece> Read()
    {
        var pieces = new List<Piece>();
        foreach (var (line, f) in stock.Source.Rows(List))
        {
            // A "sheet" row opens a piece, and the rows after it go to the last piece opened. One
            // with fewer than three words ends in an error below.
            if (f[0] == "sheet" && f.Length >= 3)
                pieces.Add(ReadPiece(f, line));
            else if (pieces.Count == 0)
                throw new ContentError(List, line, "a sheet comes first: sheet NAME KIND");
            else if (f[0] == "still")
                pieces[^1].Stills.AddRange(f[1..]);
            else if (f[0] == "clip" && f.Length >= 4)
                pieces[^1].Clips.Add(ReadClip(f, line));
            else
                throw new ContentError(List, line, $"\"{f[0]}\" is not known here, or lacks its words");
        }
        return pieces;
    }

    private static Piece ReadPiece(string[] f, int line)
    {
        // Every word that begins with a digit counts as part of the size, wherever it stands, so
        // names of rims, inks or like sheets must not begin with one. "24 20 12 10" is 24 x 20
        // with its anchor at 12, 10.
        var numbers = f[3..].Where(w => char.IsAsciiDigit(w[0])).Select(w => Number(w, line)).ToArray();
        if (numbers.Length is not (0 or 4))
            throw new ContentError(List, line, "a size has width, height and the anchor's x and y");
        return new Piece(f[1], f[2], line)
        {
            Size = numbers.Length == 4 ? (numbers[0], numbers[1], numbers[2], numbers[3]) : null,
            Shadow = f.Contains("shadow"),
            Tiled = f.Contains("tiled"),
            Rim = After("rim"),
            Like = After("like"),
            Inks = ReadInks(f),
        };

        string After(string word)
        {
            // Gives the word behind the given one, or an empty text, meaning none, if it is
            // missing or stands last.
            var at = Array.IndexOf(f, word);
            return at > 0 && at + 1 < f.Length ? f[at + 1] : "";
        }
    }

    private static ClipLine ReadClip(string[] f, int line)
    {
        // Words with ">" are ink changes and may stand among the frames. All others must be
        // FRAME:TICKS, with exactly one colon.
        var run = f[3..].Where(w => !w.Contains('>')).Select(w => w.Split(':')).ToArray();
        if (run.Length == 0 || run.Any(r => r.Length != 2))
            throw new ContentError(List, line, "a clip has frames with their lengths: FRAME:TICKS");
        return new ClipLine(f[1], f[2], ReadInks(f), [.. run.Select(r => (r[0], Number(r[1], line)))], line);
    }

    private static (string From, string To)[] ReadInks(string[] f) =>
        [.. f.Where(w => w.Contains('>')).Select(w => w.Split('>')).Select(pair => (pair[0], pair[1]))];

    private static int Number(string word, int line) =>
        int.TryParse(word, CultureInfo.InvariantCulture, out var n) ? n : throw new ContentError(List, line, $"\"{word}\" is no number");
}
