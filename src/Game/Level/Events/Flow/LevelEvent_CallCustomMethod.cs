namespace ZVLevelEditor;

/// <summary>Calls a method or changes a variable of the level, in one line of text.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_CallCustomMethod : LevelEvent_Base
{
    [JsonProperty, InputField(characterLimit: 1000, inputFieldHeight: 28, autocomplete: true, multiline: true)]
    public string? methodName { get; set; } = "";

    [JsonProperty("executionTime"), ToggleGroup]
    public LevelEventExecutionTime chosenExecutionTime { get; set; } = LevelEventExecutionTime.OnBar;

    [JsonProperty("sortOffset")]
    public int chosenSortOffset { get; set; }
}
