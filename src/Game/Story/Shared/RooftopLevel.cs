namespace Zomvara;

/// <summary>A level whose chart lets sky, town and roof of a room's rooftop rise and sink, over so many beats.</summary>
public abstract class RooftopLevel(ZVLevelData data) : LevelBase(data)
{
    [LevelCall]
    public void MoveSky(int room, float y, float durBeats, string easeStr) =>
        FindRooftop(room)?.TweenSky(y, conductor.DurationBeatsToTime(durBeats), ZVUtils.ParseEnum(easeStr, Ease.Linear));

    [LevelCall]
    public void MoveSkyscrapers(int room, float y, float durBeats, string easeStr) =>
        FindRooftop(room)?.TweenSkyscraper(y, conductor.DurationBeatsToTime(durBeats), ZVUtils.ParseEnum(easeStr, Ease.Linear));

    [LevelCall]
    public void MoveRooftop(int room, float y, float durBeats, string easeStr) =>
        FindRooftop(room)?.TweenRoof(y, conductor.DurationBeatsToTime(durBeats), ZVUtils.ParseEnum(easeStr, Ease.Linear));

    /// <summary>A room has a rooftop if any event of the chart shows one there.</summary>
    protected static ZVRooftop? FindRooftop(int room)
    {
        var rooftop = game.rooms.ElementAtOrDefault(room)?.rooftop;
        if (rooftop is null)
            Log.Warning($"Room {room} has no rooftop");
        return rooftop;
    }
}
