namespace Zomvara;

/// <summary>
/// Brings a character of the author's own into the level's folder: its picture with the description, and what it has besides, voices and the
/// pictures for edge, glow and ice.
/// </summary>
public static class CharacterImport
{
    private static scnEditor editor => ZVBase.editor;

    /// <summary>The characters that the author keeps for all levels.</summary>
    public static IEnumerable<string> installedNames =>
        Directory.Exists(LevelValidation.CustomCharactersPath)
            ? Directory
                .EnumerateDirectories(LevelValidation.CustomCharactersPath)
                .Select(static folder => Path.GetFileName(folder))
                .Where(static name => File.Exists(PathOfInstalled(name)))
                .Order(StringComparer.OrdinalIgnoreCase)
            : [];

    public static string PathOfInstalled(string name) => Path.Combine(LevelValidation.CustomCharactersPath, name, name + ".json");

    /// <summary>Asks for the description of a character, and imports it.</summary>
    /// <param name="then">Gets the character's name once its files are there.</param>
    public static void Choose(Action<string> then)
    {
        if (AsksToSave(() => Choose(then)))
            return;
        editor.PauseIfUnpaused();
        var kind = new FileKind(ZVString.Get("editor.dialog.jsonFileFormat"), string.Join(';', GC.SupportedJSONFiles));
        var dialog = FileDialog.OpenFile(ZVString.Get("editor.dialog.selectCustomCharacter"), scnEditor.GetLastUsedFolder(), kinds: kind);
        editor.files.Ask(dialog, path => InitializeCustomCharacterFromPath(path, then));
    }

    /// <param name="sourceJsonPath">The description. The picture lies beside it.</param>
    /// <param name="then">Gets the character's name once its files are there.</param>
    public static void InitializeCustomCharacterFromPath(string sourceJsonPath, Action<string> then)
    {
        if (AsksToSave(() => InitializeCustomCharacterFromPath(sourceJsonPath, then)))
            return;
        var name = Path.GetFileNameWithoutExtension(sourceJsonPath);
        var source = Path.GetDirectoryName(Path.GetFullPath(sourceJsonPath))!;
        var target = editor.levelFolder!;
        string[] files = [];
        try
        {
            if (FindFault(source, name, out files) is { } fault)
            {
                editor.dialog.Tell(fault);
                return;
            }
            string[] existing = [.. files.Where(file => File.Exists(Path.Combine(target, file)))];
            // The character may live in a folder of the level already.
            if (source == target || source == Path.Combine(target, name))
                Finish();
            else if (existing.Length == 0)
                Copy();
            else
                editor.files.Choose(
                    ZVString.Get("editor.dialog.overwriteFiles").Replace("[files]", string.Join(", ", existing)),
                    [ZVString.Get("editor.dialog.overwrite"), ZVString.Get("editor.PublishLevel.dialogCancel")],
                    answer =>
                    {
                        if (answer == 0)
                            Copy();
                    },
                    first: 1
                );
        }
        catch (Exception e) when (EditorFiles.IsExpected(e))
        {
            TellFailure(e);
        }

        void Copy()
        {
            try
            {
                foreach (var file in files)
                    SafeFile.Copy(Path.Combine(source, file), Path.Combine(target, file));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                TellFailure(e);
                return;
            }
            Finish();
        }

        void Finish()
        {
            editor.characters.Forget();
            then(name);
            OfferEffects(source, source == Path.Combine(target, name) ? source : target, name);
        }
    }

    /// <summary>The character's files need a folder. If the level has none yet, the author saves it first and then goes on.</summary>
    private static bool AsksToSave(Action goOn)
    {
        if (editor.openedFilePath != "")
            return false;
        editor.files.AskUserToSaveLevel(ZVString.Get("editor.dialog.saveBeforeImporting"), goOn);
        return true;
    }

    /// <summary>Why the character can't be used, or null. Then these are its files.</summary>
    private static string? FindFault(string folder, string name, out string[] files)
    {
        files = [];
        var picture = Path.Combine(folder, name + ".png");
        if (!File.Exists(picture))
            return ZVString.Get("editor.MakeRow.customCharacter.textureNotFound").Replace("[image]", name + ".png");
        var (width, height) = ZVUtils.GetImageDimensions(picture);
        var data = new CustomAnimationData();
        data.Setup(LevelFiles.ReadText(Path.Combine(folder, name + ".json")), null, null, null, null);
        data.CheckSize(width, height);
        if (data.jsonErrors.Count > 0)
            return data.GetJsonErrorsString(width, height);
        if (data.clips.Keys.FirstOrDefault(static clip => Array.Exists(LevelValidation.InvalidFileNameChars, clip.Contains)) is { } invalid)
            return ZVString.Get("editor.dialog.openedCCWithInvalidChar").Replace("[clipName]", invalid);
        var voices = data.clips.Keys.Select(clip => clip == GC.NeutralExpression ? name : $"{name}_{clip}");
        files =
        [
            name + ".json",
            name + ".png",
            .. SheetTextureTools
                .effectSheets.Select(effect => name + effect + ".png")
                .Concat(
                    voices.SelectMany(static voice =>
                        ZVLevelEditor.LevelEvent_MakeRow.voiceExtensions.Select(extension => voice + extension)
                    )
                )
                .Where(file => File.Exists(Path.Combine(folder, file))),
        ];
        return null;
    }

    /// <summary>
    /// Draws the pictures for edge, glow and ice if the author wants those that didn't come with the character. Older ones in the level's folder
    /// belong to the picture that was replaced.
    /// </summary>
    private static void OfferEffects(string source, string folder, string name)
    {
        string[] missing = [.. SheetTextureTools.effectSheets.Where(effect => !File.Exists(Path.Combine(source, name + effect + ".png")))];
        if (missing.Length == 0)
            return;
        editor.files.Choose(
            ZVString.Get("editor.MakeRow.customCharacter.secondaryTexturesNotFound"),
            [ZVString.Get("editor.MakeRow.customCharacter.autogenerate"), ZVString.Get("editor.MakeRow.customCharacter.dontGenerate")],
            answer =>
            {
                if (answer != 0)
                    return;
                try
                {
                    DrawEffects(Path.Combine(folder, name + ".png"), missing);
                }
                catch (Exception e) when (EditorFiles.IsExpected(e))
                {
                    TellFailure(e);
                }
                editor.characters.Forget();
            }
        );
    }

    /// <summary>Draws these of a character's pictures for edge, glow and frost, in the shape of its own picture.</summary>
    internal static void DrawEffects(string sheetPath, IReadOnlyCollection<string> effects)
    {
        // A program that still writes the picture leaves a broken one for a moment.
        var sheet = PictureFile.Find(sheetPath) ?? throw new InvalidDataException($"{sheetPath} cannot be read");
        var data = new CustomAnimationData();
        data.Setup(LevelFiles.ReadText(Path.ChangeExtension(sheetPath, ".json")), sheet, null, null, null);
        Func<Texture2D>[] make =
        [
            () => SheetTextureTools.OutlineTexture(sheet),
            () => SheetTextureTools.GaussianBlur(sheet, 1),
            () => SheetTextureTools.FreezeTexture(sheet, data.spriteSize),
        ];
        foreach (var (effect, picture) in SheetTextureTools.effectSheets.Zip(make))
            if (effects.Contains(effect))
                SheetTextureTools.SaveTextureToPNG(picture(), SheetTextureTools.PathOf(sheetPath, effect));
    }

    private static void TellFailure(Exception e)
    {
        Log.Error($"The character cannot be copied: {e.Message}");
        editor.dialog.Tell(ZVString.Get("editor.MakeRow.errorCopying"));
    }
}
