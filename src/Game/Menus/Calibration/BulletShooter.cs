/*
 * Fires one bullet a beat at a heart while a song plays, and lets the player shift the heart
 * sideways by a few units. OnStart fixes the positions, starts the song and sets the first beat;
 * OnFrameEnd then advances a smoothed clock, shoots when that clock passes the next beat and
 * removes bullets that have reached the heart. A Bullet moves itself by the birth time and border
 * that Shoot hands it, so moving the heart changes the moment of the hit and not the flight.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>
/// Tries out how late the player sees the picture: bullets fly into a heart on the beat, and the player moves the heart until it is hit in
/// time.
/// </summary>
public sealed class BulletShooter : ZVBase
{
    public const int MaxBullets = 10;
    public const float Rate = 1;
    /// <summary>
    /// Units to either side; at a speed of 300, 10 units are about 0.033 seconds of flight.
    /// </summary>
    public const float offsetLimit = 10;
    private const float Distance = 200;
    private const float FlashSeconds = 4;
    private const int Bpm = 88;
    private const int FirstKick = 5;
    private const int LastKick = 49;

    /// <summary>Units a second.</summary>
    public static float bulletSpeed = 300;

    public Template bulletPrefab = null!;
    public Text timer = null!;
    public SheetSprite heart = null!;

    private readonly List<Bullet> mBullets = [];
    private float mInitialHeartPosX;
    private float mOffsetHeartPosX;
    private float mHeartExtentsX;
    private double mNextBeat;
    private double mAudioPos;
    private double mLastReportedPlayheadPosition;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics() => bulletSpeed = 300;

    /// <summary>
    /// Stays where the heart first stood: bullets are timed to this border, and the hit test alone
    /// adds the player's offset.
    /// </summary>
    private float LeftBorder => mInitialHeartPosX - mHeartExtentsX;

    protected override void OnStart()
    {
        base.OnStart();
        App.vsync = false;
        mInitialHeartPosX = heart.transform.position.X;
        mHeartExtentsX = (heart.sprite?.width ?? 0) / 2f;
        transform.position = heart.transform.position with { X = LeftBorder - Distance };
        conductor.SetBPM(Bpm);
        conductor.PlaySong("sndTutorial", ZVUtils.GetMixerGroup(MixerPath.Music));
        for (var beat = FirstKick; beat <= LastKick; beat++)
            conductor.PlayBeatFromSongStart("sndKick", beat * conductor.crotchet);
        mNextBeat = conductor.startOfSong + conductor.crotchet * Rate;
        mAudioPos = mLastReportedPlayheadPosition = conductor.audioPos;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        App.vsync = Persistence.GetVSync();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        FollowClock();
        timer.text = "Time: " + mAudioPos.ToString("0.00", CultureInfo.InvariantCulture);
        if (mAudioPos > mNextBeat)
        {
            // Counts on from the last beat and not from the clock, so a late frame adds no drift.
            // It comes before Shoot, which reads the new value.
            mNextBeat += conductor.crotchet * Rate;
            Shoot();
        }
        // Runs backwards because RemoveAt shifts the later bullets down.
        for (var i = mBullets.Count - 1; i >= 0; i--)
        {
            var bullet = mBullets[i];
            if (bullet.x + bullet.transform.localScale.X / 2 <= LeftBorder + mOffsetHeartPosX)
                continue;
            SpriteFX.Flash(heart, FlashSeconds, 1);
            mBullets.RemoveAt(i);
            bullet.gameObject.Destroy();
        }
    }

    public void LeftAction() => MoveHeart(-1);

    public void RightAction() => MoveHeart(1);

    public void OkAction() => Log.Info("The offset of the picture was confirmed");

    /// <summary>The mean of a clock of its own and of the reported position runs more evenly than each of them.</summary>
    private void FollowClock()
    {
        mAudioPos += Time.unscaledDeltaTime;
        // The reported position can stand still for several frames; frame time alone carries the
        // clock until it changes. Then 2.04 against a reported 2.00 becomes 2.02.
        if (conductor.audioPos == mLastReportedPlayheadPosition)
            return;
        mLastReportedPlayheadPosition = conductor.audioPos;
        mAudioPos = (mAudioPos + mLastReportedPlayheadPosition) / 2;
    }

    private void Shoot()
    {
        if (mBullets.Count >= MaxBullets)
            return;
        var bullet = bulletPrefab.Make(null).GetComponent<Bullet>()!;
        bullet.transform.position = transform.position;
        // Already the beat after the one just passed, so the bullet arrives five beats after that
        // one.
        bullet.birthTime = mNextBeat;
        bullet.speed = bulletSpeed;
        bullet.InitialHeartLeftBorder = heart.transform.position with { X = LeftBorder };
        mBullets.Add(bullet);
    }

    private void MoveHeart(int way)
    {
        mOffsetHeartPosX = Math.Clamp(mOffsetHeartPosX + way, -offsetLimit, offsetLimit);
        heart.transform.position = heart.transform.position with { X = mInitialHeartPosX + mOffsetHeartPosX };
        // Units divided by units a second give seconds: 3 / 300 = 0.01.
        Log.Info($"Offset: {mOffsetHeartPosX / bulletSpeed}");
    }
}
