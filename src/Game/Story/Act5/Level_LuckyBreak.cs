using System.Numerics;

namespace Zomvara;

/// <summary>
/// Lucky dreams the same perfect game every night, up to the last pitch. The scoreboard counts, balls rain, and a storm comes up. He wakes in
/// the gym, which is the third room.
/// </summary>
public sealed class Level_LuckyBreak(ZVLevelData data) : LevelBase(data)
{
    private static ZVAthleteWard? stadium => game.rooms[0].athleteWard;
    private static ZVAthleteWard? ward => game.rooms[2].athleteWard;

    public override void preactions()
    {
        if (conductor.barNumber == 1)
            ToggleScoreboardLights(true);
        stadium?.PrepareBaseballs(conductor.barNumber);
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        stadium?.HitBaseball(hitType, beat);
        // The computer shows the first pitch in one row only, and both players begin with nothing.
        if (!beat.row.cpuControlled)
            stadium?.UpdateScoreboard(hitType, beat, beat.rowID == 0);
    }

    /// <param name="trajectoryString">"Field", "Screen" or "Foul".</param>
    [LevelCall]
    public void SetBaseballTrajectory(string trajectoryString) => stadium?.SetBaseballTrajectory(trajectoryString);

    [LevelCall]
    public void SetBaseballAngleRange(float minAngle, float maxAngle) => stadium?.SetBaseballAngleRange(minAngle, maxAngle);

    [LevelCall]
    public void SetRain(float baseballsPerSecond) => stadium?.SetRain(baseballsPerSecond);

    [LevelCall]
    public void KillRain() => stadium?.KillRain();

    [LevelCall]
    public void CustomBaseball(
        float startX,
        float startY,
        float startZ,
        float endX,
        float endY,
        float endZ,
        float height,
        float rotation,
        float alpha,
        float duration,
        string easeString
    ) =>
        stadium?.CustomBaseball(
            new Vector3(startX, startY, startZ),
            new Vector3(endX, endY, endZ),
            height,
            rotation,
            alpha,
            duration,
            easeString
        );

    [LevelCall]
    public void ToggleScoreboardLights(bool on) => stadium?.ToggleScoreboardLights(on);

    [LevelCall]
    public void SetScoreboardLights(bool home, string text, int startIndex) =>
        stadium?.SetScoreboardLightsWithString(home, text, startIndex, eraseLightsToRight: true);

    [LevelCall]
    public void SetScoreboardLightsGentle(bool home, string text, int startIndex) =>
        stadium?.SetScoreboardLightsWithString(home, text, startIndex, eraseLightsToRight: false);

    [LevelCall]
    public void ClearScoreboardLights(bool home) => stadium?.ClearScoreboardLights(home);

    [LevelCall]
    public void ClearAllScoreboardLights() => stadium?.ClearAllLights();

    [LevelCall]
    public void SetTrackingScore(bool on) => stadium?.trackingScore = on;

    [LevelCall]
    public void SetGlitchyLights(bool on) => stadium?.glitchyLights = on;

    [LevelCall]
    public void AdvanceScoreboardInning() => stadium?.AdvanceScoreboardInning();

    [LevelCall]
    public void DoLightning(bool showTeam) => stadium?.AnimateLightning(showTeam);

    [LevelCall]
    public void SetStorm(bool storm, bool animate) => stadium?.SetStorm(storm, animate);

    [LevelCall]
    public void ShowPreStorm() => stadium?.SetStorm(storm: true, animate: false, preStorm: true);

    /// <summary>The other team stands still and looks at the player, and no ball flies any more.</summary>
    [LevelCall]
    public void SetTeamStare()
    {
        stadium?.SetTeamStare(true);
        stadium?.baseballHolder.gameObject.SetActive(false);
        game.rows[0].ent?.playerParticle.Clear();
    }

    [LevelCall]
    public void ShowRivar(bool show) => ward?.ToggleRivar(show);
}
