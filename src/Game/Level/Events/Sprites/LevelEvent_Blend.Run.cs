namespace ZVLevelEditor;

public sealed partial class LevelEvent_Blend
{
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
