namespace Zomvara;

/// <summary>Shows the axes and buttons of a pad as they move, to find out how an unknown pad is laid out.</summary>
public class DetectUnknownControllerMappings : Component
{
    /// <summary>One text for each axis.</summary>
    public Text[] axisValues = [];

    /// <summary>One text for each button.</summary>
    public Text[] buttonValues = [];

    protected override void OnFrame()
    {
        base.OnFrame();
        var pad = Input.pads.Count > 0 ? Input.pads[0] : null;
        for (var i = 0; i < axisValues.Length; i++)
        {
            var value = pad is not null && Enum.IsDefined((PadAxis)i) ? pad.GetAxis((PadAxis)i) : 0;
            axisValues[i].text = value switch
            {
                > 0 => "positive",
                < 0 => "negative",
                _ => "",
            };
        }
        for (var i = 0; i < buttonValues.Length; i++)
            buttonValues[i].text = pad is not null && Enum.IsDefined((PadButton)i) && pad.Get((PadButton)i) ? "pressed" : "";
    }
}
