namespace Zomvara;

/// <summary>What an event says of an effect. What it does not give stays as it is.</summary>
public readonly record struct ThemeFXValues(
    float? X = null,
    float? Y = null,
    float? Intensity = null,
    float? Extra = null,
    float Seconds = 0,
    Ease Ease = Ease.Linear,
    Color? Color = null
);
