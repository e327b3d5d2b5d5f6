namespace Zomvara.Content;

/// <summary>A step for each short sound. It depends on what the sound is made of in the end, not on the file in which it stands.</summary>
public static class EffectSteps
{
    public static IEnumerable<Step> List(Source source)
    {
        var recordings = new Recordings(source);
        foreach (var effect in ReadEffects(source, SoundPlaces.ReadInstruments(source)))
        {
            var spoken = effect.Parts.Where(p => p.Recording != "").Select(p => Recordings.PathOf(p.Recording)).Distinct();
            yield return new Step(
                "sound " + effect.Name,
                [.. spoken.Where(source.Has)],
                typeof(EffectSteps),
                output => Make(effect, recordings, output)
            )
            {
                Uses = $"{effect.Folder} {effect.Settings}\n{string.Join('\n', effect.Parts)}",
            };
        }
    }

    /// <summary>Every short sound; its folder is the name of its file.</summary>
    public static List<Effect> ReadEffects(Source source, Instruments instruments) =>
        EffectList.Read(
            instruments,
            source
                .In(SoundPlaces.SoundFolder, ".txt")
                .Where(p => char.IsUpper(Path.GetFileName(p)[0]))
                .Select(p => (SoundPlaces.EffectOutput + Path.GetFileNameWithoutExtension(p), SoundPlaces.Lines(source, p)))
        );

    private static void Make(Effect effect, Recordings recordings, StepOutput output)
    {
        var (sound, beat) = EffectPlayer.Play(effect, recordings.Play);
        // Loops are long; everything else must be ready at once.
        var loops = effect.Settings["loop"] > 0;
        var path = $"{effect.Folder}/{effect.Name}{(loops ? ".ogg" : ".wav")}";
        output.Write(path, loops ? SoundPlaces.Ogg(sound, isLoop: true) : WavFile.Write(sound));
        var entry = new SoundEntry(effect.Name, path, sound.Length, sound.IsMono ? 1 : 2, StereoSound.Rate);
        var seconds = (double)beat / StereoSound.Rate;
        output.Note(new BuiltSound(entry, new SoundOffset(effect.Name, effect.Folder, seconds, effect.Settings.Get("volume", 1))).ToNote());
    }
}
