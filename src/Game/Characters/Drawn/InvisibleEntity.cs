namespace Zomvara;

/// <summary>Whatever moves with bars and beats and can be printed in its own way, or in that of another.</summary>
public class InvisibleEntity : ZVBase
{
    /// <summary>Whose look this one has: itself, another, or (null) the one that all share.</summary>
    public InvisibleEntity? shaderDataSource;
    public ZVShaderProperties shaderDataToUse = null!;
    public ZVShaderProperties shaderData = new();
    public Renderer shaderRenderer = null!;
    public int beatCounter;
    public Tween? borderColorTween;
    public Tween? tintColorTween;
    public Tween? opacityTween;

    /// <summary>Lets the border follow the music.</summary>
    public scrVolumeTracker? borderGlowTracker;
    private int beatMultiplier = 1;
    private ZVShaderProperties? lookShown;
    private int lookVersionShown;

    public bool usesOwnShaderData
    {
        set => shaderDataSource = value ? this : null;
    }

    /// <summary>Every so many beats; 0 is the next beat alone. Counts from the next beat.</summary>
    public int customBeatMultiplier
    {
        get => beatMultiplier;
        set
        {
            beatMultiplier = value;
            beatCounter = -1;
        }
    }

    public virtual void OnNewBar() { }

    public virtual void OnBeat() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        gm?.invisibleEntityPool.Add(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        gm?.invisibleEntityPool.Remove(this);
    }

    /// <summary>The song clock calls this on every beat.</summary>
    public void CountBeat()
    {
        beatCounter++;
        if (beatMultiplier == 0 ? beatCounter == 0 : beatCounter % beatMultiplier == 0)
            OnBeat();
    }

    /// <summary>Without a source, or with one that has none itself, it takes the look that all share.</summary>
    public void UpdateShaderDataSource() =>
        shaderDataToUse = shaderDataSource is { shaderDataSource: not null } source
            ? source.shaderData
            : Vfx?.globalShaderData ?? shaderData;

    public void SetAdditiveColor(Color c) => Own().additiveColor = c;

    public void SetOverlayColor(Color c) => Own().overlayColor = c;

    public void SetBorderType(bool outline) => Own().outline = outline ? 1 : 0;

    public void SetGreyscale(bool greyscale) => Own().greyscale = greyscale ? 1 : 0;

    public void SetBorderColor(Color color, bool outline = false, float glowPower = 1)
    {
        SetBorderType(outline);
        shaderData.borderColor = color;
        shaderData.glowPower = glowPower;
    }

    public void TweenBorder(Color color, float duration, Ease ease = Ease.Linear, Action? onUpdate = null) =>
        Replace(
            ref borderColorTween,
            Tween.To(
                () => shaderData.borderColor,
                v => shaderData.borderColor = v,
                color,
                duration,
                Options(ease) with
                {
                    onUpdate = onUpdate,
                }
            )
        );

    public void TweenTint(Color color, float duration, Ease ease = Ease.Linear) =>
        Replace(
            ref tintColorTween,
            Tween.To(() => shaderData.overlayColor, v => shaderData.overlayColor = v, color, duration, Options(ease))
        );

    public void TweenOpacity(float opacity, float duration, Ease ease = Ease.Linear) =>
        Replace(ref opacityTween, Tween.To(() => shaderData.opacity, v => shaderData.opacity = v, opacity, duration, Options(ease)));

    public void TweenColor(Color border, Color tint, float duration, Ease ease = Ease.Linear)
    {
        TweenBorder(border, duration, ease);
        TweenTint(tint, duration, ease);
    }

    /// <summary>True once for each change of the look, another source included.</summary>
    protected bool LookHasChanged()
    {
        if (lookShown == shaderDataToUse && lookVersionShown == shaderDataToUse.version)
            return false;
        lookShown = shaderDataToUse;
        lookVersionShown = shaderDataToUse.version;
        return true;
    }

    private ZVShaderProperties Own()
    {
        usesOwnShaderData = true;
        return shaderData;
    }

    private void Replace(ref Tween? running, Tween next)
    {
        Tween.Replace(ref running, next);
        usesOwnShaderData = true;
    }

    private TweenOptions Options(Ease ease) => new() { ease = ease, target = this };
}
