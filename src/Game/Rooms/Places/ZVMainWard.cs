namespace Zomvara;

/// <summary>
/// The hospital's main ward: a left end, a middle that can repeat without end, and a right end with Vuzuz's office. Its x is that of its
/// right edge.
/// </summary>
public sealed partial class ZVMainWard : ZVEnvironment
{
    // In units of the ward's x, counted from where its repeating middle fills the picture
    private const float seamlessWidth = 510;
    private const float seamlessLeftCutoff = 1505;
    private const float seamlessRightCutoff = 1347;
    private const float seamlessRightEdge = 995;
    private const float SecondsBeforeWalkers = 5;
    private const int SamuraiPercent = 5;

    public float scrollCurrentX;

    /// <summary>Comes on top of the distance that the ward has scrolled by its speed.</summary>
    public float scrollOffsetX;

    /// <summary>In units a second, to the right.</summary>
    public float scrollSpeed;
    public float seamlessOffsetX;

    /// <summary>The room that shows the ward.</summary>
    public int scrollRoom;

    /// <summary>Scrolls from where the ward stands, without regard to its room.</summary>
    public bool legacyScroll;
    public bool nightMode;
    public bool isSeamless;

    /// <summary>The left end stays as it is when the middle begins to repeat or stops. The level "Diduza" sets this.</summary>
    public bool keepsLeftEnd;
    public bool startedScrolling;

    public readonly List<ZVBGWalkingChar> possibleWalkingChars = [];
    public readonly List<ZVBGWalkingChar> currentlyMovingChars = [];
    public ZVBGWalkingChar? lastCharSelected;

    private Routine? walkers;
    private float legacyScrollStartX;
    private float legacyScrollDistanceTraveled;
    private bool _halloweenMode;
    private Color _foregroundTintColor = Color.white;

    /// <summary>The floor is pale.</summary>
    public bool isDay => light.night == 0;

    /// <summary>Shows the ward as dogs would have it.</summary>
    public bool dogMode
    {
        set
        {
            foreach (var dressing in (ReadOnlySpan<GameObject>)[dogWardLeft, dogWardRight, dogWardSeamless, dogWardSeamlessExtra])
                dressing.SetActive(value);
            foreach (var wall in (ReadOnlySpan<GameObject>)[rightWallFloor, seamlessWallFloor, seamlessExtraWallFloor])
                wall.SetActive(!value);
            if (value)
                ToggleFireplace(false);
        }
    }

    /// <summary>Colours the lamps at night. The decorations hang in the level select only.</summary>
    public bool halloweenMode
    {
        get => _halloweenMode;
        set
        {
            foreach (var decoration in halloweenObjects)
                decoration.SetActive(value && currentSceneName == GC.SceneLevelSelect);
            _halloweenMode = value;
            ColorLamps(value && nightMode ? halloweenLightColor : baseLightColor);
        }
    }

    public Color foregroundTintColor
    {
        get => _foregroundTintColor;
        set
        {
            foreach (var sprite in foregroundList)
                sprite.color = value;
            _foregroundTintColor = value;
        }
    }

    public void ToggleFireplace(bool enabled)
    {
        foreach (var part in fireplaceObjects)
            part.SetActive(enabled);
    }

    /// <param name="lightFxToo">Switches the whole lamps, and not only their light.</param>
    public void ToggleLamps(bool on, bool lightFxToo = true)
    {
        foreach (var lamp in lights)
            (lightFxToo ? lamp.gameObject : lamp.transform.GetChild(0).gameObject).SetActive(on);
    }

    public void SetNightMode(bool night)
    {
        SetNightMode(night ? 1f : 0f);
        nightMode = night;
    }

    /// <param name="nightPercent">From 0, the day, to 1.</param>
    public void SetNightMode(float nightPercent)
    {
        light.Set(nightPercent);
        // The ambulance outside is seen in the dark only.
        blueLights.gameObject.SetActive(nightPercent > 0.5f);
        ColorLamps(Color.Lerp(baseLightColor, _halloweenMode ? halloweenLightColor : baseLightColor, light.night));
    }

    public void ShowVendingMachine(bool show)
    {
        foreach (var part in vendingMachineSprites)
            part.gameObject.SetActive(show);
    }

    /// <summary>Leaves out the ends, so that the middle can repeat.</summary>
    public void ToggleSeamless(bool on)
    {
        if (!keepsLeftEnd)
            leftEnd.SetActive(!on);
        rightEnd.SetActive(!on);
        seamlessExtra.SetActive(on);
        ShowVendingMachine(!on);
        ToggleLamps(false);
        if (on)
            svtBlockage.SetActive(false);
        isSeamless = on;
    }

    public void StopScrolling()
    {
        scrollSpeed = 0;
        startedScrolling = false;
    }

    public void SetOfficeDoorOpened(bool open, float speed = 1) => Move(officeDoor, "MainWard_OfficeDoor_", open, speed);

    public void SetBasementDoorOpened(bool open, float speed = 1) => Move(basementDoor, "MainWard_BasementDoor_", open, speed);

    public void SetElevatorOpened(bool open, float speed = 1) => Move(elevator, "MainWard_Elevator_", open, speed);

    /// <param name="hideEntirely">Leaves no dark screens where the sets were.</param>
    public void ToggleTVs(bool enabled, bool hideEntirely = false)
    {
        foreach (var tv in tvs)
        {
            tv.visible = enabled;
            tv.transform.GetChild(0).gameObject.GetComponent<SheetSprite>()!.visible = !enabled && !hideEntirely;
        }
        foreach (var sound in tvAmbience)
            sound.gameObject.SetActive(enabled);
    }

    /// <summary>From now on people walk through the ward every few seconds.</summary>
    public void EnableBackgroundCharacters()
    {
        walkingBgContainer.SetActive(true);
        possibleWalkingChars.Clear();
        possibleWalkingChars.AddRange(walkingChars.Where(static c => c.eligibleToWalk));
        StopRoutine(walkers);
        walkers = StartRoutine(SendWalkers());
    }

    /// <summary>Lets a sprite shine and fade again and again.</summary>
    public void AnimateSpriteAlpha(SheetSprite sprite, float duration, AnimationCurve curve) =>
        sprite.TweenColor(
            Color.white.WithAlpha(0),
            duration,
            new()
            {
                curve = curve,
                loops = -1,
                loop = LoopKind.Restart,
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        AnimateSpriteAlpha(blueLights, blueLightsDuration, blueLightsCurve);
        AnimateSpriteAlpha(vendingMachineLights, vendingMachineLightsDuration, vendingMachineLightsCurve);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (scrollSpeed == 0 && scrollOffsetX == 0)
            return;
        if (!startedScrolling)
            StartScrolling();
        if (legacyScroll)
            ScrollFromStart();
        else
            ScrollInRoom();
    }

    private void StartScrolling()
    {
        startedScrolling = true;
        legacyScrollStartX = x;
        seamlessOffsetX = scrollRoom * ZVRoom.RoomsXOffset + seamlessRightEdge;
        scrollCurrentX = x - seamlessOffsetX;
        ToggleLamps(false);
    }

    private void ScrollInRoom()
    {
        scrollCurrentX += Time.deltaTime * scrollSpeed;
        var scrolled = scrollCurrentX + scrollOffsetX;
        if (!isSeamless && scrolled is > seamlessRightCutoff and < seamlessLeftCutoff)
            ToggleSeamless(true);
        x = seamlessOffsetX + (isSeamless ? RXMath.FlooredDivision(scrolled, seamlessWidth) : scrolled);
        objectsContainer.position = objectsContainer.position with { X = scrolled + seamlessOffsetX - seamlessRightEdge };
    }

    private void ScrollFromStart()
    {
        legacyScrollDistanceTraveled += Time.deltaTime * scrollSpeed;
        if (legacyScrollDistanceTraveled >= seamlessWidth)
        {
            if (!isSeamless)
                ToggleSeamless(true);
            legacyScrollDistanceTraveled %= seamlessWidth;
        }
        x = legacyScrollStartX + legacyScrollDistanceTraveled;
    }

    private static void Move(SpriteAnimator door, string clips, bool open, float speed) =>
        door.Play(clips + (open ? "Open" : "Close"), speed, restart: false);

    private void ColorLamps(Color color)
    {
        foreach (var lamp in lights)
            lamp.color = color;
    }

    private IEnumerator<Wait> SendWalkers()
    {
        yield return Wait.Seconds(SecondsBeforeWalkers);
        while (true)
        {
            ZVBGWalkingChar? next;
            while ((next = PickWalker()) is null)
                yield return Wait.Frame;
            var walker = next;
            walker.gameObject.SetActive(true);
            currentlyMovingChars.Add(walker);
            walker.StartRunning(() =>
            {
                walker.gameObject.SetActive(false);
                currentlyMovingChars.Remove(walker);
            });
            yield return Wait.Seconds(RXRandom.Range(walker.walkingDuration, walker.walkingDuration + SecondsBeforeWalkers));
        }
    }

    /// <summary>Somebody at random who isn't walking and didn't walk last. Null when the choice fell on somebody else.</summary>
    private ZVBGWalkingChar? PickWalker()
    {
        var picked = walkingSamurai;
        if (RXRandom.Range(0, 100) >= SamuraiPercent)
        {
            if (possibleWalkingChars.Count == 0)
                return null;
            picked = possibleWalkingChars[RXRandom.Range(0, possibleWalkingChars.Count)];
            if (picked == walkingSamurai || possibleWalkingChars.Count > 2 && picked == lastCharSelected)
                return null;
            lastCharSelected = picked;
        }
        return currentlyMovingChars.Contains(picked) ? null : picked;
    }
}
