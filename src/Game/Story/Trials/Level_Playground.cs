namespace Zomvara;

/// <summary>A test bed without a bed: a song, falling numbers, and the number of the bar for developers. It has no end.</summary>
public sealed class Level_Playground : LevelBase
{
    private const float BPM = 200;

    public override void Init()
    {
        songsUsed = ["sndOrientalTechno"];
        heartExplodeType = HeartExplodeType.Instant;
        isOneRowButNotBoss = true;
    }

    public override void preactions()
    {
        Vfx.debugText = "Bar: " + conductor.barNumber;
        if (conductor.barNumber != 1)
            return;
        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        Vfx.AddMatrixBackgrounds(0, 1, 1);
    }
}
