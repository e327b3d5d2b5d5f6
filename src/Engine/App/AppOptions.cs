namespace Zomvara.Engine;

/// <summary>What a game says of itself when it starts.</summary>
public sealed record AppOptions
{
    public required string title { get; init; }

    /// <summary>Name of the folder in which the player's files lie.</summary>
    public required string folderName { get; init; }

    /// <summary>Another place for the player's files.</summary>
    public string? dataFolder { get; init; }

    /// <summary>Another place for the built content.</summary>
    public string? resourceFolder { get; init; }

    public int width { get; init; } = 1056;
    public int height { get; init; } = 594;

    /// <summary>Width by height of the picture, whatever shape the window has; 0 lets it fill the window.</summary>
    public float shape { get; init; }

    /// <summary>The picture of the window, by resource path.</summary>
    public string? icon { get; init; }

    /// <summary>Registers scenes and templates, does the start-up steps and loads the first scene.</summary>
    public required Action start { get; init; }
}
