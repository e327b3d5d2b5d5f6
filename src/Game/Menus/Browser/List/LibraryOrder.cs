namespace Zomvara;

/// <summary>Sorts the library: levels that were never opened come first, and both parts go by song.</summary>
public static class LibraryOrder
{
    /// <summary>
    /// Sorts by song. This takes its time with thousands of levels, and may run on any thread. It also prepares what each level says to the
    /// ranks and to the search.
    /// </summary>
    public static List<CustomLevelData> BySong(IEnumerable<CustomLevelData> levels) =>
        [
            .. levels
                .Select(static level =>
                    (Level: level, Song: (level.settings.song ?? "").RemoveRichTextColorTags(), level.Hash, level.SearchText)
                )
                .OrderBy(static row => row.Song, Comparer<string>.Create(PlainLetters.Compare))
                .Select(static row => row.Level),
        ];

    /// <summary>Puts the new levels first. Both parts keep their order.</summary>
    public static List<CustomLevelData> NewFirst(List<CustomLevelData> levels)
    {
        var areNew = levels.ToLookup(IsNew);
        return [.. areNew[true], .. areNew[false]];
    }

    private static bool IsNew(CustomLevelData level) =>
        !level.isLegacyLevel && (int)Persistence.GetCustomLevelRank(level.Hash, 1) is Rank.NeverSelected or Rank.NotAvailable;
}
