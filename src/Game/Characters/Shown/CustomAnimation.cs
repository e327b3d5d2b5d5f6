namespace Zomvara;

/// <summary>
/// Plays a character's clips on the sprite beside it, or in a picture of the interface, and reports frames and ends to its owner. Clips run
/// in real time, whatever the game's speed, but stand while it stands.
/// </summary>
public sealed class CustomAnimation : ZVBase
{
    public const float DefaultFramesPerBeat = 4;

    /// <summary>Where no song plays.</summary>
    private const float QuietCrotchet = 0.6f;

    public enum RenderMode
    {
        MeshRenderer,
        RawImage,
    }

    public RenderMode renderMode;
    public CustomAnimationData data = new();
    public CustomAnimationClip? currentClip;

    /// <summary>Seconds of the clip.</summary>
    public float time;

    /// <summary>The place in the clip's frames; past its end when the clip is through.</summary>
    public int clipFrame;

    /// <summary>Goes on though the game stands.</summary>
    public bool ignoreTimescale;

    /// <summary>Frames a second.</summary>
    public float fps;
    public bool paused;

    /// <summary>The owner put in another character: show it at once.</summary>
    public bool isNewData;

    /// <summary>The clip ran past its last frame.</summary>
    public Action<CustomAnimation, CustomAnimationClip>? onAnimationCompleted;

    /// <summary>A frame of the clip was reached, by its place.</summary>
    public Action<CustomAnimation, CustomAnimationClip, int>? onClipFrameUpdate;

    private const float Middle = 0.5f;
    private int lastClipFrame = int.MaxValue;
    private CustomAnimationClip? lastClip;
    private SpriteRenderer? picture;
    private RawImage? image;

    public bool isLoopOnBeat => currentClip?.type == AnimationType.LoopOnBeat;

    /// <summary>The clip shows its last frame, or has ended.</summary>
    public bool isOnLastFrame => currentClip is { } clip && clipFrame >= clip.frames.Length - 1;

    /// <summary>The point that the picture turns and scales about, in shares of a frame.</summary>
    public float pivotX
    {
        get => picture?.shift?.pivot.X ?? Middle;
        set => Shift.pivot = Shift.pivot with { X = value };
    }
    public float pivotY
    {
        get => picture?.shift?.pivot.Y ?? Middle;
        set => Shift.pivot = Shift.pivot with { Y = value };
    }

    private SpriteShift Shift => picture!.shift ??= new SpriteShift();

    protected override void OnCreate()
    {
        base.OnCreate();
        FindTarget();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (currentClip is null || data.mainTexture is null)
            return;
        if (!paused && (Time.timeScale > 0 || ignoreTimescale))
            time += Time.unscaledDeltaTime;
        clipFrame = (int)MathF.Floor(fps * time);
        if (currentClip.type == AnimationType.Loop)
            Loop(currentClip);
        // The owner may start another clip here.
        else if (clipFrame >= currentClip.frames.Length && lastClipFrame < currentClip.frames.Length)
            onAnimationCompleted?.Invoke(this, currentClip);
        if (clipFrame == lastClipFrame && lastClip == currentClip && !isNewData)
            return;
        ReportFrames();
        lastClipFrame = clipFrame;
        lastClip = currentClip;
        isNewData = false;
        UpdateMesh();
    }

    /// <summary>Plays a clip at so many frames a second; -1 is the clip's own number.</summary>
    public void Play(string animationName, float timeStart = 0, float fps = -1)
    {
        if (!data.clips.TryGetValue(animationName, out var clip))
        {
            Log.Error("Animation name not found: " + animationName);
            return;
        }
        FindTarget();
        currentClip = lastClip = clip;
        this.fps = MathF.Max(fps == -1 ? clip.fps : fps, 0);
        time = timeStart;
        clipFrame = lastClipFrame = (int)MathF.Floor(timeStart * this.fps);
        UpdateMesh();
        onClipFrameUpdate?.Invoke(this, clip, 0);
    }

    /// <summary>Plays a clip at its own speed, in time with the song where it counts in beats.</summary>
    public void PlayFromClip(CustomAnimationClip clip, float speedMultiplier = 1, float customCrotchet = 0, float timeStart = 0)
    {
        var songCrotchet = conductor.Exists() ? conductor.visualCrotchet : QuietCrotchet;
        var crotchet = customCrotchet > 0 ? customCrotchet : songCrotchet;
        var frames = clip.fps > 0 ? clip.fps : DefaultFramesPerBeat;
        var rate = clip.fps <= 0 || clip.type == AnimationType.LoopOnBeat ? frames / crotchet : frames * speedMultiplier;
        Play(clip.name, clip.type == AnimationType.LoopOnBeat ? timeStart + clip.loopStart / rate : timeStart, rate);
    }

    /// <summary>A beat came: a clip that is through begins anew.</summary>
    public void AttemptLoopOnBeat(float customCrotchet = 0)
    {
        if (isOnLastFrame)
            PlayFromClip(currentClip!, 1, customCrotchet);
    }

    public void Pause() => paused = true;

    public void Resume() => paused = false;

    /// <summary>Shows the frame of this moment.</summary>
    public void UpdateMesh()
    {
        if (currentClip is not { } clip || clipFrame < 0)
            return;
        var frame = Math.Min(clipFrame, clip.frames.Length - 1);
        if (picture is not null)
            picture.sprite = data.PicturesOf(clip)[frame];
        if (image is null || data.mainTexture is not { } sheet || data.GetUVsForSheetFrame(clip.frames[frame]) is not { } place)
            return;
        image.picture = sheet;
        image.uvRect = new Rect(
            place.x + clip.portraitOffset.X / sheet.width,
            place.y + clip.portraitOffset.Y / sheet.height,
            (float)clip.portraitSize.x / sheet.width,
            (float)clip.portraitSize.y / sheet.height
        );
    }

    private void FindTarget()
    {
        if (renderMode == RenderMode.RawImage)
            image ??= GetComponent<RawImage>();
        else
            picture ??= GetComponent<SpriteRenderer>();
    }

    private void Loop(CustomAnimationClip clip)
    {
        var frames = clip.frames.Length;
        // At its very end a clip still shows its last frame.
        if (clipFrame >= frames && time * fps > frames)
            clipFrame = clip.loopStart + (clipFrame - frames) % (frames - clip.loopStart);
    }

    /// <summary>Those since the last picture, that one included. Each report may start another clip.</summary>
    private void ReportFrames()
    {
        if (onClipFrameUpdate is null)
            return;
        for (var i = Math.Max(lastClipFrame, 0); currentClip is { } clip && i <= Math.Min(clipFrame, clip.frames.Length - 1); i++)
            onClipFrameUpdate(this, clip, i);
    }
}
