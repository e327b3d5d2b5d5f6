/*
 * Runs a real Builder over temporary source, output and cache folders, with one step for each
 * source that writes its text in capitals. A test changes the sources through Put, builds through
 * Build or MadeBy, and then compares the files in the output with the list of paths that Make has
 * added to. The steps may run on several threads, so the shared list is locked while it grows and
 * sorted before most comparisons. xUnit makes a new instance for each test, so no test sees the
 * folders or the list of another.
 */
using Xunit;
using Zomvara.Content;

namespace Zomvara.Game.Tests.Content;

/// <summary>The builder makes what changed, and only that; a fault names its place and costs nothing that was there.</summary>
public sealed class BuilderTests : IDisposable
{
    private readonly string sources = Directory.CreateTempSubdirectory("content").FullName;
    private readonly string output = Directory.CreateTempSubdirectory("resources").FullName;
    private readonly string cache = Directory.CreateTempSubdirectory("cache").FullName;
    /// <summary>
    /// Paths in the order in which their steps got as far as writing. A path that was taken from
    /// the cache or left alone does not appear, which is how the tests tell making from reusing.
    /// </summary>
    private readonly List<string> made = [];
    /// <summary>
    /// Called at the start of each step, before the source text is asked for, so a test can change
    /// files or look at the output while a build is under way.
    /// </summary>
    private Action? whileMaking;

    public void Dispose()
    {
        Directory.Delete(sources, recursive: true);
        Directory.Delete(output, recursive: true);
        Directory.Delete(cache, recursive: true);
    }

    [Fact]
    public void Only_what_changed_is_made_again()
    {
        Put("a.txt", "one");
        Put("b.txt", "two");
        Assert.Equal(0, Build());
        Assert.Equal(["a.txt", "b.txt"], made.Order());

        // Build makes a new Builder and no cache is given here, so what was made before can only
        // be known from what lies on disk.
        Assert.Empty(MadeBy(() => { }));
        Assert.Equal(["b.txt"], MadeBy(() => Put("b.txt", "three")));
        Assert.Equal("THREE", File.ReadAllText(Path.Combine(output, "b.txt")));
        // The source is as it was, so the missing output alone must be enough to have it made
        // again.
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
        // Console.Error belongs to the whole process, so it is put back even when the assertion
        // fails.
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
        // Only the mended file is made, so the good one counted as done although that build
        // returned 1.
        Assert.Equal(["bad.txt"], MadeBy(() => Put("bad.txt", "mended")));
    }

    /// <summary>Some players' disks would keep one of the two.</summary>
    [Theory]
    [InlineData("Athlete", "athlete", 1)]
    [InlineData("Athlete", "athletes", 0)]
    public void Names_that_differ_in_case_only_are_refused(string first, string second, int code)
    {
        Put("a.txt", "one");
        // Both steps read the same source and differ in the name they write: "Athlete" with
        // "athlete" must give 1, with "athletes" 0.
        Assert.Equal(code, new Builder(sources, output, cacheFolder: null).Run(_ => [Writes(first), Writes(second)]));

        static Step Writes(string name) => new(name, ["a.txt"], null, files => files.Write(name, ""));
    }

    [Fact]
    public void Another_checkout_takes_what_this_one_has_made()
    {
        Put("a.txt", "one");
        Put("b.txt", "two");
        Assert.Equal(0, Build(cache));
        var other = Directory.CreateTempSubdirectory("other").FullName;
        // Emptied so that the list holds only what the second output folder could not get from the
        // cache.
        made.Clear();
        // A damaged entry is none.
        var damaged = Directory.GetFiles(cache).First(f => File.ReadAllText(f).Contains("TWO"));
        // One byte short, the entry for b.txt must be passed over and its step run, while a.txt
        // still comes from the cache.
        File.WriteAllBytes(damaged, [.. File.ReadAllBytes(damaged).SkipLast(1)]);
        Assert.Equal(0, new Builder(sources, other, cache).Run(List));
        Assert.Equal(["b.txt"], made);
        Assert.Equal("ONE TWO", File.ReadAllText(Path.Combine(other, "a.txt")) + " " + File.ReadAllText(Path.Combine(other, "b.txt")));
        Directory.Delete(other, recursive: true);
    }

    [Fact]
    public void What_came_of_a_file_that_changed_meanwhile_is_not_kept()
    {
        Put("a.txt", "one");
        whileMaking = () =>
        {
            // Times of files go in steps of a few milliseconds.
            Thread.Sleep(20);
            // The new text also has another length, so the change does not show by time alone.
            Put("a.txt", "two and more");
        };
        Assert.Equal(0, Build(cache));
        whileMaking = null;
        var ledger = Path.Combine(output, PendingContent.LedgerName);
        // A ledger newer than the source would make the output look up to date with a text it may
        // not come from.
        Assert.True(File.GetLastWriteTimeUtc(ledger) < File.GetLastWriteTimeUtc(Path.Combine(sources, "a.txt")), "\"run\" sees the change");
        // The first text is back. Had the disturbed build kept its result under that text, it
        // would be found in the cache and nothing would be made.
        Assert.Equal(["a.txt"], MadeBy(() => Put("a.txt", "one"), cache));
        Assert.Equal("ONE", File.ReadAllText(Path.Combine(output, "a.txt")));
    }

    [Fact]
    public async Task Long_work_is_done_once_by_builders_that_run_together()
    {
        Put("long.txt", "one");
        var others = Enumerable.Range(0, 3).Select(_ => Directory.CreateTempSubdirectory("other").FullName).ToArray();
        // Each builder has its own output folder but shares the sources and the cache, so a single
        // entry in the list means that two of them took the work of the third.
        var codes = await Task.WhenAll(others.Select(folder => Task.Run(() => new Builder(sources, folder, cache).Run(List))));
        Assert.All(codes, code => Assert.Equal(0, code));
        Assert.Equal(["long.txt"], made);
        foreach (var folder in others)
        {
            Assert.Equal("ONE", File.ReadAllText(Path.Combine(folder, "long.txt")));
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Songs_come_last_and_first_the_one_that_a_game_waits_for()
    {
        Put("a picture.txt", "new");
        // The names run from 100.song to 299.song, all with three digits, so the last one would
        // also come last when sorted by name.
        var songs = Enumerable.Range(100, 200).Select(static number => $"{number}.song").ToArray();
        foreach (var song in songs)
            Put(song, "new");
        // Put starts from the sources, and the two temporary folders are siblings, so going up one
        // level reaches the output. The file holds the name of the song that is waited for.
        Put("../" + Path.GetFileName(output) + "/.built.wanted", songs[^1]);
        var stateOfLedger = new List<string>();
        whileMaking = () =>
        {
            var ledger = Path.Combine(output, PendingContent.LedgerName);
            lock (stateOfLedger)
                stateOfLedger.Add(File.Exists(ledger) ? File.ReadLines(ledger).First() : "");
        };
        Assert.Equal(0, Build());
        // The picture is made while there is no ledger yet; during each of the 200 songs its first
        // line already says that songs follow.
        Assert.Equal(["", .. songs.Select(static _ => "songs follow")], stateOfLedger);
        // Place 0 is the picture's. The range up to 100 leaves room for songs that other threads
        // finish first.
        Assert.InRange(made.IndexOf(songs[^1]), 1, songs.Length / 2);
    }

    [Fact]
    public void What_was_not_used_for_longest_leaves_a_full_cache()
    {
        var small = new StepCache(cache, maxBytes: 2500);
        foreach (var name in (string[])["a", "b", "c"])
        {
            small.Keep(name, new StepResult([(name, new byte[1000])], []));
            // Sets the times to the 1st, 2nd and 3rd of January, so that "a" is the oldest entry
            // until it is used.
            File.SetLastWriteTimeUtc(Path.Combine(cache, name), new DateTime(2020, 1, 1 + name[0] - 'a'));
        }
        // Finding "a" must count as a use. Three entries of 1000 bytes exceed 2500, so one has to
        // go, and that is now "b".
        Assert.NotNull(small.Find("a"));
        small.Trim();
        Assert.Equal(["a", "c"], Directory.GetFiles(cache).Select(Path.GetFileName).Order());
    }

    /// <summary>
    /// Applies the change, builds, insists on success and returns the sorted paths made by this
    /// build alone, since the list is emptied first.
    /// </summary>
    private string[] MadeBy(Action change, string? cacheFolder = null)
    {
        change();
        made.Clear();
        Assert.Equal(0, Build(cacheFolder));
        return [.. made.Order()];
    }

    private int Build(string? cacheFolder = null) => new Builder(sources, output, cacheFolder).Run(List);

    private IEnumerable<Step> List(Source source) =>
        source.Paths.Select(path => new Step(path, [path], null, files => Make(source, path, files))
        {
            Weight = path == "long.txt" ? 100 : 1,
            LateFiles = path.EndsWith(".song", StringComparison.Ordinal) ? [path] : [],
        });

    /// <summary>
    /// A faulty text throws before its path is added, so the list holds only steps that reached
    /// their write.
    /// </summary>
    private void Make(Source source, string path, StepOutput files)
    {
        whileMaking?.Invoke();
        var text = source.Text(path);
        if (text == "fault")
            throw new ContentError(path, 3, "this is wrong");
        lock (made)
            made.Add(path);
        files.Write(path, text.ToUpperInvariant());
    }

    private void Put(string name, string text) => File.WriteAllText(Path.Combine(sources, name), text);
}
