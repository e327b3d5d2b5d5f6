/*
 * Finds the file names in a level's data, and renames them there. GetFilesForLevel walks the
 * events, rows, sprites and settings, and passes what it finds through local functions that drop
 * repeats and names without a known file extension. A custom character is one name that stands for
 * several files, so it is expanded into its description, pictures and voices. LevelPublisher
 * copies the files listed, then calls ReplaceFilename so that the level names them as they are in
 * the new folder. Listing doesn't check that a file exists; that is left to the caller.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>The files that a level uses, by the names that its events, rows, decorations and settings have for them.</summary>
public static class LevelFileList
{
    /// <summary>
    /// Compared without regard to case in IsFile, so "Level.JSON" passes too.
    /// </summary>
    private static readonly string[] dataExtensions = [".zvlevel", ".json"];

    /// <summary>Lists each file once, the level's own first. The names are relative to its folder.</summary>
    /// <param name="levelPath">The level's file.</param>
    /// <param name="optionalFilesName">Gets the names that may be missing without harm.</param>
    /// <param name="level">The content of the level.</param>
    public static string[] GetFilesForLevel(string levelPath, List<string> optionalFilesName, ZVLevelData level)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(levelPath))!;
        var list = new List<string>();
        // Strangers' levels can name a file or a character a million times.
        var seen = new HashSet<string>();
        // Kept apart from the file names, since a character's name has no extension and stands for
        // a whole set of files.
        var characters = new HashSet<string>();
        // This must come before all other names, because LevelPublisher skips the first entry by
        // its position. The level's extension has to pass IsFile for it to be listed at all.
        Add(Path.GetFileName(levelPath));
        foreach (var levelEvent in level.levelEvents)
        {
            foreach (var name in NamesIn(levelEvent))
                Add(name);
            if (levelEvent is LevelEvent_ChangeCharacter { customCharacter: { Length: > 0 } character })
                AddCharacter(character);
            else if (levelEvent is LevelEvent_ShowDialogue dialogue)
                foreach (var speaker in dialogue.speakers)
                    AddSpeaker(speaker);
        }
        foreach (var row in level.rows)
        {
            // A built-in sound has no extension, so Add drops it.
            Add(row.pulseSound.filename);
            if (row.character == Character.Custom && row.customCharacterName is { Length: > 0 } character)
                AddCharacter(character);
        }
        foreach (var sprite in level.sprites)
        {
            // A sprite's filename is either a picture or a reference to a character, and only the
            // extension tells which.
            if (LevelFiles.IsImageFile(sprite.filename))
                Add(sprite.filename);
            else if (sprite.filename is { Length: > 0 } character)
                AddCharacter(LevelEvent_MakeSprite.CharacterIn(character));
        }
        // The preview song isn't added here, as LevelPublisher looks it up and converts it in a
        // step of its own.
        Add(level.settings.previewImageName);
        if (level.settings.specialArtistType == SpecialArtistType.None)
            Add(level.settings.artistPermissionFileName);
        return [.. list];

        void Add(string? name)
        {
            // Rejected names are remembered too, so a repeated one is tested only once. The set is
            // case-sensitive: "a.png" and "A.png" are both listed.
            if (name is not null && seen.Add(name) && IsFile(name))
                list.Add(name);
        }

        void AddSpeaker(string speaker)
        {
            // A speaker that isn't a picture counts only if OwnCharacter gives a name for it,
            // using DescriptionOf to learn whether the level's folder describes a character.
            // Otherwise nothing is added.
            if (LevelFiles.IsImageFile(speaker))
                Add(speaker);
            else if (LevelEvent_ShowDialogue.OwnCharacter(speaker, own => DescriptionOf(own) is not null) is { } name)
                AddCharacter(name);
        }

        // A description lies beside the level or in a folder with the character's name: "cat.json"
        // is tried before "cat.json" inside "cat".
        string? DescriptionOf(string name) =>
            LevelFiles.Find(folder, name + ".json") ?? LevelFiles.Find(folder, Path.Combine(name, name + ".json"));

        void AddCharacter(string name)
        {
            if (!characters.Add(name))
                return;
            // If there is a folder "cat", the files are "cat.json" and "cat.png" inside it,
            // otherwise the same names beside the level. That is why a character still resolves
            // under its old name after LevelPublisher has put all files in one folder.
            var prefix = LevelFiles.FindDirectory(folder, name) is null ? name : Path.Combine(name, name);
            // The description and the main picture don't go to optionalFilesName, so
            // LevelPublisher refuses the level if either is missing.
            Add(prefix + ".json");
            Add(prefix + ".png");
            foreach (var sheet in SheetTextureTools.effectSheets)
                AddOptional(prefix + sheet + ".png");
            // The empty clip name stands for a voice file without a suffix. A character "cat" with
            // a clip "happy" gives "cat" and "cat_happy", each with every voice extension.
            foreach (var clip in ClipNames(folder, prefix).Prepend(""))
            foreach (var extension in LevelEvent_MakeRow.voiceExtensions)
                AddOptional(prefix + (clip == "" ? "" : "_" + clip) + extension);
        }

        void AddOptional(string name)
        {
            Add(name);
            optionalFilesName.Add(name);
        }
    }

    /// <summary>Adds a name that is one of a file, unless the list has it. Built-in pictures and sounds have no extension.</summary>
    public static void CheckFile(List<string> list, string? name)
    {
        // Contains searches the whole list on each call, which GetFilesForLevel avoids with its
        // set.
        if (name is not null && IsFile(name) && !list.Contains(name))
            list.Add(name);
    }

    /// <summary>
    /// Judges by the name alone and never looks at the disk.
    /// </summary>
    private static bool IsFile(string name) =>
        Array.Exists(dataExtensions, extension => name.EndsWith(extension, StringComparison.OrdinalIgnoreCase))
        || LevelFiles.IsAudioFile(name)
        || LevelFiles.IsImageFile(name);

    /// <summary>Lets the level use another file wherever it used this one.</summary>
    public static void ReplaceFilename(string current, string replacement, ZVLevelData level)
    {
        // Names must match exactly, capital letters included. The level is changed in place, so
        // callers pass a copy if the open one must stay as it is.
        if (level.settings.previewSongName == current)
            level.settings.previewSongName = replacement;
        if (level.settings.previewImageName == current)
            level.settings.previewImageName = replacement;
        foreach (var sprite in level.sprites)
            if (sprite.filename == current)
                sprite.filename = replacement;
        foreach (var row in level.rows)
            if (row.pulseSound.filename == current)
                row.pulseSound.filename = replacement;
        foreach (var levelEvent in level.levelEvents)
        foreach (var property in LevelEventInfo.Of(levelEvent.GetType()).propertiesInfo.Select(static known => known.propertyInfo))
        {
            // Sounds are structs, and GetValue returns a boxed copy, so a changed sound has to be
            // written back with SetValue. Unlike NamesIn, the last case doesn't ask for an
            // ImageAttribute: an equal entry in any string array is replaced.
            if (property.PropertyType == typeof(SoundDataStruct[]))
                property.SetValue(levelEvent, Array.ConvertAll((SoundDataStruct[])property.GetValue(levelEvent)!, Renamed));
            else if (property.GetValue(levelEvent) is SoundDataStruct sound && sound.filename == current)
                property.SetValue(levelEvent, Renamed(sound));
            else if (property.GetValue(levelEvent) is string[] names && names.Contains(current))
                property.SetValue(levelEvent, Array.ConvertAll(names, name => name == current ? replacement : name));
        }

        SoundDataStruct Renamed(SoundDataStruct sound) => sound.filename == current ? sound with { filename = replacement } : sound;
    }

    /// <summary>The sounds and pictures that the event's properties name.</summary>
    private static IEnumerable<string?> NamesIn(LevelEvent_Base levelEvent)
    {
        // Switches on the value that a property holds now, so a null property matches no case and
        // yields nothing.
        foreach (var info in LevelEventInfo.Of(levelEvent.GetType()).propertiesInfo)
            switch (info.propertyInfo.GetValue(levelEvent))
            {
                case SoundDataStruct sound:
                    yield return sound.filename;
                    break;
                case SoundDataStruct[] sounds:
                    foreach (var sound in sounds)
                        yield return sound.filename;
                    break;
                // Other string arrays may hold plain text, so only those marked as images are
                // taken for file names.
                case string[] names when info.controlAttribute is ImageAttribute:
                    foreach (var name in names)
                        yield return name;
                    break;
            }
    }

    private static IEnumerable<string> ClipNames(string folder, string character)
    {
        // Without a description there are no clip names, but the caller still tries the voice
        // files without a suffix.
        if (LevelFiles.Find(folder, character + ".json") is not { } file)
            return [];
        // If the file can't be read, the failure is only logged and the keys of this unfilled
        // object are returned, so the listing goes on.
        var data = new CustomAnimationData();
        try
        {
            data.LoadFromJson(LevelFiles.ReadText(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{character}: {e.Message}");
        }
        return data.clips.Keys;
    }
}
