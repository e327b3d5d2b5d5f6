/*
 * Steps through the frames of a data record by unscaled time and writes each to the Image or,
 * without one, the SpriteRenderer beside it. Play goes through PlayFromFrame, which finds that
 * target and resets the counters; OnFrame then advances and counts loops until a limit calls Stop.
 * Here currentSpriteIndex is the frame on show. BpmSpriteAnimation uses the same data record but
 * times it by beats.
 */
namespace Zomvara;

/// <summary>Plays frames at their own speed, in an image or on a sprite renderer. It goes on while the game's time stands still.</summary>
public sealed class SpriteAnimation : CLSAnimation
{
    /// <summary>
    /// Equality compares the sprites array by reference, so two records with equal frames in
    /// different arrays are not equal.
    /// </summary>
    public sealed record SpriteAnimationData
    {
        public const float MinAnimSpeedMultiplier = 1;

        public string name = "";
        public Sprite[] sprites = [];

        /// <summary>0 plays on and on.</summary>
        public int loops;

        /// <summary>The frame that shows after a stop; the number of frames or more for none.</summary>
        public int defaultSpriteIndex;
        /// <summary>
        /// BpmSpriteAnimation reads this as the beats that one pass takes; the timing in this class
        /// depends on singleSpriteDuration alone.
        /// </summary>
        public float speedMultiplier = 1;
    }

    public SpriteAnimationData currentAnimationData = new();
    public float singleSpriteDuration = 0.1f;
    /// <summary>
    /// Ends the animation after the first pass, whatever the number of loops.
    /// </summary>
    public bool stopOnLoopEnding;
    public bool deactivateOnStop;
    public bool playing;

    private Image? image;
    private SpriteRenderer? spriteRenderer;
    private float currentAnimationTime;
    private int currentSpriteIndex;
    private int currentLoopNumber;

    private Sprite[] Sprites => currentAnimationData.sprites;

    public override void Play()
    {
        base.Play();
        PlayFromFrame(0);
    }

    public override void Stop()
    {
        base.Stop();
        playing = false;
        // A negative index rests on the first frame here, whereas BpmSpriteAnimation leaves the
        // picture as it is.
        var rest = Math.Max(currentAnimationData.defaultSpriteIndex, 0);
        if (rest < Sprites.Length)
            SetSprite(Sprites[rest]);
        if (deactivateOnStop)
            gameObject.SetActive(false);
    }

    public void PlayFromFrame(int frameIndex)
    {
        // Looked up again before any SetSprite, so a component added since creation is found.
        SetTargetComponent();
        currentSpriteIndex = frameIndex;
        currentLoopNumber = 0;
        currentAnimationTime = 0;
        playing = true;
        if (Sprites.Length == 0)
            Log.Error("trying to play animation with no sprites / non-existent animation");
        else if (frameIndex < 0 || frameIndex >= Sprites.Length)
        {
            Log.Error("trying to play animation from an out-of-bounds index");
            currentSpriteIndex = 0;
        }
        else
            SetSprite(Sprites[frameIndex]);
    }

    /// <summary>Back to the first frame, where it stays.</summary>
    public void Rewind()
    {
        // Unlike Stop, this ignores defaultSpriteIndex and never deactivates the object.
        currentAnimationTime = 0;
        currentSpriteIndex = 0;
        playing = false;
        if (Sprites.Length > 0)
            SetSprite(Sprites[0]);
    }

    public void SetSprite(Sprite sprite)
    {
        if (image is not null)
            image.sprite = sprite;
        else if (spriteRenderer is not null)
            spriteRenderer.sprite = sprite;
    }

    public void SetTargetComponent()
    {
        image = GetComponent<Image>();
        spriteRenderer = image is null ? GetComponent<SpriteRenderer>() : null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SetTargetComponent();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!playing || Sprites.Length == 0)
            return;
        currentAnimationTime += ZVTime.unscaledDeltaTime;
        if (currentAnimationTime < singleSpriteDuration)
            return;
        // The excess is dropped, so a frame lasts a whole number of updates: with 0.04 seconds
        // each, a duration of 0.1 becomes 0.12.
        currentAnimationTime = 0;
        if (++currentSpriteIndex >= Sprites.Length)
        {
            currentSpriteIndex = 0;
            currentLoopNumber++;
            if (stopOnLoopEnding)
                Stop();
        }
        SetSprite(Sprites[currentSpriteIndex]);
        // Checked after SetSprite, so that the resting frame replaces the first one. With 3 frames
        // and 2 loops this is the sixth step.
        if (currentAnimationData.loops > 0 && currentLoopNumber == currentAnimationData.loops)
            Stop();
    }
}
