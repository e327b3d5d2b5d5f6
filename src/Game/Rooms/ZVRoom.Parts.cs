namespace Zomvara;

// The names by which levels, events and rows reach the parts of a room. Level files write to fields alone, so these lie here.
public sealed partial class ZVRoom
{
    public readonly RoomQuad quad;
    public readonly RoomPeek peek;
    public readonly RoomHits hits;

    public ZVRoom()
    {
        quad = new RoomQuad(this);
        peek = new RoomPeek(this);
        hits = new RoomHits(this);
        silhouettes = new Silhouettes(this);
    }

    /// <summary>An event moved, scaled, turned or bent the room: layouts leave it alone then.</summary>
    [LevelCall]
    public bool customTransform;

    [LevelCall]
    public bool roomMovedByLevelEvent;

    /// <summary>A desktop window shows this room.</summary>
    [LevelCall]
    public bool followedByWindow;

    /// <summary>By how much short rooms move their picture, as a share of it.</summary>
    [LevelCall]
    public float yOffset;

    [LevelCall]
    public float angle;

    [LevelCall]
    public bool moveRoomPositionXUsed;

    [LevelCall]
    public bool moveRoomPositionYUsed;

    [LevelCall]
    public bool moveRoomScaleXUsed;

    [LevelCall]
    public bool moveRoomScaleYUsed;

    [LevelCall]
    public bool moveRoomAngleUsed;

    [LevelCall]
    public bool moveRoomPivotUsed;

    [LevelCall]
    public float moveRoomAngle;

    /// <summary>The angle to which the room turns, or has turned.</summary>
    [LevelCall]
    public float finalAngle;

    /// <summary>The number of the window that the camera follows.</summary>
    [LevelCall]
    public int windowPeekIndex;

    [LevelCall]
    public bool _peekWindowMode;

    /// <summary>How far the camera moves, compared with the window.</summary>
    [LevelCall]
    public float customPeekScale = 1;

    public GameObject? renderQuad => quad.renderQuad;
    public MeshRenderer? quadRenderer => quad.quadRenderer;
    public Material? quadMaterial => quad.quadMaterial;

    /// <summary>What the room's camera draws, where a quad shows it.</summary>
    public RenderTexture? renderTexture => quad.renderTexture;

    public bool peekWindowMode
    {
        get => peek.peekWindowMode;
        set => peek.peekWindowMode = value;
    }

    [LevelCall]
    public void KillAnimation(bool finish = true) => quad.KillAnimation(finish);

    [LevelCall]
    public void FinishAnimation() => quad.FinishAnimation();

    /// <summary>A room without an area draws nothing. True when it is too small to be seen.</summary>
    [LevelCall]
    public bool EnableRenderingDependingOnRoomSize() => quad.EnableRenderingDependingOnRoomSize();

    /// <summary>The clock jumped: the room stands where its last layout, or its last events, end.</summary>
    [LevelCall]
    public void FinishScrubbing() => quad.FinishScrubbing();

    /// <summary>Hands the corners over, if one has moved.</summary>
    [LevelCall]
    public void UpdateVertices() => quad.UpdateVertices();

    /// <summary>Puts the room where the last events wanted it.</summary>
    [LevelCall]
    public void SetMoveRoomEnd() => quad.SetMoveRoomEnd();

    [LevelCall]
    public void ResetMoveRoomProperties() => quad.ResetMoveRoomProperties();

    /// <summary>Moves the camera to where its window is now. Runs once a frame, after the windows have moved.</summary>
    [LevelCall]
    public void PeekWindowModeUpdate() => peek.PeekWindowModeUpdate();

    // Beats and hits

    public string[] CustomTextAboveBeatboxes
    {
        get => hits.CustomTextAboveBeatboxes;
        set => hits.CustomTextAboveBeatboxes = value;
    }

    [LevelCall]
    public bool showTextAboveBeatboxes
    {
        set => hits.showTextAboveBeatboxes = value;
    }

    /// <summary>Everything but the box that pulses lies in the dark.</summary>
    [LevelCall]
    public bool beatboxVerticalStrip
    {
        get => hits.beatboxVerticalStrip;
        set => hits.beatboxVerticalStrip = value;
    }

    /// <summary>Two players who hit together are told so, and both get a little better.</summary>
    [LevelCall]
    public bool enableSyncText
    {
        set => hits.enableSyncText = value;
    }

    /// <summary>A ring runs out with each shockwave and turns the room's colours on.</summary>
    [LevelCall]
    public bool colorfulShockwaves
    {
        get => hits.colorfulShockwaves;
        set => hits.colorfulShockwaves = value;
    }

    [LevelCall]
    public void LoadLightStrip() => hits.LoadLightStrip();

    /// <summary>Every hit jolts the room's camera.</summary>
    [LevelCall]
    public void SetShakeIntensityOnHit(int count, int amount) => hits.SetShakeIntensityOnHit(count, amount);
}
