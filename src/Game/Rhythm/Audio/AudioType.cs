namespace Zomvara;

/// <summary>Kinds of sound files that players may bring.</summary>
public enum AudioType
{
    Unknown,
    OggVorbis,
    WAV,
    AIFF,
    MPEG,
}
