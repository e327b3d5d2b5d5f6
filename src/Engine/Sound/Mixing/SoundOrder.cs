namespace Zomvara.Engine;

internal enum SoundOrderKind : byte
{
    Start,
    MoveStart,
    SetEnd,
    Seek,
    Stop,
    Hold,
    GoOn,
    PauseGame,
    ResumeGame,
}

/// <summary>
/// An order from the game's thread to the audio thread. Times are samples on the game's clock, or on the device's clock for pauses.
/// </summary>
internal struct SoundOrder
{
    public SoundOrderKind Kind;
    public int Run;
    public Voice? Voice;
    public AudioClip? Clip;
    public long At;
    public long Position;
    public double Time;
    public int Seek;
}
