namespace Zomvara;

// What happens to pending work when beats stop or the song clock jumps.
public partial class scnGame
{
    private const double LateSeconds = 0.1;

    /// <summary>Stops all beats and their sounds, or (bar not -1) those of one bar.</summary>
    public void StopBeats(bool killHalfwayPlayingSounds, int bar)
    {
        foreach (var row in rows)
        {
            if (row.ent is not { } drawn)
                continue;
            foreach (var box in drawn.classicRowController.beatboxes)
                box.Flatten();
            drawn.oneshotRowController.FlattenWaves();
            drawn.subdivisionSpotlightController.Kill();
        }
        for (var i = beats.Count - 1; i >= 0; i--)
            if (i < beats.Count)
                beats[i].DestroyBeat(killSounds: true, killHalfwayPlayingSounds, cutHeldSounds: true, bar);
        foreach (var source in conductor.audiosourcesFromPlayBeat)
        {
            if (!source.Exists() || bar != -1 && conductor.audiosourcesFromPlayBeatPrevBar.Contains(source))
                continue;
            if (killHalfwayPlayingSounds || !ZVUtils.IsActuallyPlayingNotJustScheduled(source))
                source.Stop();
        }
    }

    /// <summary>The song clock skipped so many seconds of song.</summary>
    public void MoveBackBeats(double time)
    {
        foreach (var beat in beats.ToArray())
            beat.MoveBackBy(time);
        foreach (var source in conductor.audiosourcesFromPlayBeat)
        {
            if (!source.Exists())
                continue;
            if (ZVUtils.IsActuallyPlayingNotJustScheduled(source))
                source.Stop();
            var start = conductor.audioStartTimesFromPlayBeat[source] -= time;
            // A sound that can no longer start in time is left out.
            if (conductor.audioPos > start - LateSeconds)
                source.Stop();
            else if (source.isPlaying)
                source.SetScheduledStartTime(start);
        }
    }

    /// <summary>Rows look as the events that were skipped left them.</summary>
    public void RefreshRowsAfterScrub()
    {
        RefreshRowPlayersScrub();
        RefreshBeatSkipAesthetics();
        RefreshSyncopationAesthetics();
        RepositionRowsAndStrips(instant: true);
    }
}
