/*
 * Builds the main ward from a repeating middle, a left end and a right end, and keeps references
 * to what can be shown, hidden or recoloured later. Furnish makes the middle twice, then the ends,
 * then the walkers and finally the floor under the sliding wall. All of it goes through one
 * PlaceBuilder, whose running order number decides what covers what, so the sequence of calls is
 * part of the picture. Helpers such as AddLamp, MakeClock and Decorate also fill shared lists, so
 * that things of one kind can be changed together whichever piece they hang on.
 */
using System.Numerics;

namespace Zomvara;

// What stands in the main ward, and where.
public sealed partial class ZVMainWard
{
    /// <summary>The ward's right edge, in units from the left edge of the picture that shows its first window.</summary>
    private const float RightEdge = 1524;
    private const float OfficeBegins = 1130;
    /// <summary>
    /// How far the right end's lamp hangs from the place where the lamp was drawn. The lamps of the
    /// middle pieces use a shift of 0.
    /// </summary>
    private const float LampsAreApart = 765;
    private const int FloorOrder = -110;

    /// <summary>Carts roll along the wall.</summary>
    private const float WalkersY = 58;
    private const float CartX = 0;
    /// <summary>
    /// Relative to the person, not the ward: with the walkers' container at 58, a cart starts at a
    /// height of 58 - 32 = 26.
    /// </summary>
    private const float CartY = -32;

    public GameObject leftEnd = null!;
    public GameObject rightEnd = null!;
    public GameObject seamless = null!;

    /// <summary>A copy of the repeating middle, shown beside it when the ends are left out.</summary>
    public GameObject seamlessExtra = null!;
    public GameObject seamlessForeground = null!;
    public GameObject seamlessExtraForeground = null!;
    /// <summary>
    /// Holds one decoration for each copy of the middle and for each end, and also the shadow,
    /// which exists only in the first middle.
    /// </summary>
    public readonly List<GameObject> halloweenObjects = [];
    public readonly List<GameObject> fireplaceObjects = [];
    public SpriteAnimator basementDoor = null!;
    public SpriteAnimator officeDoor = null!;
    public SpriteAnimator elevator = null!;
    public SpriteAnimator halloweenShadow = null!;
    public GameObject dogWardLeft = null!;
    public GameObject dogWardRight = null!;
    public GameObject dogWardSeamless = null!;
    public GameObject dogWardSeamlessExtra = null!;
    public GameObject leftWallFloor = null!;
    public GameObject rightWallFloor = null!;
    public GameObject seamlessWallFloor = null!;
    public GameObject seamlessExtraWallFloor = null!;

    /// <summary>Bars the swing doors.</summary>
    public GameObject svtBlockage = null!;

    /// <summary>Bars the stairs to the roof.</summary>
    public GameObject rooftopBlockade = null!;
    public GameObject sleepingVuzuz = null!;

    /// <summary>The desk of Vuzuz's office, before the rows.</summary>
    public GameObject officeDesk = null!;
    public readonly List<WallClock> clocks = [];

    /// <summary>The lamps. The first child of each is its light.</summary>
    public readonly List<SheetSprite> lights = [];

    /// <summary>The first child of each is the dark screen.</summary>
    public readonly List<SheetSprite> tvs = [];
    public readonly List<ZVAmbienceAudioSource> tvAmbience = [];
    public Color baseLightColor = Color.white;
    public Color halloweenLightColor = Color.Rgb(0xff9955);
    public SheetSprite blueLights = null!;
    public SheetSprite vendingMachineLights = null!;

    /// <summary>How much night there is at each hour of the day.</summary>
    public AnimationCurve nightTimeCurve = AnimationCurve.Lines((0, 1), (5, 1), (7.5f, 0), (17.5f, 0), (20, 1), (24, 1));
    /// <summary>
    /// Starts and ends at 1, so it can repeat without a jump. It falls between 0.35 and 0.5, which
    /// makes it 0.5 at 0.425.
    /// </summary>
    public AnimationCurve blueLightsCurve = AnimationCurve.Lines((0, 1), (0.35f, 1), (0.5f, 0), (0.85f, 0), (1, 1));
    /// <summary>
    /// Rises to no more than 0.6 and is back at 0 by the end. At 0.25 it gives 0.3.
    /// </summary>
    public AnimationCurve vendingMachineLightsCurve = AnimationCurve.Lines((0, 0), (0.5f, 0.6f), (1, 0));
    public float blueLightsDuration = 2;
    public float vendingMachineLightsDuration = 3;
    /// <summary>
    /// The machine first, then its lights. The lights are also in vendingMachineLights, so a change
    /// to the whole list reaches them too.
    /// </summary>
    public readonly List<SheetSprite> vendingMachineSprites = [];

    /// <summary>Rows and decorations that hang here move with the ward.</summary>
    public Transform objectsContainer = null!;
    public readonly List<SheetSprite> foregroundList = [];
    public GameObject walkingBgContainer = null!;
    public readonly List<ZVBGWalkingChar> walkingChars = [];

    /// <summary>Walks rarely, but needs no level.</summary>
    public ZVBGWalkingChar walkingSamurai = null!;

    public SlidingWall wall = null!;

    private PlaceLight light = null!;

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVMainWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, RightEdge);
                root.AddComponent<ZVMainWard>(ward => ward.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        // The component must already be on this object when furnishing starts. MakeFloor uses it
        // later for the animals.
        light = GetComponent<PlaceLight>()!;
        // The three pieces stand side by side, so they share their orders.
        var back = place.order;
        (seamless, seamlessWallFloor, dogWardSeamless, seamlessForeground) = Middle(place, "Seamless", 0);
        // Rewinds the order so that the copy is drawn at the same depth as the first middle.
        // Without this, each further piece would lie in front of the one before it.
        place.order = back;
        (seamlessExtra, seamlessExtraWallFloor, dogWardSeamlessExtra, seamlessExtraForeground) = Middle(
            place,
            "SeamlessExtra",
            seamlessWidth
        );
        // The copy occupies the stretch just right of the first middle, where the right end
        // belongs while the ends are shown, so it starts hidden.
        seamlessExtra.SetActive(false);
        place.order = back;
        FurnishLeftEnd(place);
        place.order = back;
        FurnishRightEnd(place);

        objectsContainer = place.Group("Objects");
        objectsContainer.localPosition = new Vector3(0, -scrVfxControl.ZVHeight, 0);
        MakeWalkers(place);
        place.Ambience("sndAmbienceWard", this);
        // Has to follow the three pieces, because MakeFloor reads their wall objects. What slides
        // is the builder's whole picture, with the pieces in it.
        wall = gameObject.AddComponent<SlidingWall>(s =>
        {
            s.wall = place.picture;
            s.floorThings = MakeFloor(place);
        });
        // The starting look is set last, when the objects and lists that a mode may change have
        // been filled.
        dogMode = false;
        halloweenMode = false;
        SetNightMode(false);
    }

    /// <summary>
    /// Builds one copy of the repeating middle. A shift of 0 marks the first copy, and only that
    /// one gets the blue lights, the blockage and the shadow. Each of these has a single field,
    /// which a second copy would overwrite.
    /// </summary>
    private (GameObject Piece, GameObject Wall, GameObject Dogs, GameObject Foreground) Middle(PlaceBuilder place, string name, float shift)
    {
        var piece = place.Group(name);
        piece.localPosition = new Vector3(shift, 0, 0);
        var wall = place.Layer("HospitalWard_Seamless", piece).gameObject;
        var dogs = place.Layer("HospitalWard_Dog_Seamless", piece).gameObject;
        place.NightLayer("HospitalWard_Stars", piece);
        if (shift == 0)
            blueLights = place.Layer("HospitalWard_BlueLights", piece);
        // Six narrow blinds and a wide one, which takes the last slot. SevenThings receives them
        // in this order, from left to right for the narrow ones.
        var blinds = new SpriteRenderer[7];
        for (var i = 0; i < blinds.Length - 1; i++)
        {
            blinds[i] = place.Layer("HospitalWard_Blind", piece);
            // The narrow blinds share one drawing and are spread 24 units apart, at 0, 24, 48, 72,
            // 96 and 120.
            blinds[i].transform.x = i * 24;
        }
        blinds[^1] = place.Layer("HospitalWard_WideBlind", piece);
        piece.gameObject.AddComponent<SevenThings>(s => s.things = blinds);
        clocks.Add(MakeClock(place, piece));
        AddLamp(place, piece, 0);
        place.NightLayer("HospitalWard_FloorLight", piece);
        Decorate(place, piece, "Seamless");
        if (shift == 0)
        {
            svtBlockage = place.Layer("HospitalWard_SvtBlockage", piece).gameObject;
            halloweenShadow = place.Clip("HospitalWard_Shadow", piece);
            halloweenObjects.Add(halloweenShadow.gameObject);
        }
        return (piece.gameObject, wall, dogs, AddForeground(place, piece, "HospitalWard_Seamless_Foreground"));
    }

    private void FurnishLeftEnd(PlaceBuilder place)
    {
        var piece = place.Group("LeftEnd");
        leftEnd = piece.gameObject;
        // Who scrolls on sees the middle again, until the ward has become seamless.
        place.Layer("HospitalWard_Seamless", piece).transform.x = -2 * seamlessWidth;
        // MakeFloor later uses the name of this object to find the sheet for the floor beneath it,
        // so renaming the object would break that. The same goes for the walls of the middle and
        // the right end.
        leftWallFloor = place.Layer("HospitalWard_LeftEnd", piece).gameObject;
        dogWardLeft = place.Layer("HospitalWard_Dog_LeftEnd", piece).gameObject;
        basementDoor = place.Clip("MainWard_BasementDoor_Open", piece);
        elevator = place.Clip("MainWard_Elevator_Open", piece);
        clocks.Add(MakeClock(place, piece, -835));
        Decorate(place, piece, "LeftEnd");
        AddForeground(place, piece, "HospitalWard_LeftEnd_Foreground");
    }

    private void FurnishRightEnd(PlaceBuilder place)
    {
        var piece = place.Group("RightEnd");
        rightEnd = piece.gameObject;
        rightWallFloor = place.Layer("HospitalWard_RightEnd", piece).gameObject;
        dogWardRight = place.Layer("HospitalWard_Dog_RightEnd", piece).gameObject;
        officeDoor = place.Clip("MainWard_OfficeDoor_Open", piece);
        fireplaceObjects.Add(place.Layer("HospitalWard_Fireplace", piece).gameObject);
        fireplaceObjects.Add(place.Clip("HospitalWard_Fire", piece, "HospitalWard_Fire").gameObject);
        var tv = place.Layer("HospitalWard_TV", piece);
        // The dark screen has to stay the first child of the set, since it is looked up by that
        // position. Only its renderer is off, so the set looks switched on at first.
        place.Layer("HospitalWard_TV", tv.transform, frame: 1).visible = false;
        tvs.Add(tv);
        vendingMachineSprites.Add(place.Layer("HospitalWard_VendingMachine", piece));
        // Stored in its own field as well as in the list, so that the lights can pulse apart from
        // the machine.
        vendingMachineSprites.Add(vendingMachineLights = place.Layer("HospitalWard_VendingMachineLights", piece));
        clocks.Add(MakeClock(place, piece, 530));
        AddLamp(place, piece, LampsAreApart);
        rooftopBlockade = place.Layer("HospitalWard_RooftopBlockade", piece).gameObject;
        sleepingVuzuz = place.Clip("HospitalWard_SleepingVuzuz", piece, "HospitalWard_SleepingVuzuz").gameObject;
        sleepingVuzuz.SetActive(false);
        Decorate(place, piece, "RightEnd");
        AddForeground(place, piece, "HospitalWard_RightEnd_Foreground");

        var desk = place.Group("OfficeDesk", piece);
        desk.localPosition = new Vector3(OfficeBegins, 0, 0);
        // Clip puts the cradle among the ordinary layers, so it is moved to the front by hand to
        // join the desk, which place.Front puts there directly.
        PlaceBuilder.PutInFront(place.Clip("VuzuzOffice_Cradle", desk, "VuzuzOffice_Cradle").GetComponent<SheetSprite>()!);
        place.Front("VuzuzOffice_Desk", desk);
        officeDesk = desk.gameObject;
        // The group keeps the desk and the cradle together, so this one switch hides both.
        officeDesk.SetActive(false);
    }

    /// <param name="shift">How far right the clock hangs from where it was drawn.</param>
    private static WallClock MakeClock(PlaceBuilder place, Transform piece, float shift = 0)
    {
        var clock = place.Group("WallClock", piece);
        clock.localPosition = new Vector3(shift, 0, 0);
        return clock.gameObject.AddComponent<WallClock>(c =>
        {
            // The face is made first and the hands after it, so that their later orders lay them
            // over it. The hands do not turn: each has a sheet of frames to pick from, loaded
            // below.
            c.spriteRenderer = place.Layer("WallClock_Face", clock);
            c.hourRenderer = place.Layer("WallClock_Hour", clock);
            c.minuteRenderer = place.Layer("WallClock_Minute", clock);
            c.hourSprites = [.. Resources.LoadSheet(PlaceBuilder.Folder + "WallClock_Hour").frames];
            c.minuteSprites = [.. Resources.LoadSheet(PlaceBuilder.Folder + "WallClock_Minute").frames];
        });
    }

    private void AddLamp(PlaceBuilder place, Transform piece, float shift)
    {
        // The glow's order is reserved before the lamp takes one, so the glow lies behind the lamp
        // although it is made later. If the order stands at 40, the glow gets 40 and the lamp 41.
        var glowOrder = place.order++;
        var lamp = place.Layer("HospitalWard_Lamp", piece);
        lamp.transform.x = shift;
        // Being a child of the lamp, the glow moves with the shift. It must also remain the first
        // child, because users of the lights list find it there. The order that NightLayer gave it
        // is replaced by the reserved one.
        place.NightLayer("HospitalWard_LampGlow", lamp.transform).sortingOrder = glowOrder;
        lights.Add(lamp);
    }

    /// <summary>
    /// The end completes the name of the sheet, so a new piece needs a matching Halloween sheet.
    /// Both copies of the middle pass the same end and share a drawing.
    /// </summary>
    private void Decorate(PlaceBuilder place, Transform piece, string end) =>
        halloweenObjects.Add(place.Layer("HospitalWard_Halloween_" + end, piece).gameObject);

    /// <summary>
    /// Puts the sheet in front and lists it in foregroundList. The callers for the two ends drop
    /// the result, so their foregrounds are reached through the list.
    /// </summary>
    private GameObject AddForeground(PlaceBuilder place, Transform piece, string sheet)
    {
        var foreground = place.Front(sheet, piece);
        foregroundList.Add(foreground);
        return foreground.gameObject;
    }

    private void MakeWalkers(PlaceBuilder place)
    {
        // Hangs on the ward itself and not on the builder's picture, so the sliding wall does not
        // carry the walkers along.
        var container = new GameObject("Walkers", transform) { transform = { localPosition = new Vector3(0, WalkersY, 0) } };
        walkingBgContainer = container;
        foreach (
            var (who, unlocked, speed) in (ReadOnlySpan<(Character, Level, float)>)
                [
                    (Character.Samurai, Level.None, 3),
                    (Character.Girl, Level.None, 2.5f),
                    (Character.Boy, Level.None, 2.5f),
                    (Character.Farmer, Level.OrientalTechno, 1.5f),
                    (Character.Miner, Level.OrientalTechno, 2),
                    (Character.HoodieBoy, Level.Intimate, 2),
                ]
        )
        {
            var person = new GameObject(who.ToString(), container.transform);
            var sprite = person.AddComponent<SheetSprite>();
            sprite.sortingLayer = SortingLayer.Background;
            // The person takes an order before the cart does, so the cart is drawn over them and
            // hides where the body ends.
            sprite.sortingOrder = place.order++;
            person.AddComponent<scrChar>(c => c.character = who);
            // People are drawn down to their waists.
            var cart = new GameObject("Cart", person.transform) { transform = { localPosition = new Vector3(CartX, CartY, 0) } };
            cart.AddComponent<SheetSprite>(c =>
            {
                c.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "LaundryCart");
                c.sortingLayer = SortingLayer.Background;
                c.sortingOrder = place.order++;
            });
            walkingChars.Add(
                person.AddComponent<ZVBGWalkingChar>(w =>
                {
                    // Level.None marks those who may walk from the start. The others are tied to
                    // the level given in the table.
                    w.unlockLevel = unlocked;
                    w.speed = speed;
                    w.runRightAnimName = "running";
                })
            );
            // Each walker is off and so is the container around them. Both must be switched on
            // before anyone can be seen.
            person.SetActive(false);
        }
        // Relies on the Samurai being the first row of the table above. Another row put before it
        // would silently change who this is.
        walkingSamurai = walkingChars[0];
        container.SetActive(false);
    }

    /// <summary>The floor below a wall that has slid up, and who lies on it when there are few rows.</summary>
    private GameObject MakeFloor(PlaceBuilder place)
    {
        // Starts the floor's orders afresh instead of going on from the walkers. The old value is
        // not put back, so anything built after this would continue from here.
        place.order = FloorOrder;
        // A child of the ward, so it stays in place while the picture slides up. It starts at the
        // picture's position, which lines up each piece of floor with the wall that covers it.
        var floor = new GameObject("Floor", transform) { transform = { localPosition = place.picture.localPosition } }.transform;
        // Until the wall slides, it covers all of its floor.
        foreach (var wall in (ReadOnlySpan<GameObject>)[leftWallFloor, seamlessWallFloor, rightWallFloor])
            place.Layer(wall.name, floor).cover = wall.GetComponent<SpriteRenderer>();
        // Only this group is returned, so SlidingWall can show or hide the animals while the floor
        // itself stays.
        var things = place.Group("Animals");
        // Further to the right, the player's arm would cover all but its feet.
        const int henX = 172;
        // Each row has a frame of the Life sheet, then pixels from the left and down from the top.
        // Heights grow upwards here, so down is negated: the cat stands at (126, -194).
        foreach (var (frame, left, down) in (ReadOnlySpan<(string, int, int)>)[("cat", 126, 194), ("hen", henX, 193)])
        {
            var animal = new GameObject(frame, things)
            {
                transform = { localPosition = new Vector3(left, -down, 0) },
            }.AddComponent<SheetSprite>();
            animal.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "Life", frame);
            animal.sortingLayer = SortingLayer.Background;
            light.AddHalf(animal, atNight: false);
        }
        return things.gameObject;
    }
}
