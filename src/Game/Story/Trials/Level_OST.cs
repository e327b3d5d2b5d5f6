namespace Zomvara;

/// <summary>Zadi's lights run round his ward and Zureda stacks cups in the café. Both follow the song by themselves.</summary>
public sealed class Level_OST(ZVLevelData data) : LevelBase(data)
{
    private const int WardRoom = 0;
    private const int BackRoom = 2;

    /// <summary>The counter lies in a room of its own, over the room with the guests.</summary>
    private const int CounterRoom = 3;

    private bool cascadingLights;
    private float cascadingOffset;
    private bool currentlyNight = true;
    private LightChase? lights;
    private CupStack? cups;

    private static ZVHoodieBoyWard? hoodieBoyWard => game.rooms[WardRoom].zadiWard;

    public override void Init() => hideHandsAfterStart = true;

    public override void actions()
    {
        if (!cascadingLights || hoodieBoyWard is not { } ward)
            return;
        lights ??= new LightChase(ward);
        lights.PlayCascade(conductor.barNumber, cascadingOffset);
    }

    // What the chart calls

    /// <param name="offset">So many crotchets after the start of each bar.</param>
    [LevelCall]
    public void ToggleCascadingLights(bool enableCascade, float offset) => (cascadingLights, cascadingOffset) = (enableCascade, offset);

    [LevelCall]
    public void ToggleHoodieBoyWardObjects(bool enableObj)
    {
        hoodieBoyWard?.nightContainer.SetActive(enableObj && currentlyNight);
        hoodieBoyWard?.sunriseContainer.SetActive(enableObj && !currentlyNight);
    }

    [LevelCall]
    public void ToggleLights(bool enableLights) => hoodieBoyWard?.showLights = enableLights;

    [LevelCall]
    public void SetWardMode(bool nightMode)
    {
        hoodieBoyWard?.SetMode(nightMode);
        currentlyNight = nightMode;
    }

    /// <summary>Splits the café between its two rooms. Must come before the first stack.</summary>
    [LevelCall]
    public void SetUpCoffeeShop()
    {
        if (game.rooms[BackRoom].coffeeShop is not { } back || game.rooms[CounterRoom].coffeeShop is not { } counter)
        {
            Log.Warning($"The café must be the theme of the rooms {BackRoom} and {CounterRoom}");
            return;
        }
        back.OnlyBackground();
        counter.OnlyForeground();
        counter.SetLights(0);
        cups = new CupStack(counter) { staysUp = true };
    }

    /// <param name="newStack">4, 8 or 12 cups; any other number goes on with the last stack.</param>
    [LevelCall]
    public void StartStack(int newStack) => cups?.Start(newStack);

    [LevelCall]
    public void EndStack() => cups?.End();

    [LevelCall]
    public void ThrowCoffee(bool miss) => cups?.Throw(miss);
}
