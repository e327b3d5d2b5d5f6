namespace Zomvara;

public partial class SoundData
{
    /// <summary>Finds and loads sounds. Null unless a level is played or edited.</summary>
    public static ILevelSounds? sounds;

    internal static void ResetStatics() => sounds = null;

    /// <summary>Finds out whether the name is a file of the level or a built-in sound, and remembers it.</summary>
    public bool IsExternalClip() => externalClip = !string.IsNullOrEmpty(filename) && sounds?.FindClip(filename) == ClipPlace.LevelFile;

    public void PlayImmediately(string mixerPath = "GameplaySoundsParent")
    {
        IsExternalClip();
        sounds?.Preview(conductorFilename, volumePercentage, mixerPath, pitchPercentage, panPercentage);
    }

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
                Log.Warning($"Couldn't find file {filename}");
                yield break;
        }
        for (var loading = game.Load(filename); loading.MoveNext(); )
            yield return loading.Current;
        externalClip = true;
        if (!game.AddLevelFile(conductorFilename, offsetInSeconds))
            Log.Warning($"Trying to find sound in library but was not found! {conductorFilename}");
    }
}
