namespace Zomvara;

/// <summary>Seven like things hang over the beats and count them: on its beat each one moves by a picture and falls back.</summary>
public sealed class SevenThings : InvisibleEntity
{
    private const int Bar = 8;
    private const float UpSeconds = 8 / 60f;

    /// <summary>How many slats each blind shows at rest; the last window is the press's and stands open.</summary>
    private static readonly int[] slats = [7, 5, 8, 3, 6, 4, 0];

    /// <summary>Or one picture of all: a frame for each that is lit, and one for none.</summary>
    public SpriteRenderer[] things = [];
    private Sprite[][] frames = [];
    private int moved = -1;
    private float secondsUp;

    /// <summary>The layers that are such things, by the beginning of their names.</summary>
    public static bool Has(string layer) =>
        layer is "CoffeeShop_Lights"
        || layer.Contains("Blind")
        || layer.StartsWith("Tutorial_Beat", StringComparison.Ordinal)
        || layer.StartsWith("Basement_", StringComparison.Ordinal) && layer.EndsWith("Dial", StringComparison.Ordinal);

    protected override void OnCreate()
    {
        base.OnCreate();
        frames = Array.ConvertAll(things, static t => Resources.LoadSheet(PlaceBuilder.Folder + t.name).frames.ToArray());
        for (var i = 0; i < slats.Length; i++)
            Show(i, onItsBeat: false);
    }

    public override void OnBeat()
    {
        // A level may have taken them over.
        if (!enabled)
            return;
        Fall();
        // The eighth beat is a breath: nothing moves.
        var beat = (int)MathF.Round(conductor.currentBeat) % Bar;
        if (beat < 0 || beat >= slats.Length)
            return;
        moved = beat;
        secondsUp = 0;
        Show(beat, onItsBeat: true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (moved >= 0 && (secondsUp += Time.deltaTime) >= UpSeconds)
            Fall();
    }

    private void Fall()
    {
        if (moved >= 0)
            Show(moved, onItsBeat: false);
        moved = -1;
    }

    private void Show(int thing, bool onItsBeat)
    {
        if (things.Length == 1)
        {
            things[0].sprite = frames[0][onItsBeat ? thing : ^1];
            return;
        }
        var rest = things[thing].name.Contains("Blind") ? slats[thing] : 0;
        // What is at its top already goes the other way.
        var moving = rest == 0 ? 1 : rest - 1;
        things[thing].sprite = frames[thing][onItsBeat ? moving : rest];
    }
}
