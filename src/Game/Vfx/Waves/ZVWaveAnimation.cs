using Zomvara.Engine;

namespace Zomvara;

/// <summary>How a pulse looks and where it is, over the time of its animation.</summary>
public sealed class ZVWaveAnimation
{
    public string name = "";
    public float duration = 1;

    /// <summary>Time of the animation that passes in a second.</summary>
    public float timeScale = 1;
    public AnimationCurve waveTime = new(), sineWidth = new(), sineHeight = new(), triangleOffset = new(), triangleFrequency = new();
}
