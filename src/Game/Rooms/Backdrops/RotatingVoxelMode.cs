namespace Zomvara;

/// <summary>The models of <see cref="ZVRotatingVoxel"/>.</summary>
public enum RotatingVoxelMode
{
    Heart,
    BrokenHeart,
    ZenGarden,
    Baseball,
}
