using System.Text.Json;

namespace Zomvara;

/// <summary>Gets the public list of artists, once in a run of the game.</summary>
public sealed class EditorWebServices : ZVBase
{
    public const string AllArtists = " ";

    /// <summary>The setting with the address of the list. An empty one means that there is no list.</summary>
    private const string AddressKey = "artists.address";
    private const int MaxBytes = 16 * 1024 * 1024;

    /// <summary>Null until a list has arrived.</summary>
    public static ArtistData[]? artists;

    private Routine? getArtists;

    internal static void ResetStatics() => artists = null;

    /// <summary>The approval of the first artist of that name; without a list, every artist is pending.</summary>
    public static ApprovalLevel ApprovalOf(string? artist) => Find(artist)?.approvalLevel ?? ApprovalLevel.Pending;

    public static ArtistData? Find(string? artist)
    {
        var name = (artist ?? "").Trim().ToLowerInvariant();
        return Array.Find(artists ?? [], a => a.nameLowercase == name);
    }

    public void LoadAllArtists(Action? onCompleted = null)
    {
        if (artists is null && Preferences.GetString(AddressKey, "") != "")
            StartRoutine(GetArtists(AllArtists, onCompleted));
    }

    /// <param name="search">The server always sends the whole list.</param>
    public IEnumerator<Wait> GetArtists(string search, Action? onCompleted)
    {
        getArtists?.Stop();
        getArtists = StartRoutine(Fetch(onCompleted));
        yield return Wait.For(getArtists);
    }

    internal static ArtistData[]? Read(ReadOnlyMemory<byte> body)
    {
        using var list = JsonDocument.Parse(body);
        return list.RootElement.ValueKind == JsonValueKind.Array
            ? [.. list.RootElement.EnumerateArray().Where(static a => a.ValueKind == JsonValueKind.Object).Select(ReadArtist)]
            : null;
    }

    private static IEnumerator<Wait> Fetch(Action? onCompleted)
    {
        artists = null;
        var answer = WebText.Get(Preferences.GetString(AddressKey, ""), MaxBytes);
        yield return Wait.Until(() => answer.IsCompleted);
        try
        {
            artists = Read(answer.GetAwaiter().GetResult());
        }
        catch (Exception e) when (e is IOException or HttpRequestException or OperationCanceledException or JsonException)
        {
            Log.Error("The list of artists did not arrive: " + e.Message);
        }
        onCompleted?.Invoke();
    }

    private static ArtistData ReadArtist(JsonElement entry)
    {
        var approval = (ApprovalLevel)Whole(entry, "status_new", -1);
        return new ArtistData(
            Whole(entry, "id", 0),
            (Text(entry, "name") ?? "").Replace("\n", "").Trim(),
            ReadEvidence(Text(entry, "evidence_url")),
            Text(entry, "link_1"),
            Text(entry, "link_2"),
            Enum.IsDefined(approval) ? approval : ApprovalLevel.Declined
        );
    }

    /// <summary>The addresses stand in a text that is a list itself. A broken one must not cost the other artists.</summary>
    private static string[] ReadEvidence(string? text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return [];
        try
        {
            return JsonSerializer.Deserialize<string[]>(text) ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static int Whole(JsonElement entry, string key, int otherwise) =>
        entry.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number)
            ? number
            : otherwise;

    private static string? Text(JsonElement entry, string key) =>
        entry.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString() : null;
}
