using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;

namespace Zomvara.Content;

/// <summary>Makes what changed since the last time, on all cores, and remembers it in a ledger beside the output.</summary>
/// <param name="cacheFolder">Where finished steps are kept for other checkouts; null: nowhere.</param>
public sealed class Builder(string contentFolder, string outputFolder, string? cacheFolder)
{
    /// <summary>The first line of the ledger while only songs are missing: "run" starts the game then.</summary>
    private const string SongsFollow = "songs follow";

    private const string NoteMark = "note ";
    private const string ChangedMeanwhile = "changed meanwhile";
    private const int ProgressMilliseconds = 3000;

    /// <summary>From this weight on, a step is never made by two builders at the same time.</summary>
    private const double LongWork = 20;

    private readonly record struct Entry(string Hash, string[] Outputs, string[] Notes);

    private readonly string output = Path.GetFullPath(outputFolder);
    private readonly StepCache cache = new(cacheFolder);
    private readonly Lazy<CodeIndex> code = new(() => new CodeIndex());
    private Dictionary<string, Entry> ledger = [];
    private string lastSign = "";
    private DateTime begun;
    private int made;
    private int errors;

    public int Run(Func<Source, IEnumerable<Step>> list)
    {
        Directory.CreateDirectory(output);
        // Two builds at once (a test run beside the editor) must not write into each other.
        using var turn = FileLock.Take(Path.Combine(output, PendingContent.LockName), int.MaxValue);
        begun = DateTime.UtcNow;
        var source = new Source(contentFolder);
        var sign = Sign(source);
        ReadLedger();
        if (sign == lastSign && AllThere(ledger.Values.SelectMany(e => e.Outputs)))
            return 0;

        var watch = Stopwatch.StartNew();
        try
        {
            var steps = list(source).ToArray();
            if (steps.GroupBy(s => s.Name).FirstOrDefault(g => g.Count() > 1) is { } twice)
                throw new ContentError(twice.Last().Inputs[0], 0, $"two steps make {twice.Key}");
            var kept = new Dictionary<string, Entry>();
            Step[] first = [.. steps.Where(s => !s.ReadsNotes && s.LateFiles.Count == 0)];
            Step[] late = [.. steps.Where(s => s.LateFiles.Count > 0)];
            MakeAll(source, first, kept, []);
            string[] notes =
            [
                .. steps
                    .OrderBy(s => s.Name, StringComparer.Ordinal)
                    .SelectMany(s => kept.TryGetValue(s.Name, out var entry) ? s.Notes.Concat(entry.Notes) : s.Notes),
            ];
            if (errors == 0)
                MakeAll(source, [.. steps.Where(s => s.ReadsNotes)], kept, notes);
            if (errors == 0)
                MakeLate(source, late, kept);
            CheckOutputs(source, kept);
            if (errors == 0)
                DropOrphans(kept);
            WriteLedger(errors == 0 ? sign : "", kept);
            if (made > 0)
            {
                cache.Trim();
                Console.WriteLine($"content: {made} of {steps.Length} steps in {watch.Elapsed.TotalSeconds:0.0} s");
            }
            return errors == 0 ? 0 : 1;
        }
        catch (ContentError e)
        {
            Report(source, e);
            return 1;
        }
        catch (Exception e) when (e.GetBaseException() is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"{output}: error CONTENT: this folder can't be written: {e.GetBaseException().Message}");
            return 1;
        }
    }

    /// <summary>Makes the files that a game which has already begun still lacks.</summary>
    private void MakeLate(Source source, Step[] steps, Dictionary<string, Entry> kept)
    {
        var work = FindWork(source, steps, kept, []);
        if (work.Count == 0)
            return;
        // The game waits for a new song, but it would play an old one.
        foreach (var old in work.SelectMany(w => w.Step.LateFiles).Select(path => Path.Combine(output, path)).Where(File.Exists))
            File.Delete(old);
        NoteProgress(kept);
        MakeAll(source, work, kept, [], "songs");
    }

    /// <summary>The game that runs meanwhile may end soon, and this builder with it. The next one goes on from here.</summary>
    private void NoteProgress(Dictionary<string, Entry> kept) =>
        WriteLedger(SongsFollow, kept.Concat(ledger).DistinctBy(e => e.Key).ToDictionary());

    private void MakeAll(Source source, Step[] steps, Dictionary<string, Entry> kept, string[] notes) =>
        MakeAll(source, FindWork(source, steps, kept, notes), kept, notes);

    /// <summary>The steps that must be made. All others get their entry in the new ledger.</summary>
    private List<(Step Step, string Hash)> FindWork(Source source, Step[] steps, Dictionary<string, Entry> kept, string[] notes)
    {
        var fileHashes = steps.SelectMany(s => s.Inputs).Distinct().AsParallel().ToDictionary(p => p, source.Hash);
        var todo = new List<(Step Step, string Hash)>();
        foreach (var step in steps)
        {
            var hash = HashOf(step, fileHashes, notes);
            if (ledger.TryGetValue(step.Name, out var old) && old.Hash == hash && AllThere(old.Outputs))
                kept.Add(step.Name, old);
            else
                todo.Add((step, hash));
        }
        return todo;
    }

    /// <summary>Adds an entry to the new ledger for each step that succeeds.</summary>
    private void MakeAll(
        Source source,
        List<(Step Step, string Hash)> work,
        Dictionary<string, Entry> kept,
        string[] notes,
        string what = "content"
    )
    {
        if (work.Count == 0)
            return;
        var busyElsewhere = new ConcurrentQueue<(Step Step, string Hash)>();
        using var progress = new Progress(what, work.Sum(w => w.Step.Weight));
        Each(InTurn([.. work.OrderBy(w => w.Step.Turn).ThenByDescending(w => w.Step.Weight)]), waits: false);
        // Another builder is at these: by now it may be done.
        Each(InTurn([.. busyElsewhere]), waits: true);

        // One step at a time to each core: steps differ a thousandfold in length.
        void Each(IEnumerable<(Step Step, string Hash)> items, bool waits) =>
            Parallel.ForEach(
                Partitioner.Create(items, EnumerablePartitionerOptions.NoBuffering),
                new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
                item =>
                {
                    if (Make(source, item.Step, item.Hash, notes, waits) is not { } entry)
                    {
                        busyElsewhere.Enqueue(item);
                        return;
                    }
                    if (entry.Hash != "")
                        lock (kept)
                        {
                            kept.Add(item.Step.Name, entry);
                            if (item.Step.LateFiles.Count > 0)
                                NoteProgress(kept);
                        }
                    progress.Add(item.Step.Weight);
                }
            );
    }

    /// <summary>One after the other, but what a running game waits for comes first.</summary>
    private IEnumerable<(Step Step, string Hash)> InTurn(List<(Step Step, string Hash)> left)
    {
        while (left.Count > 0)
        {
            var wanted = left[0].Step.LateFiles.Count > 0 ? PendingContent.Wanted(output) : [];
            var next = Math.Max(0, left.FindIndex(item => item.Step.LateFiles.Any(wanted.Contains)));
            var item = left[next];
            left.RemoveAt(next);
            yield return item;
        }
    }

    /// <returns>An entry without a hash when the step failed; null when another builder is making the same and this one doesn't
    /// wait.</returns>
    private Entry? Make(Source source, Step step, string hash, string[] notes, bool waits)
    {
        try
        {
            var result = cache.Find(hash);
            if (result is null)
            {
                using var claim = step.Weight >= LongWork ? Claim(hash, waits) : null;
                if (step.Weight >= LongWork && claim is null)
                    return null;
                result = claim is null ? null : cache.Find(hash);
                if (result is null)
                {
                    var files = new StepOutput(notes);
                    step.Make(files);
                    result = files.Result;
                    // Somebody may save a file while it is being read. What came of that belongs to neither version.
                    if (step.Inputs.All(source.IsUnchanged))
                        cache.Keep(hash, result);
                    else
                        hash = ChangedMeanwhile;
                    Interlocked.Increment(ref made);
                }
            }
            foreach (var (path, bytes) in result.Files)
                Write(path, bytes);
            return new Entry(hash, [.. result.Files.Select(f => f.Path).Order(StringComparer.Ordinal)], [.. result.Notes]);
        }
        catch (Exception e)
        {
            Interlocked.Increment(ref errors);
            Report(source, e as ContentError ?? new ContentError(step.Inputs.FirstOrDefault() ?? "", 0, $"{step.Name}: {e}"));
            return new Entry("", [], []);
        }
    }

    private IDisposable? Claim(string hash, bool waits)
    {
        var claim = cache.Claim(hash);
        while (claim is null && waits)
        {
            Thread.Sleep(100);
            claim = cache.Claim(hash);
        }
        return claim;
    }

    /// <summary>The new file replaces the old one whole: a game that runs meanwhile reads one or the other.</summary>
    private void Write(string path, byte[] bytes, DateTime? time = null)
    {
        var full = Path.Combine(output, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        var fresh = full + ".new";
        File.WriteAllBytes(fresh, bytes);
        if (time is { } given)
            File.SetLastWriteTimeUtc(fresh, given);
        File.Move(fresh, full, overwrite: true);
    }

    private string HashOf(Step step, Dictionary<string, string> fileHashes, string[] notes)
    {
        var text = new StringBuilder(step.Name).Append('\n').Append(step.Uses).Append('\n');
        foreach (var path in step.Inputs)
            text.Append(path).Append(' ').Append(fileHashes[path]).Append('\n');
        if (step.Code is not null)
            text.Append(code.Value.HashOf(step.Code)).Append('\n');
        return CodeIndex.HashText(text.AppendJoin('\n', notes).ToString());
    }

    /// <summary>Everything that could matter, in one short text: equal to the last one, there is nothing to do.</summary>
    private static string Sign(Source source)
    {
        var text = new StringBuilder($"{typeof(Builder).Module.ModuleVersionId}\n");
        foreach (var path in source.Paths)
            text.Append(path).Append(' ').Append(source.Stamp(path)).Append('\n');
        return CodeIndex.HashText(text.ToString());
    }

    private bool AllThere(IEnumerable<string> paths) => paths.All(p => File.Exists(Path.Combine(output, p)));

    /// <summary>On many disks, names that differ in case only are the same file.</summary>
    private void CheckOutputs(Source source, Dictionary<string, Entry> kept)
    {
        var outputs = kept.Values.SelectMany(e => e.Outputs);
        foreach (var twice in outputs.GroupBy(p => p, StringComparer.OrdinalIgnoreCase).Where(g => g.Count() > 1))
        {
            errors++;
            Report(source, new ContentError("", 0, $"two steps write {string.Join(" and ", twice.Distinct())}"));
        }
    }

    private void DropOrphans(Dictionary<string, Entry> kept)
    {
        var known = kept.Values.SelectMany(e => e.Outputs).ToHashSet(StringComparer.Ordinal);
        foreach (var file in Directory.EnumerateFiles(output, "*", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(output, file).Replace('\\', '/');
            if (!known.Contains(path) && !path.StartsWith(PendingContent.LedgerName, StringComparison.Ordinal))
                File.Delete(file);
        }
    }

    private void ReadLedger()
    {
        var path = Path.Combine(output, PendingContent.LedgerName);
        if (!File.Exists(path))
            return;
        var lines = File.ReadAllLines(path);
        lastSign = lines.FirstOrDefault() ?? "";
        foreach (var line in lines.Skip(1))
        {
            var fields = line.Split('\t');
            var notes = fields.Skip(2).Where(f => f.StartsWith(NoteMark, StringComparison.Ordinal)).Select(f => f[NoteMark.Length..]);
            ledger[fields[0]] = new Entry(
                fields[1],
                [.. fields.Skip(2).Where(f => !f.StartsWith(NoteMark, StringComparison.Ordinal))],
                [.. notes]
            );
        }
    }

    /// <summary>The ledger has the time at which the build began: what somebody saves meanwhile is newer, and "run" sees it.</summary>
    private void WriteLedger(string sign, Dictionary<string, Entry> entries)
    {
        var text = new StringBuilder(sign).Append('\n');
        foreach (var (name, entry) in entries.OrderBy(e => e.Key, StringComparer.Ordinal))
            text.AppendJoin('\t', [name, entry.Hash, .. entry.Outputs, .. entry.Notes.Select(n => NoteMark + n)]).Append('\n');
        Write(PendingContent.LedgerName, Encoding.UTF8.GetBytes(text.ToString()), begun);
    }

    /// <summary>A fault that costs nothing but what it names: the build goes on.</summary>
    public static void Warn(Source source, ContentError fault) => Report(source, fault, "warning");

    // In the form that the build shows as an error, with a link to the line.
    private static void Report(Source source, ContentError e, string kind = "error")
    {
        var file = e.File.Length > 0 ? source.Full(e.File) : "content";
        var line = e.Line > 0 ? $"({e.Line})" : "";
        Console.Error.WriteLine($"{file}{line}: {kind} CONTENT: {e.Message}");
    }

    /// <summary>Says every few seconds how far the build is, when that has changed.</summary>
    private sealed class Progress : IDisposable
    {
        private readonly string what;
        private readonly double whole;
        private readonly Timer timer;
        private double done;
        private int lastPercent = -1;

        public Progress(string what, double whole)
        {
            this.what = what;
            this.whole = whole;
            timer = new Timer(_ => Print(), null, ProgressMilliseconds, ProgressMilliseconds);
        }

        public void Add(double weight)
        {
            lock (timer)
                done += weight;
        }

        public void Dispose() => timer.Dispose();

        private void Print()
        {
            var percent = (int)(100 * done / whole);
            if (percent == lastPercent)
                return;
            lastPercent = percent;
            Console.WriteLine($"{what}: {percent} %");
        }
    }
}
