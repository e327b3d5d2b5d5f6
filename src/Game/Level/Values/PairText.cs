namespace Zomvara;

internal static class PairText
{
    /// <summary>Names only the components that are set.</summary>
    public static string Write(bool xUsed, string x, bool yUsed, string y) =>
        (xUsed, yUsed) switch
        {
            (true, true) => $"X: {x}, Y: {y}",
            (true, false) => $"X: {x}",
            (false, true) => $"Y: {y}",
            _ => "",
        };
}
