/*
 * Keeps the chosen speed as an index into SpeedSettings, and makes the disc, the pitch of the
 * preview song and the rank ticket follow it. ChangeLevelSpeed moves the index; the ticket goes
 * away first and comes back with the rank for the new speed after a delay. LevelLaunch copies the
 * factor into scnGame.levelSpeed when a level starts, and OnStart finds the index again from that
 * value.
 */
namespace Zomvara;

/// <summary>The speed at which a level will be played, and the ticket with the best rank at that speed.</summary>
public sealed class LevelSpeedChoice : ZVBase
{
    private readonly record struct SpeedSetting(LevelSpeed name, float factor, float discXPos, Color ticketColor, Color ticketLetterColor);

    private const float RankTicketShownYPos = 8;
    private const float RankTicketHideYPos = -9;
    private const float RankTicketAnimDuration = 0.25f;
    private const float DiscSeconds = 0.3f;
    private const float SecondsALetterFrame = 0.12f;
    private const string Letters = "Menus/browser/letter";

    /// <summary>
    /// Ordered from slow to fast, because ChangeLevelSpeed steps through the indices. Normal has to
    /// stay at index 1, which the field below and OnStart take as the default.
    /// </summary>
    private static readonly SpeedSetting[] SpeedSettings =
    [
        new(LevelSpeed.Ice, 0.75f, -27.5f, new(0.6755f, 0.8679f, 0.864f), new(0.0457f, 0.6726f, 0.7453f)),
        new(LevelSpeed.Normal, 1, 0, new(1, 1, 0.7882f), new(1, 0.3961f, 0)),
        new(LevelSpeed.Chili, 1.5f, 27.5f, new(0.9057f, 0.7391f, 0.7865f), new(0.7264f, 0.0584f, 0)),
    ];

    public RectTransform speedSettingDiscRect = null!;
    public CLSAnimation speedSettingIce = null!;
    public CLSAnimation speedSettingChilli = null!;
    public RectTransform rankTicket = null!;
    public Image rankTicketImage = null!;
    public SpriteAnimation rankLetterAnimation = null!;

    private int currentLevelSpeedIndex = 1;
    /// <summary>
    /// The delayed call that brings the ticket back. ToggleRankTicket ends it, so the rank for an
    /// earlier speed can't turn up late.
    /// </summary>
    private Tween? showingTicket;

    public LevelSpeed CurrentLevelSpeedName => SpeedSettings[currentLevelSpeedIndex].name;

    public float GetCurrentLevelSpeed() => SpeedSettings[currentLevelSpeedIndex].factor;

    public void ChangeLevelSpeed(int direction)
    {
        // Past either end, such as index 0 with direction -1, nothing happens but the sound.
        if (currentLevelSpeedIndex + direction < 0 || currentLevelSpeedIndex + direction >= SpeedSettings.Length)
        {
            cls.CLSPlaySound("sndPagerCursorBorder");
            return;
        }
        StopAnimations();
        currentLevelSpeedIndex += direction;
        Tweens.Kill(speedSettingDiscRect);
        speedSettingDiscRect.TweenAnchoredX(SpeedSettings[currentLevelSpeedIndex].discXPos, DiscSeconds, BrowserTween.With(Ease.OutExpo));
        ShowRankLater();
        cls.previewSongPlayer.audioSource.pitch = GetCurrentLevelSpeed();
        cls.feed.SetBpm();
        if (CurrentLevelSpeedName != LevelSpeed.Normal)
        {
            (CurrentLevelSpeedName == LevelSpeed.Ice ? speedSettingIce : speedSettingChilli).Play();
            // The name of the enum member is part of the sound's name, as in
            // "sndLevelDetailsSpeedIce", so renaming a member changes which sound is looked for.
            cls.CLSPlaySound("sndLevelDetailsSpeed" + CurrentLevelSpeedName);
        }
        cls.CLSPlaySound("sndPagerValue");
    }

    public void StopAnimations()
    {
        speedSettingIce.Stop();
        speedSettingChilli.Stop();
    }

    /// <summary>Shows the best rank of a level at this speed.</summary>
    public void ShowRankOf(CustomLevelData level) => ToggleRankTicket(Persistence.GetCustomLevelRank(level.Hash, GetCurrentLevelSpeed()));

    /// <summary>Shows the ticket with a rank. Without one, it goes back into the television.</summary>
    public void ToggleRankTicket(Rank rank)
    {
        showingTicket?.Kill();
        var isShown = rank.isNormalRank;
        // Without a rank, the old print stays on the ticket while it goes away.
        if (isShown)
            PrintTicket(rank);
        Tweens.Kill(rankTicket);
        rankTicket.TweenAnchoredY(
            isShown ? RankTicketShownYPos : RankTicketHideYPos,
            RankTicketAnimDuration,
            BrowserTween.With(Ease.OutBack)
        );
    }

    protected override void OnStart()
    {
        base.OnStart();
        // After a level, the player finds the speed as it was.
        var played = scnCLS.CachedData.hasSavedData ? Array.FindIndex(SpeedSettings, static s => s.factor == scnGame.levelSpeed) : -1;
        // No saved data or an unknown factor gives -1, which becomes Normal. Comparing floats
        // exactly works here because LevelLaunch took the value from this same table: 1.5 gives
        // index 2.
        currentLevelSpeedIndex = played < 0 ? 1 : played;
        // Has to come after the search, which would otherwise find Normal each time.
        scnGame.levelSpeed = 1;
        speedSettingDiscRect.anchoredX = SpeedSettings[currentLevelSpeedIndex].discXPos;
        cls.previewSongPlayer.audioSource.pitch = GetCurrentLevelSpeed();
    }

    private void ShowRankLater()
    {
        // Comes before the new call is stored, because it ends the one in showingTicket. The call
        // waits as long as the ticket needs to go away, so the new rank isn't printed in plain
        // view.
        ToggleRankTicket(Rank.NotAvailable);
        if (cls.CurrentLevelData is { } level)
            showingTicket = Tween.Call(RankTicketAnimDuration, () => ShowRankOf(level), new() { unscaled = true, target = this });
    }

    private void PrintTicket(Rank rank)
    {
        var setting = SpeedSettings[currentLevelSpeedIndex];
        rankTicketImage.color = setting.ticketColor;
        rankLetterAnimation.GetComponent<Image>()!.color = setting.ticketLetterColor;
        rankLetterAnimation.currentAnimationData = new() { sprites = [.. Resources.LoadSheet(Letters + rank.pictureName).frames] };
        rankLetterAnimation.singleSpriteDuration = SecondsALetterFrame;
        rankLetterAnimation.Play();
    }
}
