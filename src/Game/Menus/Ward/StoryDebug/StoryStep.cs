namespace Zomvara;

/// <summary>A point of the story to which developers can jump.</summary>
/// <param name="name">In brackets if it can only be passed on the way, and not chosen.</param>
/// <param name="action">What the save knows after it.</param>
public sealed record StoryStep(string name, Action action, Color color)
{
    private static readonly Color defaultColor = Color.Rgb(0xCACACA);
    private static readonly Color gold = new(1, 0.92156863f, 0.015686275f);

    /// <summary>By the number of the act. What belongs to none has the first.</summary>
    private static readonly Color[] actColors =
    [
        defaultColor,
        Color.Rgb(0x90C7E7),
        Color.Rgb(0xE08F8F),
        Color.Rgb(0xDDC582),
        Color.Rgb(0xAC7454),
        Color.Rgb(0x42DA6F),
        Color.Rgb(0xD98FE0),
        Color.Rgb(0xB80F0F),
    ];

    /// <summary>The whole story. Each step builds on those before it.</summary>
    public static readonly StoryStep[] storySteps =
    [
        Scene("Intro", static () => { }),
        new("Passed Intro", BeginStory, defaultColor),
        .. Passed(1, Level.OrientalTechno, Level.Intimate),
        Scene("Watched Intimate passed cutscene", WatchIntimate),
        .. Passed(1, Level.OrientalInsomniac),
        .. Passed(2, Level.Lofi, Level.SVT, Level.Smokin, Level.SongOfTheSea, Level.Boss2),
        Scene("Watched Post-Act 2 cutscene", LeaveAct2),
        .. Passed(3, Level.Garden, Level.Classy, Level.DistantDuet, Level.Diduza),
        Scene("Watched Post-Act 3 cutscene", static () => Persistence.SetPlayedPostAct3Cutscene(value: true)),
        .. Passed(4, Level.Heldbeats, Level.Invisible, Level.Steinway, Level.KnowYou, Level.InsomniacHard),
        Scene("Watched Post-Act 4 cutscene", static () => Persistence.SetPlayedPostAct4Cutscene(value: true)),
        Scene("Watched Pre-Act 5 cutscene", OpenAct5),
        new("A Rank on 2-1", GetAOnLofi, actColors[2]),
        .. Passed(2, Level.CareLess),
        .. Passed(5, Level.LuckyBreak, Level.Freezeshot, Level.AthleteTherapy, Level.AthleteFinale),
        Scene("Watched Pre-Act 6 cutscene", static () => Persistence.SetPlayedPreAct6Cutscene(value: true)),
        Scene("Watched Act 6 intro", static () => Persistence.SetPlayedAct6Intro(value: true)),
        Scene("Watched VododiDuet introduction", static () => Persistence.SetPlayedVododiDuetIntroduction(value: true)),
        .. Passed(6, Level.VododiDuet, Level.RivarRave, Level.PaigesReckoning),
        Scene("Watched Airport cutscene", WatchPassedLevel),
        .. Passed(7, Level.Blurred),
        Scene("Watched pre-Biterness cutscene", static () => Persistence.SetPlayedPreBitternessCutscene(value: true)),
        .. Passed(7, Level.Bitterness),
        Scene("Watched Rooftop cutscene", static () => Persistence.SetPlayedRooftopCutscene(value: true)),
        .. Passed(7, Level.Montage, Level.Montage2),
        Scene("Watched Rivar cutscene", WatchPassedLevel),
        .. Passed(0, Level.HelpingHands, Level.ArtExercise),
        new("Passed all Night shifts", PassEverything, Color.white),
        new("100%", static () => RankEverything(Rank.Splus), gold),
    ];

    public bool isSelectable => !name.StartsWith('[');

    /// <summary>The name of the step at which this level is passed.</summary>
    internal static string NameOf(Level level) => $"Passed {GC.levelMetadata.GetValueOrDefault(level)?.id ?? level.ToString()}";

    private static StoryStep Scene(string name, Action action) => new($"[{name}]", action, defaultColor);

    private static IEnumerable<StoryStep> Passed(int act, params Level[] levels) =>
        levels.Select(level => new StoryStep(NameOf(level), () => Pass(level), actColors[act]));

    private static void Pass(Level level)
    {
        var isIntermission = GC.levelMetadata.GetValueOrDefault(level)?.type == LevelType.Intermission;
        Persistence.SetLevelRank(level, new Rank(isIntermission ? Rank.Splus : Rank.B), force: true);
        Persistence.SetLastPlayedLevel(level);
        Persistence.SetPlayedPassedLevelCutscene(value: false);
    }

    private static void BeginStory()
    {
        Persistence.SetFirstTimePlaying(false);
        Persistence.SetDidCalibration(true);
        Persistence.SetLevelRankInternal(Level.OrientalTechno, Rank.NotFinished);
    }

    private static void WatchIntimate()
    {
        Persistence.SetPlayedPassedLevelCutscene(value: true);
        Persistence.SetLastPlayedLevel(Level.OrientalInsomniac);
        Persistence.SetLevelRankInternal(Level.OrientalInsomniac, Rank.NotFinished);
    }

    private static void LeaveAct2()
    {
        Persistence.SetPlayedPostAct2Cutscene(value: true);
        Persistence.SetLevelRank(Level.BeansHopper, Rank.NotFinished);
    }

    private static void OpenAct5()
    {
        Persistence.SetPlayedPreAct5Cutscene(value: true);
        Persistence.SetLevelRankInternal(Level.LuckyBreak, Rank.NotFinished);
    }

    private static void GetAOnLofi()
    {
        Persistence.SetLastPlayedLevel(Level.Lofi);
        Persistence.SetLevelRankInternal(Level.Lofi, new Rank(Rank.Aplus));
        Persistence.SetLevelRankInternal(Level.CareLess, Rank.NotFinished);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
    }

    private static void WatchPassedLevel() => Persistence.SetPlayedPassedLevelCutscene(value: true);

    private static void PassEverything()
    {
        Persistence.SetLastPlayedLevel(Level.OrientalTechno);
        WatchPassedLevel();
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        RankEverything(Rank.A);
    }

    private static void RankEverything(int rank)
    {
        foreach (var level in Enum.GetValues<Level>())
            Persistence.SetLevelRankInternal(level, new Rank(rank));
    }
}
