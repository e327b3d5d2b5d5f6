/*
 * Play restarts the source at a random pitch and starts a routine that destroys the object once
 * the source is silent. The source must be assigned, or fetched by SetDefaultValues, before that,
 * because Play does nothing without one.
 */
namespace Zomvara;

/// <summary>Plays a clip once and then removes its own object.</summary>
public sealed class SoundPlayer : Component
{
    private const float LookSeconds = 0.1f;

    public AudioSource? audiosrc;

    private Routine? endCheck;

    public void SetDefaultValues() => audiosrc = GetComponent<AudioSource>();

    public void Play(AudioClip clip, float volume) => Play(clip, volume, 1, 1);

    public void Play(AudioClip clip, float volume, float minPitch, float maxPitch)
    {
        if (!audiosrc.Exists())
            return;
        audiosrc.Stop();
        audiosrc.pitch = minPitch + (maxPitch - minPitch) * Random.Shared.NextSingle();
        audiosrc.clip = clip;
        audiosrc.volume = volume;
        audiosrc.Play();
        // Replaces the check that an earlier Play started, so that only one runs.
        StopRoutine(endCheck);
        endCheck = StartRoutine(DestroyAtEnd(audiosrc));
    }

    public void Stop() => audiosrc?.Stop();

    private IEnumerator<Wait> DestroyAtEnd(AudioSource source)
    {
        // The wait comes before the first look, so the object outlives even a very short clip by a
        // moment.
        do yield return Wait.RealSeconds(LookSeconds);
        while (source.isPlaying);
        gameObject.Destroy();
    }
}
