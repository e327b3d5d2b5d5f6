namespace Zomvara;

/// <summary>The forms of a patient's level. In the ward, Normal is the day shift and Hard the night shift.</summary>
public enum Difficulty
{
    Tutorial,
    Normal,
    Hard,
    Challenge,
}
