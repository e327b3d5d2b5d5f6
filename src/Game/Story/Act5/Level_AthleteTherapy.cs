using System.Numerics;

namespace Zomvara;

/// <summary>Lucky can hold anything; letting go is the exercise. Whoever holds on for longer overhears what is said in the gym.</summary>
public sealed class Level_AthleteTherapy(ZVLevelData data) : LevelBase(data)
{
    private const string ReleaseSound = "sndExplodeNewv1_Highpass";
    private const float ReleaseVolume = 0.3f;
    private const float RummageAfterSeconds = 2.3f;
    private const float RummageFadeSeconds = 0.15f;
    private const int MomentsToOverhear = 3;

    private AudioSource? hitSound;
    private double hitTime;
    private BungeeRope rope = null!;

    /// <summary>In seconds since the scene was loaded.</summary>
    private double timerDestination;
    private string tagToRunAfterTimer = "";
    private AudioSource? rummageSound;
    private int eavesdroppingProgress;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        rope = LoadPublicPrefab("BungeeRope/BungeeRope").GetComponent<BungeeRope>()!;
        ShowRope(false);
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        if (conductor.barNumber != 1)
            return;
        foreach (var row in game.rows)
            row.ent?.playerParticle.transform.localScale = Vector3.Zero;
    }

    /// <summary>What was held bursts when it should be let go.</summary>
    public override void OnHeldPress(HitType hitType, Beat beat)
    {
        hitTime = beat.releaseTime;
        hitSound = conductor.PlayAbs(ReleaseSound, hitTime, ReleaseVolume);
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType == HitType.JustMiss && conductor.audioPos < hitTime)
            hitSound?.Stop();
    }

    public override void Update()
    {
        if (tagToRunAfterTimer == "" || game.gameObject.scene.timeSinceLoad < timerDestination)
            return;
        var tag = tagToRunAfterTimer;
        tagToRunAfterTimer = "";
        RunEventWithTag(tag);
    }

    [LevelCall]
    public void MoveRope(float x, float y) => rope.transform.position = new Vector3(x, y, 0);

    /// <summary>Shows or hides the rope. While it is in the light, the curtain behind it is dark.</summary>
    [LevelCall]
    public void ShowRope(bool show)
    {
        rope.gameObject.SetActive(show);
        game.rooms[0].athleteWard?.physioDarkCurtain.gameObject.SetActive(show);
    }

    [LevelCall]
    public void ScheduleRummageSound() =>
        Timer.Add(() => rummageSound = scrConductor.PlayImmediately("sndStretchRummage"), RummageAfterSeconds);

    [LevelCall]
    public void FadeRummageSound() => rummageSound?.DOFadeStop(RummageFadeSeconds);

    /// <summary>Nothing that was laid has to be pressed or let go any more. Sounds that are scheduled still play.</summary>
    [LevelCall]
    public void KillBeats()
    {
        foreach (var row in game.rows)
            row.playerBox?.DropHold();
        foreach (var beat in game.beats.ToArray())
            beat.DestroyBeat(killSounds: false, evenIfHalfwayPlaying: true, cutHeldSounds: true);
    }

    /// <summary>Runs the events of a tag after so many beats. There is one timer, and the last call counts.</summary>
    [LevelCall]
    public void StartTimer(float beats, string tagToRun)
    {
        timerDestination = game.gameObject.scene.timeSinceLoad + conductor.DurationBeatsToTime(beats);
        tagToRunAfterTimer = tagToRun;
    }

    [LevelCall]
    public void IncrementEavesdroppingProgress() => eavesdroppingProgress++;

    [LevelCall]
    public void TryGrantEavesdroppingAchievement()
    {
        // Players' own levels can use this class, but earn nothing.
        if (eavesdroppingProgress == MomentsToOverhear && game.changesStory)
            Persistence.UnlockAchievement(Achievement.Eavesdropping, storeStats: true);
    }
}
