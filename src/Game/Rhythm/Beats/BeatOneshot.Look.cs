/*
 * Queues changes of overlay, sparks, ice and animation speed for a row and for the row that shows
 * its patient. AddBeatOneShot picks ScheduleIce or ScheduleFire for the first subdivision of a
 * drawn beat whose hit no pause has shifted. Both only queue callbacks through At, which run when
 * their beats come and share affectedPatient. The last step of either schedule takes the power
 * back to 0 and the speed to 1, so without it the effect would stay on.
 */
namespace Zomvara;

// How a row looks during a freezeshot or a burnshot.
public sealed partial class BeatOneshot
{
    /// <summary>The patient in the ice or the heat. It stays the same if rows are joined or separated before the end.</summary>
    private RowEntity? affectedPatient;

    /// <summary>
    /// The steps are not written in order of time: with start and boom 0, tick 1 and delay 0.5 they
    /// run at beats 0, 1, 0.5 and 1.5, the last one at the hit.
    /// </summary>
    private void ScheduleIce(float start, float boom, float tick, float delay)
    {
        AtWithIce(
            start,
            (row, target) =>
            {
                target.character.shaderDataSource = row;
                row.SetOverlayTexturePower(0.8f, killTween: true);
                row.SetOverlayTextureAsFreezeshot(1);
                // The fade lasts delay crotchets, so it ends where the step at start + delay takes
                // over.
                row.TweenOverlayTexturePower(0.2f, conductor.unscaledCrotchet * delay);
                target.subdivisionSpotlightController.speed = 0.5f;
            }
        );
        AtWithIce(
            boom + tick,
            (row, target) =>
            {
                row.PlayFreezeAnimation(1);
                target.subdivisionSpotlightController.speed = 0;
                target.ShowIceBlock(true);
                target.character.PauseCustomAnimation(pause: true);
            }
        );
        AtWithIce(
            start + delay,
            (row, target) =>
            {
                row.PlayFreezeAnimation(1);
                row.TweenOverlayTexturePower(0.5f, conductor.unscaledCrotchet * tick / 2);
                target.subdivisionSpotlightController.speed = 0.1f;
            }
        );
        AtWithIce(
            boom + tick + delay,
            (row, target) =>
            {
                row.SetOverlayTexturePower(0, killTween: true);
                target.subdivisionSpotlightController.speed = 1;
                target.ShowIceBlock(false);
                target.character.PauseCustomAnimation(pause: false);
            }
        );

        // The block of ice is drawn with the colours of the row.
        void AtWithIce(float beat, Action<RowEntity, RowEntity> look) =>
            At(
                beat,
                (row, target) =>
                {
                    // Done before look runs, so the block has its source when ShowIceBlock brings
                    // it up. A target without a block is skipped.
                    if (target.iceBlock is { } ice)
                        ice.shaderDataSource = row;
                    look(row, target);
                }
            );
    }

    /// <summary>
    /// With start 0, tick 1 and boom 2 the steps run at beats 0, 1, 2 and 3.
    /// </summary>
    private void ScheduleFire(float start, float boom, float tick)
    {
        At(
            start,
            (row, target) =>
            {
                target.character.shaderDataSource = row;
                row.SetNoiseTexturePower(0.4f, killTween: true);
                row.TweenNoiseTexturePower(0.2f, conductor.unscaledCrotchet * tick);
                target.subdivisionSpotlightController.speed = 1.25f;
            }
        );
        At(
            start + tick,
            (row, target) =>
            {
                row.SetNoiseTexturePower(0.8f, killTween: true);
                // With start 0, tick 1 and boom 2 this fade lasts one crotchet and ends at boom.
                row.TweenNoiseTexturePower(0.5f, conductor.unscaledCrotchet * (boom - start) / 2);
                row.oneshotRowController.EmitSparks(5);
                row.oneshotRowController.PlaySparks(play: true, target);
                target.subdivisionSpotlightController.speed = 1.5f;
            }
        );
        At(
            boom,
            (row, target) =>
            {
                row.SetNoiseTexturePower(2, killTween: true);
                row.oneshotRowController.EmitSparks(15);
                target.subdivisionSpotlightController.speed = 2;
            }
        );
        At(
            boom + tick,
            (row, target) =>
            {
                row.SetNoiseTexturePower(0, killTween: true);
                row.oneshotRowController.PlaySparks(play: false, target);
                target.subdivisionSpotlightController.speed = 1;
            }
        );
    }

    /// <summary>Changes the looks of this row at a beat of the coming bar, and of the row that shows its patient.</summary>
    private void At(float beat, Action<RowEntity, RowEntity> look)
    {
        // Callers check row.ent first.
        var drawn = row.ent!;
        // The target is looked up when the first step runs, not when it is queued, and then kept,
        // so later steps undo the effect on the same patient.
        scrExecuteOnCertainBeat.Add(() => look(drawn, affectedPatient ??= drawn.targetCharacterRowEnt), beat);
    }

    /// <summary>
    /// Reaches every wave the row has when the callback runs, not only the one of this beat.
    /// </summary>
    private static void SetWavesFrozen(RowEntity row, bool frozen)
    {
        foreach (var wave in row.oneshotRowController.waves)
            wave.frozen = frozen;
    }
}
