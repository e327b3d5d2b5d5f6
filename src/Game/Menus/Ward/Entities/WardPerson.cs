using System.Numerics;

namespace Zomvara;

/// <summary>Somebody who stands or walks in a ward: a character on two feet. The object's position is that of the feet.</summary>
public sealed class WardPerson : ZVBase
{
    private const float LegsHeight = 14;
    private const float LegsWidth = 40;

    /// <summary>From the floor to the middle of the character's picture. Who has no legs is drawn down to the floor.</summary>
    private const float BodyHeight = 39;
    private const float FigureHeight = 27;
    private const float StepsASecond = 6;

    /// <summary>Patients who are no people have no legs.</summary>
    private static readonly HashSet<Character> figures =
    [
        Character.Adog,
        Character.MrStevendog,
        Character.MrsStevendog,
        Character.Purritician,
        Character.Beans,
        Character.Cranky,
        Character.Tentacle,
        Character.Cockatiel,
        Character.Parrot,
        Character.Owl,
        Character.Oriole,
        Character.Wren,
        Character.Canary,
        Character.Controller,
        Character.Beat,
        Character.Quaver,
        Character.Clef,
        Character.Treble,
        Character.LuckyBaseball,
        Character.LuckyIce,
        Character.LuckyBag,
        Character.LuckyJersey,
        Character.BookRivar,
        Character.BookEye,
        Character.BookDiary,
        Character.BlankCPU,
        Character.DancingCouple,
    ];

    public scrChar body = null!;
    public SpriteRenderer legs = null!;
    public SpriteRenderer shadow = null!;

    /// <summary>The feet move.</summary>
    public bool isWalking;

    private IReadOnlyList<Sprite> steps = [];
    private Sprite standing = null!;

    public static WardPerson Make(Transform parent, string name, Character who, int order, string expression = GC.NeutralExpression)
    {
        var person = new GameObject(name, parent).AddComponent<WardPerson>();
        person.legs = new GameObject("Legs", person.transform).AddComponent<SpriteRenderer>();
        person.shadow = WardLook.Spot(person.transform, "Shadow", 34, 5, WardLook.Shadows);
        person.body = scrChar.Create(who, expression);
        person.body.transform.SetParent(person.transform, keepWorldPlace: false);
        person.body.usesOwnShaderData = true;
        person.body.nonChildRenderersToUpdate.Add(person.legs);
        person.SetOrder(order);
        person.Become(who, expression);
        return person;
    }

    public void Become(Character who, string expression)
    {
        body.Setup(who, expression);
        var skin = RowTones.SkinOf(who);
        standing = WardLook.Frames("legs_stand_" + skin)[0];
        steps = WardLook.Frames("legs_" + skin);
        legs.sprite = standing;
        legs.visible = !figures.Contains(who);
        legs.transform.localPosition = new(-LegsWidth / 2, LegsHeight, 0);
        body.transform.localPosition = new(0, figures.Contains(who) ? FigureHeight : BodyHeight, 0);
    }

    public void SetOrder(int order)
    {
        legs.sortingOrder = order;
        body.sprite.sortingOrder = order;
    }

    /// <summary>Everybody in a ward has a thin line around them, so that they stand out from the wall.</summary>
    public void Outline(Color color)
    {
        body.SetBorderColor(color, outline: true);
        body.shaderData.overlayColor = Color.clear;
    }

    public void Face(bool left) => transform.localScale = new Vector3(left ? -1 : 1, 1, 1);

    /// <summary>Walks sideways to a place beside its parent.</summary>
    public void WalkTo(float x, float seconds)
    {
        Tweens.Kill(transform);
        Face(left: x < transform.x);
        isWalking = seconds > 0;
        transform.TweenLocalX(x, seconds, new() { ease = Ease.OutSine, onComplete = Stand });
    }

    private void Stand()
    {
        isWalking = false;
        Face(left: false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var step = isWalking ? (int)(Time.time * StepsASecond) % steps.Count : -1;
        legs.sprite = step < 0 ? standing : steps[step];
    }
}
