namespace Zomvara;

public enum LevelSettingName
{
    None = -1,
    Artist,
    Song,
    Author,
    Description,
    PreviewImage,
    SyringeIcon,
    PreviewSong,
    PreviewSongStartTime,
    PreviewSongDuration,
    Tags,
    CanBePlayedOn,
    SongLabelHue,
    SongLabelGrayscale,
    MaxMistakes,
    Separate2PLevel,
    SeizureWarning,
    LevelEvent,
}

/// <summary>One setting on the screens that list errors, with all that can be wrong with it.</summary>
public sealed class SettingErrorLocalization(string settingNameToken)
{
    public string settingNameToken = settingNameToken;
    public LevelSettingName settingName = LevelSettingName.None;
    public bool required;
    public List<SettingCondition> errors = [];
}
