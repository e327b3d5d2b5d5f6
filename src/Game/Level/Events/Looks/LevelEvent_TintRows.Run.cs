/*
 * Applies border, tint, opacity, effect and heart changes to one row with its linked row, or to
 * all rows in the chosen rooms. Run first turns the settings into target colours, where null means
 * "leave as it is", and TintRow applies them to the row and its player box. An electric effect
 * also has a sound cue, which RunPrebar schedules ahead of the beat.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_TintRows
{
    private const string ElectricCue = "sndInsomniacVirusCue";

    public override void RunPrebar()
    {
        // The event's beat counts from 1, the conductor's from 0, hence the subtraction.
        if (effect == RowEffect.Electric && effectSound)
            conductor.PlayBeatInCrotchets(ElectricCue, beat - 1, 1, ZVUtils.GetMixerGroup("ElectricCues"));
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // None is not the same as null: None fades the border to clear, null leaves the border
            // untouched.
            Color? borderTo = border is null ? null : Faded(borderColor, border != BorderType.None, borderOpacity);
            Color? tintTo = tint is not { } tinted ? null : Faded(tintColor, tinted, tintOpacity);
            if (row != AllRows)
            {
                if (game.rows.ElementAtOrDefault(row) is not { } one)
                    return;
                TintRow(one, borderTo, tintTo);
                // The link works from either side, so painting a host or its shadow changes both;
                // -1 means no link.
                if (one.shadowOrHostID != -1)
                    TintRow(game.rows[one.shadowOrHostID], borderTo, tintTo);
                return;
            }
            // Rooms matter only when all rows are addressed, and room -1 takes in every room.
            foreach (var each in game.rows)
                if (room == -1 || rooms.Contains(each.room))
                    TintRow(each, borderTo, tintTo);
        });

    private static Color Faded(ColorOrPalette color, bool shows, int percent)
    {
        if (!shows)
            return Color.clear;
        var full = color.ToColor();
        // Scales the colour's own alpha instead of replacing it: alpha 0.5 at 50 percent gives
        // 0.25.
        return full.WithAlpha(full.a * percent / 100);
    }

    private void TintRow(Row tinted, Color? borderTo, Color? tintTo)
    {
        // A row without an entity has nothing to paint and is skipped.
        if (tinted.ent is not { } shown)
            return;
        var seconds = Seconds(duration);
        if (effect is { } newEffect)
            shown.SetEffect(newEffect);
        if (heart is { } newHeart)
            shown.SetHeart(newHeart, heartTransition);
        if (borderTo is { } line)
            SetBorder(shown, line, seconds);
        // The player box gets the same tint and opacity, so that it doesn't stand out from its
        // row.
        foreach (var part in (ReadOnlySpan<InvisibleEntity>)[shown, shown.playerBox])
        {
            if (tintTo is { } color)
                part.TweenTint(color, seconds, ease);
            if (opacity is { } percent)
                part.TweenOpacity(percent / 100f, seconds, ease);
        }
    }

    private void SetBorder(RowEntity shown, Color color, float seconds)
    {
        var box = shown.playerBox;
        foreach (var part in (ReadOnlySpan<InvisibleEntity>)[shown, box])
        {
            // Outline passes true; Glow and None both pass false.
            part.SetBorderType(border == BorderType.Outline);
            part.TweenBorder(color, seconds, ease);
        }
        if (border == BorderType.None)
            box.lastGlowColor = Color.clear;
        // A held beat gives the box a glow of its own, and then this one back.
        else
            Tween.Run(seconds, _ => box.lastGlowColor = shown.shaderData.borderColor, new() { target = shown });
        // Replacing the tracker stops an earlier pulse from continuing beside the new one. Its
        // setter writes row and box together to keep them in step, and without a border the pulse
        // is passed as false.
        scrVolumeTracker.Replace(
            ref shown.borderGlowTracker,
            HasBorder() ? borderPulse : false,
            () => shown.shaderData.borderColor,
            v => shown.shaderData.borderColor = box.shaderData.borderColor = v,
            borderPulseMin,
            borderPulseMax,
            color.a
        );
    }
}
