namespace Zomvara;

/// <summary>Rivar wants to know where the arm ends. She moves it and its button about like a limb on a couch.</summary>
public sealed class Level_RivarPerformance(ZVLevelData data) : ArmLevel(data)
{
    /// <summary>While the button shows, it comes and goes with its arm.</summary>
    [LevelCall]
    public void ShowButton(int room, bool leftArm, bool show)
    {
        var arm = GetArm(room, leftArm);
        arm.button.gameObject.SetActive(show);
        arm.moveButtonWithArm = show;
    }

    /// <summary>Puts the portrait and the name of whoever speaks on the other side.</summary>
    [LevelCall]
    public void FlipDialog(bool flip) => ink.SetPortraitSide(flip ? PortraitSide.Right : PortraitSide.Left);
}
