namespace Zomvara;

/// <summary>What the parts of a level file need to know while the file is read. It travels with the parsed text.</summary>
/// <param name="Document">The document that the file is read into. Its settings have the file's version.</param>
/// <param name="KeepsUids">Events take their identity from the text: only in the editor's snapshots.</param>
internal sealed record LevelReading(ZVLevelData Document, bool KeepsUids);
