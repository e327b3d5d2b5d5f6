namespace Zomvara;

/// <summary>What an artist allows makers of levels to do with the songs.</summary>
public enum ApprovalLevel
{
    Pending,
    Allowed,
    PartiallyDeclined,
    Declined,
    PartiallyAllowed,
}

/// <summary>An artist whose songs may be used in levels, or may not.</summary>
public sealed record ArtistData(int id, string name, string[] evidenceURLs, string? link1, string? link2, ApprovalLevel approvalLevel)
{
    public string nameLowercase { get; } = name.ToLowerInvariant();
}
