using System.Numerics;

namespace Zomvara;

/// <summary>The last lucky ball. The chart throws it, slows it down in the air, and waits for the press that sends it off.</summary>
public sealed class SpecialBaseball(ZVAthleteWard stadium) : ZVClass
{
    private const float Spin = -2880;
    private const float FliesTo = 140;
    private const float Height = 100;

    /// <summary>Where the bat meets the ball, from the patient.</summary>
    private static readonly Vector3 bat = new(13, -4, 0);

    private bool doingSpecialBall;
    private Sequence? specialBallSequence;

    /// <param name="skipTo">0 throws it from the start, 0.5 from the middle of its way.</param>
    public void Throw(RowEntity patient, float beats, float skipTo)
    {
        var seconds = conductor.unscaledCrotchet * beats;
        specialBallSequence = stadium.ThrowBaseball(Make(), patient, seconds);
        specialBallSequence.Goto(seconds * skipTo);
    }

    public void SetSpeed(float speed, float beats, Ease ease)
    {
        if (specialBallSequence is { } flight)
            Tween.To(
                () => flight.timeScale,
                v => flight.timeScale = v,
                speed,
                conductor.unscaledCrotchet * beats,
                new() { ease = ease, target = stadium }
            );
    }

    /// <summary>The next press on the row hits the ball, if it is perfect.</summary>
    public void TryHit(int row, float beats)
    {
        doingSpecialBall = true;
        scrExecuteOnHit.Add(() => End(hits: true), HitType.Hit, persistent: false, autoDelete: true, rowID: row);
        scrExecuteOnHit.Add(() => End(hits: false), HitType.AnyMiss, persistent: false, autoDelete: true, rowID: row);

        void End(bool hits)
        {
            if (hits && doingSpecialBall && game.rows[row].ent is { } patient)
                Hit(patient, beats);
            doingSpecialBall = false;
        }
    }

    public void Hit(RowEntity patient, float beats)
    {
        specialBallSequence?.Complete();
        var ball = Make();
        var room = stadium.perspective2DRoom;
        ball.position = room.GetProjectedPosition(ball, patient.character.transform.position - room.transform.position + bat, Vector3.One);
        var seconds = conductor.unscaledCrotchet * beats / ZVTime.speed * game.visualSpeed;
        var (sin, cos) = MathF.SinCos(FliesTo * MathF.PI / 180);
        ball.DOMove(ball.position + new Vector3(scrVfxControl.ZVWidth * sin, Height, scrVfxControl.ZVWidth * cos), seconds);
        ball.transform.TweenRotateBy(Spin, seconds, new() { ease = Ease.Linear });
    }

    private Perspective2DSprite Make() =>
        stadium.specialBaseballPrefab.Make<Perspective2DSprite>(stadium.baseballHolder, "Special Baseball");
}
