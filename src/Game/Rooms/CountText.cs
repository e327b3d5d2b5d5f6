using System.Numerics;

namespace Zomvara;

/// <summary>A number or word that pops up over a box: bold type on a slip of paper with a point, yellow over the press.</summary>
public sealed class CountText : ZVBase
{
    /// <summary>In front of every row. The parts of each take ten places.</summary>
    private const int Order = 10 * GC.MaxRowCount;
    private const int SlipHeight = 13;
    private const int PointHeight = 3;
    private const int Margin = 3;
    private static readonly Color typeColor = Color.Rgb(0x2a1240);
    private static readonly Color yellow = Color.Rgb(0xffc629);

    private readonly Dictionary<(int Width, bool Yellow), Sprite> slips = [];
    private SpriteRenderer slip = null!;
    private TextMesh letters = null!;
    private Tween? fade;
    private Tween? rise;

    public string text => letters.text;
    public float alpha => slip.color.a;

    protected override void OnCreate()
    {
        base.OnCreate();
        slip = gameObject.AddComponent<SpriteRenderer>();
        letters = TextMesh.Make(transform, "Letters", "", TextAnchor.MiddleCenter);
        slip.sortingOrder = Order;
        letters.sortingOrder = Order + 1;
        letters.color = typeColor;
        slip.visible = letters.visible = false;
    }

    /// <summary>Shows a word that stays whole until its time is over, so that it can be read.</summary>
    /// <param name="seconds">In real time, whatever the speed of the level.</param>
    public void Say(string word, Vector3 place, float seconds, bool hangsBelow = false)
    {
        Write(word, isPress: false, place, hangsBelow);
        fade = Tween.Call(seconds * ZVTime.speed, Hide, new() { target = this });
    }

    /// <summary>Shows a number or word that rises and fades.</summary>
    /// <param name="hangsBelow">The text hangs below what it speaks of, with its point up, and sinks instead of rising.</param>
    public void Show(string words, bool isPress, Vector3 start, float height, float riseSeconds, float seconds, bool hangsBelow = false)
    {
        Write(words, isPress, start, hangsBelow);
        rise = Tween.To(
            () => transform.position.Y,
            v => transform.position = transform.position with { Y = v },
            start.Y + (hangsBelow ? -height / 2 : height),
            riseSeconds,
            new() { target = this, snap = true }
        );
        fade = Tween.To(() => slip.color.a, Fade, 0, seconds, new() { target = this, onComplete = Hide });
    }

    private void Write(string words, bool isPress, Vector3 place, bool hangsBelow)
    {
        fade?.Kill();
        rise?.Kill();
        slip.flipY = hangsBelow;
        letters.font = ZVString.GetAppropiateFlashFontForString(words);
        letters.text = words;
        slip.sprite = Slip((int)MathF.Ceiling(letters.size.X) + 2 * Margin, isPress);
        slip.visible = letters.visible = words != "";
        // Whole pixels: letters that float between two would flicker.
        transform.position = new Vector3(place.X, MathF.Round(place.Y), transform.position.Z);
        Fade(1);
    }

    private void Hide() => slip.visible = letters.visible = false;

    private void Fade(float alpha)
    {
        slip.color = Color.white.WithAlpha(alpha);
        letters.color = typeColor.WithAlpha(alpha);
    }

    private Sprite Slip(int width, bool isYellow)
    {
        if (slips.TryGetValue((width, isYellow), out var drawn))
            return drawn;
        var texture = new Texture2D(width, SlipHeight + PointHeight) { name = "Slip" };
        var middle = width / 2;
        Fill(1, 0, width - 2, SlipHeight, typeColor);
        Fill(0, 1, width, SlipHeight - 2, typeColor);
        Fill(middle - 2, SlipHeight, 4, 1, typeColor);
        Fill(middle - 1, SlipHeight + 1, 2, 1, typeColor);
        var paper = isYellow ? yellow : RowTones.Paper;
        Fill(1, 1, width - 2, SlipHeight - 2, paper);
        Fill(middle - 1, SlipHeight - 1, 2, 2, paper);
        return slips[(width, isYellow)] = Sprite.Of(texture, new Vector2(middle, SlipHeight / 2));

        void Fill(int x, int y, int wide, int high, Color color)
        {
            for (var j = y; j < y + high; j++)
            for (var i = x; i < x + wide; i++)
                texture.SetPixel(i, j, color);
        }
    }
}
