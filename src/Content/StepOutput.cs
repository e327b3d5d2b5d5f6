using System.Text;

namespace Zomvara.Content;

/// <summary>What a step makes: files, whose paths are relative to the output folder, with "/", and notes for the steps after it.</summary>
/// <param name="notes">What the steps before it noted; empty unless it asked for it.</param>
public sealed class StepOutput(IReadOnlyList<string> notes)
{
    private readonly StepResult result = new([], []);

    /// <summary>The notes of the steps before, in a fixed order.</summary>
    public IReadOnlyList<string> Notes => notes;

    public StepResult Result => result;

    public void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public void Write(string path, byte[] bytes) => result.Files.Add((path, bytes));

    /// <summary>A line for the steps that read notes.</summary>
    public void Note(string line) => result.Notes.Add(line);
}

/// <summary>The files and notes of a finished step.</summary>
public sealed record StepResult(List<(string Path, byte[] Bytes)> Files, List<string> Notes);
