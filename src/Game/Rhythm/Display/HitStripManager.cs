/*
 * Lights up to 16 strips, which are made when first needed and then reused. ShowHitstrip collects
 * the player's visible rows that have a beat around now, sorts them, cuts the sorted list into
 * groups and hands each group to FlashGroup, which picks a strip and starts it. Without such rows,
 * Pop falls back to the rows that PingRow noted, so it shows nothing before the first PingRow for
 * that player. SetHoldProgress and Release find a player's strips through the main row of each
 * strip.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Decides which strips light up for a press. Rows that are close to each other share one strip.</summary>
public sealed class HitStripManager : ZVBase
{
    private const int MaxStrips = 16;
    private const float maxDistanceToMerge = 40;
    private const float maxTimeToMerge = 0.025f;
    private const float SameAngle = 1e-6f;

    public ZVHitStrip?[] hitstrips = new ZVHitStrip?[MaxStrips];

    /// <summary>For each player, the row that pulsed last in each room.</summary>
    public Dictionary<ZVPlayer, Row?[]> lastActiveRowInRoomForPlayer = [];

    private readonly record struct Candidate(Row Row, float Distance, bool IsNear)
    {
        public float Angle => Row.ent!.playerBox.transform.eulerAngles.Z;
    }

    public void ShowHitstrip(ZVPlayer player, Beat? heldBeat)
    {
        if (game.currentLevel.noHitStrips)
            return;
        var active = new List<Candidate>();
        foreach (var row in game.rows)
            if (IsSeen(row) && row.GetCurrentPlayer() == player && Weigh(row, heldBeat) is { } candidate)
                active.Add(candidate);
        if (active.Count == 0)
        {
            Pop(player);
            return;
        }
        // A row whose beat this press would hit pushes out rows whose beat it would merely reach.
        // For a held beat no candidate is near, so all of them stay.
        if (active.Exists(static c => c.IsNear))
            active.RemoveAll(static c => !c.IsNear);
        Candidate? last = null;
        var group = new List<Row>();
        foreach (var next in active.OrderBy(static c => c.Row.room).ThenBy(static c => c.Angle).ThenBy(static c => c.Distance))
        {
            // Only neighbours in the sorted list are compared, so a group can grow like a chain:
            // with matching places and angles, distances of 0, 0.02 and 0.04 s form one group,
            // although its ends are more than 0.025 s apart.
            if (last is { } before && !BelongTogether(before, next))
            {
                FlashGroup(group, player, heldBeat is not null);
                // This has to be a new list, since the strip keeps the old one as its rows.
                // Clearing it would empty the strip.
                group = [];
            }
            group.Add(next.Row);
            last = next;
        }
        FlashGroup(group, player, heldBeat is not null);
    }

    /// <summary>The press hit no beat, so the strips of the rows that pulsed last light up.</summary>
    public void Pop(ZVPlayer player)
    {
        if (game.currentLevel.noPopHitstrips || game.currentLevel.showHitstripOnlyOnActiveBeats)
            return;
        if (!lastActiveRowInRoomForPlayer.TryGetValue(player, out var rows))
            return;
        foreach (var row in rows)
            if (row is not null && IsSeen(row))
                FlashGroup([row], player, isHeldBeat: false);
    }

    public void FlashGroup(List<Row> group, ZVPlayer player, bool isHeldBeat)
    {
        if (FindStrip(group) is not { } strip)
            return;
        // Rows and player come first: Flash reads the main row and starts with the colour that
        // SetPlayer chose.
        strip.rows = group;
        strip.SetPlayer(player);
        strip.Flash(isHeldBeat);
    }

    public void Release(ZVPlayer player)
    {
        if (game.currentLevel.noHitStrips)
            return;
        foreach (var strip in hitstrips)
            if (strip?.mainRow?.GetCurrentPlayer() == player)
                strip.StopHolding();
    }

    public void SetHoldProgress(ZVPlayer player, float progress)
    {
        if (game.currentLevel.noHitStrips)
            return;
        foreach (var strip in hitstrips)
        {
            if (strip is not { flashing: true, holding: true } || strip.mainRow?.GetCurrentPlayer() != player)
                continue;
            strip.SetHoldProgress(progress);
            strip.holdParticlesSpeed = progress * 4 + 1;
        }
    }

    /// <summary>Remembers this row as the last one that pulsed in its room.</summary>
    public void PingRow(Row row)
    {
        if (row.room is < 0 or >= GC.RoomsCount)
            return;
        var player = row.GetCurrentPlayer();
        if (!lastActiveRowInRoomForPlayer.TryGetValue(player, out var rows))
            lastActiveRowInRoomForPlayer[player] = rows = new Row?[GC.RoomsCount];
        rows[row.room] = row;
    }

    /// <summary>
    /// Projects the way from A to B onto the direction of the angle and drops the sign. At angle 0,
    /// a point 30 to the right and 100 higher is 30 away.
    /// </summary>
    public static float GetDistanceAlongAxis(Vector3 posA, Vector3 posB, float rotationRadians)
    {
        var (sin, cos) = MathF.SinCos(rotationRadians);
        return MathF.Abs((posB.X - posA.X) * cos + (posB.Y - posA.Y) * sin);
    }

    private static bool IsSeen(Row row) => row.ent is { rowIsVisible: true };

    /// <summary>How close the next beat of the row is. Null if it has no beat around this time.</summary>
    private Candidate? Weigh(Row row, Beat? heldBeat)
    {
        var now = conductor.audioPos;
        var distance = double.MaxValue;
        Beat? first = null;
        foreach (var beat in game.beats)
        {
            if (beat.row != row)
                continue;
            // The distance comes from the nearest beat, but the judgement comes from the first
            // beat in the list whose window is reached. These can be two different beats.
            distance = Math.Min(distance, Math.Abs(beat.inputTime - now));
            if (first is null && beat.WindowFor(beat.player).Reaches(now - beat.inputTime))
                first = beat;
        }
        if (heldBeat is not null)
            return row.HasBeatsAutohitByHeldbeat(heldBeat) ? new Candidate(row, (float)distance, IsNear: false) : null;
        return first is null ? null : new Candidate(row, (float)distance, first.WindowFor(first.player).Hits(now - first.inputTime));
    }

    private static bool BelongTogether(Candidate before, Candidate next)
    {
        var (a, b) = (before.Row.ent!, next.Row.ent!);
        var (angleA, angleB) = (a.rowContainer.eulerAngles.Z, b.rowContainer.eulerAngles.Z);
        // The tolerance for the angle grows with its size, as rounding errors do: at 90 degrees it
        // is 0.00009, and below 1 degree it stays at 0.000001.
        return before.Row.room == next.Row.room
            && MathF.Abs(angleA - angleB) <= SameAngle * MathF.Max(1, MathF.Max(MathF.Abs(angleA), MathF.Abs(angleB)))
            && next.Distance - before.Distance <= maxTimeToMerge
            && GetDistanceAlongAxis(a.hitstripCenter.position, b.hitstripCenter.position, angleA * (MathF.PI / 180)) <= maxDistanceToMerge;
    }

    /// <summary>
    /// Finds a strip for these rows: one that already shows one of them, else a free one, else a new one, else the first.
    /// </summary>
    private ZVHitStrip? FindStrip(List<Row> group)
    {
        ZVHitStrip? spare = null;
        for (var i = 0; i < MaxStrips; i++)
        {
            // This loop fills the slots from the front, so an empty one ends the search, and a new
            // strip is made only if no spare came before it.
            if (hitstrips[i] is not { } strip)
                return spare ?? (hitstrips[i] = RowTemplate.MakeHitStrip(transform, "Hitstrip" + i));
            // A strip that already shows one of the rows wins over a spare found earlier, so a
            // repeated press restarts the same strip.
            if (strip.rows.Exists(group.Contains))
                return strip;
            if (!strip.flashing)
                spare ??= strip;
        }
        return spare ?? hitstrips[0];
    }
}
