namespace Zomvara.RozezoZideruzedori;

/// <summary>How the game fills the screen of a phone: what a narrow one shows smaller, and with what a wide one is filled at its sides.</summary>
/// <param name="cameraScale">How much more than usual the cameras show.</param>
/// <param name="overlayWidth">The strips at the left and right, on which one presses.</param>
public readonly record struct PhoneLayout(
    float cameraScale,
    float foregroundWidth,
    float backgroundWidth,
    float overlayWidth,
    float borderWidth,
    bool hasCables,
    bool hasSliderAndLogo,
    bool hasHeartMonitor
)
{
    private const float UsualAspect = 16 / 9f;
    private const float Width = 352;
    private const float BackgroundWidth = 266;
    private const float PlayWidth = 278;
    private const float UsualOverlay = 37;
    private const float WidestOverlay = 70;

    /// <param name="aspect">The width of the area that nothing covers, by the height of the screen.</param>
    public static PhoneLayout For(float aspect)
    {
        var share = aspect / UsualAspect;
        var (hasCables, hasSlider, hasMonitor) = (aspect > 1.77f, aspect > 1.96f, aspect > 2.06f);
        if (aspect < UsualAspect)
            return new(1 / share, Width, BackgroundWidth, UsualOverlay, PlayWidth, hasCables, hasSlider, hasMonitor);
        var overlay = Math.Clamp((Width * share - PlayWidth) / 2, 0, WidestOverlay);
        return new(1, Width * share, BackgroundWidth * share, overlay, Width * share - 2 * overlay, hasCables, hasSlider, hasMonitor);
    }
}
