namespace Zomvara;

/// <summary>Shows in a chat service what the player does. This build has no chat service, so the object destroys itself.</summary>
public class ZVRichPresence : ZVBase
{
    public static ZVRichPresence? instance => null;

    /// <summary>Shows which level is played.</summary>
    public void PublishLevel(string name, LevelType type, bool madeByPlayers) { }

    /// <summary>The player's account number at the chat service, or null without one.</summary>
    public static long? UserId => null;

    protected override void OnCreate()
    {
        base.OnCreate();
        gameObject.Destroy();
    }
}
