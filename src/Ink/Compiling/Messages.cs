namespace Zomvara.Ink;

/// <summary>Collects what the compiler has to say, so that a guess which turns out wrong can take its messages back.</summary>
internal sealed class Messages
{
    private readonly List<InkMessage> all = [];

    public int Count => all.Count;
    public bool HasErrors => all.Exists(message => message.Severity == InkSeverity.Error);

    public void Error(SourceLine line, string text) => Add(InkSeverity.Error, line, text);

    public void Warn(SourceLine line, string text) => Add(InkSeverity.Warning, line, text);

    public void Note(SourceLine line, string text) => Add(InkSeverity.Note, line, text);

    public void ReturnTo(int count) => all.RemoveRange(count, all.Count - count);

    public void Report(Action<InkMessage> onMessage) => all.ForEach(onMessage);

    private void Add(InkSeverity severity, SourceLine line, string text) => all.Add(new InkMessage(severity, text, line.File, line.Number));
}
