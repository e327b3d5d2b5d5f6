namespace Zomvara;

/// <summary>How a syncopated beat is announced to the player.</summary>
public enum SyncoStyle
{
    Chirp,
    Beep,
}
