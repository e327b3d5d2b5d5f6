using Xunit.Abstractions;

namespace Zomvara.Game.Tests;

/// <summary>No class of tests finds anything that the games before it have left in the statics, such as a stopped picture.</summary>
public sealed class GameTests(IMessageSink messages) : Zomvara.Tests.SharedTests(messages)
{
    protected override void Prepare() => Conventions.ResetAll();
}
