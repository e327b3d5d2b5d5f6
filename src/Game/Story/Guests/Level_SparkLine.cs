namespace Zomvara;

/// <summary>A welder does the party. The balloons rise in the second room, and stutter with the music.</summary>
public sealed class Level_SparkLine(ZVLevelData data) : LevelBase(data)
{
    private const int BalloonRoom = 1;

    private static SparklineBalloons? balloons => game.rooms[BalloonRoom].sparklineBalloons;

    public override void Init()
    {
        cutsceneBarsDesc = [(0, 48)];
        hideHandsAfterStart = true;
    }

    /// <summary>From here on, each stutter shows the same stretch of the way again.</summary>
    [LevelCall]
    public void BalloonsSetStutterPoint() => balloons?.SetStutterPoint();

    [LevelCall]
    public void BalloonsStutter() => balloons?.Stutter();

    /// <summary>The balloons go on where they would be without the stutter.</summary>
    [LevelCall]
    public void BalloonsResume() => balloons?.Resume();
}
