/*
 * Switches one effect on or off in the event's rooms. MiawMiaw is handled ahead of the bar and
 * only with room 0, everything else on the beat, and both ways end in Switch.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetVFXPreset
{
    /// <summary>The counting voice must be on before the bar's beats are laid out.</summary>
    public override void RunPrebar()
    {
        base.RunPrebar();
        if (preset == ZVThemeFX.MiawMiaw)
            Switch(0);
    }

    public override void Run()
    {
        if (preset == ZVThemeFX.MiawMiaw)
            return;
        // Each room gets a callback of its own, which keeps that round's room number.
        foreach (var room in rooms)
            RunOnBeat(() => Switch(room));
    }

    private void Switch(int room)
    {
        var level = game.currentLevel;
        // For the top camera the effects are disabled one by one, and only those whose usage
        // includes the layer on top.
        if (preset == ZVThemeFX.DisableAll && room == scrVfxControl.TopCameraIndex)
        {
            foreach (var (fx, info) in ZVEditorConstants.VFXInfos)
                if (info.roomsUsage == RoomsUsage.ManyRoomsAndOnTop)
                    level.DisableThemeFX(fx, room);
        }
        else if (preset != ZVThemeFX.DisableAll && !enable)
            level.DisableThemeFX(preset, room);
        else
        {
            // An unused half of the pair is passed as null.
            var pair = presetInfo.hasXYSpeed ? xySpeed : amount;
            level.AddThemeFX(
                preset,
                room,
                pair is { xUsed: true } ? pair.Value.x : null,
                pair is { yUsed: true } ? pair.Value.y : null,
                intensity / 100,
                preset == ZVThemeFX.Bloom ? threshold
                    : presetInfo.hasSpeed ? speedPerc / 100
                    : null,
                ease,
                Seconds(duration),
                color?.ToColor()
            );
        }
    }
}
