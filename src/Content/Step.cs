namespace Zomvara.Content;

/// <summary>One thing to make. It is made again when something that it uses changed, or when one of its files is gone.</summary>
/// <param name="Inputs">The files in content/ that it reads whole.</param>
/// <param name="Code">The class that makes it. A change in any code that this class can reach counts too; null: no code counts.</param>
public sealed record Step(string Name, IReadOnlyList<string> Inputs, Type? Code, Action<StepOutput> Make)
{
    /// <summary>What it takes from other files, as text: of all instruments only those that a song plays.</summary>
    public string Uses { get; init; } = "";

    /// <summary>How long it takes, roughly, against an ordinary step. The longest are made first.</summary>
    public double Weight { get; init; } = 1;

    /// <summary>Lines for the steps that read notes, known before this one is made.</summary>
    public IReadOnlyList<string> Notes { get; init; } = [];

    /// <summary>
    /// Its files, if the game can begin without them: it waits for those that it needs (<see cref="PendingContent"/>). They are made last.
    /// </summary>
    public IReadOnlyList<string> LateFiles { get; init; } = [];

    /// <summary>Steps with a lower number are made first.</summary>
    public int Turn { get; init; }

    /// <summary>It is made after all others that the game needs to begin, and reads what they noted (<see cref="StepOutput.Notes"/>).</summary>
    public bool ReadsNotes { get; init; }

    /// <summary>A step whose source can't be read. Making it says so, and everything else is built.</summary>
    public static Step Faulty(string path, ContentError fault) => new(path, [path], null, _ => throw fault);
}
