namespace Zomvara;

/// <summary>A tween that a skipped event started: its whole length, and how far it must be when the scrub ends (seconds).</summary>
public readonly record struct TweenCachedInfo(float duration, float position);
