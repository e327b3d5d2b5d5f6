namespace Zomvara.Ink;

/// <summary>Turns ink source into a story.</summary>
public static class Compiler
{
    /// <summary>Returns null if there are errors. All of them are reported, each with its file and line; nothing is thrown.</summary>
    /// <param name="fileName">For messages, and so that no file includes itself.</param>
    /// <param name="readInclude">Gives the text of an INCLUDE by its name, or null if there is none. Without it nothing can be included.</param>
    public static Story? Compile(
        string source,
        Action<InkMessage> onMessage,
        string fileName = "",
        Func<string, string?>? readInclude = null
    )
    {
        var messages = new Messages();
        var tree = new SourceTree();
        new StatementParser(source, fileName, messages, tree, new Includes(fileName, readInclude, messages)).ParseFile();
        var script = new Generator(tree, messages).Generate();
        Story? story = null;
        if (!messages.HasErrors)
        {
            try
            {
                script.Link();
                story = new Story(script) { OnMessage = onMessage };
            }
            catch (FormatException e)
            {
                messages.Error(default, e.Message);
            }
        }
        messages.Report(onMessage);
        return story;
    }
}
