namespace Zomvara.Engine;

public enum LineType
{
    SingleLine = 0,

    /// <summary>Wraps, and Return ends the editing.</summary>
    MultiLineSubmit = 1,

    /// <summary>Return breaks the line, Control and Return end the editing.</summary>
    MultiLineNewline = 2,
}
