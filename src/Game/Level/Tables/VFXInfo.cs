namespace ZVLevelEditor;

[Flags]
public enum VFXOptions
{
    None,
    Threshold = 1,
    Intensity = 2,
    Tint = 4,
    XY = 8,
    XYSpeed = 16,
    Speed = 32,
    Legacy = 64,
    OnTop = 128,
}

/// <summary>Which values an effect of rooms has. Effects with a strength can also be eased in.</summary>
/// <param name="defaultColor">The colour that the editor starts with.</param>
public readonly record struct VFXInfo(VFXOptions options, Color? defaultColor = null)
{
    public RoomsUsage roomsUsage => Has(VFXOptions.OnTop) ? RoomsUsage.ManyRoomsAndOnTop : RoomsUsage.ManyRooms;
    public bool hasEase => (options & ~(VFXOptions.Legacy | VFXOptions.OnTop)) != 0;
    public bool hasThreshold => Has(VFXOptions.Threshold);
    public bool hasIntensity => Has(VFXOptions.Intensity);
    public bool hasColor => Has(VFXOptions.Tint);
    public bool hasXY => Has(VFXOptions.XY);
    public bool hasXYSpeed => Has(VFXOptions.XYSpeed);
    public bool hasSpeed => Has(VFXOptions.Speed);

    /// <summary>Offered by the editor only in levels that already use it.</summary>
    public bool legacy => Has(VFXOptions.Legacy);

    private bool Has(VFXOptions option) => (options & option) != 0;
}
