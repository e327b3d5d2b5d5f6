namespace ZVLevelEditor;

public enum TagAction
{
    Run,
    RunAll,
    Enable,
    Disable,
    EnableAll,
    DisableAll,
    RunRandom,
}

/// <summary>Runs, enables or disables the events of a tag.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_TagAction : LevelEvent_Base
{
    [
        JsonProperty,
        Dropdown([
            nameof(TagAction.Run),
            nameof(TagAction.RunAll),
            nameof(TagAction.RunRandom),
            nameof(TagAction.Enable),
            nameof(TagAction.Disable),
            nameof(TagAction.EnableAll),
            nameof(TagAction.DisableAll),
        ])
    ]
    public TagAction Action { get; set; }

    [JsonProperty, InputField(characterLimit: 200)]
    public string? Tag { get; set; } = "";
}
