namespace ZVLevelEditor;

/// <summary>Lets the picture throb.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_PulseCamera : LevelEvent_Base
{
    [JsonProperty, IntInfo(0, 2), Slider]
    public int strength { get; set; } = 1;

    [JsonProperty, IntInfo(0)]
    public int count { get; set; } = 1;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float frequency { get; set; } = 1;
}
