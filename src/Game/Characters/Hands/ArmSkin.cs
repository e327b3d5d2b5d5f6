namespace Zomvara;

/// <summary>How a player's arm looks in one save slot.</summary>
public class ArmSkin(int slot, ZVPlayer player) : ZVClass
{
    public int slot = slot;
    public ZVPlayer player = player;
    public bool loaded;

    /// <summary>The file of the sleeve's drawing; slot -1 is the current one.</summary>
    public static string GetDrawingPath(ZVPlayer player, int slot) =>
        Path.Combine(PlayerPrefsJson.GetFileFolderPath(), $"scribble{player}_{(slot == -1 ? Persistence.currentSlotIndex : slot)}.png");

    public void Load() => loaded = true;
}
