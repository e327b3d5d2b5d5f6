/*
 * Builds the hospital roof as three complete season trees and shows one of them at a time.
 * Register's build step runs Furnish, which calls Season for each tree and ends with SetMode.
 * SetMode stores the mode, and the current layers are looked up from that field, so resets and new
 * tweens reach the season on show. Sky, town and roof have a tween field each, shared by the
 * seasons.
 */
namespace Zomvara;

/// <summary>The hospital's roof over the town, in three seasons. Levels let sky, town and roof rise and sink.</summary>
public sealed class ZVRooftop : ZVEnvironment
{
    public GameObject regularParent = null!;
    public GameObject summerParent = null!;
    public GameObject autumnParent = null!;
    public Transform regularSky = null!;
    public Transform summerSky = null!;
    public Transform autumnSky = null!;
    public Transform regularSkyscrapers = null!;
    public Transform summerSkyscrapers = null!;
    public Transform autumnSkyscrapers = null!;
    public Transform regularRoof = null!;
    public Transform summerRoof = null!;
    public Transform autumnRoof = null!;
    public RooftopMode mode;
    public Tween? skyTween;
    public Tween? skyscraperTween;
    public Tween? roofTween;

    /// <summary>
    /// Looked up from mode on each read, so a reference kept across SetMode would still point at
    /// the earlier season's layer.
    /// </summary>
    public Transform currentSky => Of(regularSky, summerSky, autumnSky);

    public Transform currentSkyscraper => Of(regularSkyscrapers, summerSkyscrapers, autumnSkyscrapers);

    public Transform currentRoof => Of(regularRoof, summerRoof, autumnRoof);

    /// <summary>
    /// A theme other than the two named gives Regular, even one that has nothing to do with the
    /// roof.
    /// </summary>
    public static RooftopMode ModeFromTheme(ZVTheme theme) =>
        theme switch
        {
            ZVTheme.RooftopSummer => RooftopMode.Summer,
            ZVTheme.RooftopAutumn => RooftopMode.Autumn,
            _ => RooftopMode.Regular,
        };

    public void SetMode(RooftopMode newMode)
    {
        mode = newMode;
        regularParent.SetActive(mode == RooftopMode.Regular);
        summerParent.SetActive(mode == RooftopMode.Summer);
        autumnParent.SetActive(mode == RooftopMode.Autumn);
        // Has to follow the change of mode, because it levels the town and roof that mode selects.
        // The season just hidden keeps its heights until it is chosen again.
        Reset();
    }

    /// <summary>Town and roof stand where they were drawn. The sky stays.</summary>
    public void Reset()
    {
        // Killed first, or a tween still running would carry the layer away from 0 again.
        KillTweens();
        currentSkyscraper.y = currentRoof.y = 0;
    }

    /// <summary>
    /// Stops town and roof alone, so a sky tween runs on through Reset and SetMode.
    /// </summary>
    public void KillTweens()
    {
        skyscraperTween?.Kill();
        roofTween?.Kill();
    }

    /// <summary>
    /// The layer is picked at the call, so a tween begun in one season stays with that season's sky
    /// if the mode changes meanwhile.
    /// </summary>
    public void TweenSky(float y, float dur, Ease ease) => Tween.Replace(ref skyTween, Slide(currentSky, y, dur, ease));

    public void TweenSkyscraper(float y, float dur, Ease ease) =>
        Tween.Replace(ref skyscraperTween, Slide(currentSkyscraper, y, dur, ease));

    public void TweenRoof(float y, float dur, Ease ease) => Tween.Replace(ref roofTween, Slide(currentRoof, y, dur, ease));

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVRooftop>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVRooftop>(rooftop => rooftop.Furnish(place));
            }
        );

    private static Tween Slide(Transform layer, float y, float seconds, Ease ease) =>
        layer.TweenLocalY(y, seconds, new() { ease = ease, snap = true });

    private Transform Of(Transform regular, Transform summer, Transform autumn) =>
        mode switch
        {
            RooftopMode.Summer => summer,
            RooftopMode.Autumn => autumn,
            _ => regular,
        };

    private void Furnish(PlaceBuilder place)
    {
        // All seasons share their orders, so that one can take over from another layer by layer.
        var back = place.order;
        (regularParent, regularSky, regularSkyscrapers, regularRoof) = Season(place, "Regular");
        place.order = back;
        (summerParent, summerSky, summerSkyscrapers, summerRoof) = Season(place, "Summer");
        place.order = back;
        (autumnParent, autumnSky, autumnSkyscrapers, autumnRoof) = Season(place, "Autumn");
        // Needs all three trees, because it switches each parent on or off.
        SetMode(RooftopMode.Regular);
        place.Ambience("sndAmbienceCity", this);
    }

    private static (GameObject Parent, Transform Sky, Transform Skyscrapers, Transform Roof) Season(PlaceBuilder place, string name)
    {
        // "Summer" gives "Rooftop_Summer_", and so "Rooftop_Summer_Sky" for the first layer.
        var sheet = "Rooftop_" + name + "_";
        var parent = place.Group(name);
        var sky = place.Group("Sky", parent);
        place.Layer(sheet + "Sky", sky);
        place.Layer(sheet + "Sun", sky);
        var clouds = place.Layer(sheet + "Clouds", sky);
        // The clouds travel half of this width, which is one ZVWidth, before they jump back to
        // their start.
        clouds.gameObject.AddComponent<ZVRooftopClouds>(c => c.width = 2 * scrVfxControl.ZVWidth);
        var town = place.Group("Skyscrapers", parent);
        place.Layer(sheet + "Skyscrapers", town);
        var roof = place.Group("Roof", parent);
        place.Layer(sheet + "Roof", roof);
        // The washing moves in the wind, as the music does.
        place.Nodding(sheet + "Washing", roof, perBeat: 1);
        place.Layer(sheet + "Season", roof);
        return (parent.gameObject, sky, town, roof);
    }
}
