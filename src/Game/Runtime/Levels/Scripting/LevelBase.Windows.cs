namespace Zomvara;

// What levels may change in the dance of their windows beside its events
public partial class LevelBase
{
    /// <summary>While the windows rest, the level plays in the game's one window.</summary>
    [LevelCall]
    public void RestWindows(bool rest)
    {
        // The curtain before a checkpoint belongs to the one window, although the song clock passes a dance on its way.
        if (rest || editorMode || !conductor.isScrubbing)
            game.windowChoreographer?.Rest(rest);
    }

    /// <summary>The window dances as it would so many beats later.</summary>
    [LevelCall]
    public void SetWindowDanceTimeShift(int room, float shiftBeats, float easeBeats, string easeStr)
    {
        if (game.windowChoreographer?.dancers.ElementAtOrDefault(room) is not { } dancer)
            return;
        var seconds = conductor.DurationBeatsToTime(MathF.Abs(shiftBeats));
        dancer.SetTimeShift(
            MathF.CopySign(seconds, shiftBeats),
            conductor.DurationBeatsToTime(easeBeats),
            ZVUtils.ParseEnum<Ease>(easeStr)
        );
    }

    /// <summary>Whether a window that wraps comes back at the other side.</summary>
    [LevelCall]
    public void ToggleWindowDanceWrap(int room, bool vertical, bool wrap)
    {
        if (game.windowChoreographer?.dancers.ElementAtOrDefault(room) is not { } dancer)
            return;
        if (vertical)
            dancer.forceNoYWrap = !wrap;
        else
            dancer.forceNoXWrap = !wrap;
    }
}
