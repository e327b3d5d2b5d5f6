namespace Zomvara;

/// <summary>How the loading of a sound ended, with the clip if there is one.</summary>
public readonly record struct ZVAudioLoadResult(ZVAudioLoadType type, AudioClip? clip)
{
    public override string ToString() => $"type: {type} clip: {clip?.Name ?? "(null)"}";
}
