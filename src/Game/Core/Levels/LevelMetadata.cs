namespace Zomvara;

/// <summary>What the menus know of a built-in level without loading it.</summary>
public sealed class LevelMetadata
{
    public string id = "";
    public LevelType type = LevelType.Regular;
    public float bpm = 100;
    public Character[] portraits = [];
    public Character[] characters = [];
    public GuestData? guest1, guest2, guest3, guest4;
}
