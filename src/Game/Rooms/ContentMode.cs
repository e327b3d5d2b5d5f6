namespace Zomvara;

/// <summary>How a picture fills its frame.</summary>
public enum ContentMode
{
    Center,
    ScaleToFill,
    AspectFit,
    AspectFill,
    Tiled,
    Real,
}
