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

    private static readonly (string Word, MediaLinkType Type)[] hosts =
    [
        ("youtube", MediaLinkType.YouTube),
        ("youtu", MediaLinkType.YouTube),
        ("spotify", MediaLinkType.Spotify),
        ("bandcamp", MediaLinkType.Bandcamp),
        ("twitter", MediaLinkType.Twitter),
        ("x", MediaLinkType.Twitter),
        ("soundcloud", MediaLinkType.SoundCloud),
        ("facebook", MediaLinkType.Facebook),
        ("fb", MediaLinkType.Facebook),
        ("bilibili", MediaLinkType.Bilibili),
        ("b23", MediaLinkType.Bilibili),
        ("nicovideo", MediaLinkType.Niconico),
        ("nico", MediaLinkType.Niconico),
    ];

    /// <summary>These services give artists addresses such as "artist.bandcamp.com".</summary>
    private static readonly MediaLinkType[] withSubdomains = [MediaLinkType.Bandcamp, MediaLinkType.Spotify, MediaLinkType.Bilibili];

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

    /// <summary>Reads a list of addresses with commas in between. What is none is left out.</summary>
    public static List<MediaLink> ReadAll(string? artistLinks)
    {
        var links = new List<MediaLink>();
        foreach (var part in (artistLinks ?? "").Replace(" ", "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var names = part.Replace(Secure, "").Replace(Insecure, "").Replace(Www, "").Split('.');
            if (names.Length < 2)
            {
                Log.Info("linkParts is smaller than 2! first part is " + names[0]);
                continue;
            }
            var isWhole = part.StartsWith(Secure) || part.StartsWith(Insecure) || part.StartsWith(Www);
            links.Add(new MediaLink(TypeOf(names[0], names[1]), isWhole ? part : Secure + part));
        }
        return links;
    }

    /// <summary>Opens the address in the player's browser. Only web addresses are opened.</summary>
    public void Open() => App.OpenAddress(address.StartsWith(Www) ? Secure + address : address);

    private static MediaLinkType TypeOf(string host, string second)
    {
        var artist = TypeOf(second);
        return withSubdomains.Contains(artist) ? artist : TypeOf(host);
    }

    private static MediaLinkType TypeOf(string name)
    {
        foreach (var (word, type) in hosts)
            if (word == name)
                return type;
        return MediaLinkType.Other;
    }
}
