namespace Zomvara;

/// <summary>Decodes an MP3 file completely. The caller waits for it.</summary>
public static class MP3ClipLoader
{
    /// <summary>Throws if the file cannot be decoded.</summary>
    public static AudioClip CreateAudioClipUsingMP3File(string path)
    {
        var clip = AudioClip.FromFile(path, "audio");
        clip.Load().Wait();
        return clip.Samples > 0 ? clip : throw new InvalidDataException($"\"{Path.GetFileName(path)}\" holds no sound");
    }
}
