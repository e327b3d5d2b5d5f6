namespace Zomvara;

/// <summary>Shows in a chat service what the player does. No chat service is part of this build: it takes itself away again.</summary>
public class ZVRichPresence : ZVBase
{
    public static ZVRichPresence? instance => null;

    /// <summary>Says which level is played.</summary>
    public void PublishLevel(string name, LevelType type, bool madeByPlayers) { }

    /// <summary>The player's number at the chat service; null without one.</summary>
    public static long? UserId => null;

    protected override void OnCreate()
    {
        base.OnCreate();
        gameObject.Destroy();
    }
}
