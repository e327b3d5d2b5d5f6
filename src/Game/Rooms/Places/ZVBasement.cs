namespace Zomvara;

/// <summary>The basement: dials that count the beats, a boiler that breathes, and Zir's desk further right.</summary>
public sealed class ZVBasement : ZVEnvironment
{
    /// <summary>The middle of the drawn place.</summary>
    public const float HomeX = 320;

    /// <summary>Where bed and boiler stand, counted from the upper edge of the picture.</summary>
    public const int FloorLine = 87;
    private const int DialStep = 24;

    /// <summary>The first dialogue moves the feet by this name.</summary>
    private const string FeetName = "LongFeet";

    /// <summary>The strip of knitting. Whoever stands behind it is drawn before it.</summary>
    public SheetSprite longBed = null!;

    /// <summary>What stands on the floor in front of the wall.</summary>
    public SheetSprite[] onFloor = [];

    /// <summary>Zir at his typewriter, and Vuzuz on the stairs. Both are hidden at first.</summary>
    public GameObject typingZir = null!;
    public GameObject vuzuz = null!;

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVBasement>(),
            static root =>
            {
                var place = new PlaceBuilder(root, HomeX);
                root.AddComponent<ZVBasement>(basement => basement.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        place.Layer("Basement_Wall");
        var dials = new SpriteRenderer[7];
        for (var i = 0; i < dials.Length - 1; i++)
        {
            dials[i] = place.Layer("Basement_Dial");
            dials[i].transform.x = i * DialStep;
        }
        dials[^1] = place.Layer("Basement_HeartDial");
        gameObject.AddComponent<SevenThings>(s => s.things = dials);
        longBed = place.Layer("Basement_LongBed");
        var feet = place.Layer("Basement_LongFeet");
        feet.gameObject.name = FeetName;
        var boiler = place.Nodding("Basement_Boiler", perBeat: 1).GetComponent<SheetSprite>()!;
        onFloor = [longBed, feet, boiler];
        typingZir = place.Nodding("Basement_TypingZir", perBeat: 4).gameObject;
        place.Layer("Basement_Desk");
        vuzuz = place.Layer("Basement_Vuzuz").gameObject;
        place.Layer("Basement_Lamp");
        typingZir.SetActive(false);
        vuzuz.SetActive(false);
        place.Ambience("sndAmbienceBasement", this);
    }
}
