namespace Zomvara;

/// <summary>How a door, a machine or a person to talk to looks. Machines that stand in the picture of the ward have no picture of their own.</summary>
public sealed class WardThing : ZVBase
{
    private const float HalfDoor = 31;
    private const float CardLeft = -40;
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

    /// <summary>The things on the top floor: a metronome, a photograph and a bag of wool.</summary>
    private static readonly Dictionary<string, string> voidItems = new()
    {
        ["VoidItem1"] = "VoidItem3",
        ["VoidItem2"] = "VoidItem5",
        ["VoidItem3"] = "VoidItem2",
    };

    public WardPerson? person;
    public SpriteRenderer? picture;

    private IReadOnlyList<Sprite> frames = [];
    private SpriteRenderer? newCard;

    public bool isDoor { get; private set; }

    public static WardThing Make(SelectableObject entity)
    {
        var thing = entity.gameObject!.AddComponent<WardThing>();
        thing.isDoor = entity.isDoor;
        if (thing.isDoor)
        {
            thing.newCard = WardLook.Card(thing.transform, "rank_new");
            // In the gym, Lucky stands at the right of the door.
            if (entity.id == "ExitAthleteWard")
                thing.newCard.transform.x = CardLeft;
            thing.Show(ownDoors.Contains(entity.id) ? entity.id : "Exit", -HalfDoor, WardLook.Top - WardLook.PatientFloor, WardLook.Doors);
        }
        else if (voidItems.TryGetValue(entity.id, out var item))
            thing.Show(item, -HalfItem, ItemHeight, WardLook.Patients);
        else if (entity.id.StartsWith(scnLevelSelect.talkToJanitorName, StringComparison.Ordinal))
            thing.person = WardPerson.Make(thing.transform, "Janitor", Character.Janitor, WardLook.Patients);
        else if (entity.id == scnLevelSelect.vendingMachineVuzuzName)
        {
            thing.person = WardPerson.Make(thing.transform, "Vuzuz", Character.Vuzuz, WardLook.Patients);
            // The story goes on with her.
            WardLook.Card(thing.transform, "rank_new");
        }
        else if (entity.id == scnLevelSelect.vuzuzChairName)
            thing.picture = WardLook.EmptyChair(thing.transform);
        thing.person?.Outline(Theme.Ink);
        return thing;
    }

    /// <summary>People and things are there while they can be selected. Doors always are, and the chosen one is open.</summary>
    public void Refresh(SelectableObject entity, bool isSelected, bool isNight)
    {
        if (isDoor)
        {
            picture!.sprite = frames[isSelected ? frames.Count - 1 : 0];
            return;
        }
        gameObject.SetActive(entity.normalEnabled || entity.hardEnabled);
        if (person is null)
            return;
        person.Outline(isNight ? WardLook.NightRim : Theme.Ink);
        person.shadow.color = WardLook.ShadowOf(entity.group, isNight);
    }

    /// <summary>A door behind which the story goes on has the card of a new patient.</summary>
    public void Mark(bool leadsOn) => newCard?.visible = leadsOn;

    private void Show(string sheet, float x, float y, int order)
    {
        picture = WardLook.Layer(transform, sheet, x, y, order);
        frames = WardLook.Frames(sheet);
    }
}
