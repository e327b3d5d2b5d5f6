namespace Zomvara;

/// <summary>How the frames of a background layer follow the music.</summary>
public enum FollowBeatType
{
    None,
    OneFramePerBeat,

    /// <summary>Four frames in each beat, from its start. The last frame stays until the next beat.</summary>
    HeadbobStyle,
}
