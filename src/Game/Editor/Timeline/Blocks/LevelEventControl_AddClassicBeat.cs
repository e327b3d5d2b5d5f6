/*
 * Sizes and draws the beat events of a row on the timeline and tells which part of a block the
 * pointer can hold. Measure sets the block's place and width from the event's timing, and Draw
 * then picks one drawing method by event type. Classic and oneshot beats are drawn as marks at
 * exact beat positions through MarksOn, while free-time beats are small boxes with a sign.
 * FindSyncopation serves both measuring and drawing, so the width and the last mark agree. The
 * fields mouseOverPosition and showingPulses only affect the picture when the block is drawn
 * again.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Beats of a row: each pulse is a mark that begins at its exact time.</summary>
public sealed class LevelEventControl_AddClassicBeat(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    /// <summary>
    /// Upper limit, so that a free-time box stays narrow when the cells are wide.
    /// </summary>
    private const int FreeTimeWidth = 7;
    /// <summary>
    /// Pulses count from 0, so the hit is the seventh and its sign reads "7".
    /// </summary>
    private const int HitPulse = 6;
    private const int LeastWidth = 2;
    private const int HandleWidth = 5;
    private const int HandleHeight = 4;
    private const int EdgeWidth = 2;

    /// <summary>A file can have any number of loops. So many are drawn.</summary>
    private const int MaxLoops = 64;

    /// <summary>The colours of events that are switched off.</summary>
    private static RowTones greyTones => new(gc.playerCPUStripColor, Theme.Plum, "");

    /// <summary>The edge that the pointer would hold.</summary>
    internal DraggingPosition mouseOverPosition = DraggingPosition.Middle;

    /// <summary>Thin lines show the exact times of the pulses.</summary>
    internal bool showingPulses;

    /// <summary>From the first pulse to the hit of the last loop, without syncopation.</summary>
    private float beats =>
        levelEvent switch
        {
            LevelEvent_AddClassicBeat classic => (classic.GetLength - 1) * classic.tick,
            LevelEvent_AddOneshotBeat oneshot => oneshot.tick + ActualDelay(oneshot) + oneshot.interval * oneshot.loops,
            _ => 0,
        };

    /// <summary>
    /// Unlike the width from Measure, this includes what follows the last hit, but it leaves out
    /// syncopation.
    /// </summary>
    internal override double lengthInBeats
    {
        get
        {
            // A oneshot that is held or skipped takes one more interval. With tick 1, interval 2,
            // 3 loops and no delay, beats is 1 + 2 * 3 = 7 and the result is 9.
            var after = levelEvent switch
            {
                LevelEvent_AddClassicBeat classic => classic.hold,
                LevelEvent_AddOneshotBeat { hold: true } or LevelEvent_AddOneshotBeat { skipshot: true } => (
                    (LevelEvent_AddOneshotBeat)levelEvent
                ).interval,
                LevelEvent_AddFreeTimeBeat free => free.hold,
                LevelEvent_PulseFreeTimeBeat free => free.hold,
                _ => 0,
            };
            // Extreme values in an event can add up to infinity or NaN, which count as no length.
            return float.IsFinite(beats + after) ? beats + after : 0;
        }
    }

    /// <summary>The delay of a frozen shot. Others have none.</summary>
    internal static float ActualDelay(LevelEvent_AddOneshotBeat oneshot) =>
        oneshot.freezeBurnMode == FreezeBurnMode.Freezeshot ? oneshot.delay : 0;

    /// <summary>By how many ticks the pulses after a syncopated one come earlier.</summary>
    internal float SyncoOffset(TimelineGrid grid) => FindSyncopation(grid) is { } pattern ? OffsetOf(pattern) : 0;

    /// <summary>
    /// Holds aren't part of the width, so their bars are drawn past the right edge of the block. A
    /// classic beat of 7 pulses with tick 1 spans 6 beats plus one mark, or 5.5 plus one mark if a
    /// syncopation moves the hit by half a tick.
    /// </summary>
    public override BlockPlace Measure(TimelineGrid grid)
    {
        var width = Math.Min(grid.cellWidth, IconCell);
        if (levelEvent is LevelEvent_AddFreeTimeBeat or LevelEvent_PulseFreeTimeBeat)
            width = Math.Min(width, FreeTimeWidth);
        var length = beats;
        if (levelEvent is LevelEvent_AddClassicBeat classic)
            length += SyncoOffset(grid) * classic.tick;
        // The last mark has a cell of its own, like all others.
        var drawn = float.IsFinite(length) ? Math.Max(0, length) * grid.cellWidth : 0;
        // The lower limit keeps a strip to see and press even when the cells are very narrow.
        return At(grid, isBase ? levelEvent.y : visualRowIndex, Math.Max(LeastWidth, drawn + width));
    }

    /// <summary>What a press at this point of the block holds, counted from its upper left corner.</summary>
    internal DraggingPosition DetermineDraggingPosition(float x, float y, float width)
    {
        // Free-time beats have no edges to stretch, so a press anywhere on them holds the whole
        // block.
        if (levelEvent is not (LevelEvent_AddClassicBeat or LevelEvent_AddOneshotBeat))
            return DraggingPosition.Middle;
        // This corner overlaps the right edge, so it must be tested first. On a oneshot 20 wide, x
        // = 17 gives TopRight at y = 2 but Middle at y = 5, and x = 19 gives Right at y = 5.
        if (levelEvent is LevelEvent_AddOneshotBeat && width - x < HandleWidth && y < HandleHeight)
            return DraggingPosition.TopRight;
        // The right edge wins over the left one where they overlap: on a block 2 wide, x = 0 is
        // Left and x = 1 is Right.
        if (width - x < EdgeWidth)
            return DraggingPosition.Right;
        return x < EdgeWidth ? DraggingPosition.Left : DraggingPosition.Middle;
    }

    /// <summary>Selects the later pulses of a free-time beat, up to its hit.</summary>
    public override void OnDoubleClick(EditorModel editor)
    {
        if (levelEvent is not LevelEvent_AddFreeTimeBeat first || container is not { } row)
            return;
        editor.Play("sndEditorEventSelectMultiple");
        // Follows the pulse number through the later events, as most of them only say how it
        // changes.
        var pulse = first.pulse;
        foreach (var other in row.OrderBy(static block => block.levelEvent.sortOrder))
        {
            // Tested before the next block is looked at, so the block that reached the hit is
            // still selected. A first beat that is itself the hit selects nothing more.
            if (pulse == HitPulse)
                return;
            // Blocks up to and including the first beat in sort order belong to what came before.
            if (other.levelEvent is not LevelEvent_PulseFreeTimeBeat next || next.sortOrder <= first.sortOrder)
                continue;
            if (!other.selected)
                editor.selection.AddEventControlToSelection(other, sound: false);
            // A removed pulse still sets the number from which the next one counts.
            pulse = next.action == PulseAction.Remove ? next.customPulse : next.PulseAfter(pulse);
        }
    }

    /// <summary>
    /// The edge comes last so that it lies over the marks. Events of other types show just their
    /// icon and get no edge.
    /// </summary>
    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        if (levelEvent is LevelEvent_AddClassicBeat classic)
            DrawClassic(MarksOn(on, grid, classic.tick), grid, classic);
        else if (levelEvent is LevelEvent_AddOneshotBeat oneshot)
            DrawOneshot(MarksOn(on, grid, ShortestDistance(oneshot)), grid.cellWidth, oneshot);
        else if (levelEvent is LevelEvent_AddFreeTimeBeat first)
            DrawFreeTime(on, grid, gc.addFreetimeControlColor, first.pulse == HitPulse, $"{first.pulse + 1}", first.hold);
        else if (levelEvent is LevelEvent_PulseFreeTimeBeat next)
            DrawNextPulse(on, grid, next);
        else
        {
            base.Draw(on, grid);
            return;
        }
        DrawEdge(on);
    }

    private static ZVConstants gc => ZVConstants.data;

    /// <summary>
    /// In ticks, and below zero because later pulses move to the left: a swing of 0.3 gives -0.3,
    /// and a swing of 0 gives the usual -0.5.
    /// </summary>
    private static float OffsetOf(LevelEvent_SetRowXs pattern) => pattern.syncoSwing > 0 ? -pattern.syncoSwing : -0.5f;

    /// <summary>
    /// Null unless at least one pulse follows the syncopated one. With 7 pulses, syncoBeat can be 0
    /// to 5; at 5 only the hit moves.
    /// </summary>
    private LevelEvent_SetRowXs? FindSyncopation(TimelineGrid grid) =>
        levelEvent is LevelEvent_AddClassicBeat classic
        && grid.GetClosestSetBeatModifiersEventWithRow(levelEvent.row, levelEvent.barAndBeat) is { syncoBeat: >= 0 } pattern
        && pattern.syncoBeat < classic.GetLength - 1
            ? pattern
            : null;

    /// <summary>
    /// The smallest gap in beats between neighbouring marks, from which their size is chosen. The
    /// interval counts only if there are loops: tick 1, undivided, with interval 0.5 gives 0.5 with
    /// loops and 1 without.
    /// </summary>
    private static float ShortestDistance(LevelEvent_AddOneshotBeat oneshot)
    {
        var shortest = oneshot.tick / Math.Max(1, oneshot.subdivisions);
        return oneshot.loops > 0 && oneshot.interval > 0 ? Math.Min(shortest, oneshot.interval) : shortest;
    }

    /// <summary>
    /// Must run before any mark is drawn, as it hides the plain body and lays the bed under the
    /// marks. A row index outside the list falls back to the default character.
    /// </summary>
    private BeatMarks MarksOn(BlockElement on, TimelineGrid grid, float distance)
    {
        on.HideBody();
        var character = document.rowsData.ElementAtOrDefault(levelEvent.row)?.character ?? default;
        var tones = levelEvent.active ? RowTones.Patient(character) : greyTones;
        var marks = new BeatMarks(
            on.drawing,
            tones,
            looksSelected ? RowTones.Paper : RowTones.Ink,
            on.rectTransform.height,
            Math.Min(grid.cellWidth, IconCell),
            BeatMarks.SizeFor(distance * grid.cellWidth, on.rectTransform.height)
        );
        marks.Bed(on.rectTransform.width);
        return marks;
    }

    private void DrawClassic(BeatMarks marks, TimelineGrid grid, LevelEvent_AddClassicBeat classic)
    {
        var hit = classic.GetLength - 1;
        var skipped = grid.GetClosestSetBeatModifiersEventWithRow(levelEvent.row, levelEvent.barAndBeat)?.pattern ?? "";
        var syncopation = FindSyncopation(grid);
        // Drawn before the hit, and starting one pixel inside its cell, so that no gap shows
        // between the two.
        if (classic.hold > 0)
            marks.Bar(PlaceOf(hit) + marks.cell - 1, classic.hold * grid.cellWidth, gc.hitStripHoldColor);
        // The hit is left out here, so a pattern can't cross it out. Pulses beyond the end of a
        // short pattern are drawn as normal ones.
        for (var i = 0; i < hit; i++)
            if (i < skipped.Length && skipped[i] == 'x')
                marks.Skipped(PlaceOf(i));
            else
                marks.Pulse(PlaceOf(i));
        marks.Hit(PlaceOf(hit), HitColor);
        if (showingPulses)
            for (var i = 0; i <= hit; i++)
                marks.Line(PlaceOf(i), Theme.Yellow);

        float PlaceOf(int pulse)
        {
            // The hit is placed by the tick alone, as in the block's width, while the other pulses
            // use their own offsets. With tick 1, hit 6 and a syncopation of -0.5, the hit lies at
            // 5.5 beats.
            var place = pulse == hit ? pulse * classic.tick : classic.PulseOffset(pulse);
            if (syncopation is not null && pulse > syncopation.syncoBeat)
                place += OffsetOf(syncopation) * classic.tick;
            return place * grid.cellWidth;
        }
    }

    private Color HitColor => levelEvent.active ? Theme.Yellow : greyTones.Shade;

    private void DrawOneshot(BeatMarks marks, float beat, LevelEvent_AddOneshotBeat oneshot)
    {
        var (interval, tick, delay) = (oneshot.interval, oneshot.tick, ActualDelay(oneshot));
        // At least 1, because the parts are divided by below.
        var parts = Math.Clamp(oneshot.subdivisions, 1, LevelEvent_AddOneshotBeat.MaxSubdivisions);
        var isBurnshot = oneshot.freezeBurnMode == FreezeBurnMode.Burnshot;
        // The time over which the parts of the hit are spread. A burnshot with interval 2, 4 parts
        // and no override has a span of 1, so its hits fall 0, 0.25, 0.5 and 0.75 beats after the
        // first.
        var span = tick;
        if (isBurnshot && parts > 1)
            span = oneshot.subdivTickOverride > 0 ? oneshot.subdivTickOverride : interval / 2;
        var loops = Math.Min(oneshot.loops, MaxLoops);
        // Passes the start of the last part, 0.75 in that example. The bars come first so that the
        // marks lie over them.
        DrawAfterHit(marks, beat, oneshot, span * (1 - 1f / parts));
        // The first shot isn't counted as a loop, so 0 loops still draws one.
        for (var loop = 0; loop <= loops; loop++)
        {
            var start = interval * loop;
            for (var part = 0; part < parts; part++)
                marks.Pulse((start + tick * part / parts) * beat);
            // A delayed shot also marks where the hit would have been without its delay.
            if (delay > 0)
                marks.Hit((start + tick) * beat, gc.zvsrtEarlyColor);
            // Goes backwards so that earlier parts cover later ones where they overlap, with the
            // main hit on top.
            for (var part = parts - 1; part > 0; part--)
                marks.Hit((start + tick + delay + span * part / parts) * beat, gc.playerboxP2Color);
            marks.Hit((start + tick + delay) * beat, HitColor);
        }
        if (!looksSelected && !showingBorders)
            return;
        // The cue comes so many beats before the shot.
        var early = isBurnshot ? interval : interval - tick;
        var hasMode = oneshot.freezeBurnMode != FreezeBurnMode.None;
        // Without a mode, only a held shot whose cue isn't late has a line to show.
        if (!hasMode && (!oneshot.hold || oneshot.holdCue == HoldCueType.Late))
            return;
        // The lines can lie left of the block. A freezeshot with interval 2, tick 1 and delay 0.5
        // has its first cue at -1 and the yellow line at -0.5.
        for (var loop = 0; loop <= loops; loop++)
        {
            marks.Line((interval * loop - early) * beat, gc.hitStripDefaultColor);
            if (hasMode)
                marks.Line((interval * loop - early + (isBurnshot ? tick : delay)) * beat, Theme.Yellow);
        }
    }

    /// <summary>After the last hit: the parts of a divided one, how long it is held, and the shot that the player must leave out.</summary>
    private static void DrawAfterHit(BeatMarks marks, float beat, LevelEvent_AddOneshotBeat oneshot, float divided)
    {
        var (interval, delay) = (oneshot.interval, ActualDelay(oneshot));
        var hit = oneshot.tick + delay + interval * oneshot.loops;
        var from = hit * beat + marks.cell - 1;
        var length = divided * beat;
        marks.Bar(from, length, gc.playerboxP2Color);
        // The hold ends where another loop would start. With interval 2, tick 1, no delay and no
        // parts it lasts 1 beat; if nothing is left, no bar is drawn.
        if (oneshot.hold && interval - oneshot.tick - delay - divided is var held and > 0)
        {
            marks.Bar(from + length, held * beat, gc.hitStripHoldColor);
            length += held * beat;
        }
        if (!oneshot.skipshot)
            return;
        // Fills the rest of the way to the shot left out, which has no delay. With interval 2,
        // tick 1, delay 0.5 and no loops, the hit is at 1.5 and the red one at 3.
        marks.Bar(from + length, (interval - delay) * beat - length, Theme.Red);
        marks.Hit((interval * (oneshot.loops + 1) + oneshot.tick) * beat, Theme.Red);
    }

    private void DrawNextPulse(BlockElement on, TimelineGrid grid, LevelEvent_PulseFreeTimeBeat next)
    {
        var sign = next.action switch
        {
            PulseAction.Decrement => "<",
            PulseAction.Increment => ">",
            PulseAction.Remove => "x",
            _ => $"{next.customPulse + 1}",
        };
        // Only a custom pulse tells its number by itself; the other actions depend on earlier
        // beats and keep the normal colour.
        var isHit = next.action == PulseAction.Custom && next.customPulse == HitPulse;
        DrawFreeTime(on, grid, gc.pulseFreetimeControlColor, isHit, sign, next.action == PulseAction.Remove ? 0 : next.hold);
    }

    private void DrawFreeTime(BlockElement on, TimelineGrid grid, Color color, bool isHit, string sign, float hold)
    {
        var size = on.rectTransform.size;
        if (isHit)
            color = Theme.Yellow;
        // Comes after the hit's colour, so a hit that is switched off is grey too.
        if (!levelEvent.active)
            color = greyTones.Light;
        on.HideBody();
        on.drawing.Add(0, 0, size.X, size.Y, looksSelected ? RowTones.Paper : RowTones.Ink);
        on.drawing.Add(1, 1, size.X - 2, size.Y - 2, color);
        // The hold counts from the left edge of the box. With hold 2, cells 14 wide and a box of
        // 7, the dark border runs from 6 to 28 and the strip inside ends at 27.
        if (hold > 0 && (isHit || looksSelected))
        {
            on.drawing.Add(size.X - 1, size.Y / 2 - 2, hold * grid.cellWidth - size.X + 1, 4, RowTones.Ink);
            on.drawing.Add(size.X - 1, size.Y / 2 - 1, hold * grid.cellWidth - size.X, 2, gc.hitStripHoldColor);
        }
        if (size.Y >= BeatMarks.FullSize)
            on.ShowWords(sign, isHit ? Theme.Ink : Theme.Paper);
    }

    /// <summary>Shows where the pointer can stretch the beat.</summary>
    private void DrawEdge(BlockElement on)
    {
        var size = on.rectTransform.size;
        // The handle covers the same corner that DetermineDraggingPosition reports as TopRight, so
        // both must use the same size.
        if (levelEvent is LevelEvent_AddOneshotBeat && selected && showingBorders)
        {
            var isHeld = mouseOverPosition == DraggingPosition.TopRight;
            on.drawing.Add(size.X - HandleWidth, 0, HandleWidth, HandleHeight, Theme.Ink);
            on.drawing.Add(size.X - HandleWidth + 1, 1, HandleWidth - 2, HandleHeight - 2, isHeld ? Theme.Yellow : Theme.Paper);
        }
        if (mouseOverPosition == DraggingPosition.Left)
            on.drawing.Add(0, 0, EdgeWidth, size.Y, Theme.Yellow);
        else if (mouseOverPosition == DraggingPosition.Right)
            on.drawing.Add(size.X - EdgeWidth, 0, EdgeWidth, size.Y, Theme.Yellow);
    }
}
