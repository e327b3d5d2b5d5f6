using Xunit;
using Zomvara.Content;

namespace Zomvara.Game.Tests.Content;

/// <summary>The builder makes what changed, and only that; a fault names its place and costs nothing that was there.</summary>
public sealed class BuilderTests : IDisposable
{
    private readonly string sources = Directory.CreateTempSubdirectory("content").FullName;
    private readonly string output = Directory.CreateTempSubdirectory("resources").FullName;
    private readonly List<string> made = [];

    public void Dispose()
    {
        Directory.Delete(sources, recursive: true);
        Directory.Delete(output, recursive: true);
    }

    [Fact]
    public void Only_what_changed_is_made_again()
    {
        Put("a.txt", "one");
        Put("b.txt", "two");
        Assert.Equal(0, Build());
        Assert.Equal(["a.txt", "b.txt"], made.Order());

        Assert.Empty(MadeBy(() => { }));
        Assert.Equal(["b.txt"], MadeBy(() => Put("b.txt", "three")));
        Assert.Equal("THREE", File.ReadAllText(Path.Combine(output, "b.txt")));
        Assert.Equal(["a.txt"], MadeBy(() => File.Delete(Path.Combine(output, "a.txt"))));
        Assert.Empty(MadeBy(() => File.Delete(Path.Combine(sources, "b.txt"))));
        Assert.False(File.Exists(Path.Combine(output, "b.txt")), "what has no source any more goes");
    }

    [Fact]
    public void A_fault_names_file_and_line_and_is_tried_again()
    {
        Put("good.txt", "one");
        Put("bad.txt", "fault");
        var errors = new StringWriter();
        var console = Console.Error;
        Console.SetError(errors);
        try
        {
            Assert.Equal(1, Build());
        }
        finally
        {
            Console.SetError(console);
        }
        Assert.Equal($"{Path.Combine(sources, "bad.txt")}(3): error CONTENT: this is wrong", errors.ToString().Trim());
        Assert.Equal("ONE", File.ReadAllText(Path.Combine(output, "good.txt")));
        Assert.Equal(["bad.txt"], MadeBy(() => Put("bad.txt", "mended")));
    }

    private string[] MadeBy(Action change)
    {
        change();
        made.Clear();
        Assert.Equal(0, Build());
        return [.. made.Order()];
    }

    private int Build() =>
        new Builder(sources, output).Run(source =>
            source.Paths.Select(path => new Step(
                path,
                [path],
                [],
                files =>
                {
                    var text = source.Text(path);
                    if (text == "fault")
                        throw new ContentError(path, 3, "this is wrong");
                    lock (made)
                        made.Add(path);
                    files.Write(path, text.ToUpperInvariant());
                }
            ))
        );

    private void Put(string name, string text) => File.WriteAllText(Path.Combine(sources, name), text);
}
