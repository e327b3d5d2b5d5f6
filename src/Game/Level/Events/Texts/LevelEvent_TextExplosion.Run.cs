using Zomvara;
using Zomvara.Engine;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_TextExplosion
{
    private const int textCount = 20;

    public override void Run() => RunOnBeat(() =>
    {
        var shown = ZVString.samuraiMode ? ZVString.SamuraiModeText : text ?? "";
        foreach (var room in rooms)
            for (var i = 0; i < textCount; i++)
            {
                var beats = (Random.Shared.NextSingle() * 1.5f + 0.5f) / (speed / 100);
                ZVScrollyText.Create().Setup(shown, scrVfxControl.ZVHeight / 2, beats, ease, scrVfxControl.ZVHeight, 2, mode == TextExplosionMode.Random,
                    color.ToColor().WithAlpha(1), room, direction == TextExplosionDirection.Right).Run();
            }
    });
}
