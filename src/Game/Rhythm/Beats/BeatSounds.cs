namespace Zomvara;

/// <summary>The sounds that were scheduled for one beat. If the beat ends early, they stop with it.</summary>
public sealed class BeatSounds
{
    private readonly List<AudioSource> audioSources = [];

    /// <summary>The sounds of pulses that are held.</summary>
    private readonly List<AudioSource> audsrcHoldSounds = [];

    /// <summary>The roll that is heard while the player holds the beat.</summary>
    public AudioSource? audsrcDrumRoll;

    /// <summary>The clap at the moment in which the player should release the beat.</summary>
    public AudioSource? audsrcReleaseClap;

    public void Add(AudioSource source) => audioSources.Add(source);

    public void AddHeldPulse(AudioSource source) => audsrcHoldSounds.Add(source);

    /// <summary>Stops everything except the roll and the clap.</summary>
    /// <param name="evenIfPlaying">Also cuts off sounds that have begun.</param>
    public void Stop(bool evenIfPlaying)
    {
        foreach (var source in audioSources)
            if (
                source != audsrcDrumRoll
                && source != audsrcReleaseClap
                && source.Exists()
                && (evenIfPlaying || !ZVUtils.IsActuallyPlayingNotJustScheduled(source))
            )
                source.Stop();
    }

    /// <summary>Stops everything that belongs to holding the beat.</summary>
    public void CutOffHeldSounds()
    {
        Stop(audsrcDrumRoll);
        Stop(audsrcReleaseClap);
        foreach (var source in audsrcHoldSounds)
            Stop(source);
        audsrcHoldSounds.Clear();

        static void Stop(AudioSource? source)
        {
            if (source.Exists())
                source.Stop();
        }
    }
}
