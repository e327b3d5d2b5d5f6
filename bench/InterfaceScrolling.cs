/*
 * Scrolls a list of 2,500 framed texts, which makes 5,000 elements, and measures it twice. The
 * first game has no pictures and gives the memory and the time of a frame's steps. The second has
 * pictures and gives the time for the draw list, and the last figure adds both times. Start builds
 * the list and brings it to rest, and Scroll moves it.
 */
using System.Numerics;

namespace Zomvara.Bench;

/// <summary>Measures the time and memory of a long list, at rest and while it scrolls.</summary>
public static class InterfaceScrolling
{
    private const int Lines = 2500;
    private const int Columns = 5;
    private const int LineHeight = 13;
    private const int FramesARound = 100;

    public static void Run()
    {
        double steps;
        using (var game = Start(pictures: false, out var view))
        {
            var canvas = view.GetComponentInParent<Canvas>()!;
            // The version is read before the frames at rest, and its growth shows how many draw
            // lists they made. Both figures at rest allow nothing.
            var version = canvas.drawVersion;
            Figure.AtMost("interface, 5,000 elements at rest, memory", Measure.Bytes(() => game.Frames(100)) / 100.0, 0, "bytes");
            Figure.AtMost("interface, 5,000 elements at rest, lists made", canvas.drawVersion - version, 0, "lists");
            steps = Measure.Best(() => Scroll(game, view), 30) / FramesARound;
            Figure.AtMost(
                "interface, 5,000 elements scrolled, memory",
                Measure.Bytes(() => Scroll(game, view)) / (double)FramesARound,
                0,
                "bytes"
            );
        }
        // The time for the draw list needs a game with graphics. The calls to the graphics card don't count.
        var listed = double.MaxValue;
        using (var game = Start(pictures: true, out var view))
            for (var i = 0; i < 30; i++)
            {
                Scroll(game, view, 1);
                // The shortest of 30 single frames counts, converted from seconds to milliseconds.
                listed = Math.Min(listed, GraphicsDevice.listSeconds * 1000);
            }
        Figure.AtMost("interface, 5,000 elements scrolled, a frame", steps + listed, 2, "ms");
    }

    private static Headless Start(bool pictures, out ScrollView view)
    {
        var game = Headless.Empty(pictures, width: 704, height: 396);
        view = Build();
        // The mouse rests near the middle of the window, and so over the list.
        InputFeed.MouseMove(new Vector2(350, 200));
        // A lambda can't capture an out parameter, so it gets a copy.
        var warm = view;
        game.Frames(10);
        if (!pictures)
            Measure.WarmUp(() => Scroll(game, warm));
        return game;
    }

    private static void Scroll(Headless game, ScrollView view, int frames = FramesARound)
    {
        for (var i = 0; i < frames; i++)
        {
            // The list is 2500 / 5 * 13 = 6,500 high, and the offset starts again at 6,100, before
            // the view would leave its end. Steps of 7 don't divide the line height of 13, so the
            // lines are cut at changing places.
            view.Offset = new Vector2(0, (view.Offset.Y + 7) % (Lines / Columns * LineHeight - 400));
            game.Frame();
        }
    }

    private static ScrollView Build()
    {
        var canvas = Canvas.Make("Canvas");
        var view = UI.ScrollView(canvas.transform, "View");
        ((RectTransform)view.transform).Fill();
        // Without inertia, only Scroll moves the view.
        view.inertia = false;
        view.content.SetSize(height: Lines / Columns * LineHeight);
        GameObject.Assemble(() =>
        {
            for (var i = 0; i < Lines; i++)
            {
                var frame = Image.Make(view.content, "Line", Theme.Frame("field_normal"), ImageType.Sliced);
                frame.rectTransform.Put(TextAnchor.UpperLeft, i % Columns * 138, -(i / Columns) * LineHeight, 136, LineHeight);
                Text.Make(frame.transform, "Text", $"Patient {i}", TextAnchor.MiddleLeft, Theme.Ink).rectTransform.Fill(4);
            }
            return 0;
        });
        return view;
    }
}
