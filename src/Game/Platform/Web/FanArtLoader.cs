/*
 * Fetches a description and its picture once per start and publishes them in static fields that
 * outlive the loader. OnStart begins a routine that runs Load as a background task, waits for it,
 * lets Show fill the fields and then destroys the object. Load compares the fetched description
 * with the copy on the disk and downloads the picture only if the text differs or the picture file
 * is missing.
 */
using System.Text;
using System.Text.Json;

namespace Zomvara;

/// <summary>
/// Gets the picture for the canvas in the art room, with who painted it. The last one is kept on the disk, for when the network fails.
/// </summary>
public sealed class FanArtLoader : ZVBase
{
    public const string jsonFilename = "fanart_current.json";
    public const string pngFilename = "fanart_current.png";

    /// <summary>The setting with the address of the description. An empty one means that there are no pictures.</summary>
    private const string AddressKey = "fanart.address";
    private const int MaxDescriptionBytes = 64 * 1024;
    private const int MaxPictureBytes = 16 * 1024 * 1024;

    /// <summary>
    /// Stays null until Show has found a picture, so readers must be ready for that.
    /// </summary>
    public static Texture2D? art;
    public static string artist = "";
    public static string[] tags = [];

    private static string DescriptionPath => Path.Combine(Persistence.DataPath, jsonFilename);
    private static string PicturePath => Path.Combine(Persistence.DataPath, pngFilename);

    internal static void ResetStatics()
    {
        art = null;
        artist = "";
        tags = [];
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The download may outlast the scene, and the routine runs on this object.
        gameObject.SurviveSceneLoads();
        StartRoutine(LoadCurrentFanArtData());
    }

    private IEnumerator<Wait> LoadCurrentFanArtData()
    {
        if (Preferences.GetString(AddressKey, "") is { Length: > 0 } address)
        {
            var loading = Task.Run(() => Load(address));
            yield return Wait.Until(() => loading.IsCompleted);
            Show(loading);
        }
        // Reached without an address too, and after the expected failures, because Show catches
        // those.
        gameObject.Destroy();
    }

    private static void Show(Task<(string Artist, string[] Tags)> loading)
    {
        try
        {
            // The task has ended, so this doesn't block. It rethrows the task's own exception
            // rather than an AggregateException, which lets the filter below recognise its type.
            var found = loading.GetAwaiter().GetResult();
            art = PictureFile.Find(PicturePath);
            artist = found.Artist;
            tags = found.Tags;
            // What came is no picture: the next start asks again.
            if (art is null)
                File.Delete(DescriptionPath);
        }
        catch (Exception e) when (IsExpected(e))
        {
            Log.Warning("There is no picture for the canvas: " + e.Message);
        }
    }

    private static async Task<(string Artist, string[] Tags)> Load(string address)
    {
        // Null when no description is kept. Then no fallback exists, and a failed request goes on
        // to Show, which logs it.
        var kept = File.Exists(DescriptionPath) ? await File.ReadAllTextAsync(DescriptionPath) : null;
        string text,
            pictureAddress;
        try
        {
            text = Encoding.UTF8.GetString(await WebText.Get(address, MaxDescriptionBytes));
            using var description = JsonDocument.Parse(text);
            // A description without "url" throws KeyNotFoundException, which is handled like a
            // failed network.
            pictureAddress = description.RootElement.GetProperty("url").GetString() ?? "";
        }
        catch (Exception e) when (IsExpected(e) && kept is not null)
        {
            return Describe(kept);
        }
        if (text == kept && File.Exists(PicturePath))
            return Describe(kept);
        var picture = await WebText.Get(pictureAddress, MaxPictureBytes);
        var result = Describe(text);
        // The picture goes first. If the game ends between the two writes, the old description
        // remains, differs from the fetched one at the next start, and the picture is downloaded
        // again.
        SafeFile.TryWrite(PicturePath, picture);
        SafeFile.TryWrite(DescriptionPath, Encoding.UTF8.GetBytes(text));
        return result;
    }

    /// <summary>
    /// Missing properties give an empty artist or no tags instead of an error. The tags are one
    /// text with commas: "cat, , night" becomes "cat" and "night".
    /// </summary>
    private static (string Artist, string[] Tags) Describe(string text)
    {
        using var description = JsonDocument.Parse(text);
        var root = description.RootElement;
        return (
            root.TryGetProperty("artist", out var name) ? name.ToString() : "",
            root.TryGetProperty("tags", out var words)
                ? words.ToString().Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                : []
        );
    }

    /// <summary>The network fails, or the description lacks something or holds something else in its place.</summary>
    private static bool IsExpected(Exception e) =>
        e
            is IOException
                or HttpRequestException
                or OperationCanceledException
                or JsonException
                or KeyNotFoundException
                or InvalidOperationException;
}
