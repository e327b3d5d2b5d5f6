/*
 * Turns a character and a face into pixels. The small and digits faces come straight from their
 * grids; the others go through Print, which either takes a grid, possibly that of a look-alike, or
 * builds the letter from a base and accents in WithAccents. Part supplies every piece in plain or
 * bold, and Shift brings the result back to a left edge of 0. Kerning prints two letters and
 * measures the room between them with Gap. The tables of look-alikes and accents come from
 * ReadList, which the constructor runs.
 */
using System.Text;

namespace Zomvara.Content;

/// <summary>The pixels of a letter. The origin is at the left, at the top of the capitals; accents have a negative y.</summary>
public sealed record Letter(IReadOnlyList<(int X, int Y)> Pixels, int Width);

/// <summary>Letters from their grids: bold ones struck twice, accents put on, pairs moved together.</summary>
public sealed class LetterPress
{
    public const string Folder = "fonts/grids/";
    public const string List = "fonts/letters.txt";

    // Left letters that leave room at their right, and right ones that can use it.
    public const string After = "AFKLPRTVYXkrvyx7ΓΤΥΡГТУРЬГтгґ";
    public const string Before = "AJTVWYacedgoqsuvyzxmnpr.,…АДЛТУЧабвгдежзийклмнопрстухцчшщыюяΑΔΛΤΥαδεοσςω";
    private const string Stops = ".,…";

    /// <summary>
    /// Accents that hang below the letter; all others are put above it.
    /// </summary>
    private static readonly string[] Low = ["cedilla", "ogonek", "comma", "dotlow"];

    private readonly GridBook plain;
    private readonly GridBook small;
    private readonly GridBook digits;
    private readonly Dictionary<char, char> like = [];
    private readonly Dictionary<char, (char Base, string[] Accents)> made = [];

    public LetterPress(Source source)
    {
        plain = new GridBook(source, Folder + "font.txt", "font");
        small = new GridBook(source, Folder + "small.txt", "font");
        digits = new GridBook(source, Folder + "digits.txt", "font");
        ReadList(source);
    }

    /// <summary>Every character that a face has, in the order of their codes.</summary>
    public IEnumerable<Rune> Characters(string face) =>
        face switch
        {
            "small" => Single(small),
            "digits" => Single(digits),
            _ => Single(plain).Concat(like.Keys.Concat(made.Keys).Select(c => new Rune(c))).Distinct().Order(),
        };

    public Letter Print(Rune letter, string face) =>
        face switch
        {
            "small" => Typed(small["font", $"{letter}"]),
            "digits" => Typed(digits["font", $"{letter}"]),
            _ when letter.IsBmp => Print((char)letter.Value, face == "bold"),
            _ => Part("", $"{letter}", face == "bold"),
        };

    /// <summary>How far a letter moves towards the one before it: pairs that would stand too wide.</summary>
    public int Kerning(char left, char right, string face)
    {
        // Only plain and bold are told apart here, so any other face is measured with the plain
        // letters.
        var gap = Gap(Print(left, face == "bold"), Print(right, face == "bold"));
        if (gap >= 3 && Stops.Contains(right))
            return -2;
        if (gap >= 1)
            return -1;
        return 0;
    }

    /// <summary>
    /// An accented entry goes before a look-alike if a letter has both.
    /// </summary>
    private Letter Print(char letter, bool bold) =>
        made.TryGetValue(letter, out var parts) ? WithAccents(parts.Base, parts.Accents, bold) : Part("", $"{Like(letter)}", bold);

    /// <summary>Other frames are parts: "accent:acute", "b:A".</summary>
    private static IEnumerable<Rune> Single(GridBook book) =>
        book.Kind("font")
            .Keys.Where(k => Rune.TryGetRuneAt(k, 0, out var letter) && letter.Utf16SequenceLength == k.Length)
            .Select(k => Rune.GetRuneAt(k, 0))
            .Order();

    private char Like(char letter) => like.GetValueOrDefault(letter, letter);

    private static Letter Typed(Grid grid)
    {
        var pixels = new List<(int, int)>();
        for (var y = 0; y < grid.Height; y++)
        for (var x = 0; x < grid.Width; x++)
            if (grid[x, y] == '#')
                pixels.Add((x, y));
        return new Letter(pixels, grid.Width);
    }

    /// <summary>A bold part is the plain one struck twice, a pixel apart, unless it has a grid of its own.</summary>
    private Letter Part(string kind, string name, bool bold)
    {
        // A bold grid of an accent has the "b:" behind the kind, as in "accent:b:acute".
        if (bold && plain.Find("font", $"{kind}b:{name}") is { } own)
            return Typed(own);
        var part = Typed(plain["font", kind + name]);
        // Pixels in columns 0 and 1 become 0 to 2, and the width grows from 5 to 6 to hold the
        // second strike.
        return bold ? new Letter([.. part.Pixels.Concat(part.Pixels.Select(p => (p.X + 1, p.Y))).Distinct()], part.Width + 1) : part;
    }

    private Letter WithAccents(char letter, string[] accents, bool bold)
    {
        // An accent above replaces the dot, so the dotless form is used. With only an ogonek or
        // another low accent, i and j keep their dot.
        if ("ії".Contains(letter) || ("ij".Contains(letter) && accents.Any(a => !Low.Contains(a))))
            letter = letter == 'j' ? 'ȷ' : 'ı';
        var body = Part("", $"{Like(letter)}", bold);
        var pixels = new List<(int X, int Y)>(body.Pixels);
        var width = body.Width;
        if (accents.Contains("caron") && "dtlL".Contains(letter))
            return WithTick(letter, body, bold);

        // The base has to have pixels, since Min throws on an empty list.
        var top = pixels.Min(p => p.Y);
        // Columns inked in the two topmost rows. For tall letters this finds the stem, so that the
        // accent stands over it and not over the whole letter: a stem in column 4 gives a middle
        // of 4.5.
        var crown = pixels.Where(p => p.Y <= top + 1).Select(p => p.X).ToArray();
        var middle = letter switch
        {
            'ȷ' => width - .5,
            'b' or 'd' or 'h' or 'k' or 'l' => (crown.Min() + crown.Max() + 1) / 2.0,
            _ => width / 2.0,
        };
        // Counts by the names as listed, so a cedilla that is turned round above g isn't included.
        var upper = accents.Count(a => !Low.Contains(a));
        (int X, int Y, int Width)? first = null;
        foreach (var name in accents)
        {
            // Letters with a tail or a stem below have no room for a cedilla; above g it turns round.
            var accent = (name, letter) switch
            {
                ("cedilla", 'g') => "commaup",
                ("cedilla", 'G' or 'k' or 'K' or 'l' or 'L' or 'n' or 'N' or 'r' or 'R' or 't' or 'T') => "comma",
                _ => name,
            };
            var part = Part("accent:", accent, bold);
            int x,
                y;
            if (Low.Contains(accent))
            {
                // Row 7 lies below the baseline of most letters; a comma or dot goes one row lower
                // under letters with a tail.
                y = accent is "cedilla" or "ogonek" || !"gjpqy".Contains(letter) ? 7 : 8;
                // The .01 sends halves to the right: width 7 and a part 2 wide give 2.51 and so 3,
                // where Round alone would take 2.5 to the even 2.
                x = accent == "ogonek" ? width - part.Width : (int)Math.Round(width / 2.0 - part.Width / 2.0 + .01);
            }
            else
            {
                if (first is not { } before)
                {
                    var lean = accent is "acute" or "hook" ? .5 : 0;
                    // For width 5 and an accent 2 wide, 1.51 is cut to 1, but the lean of an acute
                    // makes it 2.01 and so 2. An accent wider than its letter hangs over on both
                    // sides: 5 over 1 starts at -2, which Shift corrects later.
                    x = part.Width <= width ? (int)(middle - part.Width / 2.0 + lean + .01) : -((part.Width - width) / 2);
                    y = top - 3;
                    first = (x, y, part.Width);
                }
                else if (accent == "tilde")
                {
                    // A tilde as second accent is stacked straight above the first.
                    x = before.X;
                    y = before.Y - 3;
                }
                else
                {
                    x = before.X + before.Width;
                    y = before.Y - 1;
                } // a second accent stands at the upper right
                // Two accents side by side would lean to the right, so the first moves one pixel
                // left and the second follows from its new place. The count of 2 is tested first,
                // which guarantees that accents[1] exists.
                if (upper == 2 && name == accents[0] && accents[1] != "tilde" && !Low.Contains(accents[1]))
                    first = (--x, y, part.Width);
            }
            pixels.AddRange(part.Pixels.Select(p => (p.X + x, p.Y + y)));
        }
        return Shift(pixels, width);
    }

    /// <summary>The caron of tall letters is a tick beside them.</summary>
    private Letter WithTick(char letter, Letter body, bool bold)
    {
        // The tick's column depends on the letter: L has room above its foot, a plain l lets the
        // tick's grid overlap by one column, and d keeps one column free.
        var x = letter switch
        {
            'L' => bold ? 3 : 2,
            'l' => body.Width - (bold ? 0 : 1),
            'd' => body.Width + 1,
            _ => body.Width,
        };
        // The tick keeps the rows of its grid, unlike other accents. The width then ends at the
        // rightmost pixel, whatever the body's width was.
        var pixels = body.Pixels.Concat(Part("accent:", "tick", bold).Pixels.Select(p => (p.X + x, p.Y))).ToList();
        return new Letter([.. pixels.Distinct()], pixels.Max(p => p.Item1) + 1);
    }

    private static Letter Shift(List<(int X, int Y)> pixels, int width)
    {
        // Moves everything right if an accent sticks out at the left. A letter 1 wide with an
        // accent in columns -2 to 2 ends up with columns 0 to 4 and a width of 5.
        var left = Math.Min(0, pixels.Min(p => p.X));
        var moved = pixels.Select(p => (X: p.X - left, p.Y)).Distinct().ToArray();
        return new Letter(moved, Math.Max(width - left, moved.Max(p => p.X) + 1));
    }

    /// <summary>The smallest distance between two letters. Pixels one row above or below count too.</summary>
    private static int Gap(Letter left, Letter right)
    {
        // Holds the rightmost pixel of each row. If the left letter is 5 wide and ends in column
        // 2, a right pixel in column 1 is 5 - 1 - 2 + 1 = 3 empty columns away, enough to move a
        // full stop by 2 and another letter by 1.
        var ends = left.Pixels.GroupBy(p => p.Y).ToDictionary(g => g.Key, g => g.Max(p => p.X));
        // Stays at 99 if no rows meet, which counts as a wide gap.
        var best = 99;
        foreach (var (x, y) in right.Pixels)
            for (var row = y - 1; row <= y + 1; row++)
                if (ends.TryGetValue(row, out var end))
                    best = Math.Min(best, left.Width - 1 - end + x);
        return best;
    }

    private void ReadList(Source source)
    {
        foreach (var (line, f) in source.Rows(List))
        {
            // The words up to the first one with a colon are accents, in the order in which they
            // are put on; the pairs follow. In "acute: áa" the new letter comes first and its base
            // second.
            var colon = Array.FindIndex(f, w => w[^1] == ':');
            if (f is ["like", [var known], var others])
                foreach (var other in others)
                    like[other] = known;
            else if (colon >= 0 && f[(colon + 1)..].All(w => w.Length == 2))
                foreach (var pair in f[(colon + 1)..])
                    made[pair[0]] = (pair[1], [.. f[..(colon + 1)].Select(a => a.TrimEnd(':'))]);
            else
                throw new ContentError(List, line, "this is neither \"like LETTER OTHERS\" nor \"ACCENT: NEWOLD ...\"");
        }
    }
}
