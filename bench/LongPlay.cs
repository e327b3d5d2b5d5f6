using System.Globalization;

namespace Zomvara.Bench;

/// <summary>
/// Two hours of play through all scenes and levels, in random order and with random input. Nothing may throw, and neither memory
/// nor the number of objects may be larger in the second hour than in the first.
/// </summary>
public static class LongPlay
{
    private const double Minutes = 120;
    private const int Rounds = 8;

    /// <summary>In the first round, everything is loaded for the first time.</summary>
    private const int RoundsToGrow = 1;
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
        var sizes = new List<Size>();
        for (var round = 1; round <= Rounds; round++)
        {
            random.Shuffle(places);
            foreach (var place in places)
                Visit(player, place, minutes * 60 / Rounds / places.Length * (0.5 + random.NextDouble()), random);
            // On the way back to the ward, the game forgets the sounds of the levels that were played.
            scrVfxControl.FlushCustomLevelData();
            player.GoTo(GC.SceneMainMenu);
            player.Rest(SecondsOfRest);
            sizes.Add(Size.Now());
            Console.WriteLine($"    after {minutes * round / Rounds:0} minutes: {sizes[^1]}");
        }
        Figure.AtMost($"long play: exceptions in {minutes:0} minutes", player.Exceptions, 0, "");
        // A song more or less may be in memory at any moment, so the smallest size of each half counts.
        var (early, late) = (sizes[RoundsToGrow..(Rounds / 2)], sizes[(Rounds / 2)..]);
        Figure.AtMost(
            "long play: memory in the second hour",
            (double)late.Min(static s => s.Bytes) / early.Min(static s => s.Bytes),
            1.1,
            "x"
        );
        Figure.AtMost(
            "long play: objects in the second hour",
            (double)late.Min(static s => s.Objects) / early.Min(static s => s.Objects),
            1.02,
            "x"
        );
    }

    public static IEnumerable<string> Levels => GC.levelMetadata.Keys.Prepend(Level.Intro).Select(static level => level.ToString());

    /// <summary>Plays there for a while. Many levels are won before their end, so that the player sees their rank too.</summary>
    private static void Visit(RandomPlayer player, string place, double seconds, Random random)
    {
        player.GoTo(place);
        var before = random.NextDouble() * seconds;
        player.Play(before);
        for (var t = before; t < seconds; t += SecondsBetweenWins)
        {
            RandomPlayer.WinLevel();
            player.Play(SecondsBetweenWins);
        }
    }

    /// <summary>A number from the environment, or the usual one.</summary>
    public static double Setting(string name, double usual) =>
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
