/*
 * Lays a smoke material over a reference sprite, on a mesh of its own. OnCreate builds that mesh
 * once as a strip of bands; OnFrameEnd then follows the sprite's place, turn, size and part of its
 * sheet, and Bow bends the strip as the sprite is bent. reference must be set before the first
 * frame ends.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Covers a sprite with moving smoke in the sprite's own shape.</summary>
public sealed class SmokeTexturizer : ZVBase
{
    /// <summary>As many as a sprite has that bows, so that the smoke fits.</summary>
    private const int Bands = 6;

    public SheetSprite reference = null!;
    private readonly Material material = new("Smoke");
    private readonly Mesh mesh = new() { vertices = new Vector3[2 * (Bands + 1)], uv = new Vector2[2 * (Bands + 1)] };
    private MeshRenderer smoke = null!;
    private float time;

    protected override void OnCreate()
    {
        base.OnCreate();
        smoke = gameObject.GetOrAddComponent<MeshRenderer>();
        // Two points a row, from the bottom up: i = 5 gives (1, 2/6), because i / 2 is a whole
        // division.
        for (var i = 0; i < mesh.uv.Length; i++)
            mesh.uv[i] = new Vector2(i % 2, i / 2 / (float)Bands);
        mesh.triangles = [.. Enumerable.Range(0, Bands).SelectMany(static band => Mesh.square.triangles.Select(t => 2 * band + t))];
        smoke.mesh = mesh;
        smoke.material = material;
        smoke.color = gc.beatboxColorSmoke;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        time += Time.deltaTime;
        smoke.visible = reference.visible && reference.sprite is not null;
        if (!smoke.visible)
            return;
        var (sprite, sheet) = (reference.sprite!, reference.sprite!.texture);
        material.SetFloat("_TimeU", time);
        material.SetVector("_Speed", new Vector4(gc.beatboxSmokeSpeed, 0, 0));
        material.SetTexture("_Reference", sheet);
        // Sprites count y from the top of the sheet, the texture from its bottom: y 20 and height
        // 30 in a sheet of 100 give 1 - 50 / 100 = 0.5.
        material.SetVector(
            "_Reference_ST",
            new Vector4(
                (float)sprite.width / sheet.width,
                (float)sprite.height / sheet.height,
                (float)sprite.x / sheet.width,
                1 - (float)(sprite.y + sprite.height) / sheet.height
            )
        );
        smoke.sortingLayer = reference.sortingLayer;
        smoke.sortingOrder = reference.sortingOrder + 1;
        var middle = new Vector3(sprite.width / 2f - sprite.anchor.X, sprite.anchor.Y - sprite.height / 2f, 0);
        transform.position = reference.transform.TransformPoint(middle);
        transform.rotation = reference.transform.rotation;
        transform.localScale = reference.transform.lossyScale * new Vector3(sprite.width, sprite.height, 1);
        Bow(reference.useBend ? reference.curve / sprite.width : 0);
    }

    /// <summary>
    /// The sine is 0 at both ends and 1 halfway up, so the ends stay in place. The curve is a share
    /// of the width, because the transform scales x by it: 10 on a sprite 40 wide is 0.25.
    /// </summary>
    private void Bow(float curve)
    {
        for (var i = 0; i < mesh.vertices.Length; i++)
        {
            var at = mesh.uv[i];
            mesh.vertices[i] = new Vector3(at.X - 0.5f + curve * MathF.Sin(MathF.PI * at.Y), at.Y - 0.5f, 0);
        }
        mesh.Apply();
    }
}
