namespace Zomvara.RozezoZideruzedori;

/// <summary>A sound of the weightlifting game that must come at an exact time. Its handler can be replaced by another back end.</summary>
public sealed class RWSound : ZVBase
{
    public Transform? soundsParent;
    public AudioClip? audioClip;
    public float volume = 1;
    public float pan;
    public RWSoundHandler? handler;

    public float Volume
    {
        get => handler?.Volume ?? volume;
        set
        {
            volume = value;
            if (handler is not null)
                handler.Volume = value;
        }
    }

    public float Pan
    {
        get => handler?.Pan ?? pan;
        set
        {
            pan = value;
            if (handler is not null)
                handler.Pan = value;
        }
    }

    public static RWSound Make(Transform parent, string sound, float volume, float pan) =>
        new GameObject(sound, parent).AddComponent<RWSound>(s =>
        {
            s.soundsParent = s.transform;
            s.audioClip = AudioManager.Instance?.FindOrLoadAudioClip(sound);
            s.volume = volume;
            s.pan = pan;
        });

    /// <param name="controller">The clock on which the sound is scheduled.</param>
    public void Setup(RWSoundController_Vantle controller)
    {
        handler = new RWSoundHandler_Vantle(this, controller);
        handler.Setup(audioClip, volume, pan, soundsParent);
    }

    public void Play() => handler?.Play();

    public void Schedule(double time) => handler?.Schedule(time);

    public void Unschedule() => handler?.Unschedule();
}
