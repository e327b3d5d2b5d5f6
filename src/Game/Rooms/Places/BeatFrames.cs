namespace Zomvara;

/// <summary>Shows pictures in turn, in time with the music: the first one on the beat.</summary>
public sealed class BeatFrames : ZVBase
{
    public Sprite[] frames = [];
    public float perBeat = 2;
    private SheetSprite drawn = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        drawn = GetComponent<SheetSprite>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (conductor.Exists())
            drawn.sprite = frames[(int)RXMath.FlooredDivision(MathF.Floor(conductor.currentBeat * perBeat), frames.Length)];
    }
}
