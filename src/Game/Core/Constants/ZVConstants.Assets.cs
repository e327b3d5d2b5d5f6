namespace Zomvara;

// Textures and materials, made on first use.
public sealed partial class ZVConstants
{
    private KeyHelperInfo[]? keyHelpers;
    private Texture2D? empty;

    /// <summary>Icons of keys and buttons, by device.</summary>
    public KeyHelperInfo[] keyHelperInfos => keyHelpers ??= KeyHelperInfo.All();

    /// <summary>A texture of one transparent pixel.</summary>
    public Texture emptyTexture => empty ??= new Texture2D(1, 1);

    /// <summary>A new material with the usual sprite shader, for sprites that set parameters of their own.</summary>
    public Material ZVSpriteMaterial => new("Sprite");

    // Flags for a whole sleeve
    public Texture2D transDrawing => Resources.LoadTexture("Menus/sleeve/transDrawing");
    public Texture2D nbDrawing => Resources.LoadTexture("Menus/sleeve/nbDrawing");

    public ZVSongOffsets soundData => ZVSongOffsets.instance;
}
