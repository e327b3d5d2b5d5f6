/*
 * Drives a headless game of 704 x 396 pixels through InputFeed, so that tests act on the widgets
 * of scnWidgets. The methods feed input and then run a frame, which lets the widgets respond
 * before the next step; Click and Drag build on Point. The game is created before the page, and is
 * disposed of when the test ends.
 */
using System.Numerics;

namespace Zomvara.Game.Tests;

/// <summary>A page with every widget, and methods to use it by pointer and keys like a player.</summary>
public abstract class WidgetsPlay : IDisposable
{
    private const int Scale = 2;

    protected readonly Headless game = Headless.Empty(width: 352 * Scale, height: 198 * Scale);
    private protected readonly scnWidgets page = new(Scale);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// x and y are fractions of the rectangle and may lie outside 0 to 1: y = -1 is one height
    /// below its lower edge.
    /// </summary>
    protected void Point(RectTransform at, float x = .5f, float y = .5f)
    {
        InputFeed.MouseMove(at.LocalToScreen(at.rect.position + at.rect.size * new Vector2(x, y)));
        game.Frame();
    }

    protected void Click(Component at, int button = 0)
    {
        Point((RectTransform)at.transform);
        InputFeed.MouseDown(button);
        game.Frame();
        InputFeed.MouseUp(button);
        game.Frame();
    }

    protected void Drag(RectTransform from, Vector2 start, RectTransform to, Vector2 end)
    {
        Point(from, start.X, start.Y);
        InputFeed.MouseDown(0);
        game.Frame();
        Point(to, (start.X + end.X) / 2, (start.Y + end.Y) / 2);
        Point(to, end.X, end.Y);
        InputFeed.MouseUp(0);
        game.Frame();
    }

    protected void Press(Key key, params Key[] with)
    {
        foreach (var k in with)
            InputFeed.KeyDown(k);
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        foreach (var k in with)
            InputFeed.KeyUp(k);
        game.Frame();
    }

    protected void Type(string text)
    {
        InputFeed.Text(text);
        game.Frame();
    }
}
