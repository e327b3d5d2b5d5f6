namespace Zomvara;

/// <summary>Takes a text from colour to colour, without end and without a pause.</summary>
public sealed class ColorCycler : ZVBase
{
    public Text text = null!;
    public Color[] colors = [];

    /// <summary>Seconds for each colour.</summary>
    public float colorDuration = 0.5f;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (colors.Length > 0 && colorDuration > 0)
            text.color = colors[(int)(Time.unscaledTime / colorDuration % colors.Length)];
    }
}
