namespace Zomvara.Engine;

/// <summary>A server sends more than a download may have.</summary>
public sealed class TooLongException(long maxBytes) : IOException($"The file is longer than {maxBytes >> 20} MB");

/// <summary>
/// Downloads an address into a file. A routine waits with <c>Wait.For(download.answer)</c>; if it holds the download by "using", the
/// download ends with it.
/// </summary>
public sealed class Download : IDisposable
{
    private static readonly HttpClient client = new();

    private readonly CancellationTokenSource end = new();
    private readonly TimeSpan patience;
    private long receivedBytes;
    private long totalBytes;

    /// <param name="maxBytes">A longer file is refused, so that no server fills the disk.</param>
    /// <param name="patienceSeconds">If no byte of the file comes for so long, the connection is dead, and the download cancels itself.</param>
    public Download(string address, string file, HttpMethod? method = null, long maxBytes = long.MaxValue, float patienceSeconds = 30)
    {
        patience = TimeSpan.FromSeconds(patienceSeconds);
        answer = Task.Run(() => Fetch(new HttpRequestMessage(method ?? HttpMethod.Get, address), file, maxBytes));
    }

    /// <summary>
    /// Status and headers, once the file is complete. The task fails when the connection breaks or the download is cancelled.
    /// </summary>
    public Task<HttpResponseMessage> answer { get; }

    /// <summary>From 0 to 1. It stays at 0 if the server doesn't tell the size.</summary>
    public float progress
    {
        get
        {
            if (answer.IsCompletedSuccessfully)
                return 1;
            return totalBytes > 0 ? Math.Min(1, (float)Interlocked.Read(ref receivedBytes) / totalBytes) : 0;
        }
    }

    /// <summary>Cancels the download if it still runs. An incomplete file is deleted.</summary>
    public void Dispose()
    {
        end.Cancel();
        if (answer.IsCompletedSuccessfully)
            answer.Result.Dispose();
    }

    private async Task<HttpResponseMessage> Fetch(HttpRequestMessage request, string file, long maxBytes)
    {
        var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, end.Token);
        if (!response.IsSuccessStatusCode)
            return response;
        totalBytes = response.Content.Headers.ContentLength ?? 0;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        var beside = file + ".new";
        try
        {
            await using (var from = await response.Content.ReadAsStreamAsync(end.Token))
            await using (var to = File.Create(beside))
            {
                var buffer = new byte[1 << 16];
                for (int count; (count = await ReadNext(from, buffer)) > 0; )
                {
                    if (Interlocked.Add(ref receivedBytes, count) > maxBytes)
                        throw new TooLongException(maxBytes);
                    await to.WriteAsync(buffer.AsMemory(0, count), end.Token);
                }
            }
            SafeFile.Replace(beside, file);
        }
        finally
        {
            File.Delete(beside);
        }
        return response;
    }

    private ValueTask<int> ReadNext(Stream from, byte[] buffer)
    {
        end.CancelAfter(patience);
        return from.ReadAsync(buffer, end.Token);
    }
}
