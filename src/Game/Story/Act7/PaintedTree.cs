using System.Numerics;

namespace Zomvara;

/// <summary>A tree in the first room, behind its rows. Each stroke paints a brushful of leaves onto its crown, and with them the trunk grows.</summary>
public sealed class PaintedTree : ZVClass
{
    private const string Trunk = "ArtTree_Trunk";
    private const string Leaves = "ArtTree_Leaves";
    private const string Ground = "ProceduralTree_Background_Night";
    private const int TrunkOrder = -40;
    private const float DuskSeconds = 1;
    private const int Shapes = 3;
    private const float StrokeSeconds = 0.15f;
    private const float StrokeBegins = 0.4f;

    /// <summary>With so many strokes, the trunk gets its next picture.</summary>
    private static readonly int[] strokesOfAge = [0, 8, 28, 56];

    /// <summary>Whose leaves come first, second and third in the sheet.</summary>
    private static readonly Character[] painters = [Character.Viz, Character.Samurai, Character.Farmer];

    /// <summary>The crown grows from here. All of it stands above the rows.</summary>
    private static readonly Vector2 heart = new(134, 30);

    private readonly Sprite[] ages = [.. Resources.LoadSheet(PlaceBuilder.Folder + Trunk).frames];
    private readonly Sprite[] leaves = [.. Resources.LoadSheet(PlaceBuilder.Folder + Leaves).frames];
    private readonly SheetSprite dusk;
    private readonly SheetSprite trunk;
    private readonly SheetSprite?[] crown;
    private readonly Vector2[] places = Places();
    private int strokes;

    public PaintedTree()
    {
        dusk = Add(Ground, Vector2.Zero, TrunkOrder - 1);
        dusk.sprite = Resources.LoadSprite(PlaceBuilder.Folder + Ground);
        dusk.color = Color.white.WithAlpha(0);
        trunk = Add(Trunk, new Vector2(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight) / 2, TrunkOrder);
        trunk.sprite = ages[0];
        crown = new SheetSprite?[places.Length];
    }

    /// <summary>When the crown is full, they paint over what is there.</summary>
    public void Paint(Character painter)
    {
        var at = strokes % places.Length;
        var brushful = crown[at] ??= Add(Leaves, places[at], TrunkOrder + 1 + at);
        brushful.sprite = leaves[Math.Max(0, Array.IndexOf(painters, painter)) * Shapes + strokes % Shapes];
        Tweens.Kill(brushful);
        brushful.ScaleXY(StrokeBegins);
        Tween.To(
            () => brushful.transform.localScale.X,
            size => brushful.ScaleXY(size),
            1,
            StrokeSeconds,
            new() { ease = Ease.OutBack, target = brushful }
        );
        strokes++;
        trunk.sprite = ages[Array.FindLastIndex(strokesOfAge, s => s <= strokes)];
    }

    public void SetEvening(bool evening)
    {
        Tweens.Kill(dusk);
        dusk.TweenAlpha(evening ? 1 : 0, DuskSeconds, new() { ease = Ease.Linear });
    }

    private static SheetSprite Add(string name, Vector2 place, int order)
    {
        var part = new GameObject(name, game.rooms[0].transform).AddComponent<SheetSprite>();
        part.transform.localPosition = new Vector3(place.X, scrVfxControl.ZVHeight - place.Y, 0);
        part.sortingLayer = SortingLayer.Background;
        part.sortingOrder = order;
        return part;
    }

    /// <summary>Rows of leaves under an arch, those next to the heart first. Each stands a little out of line.</summary>
    private static Vector2[] Places()
    {
        const int Columns = 17;
        const int Rows = 4;
        const float Left = 22;
        const float Wide = 19;
        const float High = 13;
        const float ArchHeight = 24;
        var places = new List<Vector2>();
        for (var row = 0; row < Rows; row++)
        for (var column = 0; column < Columns; column++)
        {
            var fromMiddle = 2f * column / (Columns - 1) - 1;
            var x = Left + Wide * (column + row % 2 / 2f) + column * 7 % 5 - 2;
            var y = 10 + ArchHeight * fromMiddle * fromMiddle + High * row + (column * 5 + row * 3) % 7 - 3;
            places.Add(new Vector2(x, y));
        }
        return [.. places.OrderBy(p => Vector2.Distance(p, heart))];
    }
}
