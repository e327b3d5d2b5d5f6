namespace Zomvara;

// Sceneries that several scenes share.
public static partial class ZVUtils
{
    /// <summary>The first room is a classroom in two tones, with drifting notes on its wall and dark corners.</summary>
    public static void ShowTutorialTheme(Color notesColor, Color backgroundColor)
    {
        const float drift = -0.1f;
        var vfx = ZVBase.Vfx;
        vfx.AddBg("many_notes_tile", drift, drift).SetColor(notesColor);
        AddClassroom(notesColor, backgroundColor);
        vfx.BgColor(backgroundColor, 0);
        vfx.SetVignette(true, 0);
        vfx.SetVignetteAlpha(0.5f, 0);
    }

    /// <summary>The floor, the board and other things of a classroom, over what was added before.</summary>
    public static Background[] AddClassroom(Color lines, Color ground) =>
        [ZVBase.Vfx.AddBgSingle("Lesson_Ground").SetColor(ground), ZVBase.Vfx.AddBgSingle("Lesson_Lines").SetColor(lines)];
}
