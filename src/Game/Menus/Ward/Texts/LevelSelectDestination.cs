namespace Zomvara;

/// <summary>One floor of the lift, or one program of the computer.</summary>
/// <param name="targetObjectId">The entity behind it, or the name of the program.</param>
public sealed record LevelSelectDestination(string targetObjectId, string title, string subtitle);
