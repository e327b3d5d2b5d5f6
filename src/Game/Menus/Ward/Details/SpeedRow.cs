namespace Zomvara;

/// <summary>A heart that slides from ice to chili: the speed of the level.</summary>
public sealed class SpeedRow : Component
{
    public const float Y = 149;
    private const float SlideSeconds = 0.3f;
    private const float HeartY = 5;

    /// <summary>From left to right, with the heart's place and the factor on the song's speed.</summary>
    private static readonly (LevelSpeed Speed, float X, float Factor)[] settings =
    [
        (LevelSpeed.Ice, 28, 0.75f),
        (LevelSpeed.Normal, 66, 1),
        (LevelSpeed.Chili, 104, 1.5f),
    ];

    private Image ground = null!;
    private Image heart = null!;
    private int index = 1;

    public LevelSpeed speed => settings[index].Speed;
    public float factor => settings[index].Factor;

    public static SpeedRow Make(Transform parent)
    {
        var row = MenuStage.Picture(parent, "Speed", Resources.LoadSprite("Menus/panel/speedIdle/0"), 10, Y);
        var heart = MenuStage.Picture(row.transform, "Heart", Resources.LoadSprite("Menus/panel/speedDisc/0"), settings[1].X, HeartY);
        return row.gameObject.AddComponent<SpeedRow>(r =>
        {
            r.ground = row;
            r.heart = heart;
        });
    }

    public void Select(bool isSelected) =>
        ground.sprite = Resources.LoadSprite(isSelected ? "Menus/panel/speedSelected/0" : "Menus/panel/speedIdle/0");

    public void Set(LevelSpeed speed) => MoveTo(Array.FindIndex(settings, s => s.Speed == speed));

    /// <summary>Returns false if there is no faster or slower speed.</summary>
    public bool Change(int direction)
    {
        if (index + direction < 0 || index + direction >= settings.Length)
            return false;
        MoveTo(index + direction);
        return true;
    }

    private void MoveTo(int newIndex)
    {
        index = newIndex;
        Tweens.Kill(heart);
        heart.rectTransform.TweenAnchoredX(settings[index].X, SlideSeconds, new() { ease = Ease.OutExpo, unscaled = true });
    }
}
