namespace Zomvara.Engine;

public enum AudioMode
{
    /// <summary>The sound device plays the sound and drives the clock. Without a device, the computer's clock does.</summary>
    Device,

    /// <summary>The caller drives the clock, and the mixer renders into memory.</summary>
    Offline,

    /// <summary>The caller drives the clock. Nothing is decoded or mixed; only the starts of sounds are listed.</summary>
    NotesOnly,
}
