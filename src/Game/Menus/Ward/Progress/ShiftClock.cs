using System.Globalization;

namespace Zomvara;

/// <summary>The clock of the touch-screen interface. By day it shows a time from six to six, by night the other half.</summary>
public static class ShiftClock
{
    private const int HalfDay = 12;
    private const int ShiftChange = 6;

    public static string TimeAt(DateTime now, bool isNight)
    {
        var isLate = now.Hour % HalfDay < ShiftChange != isNight;
        return now.ToString("hh:mm", CultureInfo.InvariantCulture) + (isLate ? " PM" : " AM");
    }
}
