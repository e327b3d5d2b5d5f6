/*
 * Makes the place that belongs to a theme, keeps it and puts it into the state the theme asks for.
 * ControllerOf picks the field for a theme and fills it through Load or one of its wrappers, which
 * leave the place inactive and listed in controllers. ShowController then activates it, sets its
 * look from theme and variant, and updates currentEnvironment and activeBackground. Several themes
 * share one place, so each showing must set again whatever another theme may have changed.
 */
using ZVLevelEditor;

namespace Zomvara;

// The places that themes show. Each is made when a level asks for it, once for a room, and kept.
public sealed partial class ZVRoom
{
    /// <summary>
    /// Compared inclusively: a level of version 41 gets the old ward, one of version 42 does not.
    /// </summary>
    private const int LastVersionOfOldSamuraiWard = 41;

    /// <summary>Where the main ward would stand in room 2, and the office in every room, from the room's left edge.</summary>
    private const float WardX = 1024;
    private const float OfficeX = 394;
    private static readonly Color tutorialNotes = Color.Rgb(0xe2a21c);

    /// <summary>
    /// Null until a theme of that place is asked for. Day and night themes share one field, so
    /// going from CoffeeShop to CoffeeShopNight changes the same object and loads nothing.
    /// </summary>
    public ZVCoffeeShop? coffeeShop;
    public ZVSamuraiWard? samuraiWard;
    public ZVGarden? garden;
    public ZVRooftop? rooftop;
    public ZVTrain? train;
    public ZVMainWard? hospitalWard;
    public ZVHoodieBoyWard? zadiWard;
    public ZVBoyWard? boyWard;
    public ZVGirlWard? girlWard;
    public ZVBasement? basement;
    public ZVRollerDisco? rollerDisco;
    public ZVAthleteWard? athleteWard;
    public ZVProceduralTree? proceduralTree;
    public ZVRecordsRoom? recordsRoom;
    public ZVAirport? airport;
    public ZVAbandonedWard? abandonedWard;
    public ZVTutorial? tutorialBg;

    /// <summary>All of the above that were made.</summary>
    private readonly List<ZVBase> controllers = [];

    /// <summary>The controller of a theme's place. Null for a theme that shows something else.</summary>
    private ZVBase? ControllerOf(ZVTheme theme) =>
        theme switch
        {
            ZVTheme.CoffeeShop or ZVTheme.CoffeeShopNight => coffeeShop ??= Load<ZVCoffeeShop>(),
            ZVTheme.OrientalTechno or ZVTheme.OrientalTechnoClosed => samuraiWard ??= Load<ZVSamuraiWard>(),
            ZVTheme.Garden or ZVTheme.GardenNight => garden ??= Load<ZVGarden>(),
            ZVTheme.Rooftop or ZVTheme.RooftopSummer or ZVTheme.RooftopAutumn => rooftop ??= Load<ZVRooftop>(),
            ZVTheme.TrainDay or ZVTheme.TrainNight or ZVTheme.DesertDay or ZVTheme.DesertNight => train ??= LoadTrain(),
            ZVTheme.HospitalWard or ZVTheme.HospitalWardNight or ZVTheme.VuzuzOffice => hospitalWard ??= LoadWard(),
            ZVTheme.ZadiWardNight or ZVTheme.ZadiWardSunrise => zadiWard ??= Load<ZVHoodieBoyWard>(),
            ZVTheme.BoyWard => boyWard ??= Load<ZVBoyWard>(),
            ZVTheme.GirlWard => girlWard ??= Load<ZVGirlWard>(),
            ZVTheme.Basement => basement ??= Load<ZVBasement>(),
            ZVTheme.RollerDisco => rollerDisco ??= Load<ZVRollerDisco>(),
            ZVTheme.Stadium or ZVTheme.StadiumStormy or ZVTheme.AthleteWard or ZVTheme.AthleteWardNight => athleteWard ??=
                Load<ZVAthleteWard>(),
            ZVTheme.ProceduralTree => proceduralTree ??= LoadTree(),
            ZVTheme.RecordsRoom => recordsRoom ??= Load<ZVRecordsRoom>(),
            ZVTheme.Airport => airport ??= Load<ZVAirport>(),
            ZVTheme.AbandonedWard => abandonedWard ??= Load<ZVAbandonedWard>(),
            ZVTheme.Tutorial => tutorialBg ??= Load<ZVTutorial>(),
            _ => null,
        };

    /// <summary>Makes a place, hidden. Its template says where it stands in the first room.</summary>
    private T Load<T>()
        where T : ZVBase
    {
        // The offset is added to the template's own x, not put in its stead: in room 2 a place
        // stands 2 * RoomsXOffset further right than in room 0.
        var made = game.currentLevel.LoadLevelAsset<T>();
        made.transform.x += index * RoomsXOffset;
        made.gameObject.SetActive(false);
        // Wrappers such as LoadTrain come through here too, so their places are listed as well.
        controllers.Add(made);
        return made;
    }

    private ZVMainWard LoadWard()
    {
        var ward = Load<ZVMainWard>();
        // Decided once, when the ward is made; later showings do not ask for the level's source
        // again.
        ward.ShowVendingMachine(scnGame.levelToLoadSource == LevelSource.CutscenesPath);
        return ward;
    }

    private ZVTrain LoadTrain()
    {
        var made = Load<ZVTrain>();
        // Handed over while the train is still inactive, so it has the room's carrier before its
        // first showing.
        made.rowContainer = rowCarrier;
        return made;
    }

    private ZVProceduralTree LoadTree()
    {
        var tree = Load<ZVProceduralTree>();
        tree.room = this;
        // Seeded with the room's index, so each room hands its tree a different number.
        tree.InitRNG(index);
        tree.InitRenderTexture();
        return tree;
    }

    /// <summary>Shows a place in the light and the state that belong to the theme.</summary>
    private void ShowController(ZVBase place, ZVTheme theme, int variant, bool slidesDoors)
    {
        place.gameObject.SetActive(true);
        // Variant 1 stands for the other look of a day theme: Garden with variant 1 is shown at
        // night, just as GardenNight is with any variant.
        var isSecondLook = variant == 1;
        switch (place)
        {
            case ZVCoffeeShop cafe:
                cafe.SetNight(theme == ZVTheme.CoffeeShopNight || isSecondLook);
                break;
            case ZVSamuraiWard samurai:
                // Open only for OrientalTechno with variant 0; any other variant closes the doors,
                // as OrientalTechnoClosed does.
                ShowSamuraiWard(samurai, theme == ZVTheme.OrientalTechno && variant == 0, instant: !slidesDoors);
                break;
            case ZVHoodieBoyWard zadi:
                zadi.room = this;
                // The mode is true only for the night theme with variant 0; ZadiWardSunrise and
                // any other variant give false.
                zadi.SetMode(theme == ZVTheme.ZadiWardNight && variant == 0);
                break;
            case ZVGarden pond:
                pond.SetNightMode(theme == ZVTheme.GardenNight || isSecondLook);
                game.currentLevel.EnableRowReflections(index);
                break;
            case ZVRooftop roof:
                // A variant above 0 is taken as the mode itself and overrides the theme; otherwise
                // the theme decides.
                roof.SetMode(variant > 0 ? (RooftopMode)variant : ZVRooftop.ModeFromTheme(theme));
                break;
            case ZVTrain desert:
                // Light and train are independent: TrainDay with variant 1 is night with the
                // train, DesertNight is night without it.
                desert.SetNightMode(theme is ZVTheme.TrainNight or ZVTheme.DesertNight || isSecondLook);
                desert.ToggleTrain(theme is ZVTheme.TrainDay or ZVTheme.TrainNight);
                break;
            case ZVMainWard ward:
                ShowWard(ward, theme, theme == ZVTheme.HospitalWardNight || isSecondLook);
                break;
            case ZVBasement cellar:
                // Both figures are put away at each showing, so none is left over from an earlier
                // one.
                cellar.typingZir.SetActive(false);
                cellar.vuzuz.SetActive(false);
                SetCustomBackgroundDepth(-100);
                break;
            case ZVRollerDisco disco:
                disco.scrollSpeed = 0;
                disco.UpdatePosition();
                break;
            case ZVAthleteWard athletes:
                // All three are set each time because four themes share this place. Stadium with
                // variant 1 gives a storm and no night; AthleteWard with variant 1 gives night and
                // no storm.
                athletes.SetStadium(theme is ZVTheme.Stadium or ZVTheme.StadiumStormy);
                athletes.SetNightMode(theme == ZVTheme.AthleteWardNight || theme == ZVTheme.AthleteWard && isSecondLook);
                athletes.SetStorm(theme == ZVTheme.StadiumStormy || theme == ZVTheme.Stadium && isSecondLook, animate: false);
                break;
            case ZVTutorial lesson:
                lesson.SetNotesColor(tutorialNotes);
                break;
        }
        // Read after the switch, because SetStadium has just chosen between stadium and ward. A
        // place that is no ZVEnvironment leaves this null, and then no ambience starts.
        currentEnvironment = place is ZVAthleteWard { stadiumContainer.activeSelf: true } stadium
            ? stadium.stadiumEnvironment
            : place as ZVEnvironment;
        if (currentEnvironment is not null)
            LetHear(currentEnvironment);
        // Null for places whose theme has no editor bounds, except the two wards, which count
        // whatever their theme.
        activeBackground =
            ZVEditorConstants.EditorThemeBounds.ContainsKey(theme) || place is ZVMainWard or ZVAthleteWard ? place.transform : null;
    }

    /// <summary>A place that is seen on the screen is near, wherever its room lies and however far it is scrolled.</summary>
    private static void LetHear(ZVEnvironment environment)
    {
        const float nearby = 1600;
        const float silent = 2000;
        // Without a container the method ends here, so StartAmbiences is not called either.
        if (environment.ambientSoundsContainer is not { } sounds)
            return;
        // Moving the container onto the listener takes the room's offset out of the distance,
        // which would otherwise grow with the index. It happens once per showing, before the
        // ambiences start.
        sounds.transform.position = game.listener.transform.position;
        // Inactive sources are included, so one that is switched on later has the same distances.
        foreach (var source in sounds.GetComponentsInChildren<ZVAmbienceAudioSource>(includeInactive: true))
        {
            source.minDistance = nearby;
            source.maxDistance = silent;
        }
        environment.StartAmbiences(ZVAmbienceAudioSource.defaultFadeInDuration);
    }

    private void ShowSamuraiWard(ZVSamuraiWard samurai, bool open, bool instant)
    {
        samurai.legacyLanternBehavior = false;
        // Doors and lanterns must get the same open and instant values, or they would end in
        // different states.
        game.StartRoutine(samurai.OpenDoors(open, instant));
        if (instant)
            samurai.MoveLanternsInstant(open);
        else
            samurai.ToggleLanternPositions(open, fast: true);
        // A level without data does not match the pattern and keeps the ward as it is.
        if (game.currentLevel.data is { settings.version: <= LastVersionOfOldSamuraiWard })
            samurai.SetOldVersion(old: true);
    }

    /// <summary>The office is the right end of the main ward.</summary>
    private void ShowWard(ZVMainWard ward, ZVTheme theme, bool night)
    {
        var isOffice = theme == ZVTheme.VuzuzOffice;
        // The office never takes the night look, even when variant 1 asked for it.
        ward.SetNightMode(night && !isOffice);
        ward.scrollRoom = index;
        ward.officeDesk.SetActive(isOffice);
        var left = index * RoomsXOffset;
        // Replaces the place that Load gave. The ward shifts by hospitalRoomOffset for each room
        // away from room 2: room 2 gets left + 1024, room 3 one offset more, room 0 two less. The
        // office stands at left + 394 in every room.
        ward.transform.localPosition = new(
            left + (isOffice ? OfficeX : WardX + hospitalRoomOffset * (index - 2)),
            scrVfxControl.ZVHeight / 2,
            -50
        );
        // Takes two offsets off in every room, while the place above uses index - 2; in room 0
        // both give the same x. The office theme gets no entry here.
        if (!isOffice)
            defaultPositions[theme] = left + WardX - 2 * hospitalRoomOffset;
    }
}
