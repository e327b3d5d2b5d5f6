using Zomvara;

namespace ZVLevelEditor;

public partial class LevelEvent_Base
{
    /// <summary>The decoration that the event names. When the level has none of that id, this word tells the log who asked.</summary>
    protected CustomSprite? FindDecoration(string? asker = null)
    {
        if (game.currentLevel.sprites.TryGetValue(target ?? "", out var found) && found.Exists())
            return found;
        if (asker is not null)
            Log.Warning($"{asker} - didn't found matching id {target}");
        return null;
    }

    /// <summary>Seconds from the event's beat on.</summary>
    protected float Seconds(float beats) => conductor.DurationBeatsToTime(beat - 1, beats);
}
