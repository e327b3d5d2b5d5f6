namespace Zomvara;

/// <summary>Drives one dialogue.</summary>
public class ZVInk : ZVBase
{
    public bool isPlaying;
    public bool visible;
}
