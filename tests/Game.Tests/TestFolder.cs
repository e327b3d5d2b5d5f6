namespace Zomvara.Game.Tests;

/// <summary>A player's data folder, which several games of one test can use.</summary>
public sealed class TestFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("zomvara").FullName;

    public Headless Play(params string[] arguments) => new(GameStart.Options with { dataFolder = Path }, arguments: arguments);

    public void Write(string file, string text) => File.WriteAllText(System.IO.Path.Combine(Path, file), text);

    public string Read(string file) => File.ReadAllText(System.IO.Path.Combine(Path, file));

    public string[] Files => [.. Directory.GetFiles(Path).Select(f => System.IO.Path.GetFileName(f)!).Order()];

    public void Dispose()
    {
        const int attempts = 40;
        for (var attempt = 1; Directory.Exists(Path); attempt++)
            try
            {
                Directory.Delete(Path, recursive: true);
            }
            // A program that the test has started may still write its last file.
            catch (IOException) when (attempt < attempts)
            {
                Thread.Sleep(50);
            }
    }
}
