namespace Zomvara;

/// <summary>How one joined row turns: to an angle, on and on, or to and fro. Degrees and seconds.</summary>
public sealed class SpinningRowData
{
    public float rotation;
    public float wavyRotationTime;
    public Tween? rotationTween;
    public Tween? wavyAmplitudeTween;
    public Tween? wavyFrequencyTween;
    public float constantRotationPerSecond;
    public float wavyAmplitude;

    /// <summary>Swings a second.</summary>
    public float wavyFrequency;
    public bool active = true;

    public void Rotate(float toRotation, float duration, Ease ease)
    {
        constantRotationPerSecond = 0;
        Replace(ref rotationTween, Tween.To(() => rotation, v => rotation = v, toRotation, duration, new() { ease = ease }));
    }

    /// <summary>Ends a turn that runs: the two do not go together.</summary>
    public void SetConstantRotation(float toRotation, float duration, Ease ease) =>
        Replace(
            ref rotationTween,
            Tween.To(() => constantRotationPerSecond, v => constantRotationPerSecond = v, toRotation, duration, new() { ease = ease })
        );

    public void SetWavyAmpltiude(float toAmplitude, float duration, Ease ease) =>
        Replace(
            ref wavyAmplitudeTween,
            Tween.To(() => wavyAmplitude, v => wavyAmplitude = v, toAmplitude, duration, new() { ease = ease })
        );

    public void SetWavyFrequency(float toFrequency, float duration, Ease ease) =>
        Replace(
            ref wavyFrequencyTween,
            Tween.To(() => wavyFrequency, v => wavyFrequency = v, toFrequency, duration, new() { ease = ease })
        );

    /// <summary>Goes on by these seconds and tells the angle.</summary>
    public float Advance(float seconds)
    {
        rotation += seconds * constantRotationPerSecond;
        wavyRotationTime += seconds * wavyFrequency;
        return rotation + wavyAmplitude * MathF.Sin(wavyRotationTime * MathF.PI);
    }

    private static void Replace(ref Tween? running, Tween next)
    {
        running?.Kill();
        running = next;
    }
}
