using System.Globalization;

namespace Zomvara.Bench;

/// <summary>
/// Two hours of play through all scenes and levels, in random order and with random input. Nothing may throw, and after the first hour
/// neither memory nor the number of objects may grow.
/// </summary>
public static class LongPlay
{
    private const double Minutes = 120;
    private const int Rounds = 4;
    private const int RoundsToGrow = 2;
    private const double SecondsOfRest = 20;
    private const double SecondsBetweenWins = 2;

    private static readonly string[] scenes =
    [
        GC.SceneSplash,
        GC.SceneLogo,
        GC.SceneMainMenu,
        GC.SceneCalibration,
        GC.SceneLevelSelect,
        GC.SceneCustomLevelSelect,
        GC.SceneLevelEditor,
        GC.SceneZirDesktop,
        GC.SceneSleevePaint,
        GC.SceneZodiriStacker,
        GC.SceneRozezoZideruzedori,
    ];

    /// <summary>PLAY_MINUTES and PLAY_SEED in the environment change the length and the order.</summary>
    public static void Run()
    {
        var minutes = Setting("PLAY_MINUTES", Minutes);
        var seed = (int)Setting("PLAY_SEED", 1);
        var random = new Random(seed);
        using var player = new RandomPlayer(seed);
        string[] places = [.. scenes, .. Levels];
        var (early, late) = (default(Size), default(Size));
        for (var round = 1; round <= Rounds; round++)
        {
            random.Shuffle(places);
            foreach (var place in places)
                Visit(player, place, minutes * 60 / Rounds / places.Length * (0.5 + random.NextDouble()), random);
            // On the way back to the ward, the game forgets the sounds of the levels that were played.
            scrVfxControl.FlushCustomLevelData();
            player.GoTo(GC.SceneMainMenu);
            player.Rest(SecondsOfRest);
            late = Size.Now();
            if (round == RoundsToGrow)
                early = late;
            Console.WriteLine($"    after {minutes * round / Rounds:0} minutes: {late}");
        }
        Figure.AtMost($"long play: exceptions in {minutes:0} minutes", player.Exceptions, 0, "");
        Figure.AtMost("long play: memory at the end against half-time", (double)late.Bytes / early.Bytes, 1.05, "x");
        Figure.AtMost("long play: objects at the end against half-time", (double)late.Objects / early.Objects, 1.02, "x");
    }

    public static IEnumerable<string> Levels => GC.levelMetadata.Keys.Prepend(Level.Intro).Select(static level => level.ToString());

    /// <summary>Plays there for a while. Many levels are won before their end, so that the player sees their rank too.</summary>
    public static void Visit(RandomPlayer player, string place, double seconds, Random random)
    {
        player.GoTo(place);
        var before = random.NextDouble() * seconds;
        player.Play(before);
        for (var t = before; t < seconds; t += SecondsBetweenWins)
        {
            if (scnGame.instance is { levelFinishedLoading: true, startTheGameCalled: true, failedLevel: false } level)
                level.WinLevel();
            player.Play(SecondsBetweenWins);
        }
    }

    private static double Setting(string name, double usual) =>
        double.TryParse(Environment.GetEnvironmentVariable(name), CultureInfo.InvariantCulture, out var set) ? set : usual;

    /// <summary>What the game keeps in memory.</summary>
    private readonly record struct Size(long Bytes, int Objects, int Tweens, int Sounds)
    {
        public static Size Now() =>
            new(
                System.GC.GetTotalMemory(forceFullCollection: true),
                GameObject.FindComponents<Component>(includeInactive: true).Count,
                Engine.Tweens.Playing().Count,
                AudioManager.Instance!.liveSources.Count
            );

        public override string ToString() => $"{Bytes >> 20} MB, {Objects} components, {Tweens} tweens, {Sounds} sounds";
    }
}
