using System.Diagnostics;
using System.Globalization;

namespace Zomvara.Bench;

/// <summary>
/// Starts this program again, for measurements that need a process of their own. The process answers with numbers in one line.
/// </summary>
public static class Child
{
    private const string Mark = "answer ";

    /// <param name="argument">What the process shall do.</param>
    /// <param name="home">The home of a process that finds no other programs.</param>
    public static double[] Run(string argument, string? home = null)
    {
        using var process = Start(argument, home);
        double[]? answer = null;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith(Mark))
                answer = Array.ConvertAll(line[Mark.Length..].Split(' '), s => double.Parse(s, CultureInfo.InvariantCulture));
        process.WaitForExit();
        return answer ?? throw new InvalidOperationException($"{argument} ended with code {process.ExitCode} and no answer");
    }

    /// <summary>Starts a process whose output the caller reads.</summary>
    public static Process Start(string argument, string? home = null)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [argument]) { RedirectStandardOutput = true };
        // Some libraries read these variables only from the environment in which the process starts.
        start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        if (home is not null)
            start.Environment["HOME"] = start.Environment["XDG_DATA_HOME"] = start.Environment["PATH"] = home;
        return Process.Start(start)!;
    }

    public static void Answer(params double[] numbers) =>
        Console.WriteLine(Mark + string.Join(' ', numbers.Select(n => n.ToString(CultureInfo.InvariantCulture))));
}
