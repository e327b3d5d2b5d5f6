using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class ShaderTests
{
    private static readonly string[] sceneShaders =
        ["Sprite", "Picture", "Tinted", "Palette", "Sleeve", "TwoTone", "Spotlight", "HeatGlass", "Smoke", "Lit", "Branch", "WaveLine", "RoomQuad"];

    [Fact]
    public void Every_scene_shader_draws_sprites_and_meshes_with_and_without_a_look()
    {
        using var game = Headless.Empty(pictures: true, width: 16, height: 9);
        new GameObject("Camera").AddComponent<Camera>().transform.z = -200;
        var texture = new Texture2D(4, 4);
        var mesh = new Mesh { vertices = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY], triangles = [0, 1, 2] };
        foreach (var shader in sceneShaders)
        {
            foreach (var look in new[] { null, new SpriteLook { flash = 1, border = Color.red } })
            {
                var sprite = new GameObject(shader).AddComponent<SpriteRenderer>();
                (sprite.sprite, sprite.material, sprite.look) = (Sprite.Of(texture), new Material(shader), look);
                var solid = new GameObject(shader).AddComponent<MeshRenderer>();
                (solid.mesh, solid.material, solid.look) = (mesh, new Material(shader), look);
            }
        }
        game.Frame();
        Assert.Empty(game.Lines);
        Assert.Equal(4 * sceneShaders.Length, GraphicsDevice.drawCalls);
    }
}
