/*
 * Builds and controls the one animation that brings a row in. Play puts the parts at their
 * starting places and starts a sequence: slide, pulse with the heart, ShowRow, a short shake, then
 * the spreading of the hit line. Instant kinds run the same sequence and complete it at once, so
 * both ways end in the same state. RowEntity hides the row before it calls Play or PlayOnNextBar,
 * and uses Cancel to end a running or waiting entrance.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// Brings a row in: the patient slides in from the left, and a pulse runs out along the line and leaves the row behind it.
/// </summary>
public sealed class RowEntrance(RowEntity patient) : ZVClass
{
    private const float PatientStartX = -100;
    private const float SlideSeconds = 1;
    private const float WaveSeconds = 0.6f;

    /// <summary>Until the button can be seen.</summary>
    public const float Seconds = SlideSeconds + WaveSeconds;
    private const int ShakeCount = 10;
    private const int ShakeAmount = 2;

    /// <summary>
    /// Keeps the last sequence after it has ended, so a value here doesn't prove that something is
    /// still moving.
    /// </summary>
    public Tween? running { get; private set; }
    private scrExecuteOnCertainBeat? scheduled;

    public void PlayOnNextBar(ShowAnimationType type, bool patientWasHidden) =>
        scheduled = scrExecuteOnCertainBeat.Add(() => Play(type, patientWasHidden), 0);

    /// <param name="patientWasHidden">Only then the patient slides in.</param>
    public void Play(ShowAnimationType type, bool patientWasHidden)
    {
        running?.Kill(complete: true);
        var isInstant = type != ShowAnimationType.FullAnimation;
        // A row placed by its level keeps its patient where he is; the slide below then lasts zero
        // seconds.
        if (!patient.customPosition)
        {
            patient.character.transform.x = PatientStartX;
            patient.freezeshotIceController.transform.x = PatientStartX;
        }
        patient.oneshotRowController.ToggleAllWavesVisible(true);
        patient.character.visible = true;
        // Starts from nothing so that the sequence can let the sign pop up to full size after
        // ShowRow.
        patient.characterMarker.transform.localScale = Vector3.Zero;
        patient.playerBox.doingEntranceAnimation = true;
        running = Sequence.Play(
            steps => AddSteps(steps, isInstant, patientWasHidden && !patient.customPosition ? SlideSeconds : 0),
            new() { target = patient, unscaled = false }
        );
        if (!isInstant)
            return;
        // Runs the remaining steps now, ShowRow included. The smoke has to follow, because it is
        // laid between patient and heart, who reach their final places only through these steps.
        running.Complete();
        if (type == ShowAnimationType.InstantWithEffects)
            patient.ShowRowSmokes();
    }

    public void Cancel()
    {
        running?.Kill(complete: true);
        // Keeps an entrance that still waits for its bar from bringing back a row that has been
        // hidden meanwhile.
        if (scheduled is not null)
            scheduled.enabled = false;
    }

    private void AddSteps(Sequence steps, bool isInstant, float slideSeconds)
    {
        // Measured once for the whole pulse, whereas SpreadHitLine reads the width of the hit line
        // anew at each step.
        var width = patient.GetRowWidth();
        var heart = patient.heart;
        steps.Append(patient.character.transform.TweenLocalX(0, slideSeconds, new() { ease = Ease.OutQuad }));
        steps.Join(patient.freezeshotIceController.transform.TweenLocalX(0, slideSeconds, new() { ease = Ease.OutQuad }));
        steps.Callback(() =>
        {
            if (!isInstant)
                Vfx?.ShakeCam(ShakeCount, ShakeAmount, patient.row.room);
            patient.lineEntrance.visible = true;
            heart.visible = !patient.hideHeart;
        });
        steps.Append(Tween.Run(WaveSeconds, share => DrawPulse(share, width), new() { ease = Ease.OutSine }));
        // Same duration and ease as the pulse, so the heart rides on the tip of the line. With a
        // width of 200 and a share of 0.25 the line is 50 long and the heart is 150 left of its
        // place.
        steps.Join(Tween.Run(WaveSeconds, share => patient.heartFlight.x = -width * (1 - share), new() { ease = Ease.OutSine }));
        steps.Join(
            Tween.Run(
                WaveSeconds,
                share => heart.transform.localScale = new Vector3(share, share, 1),
                new() { ease = Ease.OutBack, overshoot = 2.5f }
            )
        );
        steps.Callback(ShowRow);
        steps.Append(patient.heartPlace.TweenShakePosition(0.3f, new Vector3(2, 2, 0), 50));
        steps.Join(patient.characterMarker.transform.TweenScale(1, 0.25f, new() { ease = Ease.OutBack }));
        steps.Append(Tween.Run(WaveSeconds, SpreadHitLine, new() { ease = Ease.OutExpo }));
        // The press box and the right hit line are missing from ShowRow because they appear only
        // here, when the cloth has reached its full width.
        steps.Callback(() =>
        {
            patient.playerBox.doingEntranceAnimation = false;
            patient.playerBox.UpdateSize();
            patient.playerBox.visible = patient.lineHitRight.visible = true;
            patient.lineEntrance.visible = false;
        });
    }

    /// <summary>The line grows with its single wave, which gets flatter on the way.</summary>
    private void DrawPulse(float share, float rowWidth)
    {
        var line = patient.lineEntrance;
        line.Resize(share * rowWidth);
        line.SetPulse(0, 0.5f, 20 + share * rowWidth, 15 * (1 - share), 5 * share, 0.025f - 0.02f * share);
    }

    private void ShowRow()
    {
        patient.SwitchRowTypeAppearance(patient.row.rowType);
        foreach (
            var part in (ReadOnlySpan<Entity>)
                [
                    patient.lineLeft,
                    patient.blanket,
                    patient.clothEnd,
                    patient.sheetOverLap,
                    patient.lineHitLeftGreen,
                    patient.lineHitRightGreen,
                    patient.lineHitLeft,
                ]
        )
            part.visible = true;
        patient.lineEntrance.visible = false;
        patient.target.gameObject.SetActive(true);
        patient.ShowElectricity();
        // Sets the cloth to its starting widths. Otherwise the sizes from an earlier entrance
        // would show during the shake, before the spreading begins.
        SpreadHitLine(0);
    }

    /// <summary>The dark cloth of the hit line grows from its middle to both sides.</summary>
    private void SpreadHitLine(float share)
    {
        var width = patient.playerBox.HitlineWidth;
        var half = width / 2;
        // With a width of 100 and a share of 0.5, green covers 0 to 25, dark 25 to 75, and green
        // again 75 to 100 plus EndWidth. At 1 the left green is gone and dark covers 0 to 100.
        Stretch(patient.lineHitLeftGreen, 0, half * (1 - share));
        Stretch(patient.lineHitRightGreen, half * (1 + share), width + RowEntity.EndWidth);
        Stretch(patient.lineHitLeft, half * (1 - share), half * (1 + share));
    }

    private static void Stretch(Entity cloth, float from, float to)
    {
        // Scaling works from the middle of the cloth, so it is placed halfway: from 25 to 75 gives
        // x = 50. A scale of 1 equals PlayerboxWidth, and a reversed range gives width 0 instead
        // of a mirrored cloth.
        cloth.transform.x = (from + to) / 2;
        cloth.transform.localScale = cloth.transform.localScale with { X = MathF.Max(0, to - from) / GC.PlayerboxWidth };
    }
}
