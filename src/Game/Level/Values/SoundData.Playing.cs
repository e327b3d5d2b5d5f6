namespace Zomvara;

public partial class SoundData
{
    /// <summary>Finds and loads sounds. Null before the first level.</summary>
    public static LevelSounds? sounds;

    internal static void ResetStatics() => sounds = null;

    /// <summary>Loads the clip before the level starts. When the file is missing, the log says so, and the sound is silent.</summary>
    public IEnumerator<Wait> Prepare()
    {
        if (!used || string.IsNullOrEmpty(filename) || sounds is not { } game)
            yield break;
        if (game.IsPrepared(filename + GC.ExternalSoundSuffix))
        {
            externalClip = true;
            yield break;
        }
        externalClip = false;
        if (game.IsPrepared(filename))
            yield break;
        switch (game.FindClip(filename))
        {
            case ClipPlace.BuiltIn:
                game.AddBuiltIn(conductorFilename, offsetInSeconds);
                yield break;
            case ClipPlace.NotFound:
                yield break;
        }
        for (var loading = game.Load(filename); loading.MoveNext(); )
            yield return loading.Current;
        externalClip = true;
        if (!game.AddLevelFile(conductorFilename, offsetInSeconds))
            Log.Warning($"Trying to find sound in library but was not found! {conductorFilename}");
    }
}
