namespace Zomvara;

// What levels do to places by name. Nothing happens while the room has no such place.
public sealed partial class ZVRoom
{
    private const string Cafe = "CoffeeShop";
    private const string Ward = "HospitalWard";
    private const string Abandoned = "AbandonedWard";
    private const string Samurai = "OrientalTechno";
    private const string Athlete = "AthleteWard";
    private const string Disco = "RollerDisco";

    private static readonly string[] lanterns =
    [
        "SamuraiWard_LanternGlow",
        "SamuraiWard_Lantern2",
        "SamuraiWard_LanternTurnOn",
        "SamuraiWard_LanternIdle",
        "SamuraiWard_LanternTail",
    ];
    private static readonly string[] viewBehindDoors = ["SamuraiWard_Landscape", "SamuraiWard_Particle"];

    /// <summary>How far lanterns hang down.</summary>
    private const float LanternDrop = 40;

    [LevelCall, ListedMethod]
    public void CafeDoor(bool open) => In(Cafe, p => p.Play("CoffeeShop_Door_", open ? "CoffeeShop_Door_open" : "CoffeeShop_Door_close"));

    [LevelCall, ListedMethod]
    public void VuzuzDoor(bool open) =>
        In(Ward, p => p.Play("MainWard_OfficeDoor", open ? "MainWard_OfficeDoor_Open" : "MainWard_OfficeDoor_Close"));

    [LevelCall, ListedMethod]
    public void AbandonedDoor(bool open) =>
        In(Abandoned, p => p.Play("AbandonedWard_Door", open ? "AbandonedWard_Door_Open" : "AbandonedWard_Door_Close"));

    [LevelCall, ListedMethod]
    public void AbandonedElevator(bool open) =>
        In(Abandoned, p => p.Play("AbandonedWard_Elevator", open ? "AbandonedWard_Elevator_Open" : "AbandonedWard_Elevator_Close"));

    /// <summary>A pattern of the string of lights; below 0 they run by themselves.</summary>
    [LevelCall, ListedMethod]
    public void CafeLight(int patternID) =>
        In(
            Cafe,
            p =>
            {
                if (patternID < 0)
                    p.Play("CoffeeShop_Lights", p.isNight ? "CoffeeShop_LightsNight" : "CoffeeShop_Lights");
                else
                    p.Pose(
                        "CoffeeShop_Lights",
                        p.isNight ? patternID / 2
                            : patternID == 0 ? 7
                            : patternID - 1
                    );
            }
        );

    [LevelCall, ListedMethod]
    public void CafeLightColor(string colHex, float opacity, float durationInBeats)
    {
        var color = RXUtils.HexToColor(colHex).WithAlpha(opacity);
        Move(
            Cafe,
            "CoffeeShop_Lights",
            l => l.TweenColor(color, conductor.DurationBeatsToTime(durationInBeats, calledCloseToNextBarMaybe: true))
        );
    }

    [LevelCall]
    public void FadeCafeFG(float opPerc, float secs) => Move(Cafe, "CoffeeShop_Foreground", l => l.TweenAlpha(opPerc / 100, secs));

    /// <summary>One beam of the lamp that goes round; below 0 none.</summary>
    [LevelCall, ListedMethod]
    public void ZadiLight(int index) =>
        In(
            "ZadiWard",
            p =>
            {
                p.Show("ZadiWard_Light", index >= 0);
                p.Pose("ZadiWard_Light", index);
            }
        );

    [LevelCall, ListedMethod]
    public void EnableTypingZir(bool enable) => In("Basement", p => p.Show("Basement_TypingZir", enable));

    [LevelCall, ListedMethod]
    public void PhysioRivar(bool show) => In(Athlete, p => p.Show("AthleteWard_Rivar", show));

    [LevelCall, ListedMethod]
    public void PhysioLights(bool on) => In(Athlete, p => p.Show("AthleteWard_Light", on));

    [LevelCall, ListedMethod]
    public void ToggleWardTVs(bool enabled) => In(Ward, p => p.Show("HospitalWard_TV", enabled));

    [LevelCall, ListedMethod]
    public void SpaceStars(bool enabled) => In("Space", p => p.Show("Space_Star", enabled));

    /// <summary>A planet near by in place of the ship and what is far away.</summary>
    [LevelCall, ListedMethod]
    public void SpaceCloseup(bool enabled) =>
        In(
            "Space",
            p =>
            {
                p.Show("Space_Ship", !enabled);
                p.Show("Space_Planet", !enabled);
                p.Show("Space_PlanetNear", enabled);
            }
        );

    [LevelCall, ListedMethod]
    public void StadiumLightning(bool showTeam) =>
        In(
            "Stadium",
            p =>
            {
                p.Play("Stadium_Lightning", "Stadium_Lightning");
                p.Show("Stadium_Team", showTeam);
            }
        );

    /// <summary>The hall by night, or as cleaners know it.</summary>
    [LevelCall, ListedMethod]
    public void DarkenedRollerdisco(bool night)
    {
        if (shownPlace?.look.Place != Disco)
            return;
        shownPlace.gameObject.SetActive(false);
        ShowPlace(new PlaceLook(Disco, night ? PlaceLook.Night : PlaceLook.Day));
    }

    [LevelCall, ListedMethod]
    public void SamuraiDoor(bool open, bool instant, bool updateLanterns) =>
        In(
            Samurai,
            p =>
            {
                Slide("SamuraiWard_BackgroundDoorsEmpty", open ? 3 : 0);
                Slide("SamuraiWard_VaseSS", open ? 0 : 3);
                if (updateLanterns)
                    p.Show("SamuraiWard_LanternGlow", open);

                void Slide(string part, int lastFrame)
                {
                    if (instant)
                        p.Pose(part, lastFrame);
                    else
                        p.Play(part, open ? part : part + "_Reverse");
                }
            }
        );

    [LevelCall, ListedMethod]
    public void SamuraiLanterns(bool show, float duration, string easeStr)
    {
        var options = new TweenOptions { ease = EaseOrUnset(easeStr) };
        foreach (var lantern in lanterns)
            Move(Samurai, lantern, l => l.transform.TweenLocalY(show ? 0 : LanternDrop, conductor.DurationBeatsToTime(duration), options));
    }

    [LevelCall, ListedMethod]
    public void SamuraiTransparentBG(bool enabled)
    {
        foreach (var part in viewBehindDoors)
            In(Samurai, p => p.Show(part, !enabled));
    }

    [LevelCall, ListedMethod]
    public void TintRecordsRoom(bool tintForeground, string colorHex, float opacity, float beats, string easeStr)
    {
        var options = new TweenOptions { ease = Enum.Parse<Ease>(easeStr) };
        var (color, seconds) = (RXUtils.HexToColor(colorHex), conductor.DurationBeatsToTime(beats));
        Move(
            "RecordsRoom",
            tintForeground ? "RecordsRoom_Foreground" : "RecordsRoom_Background",
            l =>
            {
                var look = l.look ??= new SpriteLook();
                Tween.To(() => look.overlay, v => look.overlay = v, color, seconds, options.On(l));
                l.TweenAlpha(opacity, seconds, options);
            }
        );
    }

    [LevelCall]
    public void EditTree(string propertyName, float toValue, float durationInBeats, string easeString) =>
        In(
            "ProceduralTree",
            p =>
                p.tree!.Edit(
                    propertyName,
                    toValue,
                    conductor.DurationBeatsToTime(durationInBeats, calledCloseToNextBarMaybe: true),
                    EaseOrUnset(easeString)
                )
        );

    [LevelCall]
    public void EditTreeColor(bool pulseColor, string colHex, float durationInBeats, string easeString)
    {
        var color = RXUtils.HexToColor(colHex);
        In(
            "ProceduralTree",
            p =>
                p.tree!.EditColor(
                    pulseColor,
                    color,
                    conductor.DurationBeatsToTime(durationInBeats, calledCloseToNextBarMaybe: true),
                    EaseOrUnset(easeString)
                )
        );
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeColor(bool primaryColor, string colHex, float durationInBeats, string easeString) =>
        Kaleidoscope?.SetColor(
            primaryColor ? 0 : 1,
            RXUtils.HexToColor(colHex),
            conductor.DurationBeatsToTime(durationInBeats),
            EaseOrUnset(easeString)
        );

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeColors(float r1, float g1, float b1, float r2, float g2, float b2)
    {
        Kaleidoscope?.SetColor(0, new Color(r1, g1, b1), 0, Ease.Linear);
        Kaleidoscope?.SetColor(1, new Color(r2, g2, b2), 0, Ease.Linear);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeSpeed(float speed, float durationInBeats, string easeString) =>
        Kaleidoscope?.SetSpeed(
            speed,
            conductor.DurationBeatsToTime(durationInBeats, calledCloseToNextBarMaybe: true),
            EaseOrUnset(easeString)
        );

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRate(float rate) => Kaleidoscope?.SetEmissionRate(rate);

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRepeat(int repeat) => Kaleidoscope?.SetRepeat(repeat);

    [LevelCall, ListedMethod]
    public void ToggleKaleidoscopeSymmetry(bool enabled) => Kaleidoscope?.SetSymmetry(enabled);

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeOffset(float offset, float durationBeats, string easeStr)
    {
        var ease = Enum.Parse<Ease>(easeStr);
        Kaleidoscope?.SetOffset(offset, conductor.DurationBeatsToTime(durationBeats), ease);
    }

    [LevelCall, ListedMethod]
    public void EditKaleidoscopeRoll(float roll, float durationBeats, string easeStr)
    {
        var ease = Enum.Parse<Ease>(easeStr);
        Kaleidoscope?.SetRoll(roll, conductor.DurationBeatsToTime(durationBeats), ease);
    }

    [LevelCall, ListedMethod]
    public void SyncKaleidoscopes(int otherRoom)
    {
        if (
            Kaleidoscope is { gameObject.activeSelf: true } own
            && game.rooms.ElementAtOrDefault(otherRoom)?.Kaleidoscope is { gameObject.activeSelf: true } other
        )
            own.SyncSeed(other);
    }

    private Backdrop? Kaleidoscope => backdrops.GetValueOrDefault((ZVTheme.Kaleidoscope, 0));

    private static Ease EaseOrUnset(string name) => Enum.TryParse<Ease>(name, out var ease) ? ease : Ease.Unset;

    /// <summary>Starts movements of a place's parts in place of those that still run.</summary>
    private void Move(string place, string part, Action<SpriteRenderer> start) =>
        In(
            place,
            p =>
                p.Each(
                    part,
                    drawn =>
                    {
                        Tweens.Kill(drawn);
                        Tweens.Kill(drawn.transform);
                        start(drawn);
                    }
                )
        );

    private void In(string place, Action<Place> change)
    {
        foreach (var made in places.Values)
            if (made.look.Place == place)
                change(made);
    }
}
