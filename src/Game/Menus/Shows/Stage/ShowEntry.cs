namespace Zomvara;

/// <summary>What visitors of a show can choose: mostly a level.</summary>
/// <param name="Description">The end of the key of its text, after "expo.".</param>
/// <param name="Who">Stands for it on the stage.</param>
/// <param name="AsideX">The place of an entry that stands apart from the others, and to which the view pans.</param>
public sealed record ShowEntry(string Id, string Description, Character Who, float? AsideX = null)
{
    public const string SleevePaint = "sleevePaint";
    public const string RozezoZideruzedori = "rozezoZideruzedori";
    public const string ArtExercise = nameof(Level.ArtExercise);
    public const string MyFutureGirlfriend = "fGirlfriend";
    public const string Op10No4 = "Op10No4";

    /// <summary>Levels that shows know by another name.</summary>
    private static readonly Dictionary<string, Level> secondNames = new()
    {
        [MyFutureGirlfriend] = Level.DistantDuet,
        [Op10No4] = Level.Steinway,
    };

    /// <summary>None for what is no level.</summary>
    public Level Level => secondNames.TryGetValue(Id, out var level) ? level : LevelSelector.LevelFromString(Id);

    public Rank Rank => Level == Level.None ? Rank.NotAvailable : Persistence.GetLevelRank(Level);

    public string Text => ZVString.Get("expo." + Description);
}
