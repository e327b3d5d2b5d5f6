namespace Zomvara;

/// <summary>How a door, a machine or a person to talk to looks. Machines that stand in the picture of the ward have no picture of their own.</summary>
public sealed class WardThing : ZVBase
{
    private const float HalfDoor = 31;
    private const float HalfItem = 14;
    private const float ItemHeight = 24;

    private static readonly string[] ownDoors =
    [
        "GoToArtRoom",
        "GoToAthleteWard",
        "GoToBasement",
        "GoToRooftop",
        "GoToSVTWard",
        "GoToTrain",
        "GoToZivuZoroRoom",
        "MainElevator",
    ];

    public WardPerson? person;
    public SpriteRenderer? picture;

    private IReadOnlyList<Sprite> frames = [];

    public bool isDoor { get; private set; }

    public static WardThing Make(SelectableObject entity)
    {
        var thing = entity.gameObject!.AddComponent<WardThing>();
        thing.isDoor = entity.action.StartsWith(SelectableObject.TransitionKey, StringComparison.Ordinal);
        if (thing.isDoor)
            thing.Show(ownDoors.Contains(entity.id) ? entity.id : "Exit", -HalfDoor, WardLook.Top - WardLook.PatientFloor, WardLook.Doors);
        else if (entity.id.StartsWith("VoidItem", StringComparison.Ordinal))
            thing.Show(entity.id, -HalfItem, ItemHeight, WardLook.Patients);
        else if (entity.id.StartsWith(scnLevelSelect.talkToJanitorName, StringComparison.Ordinal))
            thing.person = WardPerson.Make(thing.transform, "Janitor", Character.Janitor, WardLook.Patients);
        else if (entity.id == scnLevelSelect.vendingMachineVuzuzName)
            thing.person = WardPerson.Make(thing.transform, "Vuzuz", Character.Vuzuz, WardLook.Patients);
        thing.person?.Outline(Theme.Ink);
        return thing;
    }

    /// <summary>The door that the player chose is open.</summary>
    public void SetOpen(bool open)
    {
        if (isDoor)
            picture!.sprite = frames[open ? frames.Count - 1 : 0];
    }

    private void Show(string sheet, float x, float y, int order)
    {
        picture = WardLook.Layer(transform, sheet, x, y, order);
        frames = WardLook.Frames(sheet);
    }
}
