namespace Zomvara;

/// <summary>
/// A level whose chart moves the players' arms and their buttons about. Rooms are 0 to 3; any other number means the hands above all rooms.
/// Places are in units, durations in seconds. An unknown ease leaves everything as it is.
/// </summary>
public abstract class ArmLevel(ZVLevelData data) : LevelBase(data)
{
    [LevelCall]
    public ZVArm GetArm(int room, bool leftArm)
    {
        var hands = game.GetHandControllerFromInt(room);
        return leftArm ? hands.leftArm : hands.rightArm;
    }

    [LevelCall]
    public virtual void MoveArmX(int room, bool leftArm, float x, float duration, string easeString)
    {
        var arm = GetArm(room, leftArm);
        if (Free(arm, arm.transform, easeString) is { } options)
            arm.transform.TweenLocalX(x, duration, options);
    }

    [LevelCall]
    public void MoveArmY(int room, bool leftArm, float y, float duration, string easeString)
    {
        var arm = GetArm(room, leftArm);
        if (Free(arm, arm.transform, easeString) is { } options)
            arm.transform.TweenLocalY(y, duration, options);
    }

    [LevelCall]
    public void MoveButtonX(int room, bool leftArm, int x, float duration, string easeString)
    {
        var arm = GetArm(room, leftArm);
        if (Free(arm, arm.button.transform, easeString) is { } options)
            arm.button.transform.TweenLocalX(x, duration, options);
    }

    [LevelCall]
    public void MoveButtonY(int room, bool leftArm, int y, float duration, string easeString)
    {
        var arm = GetArm(room, leftArm);
        if (Free(arm, arm.button.transform, easeString) is { } options)
            arm.button.transform.TweenLocalY(y, duration, options);
    }

    [LevelCall]
    public void PlayArmAnim(int room, bool leftArm, string anim) => GetArm(room, leftArm).hand.PlayAnim(anim, true);

    [LevelCall]
    public void ToggleNervous(int room, bool leftArm, bool on) => GetArm(room, leftArm).ToggleNervous(on);

    /// <summary>Shows the arm, and stops whatever moves it or its button. Null if there is no such ease.</summary>
    protected static TweenOptions? Free(ZVArm arm, Transform moved, string easeString, bool complete = false)
    {
        if (StoryStage.FindEase(easeString) is not { } ease)
            return null;
        arm.SetVisible(true, force: true);
        if (complete)
            Tweens.Complete(moved);
        arm.KillMovementTweens();
        Tweens.Kill(moved);
        return new TweenOptions { ease = ease };
    }
}
