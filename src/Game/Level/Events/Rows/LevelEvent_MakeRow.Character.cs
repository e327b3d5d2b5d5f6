using Zomvara;

namespace ZVLevelEditor;

// A character of the level's own: files of its folder, or of a folder in it that has the character's name.
public sealed partial class LevelEvent_MakeRow
{
    /// <summary>Sounds are looked for so many times before the loading sign gets a frame.</summary>
    private const int VoicesInFrame = 500;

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
        var description = ZVEditorUtils.LoadLevelText(source, name + ".json", folder);
        if (texture is null || description == "")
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
        if (errors.Count > 0)
            Log.Error($"Custom character {name} cannot be used: {string.Join(", ", errors)}");
        return errors.Count == 0;

        Texture2D? Sheet(string kind) => ZVEditorUtils.LoadLevelTexture(source, name + kind + ".png", folder);
    }

    /// <summary>Loads the sounds of the character, once: one for the character itself, and one for each clip that has its own.</summary>
    public static IEnumerator<Wait> PrepareCustomCharacter(string name)
    {
        if (!game.currentLevel.charactersWithSounds.Add(name))
            yield break;
        var folder = FolderOf(name);
        string[] voices = [name, .. game.currentLevel.customCharacterData[name].clips.Keys.Select(clip => $"{name}_{clip}")];
        foreach (var (i, voice) in voices.Index())
        {
            // A stranger's character can have thousands of clips.
            if (i % VoicesInFrame == VoicesInFrame - 1)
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
