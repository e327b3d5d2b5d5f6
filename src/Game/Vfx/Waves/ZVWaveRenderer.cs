namespace Zomvara;

/// <summary>Draws the pulses of a oneshot row, or one of the shadows that they leave behind.</summary>
public abstract class ZVWaveRenderer : InvisibleEntity
{
    public const int maxPulses = 4;

    public bool isShadow;
    public bool visible;

    /// <summary>How far a shadow stands from the line.</summary>
    public float x_offset;
    public RowEntity ent = null!;
    public ZVWaveManager manager = null!;
    public ZVWave? wave;
    public ZVWaveAnimation?[] waveAnimations = new ZVWaveAnimation?[maxPulses];
    public float playbackSpeed = 1;
    public float lastValidTimeScale = 1;

    /// <summary>What a shadow is a picture of.</summary>
    public ZVWaveRenderer? source;

    /// <summary>A shadow shows itself once in each rush.</summary>
    public bool readyForShadowUpdate = true;

    /// <summary>The beat is held: the pulse trembles.</summary>
    public bool hold;
    public float flashTime;
    public float flash;
    public float flashDuration;

    public float GetWaveHeight(float t, int pulseIndex) => waveAnimations[pulseIndex]?.HeightAt(t) ?? 0;

    public void Flash(float alpha, float duration)
    {
        flash = alpha;
        flashDuration = duration;
        flashTime = 0;
    }

    public virtual void UpdateColor() { }

    public virtual void UpdateVisuals(float t, float wavePos, int pulseIndex) { }

    public virtual void ShadowHide() { }

    public virtual void ShadowFade(float duration) { }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (isShadow)
        {
            if (manager.firstWave?.waveRenderer is { } first)
                transform.localPosition = first.transform.localPosition with { X = first.transform.localPosition.X + x_offset };
            return;
        }
        UpdateShaderDataSource();
        if (LookHasChanged())
            ShowLook();
        UpdateColor();
    }

    protected abstract void ShowLook();
}
