namespace Zomvara.Content;

/// <summary>
/// One thing to make. It is made again when one of its inputs changed (paths in content/) or one of its code folders
/// (in src/Content), and when an output is gone.
/// </summary>
public sealed record Step(string Name, IReadOnlyList<string> Inputs, IReadOnlyList<string> Code, Action<StepOutput> Make);
