using System.Numerics;

namespace Zomvara;

/// <summary>A dance of a window with all its measures. Places and amplitudes are shares of the stage, angles are in radians.</summary>
public record struct WindowDancePresetInfo
{
    public WindowDancePreset preset;
    public SamePresetBehavior samePresetBehavior;
    public Vector2 pos;
    public Vector2 amplitude;

    /// <summary>For wraps, how often the window crosses the stage in a second; for ellipses, how often it goes round.</summary>
    public float speed;
    public float angle;

    /// <summary>Swings or jumps in a second.</summary>
    public float frequency;

    /// <summary>Seconds that a shaking window needs for a jump.</summary>
    public float period;
    public EasingType easeType;

    /// <summary>The ease of each swing or jump.</summary>
    public Ease subEase;

    /// <summary>Seconds until the window dances as told here.</summary>
    public float easeDur;
    public Ease ease;

    /// <summary>A window that stands in the middle.</summary>
    public static WindowDancePresetInfo Default() =>
        new()
        {
            pos = new Vector2(0.5f),
            subEase = Ease.Linear,
            ease = Ease.Linear,
        };
}
