/*
 * Builds a ward in two versions, night and sunrise, that share one set of sixteen light beams.
 * Furnish makes a container for each version and SetMode shows one of them, giving the beams that
 * version's sprites. The light methods all go through ToggleAllLights, which also ends fades, and
 * showLights can block them from turning anything on. At the end of each frame the two town
 * spectrums are enabled or disabled to match what can be seen.
 */
namespace Zomvara;

/// <summary>Zadi's ward, at night and at sunrise, with sixteen beams of light that levels switch to the music.</summary>
public sealed class ZVHoodieBoyWard : ZVBase
{
    public const int lightsNumber = 16;
    private const float FlashSeconds = 1;

    public GameObject nightContainer = null!;
    public GameObject sunriseContainer = null!;
    public GameObject lightBackgroundsContainer = null!;
    public GameObject[] lights = [];

    /// <summary>The light that <see cref="IncrementLight"/> turns on next.</summary>
    public int incrementalLightCounter;

    /// <summary>The town before the window moves with the music.</summary>
    public bool showSpectrum = true;

    /// <summary>The room that shows the ward.</summary>
    public ZVRoom? room;

    private TownSpectrum[] towns = [];
    private bool _showLights = true;

    /// <summary>While this is false, no light can be turned on.</summary>
    public bool showLights
    {
        get => _showLights;
        set
        {
            // The value is stored first, but switching off works either way, because
            // ToggleAllLights checks showLights only when turning on. Setting this to true again
            // relights nothing by itself.
            _showLights = value;
            if (!value)
                ToggleAllLights(false);
        }
    }

    public void SetMode(bool nightMode)
    {
        nightContainer.SetActive(nightMode);
        sunriseContainer.SetActive(!nightMode);
        var sheet = Resources.LoadSheet(PlaceBuilder.Folder + (nightMode ? "ZadiWard_Light" : "ZadiWard_Light_Sunrise"));
        // The beams belong to neither container, so they change sprites instead. Both sheets need
        // a frame for each beam. Which beams are on, and their alpha, stays as it was.
        for (var i = 0; i < lights.Length; i++)
            lights[i].GetComponent<SheetSprite>()!.sprite = sheet.frames[i];
    }

    /// <param name="flash">Lights that are turned on fade away.</param>
    public void ToggleAllLights(bool on, bool flash = false)
    {
        if (on && !showLights)
            return;
        foreach (var light in lights)
        {
            light.SetActive(on);
            var beam = light.GetComponent<SheetSprite>()!;
            if (on && !flash)
                continue;
            // Reached when turning off or flashing. A fade still under way is ended first, or it
            // would go on lowering the alpha after it is set back to 1 below.
            Tweens.Kill(beam);
            if (on)
                beam.TweenAlpha(0, FlashSeconds);
            else
                beam.color = beam.color.WithAlpha(1);
        }
    }

    /// <summary>Leaves one light on and no other.</summary>
    public void TurnOnLight(int index)
    {
        if (!showLights || index is < 0 or >= lightsNumber)
            return;
        // Besides clearing the other lights, this brings the chosen beam back to full alpha if a
        // flash had faded it.
        ToggleAllLights(false);
        lights[index].SetActive(true);
    }

    /// <summary>Turns on the next light in place of the others, or leaves it out.</summary>
    public void IncrementLight(bool turnOnLight)
    {
        if (turnOnLight)
            TurnOnLight(incrementalLightCounter);
        else
            ToggleAllLights(false);
        // The counter moves on even when no light was turned on, so a skipped beat keeps its place
        // in the row. After 15 comes (15 + 1) % 16 = 0.
        incrementalLightCounter = (incrementalLightCounter + 1) % lightsNumber;
    }

    public void SetIncrementalLightCounter(int index, bool turnOnLight)
    {
        if (index is < 0 or >= lightsNumber)
            return;
        // IncrementLight uses this index and then advances, so a call with 4 lights beam 4 and
        // leaves the counter at 5.
        incrementalLightCounter = index;
        IncrementLight(turnOnLight);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Without a room or a quad renderer the ward counts as seen. Otherwise the quad must be
        // both visible and enabled.
        var isSeen = room?.quadRenderer is not { } quad || quad.visible && quad.enabled;
        foreach (var town in towns)
            town.enabled = showSpectrum && isSeen && game is { startTheGameCalled: true };
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVHoodieBoyWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVHoodieBoyWard>(ward => ward.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        var (night, sunrise) = (place.Group("Night"), place.Group("Sunrise"));
        nightContainer = night.gameObject;
        sunriseContainer = sunrise.gameObject;
        foreach (var wall in (ReadOnlySpan<string>)["ZadiWard_Wall", "ZadiWard_Floor"])
        {
            place.Layer(wall, night);
            place.Layer(wall + "_Sunrise", sunrise);
        }
        var beams = place.Group("Lights");
        lightBackgroundsContainer = beams.gameObject;
        lights = new GameObject[lightsNumber];
        for (var i = 0; i < lights.Length; i++)
            lights[i] = place.Layer("ZadiWard_Light", beams, i).gameObject;
        place.Layer("ZadiWard_Window", night);
        place.Layer("ZadiWard_Window_Sunrise", sunrise);
        place.Layer("ZadiWard_Moon", night);
        place.Layer("ZadiWard_Sun", sunrise);
        towns = [TownSpectrum.Make(place, night, ""), TownSpectrum.Make(place, sunrise, "_Sunrise")];
        place.Layer("ZadiWard_Things", night);
        place.Layer("ZadiWard_Things_Sunrise", sunrise);
        // Both calls need the lights array and the containers from above, so they come last. The
        // ward starts at night with its beams off.
        ToggleAllLights(false);
        SetMode(nightMode: true);
    }
}
