namespace Zomvara;

/// <summary>Where a sound was found.</summary>
public enum ClipPlace
{
    LevelFile,
    BuiltIn,
    NotFound,
}

/// <summary>Finds and loads the sounds that a level names: files in its folder, or the game's own.</summary>
public sealed class LevelSounds(LevelBase level)
{
    // Thousands of events can name the same sound, also one that is missing or can't be read.
    private readonly Dictionary<string, ClipPlace> places = [];
    private readonly Dictionary<string, Task<AudioClip>> opened = [];

    /// <summary>Looks for a sound once. When it is missing, the log says so.</summary>
    public ClipPlace FindClip(string filename)
    {
        if (places.TryGetValue(filename, out var place))
            return place;
        if (LevelFiles.IsAudioFile(filename) && ZVEditorUtils.LevelHasFile(scnGame.levelToLoadSource, filename))
            place = ClipPlace.LevelFile;
        else if (AudioManager.Instance?.FindOrLoadAudioClip(filename) is not null)
            place = ClipPlace.BuiltIn;
        else
        {
            place = ClipPlace.NotFound;
            Log.Warning($"Couldn't find file {filename}");
        }
        return places[filename] = place;
    }

    /// <summary>Whether the running level has already loaded a clip of this name.</summary>
    public bool IsPrepared(string clipName) => level.preparedAudioClips.ContainsKey(clipName);

    /// <summary>
    /// Tells the song clock the offset of a built-in sound. It comes from the game's own table, and only a sound that lacks there gets the
    /// level's offset.
    /// </summary>
    public void AddBuiltIn(string clipName, float offsetInSeconds)
    {
        if (scrConductor.songOffsets.Get(clipName).dummy)
            scrConductor.instance.externalSoundData.TryAdd(
                clipName,
                new SongOffset
                {
                    name = clipName,
                    offset = offsetInSeconds,
                    isInternal = true,
                }
            );
    }

    /// <summary>Loads a file from the level's folder or a folder in it. This takes some frames.</summary>
    public IEnumerator<Wait> Load(string filename, string subFolder = "")
    {
        if (ZVEditorUtils.FindLevelFile(scnGame.levelToLoadSource, filename, subFolder) is not { } file)
            yield break;
        if (!opened.TryGetValue(file, out var opening))
            opened[file] = opening = AudioClip.Open(file, filename + GC.ExternalSoundSuffix);
        if (!opening.IsCompleted)
            yield return Wait.For(opening);
        var clip = opening.Result;
        if (clip.LoadState == AudioLoadState.Failed || !level.budget.AddSound(file, clip))
        {
            if (subFolder == "")
                places[filename] = ClipPlace.NotFound;
            yield break;
        }
        AudioManager.Instance!.audioLib[filename + GC.ExternalSoundSuffix] = clip;
    }

    /// <summary>Makes a loaded clip known to the running level and the song clock. False when it isn't loaded.</summary>
    public bool AddLevelFile(string clipName, float offsetInSeconds)
    {
        if (AudioManager.Instance?.audioLib.GetValueOrDefault(clipName) is not { } clip)
            return false;
        level.preparedAudioClips[clipName] = clip;
        scrConductor.instance.externalSoundData[clipName] = new SongOffset { name = clipName, offset = offsetInSeconds };
        return true;
    }
}
