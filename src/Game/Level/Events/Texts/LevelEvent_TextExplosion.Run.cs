using Zomvara;
using Zomvara.Engine;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_TextExplosion
{
    private const int textCount = 20;
    private ZVScrollyText[] texts = [];

    public override IEnumerator<Wait> Prepare()
    {
        texts = new ZVScrollyText[textCount * rooms.Length];
        for (var i = 0; i < texts.Length; i++) texts[i] = ZVScrollyText.Create();
        return base.Prepare();
    }

    public override void Run() => RunOnBeat(() =>
    {
        var shown = ZVString.samuraiMode ? ZVString.SamuraiModeText : text ?? "";
        for (var i = 0; i < texts.Length; i++)
        {
            var beats = (Random.Shared.NextSingle() * 1.5f + 0.5f) / (speed / 100);
            texts[i].Setup(shown, scrVfxControl.ZVHeight / 2, beats, ease, scrVfxControl.ZVHeight, 2, mode == TextExplosionMode.Random, color.ToColor().WithAlpha(1),
                rooms[i / textCount], direction == TextExplosionDirection.Right).Run();
        }
    });
}
