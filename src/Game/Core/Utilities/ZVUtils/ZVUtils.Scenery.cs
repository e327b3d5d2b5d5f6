namespace Zomvara;

// Sceneries that several scenes share.
public static partial class ZVUtils
{
    /// <summary>The first room shows drifting notes on a plain ground, with dark corners.</summary>
    public static void ShowTutorialTheme(Color notesColor, Color backgroundColor)
    {
        const float drift = -0.1f;
        var vfx = ZVBase.Vfx;
        vfx.AddBg("many_notes_tile", drift, drift).SetColor(notesColor);
        vfx.BgColor(backgroundColor, 0);
        vfx.SetVignette(true, 0);
        vfx.SetVignetteAlpha(0.5f, 0);
    }
}
