namespace Zomvara.RozezoZideruzedori;

/// <summary>Whoever stands between the plates: the body goes up with the bar, and the arms reach for it.</summary>
public sealed class Lifter : ZVBase
{
    /// <summary>The faces, as frames of the torso.</summary>
    public enum Face
    {
        Calm,
        Strained,
        Hopeful,
        Happy,
        Unhappy,
    }

    public const float torsoDuration = 0.12f;
    public const float footDuration = 0.12f;
    private const float HandSeconds = 0.5f;

    private const float WaistHeight = 14;
    private const float HandX = 39;
    private const float ShoulderX = 12;
    private const float ShoulderHeight = 24;

    // The picture of an arm: where its shoulder lies, and how much higher the hand is in each further frame.
    private const float ArmCornerX = -8;
    private const float ArmCornerY = 72;
    private const float LowestHand = -24;
    private const float HandStep = 3;

    // How much lower the torso is while the bar is low or in the middle
    private const float LowDrop = 6;
    private const float MiddleDrop = 3;

    private const float ClosedFootX = 0;
    private const float OpenFootX = 5;

    public SpriteRenderer torso = null!;

    /// <summary>The left and the right foot; the left one stands in a mirrored place.</summary>
    public readonly Transform[] feet = new Transform[2];

    private readonly SpriteRenderer[] arms = new SpriteRenderer[2];
    private readonly float[] handHeights = new float[2];
    private IReadOnlyList<Sprite> faces = [];
    private IReadOnlyList<Sprite> armFrames = [];
    private Sprite? disguise;
    private Face face;
    private bool handsAreFree;
    private float drop;

    /// <summary>What changes its colour when the lifter buckles.</summary>
    public SpriteRenderer[] Parts => [torso, .. arms];

    public static Lifter Make(Transform hall) =>
        GameObject.Assemble(() =>
        {
            var lifter = new GameObject("Lifter", hall).AddComponent<Lifter>();
            lifter.Build();
            return lifter;
        });

    public void Show(Face newFace)
    {
        face = newFace;
        torso.sprite = disguise ?? faces[(int)face];
    }

    /// <summary>Shows somebody else's body; null shows the lifter again.</summary>
    public void Disguise(Sprite? other)
    {
        disguise = other;
        Show(face);
    }

    public void Stretch(scnRozezoZideruzedori.HeadHeight height)
    {
        var isLow = height == scnRozezoZideruzedori.HeadHeight.Low;
        var isHigh = height == scnRozezoZideruzedori.HeadHeight.High;
        var target = isLow ? LowDrop : MiddleDrop;
        Tweens.Kill(this);
        Tween.To(() => drop, d => drop = d, isHigh ? 0 : target, torsoDuration, new() { ease = Ease.Linear, target = this });
        if (isHigh)
            return;
        foreach (var foot in feet)
            foot.TweenLocalX(isLow ? OpenFootX : ClosedFootX, footDuration, new() { ease = Ease.Linear });
    }

    /// <summary>Takes the hands off the bar and lets them sink, or puts them back.</summary>
    public void FreeHands(bool free)
    {
        Tweens.Kill(arms);
        handsAreFree = free;
        if (!free)
            return;
        for (var i = 0; i < 2; i++)
        {
            var side = i;
            Tween.To(
                () => handHeights[side],
                h => handHeights[side] = h,
                -scrVfxControl.CanvasHeight / 2f,
                HandSeconds,
                new() { target = arms }
            );
        }
    }

    /// <summary>Puts torso and arms where the bar is now.</summary>
    public void Follow(BarbellView barbell)
    {
        var waist = LiftingArt.FloorY + WaistHeight - MathF.Round(drop);
        torso.transform.y = waist + 64;
        var shoulder = waist + ShoulderHeight - WaistHeight;
        for (var i = 0; i < 2; i++)
        {
            if (!handsAreFree)
                handHeights[i] = barbell.HeightAt(i == 0 ? -HandX : HandX);
            var frame = (int)MathF.Round((handHeights[i] - shoulder - LowestHand) / HandStep);
            arms[i].sprite = armFrames[Math.Clamp(frame, 0, armFrames.Count - 1)];
            arms[i].transform.y = shoulder + ArmCornerY;
        }
    }

    private void Build()
    {
        faces = LiftingArt.Frames("torso");
        armFrames = LiftingArt.Frames("arm");
        torso = LiftingArt.Layer(transform, "torso", -36, 0, 4);
        for (var i = 0; i < 2; i++)
        {
            var side = new GameObject(i == 0 ? "Left" : "Right", transform).transform;
            side.localScale = new(i == 0 ? -1 : 1, 1, 1);
            var foot = LiftingArt.Layer(side, "foot", 0, LiftingArt.FloorY + 22, 3);
            foot.sprite = LiftingArt.Sprite("foot", 1);
            feet[i] = foot.transform;
            arms[i] = LiftingArt.Layer(side, "arm", ShoulderX + ArmCornerX, 0, 9);
        }
    }
}
