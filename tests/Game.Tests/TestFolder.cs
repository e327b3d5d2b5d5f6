/*
 * Creates a fresh directory in the system's temporary folder, lets games use it for their data,
 * and reads and writes its files by relative name until Dispose deletes it.
 */
namespace Zomvara.Game.Tests;

/// <summary>A player's data folder, which several games of one test can use.</summary>
public sealed class TestFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("zomvara").FullName;

    public Headless Play(params string[] arguments) => new(GameStart.Options with { dataFolder = Path }, arguments: arguments);

    /// <summary>
    /// Path is the property here, so the class of that name needs its namespace.
    /// </summary>
    public void Write(string file, string text) => File.WriteAllText(System.IO.Path.Combine(Path, file), text);

    public string Read(string file) => File.ReadAllText(System.IO.Path.Combine(Path, file));

    /// <summary>
    /// Sorted, because the file system promises no order.
    /// </summary>
    public string[] Files => [.. Directory.GetFiles(Path).Select(f => System.IO.Path.GetFileName(f)!).Order()];

    public void Dispose() => Headless.DeleteFolder(Path);
}
