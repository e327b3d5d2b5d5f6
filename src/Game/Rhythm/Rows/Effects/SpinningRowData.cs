namespace Zomvara;

/// <summary>
/// How a row that sits on a main row turns around it: to an angle, in a circle, or back and forth. In degrees and seconds.
/// </summary>
public sealed class SpinningRowData
{
    public float rotation;
    public float wavyRotationTime;
    public Tween? rotationTween;
    public Tween? wavyAmplitudeTween;
    public Tween? wavyFrequencyTween;

    /// <summary>Joins the row to the main row when its turn has ended.</summary>
    public Tween? merge;
    public float constantRotationPerSecond;
    public float wavyAmplitude;

    /// <summary>How many times the row swings in a second.</summary>
    public float wavyFrequency;
    public bool active = true;

    /// <summary>Turns the row to an angle. A movement in a circle ends.</summary>
    public void Rotate(float toRotation, float duration, Ease ease)
    {
        constantRotationPerSecond = 0;
        Tween.Replace(ref rotationTween, Tween.To(() => rotation, v => rotation = v, toRotation, duration, new() { ease = ease }));
    }

    /// <summary>Lets the row go round with this speed, in degrees per second.</summary>
    public void SetConstantRotation(float toRotation, float duration, Ease ease) =>
        Tween.Replace(
            ref rotationTween,
            Tween.To(() => constantRotationPerSecond, v => constantRotationPerSecond = v, toRotation, duration, new() { ease = ease })
        );

    public void SetWavyAmpltiude(float toAmplitude, float duration, Ease ease) =>
        Tween.Replace(
            ref wavyAmplitudeTween,
            Tween.To(() => wavyAmplitude, v => wavyAmplitude = v, toAmplitude, duration, new() { ease = ease })
        );

    public void SetWavyFrequency(float toFrequency, float duration, Ease ease) =>
        Tween.Replace(
            ref wavyFrequencyTween,
            Tween.To(() => wavyFrequency, v => wavyFrequency = v, toFrequency, duration, new() { ease = ease })
        );

    /// <summary>Moves on by some seconds and returns the new angle.</summary>
    public float Advance(float seconds)
    {
        rotation += seconds * constantRotationPerSecond;
        wavyRotationTime += seconds * wavyFrequency;
        return rotation + wavyAmplitude * MathF.Sin(wavyRotationTime * MathF.PI);
    }
}
