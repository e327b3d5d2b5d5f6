namespace Zomvara;

/// <summary>Layers that decide which cameras draw an object.</summary>
public static class ZVLayer
{
    public const int Default = 0;
    public const int UI = 5;
    public const int Background = 9;
    public const int GameHUD = 11;
    public const int Blades = 15;
    public const int PauseMenu = 16;
    public const int HandsOnTop = 18;
    public const int VirtualWindowDance = 19;

    /// <summary>What stands at the edges of the picture, and of each window that dances.</summary>
    public const int WindowEdges = 20;
}
