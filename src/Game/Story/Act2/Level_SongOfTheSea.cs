namespace Zomvara;

/// <summary>A breather at a closed pool.</summary>
public sealed class Level_SongOfTheSea(ZVLevelData data) : LevelBase(data)
{
    public override bool ignoresDrumMode => true;

    public override void Init() => hideHandsAfterStart = true;
}
