namespace Zomvara.Content;

/// <summary>A fault in a source file, shown with its place (path in content/, line from 1; 0: the whole file).</summary>
public sealed class ContentError(string file, int line, string message) : Exception(message)
{
    public string File => file;
    public int Line => line;
}
