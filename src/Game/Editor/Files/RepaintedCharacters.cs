namespace Zomvara;

/// <summary>
/// Notices when the author has painted a picture of the level anew, in another program. The editor shows it at once. If it is a character's,
/// its edge, glow and frost still have the old shape, and the author can have them drawn anew. A sound that was exported anew is
/// heard from the next start of the level on.
/// </summary>
public sealed class RepaintedCharacters(scnEditor editor)
{
    /// <summary>Files that were made together are written one after the other.</summary>
    private static readonly TimeSpan together = TimeSpan.FromSeconds(5);

    /// <summary>When the pictures, descriptions and sounds in this folder were written.</summary>
    private Dictionary<string, DateTime> seen = [];
    private string? seenIn;

    private bool mustLook;

    /// <summary>Sounds that changed. Their waves are drawn anew once the preview has loaded the new ones.</summary>
    private readonly HashSet<string> newSounds = [];

    /// <summary>The question waits until nothing else is asked or played.</summary>
    private bool mustAsk;

    /// <summary>Must be called when the author comes back to the window, and when a level is opened.</summary>
    public void LookAgain() => mustLook = true;

    /// <summary>Runs in each frame.</summary>
    public void Update()
    {
        if (mustLook)
            Look();
        if (newSounds.Count > 0 && editor.preview is { needsReload: false, isLoading: false })
        {
            foreach (var sound in newSounds)
                editor.timelineScript.ForgetSong(sound);
            newSounds.Clear();
        }
        if (mustAsk && editor.keysAreFor == KeyOwner.Level && !editor.popups.hasOpen && !editor.preview.isPlaying)
            Ask();
    }

    private void Look()
    {
        mustLook = false;
        if (editor.levelFolder is not { } folder || !Directory.Exists(folder))
            return;
        try
        {
            var files = FilesOf(folder).ToDictionary(static file => file, SafeFile.WrittenAt);
            // A file may have come since the last look and been painted at once.
            string[] changed = seenIn == folder ? [.. files.Keys.Where(file => seen.GetValueOrDefault(file) != files[file])] : [];
            (seen, seenIn) = (files, folder);
            if (changed.Length > 0)
                ShowAnew(changed);
            mustAsk = true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{folder}: {e.Message}");
        }
    }

    private void Ask()
    {
        mustAsk = false;
        var old = editor.characters.ownSheets.ToDictionary(static sheet => sheet, OldEffectsOf);
        string[] names = [.. old.Where(static one => one.Value.Length > 0).Select(static one => Path.GetFileNameWithoutExtension(one.Key))];
        if (names.Length == 0)
            return;
        editor.files.Choose(
            ZVString.Get("editor.MakeRow.customCharacter.repainted").Replace("[name]", string.Join(", ", names)),
            [ZVString.Get("editor.MakeRow.customCharacter.autogenerate"), ZVString.Get("editor.MakeRow.customCharacter.keepEffects")],
            answer =>
            {
                try
                {
                    foreach (var (sheet, effects) in old)
                        if (answer == 0)
                            Redraw(sheet, effects);
                        else
                            Keep(sheet, effects);
                    LookAgain();
                }
                catch (Exception e) when (EditorFiles.IsExpected(e))
                {
                    Log.Error($"The pictures of a character cannot be replaced: {e.Message}");
                    editor.files.Tell(ZVString.Get("editor.MakeRow.errorCopying"));
                }
            }
        );
    }

    private static IEnumerable<string> FilesOf(string folder) =>
        Directory
            .EnumerateDirectories(folder)
            .Where(static sub => File.Exists(Path.Combine(sub, Path.GetFileName(sub) + ".json")))
            .Prepend(folder)
            .SelectMany(static place => Directory.EnumerateFiles(place))
            .Where(static file =>
                LevelFiles.IsImageFile(file) || LevelFiles.IsAudioFile(file) || file.EndsWith(".json", StringComparison.OrdinalIgnoreCase)
            );

    private void ShowAnew(string[] changed)
    {
        editor.characters.Forget();
        editor.model.document.Tell(EditorChange.Rows | EditorChange.Sprites);
        newSounds.UnionWith(changed.Where(LevelFiles.IsAudioFile).Select(static sound => Path.GetFileName(sound)));
        // What plays or pauses goes on as it is, and the buttons say that it is old.
        if (scnEditor.gameInstance is { started: false, startTheGameCalled: false } && !editor.preview.isLoading)
            editor.ReloadGameScene(playAsSoonItReloads: false, isNewlyOpenedFile: false);
        else
            editor.preview.MarkOld();
    }

    /// <summary>
    /// Which of a character's pictures for edge, glow and frost are older than its own. None while its own can't be read: the other program may
    /// still write it.
    /// </summary>
    private static string[] OldEffectsOf(string sheet)
    {
        var painted = SafeFile.WrittenAt(sheet) - together;
        string[] old = [.. SheetTextureTools.effectSheets.Where(effect => IsOlder(SheetTextureTools.PathOf(sheet, effect)))];
        return old.Length > 0 && PictureFile.Find(sheet) is null ? [] : old;

        bool IsOlder(string file) => File.Exists(file) && SafeFile.WrittenAt(file) < painted;
    }

    private static void Redraw(string sheet, string[] effects)
    {
        if (effects.Length == 0)
            return;
        foreach (var effect in effects)
        {
            var file = SheetTextureTools.PathOf(sheet, effect);
            SafeFile.Copy(file, ZVUtils.GetAvailableFilename(Path.ChangeExtension(file, null) + "_old", ".png"));
        }
        CharacterImport.DrawEffects(sheet, effects);
    }

    /// <summary>They count as new, so the question comes again only when the character is painted again.</summary>
    private static void Keep(string sheet, string[] effects)
    {
        foreach (var effect in effects)
            File.SetLastWriteTimeUtc(SafeFile.TargetOf(SheetTextureTools.PathOf(sheet, effect)), DateTime.UtcNow);
    }
}
