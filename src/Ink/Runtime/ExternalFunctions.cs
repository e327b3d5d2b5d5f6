namespace Zomvara.Ink;

/// <summary>What the game offers to a story under the names that it declares as EXTERNAL.</summary>
internal sealed class ExternalFunctions
{
    public sealed record Function(Func<object?[], object?> Call, bool IsSafeToLookAhead);

    private readonly Dictionary<string, Function> functions = [];

    public void Bind(string name, Function function) => functions[name] = function;

    public Function? Find(string name) => functions.GetValueOrDefault(name);
}
