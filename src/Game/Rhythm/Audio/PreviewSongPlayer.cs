namespace Zomvara;

/// <summary>Plays a short part of a song again and again at low volume, even while the game is paused.</summary>
public sealed class PreviewSongPlayer : ZVBase
{
    private const float PreviewSongFadeDuration = 1;
    private const float PreviewSongVolume = 0.2376f;

    /// <summary>
    /// The part repeats this many seconds before its end, because the end of the song must not be reached within a frame.
    /// </summary>
    private const float PreviewSongDiff = 0.04f;
    private const float MinSecondsToFade = 4;
    private const float MinSeconds = 1;
    public const float MaxSeconds = 20;

    public bool UseFade;

    /// <summary>A level is starting, and whoever starts it fades out the preview.</summary>
    public bool StartingLevel;
    public AudioSource audioSource = null!;
    public AudioClip? clip;
    public float startTime;
    public float duration;
    public float endTime;
    public float startOfFadeOut;

    private Tween? fadeOut;

    /// <summary>The source can only be before this position if the song has ended and begun again.</summary>
    private float earliestTime;

    /// <summary>Raised each time the preview starts from its beginning.</summary>
    public event Action? onStartPreviewSong;

    public bool Playing => audioSource.isPlaying;

    public void Play(AudioClip newClip, float newStartTime, float newDuration, bool isCLS)
    {
        // The song was still being read when the player chose the level.
        if (StartingLevel)
            return;
        audioSource.Stop();
        fadeOut?.Kill();
        clip = newClip;
        startTime = newStartTime;
        duration = newDuration;
        if (startTime > clip.Length - 1 || startTime < 0)
            startTime = 0;
        duration = Math.Clamp(duration, MinSeconds, MaxSeconds);
        if (startTime + duration > clip.Length)
            duration = clip.Length - startTime;
        endTime = startTime + duration;
        UseFade = duration >= MinSecondsToFade;
        startOfFadeOut = UseFade ? endTime - PreviewSongFadeDuration : 0;

        audioSource.volume = UseFade ? 0 : PreviewSongVolume;
        audioSource.clip = clip;
        MoveTo(startTime);
        audioSource.outputGroup = ZVUtils.GetMixerGroup(isCLS ? MixerPath.CLSPreviewMusic : MixerPath.MenuMusic);
        audioSource.Play();
        onStartPreviewSong?.Invoke();
    }

    /// <summary>Fades the preview out over some seconds; 0 stops it at once.</summary>
    public void Stop(float fadeLength)
    {
        fadeOut?.Kill();
        if (fadeLength == 0)
            audioSource.Stop();
        else
            fadeOut = audioSource.DOFadeStop(fadeLength, new() { unscaled = true });
    }

    /// <summary>Jumps to the end, so that the player can hear how the part repeats.</summary>
    public void SeekToEnd(float offset) => MoveTo(Math.Max(endTime + offset, startTime));

    protected override void OnEnable()
    {
        base.OnEnable();
        if (audioSource is null)
            audioSource = gameObject.GetOrAddComponent<AudioSource>();
        audioSource.ignoreListenerPause = true;
        // A long frame can miss the end of the part. If the song ends there too, it begins again, and the next frame notices.
        audioSource.loop = true;
        Stop(0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var t = audioSource.time;
        // The source stays at 0 until its sound begins.
        if (!Playing || StartingLevel || t == 0)
            return;
        if (t >= endTime - PreviewSongDiff || t < earliestTime)
        {
            MoveTo(startTime);
            onStartPreviewSong?.Invoke();
        }
        else
            earliestTime = t;
        if (fadeOut is not { isActive: true })
            audioSource.volume = VolumeAt(t) * PreviewSongVolume;
    }

    private void MoveTo(float time)
    {
        audioSource.time = time;
        earliestTime = startTime - PreviewSongDiff;
    }

    private float VolumeAt(float t)
    {
        if (!UseFade)
            return 1;
        if (t > startOfFadeOut)
            return 1 - Eases.Evaluate(Ease.InQuad, Math.Clamp((t - startOfFadeOut) / (endTime - startOfFadeOut), 0, 1));
        return t < startTime + PreviewSongFadeDuration
            ? Eases.Evaluate(Ease.OutQuad, Math.Clamp((t - startTime) / PreviewSongFadeDuration, 0, 1))
            : 1;
    }
}
