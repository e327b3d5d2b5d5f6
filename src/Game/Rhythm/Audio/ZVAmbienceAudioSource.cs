namespace Zomvara;

/// <summary>A background sound that comes from a place in the scene. It plays only while the listener is near.</summary>
public sealed class ZVAmbienceAudioSource : ZVBase
{
    public enum AmbienceMode
    {
        /// <summary>Repeats one clip.</summary>
        SimpleLoop,

        /// <summary>Plays one of the clips from time to time.</summary>
        DynamicShots,

        /// <summary>Plays a clip when an animation reaches a certain frame.</summary>
        OnAnimation,
    }

    public const float defaultFadeInDuration = 0.2f;

    /// <summary>Developers can see the distances as circles. This is the size of their picture in pixels.</summary>
    private const float debugCircleDiameter = 352;

    public List<AudioClip> sounds = [];
    public float volume = 1;

    /// <summary>
    /// Within this distance the sound has its full volume. Distances ignore how far away the listener is from the picture.
    /// </summary>
    public float minDistance = 50;

    /// <summary>From this distance on the sound is silent.</summary>
    public float maxDistance = 200;
    public float spread;
    public bool disableInCutscenes;
    public AmbienceMode mode;

    /// <summary>The shortest and the longest pause between two clips, in seconds.</summary>
    public float minInterval;
    public float maxInterval;
    public SpriteAnimator? animator;
    public int onFrame;
    public AudioSource amb = null!;
    public float fadeInDuration = defaultFadeInDuration;

    public TextMesh? debugText;
    public SpriteRenderer? debugIcon;
    public SpriteRenderer? debugMinCircle;
    public SpriteRenderer? debugMaxCircle;
    public Sprite? activeSpeaker;
    public Sprite? inactiveSpeaker;

    private bool inRange;
    private bool isStopped;
    private bool inScnGame;
    private int previousClipIndex;
    private AudioListener? listener;
    private Routine? nextSound;

    public float planeDistanceToListener
    {
        get
        {
            if (!listener.Exists())
                listener = GameObject.FindComponent<AudioListener>();
            if (listener is null)
                return float.MaxValue;
            return (transform.position - listener.transform.position with { Z = 0 }).Length();
        }
    }

    public void FadeOut(float duration)
    {
        if (isStopped)
            return;
        isStopped = true;
        Tweens.Kill(amb);
        if (!inRange)
        {
            amb.Stop();
            return;
        }
        StopRoutine(nextSound);
        amb.DOFadeStop(duration);
    }

    /// <summary>Checks the distance again in the next frame, and starts the sound if the listener is near.</summary>
    public void Restart() => inRange = false;

    protected override void OnCreate()
    {
        base.OnCreate();
        amb ??= gameObject.GetOrAddComponent<AudioSource>();
        amb.volume = 0;
        amb.spread = spread;
        amb.spatialBlend = 1;
        amb.rolloff = AudioRolloff.Linear;
        amb.outputGroup ??= ZVUtils.GetMixerGroup(MixerPath.Ambience);
        amb.clip ??= sounds.FirstOrDefault();
        amb.loop = mode == AmbienceMode.SimpleLoop;
        if (mode != AmbienceMode.OnAnimation || animator is not null)
            return;
        Log.Warning($"The ambience {name} follows an animation but has no animator, so it stays silent");
        gameObject.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        inScnGame = scnCurrent is scnGame;
        if (planeDistanceToListener == float.MaxValue)
            enabled = false;
        else
            Measure();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!amb.Exists() || disableInCutscenes && (inScnGame || scnCurrent is { dialogueIsPlaying: true }))
            return;
        var near = planeDistanceToListener <= maxDistance;
        if (near != inRange)
        {
            inRange = near;
            if (near)
                Play();
            else
                Pause();
        }
        else if (!near)
            return;
        Measure();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!debugSettings.DebugAmbience || debugIcon is null || debugText is null || debugMaxCircle is null)
            return;
        debugIcon.sprite = amb.isPlaying ? activeSpeaker : inactiveSpeaker;
        debugMaxCircle.transform.ScaleX(maxDistance * 2 / debugCircleDiameter);
        debugText.text = $"{minDistance:0.0} - {maxDistance:0.0}\n{planeDistanceToListener:0.0}";
        if (debugMinCircle is null)
            return;
        debugMinCircle.gameObject.SetActive(inRange);
        if (inRange)
            debugMinCircle.transform.ScaleX(minDistance * 2 / debugCircleDiameter);
    }

    /// <summary>The listener is not in the plane of the scene but in front of it, so distances in the plane are converted.</summary>
    private void Measure()
    {
        var z = listener!.transform.position.Z;
        amb.spread = spread;
        amb.minDistance = MathF.Sqrt(z * z + minDistance * minDistance);
        amb.maxDistance = MathF.Sqrt(z * z + maxDistance * maxDistance);
    }

    private void Play()
    {
        Tweens.Kill(amb);
        if (isStopped)
        {
            amb.DOFade(volume, fadeInDuration);
            isStopped = false;
            fadeInDuration = defaultFadeInDuration;
        }
        else
            amb.volume = volume;

        StopRoutine(nextSound);
        if (mode == AmbienceMode.SimpleLoop)
        {
            // Each source starts at another point of the clip, so that two equal sounds don't play in step.
            amb.Stop();
            if (amb.clip is { Samples: > 0 } clip)
                amb.timeSamples = RXRandom.Range(0, clip.Samples);
            amb.Play();
        }
        else
            nextSound = StartRoutine(mode == AmbienceMode.DynamicShots ? Shots() : AnimationSounds());
    }

    private void Pause()
    {
        Tweens.Kill(amb);
        amb.Pause();
        StopRoutine(nextSound);
    }

    private IEnumerator<Wait> Shots()
    {
        while (true)
        {
            ChooseClip();
            yield return Wait.Seconds(RXRandom.Range(minInterval, maxInterval));
            amb.Play();
            yield return Wait.Until(() => !amb.isPlaying);
        }
    }

    private IEnumerator<Wait> AnimationSounds()
    {
        while (true)
        {
            ChooseClip();
            yield return Wait.Until(() => animator!.frame == onFrame);
            amb.Play();
            yield return Wait.Until(() => !amb.isPlaying);
        }
    }

    /// <summary>Chooses another clip than the last one.</summary>
    private void ChooseClip()
    {
        if (sounds.Count < 2)
            return;
        var next = previousClipIndex;
        while (next == previousClipIndex)
            next = RXRandom.Range(0, sounds.Count);
        amb.clip = sounds[previousClipIndex = next];
    }
}
