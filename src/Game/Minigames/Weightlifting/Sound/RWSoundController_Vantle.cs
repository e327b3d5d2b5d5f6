namespace Zomvara.RozezoZideruzedori;

/// <summary>The clock of the mixer, counted from the start of the scene. Its sounds go past the mixer's groups and have a volume of their own.</summary>
public sealed class RWSoundController_Vantle : RWSoundController
{
    private readonly List<RWSoundHandler_Vantle> sounds = [];
    private double start;
    private float volume = 1;

    public override double Clock => Audio.Time - start;

    public override float Volume
    {
        set
        {
            volume = value;
            foreach (var sound in sounds)
                sound.ApplyVolume();
        }
    }

    internal float MasterVolume => volume;

    public override void Setup() => start = Audio.Time;

    internal void Add(RWSoundHandler_Vantle sound) => sounds.Add(sound);

    internal double ToMixerTime(double time) => start + time;
}
