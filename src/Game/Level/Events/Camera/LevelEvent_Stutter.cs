namespace ZVLevelEditor;

public enum StutterAction
{
    Add,
    Cancel,
}

/// <summary>Repeats a piece of the bar, picture and sound.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRooms)]
public sealed partial class LevelEvent_Stutter : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public StutterAction action { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfAdd)), FloatInfo(1)]
    public float sourceBeat { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableIfAdd)), FloatInfo(0), InputField("beats")]
    public float length { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableIfAdd)), IntInfo(1)]
    public int loops { get; set; } = 1;

    public bool EnableIfAdd() => action == StutterAction.Add;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        Validate();
    }

    /// <summary>What is repeated must have been seen by then.</summary>
    public void Validate()
    {
        sourceBeat = Math.Clamp(sourceBeat, 1, beat);
        if (!(length > 0))
            length = 1;
        loops = Math.Max(loops, 1);
    }
}
