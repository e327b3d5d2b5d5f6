using System.Reflection;
using Xunit;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace Zomvara.Tests;

/// <summary>
/// Runs every n-th test when the variable TEST_SHARE says "2/8": the second of eight processes that share the work. Within a process the
/// tests run one after another, since a game's statics belong to one at a time, and always in the same order.
/// </summary>
public class SharedTests(IMessageSink messages) : XunitTestFramework(messages)
{
    private const string Variable = "TEST_SHARE";

    /// <summary>Runs before each class of tests.</summary>
    protected virtual void Prepare() { }

    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assembly) =>
        new Executor(assembly, SourceInformationProvider, DiagnosticMessageSink, Prepare);

    private sealed class Executor(AssemblyName assembly, ISourceInformationProvider sources, IMessageSink messages, Action prepare)
        : XunitTestFrameworkExecutor(assembly, sources, messages)
    {
        protected override async void RunTestCases(
            IEnumerable<IXunitTestCase> testCases,
            IMessageSink executionMessageSink,
            ITestFrameworkExecutionOptions executionOptions
        )
        {
            using var runner = new Runner(
                TestAssembly,
                ShareOf(testCases),
                DiagnosticMessageSink,
                executionMessageSink,
                executionOptions,
                prepare
            );
            await runner.RunAsync();
        }
    }

    private sealed class Runner(
        ITestAssembly assembly,
        IEnumerable<IXunitTestCase> cases,
        IMessageSink diagnostics,
        IMessageSink messages,
        ITestFrameworkExecutionOptions options,
        Action prepare
    ) : XunitTestAssemblyRunner(assembly, cases, diagnostics, messages, options)
    {
        protected override Task<RunSummary> RunTestCollectionAsync(
            IMessageBus messageBus,
            ITestCollection testCollection,
            IEnumerable<IXunitTestCase> testCases,
            CancellationTokenSource cancellationTokenSource
        )
        {
            prepare();
            return base.RunTestCollectionAsync(messageBus, testCollection, testCases, cancellationTokenSource);
        }
    }

    /// <summary>Otherwise the classes of tests would come in another order each time.</summary>
    public sealed class ByName : ITestCollectionOrderer
    {
        public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> testCollections) =>
            testCollections.OrderBy(static collection => collection.DisplayName, StringComparer.Ordinal);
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
