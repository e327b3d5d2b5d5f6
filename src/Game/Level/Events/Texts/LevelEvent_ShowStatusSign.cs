using Zomvara;

namespace ZVLevelEditor;

/// <summary>Writes on the status sign.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_ShowStatusSign : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, InputField(lineType: LineType.MultiLineNewline, characterLimit: 0, inputFieldHeight: 42, multiline: true)]
    public string? text { get; set; } = "";

    [JsonProperty, FloatInfo(0)]
    public float duration { get; set; } = 4;

    /// <summary>The duration counts beats, not seconds.</summary>
    [JsonProperty, ToggleGroup]
    public bool useBeats { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(EnableNarrateIf)), ToggleGroup]
    public bool narrate { get; set; } = true;

    /// <summary>Narration exists on desktops.</summary>
    public bool EnableNarrateIf() => OperatingSystem.IsWindows() || OperatingSystem.IsMacOS() || OperatingSystem.IsLinux();

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (ZVLevelData.currentVersion <= 50)
            narrate = false;
    }
}
