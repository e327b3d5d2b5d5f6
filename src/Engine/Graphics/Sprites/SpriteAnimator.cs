namespace Zomvara.Engine;

public enum AnimationTime
{
    /// <summary>Game time, which follows the game's speed and stops in a pause.</summary>
    Scaled,

    /// <summary>Real time.</summary>
    AlwaysOne,

    /// <summary>Real time, but stopped while the sound is paused.</summary>
    AlwaysOneExceptWhenPaused,
}

/// <summary>Plays the clips of a sheet on the sprite renderer or the interface image beside it.</summary>
public class SpriteAnimator : Component
{
    private SpriteRenderer? target;
    private Image? image;
    private float secondsInFrame;

    public SpriteSheet? sheet { get; set; }
    public AnimationTime timeMode { get; set; }

    /// <summary>The speed of all clips, multiplied by <see cref="clipSpeed"/>.</summary>
    public float speed { get; set; } = 1;

    public SpriteClip? clip { get; private set; }
    public int frame { get; private set; }
    public float clipSpeed { get; set; } = 1;
    public bool isPlaying { get; private set; }
    public bool isPaused { get; private set; }
    public int frameCount => clip?.frames.Length ?? 0;

    /// <summary>The clip that plays when the object is created.</summary>
    public string? defaultClip { get; set; }

    /// <summary>When true, clips that loop also stop at their end.</summary>
    public bool stopOnLoopEnding { get; set; }

    /// <summary>Called with the index of each frame that is shown.</summary>
    public Action<int>? onFrameChanged { get; set; }

    /// <summary>Called with the name of a clip that has ended. Loops call it after each round.</summary>
    public Action<string>? onClipEnd { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        target = GetComponent<SpriteRenderer>();
        image = GetComponent<Image>();
        if (clip is null && defaultClip is not null)
            Play(defaultClip);
        else
            ShowFrame();
    }

    public bool Has(string name) => sheet?.FindClip(name) is not null;

    public bool IsPlaying(string name) => isPlaying && clip?.name == name;

    /// <summary>Plays a clip from its start, or from a frame. A missing clip is logged and changes nothing.</summary>
    public bool Play(string name, float speed = 1, int fromFrame = 0, bool restart = true)
    {
        if (!restart && IsPlaying(name))
            return true;
        if (sheet?.FindClip(name) is not { } found)
        {
            Log.Warning($"The sheet \"{sheet?.name}\" has no clip \"{name}\"");
            return false;
        }
        Play(found, speed, fromFrame);
        return true;
    }

    public void Play(SpriteClip next, float speed = 1, int fromFrame = 0)
    {
        clip = next;
        clipSpeed = speed;
        frame = Math.Clamp(fromFrame, 0, next.frames.Length - 1);
        secondsInFrame = 0;
        isPlaying = true;
        isPaused = false;
        ShowFrame();
    }

    public void SetFrame(int index)
    {
        if (clip is null)
            return;
        frame = Math.Clamp(index, 0, clip.frames.Length - 1);
        secondsInFrame = 0;
        ShowFrame();
    }

    public void Pause() => isPaused = true;

    public void Resume() => isPaused = false;

    /// <summary>Stops at the current frame.</summary>
    public void Stop() => isPlaying = false;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (isPlaying && !isPaused && clip is not null)
            Advance(Step() * speed * clipSpeed);
    }

    private float Step() =>
        timeMode switch
        {
            AnimationTime.Scaled => Time.deltaTime,
            AnimationTime.AlwaysOneExceptWhenPaused when ListenerIsPaused => 0,
            _ => Time.unscaledDeltaTime,
        };

    /// <summary>True while the sound is paused. The game loop sets it.</summary>
    internal static bool ListenerIsPaused { get; set; }

    private void Advance(float seconds)
    {
        secondsInFrame += seconds;
        // A callback at the end of a clip may play another one, which then gets the rest of the time.
        for (var turns = 0; turns < 1000 && isPlaying && clip is { } now && secondsInFrame >= now.seconds[frame]; turns++)
        {
            var length = now.seconds[frame];
            if (length <= 0 && now.duration <= 0)
                break;
            secondsInFrame -= length;
            if (frame + 1 < now.frames.Length)
            {
                frame++;
                ShowFrame();
                continue;
            }
            End(now);
        }
    }

    private void End(SpriteClip ended)
    {
        switch (ended.end)
        {
            case ClipEnd.Loop when !stopOnLoopEnding:
                frame = 0;
                ShowFrame();
                break;
            case ClipEnd.Next when sheet?.FindClip(ended.next) is { } next:
                var rest = secondsInFrame;
                Play(next, clipSpeed);
                secondsInFrame = rest;
                break;
            default:
                isPlaying = false;
                if (ended.end == ClipEnd.Hide)
                    Show(null);
                break;
        }
        onClipEnd?.Invoke(ended.name);
    }

    private void ShowFrame()
    {
        if (clip is null)
            return;
        Show(clip.frames[frame]);
        onFrameChanged?.Invoke(frame);
    }

    private void Show(Sprite? sprite)
    {
        if (target is not null)
            target.sprite = sprite;
        if (image is null)
            return;
        // An image without a sprite would show a plain rectangle.
        image.enabled = sprite is not null;
        if (sprite is not null)
            image.sprite = sprite;
    }
}
