using Zomvara;

namespace ZVLevelEditor;

public enum SpriteBlendType
{
    None,
    Additive,
    Multiply,
    Invert,
}

/// <summary>Sets how a decoration is blended with what is behind it.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_Blend : LevelEvent_Base
{
    [JsonProperty]
    public SpriteBlendType blendType { get; set; }

    public override string GetTooltipText() => ZVString.GetEnumValue(blendType);

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration("Blend") is not { } decoration)
                return;
            decoration.renderer.blend = blendType switch
            {
                SpriteBlendType.Additive => Blend.Additive,
                SpriteBlendType.Multiply => Blend.Multiply,
                SpriteBlendType.Invert => Blend.Invert,
                _ => Blend.Normal,
            };
        });
}
