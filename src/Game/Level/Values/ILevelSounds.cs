namespace Zomvara;

/// <summary>Where the sound of a name comes from.</summary>
public enum ClipPlace
{
    LevelFile,
    BuiltIn,
    NotFound,
}

/// <summary>What the sounds of a level need of the game that plays or edits it.</summary>
public interface ILevelSounds
{
    ClipPlace FindClip(string filename);

    /// <summary>The running level has already made ready a clip of that name.</summary>
    bool IsPrepared(string clipName);

    /// <summary>Tells the song clock where a built-in sound begins, unless it knows.</summary>
    void AddBuiltIn(string clipName, float offsetInSeconds);

    /// <summary>Loads a file of the level's folder, or of one in it; takes some frames.</summary>
    IEnumerator<Wait> Load(string filename, string subFolder = "");

    /// <summary>Hands the loaded clip to the running level and to the song clock; false when it was not loaded.</summary>
    bool AddLevelFile(string clipName, float offsetInSeconds);

    /// <summary>For the ears of the editor's user.</summary>
    void Preview(string clipName, float volume, string mixerPath, float pitch, float pan);
}
