/*
 * Draws up to four pulses of a row as one LivingLine. UpdateVisuals evaluates the animation curves
 * at a time and hands the shape of one pulse to the line. At the end of a frame the base class
 * brings look and flash up to date for a live line, but only moves a shadow beside the first wave.
 * A shadow is shown and hidden by changing the line itself, and its fade is a tween on the line
 * colour's alpha.
 */
namespace Zomvara;

/// <summary>Waves and hearts: up to four pulses on one line.</summary>
public sealed class ZVWaveRenderer_Pulse : ZVWaveRenderer
{
    public bool isHeart;
    /// <summary>
    /// Indexed by pulse, like waveAnimations, so both arrays need an entry for every pulse that is
    /// drawn; 1 leaves a pulse as its animation has it.
    /// </summary>
    public float[] friendsWidthMultipliers = [1, 1, 1, 1];
    public float[] friendsHeightMultipliers = [1, 1, 1, 1];
    private LivingLine line = null!;
    private Tween? shadowFadeTween;

    public LivingLine Line => line;

    /// <summary>A shadow has the colour of the line: most of it lies on the light tone of the cloth, where that tone wouldn't show.</summary>
    public float shadowAlpha
    {
        get => line.lineColor.a;
        set => line.lineColor = RowTones.Paper.WithAlpha(value);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The line has to be there before ShadowHide, which writes to it. The component must
        // already be on this object.
        shaderRenderer = line = GetComponent<LivingLine>()!;
        line.isShadow = isShadow;
        if (isShadow)
            ShadowHide();
    }

    /// <summary>Draws one pulse as it is at a time of its animation.</summary>
    public override void UpdateVisuals(float t, float wavePos, int pulseIndex)
    {
        if (waveAnimations[pulseIndex] is not { } animation)
            return;
        var (offset, higher, denser) = (0f, 1f, 1f);
        if (hold)
        {
            var now = (float)(Time.time % 1000);
            // The offset moves in steps, not smoothly. Were offsetFPS 10, a time of 0.35 would
            // give floor(3.5) / 10 = 0.3, times offsetSpeed, to the left of zero.
            offset =
                -MathF.Floor(now * ZVWaveManager.heldwave_offsetFPS)
                / ZVWaveManager.heldwave_offsetFPS
                * ZVWaveManager.heldwave_offsetSpeed;
            // Sine plus one, halved, runs from 0 to 1, so the factor swings between vertOffset and
            // vertOffset + vertMult.
            higher =
                ZVWaveManager.heldwave_vertOffset
                + ZVWaveManager.heldwave_vertMult * (MathF.Sin(now * ZVWaveManager.heldwave_speed) + 1) / 2;
            denser = 0.75f;
        }
        line.isHeart = isHeart;
        var row = ent.oneshotRowController;
        line.SetPulse(
            pulseIndex,
            wavePos,
            animation.sineWidth.Evaluate(t) * row.waveWidthMultiplier * friendsWidthMultipliers[pulseIndex],
            animation.HeightAt(t) * higher * friendsHeightMultipliers[pulseIndex] * row.waveHeightMultiplier,
            offset + animation.triangleOffset.Evaluate(t),
            animation.triangleFrequency.Evaluate(t) * denser,
            animation.triangleLock
        );
    }

    /// <summary>A flash begins in the row's light tone and goes back to paper.</summary>
    public override void UpdateColor()
    {
        if (flashDuration <= 0)
            return;
        flashTime += Time.deltaTime;
        var share = Math.Clamp(flashTime / flashDuration, 0, 1);
        // Squaring the share makes the flash linger: halfway through, only a quarter of the way
        // back to paper is done. The first frame past the end clears the highlight and zeroes the
        // duration, so later calls return at once.
        line.highlight =
            flashTime > flashDuration
                ? Color.clear
                : Color.Lerp(Color.Lerp(RowTones.Paper, ent.tones.Light, flash), RowTones.Paper, share * share);
        if (flashTime > flashDuration)
            flashDuration = 0;
    }

    public override void ShadowFade(float duration)
    {
        // Two fades at once would both write shadowAlpha, so the earlier one ends here. The new
        // one starts from whatever alpha the shadow has now.
        shadowFadeTween?.Kill();
        shadowFadeTween = Tween.To(
            () => shadowAlpha,
            v => shadowAlpha = v,
            0,
            duration,
            new()
            {
                ease = gc.shadowFadeEase,
                target = this,
                onComplete = ShadowHide,
            }
        );
    }

    public override void ShadowHide()
    {
        shadowFadeTween?.Kill();
        // The alpha stays as it was, so showing the shadow again takes both visibility and an
        // alpha.
        line.visible = false;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // A shadow is left out because copying the flag each frame would undo ShadowHide.
        if (!isShadow)
            line.visible = visible;
    }

    protected override void ShowLook() => shaderDataToUse.SetPropertiesInRenderer(line);
}
