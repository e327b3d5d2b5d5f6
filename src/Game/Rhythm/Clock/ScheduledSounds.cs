namespace Zomvara;

/// <summary>The sounds that were scheduled on beats. They can be called off, and they move when the song clock jumps.</summary>
public sealed class ScheduledSounds
{
    /// <summary>After a jump, a sound that should have started longer ago than this is left out.</summary>
    private const double MaxLateSeconds = 0.1;

    /// <summary>In the order in which they were scheduled.</summary>
    private readonly List<AudioSource> audiosourcesFromPlayBeat = [];

    /// <summary>Those that had been scheduled before the coming bar was prepared.</summary>
    private readonly HashSet<AudioSource> audiosourcesFromPlayBeatPrevBar = [];
    private readonly Dictionary<AudioSource, double> audioStartTimesFromPlayBeat = [];

    public void Add(AudioSource source, double startTime)
    {
        audiosourcesFromPlayBeat.Add(source);
        audioStartTimesFromPlayBeat[source] = startTime;
    }

    /// <summary>The song clock prepares a bar: what has ended is forgotten.</summary>
    public void OnPreBar()
    {
        foreach (var source in audiosourcesFromPlayBeat)
            if (!source.Exists())
                audioStartTimesFromPlayBeat.Remove(source);
        audiosourcesFromPlayBeat.RemoveAll(static source => !source.Exists());
        audiosourcesFromPlayBeatPrevBar.Clear();
        audiosourcesFromPlayBeatPrevBar.UnionWith(audiosourcesFromPlayBeat);
    }

    /// <param name="onlyComingBar">Keeps what belongs to the bars before it.</param>
    /// <param name="evenIfPlaying">Also cuts off sounds that have begun.</param>
    public void Stop(bool onlyComingBar, bool evenIfPlaying)
    {
        foreach (var source in audiosourcesFromPlayBeat)
        {
            if (!source.Exists() || onlyComingBar && audiosourcesFromPlayBeatPrevBar.Contains(source))
                continue;
            if (evenIfPlaying || !ZVUtils.IsActuallyPlayingNotJustScheduled(source))
                source.Stop();
        }
    }

    /// <summary>The song clock skipped so many seconds: sounds start that much earlier.</summary>
    public void MoveBack(double seconds, double now)
    {
        foreach (var source in audiosourcesFromPlayBeat)
        {
            if (!source.Exists())
                continue;
            if (ZVUtils.IsActuallyPlayingNotJustScheduled(source))
                source.Stop();
            var start = audioStartTimesFromPlayBeat[source] -= seconds;
            if (now > start - MaxLateSeconds)
                source.Stop();
            else if (source.isPlaying)
                source.SetScheduledStartTime(start);
        }
    }
}
