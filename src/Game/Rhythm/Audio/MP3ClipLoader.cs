namespace Zomvara;

/// <summary>Decodes a whole MP3 file in one call, for tools that can wait.</summary>
public static class MP3ClipLoader
{
    /// <summary>A file that can't be decoded throws.</summary>
    public static AudioClip CreateAudioClipUsingMP3File(string path)
    {
        var clip = AudioClip.FromFile(path, "audio");
        clip.Load().Wait();
        return clip.Samples > 0 ? clip : throw new InvalidDataException($"\"{Path.GetFileName(path)}\" holds no sound");
    }
}
