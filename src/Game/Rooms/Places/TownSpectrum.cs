namespace Zomvara;

/// <summary>Houses before a window, whose heights show how loud the music is at each pitch.</summary>
public sealed class TownSpectrum : ZVBase
{
    /// <summary>The music at one pitch that makes a house as high as it gets.</summary>
    private const float Loudest = 0.25f;

    /// <summary>Storeys a second by which a house shrinks when its pitch is silent.</summary>
    private const float FallSpeed = 20;

    /// <summary>From left to right, in pixels. The last house stands over the press.</summary>
    private static readonly int[] places = [0, 24, 48, 72, 96, 120, 153, 175];

    /// <summary>The storeys of each house while there is no music.</summary>
    private static readonly int[] atRest = [2, 5, 1, 6, 4, 5, 4, 8];

    public SheetSprite[] houses = [];
    public SpriteSheet[] sheets = [];
    private readonly float[] spectrum = new float[256];
    private readonly float[] heights = Array.ConvertAll(atRest, static storeys => (float)storeys);

    /// <param name="ending">That of the sheets which are drawn in this light.</param>
    public static TownSpectrum Make(PlaceBuilder place, Transform parent, string ending)
    {
        var town = place.Group("Town", parent);
        return town.gameObject.AddComponent<TownSpectrum>(t =>
        {
            t.houses = new SheetSprite[places.Length];
            t.sheets = new SpriteSheet[places.Length];
            for (var i = 0; i < places.Length; i++)
            {
                var sheet = (i == places.Length - 1 ? "ZadiWard_Tower" : "ZadiWard_House") + ending;
                t.houses[i] = place.Layer(sheet, town, atRest[i]);
                t.houses[i].transform.x = places[i];
                t.sheets[i] = Resources.LoadSheet(PlaceBuilder.Folder + sheet);
            }
        });
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Audio.GetSpectrumData(spectrum);
        var from = 1;
        for (var i = 0; i < houses.Length; i++)
        {
            // Each house hears nearly an octave.
            var to = Math.Max(from + 1, (int)(from * 1.8f));
            var loudness = 0f;
            for (var band = from; band < Math.Min(to, spectrum.Length); band++)
                loudness = MathF.Max(loudness, spectrum[band] * band);
            from = to;
            var top = sheets[i].frames.Count - 1;
            var height = top * MathF.Sqrt(Math.Clamp(loudness / Loudest, 0, 1));
            heights[i] = MathF.Max(height, heights[i] - FallSpeed * Time.deltaTime);
            houses[i].sprite = sheets[i].frames[(int)Math.Clamp(heights[i], 0, top)];
        }
    }
}
