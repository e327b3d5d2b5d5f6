namespace Zomvara.Content;

/// <summary>Where songs and sounds lie in the sources and in the output, and what both need to be rendered.</summary>
public static class SoundPlaces
{
    public const string SongFolder = "songs/";
    public const string SoundFolder = "sounds/";
    public const string InstrumentsPath = SoundFolder + "instruments.txt";
    public const string MusicOutput = "Music";
    public const string EffectOutput = "Sfx/";

    public static IEnumerable<SourceLine> Lines(Source source, string path) => SoundSource.Lines(path, source.Lines(path));

    public static Instruments ReadInstruments(Source source) => Instruments.Read(Lines(source, InstrumentsPath));

    /// <summary>An Ogg Vorbis file.</summary>
    public static byte[] Ogg(StereoSound sound, bool isLoop)
    {
        using var file = new MemoryStream();
        VorbisWriter.Write(file, [sound.Left, sound.Right], StereoSound.Rate, isLoop: isLoop);
        return file.ToArray();
    }
}
