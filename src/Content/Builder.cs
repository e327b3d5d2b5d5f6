using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace Zomvara.Content;

/// <summary>Makes what changed since the last time, on all cores, and remembers it in a ledger beside the output.</summary>
public sealed class Builder(string contentFolder, string outputFolder)
{
    private const string LedgerName = ".built";

    private readonly record struct Entry(string Hash, string[] Outputs);

    private readonly string output = Path.GetFullPath(outputFolder);
    private readonly Dictionary<string, string> codeHashes = ReadCode();
    private Dictionary<string, Entry> ledger = [];
    private string lastSign = "";

    public int Run(Func<Source, IEnumerable<Step>> list)
    {
        Directory.CreateDirectory(output);
        using var turn = WaitForTurn();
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
            var made = Make(source, steps, out var failed);
            DropOrphans();
            WriteLedger(failed ? "" : sign);
            if (made > 0)
                Console.WriteLine($"content: {made} of {steps.Length} steps in {watch.Elapsed.TotalSeconds:0.0} s");
            return failed ? 1 : 0;
        }
        catch (ContentError e)
        {
            Report(source, e);
            return 1;
        }
    }

    private int Make(Source source, Step[] steps, out bool failed)
    {
        var fileHashes = steps.SelectMany(s => s.Inputs).Distinct().AsParallel().ToDictionary(p => p, source.Hash);
        var todo = new List<(Step Step, string Hash)>();
        var kept = new Dictionary<string, Entry>();
        foreach (var step in steps)
        {
            var hash = HashOf(step, fileHashes);
            if (ledger.TryGetValue(step.Name, out var old) && old.Hash == hash && AllThere(old.Outputs))
                kept.Add(step.Name, old);
            else
                todo.Add((step, hash));
        }

        var errors = 0;
        var options = new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount };
        // One step at a time to each core: steps differ a thousandfold in length.
        Parallel.ForEach(
            Partitioner.Create(todo, EnumerablePartitionerOptions.NoBuffering),
            options,
            work =>
            {
                var files = new StepOutput(output);
                try
                {
                    work.Step.Make(files);
                    lock (kept)
                        kept.Add(work.Step.Name, new Entry(work.Hash, files.Written.Order(StringComparer.Ordinal).ToArray()));
                }
                catch (Exception e)
                {
                    Interlocked.Increment(ref errors);
                    Report(
                        source,
                        e as ContentError ?? new ContentError(work.Step.Inputs.FirstOrDefault() ?? "", 0, $"{work.Step.Name}: {e}")
                    );
                }
            }
        );
        foreach (var twice in kept.Values.SelectMany(e => e.Outputs).GroupBy(p => p).Where(g => g.Count() > 1))
        {
            errors++;
            Report(source, new ContentError("", 0, $"two steps write {twice.Key}"));
        }
        failed = errors > 0;
        ledger = kept;
        return todo.Count;
    }

    private string HashOf(Step step, Dictionary<string, string> fileHashes)
    {
        var text = new StringBuilder();
        foreach (var path in step.Inputs)
            text.Append(path).Append(' ').Append(fileHashes[path]).Append('\n');
        foreach (var (path, hash) in codeHashes)
            if (step.Code.Any(folder => path.StartsWith(folder + "/", StringComparison.Ordinal)))
                text.Append(path).Append(' ').Append(hash).Append('\n');
        return HashText(text.ToString());
    }

    /// <summary>Everything that could matter, in one short text: equal to the last one, there is nothing to do.</summary>
    private string Sign(Source source)
    {
        var text = new StringBuilder();
        foreach (var path in source.Paths)
            text.Append(path).Append(' ').Append(source.Stamp(path)).Append('\n');
        foreach (var (path, hash) in codeHashes)
            text.Append(path).Append(' ').Append(hash).Append('\n');
        return HashText(text.ToString());
    }

    private bool AllThere(IEnumerable<string> paths) => paths.All(p => File.Exists(Path.Combine(output, p)));

    private void DropOrphans()
    {
        var known = ledger.Values.SelectMany(e => e.Outputs).ToHashSet(StringComparer.Ordinal);
        foreach (var file in Directory.EnumerateFiles(output, "*", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(output, file).Replace('\\', '/');
            if (!known.Contains(path) && !path.StartsWith(LedgerName, StringComparison.Ordinal))
                File.Delete(file);
        }
    }

    private void ReadLedger()
    {
        var path = Path.Combine(output, LedgerName);
        if (!File.Exists(path))
            return;
        var lines = File.ReadAllLines(path);
        lastSign = lines.FirstOrDefault() ?? "";
        foreach (var line in lines.Skip(1))
        {
            var fields = line.Split('\t');
            ledger[fields[0]] = new Entry(fields[1], fields[2..]);
        }
    }

    private void WriteLedger(string sign)
    {
        var text = new StringBuilder(sign).Append('\n');
        foreach (var (name, entry) in ledger.OrderBy(e => e.Key, StringComparer.Ordinal))
            text.AppendJoin('\t', [name, entry.Hash, .. entry.Outputs]).Append('\n');
        File.WriteAllText(Path.Combine(output, LedgerName), text.ToString());
    }

    /// <summary>Two builds at once (a test run beside the editor) must not write into each other.</summary>
    private FileStream WaitForTurn()
    {
        while (true)
        {
            try
            {
                return new FileStream(
                    Path.Combine(output, LedgerName + ".lock"),
                    FileMode.OpenOrCreate,
                    FileAccess.ReadWrite,
                    FileShare.None
                );
            }
            catch (IOException)
            {
                Thread.Sleep(50);
            }
        }
    }

    // In the form that the build shows as an error, with a link to the line.
    private static void Report(Source source, ContentError e)
    {
        var file = e.File.Length > 0 ? source.Full(e.File) : "content";
        Console.Error.WriteLine($"{file}{(e.Line > 0 ? $"({e.Line})" : "")}: error CONTENT: {e.Message}");
    }

    /// <summary>The builder carries its own source text: a change in one folder leaves what the others make alone.</summary>
    private static Dictionary<string, string> ReadCode()
    {
        var assembly = Assembly.GetExecutingAssembly();
        var hashes = new Dictionary<string, string>();
        foreach (var name in assembly.GetManifestResourceNames().Order(StringComparer.Ordinal))
        {
            using var stream = assembly.GetManifestResourceStream(name)!;
            hashes[name.Replace('\\', '/')] = Convert.ToHexString(SHA256.HashData(stream), 0, 16);
        }
        return hashes;
    }

    private static string HashText(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)), 0, 16);
}
