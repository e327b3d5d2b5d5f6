/*
 * Checks that SafeFile leaves no remains when a write fails, keeps trying while a file is held,
 * and writes through symbolic links without replacing them. The tests work on real files in
 * temporary folders, since the behaviour comes from the file system.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class SafeFileTests
{
    /// <summary>A folder in the file's place is an error that every system has. A full disk ends in the same way.</summary>
    [Fact]
    public void What_cannot_be_written_leaves_nothing_beside_it()
    {
        var folder = Directory.CreateTempSubdirectory("safe-file");
        try
        {
            var source = Path.Combine(folder.FullName, "source");
            SafeFile.Write(source, [1, 2, 3]);
            var taken = folder.CreateSubdirectory("taken").FullName;
            Assert.NotNull(Record.Exception(() => SafeFile.Write(taken, [1, 2, 3])));
            Assert.NotNull(Record.Exception(() => SafeFile.Copy(source, taken)));
            // Just the two entries made here may remain. A temporary file left by the failed write
            // or copy would be a third.
            Assert.Equal([source, taken], Directory.GetFileSystemEntries(folder.FullName).Order());
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Theory]
    [InlineData(100, true)]
    [InlineData(1500, false)]
    public void A_file_that_another_program_holds_is_tried_again_for_a_second(int milliseconds, bool succeeds)
    {
        var file = Path.GetTempFileName();
        var held = File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        // The timer closes the file while Insist is trying. After 100 ms a later try succeeds, but
        // 1500 ms is longer than Insist goes on, so the last error comes through.
        using (new Timer(_ => held.Dispose(), null, milliseconds, Timeout.Infinite))
            Assert.Equal(succeeds, Record.Exception(() => SafeFile.Insist(() => File.ReadAllBytes(file))) is null);
        // In the slow case the timer is gone before it fires, so the file is released here before
        // it is deleted. A second Dispose does nothing.
        held.Dispose();
        File.Delete(file);
    }

    [Fact]
    public void A_link_stays_and_the_file_that_it_leads_to_is_written()
    {
        // Windows lets only some users make links.
        if (OperatingSystem.IsWindows())
            return;
        var folder = Directory.CreateTempSubdirectory("safe-file");
        try
        {
            var far = folder.CreateSubdirectory("shared").FullName;
            var link = Path.Combine(folder.FullName, "save");
            // The target is relative to the link's own folder, so the chain leads from save to
            // shared/current and on to shared/save, which doesn't exist yet. Resolved against the
            // outer folder, it would lead back to the first link.
            File.CreateSymbolicLink(Path.Combine(far, "current"), "save");
            File.CreateSymbolicLink(link, "shared/current");
            SafeFile.Write(link, [1]);
            Assert.Equal([1], File.ReadAllBytes(Path.Combine(far, "save")));
            File.WriteAllBytes(Path.Combine(folder.FullName, "source"), [2]);
            SafeFile.Copy(Path.Combine(folder.FullName, "source"), link);
            Assert.Equal([2], File.ReadAllBytes(Path.Combine(far, "save")));
            Assert.Equal("shared/current", new FileInfo(link).LinkTarget);
            // The link and the written file, with nothing temporary beside them.
            Assert.Equal(2, Directory.GetFileSystemEntries(far).Length);

            // A link to itself has no file at its end. Following it must stop, and the write must
            // still leave a readable file at that path.
            var circle = Path.Combine(folder.FullName, "circle");
            File.CreateSymbolicLink(circle, "circle");
            SafeFile.Write(circle, [3]);
            Assert.Equal([3], File.ReadAllBytes(circle));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
