namespace Zomvara;

/// <summary>The player's account at the chat service.</summary>
public sealed record ChatUser(long id, string name);
