namespace Zomvara;

// Bars that wait, repeat or jump while the music goes on.
public sealed partial class scrConductor
{
    public PlayStyle playStyle;

    /// <summary>Becomes the style at the next pre-bar.</summary>
    public PlayStyle playStyleCache;

    /// <summary>So many pre-bars until the style is normal again.</summary>
    public int playStyleTempCounter;

    /// <summary>The change that was asked for last; Default before any.</summary>
    public PlayStyleChange unfreezeBehaviour;

    /// <summary>The jump that the last pre-bar took, 0 for none: it is due again when that pre-bar is taken back.</summary>
    private int jumpOfPreBar;
    public int loopBetweenStart;
    public int loopBetweenEnd;

    public void Freeze(PlayStyleChange unfreeze) => SetPlayStyle(unfreeze);

    /// <summary>Repeats these bars.</summary>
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
        // The coming bar was prepared in the old style already: that is taken back.
        var redo = betweenPrebarAndBar && (target != playStyle || forceFix);
        if (redo)
            TakeBackPreBar();
        Change(changeStyle);
        if (!redo || changeStyle == PlayStyleChange.ScrubToNext)
            return;
        if (target is PlayStyle.Prolong or PlayStyle.ProlongOneBar)
        {
            // The grid steps back, so that the current bar runs once more.
            betweenPrebarAndBar = false;
            startOfLastPrebar -= barLengthRefreshOnBar;
            startOfNextBar -= barLengthRefreshOnBar;
            return;
        }
        playStyle = target;
        OnPreBar();
    }

    private void TakeBackPreBar()
    {
        game?.StopBeats(killHalfwayPlayingSounds: false, barNumberMonotonic);
        barNumber = barNumberUpdateOnBar;
        if (barNumberToGo == 0)
            barNumberToGo = jumpOfPreBar;
        bpmChangesInBar = [];
        crotchetsPerBar = crotchetsPerBarOnBar;
        SetBPM(bpmChangesInBarRefreshOnBar.Count > 0 ? newestBPMChangeOnBar : 60 / crotchetRefreshOnlyOnBar, adjustForSpeed: false);
        barLength = barLengthRefreshOnBar;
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
                // The first of the two pre-bars is the one that is left out.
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

    /// <summary>The next bar begins after this lead, whatever the grid said; a song that follows starts afresh.</summary>
    private void StartBarCycle(float lead)
    {
        playStyle = PlayStyle.Normal;
        startOfNextBar = audioPos + lead;
        startOfLastPrebar = startOfNextBar - latency;
        startOfLastBeatVisual = startOfNextBar + calibration_v;
        forceNoSync = true;
        if (!isScrubbing)
            OnPreBar();
    }
}
