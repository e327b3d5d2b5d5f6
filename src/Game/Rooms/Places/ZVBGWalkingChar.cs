namespace Zomvara;

/// <summary>Somebody who walks through the background of a place from time to time.</summary>
public sealed class ZVBGWalkingChar : ZVBase
{
    public const float endpointLeftX = -30;
    public const float endpointRightX = 390;

    /// <summary>The seconds that a walk takes at the speed 1.</summary>
    private const float SecondsAtSpeedOne = 15;
    private const int LowestY = -10;
    private const int HighestY = 2;
    private const int BirdsAreHigherBy = 65;

    /// <summary>Walks only when this level was passed, in any save.</summary>
    public Level unlockLevel = Level.None;
    public float speed = 1;

    /// <summary>The degrees by which it turns during a walk.</summary>
    public float rotation;
    public bool bird;
    public string runRightAnimName = "";
    public string runLeftAnimName = "";
    public bool dontAppear;
    public scrChar character = null!;
    public Transform charTrans = null!;

    public bool hasLeftRunAnim => runLeftAnimName != "";
    public bool hasRightRunAnim => runRightAnimName != "";
    public float walkingDuration => SecondsAtSpeedOne / speed;
    public bool eligibleToWalk => !dontAppear && (unlockLevel == Level.None || Persistence.GetLevelClearedByAnySlot(unlockLevel));

    protected override void OnCreate()
    {
        base.OnCreate();
        character = GetComponent<scrChar>()!;
        character.Setup(character.character);
        charTrans = character.transform;
    }

    /// <summary>Walks once through the picture, in a random direction.</summary>
    public void StartRunning(Action onComplete)
    {
        var toTheRight = RXRandom.Range(0, 2) == 0;
        var (from, to) = toTheRight ? (endpointLeftX, endpointRightX) : (endpointRightX, endpointLeftX);
        var hasBoth = hasLeftRunAnim && hasRightRunAnim;
        var facesRight = hasBoth ? toTheRight : hasRightRunAnim;
        character.PlayExpression(facesRight ? runRightAnimName : runLeftAnimName, disableOverride: true);
        charTrans.localScale = charTrans.localScale with { X = facesRight == toTheRight ? 1 : -1 };
        var height = RXRandom.Range(LowestY, HighestY + 1) + (bird ? BirdsAreHigherBy : 0);
        charTrans.position = charTrans.position with { X = from };
        charTrans.y = height;
        charTrans.TweenX(to, walkingDuration, new() { ease = Ease.Linear, onComplete = onComplete });
        if (rotation != 0)
            charTrans.TweenRotateBy(toTheRight ? -rotation : rotation, walkingDuration, new() { ease = Ease.Linear });
    }
}
