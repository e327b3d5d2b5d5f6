namespace Zomvara;

/// <summary>What has changed in the editor. Views redraw what they show of it, once at the end of the frame.</summary>
[Flags]
public enum EditorChange
{
    None = 0,

    /// <summary>Events came, went or have other values.</summary>
    Blocks = 1,

    /// <summary>Songs, tempo, the length of bars or the skipped beats of a row: what stands on the timeline may look or lie differently.</summary>
    Timing = 2,
    Rows = 4,
    Sprites = 8,
    Selection = 16,
    Palette = 32,

    /// <summary>The author went to another tab, page, row or decoration.</summary>
    Place = 64,

    /// <summary>An undo step was taken.</summary>
    Step = 128,

    /// <summary>Another level was opened.</summary>
    Level = 256,

    /// <summary>Floating texts: the events that advance them look or lie differently.</summary>
    Texts = 512,
    Bookmarks = 1024,

    /// <summary>Other types or rooms are shown on the Actions tab.</summary>
    Filter = 2048,

    /// <summary>What belongs to the whole level, other than its colours.</summary>
    Settings = 4096,

    Everything = Blocks | Timing | Rows | Sprites | Selection | Palette | Place | Texts | Bookmarks | Filter | Settings,
}
