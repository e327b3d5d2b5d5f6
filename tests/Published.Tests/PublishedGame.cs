using System.Diagnostics;

namespace Zomvara.Published.Tests;

/// <summary>
/// The game as players get it, and a screen for its window: a virtual one if this machine has it, otherwise the game draws without a window.
/// </summary>
public sealed class PublishedGame : IDisposable
{
    private static readonly TimeSpan longestVisit = TimeSpan.FromMinutes(4);

    private readonly string program = Publishing.Publish();
    private readonly Process? screen;
    private readonly string? display;

    public string Folder => Path.GetDirectoryName(program)!;

    public PublishedGame()
    {
        try
        {
            // The server looks for a free display by itself, and writes its number when it is ready.
            screen = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x800x24") { RedirectStandardOutput = true });
            display = ":" + screen!.StandardOutput.ReadLine();
        }
        catch (System.ComponentModel.Win32Exception)
        { /* not installed */
        }
    }

    public void Dispose()
    {
        screen?.Kill();
        screen?.Dispose();
    }

    /// <summary>Starts the game with an empty data folder, and returns what it wrote and its exit code.</summary>
    public async Task<(string[] Lines, int ExitCode)> Visit(string goal, string[] arguments)
    {
        var data = Directory.CreateTempSubdirectory("zomvara-visit");
        var start = new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = start.Environment["HOME"] = data.FullName;
        start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(Visitor).Assembly.Location;
        start.Environment[Visitor.GoalVariable] = goal;
        start.Environment[display is null ? "SDL_VIDEODRIVER" : "DISPLAY"] = display ?? "offscreen";
        using var game = Process.Start(start)!;
        try
        {
            using var limit = new CancellationTokenSource(longestVisit);
            var output = game.StandardOutput.ReadToEndAsync(limit.Token);
            var errors = game.StandardError.ReadToEndAsync(limit.Token);
            await game.WaitForExitAsync(limit.Token);
            return ((await output + await errors).Split('\n'), game.ExitCode);
        }
        finally
        {
            game.Kill();
            data.Delete(recursive: true);
        }
    }
}
