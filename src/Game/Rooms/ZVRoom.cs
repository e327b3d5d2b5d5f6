using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>A stage of the picture with its own camera and rows.</summary>
public partial class ZVRoom : ZVBase
{
    /// <summary>One of these is made for each room of a level.</summary>
    public static readonly Template Template = new("Room", static o => o.AddComponent<ZVRoom>());

    public const float RoomsXOffset = 3000;
    private const float Open = 10000;

    public int index;
    public Camera camera = null!;
    public Transform rowContainer = null!;

    /// <summary>A flat colour over everything that the room's camera draws.</summary>
    public SpriteRenderer overlay = null!;
    public OneshotSpotlights? oneshotSpotlights;
    public bool rowSeparationTiedToRoomHeight;
    public int verticalRowSpacing = GC.DefaultVerticalRowSpacing;

    /// <summary>In two-player mode, the heights that belong to each player.</summary>
    public Range[] playerBounds = [new(-Open, Open), new(-Open, Open), new(-Open, Open)];

    /// <summary>Stacks the rows around the middle, in the order of their depth, by player when two play.</summary>
    public virtual void RepositionRowsAndStrips(bool instant)
    {
        var ordered = game.rows.Where(r => r.ent is { customPosition: false, appearance: not RowVisibilityMode.Hidden } && r.room == index)
            .OrderBy(static r => r.ent!.sortDepth).ToList();
        if (GC.twoPlayerMode) ordered = [.. ordered.OrderBy(static r => Array.IndexOf(GC.MultiplayerRowOrder, r.GetCurrentPlayer()))];
        for (var b = 0; b < ordered.Count; b++)
            ordered[b].ent!.Reposition((int)(verticalRowSpacing / 2.0 * (ordered.Count - 1) + scrVfxControl.ZVHeight / 2 - b * verticalRowSpacing), instant);
    }

    /// <summary>The room may show a number over a box that pulses.</summary>
    public virtual void BeatboxPulsed(Vector3 position, int number, string customText = "", float duration = 0.5f) { }

    public virtual void MakeShockwave(Vector3 position, RowEntity? rowEnt = null) { }

    /// <summary>Puts the room in its place. With several rooms, each draws into a texture that a quad shows.</summary>
    public virtual void Setup(int index, bool intoTexture)
    {
        this.index = index;
        name = $"Room {index}";
        transform.localPosition = new Vector3(index * RoomsXOffset, 0, 0);
        rowContainer = new GameObject($"Rows {index}", transform).transform;
        camera = new GameObject($"Camera {index}", transform) { transform = { localPosition = new(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, -200) } }
            .AddComponent<Camera>();
        camera.layerMask = ~(1u << GC.GameHUDLayer);
        camera.enabled = index == 0;
        overlay = scrVfxControl.MakeOverlay($"Overlay {index}", camera.transform, new Vector3(0, 0, 5));
        if (intoTexture) ShowThroughQuad();
    }

    /// <summary>The picture of a room among several hangs in front of the HUD camera.</summary>
    private void ShowThroughQuad()
    {
        var scale = Math.Max(1, (int)game.roomScale);
        camera.target = new RenderTexture(scrVfxControl.CanvasWidth * scale, scrVfxControl.CanvasHeight * scale, 24) { name = $"Room {index} -> HUDCamera" };
        var quad = new GameObject($"RenderTextureQuad {index}", Vfx.topObjects) { layer = GC.GameHUDLayer, transform = { localPosition = new(0, 0, 20), localScale = new(1f / scale) } };
        quad.AddComponent<SpriteRenderer>(r => (r.sprite, r.sortingOrder, r.visible) = (Sprite.Of(camera.target), GC.RoomsCount - index, index == 0));
    }

    // Smallest true forms of what levels call already.
    public virtual void DisableThemeGeneralEffects(bool instantly) { }
    public virtual void PreloadFX() { }
    public virtual void SetPremultiplyAlpha(bool premultiply) { }
    public virtual void ClearPictureCaches() { }
    public virtual void StopEffects() { }
}
