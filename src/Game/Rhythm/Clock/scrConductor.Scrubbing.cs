namespace Zomvara;

// Lets the song clock jump over whole bars. The song, the bars and everything that is scheduled move together.
public sealed partial class scrConductor
{
    private const int MaxScrubSteps = 100000;

    /// <summary>If a jump goes past the end of a song, the song stands this many seconds before its end.</summary>
    private const double SongEndMargin = 0.0001;

    /// <summary>The bar from which the last jump began; -1 before the first jump.</summary>
    public int lastBarScrubbed = -1;
    public int scrubDestination;
    public bool runningScrubToNextBar;

    /// <summary>The bar that the player sees now began while the song clock was jumping.</summary>
    public bool isScrubbingRefreshOnBar;
    private bool _isScrubbing;

    /// <summary>By how many seconds jumps have moved the song so far.</summary>
    private double skippedSeconds;

    /// <summary>The clock of pictures that take turns. Jumps move them as they move the song.</summary>
    public double filmTime => audioPos + skippedSeconds;

    /// <summary>When the running action was due on that clock. During a jump, that can be long ago.</summary>
    public double filmStart => filmTime - visualPos + (actionDue ?? visualPos);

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

    /// <summary>A level may leave out numbers.</summary>
    private int barAfterThis => barNumberToGo != 0 ? barNumberToGo : coming.number + 1;

    /// <summary>Jumps to the moment in which the next bar is prepared.</summary>
    public void ScrubToNextBar(bool finishHere = true, bool calledByScrub = false, bool scrubSong = true)
    {
        runningScrubToNextBar = true;
        lastBarScrubbed = coming.number;
        // The song, the bars and all that is pending move by the same time: up to the moment in which the next bar would be prepared.
        var destination = coming.TimeOf(coming.beats) - latency;
        var skipped = destination - audioPos;
        var song = currentSong.Exists() ? currentSong : null;
        var songMoves = song is not null && scrubSong ? MoveSong(song, destination, finishHere) : skipped;
        if (betweenPrebarAndBar)
            OnNewBar();
        if (song is not null)
            game?.StopActiveDialogue();
        if (scrubSong)
            skippedSeconds += skipped;
        scrExecuteOnCertainBeat.MoveBackBy(skipped, finishHere);
        scrExecuteOnPeriodicBeat.MoveBackBy(skipped);
        game?.MoveBackTimedActions(skipped);
        game?.MoveBackBeats(skipped);
        // A tag may have started another song in this bar, with a tempo of its own.
        if (currentSong.Exists() && currentSong != song)
            songMoves = scrubSong ? MoveSong(currentSong, coming.TimeOf(coming.beats) - latency, finishHere) : skipped;
        startOfSong -= songMoves;
        startOfLastPreActualBeat -= songMoves;
        CountPreBeats();
        startOfLastPrebar = audioPos;
        coming.start = audioPos + latency;
        seen.start -= skipped;
        // The beats that were skipped don't come any more.
        lastBeat = MathF.Max(0, MathF.Floor(currentBeat / VisualBeat) * VisualBeat);
        startOfLastBeatVisual = coming.start + calibration_v;
        game?.FinishScrubbingRooms();
        if (finishHere)
        {
            game?.RefreshRowsAfterScrub();
            // This sets the field and not the property, because the bar that the player sees still belongs to the jump.
            _isScrubbing = false;
        }
        playStyle = playStyleCache = PlayStyle.Normal;
        if (!finishHere || !calledByScrub)
            OnPreBar();
        runningScrubToNextBar = false;
    }

    /// <summary>Jumps to a bar. This takes some frames, in which no sound is heard.</summary>
    public IEnumerator<Wait> ScrubToBarNum(int barNum)
    {
        var steps = 0;
        var finished = false;
        Audio.Paused = true;
        try
        {
            scrubDestination = barNum;
            isScrubbing = true;
            while (coming.number < barNum && !finished)
            {
                var last = barNum == barAfterThis;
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
            Audio.Paused = game is { paused: true };
            _isScrubbing = false;
        }
        if (steps == 0)
            yield break;
        // During the jump, bars are prepared without all of their sounds. The last one is prepared again, because it will be played.
        if (!finished)
            barNumberToGo = coming.number;
        OnPreBar();
        game?.RepositionRowsAndStrips(instant: true);
    }

    /// <summary>Jumps to a bar at once.</summary>
    public void ScrubToBarNumNoCoroutine(int barNum)
    {
        scrubDestination = barNum;
        isScrubbing = true;
        for (var steps = 0; coming.number < barNum && CanScrubOn(steps); steps++)
        {
            ScrubToNextBar(barNum == barAfterThis);
            game?.RepositionRowsAndStrips(instant: true);
        }
        _isScrubbing = false;
    }

    /// <summary>Lets the song go on from the place that it would reach at this time. Returns by how many seconds it jumped.</summary>
    /// <param name="playsOn">False when the next jump follows at once.</param>
    private double MoveSong(AudioSource song, double destination, bool playsOn)
    {
        var startOfFile = startOfSong - songHeaderLengthDSpeedAdjusted - songHeaderLengthPrebar;
        var position = (destination - startOfFile) * ZVTime.speed;
        if (song.clip is { } clip)
            position = Math.Min(position, (double)clip.Samples / clip.Frequency - SongEndMargin);
        // In seconds, a float isn't exact to the sample after some minutes.
        var sample = (int)Math.Round(position * (song.clip?.Frequency ?? 0));
        if (playsOn)
            song.clip?.Prepare(sample);
        song.SetScheduledStartTime(audioPos);
        song.timeSamples = sample;
        return position / ZVTime.speed - (audioPos - startOfFile);
    }

    private bool CanScrubOn(int steps)
    {
        if (playStyle != PlayStyle.Normal)
            Log.Error("Cant exit loop. Play style is stuck");
        else if (steps >= MaxScrubSteps)
            Log.Error("More than 100k iterations. Something is wrong.");
        else
            return true;
        return false;
    }
}
