using System.Diagnostics;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// Plays levels whose pictures and sounds just fit the budget, with everything drawn and mixed. Each runs in a process of its own, whose
/// highest use of memory is measured. Without a graphics card, the textures count too.
/// </summary>
public static class LevelNearLimits
{
    private const string Argument = "child:near-limits";
    private const int PictureSide = 4096;
    private const long PictureBytes = PictureSide * PictureSide * 4L;
    private const double PlayedSeconds = 12;
    private const double FrameSeconds = 1.0 / 60;
    private const double MaxMegabytes = 1000;

    public static void Run()
    {
        var most = (int)(LevelBudget.MaxDecodedBytes / PictureBytes);
        foreach (var pictures in (int[])[0, most / 2, most])
            Figure.AtMost(
                $"a level just under its limits: memory, {pictures} large pictures",
                Child.Run(Argument + pictures)[0],
                MaxMegabytes,
                "MB"
            );
    }

    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        Log.ToConsole = false;
        var pictures = int.Parse(argument[Argument.Length..]);
        // The files are mono, and a decoded sample takes two bytes.
        var seconds = (int)((LevelBudget.MaxDecodedBytes - pictures * PictureBytes) / (Audio.SampleRate * 2));
        using var folder = new LevelFolder(LevelBudgets.Write(Events(pictures)));
        folder.AddPicture("0.png", PictureSide);
        for (var i = 1; i < pictures; i++)
            File.Copy(Path.Combine(folder.Folder, "0.png"), Path.Combine(folder.Folder, $"{i}.png"));
        folder.AddSilence("0.wav", seconds / 2);
        folder.AddSilence("1.wav", seconds / 2);
        using var play = new Play(folder.Level, pictures: true, AudioMode.Offline);
        if (scnGame.instance is null)
            throw new InvalidOperationException("The level was refused: " + string.Join(' ', play.Complaints));
        play.Begin();
        for (var t = 0.0; t < PlayedSeconds; t += FrameSeconds)
            play.Frame();
        Child.Answer(Process.GetCurrentProcess().PeakWorkingSet64 / 1e6);
        return true;
    }

    private static string Events(int pictures) =>
        LevelBudgets.Event(1, "SetForeground", $"\"rooms\": [0], \"fps\": 2, \"image\": [{LevelBudgets.Names(pictures, "png")}]")
        + LevelBudgets.Sound(1, 0)
        + LevelBudgets.Sound(2, 1);
}
