/*
 * Spreads one pass through the frames over a number of beats. Playing hands StartAnimation to the
 * beat manager; on the beat that opens a cycle it works out how long a frame lasts, and OnFrame
 * then steps on by the manager's time. Both end in ShowNextSprite, which counts loops and stops
 * after the last. currentSpriteIndex is the frame to show next, not the one on screen.
 */
namespace Zomvara;

/// <summary>Plays the frames of an image so that they span one or more beats of a preview.</summary>
public sealed class BpmSpriteAnimation : CLSAnimation
{
    public SpriteAnimation.SpriteAnimationData currentAnimData = new();

    /// <summary>Called once by <see cref="Stop"/> if the animation has no frame to rest on.</summary>
    public Action? OnStopAction { get; set; }

    private Image target = null!;

    /// <summary>Below 0 until the first beat.</summary>
    private float singleSpriteDuration = -1;
    private float currentTime;
    private int currentLoopNumber;
    private int currentSpriteIndex;
    private int currentBeatCounter;
    private bool _playing;

    public bool Playing
    {
        get => _playing;
        set
        {
            _playing = value;
            BpmAnimationManager.Follow(StartAnimation, value);
        }
    }

    public override void Play()
    {
        base.Play();
        currentSpriteIndex = currentBeatCounter = currentLoopNumber = 0;
        currentTime = 0;
        Playing = true;
    }

    public override void Stop()
    {
        base.Stop();
        Playing = false;
        // A negative index leaves the current frame on show and doesn't run the action.
        var rest = currentAnimData.defaultSpriteIndex;
        if (rest >= 0 && rest < currentAnimData.sprites.Length)
            SetSprite(currentAnimData.sprites[rest]);
        else if (rest >= currentAnimData.sprites.Length && OnStopAction is { } then)
        {
            // Cleared before the call, so that a Stop from within the action can't run it again
            // and a new action set there is kept.
            OnStopAction = null;
            then();
        }
    }

    public void SetSprite(Sprite sprite) => target.sprite = sprite;

    protected override void OnCreate()
    {
        base.OnCreate();
        target = GetComponent<Image>()!;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Playing = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!Playing || singleSpriteDuration <= 0)
            return;
        currentTime += BpmAnimationManager.deltaDspTime;
        if (currentTime > singleSpriteDuration)
            ShowNextSprite();
    }

    private void StartAnimation(float timeToNextBeat)
    {
        currentBeatCounter++;
        var speed = currentAnimData.speedMultiplier;
        // At speed 2 a cycle begins on every second beat; 4 frames with 0.5 seconds to the next
        // beat last 2 * 0.5 / 4 = 0.25 seconds each. Speed 0.5 begins on each beat with 0.0625
        // seconds, so the frames run through twice.
        var cycleBeats = speed < SpriteAnimation.SpriteAnimationData.MinAnimSpeedMultiplier ? 1 : (int)MathF.Round(speed);
        if (currentBeatCounter < cycleBeats || currentAnimData.sprites.Length == 0)
            return;
        // The beat often comes just before the last frame would end, and that counts as the end of the loop.
        if (currentSpriteIndex >= currentAnimData.sprites.Length && currentTime > singleSpriteDuration / 2)
            currentLoopNumber++;
        // With the index back at 0, ShowNextSprite can't count the same loop again.
        currentBeatCounter = currentSpriteIndex = 0;
        currentTime = 0;
        singleSpriteDuration = speed * timeToNextBeat / currentAnimData.sprites.Length;
        ShowNextSprite();
    }

    private void ShowNextSprite()
    {
        if (currentSpriteIndex >= currentAnimData.sprites.Length)
        {
            currentLoopNumber++;
            currentSpriteIndex = 0;
        }
        SetSprite(currentAnimData.sprites[currentSpriteIndex++]);
        if (currentAnimData.loops > 0 && currentLoopNumber >= currentAnimData.loops)
            Stop();
        // The remainder is kept so that frames don't drift: 0.3 of 0.25 seconds leaves 0.05.
        if (currentTime > singleSpriteDuration)
            currentTime -= singleSpriteDuration;
    }
}
