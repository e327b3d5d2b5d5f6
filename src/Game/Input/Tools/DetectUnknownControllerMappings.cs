namespace Zomvara;

/// <summary>Shows the axes and buttons of a pad as they move, to find out how an unknown pad is laid out.</summary>
public class DetectUnknownControllerMappings : Component
{
    public const int AxisCount = 28;
    public const int ButtonCount = 20;

    /// <summary>One text for each axis.</summary>
    public Text[] axisValues = [];

    /// <summary>One text for each button.</summary>
    public Text[] buttonValues = [];

    protected override void OnFrame()
    {
        base.OnFrame();
        for (var i = 0; i < axisValues.Length; i++)
            axisValues[i].text = WordFor(RawPads.GetAxis(i));
        for (var i = 0; i < buttonValues.Length; i++)
            buttonValues[i].text = RawPads.GetButton(i) ? "pressed" : "";
    }

    public static string WordFor(float axis) =>
        axis switch
        {
            > 0 => "positive",
            < 0 => "negative",
            _ => "",
        };
}
