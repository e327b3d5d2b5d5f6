namespace Zomvara.Engine;

/// <summary>The interface's part of the frame.</summary>
public static class InterfaceSystem
{
    /// <summary>Brings the layout up to date, after all steps of the frame and before the cameras draw.</summary>
    internal static void Layout()
    {
        GlyphAtlas.Shared.BeginFrame();
        DebugLabels.Update();
        UILayout.Update();
    }

    internal static void Reset()
    {
        EventSystem.ResetStatics();
        DebugLabels.ResetStatics();
        UILayout.ResetStatics();
        Canvas.ResetStatics();
        KeyRepeat.ResetStatics();
        Theme.ResetStatics();
        Fonts.ResetStatics();
        GlyphAtlas.ResetStatics();
    }
}
