/*
 * Draws one strip with particles at both sides and controls its look through the alpha of quad.
 * SetPlayer chooses width and colour; Flash then either fades the strip out within half a second
 * or, for a held beat, leaves it lit until StopHolding. Meanwhile, SetHoldProgress shifts the
 * colour and brings in the particles. At the end of each frame the alpha picks the sprite, and
 * LayOut places the strip over its rows again, so it follows rows that move. The flag flashing
 * marks the strip as taken, and the end of a fade clears it.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A strip of light across the rows of a player. It lights up at each press, and stays while a beat is held.</summary>
public sealed class ZVHitStrip : ZVBase
{
    private const float InfiniteHeight = 4000;
    private const float cheapWidth = 11;
    private const float normalWidth = 24;
    private const float easyWidth = 39;
    private const float HoldAlpha = 0.5f;
    private const float FadeSeconds = 0.5f;
    private const float ParticleDistance = 20;
    private const float RowHeight = 32;

    /// <summary>The strips are behind the rows, so that they never cover the place of the press.</summary>
    private const int SortingOrder = -1;
    private const float Translucent = 0.4f;
    private const float ParticlesASecond = 40;

    public static readonly Color DefaultColor = ZVUtils.ARGBToColor(ZVPresetColors.Teal);

    public Color HeldColor = new(1, 0.93f, 0.6f);
    public Color ParticleColor = Color.white;

    /// <summary>The strip is visible now. Strips that are not are used first.</summary>
    public bool flashing;
    public bool holding;
    public Color normalColor = DefaultColor;
    public ParticleSystem leftParticles = null!;
    public ParticleSystem rightParticles = null!;
    public SheetSprite quad = null!;

    /// <summary>The strip fades by showing these sprites one after the other. Each has more holes than the last one.</summary>
    public Sprite[] frames = [];

    /// <summary>The rows that this strip lies across. The first one decides its direction.</summary>
    public List<Row> rows = [];
    public float width;
    /// <summary>
    /// Kept in a field because its target is not quad, so killing the tweens of quad doesn't stop
    /// it.
    /// </summary>
    private Tween? particleTween;

    public Row? mainRow
    {
        get => rows.Count > 0 ? rows[0] : null;
        set => rows = value is null ? [] : [value];
    }
    public float height
    {
        get => quad.size.Y;
        set => quad.size = quad.size with { Y = value };
    }
    public float holdParticlesSpeed
    {
        set => leftParticles.simulationSpeed = rightParticles.simulationSpeed = value;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        quad.sortingOrder = SortingOrder;
        quad.color = normalColor;
        Hide();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        leftParticles.rate = rightParticles.rate = leftParticles.opacity == 0 ? 0 : ParticlesASecond;
        ZVShaderProperties.LookOf(quad)!.opacity = Translucent;
        // Alpha 1 shows the first sprite; with 8 sprites, alpha 0.5 gives index 4. Alpha 0 would
        // give 8, one past the end, hence the clamp. There must be at least one sprite, or the
        // clamp throws.
        quad.sprite = frames[Math.Clamp((int)((1 - quad.color.a) * frames.Length), 0, frames.Length - 1)];
        // A released strip is no longer flashing but still fades, so it is laid out until its
        // alpha is 0.
        if (!flashing && quad.color.a == 0)
            return;
        if (mainRow?.ent is { } main)
            LayOut(main.hitstripCenter);
        else
            transform.localScale = Vector3.Zero;
    }

    public void Hide()
    {
        quad.color = quad.color.WithAlpha(0);
        leftParticles.opacity = rightParticles.opacity = 0;
    }

    public void SetPlayer(ZVPlayer player)
    {
        SetWidth(player == ZVPlayer.P2 ? scnGame.p2DefibMode : scnGame.p1DefibMode);
        var hasOwnColor = GC.twoPlayerMode || player == ZVPlayer.CPU;
        normalColor = hasOwnColor ? scrPlayerbox.ColorOf(player) : DefaultColor;
    }

    public void SetWidth(DefibMode mode) =>
        width = mode switch
        {
            DefibMode.Hard => cheapWidth,
            DefibMode.Normal => normalWidth,
            _ => easyWidth,
        };

    /// <summary>
    /// While the player holds a beat, the light stays as it is, so other presses don't disturb it.
    /// This goes for hold too: the strip of a held beat has to start before the game reports that
    /// beat as held.
    /// </summary>
    public void Flash(bool hold)
    {
        xGlobal = GC.StripCenterX;
        if (mainRow is not { } main || game.BeatIsBeingHeldByPlayer(main.GetCurrentPlayer()))
            return;
        if (hold)
        {
            StartHolding();
            return;
        }
        flashing = true;
        SetHoldProgress(0);
        KillTweens();
        quad.color = quad.color.WithAlpha(1);
        // Above normal speed the fade runs in real time and still takes 0.5 s; at double speed it
        // would otherwise last 0.25 s. In slow motion it slows down with the game.
        quad.TweenAlpha(0, FadeSeconds, new() { unscaled = Time.timeScale > 1, onComplete = () => flashing = false });
    }

    public void StartHolding()
    {
        SetHoldProgress(0);
        flashing = holding = true;
        KillTweens();
        leftParticles.opacity = rightParticles.opacity = 0;
        quad.color = quad.color.WithAlpha(HoldAlpha);
    }

    public void SetHoldProgress(float t)
    {
        t = Math.Clamp(t, 0, 1);
        quad.color = Color.Lerp(normalColor.WithAlpha(HoldAlpha), HeldColor, t);
        leftParticles.overlay = rightParticles.overlay = Color.Lerp(normalColor, ParticleColor, t).WithAlpha(1);
        // The particles come in faster than the colour changes: at t = 0.5 their opacity is
        // already 0.75. At 0 it is 0, and OnFrameEnd then sets their rate to 0.
        leftParticles.opacity = rightParticles.opacity = Eases.Evaluate(Ease.OutQuad, t);
    }

    public void StopHolding()
    {
        // A held strip is free for other rows at once, even while it fades. One that only flashed
        // stays taken until the new fade ends.
        if (holding)
            flashing = false;
        holding = false;
        KillTweens();
        quad.TweenAlpha(0, FadeSeconds, new() { onComplete = () => flashing = false });
        particleTween = Tween.To(
            () => leftParticles.opacity,
            v => leftParticles.opacity = rightParticles.opacity = v,
            0,
            FadeSeconds,
            new() { target = this }
        );
    }

    private void KillTweens()
    {
        Tweens.Kill(quad);
        particleTween?.Kill();
    }

    /// <summary>Gives the strip the length that it needs to reach all of its rows.</summary>
    private void LayOut(Transform center)
    {
        var angle = center.eulerAngles.Z;
        var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180));
        var axis = new Vector3(cos, sin, 0);
        float low = float.MaxValue,
            high = float.MinValue;
        foreach (var row in rows)
        {
            if (row.ent is not { } drawn)
                continue;
            var along = Vector3.Dot(drawn.hitstripCenter.position, axis);
            low = MathF.Min(low, along);
            high = MathF.Max(high, along);
        }
        // Rows at 100 and 130 along the axis and a width of 24 give 54, with the particles at -47
        // and 47. A single row gives just the width.
        var spread = high - low + width;
        quad.size = quad.size with { X = spread };
        transform.localEulerAngles = new Vector3(0, 0, angle);
        leftParticles.transform.x = -(spread / 2 + ParticleDistance);
        rightParticles.transform.x = spread / 2 + ParticleDistance;
        transform.localScale = new Vector3(center.lossyScale.X, 1, 1);
        var main = mainRow!;
        if (
            GC.twoPlayerMode
            && main.ent is { customPosition: false, room: { } room }
            && main.GetCurrentPlayer() is >= ZVPlayer.P1 and <= ZVPlayer.CPU and var player
        )
        {
            var band = room.playerBounds[(int)player];
            height = band.max - band.min + RowHeight;
            transform.position = new Vector3(center.position.X, (band.min + band.max) / 2, transform.position.Z);
        }
        else
        {
            height = InfiniteHeight;
            // Shifts the strip from the main row to the middle between the outermost rows. If the
            // main row is at 100 and the rows reach from 100 to 130, it moves by 15 along the
            // axis.
            transform.position = center.position + axis * ((high + low) / 2 - Vector3.Dot(center.position, axis));
        }
        // The strip of one of two players reaches far beyond the picture, and its middle lies there too. The particles stay beside the row.
        var rowY = Vector3.Dot(center.position - transform.position, new Vector3(-sin, cos, 0));
        // For the strip of infinite height this is 0, as it was moved only along its axis. In an
        // unrotated band with its middle at 100 and the row at 80, it is -20.
        leftParticles.transform.y = rightParticles.transform.y = rowY;
    }
}
