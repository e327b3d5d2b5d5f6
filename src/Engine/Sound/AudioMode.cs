namespace Zomvara.Engine;

public enum AudioMode
{
    /// <summary>Heard, on the clock of the sound device (or of the computer, when there is no device).</summary>
    Device,

    /// <summary>The same mixer, driven by the caller, into memory.</summary>
    Offline,

    /// <summary>Driven by the caller; nothing is decoded or mixed, only noted.</summary>
    NotesOnly,
}
