/*
 * Turns the player's state into the JSON status that ChatConnection sends, and replaces that
 * connection whenever it is lost. Setup opens a connection, and Update, called regularly, drops a
 * lost one and opens the next after a pause. The last status is kept here rather than in the
 * connection, so each new connection starts with it.
 */
using System.Text.Json;

namespace Zomvara;

/// <summary>Shows the player's status in the chat program that runs on this computer.</summary>
public sealed class ZVRichPresence_Discord(string applicationId, string[]? folders = null) : ZVRichPresenceHandler
{
    private const float reconnectInterval = 5;
    private const int MaxTextBytes = 127;
    private const string LargeImage = "zomvara";
    private const string LargeText = "Samurai.";

    private ChatConnection? client;
    private double nextReconnectTime;
    /// <summary>
    /// Outlives the client: Setup hands it to the next connection.
    /// </summary>
    private string? activity;

    /// <summary>Reconnecting every few seconds would write the same line again and again.</summary>
    private bool hasReportedFailure;

    public override string UserName => client?.user?.name ?? "";
    public override long UserId => client?.user?.id ?? -1;
    public override DiscordPresence Mode => Persistence.GetDiscordPresence();

    public override void Setup()
    {
        client = new ChatConnection(applicationId, folders);
        client.Show(activity);
    }

    public override void Dispose()
    {
        client?.Dispose();
        client = null;
        // A client lost at second 100 is replaced by the first Update from second 105 on.
        nextReconnectTime = Time.unscaledTime + reconnectInterval;
    }

    public override void Update()
    {
        if (client is { isLost: true })
        {
            if (!hasReportedFailure)
                Log.Info("The chat service is not initialized; trying again every few seconds.");
            hasReportedFailure = true;
            Dispose();
        }
        else if (client is null && Time.unscaledTime >= nextReconnectTime)
            Setup();
    }

    /// <summary>
    /// Forgets the status even while there is no client, so that a later connection doesn't bring
    /// it back.
    /// </summary>
    public override void ClearPresence() => client?.Show(activity = null);

    public override void SetPresence(string state, string details)
    {
        // The given word is the end of a key: "inMainMenu" looks up "discord.inMainMenu".
        if (details != "")
            details = ZVString.Get("discord." + details);
        var shown = new Dictionary<string, object> { ["assets"] = new { large_image = LargeImage, large_text = LargeText } };
        // The service refuses empty texts.
        if (state != "")
            shown["state"] = state.TruncateAnyEncoding(MaxTextBytes);
        if (details != "")
            shown["details"] = details.TruncateAnyEncoding(MaxTextBytes);
        activity = JsonSerializer.Serialize(shown);
        client?.Show(activity);
    }
}
