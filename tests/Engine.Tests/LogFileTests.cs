/*
 * Checks what Log writes to its file: repeated lines, control characters, the log kept from the
 * start before, and the limit on size.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public sealed class LogFileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("log").FullName;
    /// <summary>
    /// ToConsole is shared by the whole process, so Dispose puts the old value back.
    /// </summary>
    private readonly bool toConsole = Log.ToConsole;

    public void Dispose()
    {
        // Closed before the folder goes, as Windows doesn't delete an open file. The tests have
        // closed it already, so a second call has to do nothing.
        Log.CloseFile();
        Log.ToConsole = toConsole;
        Headless.DeleteFolder(folder);
    }

    [Fact]
    public void Lines_that_come_in_every_frame_are_counted_and_not_repeated()
    {
        var file = Path.Combine(folder, "log.txt");
        Log.ToConsole = false;
        Log.OpenFile(file);
        // The two messages take turns, so comparing with just the line before would not find the
        // repeats. The first of 50 is written, and 49 are counted.
        for (var i = 0; i < 50; i++)
        {
            Log.Warning("one");
            Log.Info("two");
        }
        Log.CloseFile();
        Assert.Equal(["Warning: one", "two", "(49 more times: one)", "(49 more times: two)"], File.ReadAllLines(file));
    }

    /// <summary>The names and texts of levels come from strangers.</summary>
    [Fact]
    public void A_message_can_neither_command_the_terminal_nor_look_like_another_line()
    {
        var file = Path.Combine(folder, "log.txt");
        Log.ToConsole = false;
        Log.OpenFile(file);
        // Control characters are written as codes, and what follows a line break is indented, so
        // "Error: c" can't pass for an entry of its own.
        Log.Info("a\u001b[2Jb\r\nError: c\rError: d\u009b");
        Log.CloseFile();
        Assert.Equal([@"a\x1b[2Jb", "    Error: c", @"    Error: d\x9b"], File.ReadAllLines(file));
    }

    [Fact]
    public void The_log_of_the_start_before_is_kept()
    {
        Log.ToConsole = false;
        // Each opening moves the last log aside without a close in between, as after a crash. Only
        // one is kept, so "first" is gone.
        foreach (var what in (string[])["first", "crash", "third"])
        {
            Log.OpenFile(Path.Combine(folder, "log.txt"));
            Log.Info(what);
        }
        Log.CloseFile();
        Assert.Equal(["third"], File.ReadAllLines(Path.Combine(folder, "log.txt")));
        Assert.Equal(["crash"], File.ReadAllLines(Path.Combine(folder, "log-before.txt")));
    }

    [Fact]
    public void The_file_ends_before_it_fills_the_disk()
    {
        var file = Path.Combine(folder, "log.txt");
        Log.ToConsole = false;
        Log.OpenFile(file);
        for (var i = 0; i < 40; i++)
            Log.Info(i + new string('x', 1 << 20));
        Log.CloseFile();
        Assert.InRange(new FileInfo(file).Length, 1 << 20, 20 << 20);
    }
}
