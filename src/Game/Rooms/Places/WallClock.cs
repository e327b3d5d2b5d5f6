namespace Zomvara;

/// <summary>A clock on a wall that shows the time of day, or the time that a level sets.</summary>
public sealed class WallClock : ZVBase
{
    private const int SecondsInHour = 3600;

    /// <summary>The face.</summary>
    public SpriteRenderer spriteRenderer = null!;
    public SpriteRenderer minuteRenderer = null!;
    public SpriteRenderer hourRenderer = null!;
    public SpriteRenderer? frameRenderer;

    /// <summary>A hand in each position, clockwise from twelve.</summary>
    public Sprite[] minuteSprites = [];
    public Sprite[] hourSprites = [];

    /// <summary>The clock shows the last time that was set.</summary>
    public bool settingManually;

    private Color thisColor;
    private Color minuteColor;
    private Color hourColor;

    /// <param name="seconds">Since midnight.</param>
    public void SetTime(double seconds)
    {
        Show(hourRenderer, hourSprites, seconds / SecondsInHour % 12 / 12);
        Show(minuteRenderer, minuteSprites, seconds / 60 % 60 / 60);
    }

    public void Tint(Color color)
    {
        spriteRenderer.color = color * thisColor;
        minuteRenderer.color = color * minuteColor;
        hourRenderer.color = color * hourColor;
        if (frameRenderer is not null)
            frameRenderer.color = spriteRenderer.color;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        thisColor = spriteRenderer.color;
        minuteColor = minuteRenderer.color;
        hourColor = hourRenderer.color;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!settingManually)
            SetTime(DateTime.Now.TimeOfDay.TotalSeconds);
    }

    private static void Show(SpriteRenderer hand, Sprite[] positions, double turn)
    {
        if (positions.Length > 0)
            hand.sprite = positions[(int)(turn * positions.Length)];
    }
}
