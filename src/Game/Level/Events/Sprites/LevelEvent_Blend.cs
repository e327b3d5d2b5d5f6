namespace ZVLevelEditor;

public enum SpriteBlendType
{
    None,
    Additive,
    Multiply,
    Invert,
}

/// <summary>Sets how a decoration mixes with what lies behind it.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed partial class LevelEvent_Blend : LevelEvent_Base
{
    [JsonProperty]
    public SpriteBlendType blendType { get; set; }
}
