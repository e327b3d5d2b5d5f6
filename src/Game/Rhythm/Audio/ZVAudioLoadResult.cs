namespace Zomvara;

/// <summary>How the loading of a sound file ended. The clip is null if it failed.</summary>
public readonly record struct ZVAudioLoadResult(ZVAudioLoadType type, AudioClip? clip)
{
    public override string ToString() => $"type: {type} clip: {clip?.Name ?? "(null)"}";
}
