namespace Zomvara;

internal static class PairText
{
    /// <summary>Writes a pair of values for the editor, without those that are switched off.</summary>
    public static string Write(bool xUsed, string x, bool yUsed, string y) =>
        (xUsed, yUsed) switch
        {
            (true, true) => $"X: {x}, Y: {y}",
            (true, false) => $"X: {x}",
            (false, true) => $"Y: {y}",
            _ => "",
        };
}
