namespace Zomvara;

/// <summary>
/// A tween that started in the part of the song that was skipped: its length, and how far it must have come after the jump, in seconds.
/// </summary>
public readonly record struct TweenCachedInfo(float duration, float position);
