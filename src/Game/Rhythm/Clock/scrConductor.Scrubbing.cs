namespace Zomvara;

// Jumps over whole bars: song, grid and all pending work move together.
public sealed partial class scrConductor
{
    private const int MostScrubSteps = 100000;

    /// <summary>How far before its end a song stands when the scrub went past it.</summary>
    private const double SongEndMargin = 0.0001;

    /// <summary>The bar at the last step; -1 before any.</summary>
    public int lastBarScrubbed = -1;
    public int scrubDestination;
    public bool runningScrubToNextBar;

    /// <summary>What isScrubbing was when the bar that is seen began.</summary>
    public bool isScrubbingRefreshOnBar;
    private bool _isScrubbing;

    public bool isScrubbing
    {
        get => _isScrubbing;
        set
        {
            _isScrubbing = value;
            if (value)
                isScrubbingRefreshOnBar = true;
        }
    }

    /// <summary>Jumps to the next pre-bar.</summary>
    public void ScrubToNextBar(bool finishHere = true, bool calledByScrub = false, bool scrubSong = true)
    {
        runningScrubToNextBar = true;
        lastBarScrubbed = barNumber;
        if (betweenPrebarAndBar)
            crotchetRefreshOnlyOnBar = crotchet;
        var bar = BeatToTime(crotchetsPerBar);
        if (currentSong.Exists())
        {
            var header = songHeaderLengthDSpeedAdjusted + songHeaderLengthPrebar;
            var position = (startOfLastPrebar - (startOfSong - header) + bar) * ZVTime.speed;
            if (scrubSong)
            {
                if (currentSong.clip is { } clip && clip.Length < position)
                    position = clip.Length - SongEndMargin;
                currentSong.SetScheduledStartTime(audioPos);
                currentSong.time = (float)position;
            }
            if (betweenPrebarAndBar)
                OnNewBar();
            game?.StopActiveDialogue();
            MoveBackPending(startOfLastPrebar + bar - audioPos, bar, finishHere);
            startOfSong = audioPos - position / ZVTime.speed + header;
        }
        else
        {
            var skipped = startOfLastPrebar + bar - audioPos;
            if (betweenPrebarAndBar)
                OnNewBar();
            MoveBackPending(skipped, skipped, finishHere);
        }
        startOfLastPrebar = audioPos;
        startOfNextBar = audioPos + latency;
        startOfLastBeatVisual = startOfNextBar + calibration_v;
        game?.FinishScrubbingRooms();
        if (finishHere)
        {
            game?.RefreshRowsAfterScrub();
            // The field alone: the bar that is seen was scrubbed.
            _isScrubbing = false;
        }
        playStyle = playStyleCache = PlayStyle.Normal;
        if (!finishHere || !calledByScrub)
            OnPreBar();
        runningScrubToNextBar = false;
    }

    /// <summary>Jumps to a bar over a few frames, in silence.</summary>
    public IEnumerator<Wait> ScrubToBarNum(int barNum)
    {
        var steps = 0;
        var finished = false;
        Audio.Paused = true;
        try
        {
            scrubDestination = barNum;
            isScrubbing = true;
            while (barNumber < barNum && !finished)
            {
                var last = barNum == barNumber + 1;
                ScrubToNextBar(last, calledByScrub: true);
                if (!CanScrubOn(steps++))
                    break;
                finished = last;
                var songStartedHere = justPlayedSongInThisBar;
                if (songStartedHere)
                    yield return Wait.Frame;
                if (last)
                    yield return Wait.Frame;
                else
                    game?.RepositionRowsAndStrips(instant: true);
            }
        }
        finally
        {
            Audio.Paused = false;
            _isScrubbing = false;
        }
        if (steps == 0)
            yield break;
        // The bar that was reached is prepared to be played; a scrub that ended early has prepared it for scrubbing only.
        if (!finished)
            barNumberToGo = barNumber;
        OnPreBar();
        game?.RepositionRowsAndStrips(instant: true);
    }

    /// <summary>Jumps to a bar within this call.</summary>
    public void ScrubToBarNumNoCoroutine(int barNum)
    {
        scrubDestination = barNum;
        isScrubbing = true;
        for (var steps = 0; barNumber < barNum && CanScrubOn(steps); steps++)
        {
            ScrubToNextBar(barNum == barNumber + 1);
            game?.RepositionRowsAndStrips(instant: true);
        }
        _isScrubbing = false;
    }

    private static void MoveBackPending(double time, double beatTime, bool andPlay)
    {
        scrExecuteOnCertainBeat.MoveBackBy(time, andPlay);
        game?.MoveBackTimedActions(beatTime);
        game?.MoveBackBeats(beatTime);
    }

    private bool CanScrubOn(int steps)
    {
        if (playStyle != PlayStyle.Normal)
            Log.Error("Cant exit loop. Play style is stuck");
        else if (steps >= MostScrubSteps)
            Log.Error("More than 100k iterations. Something is wrong.");
        else
            return true;
        return false;
    }
}
