namespace Zomvara.Engine;

/// <summary>
/// The volume of both sides, and how far a sound has faded. Filters run after the volume but before the fade, so that their resonance fades
/// too.
/// </summary>
internal readonly record struct Gain(float Left, float Right, float Fade)
{
    public bool IsSilent => Fade == 0 || Left == 0 && Right == 0;
}
