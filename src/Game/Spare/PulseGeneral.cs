/*
 * Compares the conductor's last beat frame with the current one and throbs only when they match;
 * without a conductor nothing happens.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Makes its object throb on each beat of the song.</summary>
public sealed class PulseGeneral : ZVBase
{
    public float scale = 0.02f;
    private Vector3 initialScale = Vector3.One;

    protected override void OnStart()
    {
        base.OnStart();
        // Each throb gets this same scale, whatever the object's current one is.
        initialScale = transform.localScale;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (conductor is { } clock && clock.lastOnBeatFrame == ZVTime.currentFrame)
            Pulse.Throb(transform, scale, initialScale);
    }
}
