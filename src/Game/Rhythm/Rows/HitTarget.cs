namespace Zomvara;

/// <summary>The paper frame that the press should print into. It opens on every beat, bursts on a good hit, and shows only its corners on a bad one.</summary>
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

    /// <summary>A beat is held in it.</summary>
    public void Hold()
    {
        frame.Play("open");
        frame.Pause();
    }

    /// <summary>What shows on this cloth: neither yellow on yellow nor red on red.</summary>
    public void SetCloth(RowTones tones)
    {
        frame.sheet = Resources.LoadSheet(tones.IsYellow ? "Row/TargetRed" : "Row/Target");
        burst.sheet = Resources.LoadSheet(tones.IsYellow ? "Row/BurstRed" : "Row/Burst");
        frame.Play("rest");
    }
}
