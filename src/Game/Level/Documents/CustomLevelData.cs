namespace Zomvara;

/// <summary>One level of the player's list.</summary>
public sealed class CustomLevelData
{
    public const float DefaultBpm = 100;

    private string? hash;

    public ulong publishedId;
    public string? name;
    public ZVLevelSettings settings = default;
    public Texture? syringeIcon;

    /// <summary>The level's folder.</summary>
    public string path = "";
    public string mainZVLevelFilePath = "";
    public bool isFromSteam;

    /// <summary>Its main file has not the name that main files have today.</summary>
    public bool isLegacyLevel;
    public List<string> tags = [];

    public CustomLevelData() { }

    /// <param name="isFromSteam">The level came from the store's workshop.</param>
    public CustomLevelData(bool isFromSteam) => this.isFromSteam = isFromSteam;

    /// <summary>The key under which the player's rank is kept. Levels of the same author, artist and song share it.</summary>
    public string Hash =>
        hash ??= isLegacyLevel
            ? ZVUtils.GetHash(Path.GetFileName(Path.TrimEndingDirectorySeparator(path)))
            : ZVUtils.GetHash(settings.author ?? "", settings.artist ?? "", settings.song ?? "");
}
