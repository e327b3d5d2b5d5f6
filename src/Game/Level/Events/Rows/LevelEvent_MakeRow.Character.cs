using Zomvara;

namespace ZVLevelEditor;

// A character of the level's own: files of its folder, or of a folder in it that has the character's name.
public sealed partial class LevelEvent_MakeRow
{
    internal static readonly string[] voiceExtensions = [".wav", ".ogg"];

    /// <summary>Loads the character from the level's folder. False when that fails.</summary>
    public static bool UpdateCustomCharacter(string name) =>
        UpdateCustomCharacter(name, game.currentLevel.customCharacterData, scnGame.levelToLoadSource);

    /// <summary>Adds the character to a table of loaded ones, unless it is there.</summary>
    public static bool UpdateCustomCharacter(string name, Dictionary<string, CustomAnimationData> loaded, LevelSource source)
    {
        if (loaded.ContainsKey(name))
            return true;
        var folder = FolderOf(name);
        var texture = ZVEditorUtils.LoadLevelTexture(source, name + ".png", folder);
        var cache = scrVfxControl.textureCache;
        var sheet = ZVEditorUtils.FindLevelFile(source, name + ".png", folder) ?? "";
        var file = ZVEditorUtils.FindLevelFile(source, name + ".json", folder);
        DateTime? described = file is null ? null : SafeFile.WrittenAt(file);
        if (cache.TryGetValue(sheet, out var known) && described is not null && known.badDescription == described)
            return false;
        // Without a picture, nobody reads a description that may be long.
        var description = texture is null && file is not null ? null : ZVEditorUtils.LoadLevelText(source, name + ".json", folder);
        if (texture is null || description is null or "")
        {
            Log.Error($"Custom character {name} has files missing: png exists = {texture is not null}, json exists = {description != ""}");
            return false;
        }
        var errors = LevelBase.LoadCustomCharacter(
            loaded,
            name,
            description,
            texture,
            Sheet(SheetTextureTools.OutlineSheet),
            Sheet(SheetTextureTools.GlowSheet),
            Sheet(SheetTextureTools.FreezeSheet)
        );
        if (errors.Count == 0)
        {
            scnGame.instance?.currentLevel?.budget.AddFrames(loaded[name]);
            return true;
        }
        // Thousands of clips can have the same ones.
        Log.Error($"Custom character {name} cannot be used: {string.Join(", ", errors.Distinct())}");
        if (cache.ContainsKey(sheet))
            cache[sheet] = known with { badDescription = described };
        return false;

        Texture2D? Sheet(string kind) => ZVEditorUtils.LoadLevelTexture(source, name + kind + ".png", folder);
    }

    /// <summary>Loads the sounds of the character, once: one for the character itself, and one for each clip that has its own.</summary>
    public static IEnumerator<Wait> PrepareCustomCharacter(string name)
    {
        if (!game.currentLevel.charactersWithSounds.Add(name))
            yield break;
        var folder = FolderOf(name);
        string[] voices = [name, .. game.currentLevel.customCharacterData[name].clips.Keys.Select(clip => $"{name}_{clip}")];
        foreach (var voice in voices)
        {
            // A stranger's character can have thousands of clips.
            while (game.currentLevel.mustLoadInNextFrame)
                yield return Wait.Frame;
            foreach (var extension in voiceExtensions)
            {
                if (!ZVEditorUtils.LevelHasFile(scnGame.levelToLoadSource, voice + extension, folder))
                    continue;
                for (var loading = SoundData.sounds!.Load(voice + extension, folder); loading.MoveNext(); )
                    yield return loading.Current;
                break;
            }
        }
    }

    /// <summary>The level's folder has a character of this name.</summary>
    internal static bool HasDescription(string name) =>
        ZVEditorUtils.LevelHasFile(scnGame.levelToLoadSource, name + ".json", FolderOf(name));

    private static string FolderOf(string name) => ZVEditorUtils.LevelHasFolder(scnGame.levelToLoadSource, name) ? name : "";
}
