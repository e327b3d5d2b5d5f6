using System.Text;

namespace Zomvara.Content;

/// <summary>Where a step puts its files. Paths are relative to the output folder, with "/".</summary>
public sealed class StepOutput(string folder)
{
    private readonly List<string> written = [];

    public IReadOnlyList<string> Written => written;

    public void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    /// <summary>The new file replaces the old one whole: a game that runs meanwhile reads one or the other.</summary>
    public void Write(string path, ReadOnlySpan<byte> bytes)
    {
        var full = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        var fresh = full + ".new";
        File.WriteAllBytes(fresh, bytes);
        File.Move(fresh, full, overwrite: true);
        lock (written)
            written.Add(path);
    }
}
