namespace Zomvara;

/// <summary>Pictures and materials. They are read when somebody first asks for them.</summary>
public sealed partial class ZVConstants
{
    private KeyHelperInfo[]? hints;
    private Texture2D? empty;

    /// <summary>Pictures of keys and buttons, by device.</summary>
    public KeyHelperInfo[] keyHelperInfos => hints ??= KeyHelperInfo.All();

    /// <summary>A drawing on which nothing is.</summary>
    public Texture emptyTexture => empty ??= new Texture2D(1, 1);

    /// <summary>Copied by everything that wants the usual sprite shader with values of its own.</summary>
    public Material ZVSpriteMaterial => new("Sprite");

    public ZVSongOffsets soundData => ZVSongOffsets.instance;
}
