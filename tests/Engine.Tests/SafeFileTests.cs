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
            Assert.Equal([source, taken], Directory.GetFileSystemEntries(folder.FullName).Order());
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
