using System.Globalization;

namespace Zomvara;

/// <summary>Shows the value of a slider as a row of stars.</summary>
public sealed class StarSlider : ZVBase
{
    /// <summary>The slider stands here until somebody moves it.</summary>
    public const float UntouchedValue = 0.45f;

    public Image[] stars = [];
    public Sprite? emptyStar;
    public Sprite? halfStar;
    public Sprite? fullStar;
    public Slider slider = null!;

    /// <summary>How many stars were given, as a text.</summary>
    public string NumberOfStars
    {
        get
        {
            if (slider.value == UntouchedValue)
                return "didn't vote";
            var sum = 0f;
            for (var i = 0; i < stars.Length; i++)
                sum += ShareOf(i);
            return sum.ToString(CultureInfo.InvariantCulture);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        for (var i = 0; i < stars.Length; i++)
            stars[i].sprite = ShareOf(i) switch
            {
                0 => emptyStar,
                < 1 => halfStar,
                _ => fullStar,
            };
    }

    private float ShareOf(int star)
    {
        var given = slider.value * stars.Length;
        if (given <= star)
            return 0;
        return star == (int)given && given - star <= 0.5f ? 0.5f : 1;
    }
}
