/*
 * Tints the particle system on its own object each frame, using the row look that
 * ZVChangeParticleAlpha.LookOf chooses.
 */
namespace Zomvara;

/// <summary>Particles on a row take on its colour.</summary>
public sealed class ZVChangeParticleColor : ZVBase
{
    public RowEntity rowEntity = null!;
    private ParticleSystem particles = null!;

    public void SetOverlayColor(Color color) => particles.overlay = color;

    protected override void OnCreate()
    {
        base.OnCreate();
        particles = GetComponent<ParticleSystem>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var look = ZVChangeParticleAlpha.LookOf(rowEntity);
        // A black value of 0.25 takes the overlay a quarter of the way to black.
        SetOverlayColor(Color.Lerp(look.overlayColor, Color.black, Math.Clamp(look.black, 0, 1)));
    }
}
