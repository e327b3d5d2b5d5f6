using System.Numerics;

namespace Zomvara;

/// <summary>A clock on the wall of a place. It shows the player's own time, or one that a level sets.</summary>
public sealed class WallClock : ZVBase
{
    private const double SecondsPerHour = 3600;
    private const double SecondsPerMinute = 60;

    public SheetSprite spriteRenderer = null!;
    public SheetSprite minuteRenderer = null!;
    public SheetSprite hourRenderer = null!;

    /// <summary>The hands in all their positions, clockwise from twelve o'clock.</summary>
    public IReadOnlyList<Sprite> minuteSprites = [];
    public IReadOnlyList<Sprite> hourSprites = [];

    /// <summary>When true, the clock shows the time that was set last.</summary>
    public bool settingManually;

    public Color thisColor;
    public Color minuteColor;
    public Color hourColor;

    /// <summary>Adds a clock to a place.</summary>
    /// <param name="shift">How far right it hangs from where it was drawn.</param>
    public static WallClock Make(PlaceBuilder place, Transform parent, float shift = 0)
    {
        var group = place.Group("WallClock", parent);
        group.localPosition = new Vector3(shift, 0, 0);
        return group.gameObject.AddComponent<WallClock>(c =>
        {
            c.spriteRenderer = place.Layer("WallClock_Face", group);
            c.hourRenderer = place.Layer("WallClock_Hour", group);
            c.minuteRenderer = place.Layer("WallClock_Minute", group);
            c.hourSprites = Resources.LoadSheet(PlaceBuilder.Folder + "WallClock_Hour").frames;
            c.minuteSprites = Resources.LoadSheet(PlaceBuilder.Folder + "WallClock_Minute").frames;
        });
    }

    /// <summary>Shows a time of the day, in seconds since midnight.</summary>
    public void SetTime(double seconds)
    {
        var minute = seconds / SecondsPerMinute % 60;
        var hour = seconds / SecondsPerHour % 12;
        minuteRenderer.sprite = minuteSprites[(int)(minute * minuteSprites.Count / 60)];
        hourRenderer.sprite = hourSprites[(int)(hour * hourSprites.Count / 12)];
    }

    public void Tint(Color color)
    {
        spriteRenderer.color = color * thisColor;
        minuteRenderer.color = color * minuteColor;
        hourRenderer.color = color * hourColor;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        (thisColor, minuteColor, hourColor) = (spriteRenderer.color, minuteRenderer.color, hourRenderer.color);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!settingManually)
            SetTime(DateTime.Now.TimeOfDay.TotalSeconds);
    }
}
