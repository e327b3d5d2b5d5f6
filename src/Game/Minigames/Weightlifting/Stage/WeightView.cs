using System.Numerics;

namespace Zomvara.RozezoZideruzedori;

/// <summary>One end of the barbell as it is seen: plates between two collars, which slide in from the side, and a label with the load.</summary>
public sealed class WeightView : ZVBase
{
    public const float WeightAnimDuration = 0.25f;
    public const float TextsFadeAnimDuration = 0.3f;
    private const int MaxLoad = 6;
    private const int PlatesOrder = 7;
    private const float PlateWidth = 9;
    private const float CollarSeconds = 0.7f;
    private const float CollarY = 8;

    /// <summary>Where the plates wait beside the screen, and where they are on the bar.</summary>
    public float hideXPos = 130;
    public float showXPos;

    /// <summary>The end of the bar. Only its place moves.</summary>
    public Transform point = null!;

    /// <summary>The drawing at that place, which is turned along the bar.</summary>
    public Transform sprite = null!;

    /// <summary>Everything that slides in. To the outside is always +x here, on both sides.</summary>
    public Transform weightsContainer = null!;

    /// <summary>The stacks of plates. Entry i is a load of i + 1.</summary>
    public readonly SpriteRenderer[] weights = new SpriteRenderer[MaxLoad];
    public Transform collarInner = null!;
    public Transform collarOuter = null!;
    public float collarInnerDefaultXPos = -3;

    /// <summary>Where the outer collar holds the plates; entry i for a load of i + 1.</summary>
    public readonly float[] collarOuterXPos = [.. Enumerable.Range(1, MaxLoad).Select(static load => load * PlateWidth + 2)];

    public Text text = null!;

    /// <summary>The plates are on the bar and have come to rest.</summary>
    public bool showing;

    /// <summary>The player wants the plates on the bar. They may still be on their way.</summary>
    public bool isWanted { get; private set; }

    private Weight weight = null!;
    private Transform side = null!;

    public Vector3 Position
    {
        get => point.localPosition;
        set => point.localPosition = sprite.localPosition = value;
    }

    public static WeightView Make(Transform barbell, Weight weight)
    {
        var view = new GameObject(weight.IsP1Weight ? "Right" : "Left", barbell).AddComponent<WeightView>();
        view.Build(weight);
        return view;
    }

    /// <summary>Lets the plates slide onto the bar or off it.</summary>
    public void Toggle(bool show)
    {
        isWanted = show;
        Tweens.Kill(weightsContainer);
        if (!show)
        {
            showing = false;
            Tweens.Kill(collarInner);
            collarInner.SetParent(side);
            collarInner.TweenLocalX(collarInnerDefaultXPos, WeightAnimDuration, new() { ease = Ease.OutExpo });
            weightsContainer.TweenLocalX(hideXPos, WeightAnimDuration, new() { ease = Ease.OutCirc });
            return;
        }
        weightsContainer.TweenLocalX(showXPos, WeightAnimDuration, new() { ease = Ease.OutExpo, onComplete = Settle });
    }

    /// <summary>Locks the plates on the bar.</summary>
    public void AnimateOuterCollar()
    {
        collarOuter.SetParent(side);
        collarOuter.TweenLocalX(
            OuterCollarX,
            CollarSeconds,
            new() { ease = Ease.OutBounce, onComplete = () => collarOuter.SetParent(weightsContainer) }
        );
    }

    public void UpdateOuterCollarPosition()
    {
        Tweens.Kill(collarOuter);
        collarOuter.SetParent(weightsContainer, keepWorldPlace: false);
        collarOuter.localPosition = new(OuterCollarX, CollarY, 0);
    }

    public void UpdateText()
    {
        MenuWords.Set(text, ZVString.Get("rozezoZideruzedori.kgNumber").Replace("[weightNumber]", (weight.CurrentWeight * 10).ToString()));
        Tweens.Kill(text);
        text.TweenAlpha(1, TextsFadeAnimDuration);
    }

    /// <summary>Colours the plates; white shows them as they are.</summary>
    public void Tint(Color color)
    {
        foreach (var stack in weights)
            stack.color = color;
    }

    public void ShowLoad()
    {
        for (var i = 0; i < weights.Length; i++)
            weights[i].gameObject.SetActive(weight.CurrentWeight == i + 1);
    }

    private float OuterCollarX => collarOuterXPos[weight.CurrentWeight - 1];

    private void Settle()
    {
        showing = true;
        collarInner.SetParent(weightsContainer);
        const float There = -0.5f * LiftingArt.UnitPixels;
        const float Back = 0.4f * LiftingArt.UnitPixels;
        weightsContainer.TweenLocalX(showXPos + There, 0.1f, new() { ease = Ease.OutCirc });
        weightsContainer.TweenLocalX(showXPos + Back, 0.15f, new() { ease = Ease.OutCirc, delay = 0.1f });
        weightsContainer.TweenLocalX(showXPos, 0.2f, new() { ease = Ease.InOutCirc, delay = 0.25f });
    }

    private void Move() =>
        Position = new((weight.IsP1Weight ? 1 : -1) * BarbellView.EndX, MathF.Round(weight.y * LiftingArt.UnitPixels * 4) / 4, 0);

    private void Build(Weight owner)
    {
        weight = owner;
        point = new GameObject("Point", transform).transform;
        sprite = new GameObject("Drawing", transform).transform;
        side = new GameObject("Side", sprite).transform;
        side.localScale = new(owner.IsP1Weight ? 1 : -1, 1, 1);
        weightsContainer = new GameObject("Plates", side).transform;
        weightsContainer.x = hideXPos;
        for (var i = 0; i < weights.Length; i++)
        {
            weights[i] = LiftingArt.Layer(weightsContainer, "stack", 0, 22, PlatesOrder);
            weights[i].sprite = LiftingArt.Sprite("stack", i);
        }
        collarInner = Collar(side, 0, collarInnerDefaultXPos);
        collarOuter = Collar(weightsContainer, 1, 0);
        owner.onMoved = Move;
        owner.onLoaded = ShowLoad;
        ShowLoad();
        UpdateOuterCollarPosition();
        Move();
    }

    private static Transform Collar(Transform parent, int frame, float x)
    {
        var collar = LiftingArt.Layer(parent, "collar", x, CollarY, PlatesOrder + 1);
        collar.sprite = LiftingArt.Sprite("collar", frame);
        return collar.transform;
    }
}
