namespace Zomvara;

/// <summary>Heights, colours and the order of layers that all wards share. Heights count from the middle of the picture.</summary>
public static class WardLook
{
    public const float Top = MenuStage.Height / 2;

    /// <summary>Patients stand in front of the people who only pass.</summary>
    public const float PatientFloor = Top - 140;
    public const float PasserFloor = Top - 128;
    public const float DoorLightY = Top - 125;

    public const float CardX = 23;
    private const float CardHeight = 44;

    // The order of the layers, back to front. A dream, and several patients at one place, lie between two of these numbers.
    public const int Sky = 0;
    public const int Town = 1;
    public const int Wall = 2;
    public const int Window = 3;
    public const int Pulse = 4;
    public const int Things = 5;
    public const int Doors = 6;
    public const int Dream = 7;
    public const int Passers = 10;
    public const int Shadows = 19;
    public const int Light = 20;
    public const int Patients = 60;
    public const int Cards = 85;
    public const int Front = 120;

    public static readonly Color DaySky = Color.Rgb(0xD6F5DC);
    public static readonly Color NightSky = Color.Rgb(0x6A7BE0);

    /// <summary>Patients whose level is still locked are flat, with a paler rim.</summary>
    public static readonly Color LockedInk = Theme.Night;
    public static Color LockedRim => ZVConstants.data.levelSelect_lockedLevelTextOutline;
    public static readonly Color NightRim = Color.Rgb(0x553FAE);

    /// <summary>The tones in which people are printed who don't play.</summary>
    public static readonly Color DayPasser = Color.Rgb(0x14808F);
    public static readonly Color NightPasser = Color.Rgb(0x553FAE);

    public static readonly Color PumpkinLight = Color.Rgb(0xFF8A1F);
    public static readonly Color PaperLantern = Color.Rgb(0xC2551B);

    private static readonly Dictionary<(int, int), Sprite> ellipses = [];

    internal static void ResetStatics() => ellipses.Clear();

    /// <summary>The shadow of whoever stands in the ward, in a colour of its floor.</summary>
    public static Color ShadowOf(int ward, bool isNight)
    {
        if (isNight)
            return LockedInk;
        return ward is 2 or 9 ? Color.Rgb(0x0F5F78) : Color.Rgb(0xDDA173);
    }

    /// <summary>The rim of the arrows beside somebody: how far the player got with them. Doors and locked patients have none.</summary>
    public static Color ArrowRimOf(SelectableEntity entity, Difficulty shift)
    {
        if (entity is not SelectableCharacter patient || ZVUtils.Locked(patient.levels[shift]))
            return Color.clear;
        var rank = Persistence.GetLevelRank(patient.levels[shift]);
        if (!rank.passed)
            return ZVConstants.data.levelSelect_notPassedLevelTextOutline;
        return rank.perfected || patient.isBossLevel
            ? ZVConstants.data.levelSelect_perfectLevelTextOutline
            : ZVConstants.data.levelSelect_passedLevelTextOutline;
    }

    /// <summary>The card that stands beside somebody: his rank, or the sign that he waits.</summary>
    public static SpriteRenderer Card(Transform parent, string sheet) => Layer(parent, sheet, CardX, CardHeight, Cards);

    /// <summary>Vuzuz's chair with her knitting, which is seen while she is elsewhere.</summary>
    public static SpriteRenderer EmptyChair(Transform parent) => Layer(parent, "vuzuzChair", -21, 46, Patients);

    public static SpriteRenderer Layer(Transform parent, string sheet, float x, float y, int order) =>
        MenuStage.Layer(parent, "ward/" + sheet, x, y, order);

    public static IReadOnlyList<Sprite> Frames(string sheet) => Resources.LoadSheet("Menus/ward/" + sheet).frames;

    /// <summary>Adds a flat spot on the floor: light or shadow. Its position is that of its middle.</summary>
    public static SpriteRenderer Spot(Transform parent, string name, int width, int height, int order)
    {
        var renderer = new GameObject(name, parent).AddComponent<SpriteRenderer>();
        renderer.sprite = Ellipse(width, height);
        renderer.sortingOrder = order;
        return renderer;
    }

    /// <summary>A white ellipse. Whoever shows it gives it a colour.</summary>
    public static Sprite Ellipse(int width, int height)
    {
        if (ellipses.TryGetValue((width, height), out var drawn))
            return drawn;
        var picture = new Texture2D(width, height) { name = "Ellipse" };
        for (var y = 0; y < height; y++)
        {
            var away = (y + 0.5f - height / 2f) / (height / 2f);
            var half = width / 2f * MathF.Sqrt(1 - away * away);
            for (var x = (int)MathF.Round(width / 2f - half); x < (int)MathF.Round(width / 2f + half); x++)
                picture.SetPixel(x, y, Color.white);
        }
        return ellipses[(width, height)] = new Sprite
        {
            name = "Ellipse",
            texture = picture,
            width = width,
            height = height,
            anchor = new(width / 2f, height / 2f),
        };
    }
}
