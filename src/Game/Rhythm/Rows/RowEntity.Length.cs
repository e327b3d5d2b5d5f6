/*
 * Keeps the parts of a row in place while its length, position or angle changes. SetRowLength runs
 * one sequence that moves the boxes and the hit line and also drives visualRowLength, and each
 * step of that value calls LayOut to place the rest again. Reposition and Rotate keep their tweens
 * in fields, so that a new movement replaces the one before it.
 */
using System.Numerics;

namespace Zomvara;

// The length, place and angle of a row.
public sealed partial class RowEntity
{
    /// <summary>
    /// Both arrays are indexed by MoveRowTarget. The angle is kept here as it turns, so a new
    /// rotation starts where the last one stopped.
    /// </summary>
    private readonly float[] angles = new float[3];
    private readonly Tween?[] rotationTweens = new Tween?[3];

    /// <summary>The tweens that move the row, its patient and its heart. The index is a <see cref="MoveRowTarget"/>.</summary>
    public readonly RowMoves[] moves = [new(), new(), new()];
    public Tween? pivotTween;
    private Tween? lengthTween;

    public void SetRowLength(int length, float duration)
    {
        // This changes at once, while the visible length takes the whole duration.
        row.rowLengthForNarration = length;
        Tween.Replace(ref lengthTween, Sequence.Play(steps => AddLengthSteps(steps, length, duration), new() { target = this }));
    }

    private void AddLengthSteps(Sequence steps, int length, float duration)
    {
        for (var i = 0; i < Row.BeatboxCount; i++)
        {
            // The boxes are aligned to the hit line, so the first ones drop out. With length 7,
            // box 0 has place 0; with length 5, boxes 0 and 1 get -2 and -1 and shrink, and box 2
            // takes place 0.
            var place = length - Row.BeatboxCount - 1 + i;
            var box = classicRowController.beatboxes[i].transform;
            // A short row has fewer boxes. The others shrink away at its start.
            steps.Insert(0, box.TweenLocalX(place >= 0 ? place * StepWidth + StepWidth / 2 : 0, duration));
            steps.Insert(0, box.TweenScale(place >= 0 ? 1 : 0, duration));
        }
        // The setter lays out the row at each step, so the cloth and line follow the boxes.
        steps.Insert(0, Tween.To(() => visualRowLength, SetVisualLength, length, duration));
        steps.Insert(0, lineHitContainer.TweenLocalX((length - 1) * StepWidth + StartWidth, duration));
    }

    private void SetVisualLength(float length)
    {
        visualRowLength = length;
        LayOut();
    }

    public void Reposition(int yNew, bool instant)
    {
        // A row with a position of its own is not moved by the general arrangement.
        if (customPosition)
            return;
        pivotTween?.Kill();
        pivot = 0;
        if (instant)
        {
            // Running moves are ended before the position is set; otherwise they would go on and
            // overwrite it.
            moves[0].x?.Kill(complete: true);
            moves[0].y?.Kill(complete: true);
            transform.localPosition = new Vector3(GC.RowPositionX, yNew, transform.z);
            return;
        }
        var duration = ZVCalibration.latency;
        Tween.Replace(ref moves[0].x, transform.TweenLocalX(GC.RowPositionX, duration));
        Tween.Replace(ref moves[0].y, transform.TweenLocalY(yNew, duration));
        Rotate(0, duration, Ease.Linear, MoveRowTarget.WholeRow);
        Tween.Replace(ref moves[0].scaleX, transform.TweenScaleX(1, duration));
        Tween.Replace(ref moves[0].scaleY, transform.TweenScaleY(1, duration));
    }

    public void Rotate(float angle, float duration, Ease ease, MoveRowTarget target)
    {
        var which = (int)target;
        // Anything but the character or the heart turns the whole row.
        var turned = target switch
        {
            MoveRowTarget.Character => character.transform,
            MoveRowTarget.Heart => heartContainer,
            _ => transform,
        };
        // Two tweens on one target would both write its angle, so the old one goes first.
        rotationTweens[which]?.Kill();
        rotationTweens[which] = Tween.To(
            () => angles[which],
            v => turned.angle = angles[which] = v,
            angle,
            duration,
            new() { ease = ease, target = this }
        );
    }

    /// <summary>Places everything that comes after the boxes.</summary>
    private void LayOut()
    {
        oneshotRowController.ResizeLine((visualRowLength - 1) * StepWidth);
        // The last beat lies on the hit line and needs no box: length 7 gives six steps.
        var boxes = (visualRowLength - 1) * StepWidth;
        blanket.sprite.size = blanket.sprite.size with { X = boxes };
        blanket.transform.x = StartWidth + boxes / 2;
        playerBox.hitLineLength = visualRowLength - 1;
        // The press box takes its new length and size before its width is read below.
        playerBox.UpdateSize();
        var hitWidth = playerBox.HitlineWidth;
        playerParticle.transform.x = hitstripCenter.x = hitWidth / 2;
        lineHitRightGreen.transform.x = hitWidth + EndWidth / 2;
        heartPlace.x = clothEnd.transform.x = hitWidth + EndWidth;
        holdBar.transform.x = hitWidth / 2 - 15;
        // Without exactly two spark objects there is nothing left to place.
        if (smokes is not [var onBoxes, var onHitLine])
            return;
        SpreadSparks(onBoxes, StartWidth, boxes);
        SpreadSparks(onHitLine, StartWidth + boxes, hitWidth);

        static void SpreadSparks(GameObject sparks, float from, float width)
        {
            // The sparks are placed by their middle: from 10 with a width of 40, they stand at 30.
            sparks.transform.x = from + width / 2;
            if (sparks.GetComponent<ParticleSystem>() is { } particles)
                particles.shapeSize = particles.shapeSize with { X = width };
        }
    }
}
