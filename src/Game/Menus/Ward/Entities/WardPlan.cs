namespace Zomvara;

/// <summary>Where a ward lies on the map of the hospital, and where everybody stands in it.</summary>
/// <param name="X">The left end of the ward on the map.</param>
/// <param name="WallX">Where its wall begins, from the ward's left end. The wall repeats, so that its machines can stand where they are used.</param>
/// <param name="Places">The places of the entities, by their ids, from the ward's left end.</param>
public sealed record WardPlan(int Number, float X, float Width, float WallX, Dictionary<string, float> Places)
{
    public const int Count = 11;

    public const int Gym = 8;

    /// <summary>Nobody lies in this ward, and the camera stands still in it.</summary>
    public const int Landing = 4;
    public const float LandingX = 4169;

    public static readonly IReadOnlyList<WardPlan> All =
    [
        new(
            1,
            0,
            1496,
            -536,
            Row(
                44,
                88,
                "GoToBasement MainElevator 1-1 1-2 1-X TalkToJanitor1 1-CNY|1-BOO GoToSVTWard 3-1 3-2|3-B1 VendingMachineVuzuz 3-3 "
                    + "TalkToJanitor3 GoToTrain GoToAthleteWard 3-X|VuzuzChair GoToArtRoom"
            )
        ),
        new(2, 2200, 704, 0, Row(44, 88, "ExitSVTWard 2-1 2-2 TalkToJanitor2 2-3 2-4 2-X 2-B1")),
        new(3, 3200, 704, -326, Row(44, 88, "ExitBasement BasementComputer X-MAT X-WOT X-KOB X-FTS X-PBC GoToZivuZoroRoom")),
        new(Landing, LandingX, 352, 0, []),
        new(5, 5000, 704, 0, Row(58, 117, "ExitTrain 4-1 4-2 TalkToJanitor4 4-3 4-4")),
        new(6, 6100, 528, 0, Row(60, 125, "ExitArtRoom X-1 ArtCanvas")),
        new(7, 7000, 440, 0, Row(56, 108, "ExitZivuZoroRoom MD-1 MD-2 MD-3")),
        new(Gym, 7900, 704, -83, Row(44, 88, "ExitAthleteWard 5-1 5-2 5-3 TalkToJanitor5 5-X 5-B1 GoToRooftop")),
        new(9, 9000, 704, 0, Row(176, 220, "ExitRooftop X-0")),
        new(10, 10100, 704, 0, Row(58, 117, "ExitRecordsRoom 6-1 TalkToJanitor6 6-2 6-X 7-1")),
        new(11, 11200, 704, 0, Row(52, 100, "ExitVoid VoidItem1 VoidItem2 VoidItem3 TalkToJanitor7 7-X 7-X2")),
    ];

    public static WardPlan Of(int ward) => All[ward - 1];

    /// <summary>How far beside an entity the camera looks, because it shows nothing beyond the ends of the ward.</summary>
    /// <param name="x">The entity's place, from the ward's left end.</param>
    public float CameraOffsetAt(float x, float roomAtEnd = 0)
    {
        var left = Math.Clamp(x - MenuStage.Width / 2, 0, Width + roomAtEnd - MenuStage.Width);
        return left + MenuStage.Width / 2 - x;
    }

    /// <summary>Places side by side. Entities between which stands "|" are never there at the same time, and share a place.</summary>
    private static Dictionary<string, float> Row(float first, float step, string ids) =>
        ids.Split(' ')
            .SelectMany((place, i) => place.Split('|').Select(id => (id, X: first + i * step)))
            .ToDictionary(static place => place.id, static place => place.X);
}
