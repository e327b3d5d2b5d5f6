namespace Zomvara;

/// <summary>A patient with a level for the day shift, and often one for the night shift.</summary>
public sealed class SelectableCharacter : SelectableEntity
{
    // Who stands there, and whose names and portraits the details panel shows
    public Character[] charactersNormal = [Character.None];
    public Character[] charactersHard = [Character.None];
    public Character[] portraitsNormal = [Character.None];
    public Character[] portraitsHard = [Character.None];

    /// <summary>The levels that open when this patient is cured.</summary>
    public List<Level> unlocks = [];

    /// <summary>Always has the keys Tutorial, Normal and Hard.</summary>
    public Dictionary<Difficulty, Level> levels = [];

    public scrChar? animation;

    /// <summary>The second and further characters of the patient.</summary>
    public List<scrChar> childAnimations = [];

    public int bpmNormal;
    public int bpmHard;

    public bool Holds(Level level) => levels.ContainsValue(level);
}
