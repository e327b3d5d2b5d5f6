namespace Zomvara;

/// <summary>The garden with its pond, by day and at night.</summary>
public sealed class ZVGarden : ZVEnvironment
{
    /// <summary>What is there only by day, and only at night. Everything else has two looks.</summary>
    public GameObject dayContainer = null!;
    public GameObject nightContainer = null!;
    private PlaceLight inks = null!;

    public void SetNightMode(bool nightMode)
    {
        inks.Set(nightMode ? 1 : 0);
        dayContainer.SetActive(!nightMode);
        nightContainer.SetActive(nightMode);
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVGarden>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVGarden>(garden => garden.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        inks = GetComponent<PlaceLight>()!;
        place.Layer("Garden_Back");
        place.Layer("Garden_Topiary");
        // The flower opens on the seventh beat.
        place.Nodding("Garden_Flower", perBeat: 1, frames: [0, 0, 0, 0, 0, 1, 2, 1]);
        place.Layer("Garden_Pond");
        place.Layer("Garden_Pads");
        dayContainer = place.Group("Day").gameObject;
        nightContainer = place.Group("Night").gameObject;
        place.Layer("Garden_Lights", nightContainer.transform);
        place.Nodding("Garden_Fireflies", nightContainer.transform, perBeat: 0.5f);
        SetNightMode(false);
        place.Ambience("sndAmbienceGarden", this);
    }
}
