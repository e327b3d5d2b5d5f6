using System.Globalization;

namespace Zomvara;

/// <summary>The holidays on which guests come to the ward.</summary>
public readonly record struct WardCalendar(DateTime now)
{
    private const int NewYearDays = 15;

    private static readonly ChineseLunisolarCalendar moons = new();

    public static WardCalendar Today => new(DateTime.Now);

    public bool isHalloweenWeek => ZVBase.IsHalloweenWeek(now);

    /// <summary>From Chinese New Year on, for fifteen days.</summary>
    public bool isNewYear
    {
        get
        {
            var begin = moons.ToDateTime(now.Year, 1, 1, 0, 0, 0, 0);
            return now > begin && now < begin.AddDays(NewYearDays);
        }
    }
}
