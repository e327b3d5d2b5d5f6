namespace Zomvara;

/// <summary>Birds call from the first four rows, and Pip answers from the fifth: by day, and at night when only owls are up.</summary>
public abstract class BirdChoir(ZVLevelData data) : LevelBase(data)
{
    private const int Birds = 4;
    private const int Answer = 4;
    private const float BirdVolume = 0.9f;
    private const float PanStep = 0.25f;
    private const float AnswerPan = -0.5f;
    private const float SkyDrop = 20;

    /// <param name="solo">Only the first bird is heard.</param>
    [LevelCall]
    public void ToggleBirdsVolume(bool on, bool solo)
    {
        for (var bird = 0; bird < Birds; bird++)
            SetSound(bird, on && !(solo && bird > 0) ? BirdVolume : 0, GC.twoPlayerMode ? GC.PanP1 : bird * PanStep);
    }

    /// <summary>Pip's row. It belonged to somebody else once, and charts know it by her name.</summary>
    [LevelCall]
    public void ToggleMrsRizodovozVolume(bool on) => SetSound(Answer, on ? 1 : 0, GC.twoPlayerMode ? GC.PanP2 : AnswerPan);

    /// <summary>Pip's strip cuts off the upper edge of the birds' room, and would cut sun and moon in two.</summary>
    [LevelCall]
    public void LowerSky()
    {
        if (game.rooms[1].train is not { } desert)
            return;
        desert.daySky.transform.y = desert.nightSky.transform.y = -SkyDrop;
    }

    private static void SetSound(int row, float volume, float pan)
    {
        game.rows[row].rowSoundVolMultiplier = volume;
        game.rows[row].rowSoundPan = pan;
    }
}
