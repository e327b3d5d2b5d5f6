namespace Zomvara;

/// <summary>A chat service that shows its users what the player does.</summary>
public abstract class ZVRichPresenceHandler
{
    public virtual string UserName => "";
    public virtual long UserId => -1;

    /// <summary>How much the player wants to be shown.</summary>
    public virtual DiscordPresence Mode => DiscordPresence.Disabled;

    public abstract void Setup();

    public abstract void Dispose();

    public abstract void Update();

    public abstract void ClearPresence();

    /// <param name="details">The end of a text's key, or an empty text.</param>
    public abstract void SetPresence(string state, string details);

    public virtual string GetRWState() =>
        ZVString
            .Get("rozezoZideruzedori.score")
            .Replace(
                "[score]",
                Persistence.GetLevelScore(Level.RozezoZideruzedori).ToString(System.Globalization.CultureInfo.InvariantCulture)
            );

    public virtual string GetGameState(string? levelName) => levelName ?? "";

    public virtual string GetEditorState(string song) => song == "" ? "" : ZVString.Get("discord.editedLevel").Replace("[level]", song);
}
