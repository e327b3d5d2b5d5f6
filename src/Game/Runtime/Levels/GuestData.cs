namespace Zomvara;

/// <summary>A guest who worked on a level, as its credits show them.</summary>
public sealed record GuestData(string name, string? type, string? link, string? linkType);
