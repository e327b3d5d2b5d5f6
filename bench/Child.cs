using System.Diagnostics;
using System.Globalization;

namespace Zomvara.Bench;

/// <summary>This program once more, for a measurement that needs a process of its own. It answers with numbers in one line.</summary>
public static class Child
{
    private const string Mark = "answer ";

    public static double[] Run(string argument)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [argument]) { RedirectStandardOutput = true };
        // Some libraries read this only from the environment that a process starts with.
        start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        using var process = Process.Start(start)!;
        double[]? answer = null;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith(Mark))
                answer = Array.ConvertAll(line[Mark.Length..].Split(' '), s => double.Parse(s, CultureInfo.InvariantCulture));
        process.WaitForExit();
        return answer ?? throw new InvalidOperationException($"{argument} ended with code {process.ExitCode} and no answer");
    }

    public static void Answer(params double[] numbers) =>
        Console.WriteLine(Mark + string.Join(' ', numbers.Select(n => n.ToString(CultureInfo.InvariantCulture))));
}
