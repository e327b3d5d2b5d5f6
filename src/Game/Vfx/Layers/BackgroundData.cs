using System.Numerics;

namespace Zomvara;

/// <summary>The settings of a <see cref="Background"/>.</summary>
public record struct BackgroundData()
{
    public SpriteCollection spriteCollectionData;
    public string spriteName = "";
    public Vector3 scale = Vector3.One;

    /// <summary>In units per 1/60 s.</summary>
    public Vector2 velocity;

    /// <summary>0 keeps the queue of the material.</summary>
    public int renderQueue;
    public bool fixedPosition;

    /// <summary>Repeats the picture although the position is fixed.</summary>
    public bool forceTiling;
    public TileType tileType;
    public bool followCamera = true;
    public int room;
    public FollowBeatType followBeatType;
    public bool isForeground;
}
