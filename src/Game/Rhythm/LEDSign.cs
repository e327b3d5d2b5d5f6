namespace Zomvara;

/// <summary>The sign that tells the player how it goes.</summary>
public class LEDSign : ZVBase
{
    /// <summary>Says after every press whether it was early or late.</summary>
    public static bool showMarginError;
}
