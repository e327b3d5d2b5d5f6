namespace Zomvara;

// Where the player has left the story: in the middle of a scene, or behind a checkpoint.
public static partial class Persistence
{
    private const string UnfinishedSceneKey = "unfinished_scene";
    private const string SceneReturnsKey = "unfinished_scene_returns";

    /// <summary>A scene that was begun again so often, and never ended, can't be played on this computer.</summary>
    private const int MostSceneReturns = 5;

    private const string CheckpointSuffix = "_checkpoint";

    /// <summary>Where a player stands in the story, apart from checkpoints.</summary>
    private static readonly HashSet<string> placeKeys =
    [
        "first_time",
        "just_finished_level",
        "game_result",
        "played_passed_level_cutscene",
        UnfinishedSceneKey,
        SceneReturnsKey,
    ];

    /// <summary>The player has gone from the title into the story.</summary>
    private static bool isInStory;

    /// <summary>Another copy of the game may play the same slot, but its player stands somewhere else.</summary>
    internal static bool IsOwnPlace(string key) =>
        isInStory && (placeKeys.Contains(key) || key.EndsWith(CheckpointSuffix, StringComparison.Ordinal));

    /// <summary>
    /// A scene of the story begins, in the ward or as a cutscene. The slot keeps its name until the scene has ended, so that whoever closes the
    /// game in its middle sees it again. The caller saves the slot, together with what the scene changes in the story.
    /// </summary>
    public static void BeginScene(string name)
    {
        if (name == currentSlot.GetString(UnfinishedSceneKey, null))
            return;
        currentSlot.Set(UnfinishedSceneKey, name);
        currentSlot.Remove(SceneReturnsKey);
    }

    /// <summary>The scene was seen to its end, or skipped, or can't be played.</summary>
    public static void EndScene()
    {
        if (!currentSlot.ContainsKey(UnfinishedSceneKey))
            return;
        currentSlot.Remove(UnfinishedSceneKey);
        currentSlot.Remove(SceneReturnsKey);
        SaveCurrentSlot();
    }

    /// <summary>The scene in whose middle the player left, for the ward to play it again. Null if there is none.</summary>
    public static string? ReturnToScene()
    {
        if (currentSlot.GetString(UnfinishedSceneKey, null) is not { } name)
            return null;
        var returns = currentSlot.GetInt(SceneReturnsKey, 0) + 1;
        if (returns > MostSceneReturns)
        {
            Log.Warning($"The scene \"{name}\" has never come to its end; the story goes on without it.");
            EndScene();
            return null;
        }
        currentSlot.Set(SceneReturnsKey, returns);
        SaveCurrentSlot();
        return name;
    }

    /// <summary>The player has seen what follows on this answer to Vuzuz.</summary>
    public static bool GetSeenEnding(bool vuzuzStays) => currentSlot.GetBool(SeenEndingKey(vuzuzStays), defaultValue: false);

    public static void SetSeenEnding(bool vuzuzStays) => currentSlot.Set(SeenEndingKey(vuzuzStays), true);

    /// <summary>The bar of the last checkpoint that the player has reached in a boss, and from which the next try goes on. 0 for none.</summary>
    public static int GetCheckpoint(string level) => currentSlot.GetInt(level + CheckpointSuffix, 0);

    public static void SetCheckpoint(string level, int bar) => currentSlot.Set(level + CheckpointSuffix, bar);

    private static string SeenEndingKey(bool vuzuzStays) => vuzuzStays ? "seen_vuzuz_stays" : "seen_vuzuz_leaves";
}
