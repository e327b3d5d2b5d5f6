using Xunit;

namespace Zomvara.Engine.Tests;

public class ResourcesTests
{
    [Fact]
    public void Names_never_lead_out_of_the_content()
    {
        var outside = Directory.CreateTempSubdirectory("zomvara").FullName;
        try
        {
            var content = Directory.CreateDirectory(Path.Combine(outside, "content")).FullName;
            File.WriteAllText(Path.Combine(outside, "diary.txt"), "secret");
            File.WriteAllText(Path.Combine(content, "list.txt"), "beds");
            using var game = new Headless(
                new AppOptions
                {
                    title = "Test",
                    folderName = "test",
                    resourceFolder = content,
                    start = () => { },
                }
            );
            Assert.Equal("beds", Resources.LoadText("list"));
            Assert.Null(Resources.LoadText("../diary"));
            Assert.Null(Resources.LoadText(Path.Combine(outside, "diary")));
        }
        finally
        {
            Directory.Delete(outside, recursive: true);
        }
    }
}
