/*
 * Draws small scenes through the engine's named shaders and checks the outcome by draw calls,
 * collected lines or bytes read back from the screen. Each test starts its own game first, builds
 * the camera and objects in it and disposes of it at the end. The first test runs a list of
 * shaders and asks that nothing is reported, while the other two work out what RoomQuad must leave
 * in single pixels. Everything is set up before game.Frame, which does the drawing, and read after
 * it.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class ShaderTests
{
    /// <summary>
    /// These names go straight to new Material, so each has to match a shader the engine knows. The
    /// length also sets the expected number of draw calls, so a new entry needs no other change.
    /// </summary>
    private static readonly string[] sceneShaders =
    [
        "Sprite",
        "Picture",
        "Tinted",
        "Palette",
        "Sleeve",
        "TwoTone",
        "Spotlight",
        "HeatGlass",
        "HueRing",
        "Smoke",
        "Lit",
        "Branch",
        "WaveLine",
        "RoomQuad",
    ];

    [Fact]
    public void Every_scene_shader_draws_sprites_and_meshes_with_and_without_a_look()
    {
        using var game = Headless.Empty(pictures: true, width: 16, height: 9);
        new GameObject("Camera").AddComponent<Camera>().transform.z = -200;
        var texture = new Texture2D(4, 4);
        var mesh = new Mesh { vertices = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY], triangles = [0, 1, 2] };
        foreach (var shader in sceneShaders)
        {
            foreach (
                var look in new[]
                {
                    null,
                    new SpriteLook { flash = 1, border = Color.red },
                }
            )
            {
                var sprite = new GameObject(shader).AddComponent<SpriteRenderer>();
                sprite.sprite = Sprite.Of(texture);
                sprite.material = new Material(shader);
                sprite.look = look;
                var solid = new GameObject(shader).AddComponent<MeshRenderer>();
                solid.mesh = mesh;
                solid.material = new Material(shader);
                solid.look = look;
            }
        }
        game.Frame();
        Assert.Empty(game.Lines);
        // Two looks times two renderers make four calls per shader, here 4 * 14 = 56. An object
        // that is left out or merged into another's call changes the count.
        Assert.Equal(4 * sceneShaders.Length, GraphicsDevice.drawCalls);
    }

    /// <summary>The result of a shader for an opaque red pixel and a half transparent one beside it.</summary>
    [Theory]
    [InlineData("", 1, 1, .5f)]
    [InlineData("_Opacity", .5f, .5f, .25f)]
    [InlineData("_Premultiply", 0, 1, .25f)]
    [InlineData("_UsingMask", 1, .75f, .375f)]
    [InlineData("_UsingMask _InvertMaskAlpha", 1, .25f, .125f)]
    [InlineData("_UsingChromaKey", 1, 0, 0)]
    public void A_room_is_faded_masked_and_keyed(string names, float value, float opaque, float halfClear)
    {
        // The rows start from 1 for the opaque pixel and .5 for the other. Half opacity gives .5
        // and .25, the mask's .75 gives .75 and .375, and the inverted mask leaves .25 and .125.
        // With _Premultiply at 0, alpha counts a second time: .5 * .5 = .25.
        using var game = Headless.Empty(pictures: true, width: 2, height: 1);
        var camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.position = new Vector3(0, 0, -200);
        // Half a unit up and down makes the view 2 x 1 units, so a room scaled to 2 x 1 covers
        // both pixels exactly.
        camera.orthographicSize = .5f;
        var points = new Texture2D(2, 1);
        points.SetPixel(0, 0, Color.red);
        points.SetPixel(1, 0, Color.red.WithAlpha(.5f));
        var picture = new RenderTexture(2, 1);
        GraphicsDevice.Blit(points, picture);
        var mask = new Texture2D(1, 1);
        // Black with an alpha of .75 shows that the mask works through its alpha, because its
        // colour is 0 everywhere.
        mask.SetPixel(0, 0, Color.black.WithAlpha(.75f));

        var room = new GameObject("Room").AddComponent<MeshRenderer>();
        room.transform.localScale = new Vector3(2, 1, 1);
        room.mesh = Mesh.square;
        room.texture = picture;
        room.material = new Material("RoomQuad");
        room.material.SetTexture("_MaskTex", mask);
        // The key is the picture's own red, so keying must remove both pixels. The other rows show
        // that it does nothing until it is switched on.
        room.material.SetColor("_KeyColor", Color.red);
        room.material.SetFloat("_ColorCutoff", .1f);
        room.material.SetFloat("_ColorFeathering", .2f);
        // A row may name several properties, separated by spaces, which share its one value. A row
        // without names keeps the defaults of the material.
        foreach (var name in names.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            room.material.SetFloat(name, value);
        game.Frame();
        var seen = GraphicsDevice.ReadBack(GraphicsDevice.Screen);
        // A pixel takes four bytes, so 0 and 4 are the red bytes of the left and the right one.
        Assert.Equal(opaque, seen[0] / 255f, .01f);
        Assert.Equal(halfClear, seen[4] / 255f, .01f);
    }

    [Fact]
    public void A_room_with_nearer_corners_is_seen_in_perspective()
    {
        using var game = Headless.Empty(pictures: true, width: 32, height: 32);
        var camera = new GameObject("Camera").AddComponent<Camera>();
        camera.transform.position = new Vector3(0, 0, -200);
        camera.orthographicSize = .5f;
        var halves = new Texture2D(1, 2);
        halves.SetPixel(0, 0, Color.red);
        halves.SetPixel(0, 1, Color.blue);
        // 17 points a side make 16 cells, and dividing by 16 spreads the texture coordinates from
        // 0 to 1.
        const int points = 17;
        var grid = new Mesh { vertices = new Vector3[points * points], uv = new Vector2[points * points] };
        for (var i = 0; i < grid.vertices.Length; i++)
        {
            grid.vertices[i] = new Vector3(i % points, i / points, 0);
            grid.uv[i] = new Vector2(i % points, i / points) / 16;
        }
        // Each point outside the last row and column starts a cell of two triangles: for i = 0
        // they are 0, 17, 1 and 17, 18, 1. Without the check on the column, cells would join the
        // end of one row to the start of the next.
        grid.triangles =
        [
            .. from i in Enumerable.Range(0, points * (points - 1))
            where i % points < 16
            from c in new[] { 0, points, 1, points, points + 1, 1 }
            select i + c,
        ];
        var room = new GameObject("Room").AddComponent<MeshRenderer>();
        room.mesh = grid;
        room.texture = halves;
        room.material = new Material("RoomQuad");
        room.material.SetInt("_UsingPerspective", 1);
        // The top edge is .5 wide, half as wide as the bottom, so the diagonals cross at 1 / (1 +
        // .5) of the height, which is row 21.3 of 32. Spread evenly, the texture would change
        // colour at row 16, and rows 20 and 22 would both be red.
        room.material.SetVector("_TopLeft", new Vector4(-.25f, .5f, 0, 0));
        room.material.SetVector("_TopRight", new Vector4(.25f, .5f, 0, 0));
        game.Frame();
        var seen = GraphicsDevice.ReadBack(GraphicsDevice.Screen);
        // In perspective, the middle of the texture is where the diagonals cross: at two thirds of the height.
        Assert.Equal((255, 0), At(16, 22));
        Assert.Equal((0, 255), At(16, 20));
        // Near the top the room fills only about half of the width, so column 2 shows the
        // background.
        Assert.Equal((0, 0), At(2, 30));

        (int red, int blue) At(int x, int y) => (seen[((31 - y) * 32 + x) * 4], seen[((31 - y) * 32 + x) * 4 + 2]);
    }
}
