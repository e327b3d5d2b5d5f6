namespace Zomvara;

/// <summary>Gets short texts and pictures from the web. Whatever goes wrong ends in an exception with a plain message.</summary>
public static class WebText
{
    private const int TimeoutSeconds = 20;

    private static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(TimeoutSeconds) };

    /// <summary>Returns the body of an answer. Only http and https are asked, and a longer body than allowed is refused.</summary>
    public static Task<byte[]> Get(string address, int maxBytes) =>
        Task.Run(async () =>
        {
            if (
                !Uri.TryCreate(address, UriKind.Absolute, out var uri)
                || uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps
            )
                throw new IOException($"\"{address}\" is no web address");
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(TimeoutSeconds));
            using var response = await client.GetAsync(uri, HttpCompletionOption.ResponseHeadersRead, limit.Token);
            if (!response.IsSuccessStatusCode)
                throw new IOException($"The server answers {(int)response.StatusCode}");
            await using var from = await response.Content.ReadAsStreamAsync(limit.Token);
            using var body = new MemoryStream();
            var buffer = new byte[1 << 14];
            for (int count; (count = await from.ReadAsync(buffer, limit.Token)) > 0; )
            {
                if (body.Length + count > maxBytes)
                    throw new IOException($"The answer is longer than {maxBytes} bytes");
                body.Write(buffer, 0, count);
            }
            return body.ToArray();
        });
}
