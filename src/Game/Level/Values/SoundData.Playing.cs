namespace Zomvara;

public partial class SoundData
{
    /// <summary>Set while a level is played or edited.</summary>
    public static ILevelSounds? sounds;

    internal static void ResetStatics() => sounds = null;

    /// <summary>Looks where the name leads, and remembers it.</summary>
    public bool IsExternalClip() => externalClip = !string.IsNullOrEmpty(filename) && sounds?.FindClip(filename) == ClipPlace.LevelFile;

    public void PlayImmediately(string mixerPath = "GameplaySoundsParent")
    {
        IsExternalClip();
        sounds?.Preview(conductorFilename, volumePercentage, mixerPath, pitchPercentage, panPercentage);
    }

    /// <summary>Makes the clip ready before the level starts. A missing file is told and leaves the sound silent.</summary>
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
