namespace Zomvara;

/// <summary>Services whose links have a picture and a colour of their own.</summary>
public enum MediaLinkType
{
    YouTube,
    Spotify,
    Bandcamp,
    Twitter,
    SoundCloud,
    Facebook,
    Bilibili,
    Niconico,
    Other,
}

/// <summary>A web address of the artist.</summary>
/// <param name="address">As the level's author has written it, at least with a scheme or "www.".</param>
public readonly record struct MediaLink(MediaLinkType type, string address)
{
    private const string Secure = "https://";
    private const string Insecure = "http://";
    private const string Www = "www.";

    /// <summary>Each link becomes a row of the menu, so the others are left out.</summary>
    private const int MaxLinks = 20;

    /// <summary>As many letters as a row of the menu has room for beside its picture.</summary>
    private const int MaxNameLength = 16;

    private static readonly (string Domain, MediaLinkType Type)[] services =
    [
        ("youtube.com", MediaLinkType.YouTube),
        ("youtu.be", MediaLinkType.YouTube),
        ("spotify.com", MediaLinkType.Spotify),
        ("bandcamp.com", MediaLinkType.Bandcamp),
        ("twitter.com", MediaLinkType.Twitter),
        ("x.com", MediaLinkType.Twitter),
        ("soundcloud.com", MediaLinkType.SoundCloud),
        ("facebook.com", MediaLinkType.Facebook),
        ("fb.com", MediaLinkType.Facebook),
        ("bilibili.com", MediaLinkType.Bilibili),
        ("b23.tv", MediaLinkType.Bilibili),
        ("nicovideo.jp", MediaLinkType.Niconico),
        ("nico.ms", MediaLinkType.Niconico),
    ];

    public Color color =>
        Color.Rgb(
            type switch
            {
                MediaLinkType.YouTube => 0xD94444,
                MediaLinkType.Spotify => 0x38D676,
                MediaLinkType.Bandcamp => 0x3496B0,
                MediaLinkType.Twitter => 0x2DA2E8,
                MediaLinkType.SoundCloud => 0xFA8341,
                MediaLinkType.Facebook => 0x4267B2,
                MediaLinkType.Bilibili => 0xFF94AB,
                MediaLinkType.Niconico => 0xAAAAAA,
                _ => 0x94D9EFu,
            }
        );

    /// <summary>The service. If the game doesn't know it, the server, or null when the address names none.</summary>
    public string? name
    {
        get
        {
            if (type != MediaLinkType.Other)
                return type.ToString();
            if (!Uri.TryCreate(WithScheme(address), UriKind.Absolute, out var link) || link.IdnHost == "")
                return null;
            var server = link.IdnHost.StartsWith(Www) ? link.IdnHost[Www.Length..] : link.IdnHost;
            // The end says to whom a server belongs.
            return server.Length > MaxNameLength ? "..." + server[^(MaxNameLength - 3)..].TrimStart('.') : server;
        }
    }

    /// <summary>Reads a list of addresses with commas in between. What is none is left out.</summary>
    public static List<MediaLink> ReadAll(string? artistLinks)
    {
        var links = new List<MediaLink>();
        var parts = (artistLinks ?? "").Truncate(LevelBudget.MaxText)!.Replace(" ", "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        foreach (var part in parts.Take(MaxLinks))
        {
            var names = part.Replace(Secure, "").Replace(Insecure, "").Replace(Www, "").Split('.');
            if (names.Length < 2)
            {
                Log.Info("linkParts is smaller than 2! first part is " + names[0]);
                continue;
            }
            var isWhole = part.StartsWith(Secure) || part.StartsWith(Insecure) || part.StartsWith(Www);
            var address = isWhole ? part : Secure + part;
            links.Add(new MediaLink(TypeOf(WithScheme(address)), address));
        }
        return links;
    }

    /// <summary>Opens the address in the player's browser. Only web addresses are opened.</summary>
    public void Open() => App.OpenAddress(WithScheme(address));

    private static string WithScheme(string address) => address.StartsWith(Www) ? Secure + address : address;

    /// <summary>The service to which the server belongs. Artists can have servers of their own, such as "artist.bandcamp.com".</summary>
    private static MediaLinkType TypeOf(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link))
            return MediaLinkType.Other;
        foreach (var (domain, type) in services)
            if (link.IdnHost == domain || link.IdnHost.EndsWith('.' + domain, StringComparison.Ordinal))
                return type;
        return MediaLinkType.Other;
    }
}
