using System.Numerics;

namespace Zomvara;

/// <summary>A decoration of a level: any character or picture, placed in a room. Events of the level move and colour it.</summary>
public sealed class CustomSprite : ZVBase, ISpeaker
{
    public static readonly Template Template = new(
        "CustomSprite",
        static o =>
        {
            o.AddComponent<SpriteRenderer>(static r => r.look = new SpriteLook());
            o.AddComponent<CustomAnimation>();
            o.AddComponent<CustomSprite>();
        }
    );

    private const int BeatsOfStill = 3;

    // One for each value that events move: the last event wins
    public Tween? positionTweenX;
    public Tween? positionTweenY;
    public Tween? scaleTweenX;
    public Tween? scaleTweenY;
    public Tween? pivotTweenX;
    public Tween? pivotTweenY;
    public Tween? offsetTweenX;
    public Tween? offsetTweenY;
    public Tween? tilingTweenX;
    public Tween? tilingTweenY;
    public Tween? borderTween;
    public Tween? tintTween;
    public Tween? opacityTween;

    public CustomAnimation customAnimation = null!;
    public SpriteRenderer renderer = null!;
    public scrVolumeTracker? borderGlowTracker;
    public int beatsOnThisExpression;

    /// <summary>In whole pictures.</summary>
    public Vector2 tileOffset;

    /// <summary>How often the picture repeats.</summary>
    public Vector2 tileAmount = Vector2.One;

    private readonly TileMotion tileX = new();

    private readonly TileMotion tileY = new();
    private Tween? rotateTween;

    /// <summary>The clip that <see cref="HoldExpression"/> plays, and the one before it.</summary>
    private CustomAnimationClip? held;
    private CustomAnimationClip? heldBack;

    public float angle
    {
        get => transform.angle;
        set => transform.angle = value;
    }

    public CustomAnimation body => customAnimation;

    /// <summary>How it is printed: border, colour over it, opacity.</summary>
    public SpriteLook look => renderer.look!;

    protected override void OnCreate()
    {
        base.OnCreate();
        renderer = GetComponent<SpriteRenderer>()!;
        customAnimation = GetComponent<CustomAnimation>()!;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (conductor.onBeat)
            KeepTime();
        if (renderer.shift is { } shift)
            UpdateTile(shift);
    }

    /// <summary>A name without a clip leaves the one that plays.</summary>
    public void PlayExpression(string expression, float speedMultiplier = 1)
    {
        if (expression == "")
            return;
        if (customAnimation.data.FindClip(expression) is not { } clip)
            return;
        customAnimation.PlayFromClip(clip, speedMultiplier);
        beatsOnThisExpression = 0;
    }

    public void HoldExpression(string expression)
    {
        heldBack = customAnimation.currentClip;
        PlayExpression(expression);
        held = customAnimation.currentClip;
    }

    /// <summary>Goes back to what played before, unless something else was played meanwhile.</summary>
    public void StopHolding()
    {
        if (held is not null && held == customAnimation.currentClip && heldBack is not null)
        {
            customAnimation.PlayFromClip(heldBack);
            beatsOnThisExpression = 0;
        }
        held = heldBack = null;
    }

    public void Rotate(float finalAngle, float duration, Ease ease) =>
        Tween.Replace(ref rotateTween, Tween.To(() => angle, v => angle = v, finalAngle, duration, new() { ease = ease, target = this }));

    /// <summary>The picture repeats from now on: it can be shown several times, and scroll.</summary>
    public void RepeatPicture()
    {
        renderer.shift ??= new SpriteShift();
        if (customAnimation.data is not { mainTexture: { } sheet } data)
            return;
        sheet.wrap = data.outlineTexture.wrap = data.glowTexture.wrap = TextureWrap.Repeat;
    }

    /// <summary>Moves the repeated picture sideways: by so many pixels a second, or a step at each pulse.</summary>
    public void SetTileSpeedX(
        float speedX,
        TilingType tilingType,
        float duration,
        Ease ease,
        float pulseIntervalBeats,
        float pulseStartBeat
    ) => tileX.Set(speedX / FrameSize.X, tilingType, duration, ease, pulseIntervalBeats, pulseStartBeat, this);

    public void SetTileSpeedY(
        float speedY,
        TilingType tilingType,
        float duration,
        Ease ease,
        float pulseIntervalBeats,
        float pulseStartBeat
    ) => tileY.Set(speedY / FrameSize.Y, tilingType, duration, ease, pulseIntervalBeats, pulseStartBeat, this);

    public void SetTileSpeedOff()
    {
        tileX.Stop();
        tileY.Stop();
    }

    private Vector2 FrameSize => Vector2.Max(Vector2.One, new(customAnimation.data.spriteSize.x, customAnimation.data.spriteSize.y));

    private void KeepTime()
    {
        if (customAnimation.currentClip is not { } clip)
            return;
        beatsOnThisExpression++;
        if (clip.type == AnimationType.LoopOnBeat)
            customAnimation.AttemptLoopOnBeat();
        else if (clip.fps == 0 && clip != held && beatsOnThisExpression == BeatsOfStill)
            PlayExpression(GC.NeutralExpression);
    }

    private void UpdateTile(SpriteShift shift)
    {
        shift.offset = tileOffset - new Vector2(tileX.Advance(), tileY.Advance());
        shift.tiles = tileAmount;
    }
}
