/*
 * Gives pixel tests a shared stage: Game starts the engine and places the camera, Box puts tinted
 * sprites before it, and Pixel reads a colour back once a frame has been drawn.
 */
using System.Numerics;

namespace Zomvara.Engine.Tests;

/// <summary>A small screen for tests that check single pixels.</summary>
public abstract class SmallScreen
{
    /// <summary>Makes a screen of 16 x 9 units with one pixel each, whose lower left is at 0, 0.</summary>
    protected static Headless Game(out Camera camera)
    {
        var game = Headless.Empty(pictures: true, width: 16, height: 9);
        camera = Looking();
        return game;
    }

    /// <summary>
    /// The view reaches 4.5 units up and down from 4.5 and 8 to each side of 8, which puts its
    /// lower left at 0, 0.
    /// </summary>
    protected static Camera Looking(float depth = 0)
    {
        var camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.position = new Vector3(8, 4.5f, -200);
        camera.orthographicSize = 4.5f;
        camera.depth = depth;
        return camera;
    }

    protected static Texture2D Square(int size, Color? color = null)
    {
        var texture = new Texture2D(size, size);
        for (var i = 0; i < size * size; i++)
            texture.SetPixel(i % size, i / size, color ?? Color.white);
        return texture;
    }

    /// <summary>
    /// The anchor makes x and y the lower left of the box. With a texture given, size sets only
    /// this anchor and must match the texture's height.
    /// </summary>
    protected static SpriteRenderer Box(Color color, float x, float y, int size = 4, float z = 0, Texture2D? texture = null)
    {
        var box = new GameObject("Box").AddComponent<SpriteRenderer>();
        box.sprite = Sprite.Of(texture ?? Square(size), new Vector2(0, size));
        box.color = color;
        box.transform.position = new Vector3(x, y, z);
        return box;
    }

    /// <summary>
    /// Rows are read back from the top, so y is turned over: at 16 x 9, pixel 0, 0 starts at byte 8
    /// * 16 * 4 = 512.
    /// </summary>
    protected static Color Pixel(int x, int y, RenderTexture? of = null)
    {
        of ??= GraphicsDevice.Screen;
        var all = GraphicsDevice.ReadBack(of);
        return Color.FromPacked(BitConverter.ToUInt32(all, ((of.height - 1 - y) * of.width + x) * 4));
    }
}
