namespace Zomvara;

/// <summary>Records what a room's camera shows during some beats, and shows that again and again from a later beat on, in time with the song.</summary>
public sealed class scrStutter : ZVBase
{
    /// <summary>A picture takes a megabyte: of a longer span fewer are kept a second.</summary>
    private const int MaxFramesOfOne = 240;

    /// <summary>When all rooms together keep so many pictures, no more are recorded.</summary>
    private const int MaxFrames = 600;

    private const float StackStep = 33;

    /// <summary>With reduced flashing, the picture stands still instead of repeating a shorter span than this: each jump back is a flash.</summary>
    private const float CalmLoopSeconds = 0.6f;

    private readonly Replay replay;
    private PlaybackInfo? playing;
    private RenderTexture? still;
    private int recordings;
    private int recordingsThatEnd;
    private double lastFrame;
    private float leastSecondsApart;
    private bool hasComplained;

    public RenderTextureBuffer recordedFrames { get; } = new();

    public scrStutter() => replay = new Replay(this);

    /// <summary>
    /// Beats count from 0 at the start of this bar. The span from the source beat on is played so many times from the play beat on; a speed
    /// of -4 plays it backwards, four times as fast. Before its recording has ended a span can only be played as it was.
    /// </summary>
    public void AddStutter(float playBeat, float sourceBeat, float length, int numOfLoops, bool stack, int playbackSpeed)
    {
        var endBeat = sourceBeat + length;
        if (playBeat < sourceBeat)
            throw new ArgumentOutOfRangeException(
                nameof(playBeat),
                $"playBeat={playBeat} < sourceBeat={sourceBeat}: Playback cannot start before recording starts."
            );
        if (playbackSpeed == 0)
            throw new ArgumentOutOfRangeException(nameof(playbackSpeed), "playbackSpeed cannot be zero.");
        if (playbackSpeed != 1 && playBeat < endBeat)
            throw new ArgumentOutOfRangeException(
                nameof(playbackSpeed),
                $"playbackSpeed is set, but sourceBeat={sourceBeat} + length={length} > playBeat={playBeat}: "
                    + "Playback cannot start before recording finishes with a custom playback speed, because you may be playing in reverse, "
                    + "or it could cause the first loop of playback to finish before we're done recording."
            );
        var seconds = conductor.BeatToTime(endBeat) - conductor.BeatToTime(sourceBeat);
        if (!(seconds > 0))
            throw new ArgumentOutOfRangeException(nameof(length), "length cannot equal zero.");

        // Rooms in which nothing stutters leave it off.
        enabled = true;
        var span = new PlaybackInfo(seconds, numOfLoops, stack, playbackSpeed);
        scrExecuteOnCertainBeat.Add(() => StartRecording(span), sourceBeat, "start recording");
        // What happens on one beat happens in this order.
        if (playBeat < endBeat)
            scrExecuteOnCertainBeat.Add(() => StartPlayback(span), playBeat, "start playback parallel");
        scrExecuteOnCertainBeat.Add(() => EndRecording(span), endBeat, "end recording");
        if (playBeat >= endBeat)
            scrExecuteOnCertainBeat.Add(() => StartPlayback(span), playBeat, "playback");
    }

    public void EndStutterOnBeat(float beat) => scrExecuteOnCertainBeat.Add(EndCurrentStutter, beat);

    public void EndCurrentStutter()
    {
        if (playing is not null)
            recordedFrames.MarkFrameUnused(playing.startFrame);
        playing = null;
    }

    /// <summary>Once a bar: what no stutter needs any more makes room.</summary>
    public void ClearStutterCache() => recordedFrames.ReleaseUnused();

    protected override void OnEnable()
    {
        base.OnEnable();
        GetComponent<Camera>()?.AddEffect(replay);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        GetComponent<Camera>()?.RemoveEffect(replay);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        recordedFrames.ReleaseAll();
        still?.Release();
    }

    private void StartRecording(PlaybackInfo span)
    {
        leastSecondsApart =
            recordings == 0 ? span.secondsPerLoop / MaxFramesOfOne : MathF.Min(leastSecondsApart, span.secondsPerLoop / MaxFramesOfOne);
        recordings++;
        span.startFrame = span.nextFrame = recordedFrames.Count;
        recordedFrames.MarkFrameUsed(span.startFrame);
    }

    /// <summary>The picture that is drawn next still belongs to the span.</summary>
    private void EndRecording(PlaybackInfo span)
    {
        recordingsThatEnd++;
        span.endFrame = recordedFrames.Count;
    }

    private void StartPlayback(PlaybackInfo span)
    {
        EndCurrentStutter();
        playing = span;
        span.startTime = Audio.Time;
    }

    private void Record(RenderTexture source)
    {
        if (recordings == 0)
            return;
        if (game.rooms.Sum(static room => room.stutter.recordedFrames.Kept) >= MaxFrames)
        {
            if (!hasComplained)
                Log.Warning($"[scrStutter] {MaxFrames} pictures are kept already: no more are recorded");
            hasComplained = true;
        }
        else if (Audio.Time - lastFrame >= leastSecondsApart || recordingsThatEnd > 0)
        {
            lastFrame = Audio.Time;
            GraphicsDevice.Blit(source, recordedFrames.EnqueueNewRenderTexture());
        }
        recordings -= recordingsThatEnd;
        recordingsThatEnd = 0;
    }

    private void Show(PlaybackInfo span, RenderTexture source, RenderTexture target)
    {
        var passed = Audio.Time - span.startTime;
        var loopSeconds = span.secondsPerLoop / Math.Abs(span.playbackSpeed);
        if (passed / loopSeconds >= span.totalStutters)
            EndCurrentStutter();
        if (playing is null || span.startFrame >= recordedFrames.Count)
        {
            GraphicsDevice.Blit(source, target);
            return;
        }
        // While a span is still being recorded, its first loop is the live picture.
        if (game.reducedFlash && loopSeconds < CalmLoopSeconds && span.endFrame is not null)
            GraphicsDevice.Blit(Still(span, source), target);
        else
            GraphicsDevice.Blit(
                recordedFrames[Math.Min(FrameOf(span, passed % loopSeconds / loopSeconds), recordedFrames.Count - 1)],
                target
            );
        if (!span.enableStutterStack)
            return;
        // More of them with each loop, until they leave the picture.
        var loop = (int)(passed / loopSeconds);
        for (var i = 1; i <= loop * loop && i * StackStep < scrVfxControl.CanvasHeight; i++)
            GraphicsDevice.BlitInto(
                source,
                target,
                new Rect(0, -i * StackStep, scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight),
                flipY: true
            );
    }

    /// <summary>What was seen when this span began to repeat.</summary>
    private RenderTexture Still(PlaybackInfo span, RenderTexture source)
    {
        still ??= RenderTextureBuffer.NewFrame();
        if (!span.standsStill)
            GraphicsDevice.Blit(source, still);
        span.standsStill = true;
        return still;
    }

    private static int FrameOf(PlaybackInfo span, double share)
    {
        // Still being recorded: the first loop follows the live picture.
        if (span.endFrame is not { } end)
            return span.nextFrame++;
        var frame = (int)(share * (end - span.startFrame + 1));
        return span.playbackSpeed > 0 ? span.startFrame + frame : end - frame;
    }

    /// <summary>A span that is recorded, and how it will be played.</summary>
    private sealed class PlaybackInfo(float secondsPerLoop, int totalStutters, bool enableStutterStack, int playbackSpeed)
    {
        public readonly float secondsPerLoop = secondsPerLoop;
        public readonly int totalStutters = totalStutters;
        public readonly int playbackSpeed = playbackSpeed;
        public readonly bool enableStutterStack = enableStutterStack;
        public int startFrame;
        public int nextFrame;
        public int? endFrame;
        public double startTime;
        public bool standsStill;
    }

    private sealed class Replay(scrStutter owner) : ImageEffect
    {
        public override EffectOrder order => EffectOrder.Stutter;
        public override bool changesNothing => owner.recordings == 0 && owner.playing is null;
        public override bool keepsImage => owner.playing is null;

        public override void Draw(RenderTexture source, RenderTexture target)
        {
            owner.Record(source);
            if (owner.playing is { } span)
                owner.Show(span, source, target);
        }
    }
}
