namespace Zomvara;

/// <summary>Mr. Rizodovoz has a new hip, which can tango. The room slides to and fro behind the two who dance.</summary>
public sealed class Level_RizodovozsTango(ZVLevelData data) : LevelBase(data)
{
    private static ZVAthleteWard? ward => game.rooms[0].athleteWard;

    /// <summary>Called close to the start of a bar, so beats are those of the coming bar.</summary>
    [LevelCall]
    public void MoveBackground(float posX, float durationInBeats, string ease) =>
        ward?.transform.TweenLocalX(
            posX,
            conductor.DurationBeatsToTime(durationInBeats, calledCloseToNextBarMaybe: true),
            new() { ease = ZVUtils.ParseEnum(ease, Ease.Linear) }
        );

    [LevelCall]
    public void ToggleForeground(bool toggled) => ward?.physioFg.gameObject.SetActive(toggled);

    /// <summary>The heads of those who watch at night. They would hide the dancers' feet.</summary>
    [LevelCall]
    public void ToggleAudience(bool toggled) => ward?.physioTheatreFgDark.SetActive(toggled);
}
