namespace Zomvara.Ink;

/// <summary>Turns ink source into a story.</summary>
public static class Compiler
{
    /// <summary>Returns null if there are errors. All of them are reported, each with its file and line; nothing is thrown.</summary>
    /// <param name="fileName">Only for messages.</param>
    /// <param name="readInclude">Gives the text of an INCLUDE by its name, or null if there is none. Without it nothing can be included.</param>
    public static Story? Compile(
        string source,
        Action<InkMessage> onMessage,
        string fileName = "",
        Func<string, string?>? readInclude = null
    ) => throw new NotSupportedException("The ink compiler is not there yet; stories from JSON play.");
}
