namespace Zomvara.Engine;

public enum LineType
{
    SingleLine = 0,

    /// <summary>The text wraps, and Return ends the editing.</summary>
    MultiLineSubmit = 1,

    /// <summary>Return starts a new line. Control and Return end the editing.</summary>
    MultiLineNewline = 2,
}
