/*
 * Starts a small level for each value of Level whose class offers calls of its own, and runs up to
 * 40 random calls in it. Calls finds the permitted members, Line writes one of them as the text of
 * a call, and CustomMethodCall runs it on the current level. CanLeave then tries to pause and
 * quit. A level counts as stuck if that fails in time, and its calls are printed in order so that
 * the case can be followed.
 */
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// A player's level can use the class of any story level, and call whatever that offers. After random calls, the player must still be able to
/// pause and leave.
/// </summary>
public static class LevelExits
{
    private const int CallsInLevel = 40;
    private const double SecondsBetweenCalls = 0.1;
    private const double MaxSecondsToLeave = 15;

    private static readonly string rows = string.Join(
        ", ",
        Enumerable
            .Range(0, 4)
            .Select(static i => $"{{ \"row\": {i}, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\" }}")
    );

    public static void Run()
    {
        Log.ToConsole = false;
        // One generator serves all levels in turn, so the calls of a level depend on the seed and
        // on the levels before it.
        var random = new Random((int)LongPlay.Setting("LEVEL_SEED", 65));
        var stuck = 0;
        var common = Calls(typeof(LevelBase));
        foreach (var level in Enum.GetNames<Level>())
        {
            var type = LevelSelector.GetLevelTypeFromEnum(Enum.Parse<Level>(level));
            var own = new List<LevelMember>();
            // Collects the members of the class and its bases below LevelBase. The members of
            // LevelBase itself stay in common, and a level without its own is skipped.
            for (var at = type; at is not null && at != typeof(LevelBase); at = at.BaseType)
                own.AddRange(Calls(at));
            if (own.Count == 0)
                continue;
            // Replace looks for this exact text, spacing included; if it differs, the four rows
            // are not added.
            using var play = new Play(LevelBudgets.Write("", level).Replace("\"rows\": [", "\"rows\": [" + rows + ", "));
            if (scnGame.instance is null)
                continue;
            play.Begin();
            var scene = scnGame.instance;
            var called = new List<string>();
            for (var i = 0; i < CallsInLevel && scnGame.instance == scene; i++)
            {
                // About one call in four comes from LevelBase, the others from the level's own
                // classes.
                var from = random.Next(4) == 0 ? common : own;
                var line = Line(from[random.Next(from.Count)], random);
                called.Add(line);
                new CustomMethodCall(line, scene.currentLevel).Run();
                // The condition is never met, so the game plays on for the whole 0.1 seconds
                // before the next call.
                play.Until(static () => false, SecondsBetweenCalls);
            }
            // If a call has already led out of the scene, the player has left and nothing remains
            // to try.
            if (scnGame.instance != scene || CanLeave(play, scene))
                continue;
            stuck++;
            Console.WriteLine($"    {level}: {string.Join("; ", called)}");
        }
        Log.ToConsole = true;
        Figure.AtMost("strangers' levels that can't be left", stuck, 0, "");
    }

    /// <summary>
    /// Pausing and leaving each get up to 15 seconds. Reaching another scene at either stage counts
    /// as success.
    /// </summary>
    private static bool CanLeave(Play play, scnGame scene)
    {
        // The level may lead elsewhere by itself.
        if (!play.Until(() => scnGame.instance != scene || Paused(play, scene), MaxSecondsToLeave))
            return false;
        if (scnGame.instance != scene)
            return true;
        scene.QuitFrom(scene.pauseMenu);
        return play.Until(() => scnGame.instance != scene, MaxSecondsToLeave);
    }

    /// <summary>
    /// Asked repeatedly by CanLeave, and presses Escape each time while the scene is not paused.
    /// Once it is paused, this only waits for the menu to show.
    /// </summary>
    private static bool Paused(Play play, scnGame scene)
    {
        if (!scene.paused)
            play.Tap(Key.Escape);
        return scene.paused && scene.pauseMenu.showing;
    }

    private static List<LevelMember> Calls(Type type) => [.. LevelCalls.OwnOf(type).Where(static member => !member.isRefused)];

    /// <summary>
    /// Fields are set to 0, 1 or 2. A method with a bool and a float may give name(true, 1.5);
    /// parameters of types not listed here get a whole number from 0 to 3.
    /// </summary>
    private static string Line(LevelMember member, Random random)
    {
        if (member.isField)
            return $"{member.name} = {random.Next(3)}";
        var values = member.Parameters.Select(parameter =>
            parameter.ParameterType == typeof(bool) ? (random.Next(2) == 0 ? "true" : "false")
            : parameter.ParameterType == typeof(string) ? "str:Linear"
            : parameter.ParameterType == typeof(float) ? "1.5"
            : $"{random.Next(4)}"
        );
        return $"{member.name}({string.Join(", ", values)})";
    }
}
