namespace Zomvara;

public static class TweenExtensions
{
    /// <summary>Fades the volume. The source keeps playing, even in silence.</summary>
    public static Tween DOFade(this AudioSource source, float volume, float duration, TweenOptions options = default) =>
        Tween.To(() => source.volume, v => source.volume = v, volume, duration, options.On(source));

    /// <summary>Fades to silence and stops the source.</summary>
    public static Tween DOFadeStop(this AudioSource source, float duration, TweenOptions options = default)
    {
        var then = options.onComplete;
        return source.DOFade(
            0,
            duration,
            options with
            {
                onComplete = () =>
                {
                    source.Stop();
                    then?.Invoke();
                },
            }
        );
    }
}
