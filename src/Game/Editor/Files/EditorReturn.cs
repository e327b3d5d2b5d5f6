using System.Globalization;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Brings authors back to where they were, after their level was played outside the editor or the editor had to start again.</summary>
internal static class EditorReturn
{
    private const string Key = "editorReturn";

    /// <summary>A song that takes longer to load than this isn't waited for.</summary>
    private const float LongestLoadingSeconds = 10;

    /// <summary>Remembers the tab, the bar of the playhead, the first visible column of the level, and for how many players it is played.</summary>
    public static void Keep(scnEditor editor)
    {
        var bar = editor.model.document.bars.PositionAt(Playhead.Column).bar;
        var column = (int)(editor.model.grid.scrollX / editor.model.grid.cellWidth);
        var players = GC.twoPlayerMode ? 2 : 1;
        var place = string.Create(
            CultureInfo.InvariantCulture,
            $"{(int)editor.currentTab} {bar} {column} {players} {editor.openedFilePath}"
        );
        Preferences.SetForThisRun(Key, place);
    }

    /// <summary>Goes back there once, if it is the same level.</summary>
    /// <returns>False if the author comes from elsewhere.</returns>
    public static bool Follow(scnEditor editor)
    {
        var kept = Preferences.GetString(Key).Split(' ', 5);
        Preferences.DeleteKey(Key);
        if (kept.Length < 5)
            return false;
        if (kept[4] != editor.openedFilePath)
            return true;
        GC.twoPlayerMode = kept[3] == "2";
        if (editor.openedFilePath == "")
            return true;
        editor.model.place.tab = (Tab)int.Parse(kept[0], CultureInfo.InvariantCulture);
        editor.startBar = int.Parse(kept[1], CultureInfo.InvariantCulture);
        editor.model.document.Tell(EditorChange.Place);
        editor.StartRoutine(Scroll(int.Parse(kept[2], CultureInfo.InvariantCulture)));
        return true;

        IEnumerator<Wait> Scroll(int column)
        {
            var timeline = editor.timelineScript;
            var lines = timeline.scrollRect;
            var x = column * editor.model.grid.cellWidth;
            var latest = Time.unscaledTime + LongestLoadingSeconds;
            // The timeline gets its length at the end of the first frame, and that of the song when it is loaded.
            yield return Wait.Frame;
            timeline.ScrollTo(x, float.NaN, seconds: 0);
            var reached = lines.Offset.X;
            yield return Wait.Until(() => lines.content.width - lines.viewport.width >= x || Time.unscaledTime > latest);
            if (lines.Offset.X == reached)
                timeline.ScrollTo(x, float.NaN, seconds: 0);
        }
    }
}
