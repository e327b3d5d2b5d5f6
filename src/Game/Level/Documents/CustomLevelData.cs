namespace Zomvara;

/// <summary>One entry in the player's list of levels.</summary>
public sealed class CustomLevelData
{
    public const float DefaultBpm = 100;

    private string? hash;
    private string? searchText;

    public ulong publishedId;
    public string? name;
    public ZVLevelSettings settings = default;
    public Texture? syringeIcon;

    /// <summary>The level's folder.</summary>
    public string path = "";
    public string mainZVLevelFilePath = "";
    public bool isFromSteam;

    /// <summary>Whether the level's main file has another name than usual, as old levels do.</summary>
    public bool isLegacyLevel;
    public List<string> tags = [];

    public CustomLevelData() { }

    /// <param name="isFromSteam">The level came from the store's workshop.</param>
    public CustomLevelData(bool isFromSteam) => this.isFromSteam = isFromSteam;

    /// <summary>The player's rank is saved under this key. Levels with the same author, artist and song share it.</summary>
    public string Hash =>
        hash ??= isLegacyLevel
            ? ZVUtils.GetHash(Path.GetFileName(Path.TrimEndingDirectorySeparator(path)))
            : ZVUtils.GetHash(settings.author ?? "", settings.artist ?? "", settings.song ?? "");

    /// <summary>All by which a search can find the level. Each part stands on a line of its own.</summary>
    public string SearchText =>
        searchText ??= ForSearch(
            string.Join(
                '\n',
                (settings.song ?? "").RemoveRichTextColorTags(),
                (settings.artist ?? "").RemoveRichTextColorTags(),
                (settings.author ?? "").RemoveRichTextColorTags(),
                settings.tags
            )
        );

    /// <summary>
    /// Small letters without accents, because other keyboards lack them. Some systems write an accent behind its letter. Two blanks between words
    /// count as one.
    /// </summary>
    public static string ForSearch(string text)
    {
        var letters = text.Where(static c => c is < '\u0300' or > '\u036F')
            .Select(static c => char.ToLowerInvariant(PlainLetters.Of(PlainLetters.Narrow(c))));
        return string.Join(' ', string.Concat(letters).Split(' ', StringSplitOptions.RemoveEmptyEntries));
    }
}
