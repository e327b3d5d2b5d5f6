using Zomvara.Engine;

namespace Zomvara;

/// <summary>The seven blinds over the beats: on each beat the next one goes up a slat and falls back.</summary>
public sealed class WardBlinds : InvisibleEntity
{
    private const float UpSeconds = 8 / 60f;

    /// <summary>How many slats each shows at rest; the last window is the press's and stands open.</summary>
    private static readonly int[] rest = [7, 5, 8, 3, 6, 4, 0];

    public SpriteRenderer[] blinds = [];
    private Sprite[][] frames = [];
    private int lifted = -1;
    private float secondsUp;

    protected override void OnCreate()
    {
        base.OnCreate();
        frames = Array.ConvertAll(blinds, static b => Resources.LoadSheet("Places/" + b.name).frames.ToArray());
        for (var i = 0; i < blinds.Length; i++) Show(i, rest[i]);
    }

    public override void OnBeat()
    {
        Fall();
        lifted = beatCounter % blinds.Length;
        secondsUp = 0;
        // The open one comes down a slat.
        Show(lifted, rest[lifted] == 0 ? 1 : rest[lifted] - 1);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (lifted >= 0 && (secondsUp += Time.deltaTime) >= UpSeconds) Fall();
    }

    private void Fall()
    {
        if (lifted >= 0) Show(lifted, rest[lifted]);
        lifted = -1;
    }

    private void Show(int blind, int slats) => blinds[blind].sprite = frames[blind][slats];
}
