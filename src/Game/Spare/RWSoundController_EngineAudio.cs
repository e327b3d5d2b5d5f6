namespace Zomvara.RozezoZideruzedori;

/// <summary>The clock of all sounds. Their volume is that of the mixer's groups.</summary>
public sealed class RWSoundController_EngineAudio : RWSoundController
{
    public override double Clock => Audio.Time;

    public override float Volume
    {
        set { }
    }

    public override void Setup() { }
}
