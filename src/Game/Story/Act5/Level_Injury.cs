using System.Numerics;

namespace Zomvara;

/// <summary>
/// The clip of Lucky's throw is everywhere: in the stadium (the first room), in the gym (the second), on a phone, in a bubble (the fourth), and
/// on the Janitor's set in the ward (the third).
/// </summary>
public sealed class Level_Injury(ZVLevelData data) : BubbleLevel(data)
{
    private const int StadiumRoom = 0;
    private const int PhysioRoom = 1;
    private const int WardRoom = 2;
    private const float phoneRoomX = WardRoom * ZVRoom.RoomsXOffset;
    private const float phoneScreenSizeY = 280;
    private const float bottomHandY = -150;
    private const float BarrierLower = 16;

    /// <summary>The width of the part of the ward that repeats, and where it stands when it fills the picture.</summary>
    private const float seamlessPartWidth = 510;
    private const float WardStartX = 7530;
    private const string TelevisionFile = "JanitorTV";

    /// <summary>Where the picture of the first room stands in even and odd frames of the television, from the middle of the screen.</summary>
    private static readonly (float Even, float Odd) flicker = (1, 3);

    private readonly VoxelBaseball baseball = new(WardRoom);
    private scrInjuryBubbles injuryBubbles = null!;
    private ZVHoodiePhone phone = null!;
    private Tween? bubbleTween;
    private Tween? phoneTween;
    private Tween? streamTween;
    private bool wardScrolling;

    /// <summary>In units a second.</summary>
    private float wardScrollSpeed;
    private float wardDistance;

    private static ZVAthleteWard? stadium => game.rooms[StadiumRoom].athleteWard;
    private static ZVAthleteWard? physioWard => game.rooms[PhysioRoom].athleteWard;
    private static ZVMainWard? ward => game.rooms[WardRoom].hospitalWard;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        injuryBubbles = LoadLevelAsset("ZVAthleteWard/Injury/BubbleParticles").GetComponent<scrInjuryBubbles>()!;
        injuryBubbles.bubbleWallTrans.y = injuryBubbles.bubbleTrans.y = scrVfxControl.ZVHeight;
        injuryBubbles.barrierTrans.y = scrVfxControl.ZVHeight - BarrierLower;
        MoveBubblesToRoom(0);
        injuryBubbles.ToggleSystems(false);
        LoadBubbleMask();
        phone = LoadLevelAsset<ZVHoodiePhone>();
        phone.x = phoneRoomX + scrVfxControl.ZVWidth * 0.5f;
        phone.y = -scrVfxControl.ZVHeight * 0.75f;
        baseball.Preload();
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        if (conductor.barNumber == 1)
            SharpenBubbles();
        stadium?.PrepareBaseballs(conductor.barNumber);
    }

    public override void OnHit(HitType hitType, Beat beat) => stadium?.HitBaseball(hitType, beat);

    // The wall of bubbles

    [LevelCall]
    public void ToggleBubbles(bool on) => injuryBubbles.ToggleSystems(on);

    [LevelCall]
    public void FlipBubbles(bool flipped) => injuryBubbles.transform.angle = flipped ? 180 : 0;

    [LevelCall]
    public void MoveBubblesToRoom(int room) => injuryBubbles.x = room * ZVRoom.RoomsXOffset + scrVfxControl.ZVWidth * 0.5f;

    /// <summary>Moves the wall up or down; 50 percent is where it hangs just above the picture. A new move starts where the last one ends.</summary>
    [LevelCall]
    public void MoveBubbles(float percent, float durBeats, string easeType)
    {
        var ease = ZVUtils.ParseEnum<Ease>(easeType, out var isEase);
        if (!isEase)
            return;
        bubbleTween?.Kill();
        var destY = (percent - 50) / 100 * scrVfxControl.ZVHeight;
        bubbleTween = injuryBubbles.transform.TweenLocalY(
            destY,
            conductor.DurationBeatsToTime(durBeats),
            new() { ease = ease, onKill = () => injuryBubbles.y = destY }
        );
    }

    // The scoreboard

    [LevelCall]
    public void ToggleScoreboardLights(bool on) => stadium?.ToggleScoreboardLights(on);

    [LevelCall]
    public void SetScoreboardLights(bool home, string text, int startIndex) =>
        stadium?.SetScoreboardLightsWithString(home, text, startIndex);

    [LevelCall]
    public void ClearScoreboardLights(bool home) => stadium?.ClearScoreboardLights(home);

    [LevelCall]
    public void ClearAllScoreboardLights() => stadium?.ClearAllLights();

    // The phone. Places are in percent of the picture, durations in beats

    [LevelCall]
    public void TogglePhone(bool on) => phone.gameObject.SetActive(on);

    [LevelCall]
    public void ToggleStream(bool on) => phone.ToggleStream(on);

    [LevelCall]
    public void ToggleStreamUI(bool on) => phone.ToggleStreamUI(on, 0);

    [LevelCall]
    public void ShowOrHideStreamUI(bool show, float durBeats) => phone.ToggleStreamUI(show, conductor.DurationBeatsToTime(durBeats));

    [LevelCall]
    public void MovePhone(float xPerc, float yPerc, float durBeats, string easeStr)
    {
        phoneTween?.Kill();
        var place = ZVRoom.PlaceAt(xPerc, yPerc, WardRoom);
        if (durBeats == 0)
            phone.transform.localPosition = place with { Z = phone.transform.localPosition.Z };
        else
            phoneTween = phone.transform.TweenLocalMove(place, conductor.DurationBeatsToTime(durBeats), Eased(easeStr));
    }

    [LevelCall]
    public void MoveStream(float yPerc, float durBeats, string easeStr) =>
        Tween.Replace(
            ref streamTween,
            phone.streamPivot.TweenLocalMove(
                new Vector3(0, (yPerc - 50) / 100 * phoneScreenSizeY, 0),
                conductor.DurationBeatsToTime(durBeats),
                Eased(easeStr)
            )
        );

    /// <param name="yPerc">100 lets the hand reach the screen, 0 takes it away.</param>
    [LevelCall]
    public void MoveHand(float yPerc, float durBeats, string easeStr) =>
        phone.MoveHand(
            new Vector2(0, (1 - yPerc / 100) * bottomHandY),
            conductor.DurationBeatsToTime(durBeats),
            ZVUtils.ParseEnum(easeStr, Ease.Linear)
        );

    [LevelCall]
    public void ToggleHandPress(bool pressing, float durBeats, string easeStr) =>
        phone.ToggleHandPress(pressing, conductor.DurationBeatsToTime(durBeats), ZVUtils.ParseEnum(easeStr, Ease.Linear));

    // Rows and rooms

    /// <summary>Hits on one row let the patient of another be happy.</summary>
    [LevelCall]
    public void SetTransferTargetForRow(int sourceRow, int destRow)
    {
        if (game.rows.ElementAtOrDefault(sourceRow) is { } source && game.rows.ElementAtOrDefault(destRow) is not null)
            source.transferTarget = destRow;
        else
            Log.Warning($"There is no row {sourceRow} or {destRow}");
    }

    [LevelCall]
    public void ToggleBaseball(bool on) => baseball.ToggleBaseball(on);

    [LevelCall]
    public void ToggleFallingBaseballs(bool on) => baseball.ToggleFallingBaseballs(on);

    [LevelCall]
    public void SetFallingBaseballsSpeed(float spdPercent) => baseball.SetFallingBaseballsSpeed(spdPercent);

    [LevelCall]
    public void FadePhysioFG(float opPercent, float durBeats) =>
        physioWard?.physioFg.TweenAlpha(opPercent / 100, conductor.DurationBeatsToTime(durBeats));

    [LevelCall]
    public void FadePhysioLights(float opPercent, float durBeats) =>
        physioWard?.TweenPhysioLightingAlpha(opPercent / 100, conductor.DurationBeatsToTime(durBeats));

    /// <summary>Lets the ward pass by. Each call adds its step to those of the calls before it, so a second one doubles the speed.</summary>
    [LevelCall]
    public void StartWardScroll(float scrollSpeed)
    {
        if (ward is not { } scrolled)
            return;
        wardScrollSpeed = scrollSpeed;
        wardScrolling = true;
        scrExecuteOnUpdate.Add(WardUpdate);
        scrolled.x = WardStartX;
        scrolled.seamlessExtra.SetActive(true);
        scrolled.rightEnd.SetActive(false);
    }

    [LevelCall]
    public void StopWardScroll() => wardScrolling = false;

    [LevelCall]
    public void WardUpdate()
    {
        if (!wardScrolling)
            return;
        wardDistance += Time.deltaTime * wardScrollSpeed;
        ward!.x = WardStartX - wardDistance % seamlessPartWidth;
    }

    /// <summary>The picture of the first room shakes with the frames of the television.</summary>
    [LevelCall]
    public void ToggleJanitorTVSync(bool on)
    {
        var television = data!.sprites.FindLast(static s => Path.GetFileNameWithoutExtension(s.filename) == TelevisionFile);
        if (television is null || !sprites.TryGetValue(television.spriteId!, out var shown))
        {
            Log.Warning($"The level has no sprite {TelevisionFile}");
            return;
        }
        shown.customAnimation.onClipFrameUpdate = on ? static (_, _, frame) => FlickerPicture(frame) : null;
    }

    private static TweenOptions Eased(string ease) => new() { ease = ZVUtils.ParseEnum(ease, Ease.Linear) };

    private static void FlickerPicture(int frame) =>
        game.rooms[StadiumRoom].quad.renderQuadPivot.x = frame % 2 == 0 ? flicker.Even : flicker.Odd;
}
