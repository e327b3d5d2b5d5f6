namespace Zomvara;

/// <summary>The kinds of sound files that the game can load for players.</summary>
public enum AudioType
{
    Unknown,
    OggVorbis,
    WAV,
    AIFF,
    MPEG,
}
