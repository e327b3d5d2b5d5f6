using Zomvara;

namespace ZVLevelEditor;

public partial class LevelEvent_Base
{
    /// <summary>The decoration whose id is <see cref="target"/>, or null. Warns if a prefix is given.</summary>
    protected CustomSprite? FindDecoration(string? warningPrefix = null)
    {
        if (game.currentLevel.sprites.TryGetValue(target ?? "", out var found) && found.Exists())
            return found;
        if (warningPrefix is not null)
            Log.Warning($"{warningPrefix} - didn't found matching id {target}");
        return null;
    }

    /// <summary>How many seconds so many beats last, counted from the event's own beat.</summary>
    protected float Seconds(float beats) => conductor.DurationBeatsToTime(beat - 1, beats);
}
