namespace Zomvara;

/// <summary>An arrow that says that there is more below. Each second it moves one unit up or down.</summary>
public sealed class DownArrow : ZVBase
{
    private const double RoundSeconds = 2;

    private float initialY;
    private double startTime;

    public bool isUp { get; private set; }

    protected override void OnStart()
    {
        base.OnStart();
        startTime = Time.time;
        initialY = ((RectTransform)transform).anchoredY;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        isUp = (Time.time - startTime) % RoundSeconds < RoundSeconds / 2;
        ((RectTransform)transform).anchoredY = initialY + (isUp ? 1 : 0);
    }
}
