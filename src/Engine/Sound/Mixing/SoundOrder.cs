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

/// <summary>What the game's thread asks of the audio thread. Times are samples on the game's time line, or on the device's for a pause.</summary>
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
