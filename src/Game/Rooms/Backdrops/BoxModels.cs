/*
 * Builds meshes out of coloured cells. The public methods fill a dictionary from whole-number
 * positions to colours, and Scaled turns that into a mesh and multiplies its vertices by the
 * model's box size. Both hearts come from one method, which reads a drawing in text and gets the
 * depth from the distance to the outline. Nothing is kept between calls, so each call builds a new
 * mesh.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Models out of boxes for the backdrops, about as wide as half the picture.</summary>
public static class BoxModels
{
    private const float HeartBox = 27;
    private const float GardenBox = 23;
    private const float BallBox = 22;

    private static readonly Color red = Color.Rgb(0xee3350);

    private static readonly Color paper = Color.Rgb(0xfff3d9);

    private static readonly Color cream = Color.Rgb(0xf3cfa8);

    private static readonly Color stone = Color.Rgb(0x8f95c6);

    private static readonly Color moss = Color.Rgb(0x4fae3d);

    /// <summary>
    /// Rows run from top to bottom: a dot is empty, an o is a light spot, and the rest is red.
    /// HeartOf subtracts 6 and 5 to centre the 13 columns and 11 rows, and crack needs one entry
    /// for each row, so a change of size touches all three.
    /// </summary>
    private static readonly string[] heart =
    [
        "..XXX...XXX..",
        ".XXXXX.XXXoX.",
        "XXXXXXXXXXooX",
        "XXXXXXXXXXXXX",
        "XXXXXXXXXXXXX",
        ".XXXXXXXXXXX.",
        "..XXXXXXXXX..",
        "...XXXXXXX...",
        "....XXXXX....",
        ".....XXX.....",
        "......X......",
    ];

    /// <summary>Where the crack runs in each line.</summary>
    private static readonly int[] crack = [6, 6, 5, 6, 7, 6, 5, 6, 7, 6, 6];

    public static Mesh Heart() => HeartOf(broken: false);

    public static Mesh BrokenHeart() => HeartOf(broken: true);

    /// <summary>Raked gravel with three stones.</summary>
    public static Mesh ZenGarden()
    {
        const int half = 8;
        (int X, int Z, int High)[] stones = [(-3, 2, 5), (4, -3, 3), (3, 4, 2)];
        var cells = new Dictionary<(int, int, int), Color>();
        for (var x = -half; x <= half; x++)
        for (var z = -half; z <= half; z++)
        {
            cells[(x, -1, z)] = cream;
            // The larger of the two distances makes square rings around the stones: 0 and 1 carry
            // stone, 2 stays cream, 3 becomes paper, 4 stays cream, and so on.
            var nearest = stones.Min(s => Math.Max(Math.Abs(s.X - x), Math.Abs(s.Z - z)));
            if (nearest <= 1)
                for (var y = 0; y < stones.Max(s => HeightOf(s, x, z)); y++)
                    cells[(x, y, z)] = y == 0 ? moss : stone;
            else if (nearest % 2 == 1)
                cells[(x, -1, z)] = paper;
        }
        return Scaled(cells, GardenBox);

        // Each gets lower from its middle to its corners, and has moss all round.
        static int HeightOf((int X, int Z, int High) stone, int x, int z)
        {
            var (aside, behind) = (Math.Abs(stone.X - x), Math.Abs(stone.Z - z));
            // A stone of height 5 is 5 high in its middle, 4 at its sides and 3 at its corners.
            // One of height 2 gives 2, 1 and 1, so that its rim keeps the moss layer.
            return Math.Max(aside, behind) > 1 ? 0 : Math.Max(1, stone.High - aside - behind);
        }
    }

    public static Mesh Baseball()
    {
        const int radius = 6;
        const float seamWidth = 1.1f;
        // The line closes only after two turns of t, because sideways grows by t / 2. Hence 400
        // steps of a 200th turn.
        var seam = Enumerable.Range(0, 400).Select(i => Seam(i * MathF.Tau / 200) * radius).ToArray();
        var cells = new Dictionary<(int, int, int), Color>();
        for (var x = -radius; x <= radius; x++)
        for (var y = -radius; y <= radius; y++)
        for (var z = -radius; z <= radius; z++)
        {
            var cell = new Vector3(x, y, z);
            // The margin rounds the ball off: (6, 1, 1) with a length of 6.16 stays, (6, 2, 0)
            // with 6.32 goes.
            if (cell.Length() > radius + 0.3f)
                continue;
            var isStitched = Array.Exists(seam, s => Vector3.Distance(s, cell) < seamWidth);
            cells[(x, y, z)] = isStitched ? red : paper;
        }
        return Scaled(cells, BallBox);

        // A closed line that divides a ball into two equal pieces of leather
        static Vector3 Seam(float t)
        {
            const float bend = 0.4f;
            // The angle from the pole swings between 0.4 and pi - 0.4, so the seam goes round both
            // poles without touching them.
            var (height, sideways) = (MathF.PI / 2 - (MathF.PI / 2 - bend) * MathF.Cos(t), t / 2 + bend * MathF.Sin(2 * t));
            return new Vector3(MathF.Sin(height) * MathF.Cos(sideways), MathF.Sin(height) * MathF.Sin(sideways), MathF.Cos(height));
        }
    }

    private static Mesh HeartOf(bool broken)
    {
        var cells = new Dictionary<(int, int, int), Color>();
        for (var line = 0; line < heart.Length; line++)
        for (var x = 0; x < heart[line].Length; x++)
        {
            if (heart[line][x] == '.' || broken && x == crack[line])
                continue;
            // A box on the outline has an edge distance of 0 and is one box deep; from the third
            // box inwards it is five deep. Edge ignores the crack, so a broken heart stays thick
            // where it is split.
            var deep = Math.Min(2, Math.Min(Edge(line, x, 1), Edge(line, x, -1)));
            // Each half of a broken heart stands one box further out.
            var aside = broken ? Math.Sign(x - crack[line]) : 0;
            for (var z = -deep; z <= deep; z++)
                cells[(x - 6 + aside, 5 - line, z)] = heart[line][x] == 'o' ? paper : red;
        }
        return Scaled(cells, HeartBox);
    }

    /// <summary>Boxes to the side's edge: hearts are thickest in the middle.</summary>
    private static int Edge(int line, int x, int way)
    {
        var boxes = 0;
        while (x + way >= 0 && x + way < heart[line].Length && heart[line][x + way] != '.')
        {
            x += way;
            boxes += 1;
        }
        return boxes;
    }

    private static Mesh Scaled(Dictionary<(int, int, int), Color> cells, float box)
    {
        var mesh = Mesh.Boxes(cells);
        mesh.vertices = Array.ConvertAll(mesh.vertices, v => v * box);
        return mesh;
    }
}
