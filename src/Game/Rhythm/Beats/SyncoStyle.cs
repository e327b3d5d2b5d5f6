namespace Zomvara;

/// <summary>How a syncopated beat is announced.</summary>
public enum SyncoStyle
{
    Chirp,
    Beep,
}
