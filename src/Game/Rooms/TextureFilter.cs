namespace Zomvara;

/// <summary>How an enlarged picture looks.</summary>
public enum TextureFilter
{
    NearestNeighbor,
    Bilinear,
}
