using System.Numerics;

namespace Zomvara;

/// <summary>What a oneshot row shows in place of boxes: its wave line with shadows and sparks, and the sign of a skipshot.</summary>
public sealed class OneshotRowController : ZVBase
{
    private const float StepWidth = GC.PlayerboxWidth;
    private const float SparksASecond = 30;

    public RowEntity rowEntity = null!;
    public ZVWaveManager waveManager = null!;
    public Transform waveshadowContainer = null!;
    public Entity skipshotIndicator = null!;

    /// <summary>The patient moves up and down with the waves.</summary>
    public bool animateCharacter = true;
    public float waveHeightMultiplier = 1;
    public float waveWidthMultiplier = 1;
    public ParticleSystem charSparks = null!;
    public ParticleSystem lineSparks = null!;
    public ParticleSystem heartSparks = null!;

    public ZVWave[] waves => waveManager.allWaves;
    public ZVWave? firstWave => waveManager.firstWave;

    public void Setup()
    {
        if (gc.useShadows)
            WaveTemplate.MakeShadows(
                waveManager,
                gc.shadowsNumber,
                waveshadowContainer,
                firstWave!.multiPulse_PulseRenderer!.Line.sortingOrder
            );
        waveManager.Resize((rowEntity.visualRowLength - 1) * StepWidth);
        skipshotIndicator.sprite.color = Color.white.WithAlpha(0);
    }

    /// <summary>Lets a sign run from the first box to the place of the press.</summary>
    public void PlaySkipshotAnimation(float duration)
    {
        var sprite = skipshotIndicator.sprite;
        sprite.KillAllTweens();
        Tweens.Kill(sprite);
        Tweens.Kill(skipshotIndicator.transform);
        var start = (rowEntity.lineLeft.transform.localScale.X + 0.5f) * StepWidth;
        skipshotIndicator.transform.x = start;
        skipshotIndicator.transform.TweenLocalX(
            rowEntity.playerBox.HalfHitlineWidth + start + (rowEntity.visualRowLength - 1.5f) * StepWidth,
            duration,
            new() { ease = Ease.OutCubic }
        );
        skipshotIndicator.transform.localScale = new Vector3(1, 2, 1);
        skipshotIndicator.transform.TweenScale(Vector3.One, duration / 4.5f, new() { ease = Ease.OutSine });
        skipshotIndicator.animator.Play("skipshot");
        sprite.color = Color.white;
        skipshotIndicator.visible = true;
        sprite.TweenAlpha(0, duration, new() { onComplete = () => skipshotIndicator.visible = false });
    }

    /// <param name="patient">The row that shows the patient of this one.</param>
    public void PlaySparks(bool play, RowEntity patient)
    {
        foreach (var sparks in (ReadOnlySpan<ParticleSystem>)[patient.oneshotRowController.charSparks, lineSparks, heartSparks])
            sparks.rate = play ? SparksASecond : 0;
    }

    public void EmitSparks(int count)
    {
        charSparks.Emit(count);
        lineSparks.Emit(2 * count);
        heartSparks.Emit(count);
    }

    public void ToggleAllWavesVisible(bool visible) => waveManager.SetVisible(visible);

    /// <summary>Gives the wave line and its shadows a new length.</summary>
    public void ResizeLine(float width)
    {
        waveManager.Resize(width);
        lineSparks.transform.x = width / 2;
        lineSparks.shapeSize = lineSparks.shapeSize with { X = width };
    }

    public void FlattenWaves()
    {
        waveManager.FlattenAll();
        waveManager.HideShadows();
    }
}
