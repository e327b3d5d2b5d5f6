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
    /// <param name="processors">The process has only so many, also for its drawing. 0 gives it all.</param>
    public static double[] Run(string argument, string? home = null, int processors = 0)
    {
        using var process = Start(argument, home, processors);
        double[]? answer = null;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith(Mark))
                answer = Array.ConvertAll(line[Mark.Length..].Split(' '), s => double.Parse(s, CultureInfo.InvariantCulture));
        process.WaitForExit();
        return answer ?? throw new InvalidOperationException($"{argument} ended with code {process.ExitCode} and no answer");
    }

    /// <summary>Starts a process whose output the caller reads.</summary>
    public static Process Start(string argument, string? home = null, int processors = 0)
    {
        string[] command = [Environment.ProcessPath!, argument];
        if (processors > 0)
            command = ["taskset", "-c", $"0-{processors - 1}", .. command];
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true };
        if (processors > 0)
            start.Environment["LP_NUM_THREADS"] = processors.ToString(CultureInfo.InvariantCulture);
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
