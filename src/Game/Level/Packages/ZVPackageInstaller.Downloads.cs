using System.Net.Sockets;
using System.Text;

namespace Zomvara;

public static partial class ZVPackageInstaller
{
    private const string DefaultDownloadName = "DownloadedLevel";
    private const string NameField = "filename";

    /// <summary>Some servers write the kind of the answer behind the name.</summary>
    private const string KindBehindName = ", attachment";

    /// <summary>File systems allow 255 bytes, and a letter may take four.</summary>
    private const int MaxNameLength = 60;
    private const float SecondsBeforeNarration = 2;
    private const float SecondsBetweenNarrations = 0.75f;
    private const int PercentBetweenNarrations = 5;

    /// <summary>The player wants the running download to end.</summary>
    public static bool cancelDownload;

    /// <summary>
    /// Asks the server how the file behind a link is called. The callback gets the name, and the file's path if it has already arrived.
    /// </summary>
    public static IEnumerator<Wait> GetFileNameFromUrl(string url, Action<string, string> onDone)
    {
        Succeed();
        if (!IsWebAddress(url, out var address))
        {
            Fail("url failed: " + url);
            Log.Warning(errorMessage);
            onDone(DefaultDownloadName, "");
            yield break;
        }
        var file = ZVUtils.GetAvailableDirectoryName(Path.Combine(LevelValidation.TempLevelsFolder, DefaultDownloadName));
        var name = "";
        using (var request = new Download(url, file, HttpMethod.Head, LevelBudget.MaxUnpackedBytes))
        {
            yield return Wait.Until(() => request.answer.IsCompleted || cancelDownload);
            // Many servers don't answer this kind of question. Then the link itself tells the name.
            anyErrors = !request.answer.IsCompletedSuccessfully || ZVPluginsUtils.AnyErrors(request.answer);
            if (!anyErrors)
                name = NameFromAnswer(request.answer.Result, address);
        }
        if (name == "")
            name = NameFromAddress(address);
        // An answer without content has left an empty file.
        if (File.Exists(file) && new FileInfo(file).Length == 0)
            File.Delete(file);
        onDone(MakeSafe(name), File.Exists(file) ? file : "");
    }

    /// <summary>Downloads a package. The file exists only when it is complete.</summary>
    /// <param name="progressText">Shows the progress in per cent.</param>
    public static IEnumerator<Wait> DownloadPackage(string url, string resultPath, Text? progressText)
    {
        Succeed();
        cancelDownload = false;
        if (!IsWebAddress(url, out _))
        {
            Fail(ZVString.Get("zvPackageInstaller.downloadError"));
            Log.Error($"DownloadPackage {url}, {resultPath}, {errorMessage}");
            yield break;
        }
        using var download = new Download(url, resultPath, maxBytes: LevelBudget.MaxUnpackedBytes);
        var nextNarration = Time.realtimeSinceStartup + SecondsBeforeNarration;
        var narrated = 0;
        while (!download.answer.IsCompleted)
        {
            if (cancelDownload)
            {
                cancelDownload = false;
                yield break;
            }
            var percent = (int)MathF.Round(download.progress * 100);
            progressText?.text = $"{percent}%";
            if (progressText is not null && percent >= narrated + PercentBetweenNarrations && Time.realtimeSinceStartup >= nextNarration)
            {
                Narration.Say(progressText.text, NarrationCategory.Notification);
                narrated = percent;
                nextNarration = Time.realtimeSinceStartup + SecondsBetweenNarrations;
            }
            yield return Wait.Frame;
        }
        if (download.answer.IsFaulted)
        {
            var error = download.answer.Exception.InnerException!;
            Log.Warning($"DownloadPackage {url}: {error.Message}");
            Fail(
                error switch
                {
                    TooLongException => ZipUtils.TooLarge(LevelBudget.MaxUnpackedBytes).Message,
                    // The last two: the connection ended in the middle.
                    HttpRequestException or HttpIOException or IOException { InnerException: SocketException } => ZVString.Get(
                        "zvPackageInstaller.downloadError"
                    ),
                    _ => FileErrors.Describe(error),
                }
            );
        }
        else if (ZVPluginsUtils.AnyErrors(download.answer) || !File.Exists(resultPath))
            Fail(ZVString.Get("zvPackageInstaller.downloadError"));
        if (anyErrors)
            Log.Error($"DownloadPackage {url}, {resultPath}, {errorMessage}");
    }

    internal static bool IsWebAddress(string url, out Uri address) =>
        Uri.TryCreate(url, UriKind.Absolute, out address!) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);

    /// <summary>Reads the name from the header with which servers offer a file. Empty if there is none.</summary>
    internal static string NameFromDisposition(string disposition)
    {
        var name = "";
        foreach (var piece in Uri.UnescapeDataString(disposition).Split(';', StringSplitOptions.TrimEntries))
        {
            if (!piece.StartsWith(NameField, StringComparison.OrdinalIgnoreCase))
                continue;
            var value = piece[NameField.Length..];
            // The longer form also tells character set and language: filename*=UTF-8''name.
            if (value.StartsWith("*=", StringComparison.Ordinal))
                value = value.Split('\'', 3)[^1];
            else if (value.StartsWith('='))
                value = value[1..];
            name = value;
        }
        if (name.EndsWith(KindBehindName, StringComparison.Ordinal))
            name = name[..^KindBehindName.Length];
        return name.Trim('"');
    }

    private static string NameFromAnswer(HttpResponseMessage answer, Uri asked)
    {
        if (answer.Content.Headers.NonValidated.TryGetValues("Content-Disposition", out var values))
            return NameFromDisposition(AsUtf8(values.ToString()));
        // A link can lead to another address, which often has a better name.
        return answer.RequestMessage?.RequestUri is { } final && final != asked && Path.HasExtension(final.LocalPath)
            ? NameFromAddress(final)
            : "";
    }

    private static string NameFromAddress(Uri address)
    {
        var name = Path.GetFileName(address.LocalPath);
        return name != "" ? name : Array.FindLast(address.OriginalString.Split('/'), static piece => piece.Length >= 2) ?? "";
    }

    /// <summary>Headers arrive as single bytes, but many servers send UTF-8.</summary>
    private static string AsUtf8(string header)
    {
        var text = Encoding.UTF8.GetString(Encoding.Latin1.GetBytes(header));
        return text.Contains('\uFFFD') ? header : text;
    }

    /// <summary>Makes a name that any file system accepts and that leads into no other folder.</summary>
    private static string MakeSafe(string name)
    {
        var extension = WithoutSigns(Path.GetExtension(name));
        var safe = Clean(name[..^extension.Length]);
        return safe == "" ? DefaultDownloadName : safe.Truncate(MaxNameLength) + extension.Truncate(MaxNameLength);
    }

    /// <summary>Makes a name without an extension that is visible and allowed on every system. Empty if nothing is left.</summary>
    private static string Clean(string name)
    {
        var clean = WithoutSigns(name).Trim('.', ' ');
        return LevelValidation.IsOfDevice(clean) ? FolderWithoutName + clean : clean;
    }

    private static string WithoutSigns(string name) =>
        string.Concat(name.Select(static c => char.IsControl(c) || LevelValidation.InvalidFileNameChars.Contains($"{c}") ? '_' : c));
}
