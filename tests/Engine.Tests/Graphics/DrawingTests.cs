using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class DrawingTests
{
    /// <summary>A small screen of 16 x 9 units, one pixel each, with its lower left at 0, 0.</summary>
    private static Headless Game(out Camera camera)
    {
        var game = Headless.Empty(pictures: true, width: 16, height: 9);
        camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.position = new Vector3(8, 4.5f, -200);
        camera.orthographicSize = 4.5f;
        return game;
    }

    private static SpriteRenderer Box(Color color, float x, float y, int size = 4, float z = 0)
    {
        var texture = new Texture2D(size, size);
        texture.Pixels.AsSpan().Fill(255);
        var box = new GameObject("Box").AddComponent<SpriteRenderer>();
        box.sprite = Sprite.Of(texture, new Vector2(0, size));
        box.color = color;
        box.transform.position = new Vector3(x, y, z);
        return box;
    }

    private static Color Pixel(int x, int y)
    {
        var all = GraphicsDevice.ReadBack(GraphicsDevice.Screen);
        return Color.FromPacked(BitConverter.ToUInt32(all, ((Screen.height - 1 - y) * Screen.width + x) * 4));
    }

    [Fact]
    public void A_sprite_stands_where_its_object_stands()
    {
        using var game = Game(out _);
        Box(Color.red, 2, 1);
        game.Frame();
        Assert.Empty(game.Lines);
        Assert.Equal(Color.red, Pixel(2, 1));
        Assert.Equal(Color.red, Pixel(5, 4));
        Assert.Equal(Color.black, Pixel(6, 4));
        Assert.Equal(Color.black, Pixel(1, 1));
        Assert.Equal(Color.black, Pixel(2, 0));
    }
}
