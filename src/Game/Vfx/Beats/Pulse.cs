using System.Numerics;

namespace Zomvara;

/// <summary>Makes its object throb on the beats of the song that it hears.</summary>
public sealed class Pulse : InvisibleEntity
{
    public float scale = 0.02f;
    private Vector3 initialScale = Vector3.One;

    public override void OnBeat()
    {
        base.OnBeat();
        if (enabled)
            Throb(transform, scale, initialScale);
    }

    /// <summary>A short swing of the size, which then returns to its first value.</summary>
    internal static void Throb(Transform transform, float share, Vector3 rest) =>
        transform.TweenPunchScale(
            transform.localScale * share,
            0.1f,
            vibrato: 10,
            elasticity: 1,
            new() { onComplete = () => transform.localScale = rest }
        );

    protected override void OnStart()
    {
        base.OnStart();
        initialScale = transform.localScale;
    }
}
