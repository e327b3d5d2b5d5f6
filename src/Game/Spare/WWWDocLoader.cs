using Zomvara;

namespace Tabulo;

/// <summary>Downloads one text, raises <see cref="LoadEvent"/> with it and destroys itself.</summary>
public sealed class WWWDocLoader : ZVBase
{
    private static readonly HttpClient client = new();

    /// <summary>Receives the downloaded text, or an empty text if the download failed.</summary>
    public event Action<string>? LoadEvent;

    public static WWWDocLoader createRequest() => new GameObject("WWWDocLoader").AddComponent<WWWDocLoader>();

    public void send(string url) => StartRoutine(Load(() => client.GetAsync(url)));

    public void send(string url, Dictionary<string, string> form) =>
        StartRoutine(Load(() => client.PostAsync(url, new FormUrlEncodedContent(form))));

    public void SendEvent(string data) => LoadEvent?.Invoke(data);

    private IEnumerator<Wait> Load(Func<Task<HttpResponseMessage>> request)
    {
        var text = Task.Run(async () =>
        {
            using var answer = await request();
            return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : "";
        });
        yield return Wait.For(text);
        SendEvent(text.IsCompletedSuccessfully ? text.Result : "");
        gameObject.Destroy();
    }
}
