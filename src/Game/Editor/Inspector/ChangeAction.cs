namespace ZVLevelEditor;

/// <summary>What a control calls after the author has changed its value.</summary>
/// <param name="extraActions">Runs after the change was saved into the event.</param>
/// <param name="sound">No sound if null.</param>
/// <param name="group">The sound's mixer group; null takes that of the inspector.</param>
public delegate void ChangeAction(Action? extraActions = null, string? sound = null, string? group = null);
