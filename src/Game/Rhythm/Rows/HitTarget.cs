namespace Zomvara;

/// <summary>
/// The paper frame that marks where the press should land. It opens on each beat, bursts on a good hit, and shows only its corners on a bad
/// one.
/// </summary>
public sealed class HitTarget : InvisibleEntity
{
    public SpriteAnimator frame = null!;
    public SpriteAnimator burst = null!;

    public override void OnBeat()
    {
        base.OnBeat();
        if (frame.clip?.name is null or "rest")
            frame.Play("rest");
    }

    public void Answer(bool good)
    {
        frame.Play(good ? "open" : "beside");
        if (good)
            burst.Play("hit");
    }

    /// <summary>A beat is held now, and the frame stays closed.</summary>
    public void Hold()
    {
        frame.Play("open");
        frame.Pause();
    }

    /// <summary>Nothing is held any more, and nobody judges it.</summary>
    public void Rest() => frame.Play("rest");

    /// <summary>Chooses colours that can be seen on this cloth: no yellow on yellow, and no red on red.</summary>
    public void SetCloth(RowTones tones)
    {
        frame.sheet = Resources.LoadSheet(tones.IsYellow ? "Row/TargetRed" : "Row/Target");
        burst.sheet = Resources.LoadSheet(tones.IsYellow ? "Row/BurstRed" : "Row/Burst");
        Rest();
    }
}
