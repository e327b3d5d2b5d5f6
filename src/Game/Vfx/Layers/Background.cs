/*
 * Shows one sprite as a layer, either placed once or tiled over the picture and scrolled by
 * shifting its texture. Setters fill the data, from which OnStart picks the sprite, scale, sorting
 * layer and velocity before it calls LayOut. From then on OnFrame advances the animation, lays out
 * again if the scale or a tiled sprite has changed, and scrolls last. OnBeat drives the animation
 * styles that follow the music. LayOut stores the sprite and scale that Scroll calculates with, so
 * it has to run before any scrolling.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// A layer behind or before the rows of a room: one picture, or one that repeats and scrolls, still or animated. The setters return the
/// layer, so that calls can be chained.
/// </summary>
public sealed class Background : InvisibleEntity
{
    public const float BackgroundZPosition = 10;

    /// <summary>Speeds are given for 1/60 s.</summary>
    public const float SpeedMod = 60;

    /// <summary>Cameras that shake or turn see this far beyond the edges of the picture, in units.</summary>
    private const float SeenBeyond = 40;
    private const float FramesPerBeat = 4;

    public BackgroundData data = new();
    public SheetSprite tiledSprite = null!;

    /// <summary>When false, an animation ends on its last frame.</summary>
    public bool loopAnimation = true;
    public bool mAnimated;
    public int currentFrame;
    public float mElapsedTime;
    public Vector2 velocity;
    public float fps = 4;
    public bool updates = true;

    private Sprite[] frames = [];
    private Action? mOnAnimationEnd;
    private Vector2 scrolled;
    private Vector3 lastScale;

    /// <summary>The picture for which the layer was last laid out.</summary>
    private Sprite? laidOut;

    public static Background Make(BackgroundData data, int order) =>
        GameObject.Assemble(() =>
        {
            var layer = new GameObject(data.spriteName, Container(data)).AddComponent<Background>(b =>
            {
                b.data = data;
                b.tiledSprite = b.gameObject.AddComponent<SheetSprite>();
            });
            layer.tiledSprite.sortingOrder = order;
            return layer;
        });

    public bool visible
    {
        get => tiledSprite.visible;
        set => tiledSprite.visible = value;
    }

    /// <summary>
    /// OnStart turns this into a sorting layer once. On a layer that has started, SetSortingLayer
    /// is the call that acts at once.
    /// </summary>
    public Background SetForeground(bool foreground) => With(ref data.isForeground, foreground);

    public Background SetRenderQueue(int renderQueue) => With(ref data.renderQueue, renderQueue);

    public Background SetFPS(float fps) => With(ref this.fps, fps);

    public Background SetFixedPosition(bool fixedPosition) => With(ref data.fixedPosition, fixedPosition);

    public Background SetForceTiling(bool forceTiling) => With(ref data.forceTiling, forceTiling);

    public Background SetScale(float scale) => With(ref data.scale, new Vector3(scale, scale, 1));

    public Background SetTileType(TileType tt) => With(ref data.tileType, tt);

    public Background SetFollowBeat(FollowBeatType followType) => With(ref data.followBeatType, followType);

    public Background SetSpriteCollectionData(SpriteCollection collection) => With(ref data.spriteCollectionData, collection);

    /// <summary>
    /// Replaces the settings without applying them: parent, scale and velocity stay as they are
    /// until something reads the data again.
    /// </summary>
    public void SetData(BackgroundData data) => this.data = data;

    public Background SetFollowCamera(bool followCamera)
    {
        data.followCamera = followCamera;
        return Reparent();
    }

    public Background SetRoom(int roomIndex)
    {
        data.room = roomIndex;
        return Reparent();
    }

    /// <summary>Changes the colour in the next frame, when a new layer has been set up.</summary>
    public Background SetColor(Color color)
    {
        StartRoutine(InTheNextFrame(() => tiledSprite.color = color));
        return this;
    }

    public Background SetColor(uint color) => SetColor(ZVUtils.ARGBToColor(color));

    /// <summary>Changes the opacity in the next frame, when a new layer has been set up.</summary>
    public Background SetAlpha(float value)
    {
        StartRoutine(InTheNextFrame(() => SetAlphaWithoutCoroutine(value)));
        return this;
    }

    public Background SetAlphaWithoutCoroutine(float value)
    {
        tiledSprite.color = tiledSprite.color.WithAlpha(value);
        return this;
    }

    public Background FadeIn(float time)
    {
        visible = true;
        // Set at once, because the delayed SetAlpha would put the opacity back to 0 when the tween
        // is already running.
        SetAlphaWithoutCoroutine(0);
        tiledSprite.TweenAlpha(1, time);
        return this;
    }

    public Background FadeOut(float time)
    {
        tiledSprite.TweenAlpha(0, time);
        return this;
    }

    public Background ScaleTween(float scale, float duration)
    {
        // OnFrame sees the scale differ from lastScale and lays the layer out again while the
        // tween runs.
        transform.TweenScale(new Vector3(scale, scale, transform.localScale.Z), duration);
        return this;
    }

    public Background SetBackgroundOrder(int value)
    {
        tiledSprite.sortingOrder = value;
        return this;
    }

    public Background SetSortingLayer(string sortingLayer)
    {
        // The name has to match a SortingLayer member, case included, or Parse throws.
        tiledSprite.sortingLayer = Enum.Parse<SortingLayer>(sortingLayer);
        return this;
    }

    public Background SetLayer(int layer)
    {
        gameObject.layer = layer;
        return this;
    }

    public void SetAnimation(string rootString, int[] spriteIds) => SetAnimation(Array.ConvertAll(spriteIds, id => $"{rootString}/{id}"));

    public void SetAnimation(string[] frameNames)
    {
        // Names are looked up in the current collection, so SetSpriteCollectionData has to come
        // first. The sprite on show stays until Animate or OnBeat shows a frame.
        frames = Array.ConvertAll(frameNames, data.spriteCollectionData.Load);
        currentFrame = 0;
    }

    public Background PlayAnimation() => With(ref mAnimated, true);

    public Background PauseAnimation() => With(ref mAnimated, false);

    public void RewindAnimation()
    {
        mElapsedTime = 0;
        Animate();
    }

    public Background OnAnimationEnd(Action? callback) => With(ref mOnAnimationEnd, callback);

    /// <summary>Shows one picture in place of the animation.</summary>
    public void SetSprite(string sprite)
    {
        // Otherwise Animate would go on choosing frames in the next OnFrame.
        mAnimated = false;
        data.spriteName = sprite;
        SetAnimation([sprite]);
        tiledSprite.sprite = frames[0];
    }

    public override void OnBeat()
    {
        // Without frames the modulo below would divide by zero.
        if (frames.Length == 0)
            return;
        if (data.followBeatType == FollowBeatType.HeadbobStyle)
        {
            // Worked out anew on each beat, so the animation keeps up with changes of tempo: a
            // crotchet of 0.5 gives 4 / 0.5 = 8 frames a second.
            fps = FramesPerBeat / conductor.unscaledCrotchet;
            RewindAnimation();
        }
        else if (data.followBeatType == FollowBeatType.OneFramePerBeat)
            Show((currentFrame + 1) % frames.Length);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // A sprite set before the start, as by SetSprite, is kept; next come the first animation
        // frame and then the picture named in the data.
        tiledSprite.sprite ??= frames.Length > 0 ? frames[0] : data.spriteCollectionData.Load(data.spriteName);
        transform.localScale = data.scale;
        tiledSprite.sortingLayer = data.isForeground ? SortingLayer.Foreground : SortingLayer.Background;
        if (data.renderQueue != 0)
            (tiledSprite.material ??= new Material("Sprite")).renderQueue = data.renderQueue;
        // Scrolling reads this copy, so a later change of speed has to be made here and not in the
        // data.
        velocity = data.velocity;
        LayOut();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!updates)
            return;
        if (mAnimated)
        {
            mElapsedTime += Time.deltaTime;
            Animate();
        }
        // An untiled layer needs no new layout when its frame changes. A tiled one does, since the
        // size and anchor of the sprite set its tiles.
        if (transform.localScale != lastScale || isTiled && tiledSprite.sprite != laidOut)
            LayOut();
        // A fixed layer that tiles through forceTiling still doesn't scroll.
        if (isTiled && !data.fixedPosition && velocity != default)
            Scroll();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Without a source the layer keeps its own look. With one, properties go to the renderer
        // just when the look has changed.
        if (shaderDataSource is null)
            return;
        UpdateShaderDataSource();
        if (LookHasChanged())
            shaderDataToUse.SetPropertiesInRenderer(tiledSprite);
    }

    /// <summary>
    /// A fixed position turns tiling off unless forceTiling is set; TileType.None turns it off in
    /// either case.
    /// </summary>
    private bool isTiled => data.tileType != TileType.None && (!data.fixedPosition || data.forceTiling);
    private bool tilesAcross => isTiled && data.tileType != TileType.Vertical;
    private bool tilesDown => isTiled && data.tileType != TileType.Horizontal;

    private Background With<T>(ref T setting, T value)
    {
        setting = value;
        return this;
    }

    private static Transform Container(in BackgroundData data)
    {
        // Before there is a game, or with a room number that doesn't exist, the layer goes to the
        // top objects.
        if (game?.rooms.ElementAtOrDefault(data.room) is not { } room)
            return Vfx.topObjects;
        if (data.followCamera)
            return room.backgroundContainerCamera;
        return room.backgroundContainerWorldspace;
    }

    private Background Reparent()
    {
        transform.SetParent(Container(data));
        // Before the first layout there may be no sprite yet, and OnStart will lay the layer out
        // anyway. Afterwards the position has to be redone, as it depends on followCamera.
        if (laidOut is not null)
            LayOut();
        return this;
    }

    private static IEnumerator<Wait> InTheNextFrame(Action change)
    {
        yield return Wait.Frame;
        change();
    }

    private void Animate()
    {
        if (frames.Length == 0)
            return;
        var next = currentFrame;
        var ends = false;
        if (data.followBeatType == FollowBeatType.None)
        {
            // Time wraps around the frame count: at 4 frames a second, 1.75 s into 6 frames gives
            // 7 % 6, frame 1. A run that doesn't loop ends on arriving at the last frame, not
            // while staying on it.
            next = (int)(fps * mElapsedTime % frames.Length);
            ends = !loopAnimation && next != currentFrame && next == frames.Length - 1;
        }
        else if (data.followBeatType == FollowBeatType.HeadbobStyle)
            next = Math.Clamp((int)(mElapsedTime * fps), 0, frames.Length - 1);
        // RewindAnimation also gets here while paused; then the time is reset but the picture
        // stays.
        if (mAnimated)
            Show(next);
        if (!ends)
            return;
        // Cleared before the callback, so that the callback can start the animation again.
        mAnimated = false;
        mOnAnimationEnd?.Invoke();
    }

    private void Show(int frame)
    {
        currentFrame = frame;
        tiledSprite.sprite = frames[frame];
    }

    /// <summary>
    /// Frames know where in the picture they stand, so an untiled layer lies in the picture's upper left corner. A tiled one covers the
    /// picture and what shaking cameras see beyond it.
    /// </summary>
    private void LayOut()
    {
        var sprite = tiledSprite.sprite!;
        laidOut = sprite;
        lastScale = transform.localScale;
        var scale = new Vector2(lastScale.X, lastScale.Y);
        var size = new Vector2(sprite.width, sprite.height);
        var half = new Vector2(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight) / 2;
        // Positions under the camera's container count from the middle of the picture, those in
        // the worldspace container from its lower left corner.
        var middle = data.followCamera ? default : half;
        // Things that fly about have their anchor in their middle, and no place of their own.
        var anchorAt = sprite.anchor == size / 2 ? default : new Vector2(-half.X, half.Y);
        tiledSprite.mode = isTiled ? SpriteMode.Tiled : SpriteMode.Simple;
        if (isTiled)
        {
            // Divided by the scale because the transform multiplies it again: for a picture 320
            // wide at scale 2, 2 * (160 + 40) / 2 = 200, drawn 400 wide. The lower limit of 0.01
            // avoids a division by zero while a layer is scaled to nothing.
            var covered = 2 * (half + new Vector2(SeenBeyond)) / Vector2.Max(Vector2.Abs(scale), new Vector2(0.01f));
            tiledSprite.size = new Vector2(tilesAcross ? covered.X : size.X, tilesDown ? covered.Y : size.Y);
            // A tiled sprite keeps its anchor in proportion to its size.
            var anchor = sprite.anchor * tiledSprite.size / size;
            // Moves the anchor so that the middle of the tiled area lies in the middle of the
            // picture, wherever the sprite has its anchor.
            if (tilesAcross)
                anchorAt.X = (anchor.X - tiledSprite.size.X / 2) * scale.X;
            if (tilesDown)
                anchorAt.Y = (tiledSprite.size.Y / 2 - anchor.Y) * scale.Y;
        }
        else
            anchorAt *= scale;
        transform.localPosition = new Vector3(middle + anchorAt, BackgroundZPosition);
        // Zero seconds add no movement but fit the texture offset to the new size and scale.
        Scroll(seconds: 0);
    }

    private void Scroll() => Scroll(Time.deltaTime);

    private void Scroll(float seconds)
    {
        // A velocity of 0.5 with a multiplier of 1 moves 0.5 * 60 = 30 units a second, whatever
        // the frame rate.
        var step = velocity * new Vector2(Vfx.scrollXMultiplier, Vfx.scrollYMultiplier) * SpeedMod * seconds;
        var sprite = laidOut!;
        var scale = new Vector2(lastScale.X, lastScale.Y);
        scrolled += step;
        if (tilesAcross)
            scrolled.X = RXMath.FlooredDivision(scrolled.X, sprite.width * MathF.Abs(scale.X));
        else
            transform.x += step.X;
        if (tilesDown)
            scrolled.Y = RXMath.FlooredDivision(scrolled.Y, sprite.height * MathF.Abs(scale.Y));
        else
            transform.y += step.Y;
        if (!isTiled)
            return;
        // One tile begins where the picture stands when nothing has scrolled. Pictures stand on whole units.
        var half = new Vector2(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight) / 2;
        // How far the tiled area reaches beyond the picture, in the sprite's own units: with size
        // 200, half 160 and scale 2, 100 - 80 = 20, which is 40 on screen.
        var fromCorner = tiledSprite.size / 2 - half / scale;
        // Rounding happens here and not in scrolled, which keeps the fractions; otherwise steps of
        // 0.1 a frame would never add up to a movement.
        tiledSprite.textureOffset = new Vector2(
            tilesAcross ? fromCorner.X - sprite.anchor.X + MathF.Round(scrolled.X) / scale.X : 0,
            tilesDown ? -fromCorner.Y + sprite.anchor.Y + MathF.Round(scrolled.Y) / scale.Y : 0
        );
    }
}
