/*
 * Lays out the room's rows, keeps a coloured strip behind each player's group and can sway all
 * rows at once. RepositionRowsAndStrips does the layout: it collects the slots, may refit the
 * spacing, moves the row entities, and derives the player bounds and strip edges from the same
 * counts. The strips work through fields: tweens change the edges, and PlaceStrips copies them to
 * the quads at each frame's end. The wave moves the container instead of the rows, so it leaves
 * the layout alone. Setup must have called MakeStrips before the strips are used.
 */
using System.Numerics;

namespace Zomvara;

// Rows lie one above the other around the room's middle. When two play, each player's rows lie together, in a band of their own.
public sealed partial class ZVRoom
{
    private const int RowMargin = 20;
    private const int HalfStripWidth = 400;
    /// <summary>
    /// Stands for "no limit" in a player's band, so it has to lie beyond every height a row can
    /// have.
    /// </summary>
    private const float Open = 10000;

    /// <summary>
    /// Distance between the middles of neighbouring rows. FitSpacing overwrites it in a multiroom
    /// level that ties the spacing to the room's height.
    /// </summary>
    [LevelCall]
    public int verticalRowSpacing = GC.DefaultVerticalRowSpacing;

    /// <summary>Rows move together in a room that is low on the screen.</summary>
    [LevelCall]
    public bool rowSeparationTiedToRoomHeight;

    /// <summary>In two-player mode, the heights that belong to each player; an empty one for a player without rows.</summary>
    public Range[] playerBounds = [new(-Open, Open), new(-Open, Open), new(-Open, Open)];

    /// <summary>A flat colour behind the rows of the first player, clear at first.</summary>
    public scrQuad playerStripP1 = null!;

    /// <summary>The same for the second player.</summary>
    public scrQuad playerStripP2 = null!;

    [LevelCall]
    public int yPlayerStripTop;

    /// <summary>
    /// The edge both strips share: the lower one of the first player's strip and the upper one of
    /// the second's.
    /// </summary>
    [LevelCall]
    public int yPlayerStripMiddle;

    [LevelCall]
    public int yPlayerStripBottom;

    [LevelCall]
    public int xPlayerStrip;
    private Tween? topHorizontalStripTween;
    private Tween? middleHorizontalStripTween;
    private Tween? bottomHorizontalStripTween;
    /// <summary>
    /// Counts slots, so places held for a player without rows are included. FitPlaceToRows reads
    /// it.
    /// </summary>
    private int numberOfRows;

    [LevelCall]
    public float wavyRowsFrequency = 2;

    [LevelCall]
    public float wavyRowsAmplitude = 15;

    [LevelCall]
    public float customWavyRowsFrequencyMult = 1;

    [LevelCall]
    public float customWavyRowsAmplitudeMult = 1;
    private bool mWavyRows;
    private float wavyRowsTimeElapsed;

    /// <summary>All rows bob up and down.</summary>
    [LevelCall]
    public bool wavyRows
    {
        get => mWavyRows;
        set
        {
            // Switching off puts the container back to 0 even if no wave was running, which also
            // drops a height set by a level or theme. Switching on twice keeps the wave's phase.
            if (!value)
                SetRowContainerY(0);
            else if (!mWavyRows)
                wavyRowsTimeElapsed = 0;
            mWavyRows = value;
        }
    }

    [LevelCall]
    public void RepositionRowsAndStrips(bool instant)
    {
        // Slots fills this only in two-player mode, with one entry for each player in
        // GC.MultiplayerRowOrder. The entries also index playerBounds.
        Span<int> count = stackalloc int[GC.MultiplayerRowOrder.Length];
        var slots = Slots(count);
        var n = slots.Count;
        if (game.currentLevel.multiroom && rowSeparationTiedToRoomHeight)
            FitSpacing(n);
        // Read after FitSpacing, which may just have changed the field.
        var s = verticalRowSpacing;
        var top = (int)(s / 2.0 * (n - 1) + scrVfxControl.CanvasHeight / 2);
        // Centres the stack: three rows 40 apart lie at middle + 40, middle and middle - 40. Each
        // height is worked out afresh, so rounding doesn't add up. An empty slot uses up its place
        // and moves nothing.
        for (var b = 0; b < n; b++)
            slots[b]?.Reposition((int)(s / 2.0 * (n - 1) + scrVfxControl.CanvasHeight / 2 - b * s), instant);
        numberOfRows = n;
        FitPlaceToRows(instant);
        if (!GC.twoPlayerMode)
        {
            // Three equal heights fold both strips to nothing. The player bounds stay as they
            // were.
            const int middle = scrVfxControl.CanvasHeight / 2;
            RepositionHorizontalStrips(scrVfxControl.CanvasWidth / 2, middle, middle, middle);
            return;
        }
        BoundPlayers(count, n, top);
        // The strips take their x from the first slot's row. Without one they keep their last
        // targets, though the bounds are already new.
        if (n > 0 && slots[0] is null)
            return;
        // Half a spacing above the top row. With top 130, spacing 40 and counts 2 and 1, the edges
        // are 150, 70 and 30, around rows at 130, 90 and 50.
        var upper = top + s / 2;
        RepositionHorizontalStrips(
            n == 0 ? scrVfxControl.CanvasWidth / 2 : (int)slots[0]!.transform.position.X,
            upper - (count[0] + count[1]) * s,
            upper - count[0] * s,
            upper
        );
    }

    /// <param name="instant">Levels give it; the strips always glide.</param>
    [LevelCall]
    public void RepositionHorizontalStrips(int x0, int y1, int y2, int y3, bool instant = false)
    {
        xPlayerStrip = x0;
        Move(ref topHorizontalStripTween, () => yPlayerStripTop, v => yPlayerStripTop = v, y3);
        Move(ref middleHorizontalStripTween, () => yPlayerStripMiddle, v => yPlayerStripMiddle = v, y2);
        Move(ref bottomHorizontalStripTween, () => yPlayerStripBottom, v => yPlayerStripBottom = v, y1);

        void Move(ref Tween? tween, Func<int> get, Action<int> set, int to)
        {
            // Killed even when the value already fits, or the old tween would carry it on to its
            // former target.
            tween?.Kill();
            tween = get() == to ? null : Tween.To(get, set, to, ZVCalibration.latency, new() { target = this });
        }
    }

    [LevelCall]
    public void SetHorizontalStripsVisible(bool visible)
    {
        playerStripP1.gameObject.SetActive(visible);
        playerStripP2.gameObject.SetActive(visible);
    }

    /// <summary>Some beat of the player in this room could be judged now.</summary>
    public bool HasAnyBeatWithinMargin(ZVPlayer player)
    {
        foreach (var row in game.rows)
            if (row.room == index && row.GetCurrentPlayer() == player && row.hasBeatsWithinMargin)
                return true;
        return false;
    }

    /// <summary>With a reference height, the amount counts from where its middle lies.</summary>
    [LevelCall]
    public void SetRowContainerY(float amount, float reference = -1) =>
        rowContainer.localPosition = new Vector3(
            rowContainer.x,
            reference == -1 ? amount : reference * 0.5f + amount - scrVfxControl.ZVHeight / 2,
            0
        );

    [LevelCall]
    public void SetRowContainerX(float amount) => rowContainer.localPosition = new Vector3(amount, rowContainer.y, 0);

    /// <summary>Gives all rows here this look, or (none) the one that all rows share.</summary>
    public void UseMaterial(ZVShaderProperties? material)
    {
        foreach (var row in game.rows)
            if (row.room == index)
                row.ent?.Wear(material);
    }

    /// <summary>The rows from the top down; an empty slot keeps the place of a player without any.</summary>
    private List<RowEntity?> Slots(Span<int> count)
    {
        // The lowest sortDepth comes first and so lies on top; equal depths keep their order in
        // game.rows. Rows with a custom position take no slot.
        var ordered = game
            .rows.Where(static r => r.ent is { customPosition: false, appearance: not RowVisibilityMode.Hidden })
            .OrderBy(static r => r.ent!.sortDepth)
            .Where(r => r.room == index)
            .ToList();
        if (!GC.twoPlayerMode)
            return [.. ordered.Select(static r => r.ent)];
        var slots = new List<RowEntity?>();
        var level = game.currentLevel;
        for (var p = 0; p < count.Length; p++)
        {
            var player = GC.MultiplayerRowOrder[p];
            slots.AddRange(ordered.Where(r => r.GetCurrentPlayer() == player).Select(static r => r.ent));
            // The total so far less the earlier players' counts, held places included: 3 slots
            // after a first count of 2 leave 1.
            count[p] = slots.Count;
            for (var before = 0; before < p; before++)
                count[p] -= count[before];
            if (count[p] > 0 || level.multiroom || player == ZVPlayer.CPU || level.dontAddEmptyStripsForPlayers)
                continue;
            slots.Add(null);
            count[p] = 1;
        }
        return slots;
    }

    private void FitSpacing(int n)
    {
        var height = quad.renderQuadPivot.localScale.Y * scrVfxControl.CanvasHeight;
        const int usual = GC.DefaultVerticalRowSpacing;
        // Never wider than usual. A height of 110 with 4 rows gives (110 - 20) / 3 = 30 if the
        // usual spacing doesn't fit. Fewer than two rows would divide by zero or less.
        verticalRowSpacing = n < 2 || (n - 1) * usual + RowMargin < height ? usual : (int)MathF.Round((height - RowMargin) / (n - 1));
    }

    private void BoundPlayers(ReadOnlySpan<int> count, int n, int top)
    {
        var s = verticalRowSpacing;
        var placed = 0;
        for (var i = 0; i < count.Length; i++)
        {
            var c = count[i];
            ref var band = ref playerBounds[i];
            // Bands join without gaps, from the top down. The last player with rows keeps the open
            // lower end, and a player without rows gets min equal to max.
            band = new Range(-Open, i == 0 ? Open : playerBounds[i - 1].min);
            if (c == 0)
                band.min = band.max;
            else if (c + placed != n)
                band.min = placed >= 1 ? band.max - c * s : top - s / 2 + s - c * s;
            placed += c;
        }
    }

    private void MakeStrips()
    {
        playerStripP1 = Strip("PlayerStrip P1");
        playerStripP2 = Strip("PlayerStrip P2");
        yPlayerStripTop = yPlayerStripMiddle = yPlayerStripBottom = scrVfxControl.CanvasHeight / 2;

        scrQuad Strip(string name)
        {
            var strip = scrQuad.Make(name, transform);
            strip.SetSquareCenter(0, 0, 0, 0, StripOrder);
            strip.SetColor(Color.clear);
            return strip;
        }
    }

    private void PlaceStrips()
    {
        var x = xPlayerStrip;
        // A lone row carries its strip along by its world position, wave included, and ignores the
        // tweened edges. The other player's strip shrinks to nothing.
        if (game.currentLevel.stripsFollowSingleRows && rowContainer.childCount == 1 && firstRow is { } only)
        {
            var half = verticalRowSpacing / 2;
            var (rowX, rowY) = ((int)only.transform.position.X, (int)only.transform.position.Y);
            var (own, other) = only.row.multiplayer == ZVPlayer.P1 ? (playerStripP1, playerStripP2) : (playerStripP2, playerStripP1);
            own.SetSquareGlobal(rowX - HalfStripWidth, rowY - half, rowX + HalfStripWidth, rowY + half);
            other.SetSquareGlobal(0, 0, 0, 0);
            return;
        }
        playerStripP1.SetSquareGlobal(x - HalfStripWidth, yPlayerStripMiddle, x + HalfStripWidth, yPlayerStripTop);
        playerStripP2.SetSquareGlobal(x - HalfStripWidth, yPlayerStripBottom, x + HalfStripWidth, yPlayerStripMiddle);
    }

    private void WaveRows()
    {
        // With the default values this is 15 * sin(2t): 15 up and down, one swing in a time of pi.
        // It writes the container's height each frame, so another height set meanwhile doesn't
        // last.
        wavyRowsTimeElapsed += Time.deltaTime;
        SetRowContainerY(
            customWavyRowsAmplitudeMult
                * wavyRowsAmplitude
                * MathF.Sin(wavyRowsTimeElapsed * wavyRowsFrequency * customWavyRowsFrequencyMult)
        );
    }
}
