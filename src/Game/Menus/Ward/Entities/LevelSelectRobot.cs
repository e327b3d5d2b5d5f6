using ZVLevelEditor;

namespace Zomvara;

/// <summary>A machine that does the staff's work: it goes a few steps, rests and comes back. One without a way looks after the player.</summary>
public sealed class LevelSelectRobot : ZVBase
{
    private const float PaceSeconds = 6;
    private const float RestSeconds = 2;
    private const float SecondsToFullSpeed = 0.5f;

    private static readonly Func<float, float> rolling = LevelEvent_MoveRow.VelocityBasedEase(
        SecondsToFullSpeed,
        SecondsToFullSpeed,
        PaceSeconds
    );

    private WardPerson person = null!;
    private float homeX;
    private float pace;

    /// <param name="pace">How far it goes to the right and back.</param>
    public static LevelSelectRobot Make(WardPerson person, float pace) =>
        person.gameObject.AddComponent<LevelSelectRobot>(robot =>
        {
            robot.person = person;
            robot.homeX = person.transform.x;
            robot.pace = pace;
        });

    protected override void OnFrame()
    {
        base.OnFrame();
        if (pace == 0)
            LookAtPlayer();
        else
            Pace((float)(Time.time % (2 * (PaceSeconds + RestSeconds))));
    }

    private void LookAtPlayer()
    {
        if (scnLevelSelect.instance is { selectedEntityIndex: >= 0 } ward)
            person.Face(left: ward.selectedEntity.gamePosition.X < transform.position.X);
    }

    /// <param name="seconds">Since it last set out from home.</param>
    private void Pace(float seconds)
    {
        var comesBack = seconds >= PaceSeconds + RestSeconds;
        var way = rolling((comesBack ? seconds - PaceSeconds - RestSeconds : seconds) / PaceSeconds);
        transform.x = MathF.Round(homeX + pace * (comesBack ? 1 - way : way));
        person.isWalking = way < 1;
        person.Face(left: comesBack);
    }
}
