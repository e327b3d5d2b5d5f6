namespace Zomvara;

// Lets the bars wait, repeat or jump while the music goes on.
public sealed partial class scrConductor
{
    public PlayStyle playStyle;

    /// <summary>The style that begins when the next bar is prepared.</summary>
    public PlayStyle playStyleCache;

    /// <summary>After this many bars the style is normal again.</summary>
    public int playStyleTempCounter;

    /// <summary>The last change that was asked for. It is Default before the first one.</summary>
    public PlayStyleChange unfreezeBehaviour;

    /// <summary>The bar to which the last preparation jumped, or 0. If the preparation is undone, the jump has to be made again.</summary>
    private int jumpOfPreBar;

    /// <summary>The frame in which a bar began at once, before its time.</summary>
    private int frameOfJump = -1;

    /// <summary>
    /// A second bar wants to begin at once in the same frame, and gets the next one. Each of them can ask for several others, so the frame would
    /// not end.
    /// </summary>
    private bool jumpsInNextFrame;
    public int loopBetweenStart;
    public int loopBetweenEnd;

    public void Freeze(PlayStyleChange unfreeze) => SetPlayStyle(unfreeze);

    /// <summary>Repeats the bars from the first to the second number.</summary>
    public void FreezeLoopBetween(int loopStart, int loopEnd)
    {
        if (isScrubbing)
            return;
        loopBetweenStart = loopStart;
        loopBetweenEnd = loopEnd;
        playStyleCache = PlayStyle.LoopBetween;
        unfreezeBehaviour = PlayStyleChange.OnNextBar;
    }

    public void SetPlayStyle(PlayStyleChange changeStyle, bool forceFix = false)
    {
        if (isScrubbingRefreshOnBar || changeStyle == PlayStyleChange.None)
            return;
        if (changeStyle == PlayStyleChange.Normal)
            changeStyle = PlayStyleChange.OnNextBar;
        if (changeStyle == PlayStyleChange.Default)
            changeStyle = unfreezeBehaviour;
        else
            unfreezeBehaviour = changeStyle;
        if (changeStyle == PlayStyleChange.Default)
            throw new InvalidOperationException("undefined PlayStyleChange");

        var target = changeStyle switch
        {
            PlayStyleChange.Loop => PlayStyle.Loop,
            PlayStyleChange.BeatLoopOnly => PlayStyle.BeatLoopOnly,
            PlayStyleChange.Prolong => PlayStyle.Prolong,
            PlayStyleChange.ProlongOneBar => PlayStyle.ProlongOneBar,
            _ => PlayStyle.Normal,
        };
        // If the coming bar was already prepared in the old style, this is undone and the bar is prepared again.
        var redo = betweenPrebarAndBar && (target != playStyle || forceFix);
        if (redo)
            UndoPreBar();
        Change(changeStyle);
        if (!redo || changeStyle == PlayStyleChange.ScrubToNext)
            return;
        if (target is PlayStyle.Prolong or PlayStyle.ProlongOneBar)
        {
            // The times of the bars move back by one bar, so that the current bar runs once more.
            betweenPrebarAndBar = false;
            startOfLastPrebar -= seen.length;
            coming.start -= seen.length;
            return;
        }
        playStyle = target;
        // The level prepares the bar as it did the first time: a style that it asks for meanwhile begins with the bar after.
        betweenPrebarAndBar = false;
        OnPreBar();
    }

    private void JumpFromLastFrame()
    {
        if (!jumpsInNextFrame)
            return;
        jumpsInNextFrame = false;
        SetPlayStyle(PlayStyleChange.ExtraImmediately, forceFix: true);
    }

    private void UndoPreBar()
    {
        game?.StopBeats(killHalfwayPlayingSounds: false, barNumberMonotonic);
        foreach (var action in executes)
            if (action is scrExecuteOnCertainBeat { scheduledBar: var bar } && bar == barNumberMonotonic)
                action.Remove();
        TakeBackSongs();
        if (barNumberToGo == 0)
            barNumberToGo = jumpOfPreBar;
        coming.number = seen.number;
        coming.changes.Clear();
        crotchetsPerBar = seen.beats;
        SetBPM(seen.changes.Count > 0 ? seen.newestChange : seen.bpm, adjustForSpeed: false);
        coming.length = seen.length;
    }

    private void Change(PlayStyleChange change)
    {
        switch (change)
        {
            case PlayStyleChange.Immediately:
                playStyleCache = PlayStyle.Normal;
                if (!betweenPrebarAndBar)
                    StartBarCycle(latency);
                break;
            case PlayStyleChange.ExtraImmediately:
                playStyleCache = PlayStyle.Normal;
                if (betweenPrebarAndBar)
                    break;
                if (frameOfJump == Time.frameCount)
                {
                    jumpsInNextFrame = true;
                    break;
                }
                frameOfJump = Time.frameCount;
                StartBarCycle(0);
                OnNewBar();
                TakeOverBar();
                break;
            case PlayStyleChange.OnNextBar:
                playStyleCache = PlayStyle.Normal;
                break;
            case PlayStyleChange.Loop:
                playStyleCache = PlayStyle.Loop;
                break;
            case PlayStyleChange.BeatLoopOnly:
                playStyleCache = isScrubbing ? PlayStyle.Normal : PlayStyle.BeatLoopOnly;
                break;
            case PlayStyleChange.Prolong:
                playStyleCache = PlayStyle.Prolong;
                break;
            case PlayStyleChange.ProlongOneBar:
                // The bar is prepared twice from now on, and the first time is left out.
                playStyle = PlayStyle.Prolong;
                playStyleCache = PlayStyle.Normal;
                playStyleTempCounter = 2;
                break;
            case PlayStyleChange.ScrubToNext:
                playStyle = playStyleCache = PlayStyle.Normal;
                if (!isScrubbing)
                    ScrubToNextBar(finishHere: true, calledByScrub: false, scrubSong: false);
                break;
        }
    }

    /// <summary>
    /// Lets the next bar begin after this many seconds, whatever was planned. The next song doesn't have to fit the bars before it.
    /// </summary>
    private void StartBarCycle(float lead)
    {
        playStyle = PlayStyle.Normal;
        coming.start = audioPos + lead;
        startOfLastPrebar = coming.start - latency;
        startOfLastBeatVisual = coming.start + calibration_v;
        forceNoSync = true;
        if (!isScrubbing)
            OnPreBar();
    }
}
