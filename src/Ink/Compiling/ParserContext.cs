namespace Zomvara.Ink;

/// <summary>What the parsers of one source share.</summary>
internal sealed class ParserContext(Scanner scanner, Messages messages)
{
    // Characters that may be read again after a wrong guess. Guesses inside guesses would take for ever; usual sources need none.
    private int rereadsLeft = 10_000 + scanner.Length * 20;
    private int depth;

    public Scanner Scanner { get; } = scanner;
    public Messages Messages { get; } = messages;

    public void Error(string text) => Messages.Error(Scanner.Line, text);

    /// <summary>To be called at each opening brace, bracket or quote, and left after it. False if there are too many inside each other.</summary>
    public bool Enter()
    {
        if (depth == Limits.Nesting)
        {
            GiveUp();
            return false;
        }
        depth++;
        return true;
    }

    public void Leave() => depth--;

    /// <summary>The guess from there on was wrong: reads it again, and forgets what it had to say.</summary>
    public void GoBack(int position, int messageCount)
    {
        if (Scanner.IsAtEnd && hasGivenUp)
            return;
        rereadsLeft -= Scanner.Position - position;
        if (rereadsLeft < 0)
        {
            GiveUp();
            return;
        }
        Messages.ReturnTo(messageCount);
        Scanner.Position = position;
    }

    private bool hasGivenUp;

    private void GiveUp()
    {
        if (!hasGivenUp)
            Error("there are too many braces, brackets or quotes inside each other");
        hasGivenUp = true;
        Scanner.Position = Scanner.Length;
    }
}
