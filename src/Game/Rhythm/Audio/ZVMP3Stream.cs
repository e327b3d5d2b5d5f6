namespace Zomvara;

/// <summary>Feeds a clip from an MP3 file that is still being decoded. It always plays on from where it stands.</summary>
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

    /// <summary>Nothing when the file is no MP3 (the log tells why).</summary>
    public static ZVMP3Stream? TryOpen(string path)
    {
        var decoded = AudioClip.FromFile(path, path);
        if (decoded.Samples == 0)
            return null;
        // Decoding runs ahead on a worker, so that the audio thread only copies.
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
