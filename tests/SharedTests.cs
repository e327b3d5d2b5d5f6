using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace Zomvara.Tests;

/// <summary>
/// Runs every n-th test when the variable TEST_SHARE says "2/8": the second of eight processes that share the work. Within a process the
/// tests run one after another, since a game's statics belong to one at a time.
/// </summary>
public sealed class SharedTests(IMessageSink messages) : XunitTestFramework(messages)
{
    private const string Variable = "TEST_SHARE";

    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assembly) =>
        new Executor(assembly, SourceInformationProvider, DiagnosticMessageSink);

    private sealed class Executor(AssemblyName assembly, ISourceInformationProvider sources, IMessageSink messages)
        : XunitTestFrameworkExecutor(assembly, sources, messages)
    {
        protected override void RunTestCases(
            IEnumerable<IXunitTestCase> testCases,
            IMessageSink executionMessageSink,
            ITestFrameworkExecutionOptions executionOptions
        ) => base.RunTestCases(ShareOf(testCases), executionMessageSink, executionOptions);
    }

    /// <summary>Dealt out like cards, so that the cases of one long test go to different processes.</summary>
    private static IEnumerable<IXunitTestCase> ShareOf(IEnumerable<IXunitTestCase> all)
    {
        if (Environment.GetEnvironmentVariable(Variable) is not { Length: > 0 } share)
            return all;
        var numbers = share.Split('/').Select(int.Parse).ToArray();
        var (own, count) = (numbers[0] - 1, numbers[1]);
        return all.OrderBy(test => test.DisplayName, StringComparer.Ordinal)
            .ThenBy(test => test.UniqueID, StringComparer.Ordinal)
            .Where((_, i) => i % count == own)
            .ToArray();
    }
}
