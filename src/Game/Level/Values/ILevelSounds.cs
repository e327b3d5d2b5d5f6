namespace Zomvara;

/// <summary>Where a sound was found.</summary>
public enum ClipPlace
{
    LevelFile,
    BuiltIn,
    NotFound,
}

/// <summary>Finds and loads the sounds of the running level.</summary>
public interface ILevelSounds
{
    ClipPlace FindClip(string filename);

    /// <summary>Whether the running level has already loaded a clip of this name.</summary>
    bool IsPrepared(string clipName);

    /// <summary>Tells the song clock the offset of a built-in sound, unless the clock knows it.</summary>
    void AddBuiltIn(string clipName, float offsetInSeconds);

    /// <summary>Loads a file from the level's folder or a folder in it. This takes some frames.</summary>
    IEnumerator<Wait> Load(string filename, string subFolder = "");

    /// <summary>Makes a loaded clip known to the running level and the song clock. False when it isn't loaded.</summary>
    bool AddLevelFile(string clipName, float offsetInSeconds);
}
