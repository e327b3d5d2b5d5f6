namespace Zomvara.RozezoZideruzedori;

/// <summary>
/// Plays a sound on the mixer's own clock, to the sample. Audio sources whose sound has ended are used again, so that a click takes no new
/// memory.
/// </summary>
public sealed class RWSoundHandler_Vantle(Component context, RWSoundController_Vantle controller) : RWSoundHandler(context)
{
    private readonly List<AudioSource> scheduled = [];
    private GameObject holder = null!;
    private AudioSource main = null!;
    private AudioClip? clip;
    private float volume;
    private float pan;

    public override float Volume
    {
        get => volume;
        set
        {
            volume = value;
            ApplyVolume();
        }
    }

    public override float Pan
    {
        get => pan;
        set
        {
            pan = value;
            main.panStereo = value;
        }
    }

    public override void Setup(AudioClip? audioClip, float volume, float pan, Transform? soundsParent)
    {
        clip = audioClip;
        holder = MakeObject(audioClip, soundsParent, o => main = AddSource(o));
        controller.Add(this);
        Volume = volume;
        Pan = pan;
    }

    public override void Play() => main.Play();

    public override void Schedule(double time)
    {
        var source = FindIdle();
        source.volume = volume * controller.MasterVolume;
        source.panStereo = pan;
        source.PlayScheduled(controller.ToMixerTime(time));
    }

    public override void Unschedule()
    {
        foreach (var source in scheduled)
            source.Stop();
    }

    /// <summary>Sounds that were scheduled before keep the volume of the sound, but not that of all sounds.</summary>
    internal void ApplyVolume() => main.volume = volume * controller.MasterVolume;

    private AudioSource FindIdle()
    {
        foreach (var source in scheduled)
            if (!source.isPlaying)
                return source;
        var added = AddSource(holder);
        scheduled.Add(added);
        return added;
    }

    private AudioSource AddSource(GameObject holder) => holder.AddComponent<AudioSource>(s => s.clip = clip);
}
