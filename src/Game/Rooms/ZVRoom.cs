using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>A stage of the picture with its own camera and rows.</summary>
public partial class ZVRoom : ZVBase
{
    public const float RoomsXOffset = 3000;
    private const float Open = 10000;

    public int index;
    public Camera camera = null!;
    public Transform rowContainer = null!;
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
}
