namespace Zomvara;

/// <summary>
/// What players and authors are told about a level's faults, in order. Faults of required settings keep a level from being played, installed
/// and published; those of the others are only told. The list is the resource "LevelErrorContainer".
/// </summary>
public sealed class LevelErrorContainer
{
    private const string Resource = "LevelErrorContainer";

    private static LevelErrorContainer? loaded;

    public SettingErrorLocalization[] showableErrors = [];

    public static LevelErrorContainer Shared => loaded ??= Read(Resources.LoadText(Resource) ?? "{}");

    /// <summary>All faults that a playable level is free of.</summary>
    public List<LevelErrorName> GetErrorsToCheck()
    {
        var errors = new List<LevelErrorName>();
        foreach (var setting in showableErrors)
            if (setting.required)
                foreach (var condition in setting.errors)
                    errors.Add(condition.name);
        return errors;
    }

    /// <summary>Says what is wrong, a line for each fault: the setting, and what it needs.</summary>
    public IEnumerable<string> Describe(IReadOnlyCollection<LevelErrorName> errors, ZVLevelSettings settings) =>
        showableErrors.SelectMany(setting =>
            setting
                .errors.Where(error => errors.Contains(error.name))
                .Select(error =>
                    $"{ZVString.Get(setting.settingNameToken)}{ZVString.colon}{error.GetLocalized(FileOf(error.name, settings))}"
                )
        );

    internal static LevelErrorContainer Read(string json)
    {
        var settings = new List<SettingErrorLocalization>();
        foreach (var row in JsonValue.Parse(json)["showableErrors"].Elements)
        {
            var setting = new SettingErrorLocalization(row["settingNameToken"].DecodeString()!)
            {
                settingName = Enum.Parse<LevelSettingName>(row["settingName"].DecodeString()!),
                required = row["required"].IsTrue,
            };
            foreach (var error in row["errors"].Elements)
                setting.errors.Add(
                    new SettingCondition(
                        Enum.Parse<LevelErrorName>(error["name"].DecodeString()!),
                        Enum.Parse<LevelErrorType>(error["type"].DecodeString()!),
                        error["recommended"].IsTrue
                    )
                );
            settings.Add(setting);
        }
        return new LevelErrorContainer { showableErrors = [.. settings] };
    }

    internal static void ResetStatics() => loaded = null;

    private static string FileOf(LevelErrorName error, in ZVLevelSettings settings) =>
        error switch
        {
            LevelErrorName.PreviewImageFileNotFound => settings.previewImageName,
            LevelErrorName.PreviewSongFileNotFound => settings.previewSongName,
            LevelErrorName.SyringeIconFileNotFound => settings.syringeIconName,
            LevelErrorName.Separate2PLevelNotFound => settings.separate2PLevelFilename,
            _ => null,
        } ?? "";
}
