using System.Diagnostics;
using System.Globalization;
using System.Numerics;

namespace Zomvara.Bench;

/// <summary>
/// Compares 20,000 moving sprites with 8 textures to the sprite batch of a well-known framework. Each runs in a process of its own, in
/// turn, without a display.
/// </summary>
public static class GraphicsSprites
{
    public const int Sprites = 20_000;
    public const int Pictures = 8;
    public const int Side = 8;
    public const int Width = 704;
    public const int Height = 396;
    private const int Rounds = 8;
    private const double WarmUpSeconds = 1;
    private const double MeasuredSeconds = 1;
    private const string Ours = "child:sprites";
    private const string Yardstick = "child:sprites-yardstick";
    private const string Finished = "-finished";

    public static void Run()
    {
        // Without a display, the driver may delay the drawing of several frames and do it in one go.
        Compare("sprites: 20,000 against a plain sprite batch", "");
        // As on a desktop, each frame is copied to the window and finished before the next one begins.
        Compare("sprites: the same, each frame shown", Finished);
        var own = Child.Run(Ours);
        Figure.AtMost("sprites: memory of a steady frame of 20,000", own[1], 0, "bytes");
        Figure.AtMost("sprites: working out the list of 20,000", own[2], 5, "ms");
    }

    /// <summary>Runs the measurement that this process was started for. Returns false if it was started by the user.</summary>
    public static bool RunChild(string argument)
    {
        var finished = argument.EndsWith(Finished);
        if (argument.StartsWith(Yardstick))
            SpriteBatchYardstick.Draw(finished);
        else if (argument.StartsWith(Ours))
            DrawOurs(finished);
        else
            return false;
        return true;
    }

    private static void Compare(string name, string kind)
    {
        double ours = 0;
        double yardstick = 0;
        for (var i = 0; i < Rounds; i++)
        {
            ours = Math.Max(ours, Child.Run(Ours + kind)[0]);
            yardstick = Math.Max(yardstick, Child.Run(Yardstick + kind)[0]);
        }
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"    ({ours:0} frames a second, the yardstick {yardstick:0})"));
        Figure.AtLeast(name, ours / yardstick, 1, "times");
    }

    /// <summary>The position of a sprite. Both programs draw exactly the same.</summary>
    public static Vector2 Place(int sprite, float seconds)
    {
        var (x, y) = (sprite * 37 % (Width - Side) + seconds * 20 % 40, sprite * 61 % (Height - Side) + seconds * 13 % 20);
        return new Vector2(x % (Width - Side), y % (Height - Side));
    }

    /// <summary>The pixels of a texture. Each texture is a little different.</summary>
    public static uint Pixel(int picture, int x, int y) =>
        (x + y + picture) % 5 == 0 ? 0u : 0xff000000u | (uint)(picture * 0x1f2f3f + x * 0x100800);

    /// <summary>Measures frames a second, after a time to warm up.</summary>
    public static double Rate(Action<float> frame)
    {
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed.TotalSeconds < WarmUpSeconds)
            frame((float)clock.Elapsed.TotalSeconds);
        var start = clock.Elapsed.TotalSeconds;
        var frames = 0;
        for (; clock.Elapsed.TotalSeconds < start + MeasuredSeconds; frames++)
            frame((float)clock.Elapsed.TotalSeconds);
        return frames / (clock.Elapsed.TotalSeconds - start);
    }

    private static void DrawOurs(bool finished)
    {
        using var game = Headless.Empty(pictures: true, width: Width, height: Height);
        var camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.position = new Vector3(Width / 2f, Height / 2f, -200);
        camera.orthographicSize = Height / 2f;
        var all = new Transform[Sprites];
        for (var i = 0; i < Sprites; i++)
        {
            if (i % (Sprites / Pictures) == 0)
                picture = Picture(i / (Sprites / Pictures));
            var sprite = new GameObject("Sprite").AddComponent<SpriteRenderer>();
            sprite.sprite = picture;
            all[i] = sprite.transform;
        }
        var list = double.MaxValue;
        void Frame(float seconds)
        {
            for (var i = 0; i < all.Length; i++)
                all[i].localPosition = new Vector3(Place(i, seconds), 0);
            game.Frame();
            list = Math.Min(list, GraphicsDevice.listSeconds);
            if (!finished)
                return;
            game.ShowPicture();
            GraphicsDevice.Finish();
        }
        var rate = Rate(Frame);
        Child.Answer(rate, Measure.Bytes(() => Frame(1)), list * 1000);
        // Destroying 20,000 objects would only take time.
        Environment.Exit(0);
    }

    private static Sprite picture = null!;

    private static Sprite Picture(int number)
    {
        var texture = new Texture2D(Side, Side);
        for (var i = 0; i < Side * Side; i++)
            BitConverter.TryWriteBytes(texture.Pixels.AsSpan(i * 4), Pixel(number, i % Side, i / Side));
        return Sprite.Of(texture, new Vector2(0, Side));
    }
}
