using System.Numerics;

namespace Zomvara;

/// <summary>Until Lucky wakes, his ward lies in the foam of a dream. Only a circle around the player is clear.</summary>
public sealed class AthleteDream(scnLevelSelect scene) : ZVClass
{
    /// <summary>From Lucky's last words to a ward without foam.</summary>
    public const float BurstSeconds = 4;

    private const float ClearRadius = 62;

    private BubbleMask? mask;
    private CircleShape? hole;

    /// <summary>The player stands in the ward that dreams.</summary>
    public bool isSeen => mask is { gameObject.activeSelf: true };

    /// <summary>Lucky's level is passed, and the dream has been seen to end.</summary>
    public void PrepareAthleteWardTransition()
    {
        var hasJustWoken = scene.justPlayedLevel == Level.LuckyBreak && Persistence.GetGameResult() == GameResult.LevelJustPassed;
        if (ZVUtils.Passed(Level.LuckyBreak) && !hasJustWoken)
            return;
        mask = new GameObject("Dream", scene.cameraObject.transform).AddComponent<BubbleMask>(static m => m.invert = true);
        hole = new GameObject("Circle", scene.verticalMovement).AddComponent<CircleShape>(static c => c.radius = ClearRadius);
        mask.shapes.Add(hole);
        mask.gameObject.SetActive(false);
    }

    /// <summary>The clear circle goes with the player. Outside of the ward there is no dream.</summary>
    public void Follow(SelectableEntity selected)
    {
        if (mask is null || hole is null)
            return;
        mask.gameObject.SetActive(selected.group == WardPlan.Gym);
        hole.transform.localPosition = new Vector3(selected.gamePosition.X, WardLook.PatientFloor + 30, 0);
    }

    /// <summary>The dream bursts, and the ward is there.</summary>
    public void DoAthleteWardTransition()
    {
        if (mask is null || hole is null)
            return;
        Sequence.Play(s =>
            s.Interval(1)
                .Callback(() =>
                {
                    scene.StopAllAmbiences(1);
                    scrConductor.PlayImmediately("sndTransitionNightmare");
                    Narration.Say(ZVString.Get("LuckyBreak.desc10"), NarrationCategory.Description);
                })
                .Append(hole.TweenRadius(88, 0.5f, new() { ease = Ease.OutCubic }))
                .Append(hole.TweenRadius(66, 0.75f, new() { ease = Ease.InOutSine }))
                .Append(hole.TweenRadius(352, 1.25f, new() { ease = Ease.InQuart }))
                .Interval(1)
                .Callback(End)
        );
    }

    private void End()
    {
        mask!.gameObject.Destroy();
        mask = null;
        scene.StartAllAmbiences(2);
    }
}
