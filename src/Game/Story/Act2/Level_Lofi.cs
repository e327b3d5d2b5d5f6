/*
 * Picks a sixteen-step pattern by bar number and plays it on the lamps of the ward. LoadBigAssets
 * puts the ward in its room and builds the LightChase that actions() drives, so it has to run
 * first. Night mode and the hand don't follow the table; they wait for calls from the chart.
 */
namespace Zomvara;

/// <summary>Zadi's sixteen lamps are his drum machine. Zir's hand wants a go.</summary>
public sealed class Level_Lofi(ZVLevelData data) : LevelBase(data)
{
    private const int WardRoom = 2;

    /// <summary>Rows stand lower in the ward, under its window.</summary>
    private const float WardRowsY = -30;
    private const string Beat = "1010101010111010";
    /// <summary>
    /// Differs from Beat only in its sixth step, which is 1 here.
    /// </summary>
    private const string Fill = "1010111010111010";
    private const string Dark = "0000000000000000";

    /// <summary>What the lamps play in each bar.</summary>
    private static readonly string[] lightPatterns =
    [
        .. (string[])[Beat, Beat, Beat, Fill],
        .. (string[])[Beat, Fill, Beat, Fill, Beat, "1010111010110000"],
        .. (string[])[Beat, Fill, Beat, Fill, Beat, Fill, Beat, Fill],
        .. (string[])[Dark, Dark, Dark, "0000000000001101"],
        .. (string[])[Beat, Fill, Beat, Fill, Beat, Fill, Beat, Fill],
    ];

    private ZVHoodieBoyWard hoodieBoyWard = null!;
    private LightChase lights = null!;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        hoodieBoyWard = LoadLevelAsset<ZVHoodieBoyWard>();
        hoodieBoyWard.room = game.rooms[WardRoom];
        hoodieBoyWard.transform.x = WardRoom * ZVRoom.RoomsXOffset;
        lights = new LightChase(hoodieBoyWard);
        game.rooms[WardRoom].SetRowContainerY(WardRowsY);
        SetHandsPlayersCanUse(1, rightHand: false, leftHand: false);
        SetHandsCPUCanUse(WardRoom, rightHand: false, leftHand: false);
        SetCPUHand(1, rightHand: true);
        yield return Wait.Frame;
    }

    public override void actions()
    {
        // Bars count from 1 and the table from 0, so bar 10 reads index 9, the pattern that ends
        // in four zeros. The table holds 30 patterns; from bar 31 on the lookup gives null and
        // nothing new is played.
        if (lightPatterns.ElementAtOrDefault(conductor.barNumber - 1) is { } pattern)
            lights.PlaySwung(pattern);
    }

    [LevelCall]
    public void SetWardMode(bool nightMode) => hoodieBoyWard.SetMode(nightMode);

    [LevelCall]
    public void EnterZirHand(float timeMult) => StoryStage.EnterZirHand(timeMult);
}
