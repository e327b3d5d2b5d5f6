/*
 * Shows a text on the status sign at this event's beat: it is cut at each '|', pieces in double
 * square brackets are replaced by the string of that key, and the joined result goes to the sign
 * with its length in seconds.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ShowStatusSign
{
    private const string KeyBegins = "[[",
        KeyEnds = "]]";

    public override void Run()
    {
        if (conductor.isScrubbing)
            return;
        var shown = string.Concat((text ?? "").Split('|').Select(Translated));
        var seconds = useBeats ? conductor.DurationBeatsToTime(beat - 1, duration) : duration;
        RunOnBeat(() =>
            game.statusText.SetStatusText(game.currentLevel.WithValues(shown), null, seconds, narrate || Narration.SpeaksAllOfLevel)
        );
    }

    private static string Translated(string piece) =>
        piece.StartsWith(KeyBegins, StringComparison.Ordinal)
        && piece.EndsWith(KeyEnds, StringComparison.Ordinal)
        && piece.Length >= KeyBegins.Length + KeyEnds.Length
            ? ZVString.Get(piece[KeyBegins.Length..^KeyEnds.Length])
            : piece;
}
