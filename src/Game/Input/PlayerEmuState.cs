namespace Zomvara;

public static partial class ZVInput
{
    /// <summary>The states of an emulated key. Null means that no state waits for the next frame.</summary>
    public enum PlayerEmuKey
    {
        Down,
        IsDown,
        Up,
        IsUp,
        Null,
    }

    /// <summary>
    /// A key that the game presses for a player. A state set in one frame is read as "went down" or "went up" during the whole next one,
    /// and as "held" or "not held" from then on.
    /// </summary>
    public sealed class PlayerEmuState(int index)
    {
        public readonly int index = index;
        public PlayerEmuKey status = PlayerEmuKey.Up;
        public PlayerEmuKey preCache = PlayerEmuKey.Up;
        public int lastFrameUpdated = -1;

        public void SetKey(PlayerEmuKey key)
        {
            preCache = key;
            lastFrameUpdated = Time.frameCount + 1;
        }

        public bool GetKey(PlayerEmuKey key)
        {
            if (Time.frameCount > lastFrameUpdated)
                status = status switch
                {
                    PlayerEmuKey.Down => PlayerEmuKey.IsDown,
                    PlayerEmuKey.Up => PlayerEmuKey.IsUp,
                    _ => scnGame.tapsOnly ? PlayerEmuKey.IsUp : status,
                };
            return status == key;
        }

        internal void FrameEnd()
        {
            if (preCache == PlayerEmuKey.Null)
                return;
            status = preCache;
            preCache = PlayerEmuKey.Null;
            // The state counts as new during the whole next frame. A key that was never set has no new state.
            if (lastFrameUpdated >= 0)
                lastFrameUpdated = Time.frameCount + 1;
        }
    }
}
