using System.Numerics;

namespace Zomvara;

/// <summary>One eye of many: where it stands, and how far it is open.</summary>
public sealed class RivarEye(int closedFrame)
{
    private const float BlinkSeconds = 0.25f;

    /// <summary>Its place in the grid.</summary>
    public Vector2 position;

    /// <summary>Its place in the picture, once the grid has scrolled.</summary>
    public Vector2 shownAt;

    /// <summary>0 is open.</summary>
    public int blinkFrame;
    private Tween? blinkTween;

    public bool closed { get; private set; }

    /// <summary>Returns the running blink, whose speed the caller may change.</summary>
    public Tween DoBlink(bool closed, bool instant)
    {
        this.closed = closed;
        Tween.Replace(
            ref blinkTween,
            Tween.To(
                () => blinkFrame,
                v => blinkFrame = v,
                closed ? closedFrame : 0,
                instant ? 0 : BlinkSeconds,
                // A lost fight ends all other tweens. Eyes would stay half open.
                new() { ease = Ease.Linear, id = GC.NoKillOnReloadGeneral }
            )
        );
        return blinkTween!;
    }
}
