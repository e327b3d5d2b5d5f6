namespace Zomvara.Engine;

/// <summary>
/// Brings what stands behind an address into a file. A routine waits with <c>Wait.For(download.answer)</c>; if it holds the download by
/// "using", the download ends with it.
/// </summary>
public sealed class Download : IDisposable
{
    private static readonly HttpClient client = new();

    private readonly CancellationTokenSource end = new();
    private long got;
    private long whole;

    public Download(string address, string file, HttpMethod? method = null) =>
        answer = Task.Run(() => Fetch(new HttpRequestMessage(method ?? HttpMethod.Get, address), file));

    /// <summary>Status and headers, once the file is there. It fails when the way is broken or the download was given up.</summary>
    public Task<HttpResponseMessage> answer { get; }

    /// <summary>0 to 1; it stays at 0 while nobody knows how much there is.</summary>
    public float progress =>
        answer.IsCompletedSuccessfully ? 1
        : whole > 0 ? Math.Min(1, (float)Interlocked.Read(ref got) / whole)
        : 0;

    /// <summary>Gives it up if it still runs. Half a file never stays.</summary>
    public void Dispose()
    {
        end.Cancel();
        if (answer.IsCompletedSuccessfully)
            answer.Result.Dispose();
    }

    private async Task<HttpResponseMessage> Fetch(HttpRequestMessage request, string file)
    {
        var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, end.Token);
        if (!response.IsSuccessStatusCode)
            return response;
        whole = response.Content.Headers.ContentLength ?? 0;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        var beside = file + ".new";
        try
        {
            await using (var from = await response.Content.ReadAsStreamAsync(end.Token))
            await using (var to = File.Create(beside))
            {
                var buffer = new byte[1 << 16];
                for (int count; (count = await from.ReadAsync(buffer, end.Token)) > 0; Interlocked.Add(ref got, count))
                    await to.WriteAsync(buffer.AsMemory(0, count), end.Token);
            }
            File.Move(beside, file, overwrite: true);
        }
        finally
        {
            File.Delete(beside);
        }
        return response;
    }
}
