/*
 * Makes a web request in a routine on a game object of its own. Create the loader with
 * createRequest, subscribe to LoadEvent, then call send. When the request ends, the event is
 * raised once and the object destroyed, so each request needs a new loader.
 */
using Zomvara;

namespace Tabulo;

/// <summary>One download that tells when it is there, and goes.</summary>
public sealed class WWWDocLoader : ZVBase
{
    private static readonly HttpClient client = new();

    /// <summary>The text that came; empty when none did.</summary>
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
        // Reading Result of a failed task would throw and skip the Destroy below, so a failure is
        // passed on as empty text.
        SendEvent(text.IsCompletedSuccessfully ? text.Result : "");
        gameObject.Destroy();
    }
}
