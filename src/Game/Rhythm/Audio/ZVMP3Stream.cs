namespace Zomvara;

/// <summary>Plays an MP3 file while it is being decoded.</summary>
public sealed class ZVMP3Stream
{
    public readonly string name;
    public int samplesRead;

    private readonly AudioClip decoded;
    private int position;

    private ZVMP3Stream(string clipName, AudioClip decoded)
    {
        name = clipName;
        this.decoded = decoded;
    }

    /// <summary>Opens a file. Null if it is no MP3 file; the log then tells why.</summary>
    public static ZVMP3Stream? TryOpen(string path)
    {
        var decoded = AudioClip.FromFile(path, path);
        if (decoded.Samples == 0)
            return null;
        // The file is decoded in the background ahead of time, so that the audio thread only has to copy samples.
        if (!Audio.NotesOnly)
            _ = decoded.Load();
        return new ZVMP3Stream(path, decoded);
    }

    public AudioClip CreateMP3Stream() =>
        AudioClip.CreateStreaming(name, decoded.Samples, decoded.Channels, decoded.Frequency, OnAudioRead, OnAudioSetPosition);

    public void OnAudioRead(float[] data)
    {
        samplesRead = decoded.CopyReady(data, position) * decoded.Channels;
        position += samplesRead / decoded.Channels;
        Array.Clear(data, samplesRead, data.Length - samplesRead);
    }

    public void OnAudioSetPosition(int newPosition) => samplesRead = newPosition;
}
