namespace Zomvara;

/// <summary>What menus can say about a built-in level without loading it.</summary>
public sealed class LevelMetadata
{
    public string id = "";
    public LevelType type = LevelType.Regular;
    public float bpm = 100;
    public Character[] portraits = [];
    public Character[] characters = [];

    public GuestData? guest1;

    public GuestData? guest2;

    public GuestData? guest3;

    public GuestData? guest4;

    /// <summary>Whether the level counts towards the story's completion. Tutorials and the three side games don't.</summary>
    public bool CountsTowardsCompletion(Level level) =>
        type != LevelType.Tutorial && level is not (Level.RozezoZideruzedori or Level.GongXi or Level.Halloween);
}
