using Zomvara.Engine;

namespace Zomvara;

/// <summary>A row as it is drawn.</summary>
public class RowEntity : ZVBase
{
    /// <summary>Small pictures of those who can own a row; animated ones by name and frame ("CPU1", "CPU2" ...).</summary>
    public static Dictionary<string, Sprite> markersDict = [];
}
