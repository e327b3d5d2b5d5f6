/*
 * Keeps one main audio source for immediate play and for the sound's settings, and adds a copy of
 * it for each scheduled start. Setup must come first, because the other members all read the main
 * source. A copy stays in the list until its own routine removes it or Unschedule clears them all
 * together.
 */
namespace Zomvara.RozezoZideruzedori;

/// <summary>Plays a sound through the mixer's groups. Each scheduled start has an audio source of its own, which is removed afterwards.</summary>
public sealed class RWSoundHandler_EngineAudio(Component context) : RWSoundHandler(context)
{
    private const double SecondsUntilRemoved = 0.1;

    public AudioSource audioSource = null!;
    public List<AudioSource> activeAudioSources = [];

    /// <summary>
    /// A copy takes volume and pan when it is scheduled, so a later change reaches only the main
    /// source.
    /// </summary>
    public override float Volume
    {
        get => audioSource.volume;
        set => audioSource.volume = value;
    }

    public override float Pan
    {
        get => audioSource.panStereo;
        set => audioSource.panStereo = value;
    }

    public override void Setup(AudioClip? audioClip, float volume, float pan, Transform? soundsParent) =>
        MakeObject(audioClip, soundsParent, holder => audioSource = AddSource(holder, audioClip, volume, pan));

    public override void Play() => audioSource.Play();

    public override void Schedule(double time)
    {
        var copy = AddSource(audioSource.gameObject, audioSource.clip, Volume, Pan);
        copy.PlayScheduled(time);
        activeAudioSources.Add(copy);
        // The difference gives a delay only if the time is on the scale of Audio.Time, as
        // PlayScheduled gets it too.
        context.StartRoutine(Remove(copy, time - Audio.Time));
    }

    public override void Unschedule()
    {
        // The routines stop first, or they would later destroy copies that are already gone.
        context.StopAllRoutines();
        foreach (var copy in activeAudioSources)
            if (copy.Exists())
                copy.Destroy();
        activeAudioSources.Clear();
        audioSource.Stop();
    }

    private static AudioSource AddSource(GameObject holder, AudioClip? clip, float volume, float pan) =>
        holder.AddComponent<AudioSource>(s =>
        {
            s.clip = clip;
            s.outputGroup = ZVUtils.GetMixerGroup(MixerPath.Master);
            s.volume = volume;
            s.panStereo = pan;
        });

    private IEnumerator<Wait> Remove(AudioSource copy, double secondsUntilStart)
    {
        // A clip of 0.5 s that starts in 0.2 s is removed after 0.8 s.
        yield return Wait.RealSeconds((copy.clip?.Length ?? 0) + secondsUntilStart + SecondsUntilRemoved);
        activeAudioSources.Remove(copy);
        copy.Destroy();
    }
}
