/*
 * Checks where rectangles end up from their anchors, pivots and offsets, and how layout groups and
 * fitters arrange them. Most tests hang children below Parent, whose round numbers make the
 * results easy to work out by hand. Plain rectangles are read straight after a change, whereas
 * groups and fitters are read only after UILayout has run.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class RectTransformTests : IDisposable
{
    private readonly Headless game = Headless.Empty();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Centred on the origin, so its edges lie at -100 and 100 across and at -50 and 50 upwards.
    /// </summary>
    private static RectTransform Parent() => RectTransform.Make("Parent", null).Put(TextAnchor.MiddleCenter, 0, 0, 200, 100);

    [Theory]
    // Input: anchors, pivot, position and size. Result: the lower left corner, relative to the parent's middle, and the size.
    [InlineData(.5f, .5f, .5f, .5f, .5f, .5f, 0, 0, 20, 10, -10, -5, 20, 10)]
    [InlineData(0, 1, 0, 1, 0, 1, 4, -6, 20, 10, -96, 34, 20, 10)]
    [InlineData(1, .5f, 1, .5f, 1, .5f, -3, 0, 20, 10, 77, -5, 20, 10)]
    [InlineData(0, 0, 1, 1, .5f, .5f, 0, 0, -10, -20, -95, -40, 190, 80)]
    [InlineData(.25f, 0, .75f, 1, 0, 0, 5, 0, 0, 0, -45, -50, 100, 100)]
    public void Corner_and_size_follow_from_the_anchors(
        float x0,
        float y0,
        float x1,
        float y1,
        float px,
        float py,
        float x,
        float y,
        float w,
        float h,
        float left,
        float low,
        float width,
        float height
    )
    {
        var r = RectTransform.Make("Child", Parent());
        r.anchorMin = new(x0, y0);
        r.anchorMax = new(x1, y1);
        r.pivot = new(px, py);
        r.anchoredPosition = new(x, y);
        r.sizeDelta = new(w, h);
        // localPosition is where the pivot lies, and rect.position leads from there to the lower
        // left corner. In the second row the pivot is the upper left corner at (-100 + 4, 50 - 6)
        // = (-96, 44), and a height of 10 puts the lower edge at 34. In the fourth the anchors
        // span the whole parent, so the size is 200 - 10 by 100 - 20.
        var corner = r.localPosition + new Vector3(r.rect.position, 0);
        Assert.Equal((left, low, width, height), (corner.X, corner.Y, r.width, r.height));
    }

    [Fact]
    public void Single_edges_can_be_moved()
    {
        // The margins are left, bottom, right and top. Those on the right and at the top turn
        // negative in offsetMax, as it is measured from the upper right anchor.
        var r = RectTransform.Make("Child", Parent()).Fill(10, 20, 30, 40);
        Assert.Equal((new Vector2(10, 20), new Vector2(-30, -40)), (r.offsetMin, r.offsetMax));
        // Only the right edge moves: the width becomes 200 - 10 - 50 = 140, and the lower left
        // corner stays.
        r.offsetMax = new Vector2(-50, -40);
        Assert.Equal((new Vector2(10, 20), new Vector2(140, 40)), (r.offsetMin, r.size));
    }

    [Fact]
    public void Everything_below_follows_at_once()
    {
        var parent = Parent();
        var child = RectTransform.Make("Child", parent).Fill();
        var corner = RectTransform.Make("Corner", child).Put(TextAnchor.UpperRight, 0, 0, 10, 10);
        // No layout update follows. The position has to be right when it is next read, through the
        // child in between: half of 300 by 200 is (150, 100).
        parent.SetSize(300, 200);
        Assert.Equal(new Vector3(150, 100, 0), corner.position);
    }

    [Fact]
    public void A_new_parent_keeps_the_place_or_the_numbers()
    {
        var (a, b) = (Parent(), Parent());
        b.localPosition = new Vector3(50, 0, 0);
        var child = RectTransform.Make("Child", a).Put(TextAnchor.MiddleCenter, 7, 0, 10, 10);
        // The place in the world stays at 7, so the number becomes 7 - 50 = -43. The move back
        // keeps that number, and the place becomes -43.
        child.SetParent(b);
        Assert.Equal((7, -43), (child.position.X, child.anchoredX));
        child.SetParent(a, keepWorldPlace: false);
        Assert.Equal(-43, child.position.X);

        // A larger parent at the same position has its corner somewhere else.
        var larger = Parent();
        larger.SetSize(300, 300);
        // The place is (-100 + 100, -50 + 50), the origin. The larger parent's corner lies at
        // (-150, -150), so keeping the place takes new numbers, although both parents share a
        // position.
        var corner = RectTransform.Make("Corner", a).Put(TextAnchor.LowerLeft, 100, 50, 10, 10);
        var place = corner.position;
        corner.SetParent(larger);
        Assert.Equal(place, corner.position);
    }

    [Fact]
    public void Groups_stack_what_is_shown_and_fitters_follow()
    {
        var list = Parent();
        list.gameObject.AddComponent<VerticalLayoutGroup>(g =>
        {
            g.spacing = 2;
            g.padding = (1, 3, 1, 3);
        });
        list.gameObject.AddComponent<SizeFitter>();
        var rows = Enumerable
            .Range(0, 3)
            .Select(i => RectTransform.Make("Row", list).Put(TextAnchor.UpperLeft, 0, 0, 50, 10 + i))
            .ToArray();
        UILayout.Update();
        // Each row starts below the one before it plus the spacing: -3, then -3 - 10 - 2 = -15,
        // then -15 - 11 - 2 = -28. With 12 for the last row and 3 of padding, the height is 43.
        Assert.Equal(new[] { -3f, -15f, -28f }, rows.Select(r => r.anchoredY));
        Assert.Equal(43, list.height);
        // A hidden row takes neither its height nor its spacing: 3 + 11 + 2 + 12 + 3 = 31.
        rows[0].gameObject.SetActive(false);
        UILayout.ForceNow(list);
        Assert.Equal((-3f, -16f, 31f), (rows[1].anchoredY, rows[2].anchoredY, list.height));
        rows[1].SetParent(null);
        UILayout.Update();
        Assert.Equal((-3f, 18f), (rows[2].anchoredY, list.height));
    }

    [Fact]
    public void A_grid_fills_line_by_line()
    {
        var grid = Parent();
        grid.gameObject.AddComponent<GridLayoutGroup>(g =>
        {
            g.cellSize = new(20, 10);
            g.spacing = new(2, 1);
            g.columns = 2;
        });
        var cells = Enumerable.Range(0, 3).Select(_ => RectTransform.Make("Cell", grid)).ToArray();
        UILayout.Update();
        Assert.Equal(new Vector2(20, 10), cells[2].size);
        // Two columns put the third cell into a second line, at 10 + 1 = 11 below the first. The
        // second cell starts at 20 + 2 = 22.
        Assert.Equal((22f, 0f, 0f, -11f), (Corner(cells[1]).X, Corner(cells[1]).Y, Corner(cells[2]).X, Corner(cells[2]).Y));

        // Goes from the middle of the cell to its upper left corner; only the offset is halved.
        Vector2 Corner(RectTransform r) => r.anchoredPosition + new Vector2(-r.width, r.height) / 2;
    }
}
