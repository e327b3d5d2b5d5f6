namespace Zomvara;

/// <summary>All keys with which a player presses, one bit each. Quick fingers can press and release a key within one frame.</summary>
/// <param name="Down">They went down in this frame.</param>
/// <param name="Held">They are down at the end of it.</param>
/// <param name="Up">They went up in this frame.</param>
public readonly record struct MainKeys(UInt128 Down, UInt128 Held, UInt128 Up);
