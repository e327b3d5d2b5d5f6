using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>A level with changes that were never saved.</summary>
/// <param name="path">The backup's own file.</param>
/// <param name="level">The file of the level that was changed. Empty if it had none.</param>
/// <param name="text">The level as the author left it.</param>
/// <param name="isMarked">The backup itself names its level. Those of older versions don't.</param>
public sealed partial record LevelBackup(string path, string level, string text, bool isMarked)
{
    private const string MarkKey = "backupOf";
    private const string SavedKey = "savedLevel";
    private const string AnyLevel = "*." + GC.LevelFileExtension;

    /// <summary>Levels that have no file yet, or whose folder can't be written, have their backups here.</summary>
    public static string FolderOfNewLevels => Path.Combine(Persistence.DataPath, "Unsaved levels");

    /// <summary>All backups in a folder. Those of different levels have numbers behind their names.</summary>
    public static IEnumerable<string> FilesIn(string folder) =>
        Directory.Exists(folder) ? Directory.EnumerateFiles(folder, AnyLevel).Where(static file => LevelValidation.IsBackup(file)) : [];

    /// <summary>A name in the folder that no backup has.</summary>
    public static string FreeNameIn(string folder) =>
        ZVUtils.GetAvailableFilename(
            Path.Combine(folder, Path.GetFileNameWithoutExtension(LevelValidation.BackupFilename)),
            "." + GC.LevelFileExtension
        );

    /// <summary>The text of a backup that names its level. A level beside it is named without its folder, and can be moved with it.</summary>
    /// <param name="text">The level with the changes.</param>
    /// <param name="level">The level's file. Empty if it has none.</param>
    /// <param name="saved">What that file holds. The level is known by it if the file gets another name.</param>
    /// <param name="folder">Where the backup shall lie.</param>
    public static string Mark(string text, string level, string saved, string folder)
    {
        var name = ZVEditorUtils.EscapeTextForJSON(folder == FolderOfNewLevels ? level : Path.GetFileName(level));
        return $"{{\n\t\"{MarkKey}\": \"{name}\",\n\t\"{SavedKey}\": \"{ZVUtils.GetHash(saved)}\",{text[1..]}";
    }

    public static LevelBackup Read(string path)
    {
        var text = LevelFiles.ReadLevel(path);
        if (MarkPattern().Match(text) is not { Success: true } mark)
            return new(path, LevelOf(path, "", ""), text, isMarked: false);
        var name = JsonValue.Parse(mark.Groups[1].Value).DecodeString() ?? "";
        return new(path, LevelOf(path, name, mark.Groups[2].Value), "{" + text[mark.Length..], isMarked: true);
    }

    /// <summary>
    /// The level to which a backup belongs. If its file is gone, it may have been renamed: then another one holds what the level held. Backups
    /// of older versions don't tell that, and belong to the only level in the folder.
    /// </summary>
    private static string LevelOf(string path, string name, string savedHash)
    {
        var folder = Path.GetDirectoryName(path)!;
        if (folder == FolderOfNewLevels)
            return File.Exists(name) ? name : "";
        var named = Path.Combine(folder, name == "" ? LevelValidation.MainFilename : Path.GetFileName(name));
        if (File.Exists(named))
            return named;
        string[] levels = [.. Directory.EnumerateFiles(folder, AnyLevel).Where(static file => !LevelValidation.IsBackup(file))];
        if (savedHash == "")
            return levels is [var only] ? only : named;
        return Array.Find(levels, file => ZVUtils.GetHash(LevelFiles.ReadLevel(file)) == savedHash) ?? named;
    }

    [GeneratedRegex($$"""^\{\s*"{{MarkKey}}": ("(?:[^"\\]|\\.)*"),(?:\s*"{{SavedKey}}": "(\w*)",)?""")]
    private static partial Regex MarkPattern();
}
