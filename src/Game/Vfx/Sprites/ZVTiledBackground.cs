/*
 * Draws a texture layer on one quad and moves it by changing the material's texture offset, not
 * the object. Show stops what ran before, takes over the new layer and starts either a scroll or a
 * beat pulse. Both work on the same offset: a scroll adds speed to it in OnFrame, a pulse tweens
 * it step by step. Place then writes it to the material each frame. A later Show of the same tiled
 * picture may go on from the offset and speed that are left.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Pictures of a level's own over or behind a room: one or several in turn, fitted, or tiled and moving.</summary>
public sealed class ZVTiledBackground : ZVBase
{
    private readonly Material material = new("Picture");
    private MeshRenderer quad = null!;
    private TextureLayer layer;
    private double shownAt;

    /// <summary>In pictures.</summary>
    private Vector2 offset;

    /// <summary>In pictures a second.</summary>
    private Vector2 speed;
    private Tween? change;
    /// <summary>
    /// Changes only the material's tint. The layer keeps its full colour, from which the next fade
    /// starts.
    /// </summary>
    private Tween? fade;
    private scrExecuteOnPeriodicBeat? pulse;

    public static ZVTiledBackground Make(string name, Transform parent, SortingLayer sorting, int objectLayer = ZVLayer.Default) =>
        GameObject.Assemble(() =>
        {
            var made = new GameObject(name, parent) { layer = objectLayer, transform = { localPosition = new Vector3(0, 0, 10) } };
            made.AddComponent<MeshRenderer>().sortingLayer = sorting;
            // Show fetches the renderer before it switches the object on, because OnFrame and
            // Place read quad.
            made.SetActive(false);
            return made.AddComponent<ZVTiledBackground>();
        });

    /// <summary>
    /// Asks for the renderer itself, since quad is still null before the first Show.
    /// </summary>
    public int sortingOrder
    {
        set => GetComponent<MeshRenderer>()!.sortingOrder = value;
    }

    public void Show(TextureLayer next)
    {
        if (next.Textures is not [{ } image, ..])
        {
            // The log has named the picture while the level was loaded.
            material.SetColor("_TintColor", Color.clear);
            return;
        }
        quad ??= GetComponent<MeshRenderer>()!;
        quad.mesh = Mesh.square;
        quad.material = material;
        foreach (var texture in next.Textures)
            if (texture is not null)
            {
                texture.filter = next.Filter;
                texture.wrap = TextureWrap.Repeat;
            }
        // Both lines must read the old state before Stop, the new texture and the new layer
        // overwrite it. With several pictures in turn, the movement goes on only if the first one
        // is showing just now.
        var goesOn = next.Mode == ContentMode.Tiled && quad.texture == image;
        var (wasScrolling, wasPulsing) = (Scrolls, pulse is not null);
        Stop();
        quad.texture = image;
        layer = next;
        // Pictures in turn are counted from the film's start, not from the moment of this call.
        shownAt = conductor.filmStart;
        material.SetColor("_TintColor", next.Color);
        // A picture that moved in steps scrolls on from where it is. Steps begin at its corner.
        if (!goesOn || next.Tiling == TilingType.Pulse && !wasPulsing)
            offset = default;
        transform.localScale = new Vector3(SizeOf(next.Mode, image.width, image.height), 1);
        // From pixels to pictures: 32 pixels of a picture 128 wide are 0.25.
        if (next.Mode == ContentMode.Tiled)
            StartMoving(wasScrolling, new Vector2(next.Speed.X / image.width, next.Speed.Y / image.height));
        gameObject.SetActive(true);
        Place();
    }

    /// <summary>The picture stays for some seconds, and then fades away.</summary>
    public void FadeOut(float delay, float seconds) =>
        fade = Tween.To(
            () => layer.Color.a,
            alpha => material.SetColor("_TintColor", layer.Color.WithAlpha(alpha)),
            0,
            seconds,
            new() { delay = delay, target = this }
        );

    /// <summary>
    /// Layer, offset and speed stay. The same scrolling picture goes on from there when it is shown
    /// again, while a pulse begins at the corner, because Stop has cleared it.
    /// </summary>
    public void Hide()
    {
        Stop();
        gameObject.SetActive(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Scrolls)
            offset += speed * Time.deltaTime;
        // The remainder is taken of the whole product: 2 seconds at normal speed with 2 pictures a
        // second make 4, and 4 % 3 = 1 is the second of three. A time before the start gives the
        // first one, and a missing picture leaves the last one standing.
        if (layer.Textures is { Length: > 1 } all)
            quad.texture = all[(int)Math.Max(0, (conductor.filmTime - shownAt) * ZVTime.speed * layer.Fps % all.Length)] ?? quad.texture;
        Place();
    }

    private bool Scrolls => layer is { Mode: ContentMode.Tiled, Tiling: TilingType.Scroll };

    private void Stop()
    {
        change?.Kill();
        fade?.Kill();
        pulse?.Remove();
        pulse = null;
    }

    private void StartMoving(bool wasScrolling, Vector2 to)
    {
        var options = new TweenOptions { ease = layer.Ease, target = this };
        if (layer.Tiling == TilingType.Scroll)
        {
            // A picture that already scrolls changes from its present speed to the new one; others
            // start from rest.
            if (!wasScrolling)
                speed = default;
            change = Tween.To(() => speed, v => speed = v, to, layer.Seconds, options);
            return;
        }
        pulse = scrExecuteOnPeriodicBeat.Add(
            () =>
            {
                // Finishes a step that still runs, so that each starts from a full one: 0.25, 0.5,
                // 0.75. From halfway, the picture would fall behind.
                change?.Kill(complete: true);
                change = Tween.To(() => offset, v => offset = v, offset + to, layer.Seconds, options);
            },
            layer.PulseEvery,
            layer.FirstPulse
        );
    }

    /// <summary>The picture moves one way, its texture the other.</summary>
    private void Place()
    {
        var tiles =
            layer.Mode == ContentMode.Tiled && quad.texture is { } image
                ? new Vector2((float)scrVfxControl.CanvasWidth / image.width, (float)scrVfxControl.CanvasHeight / image.height)
                : Vector2.One;
        // Whole pictures make no difference to a repeating texture, so the fraction is enough:
        // 2.25 becomes -0.25. Modes other than tiled keep an offset of 0, since Show resets it.
        material.SetVector("_MainTex_ST", new Vector4(tiles, -offset.X % 1, -offset.Y % 1));
    }

    private static Vector2 SizeOf(ContentMode mode, float width, float height)
    {
        const float wide = scrVfxControl.CanvasWidth,
            high = scrVfxControl.CanvasHeight;
        // Both keep the picture's proportions: at the canvas width, a picture of 200 by 100 is
        // half as high as it is wide.
        var (byWidth, byHeight) = (new Vector2(wide, wide * height / width), new Vector2(high * width / height, high));
        return mode switch
        {
            ContentMode.Center => new Vector2(width, height),
            ContentMode.AspectFit => width > height ? byWidth : byHeight,
            ContentMode.AspectFill => width > height ? byHeight : byWidth,
            _ => new Vector2(wide, high),
        };
    }
}
