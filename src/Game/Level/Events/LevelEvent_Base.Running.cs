using Zomvara;

namespace ZVLevelEditor;

// The methods that the running level calls. Each type of events overrides those that it needs.
public partial class LevelEvent_Base
{
    /// <summary>
    /// The event acts ahead of its own bar whatever its tag, which only runs it once more. What must be ready by then can't wait for conditions
    /// that change while the level plays. Only free-time beats look at theirs later, at their first pulse.
    /// </summary>
    public virtual bool actsOnItsOwnBar => info?.attribute.actsOnItsOwnBar == true;

    /// <summary>
    /// While its conditions are checked for some beats, the event runs in each frame in which they hold. Other events only run when they come true.
    /// </summary>
    public virtual bool runsInEachFrame => false;

    /// <summary>The conditions held in the frame before, too, so the event only goes on with what it did there.</summary>
    internal bool goesOn;

    /// <summary>When its tag is run, the event runs <see cref="TaggedActionVariant"/> in place of its usual action.</summary>
    public virtual bool hasTaggedSpecialMethod => false;

    /// <summary>A tag starts its sounds a moment ahead, and everything else on the beat. This says when the event runs; some run twice.</summary>
    public virtual TaggedEventType partsInTag => TaggedEventType.OnlyNonSound;

    /// <summary>When a sound of the event is due, in seconds from the start of the coming bar: on its beat, or when its tag is run.</summary>
    protected float SoundTime =>
        soundsFollowTag ? (float)((conductor.soundsDue ?? conductor.audioPos) - conductor.startOfNextBar) : conductor.BeatToTime(SoundBeat);

    private float SoundBeat
    {
        get
        {
            if (conditionalDuration == 0 || conductor.isScrubbing)
                return beat - 1;
            // Its conditions may hold only some time after its beat, when the next bar can already be prepared.
            var now = conductor.BeatOfComingBar(conductor.visualPos);
            return conductor.barNumber == bar ? MathF.Max(beat - 1, now) : now;
        }
    }

    /// <summary>
    /// The beat, from 0, to which the running action belongs. A tag or a condition can run the event on another beat than its own. After a hit, it
    /// is the beat that was hit, however early or late the press was.
    /// </summary>
    protected float MeantBeat =>
        conductor.meansComingBar ? beat - 1 : conductor.seen.BeatAt((conductor.actionDue ?? conductor.visualPos) - conductor.hitLate);

    /// <summary>Where the beats of the event begin, in beats from the start of the coming bar.</summary>
    /// <param name="toPress">How many beats after that the player presses.</param>
    protected float StartBeat(float toPress)
    {
        var isAhead = conductor.betweenPrebarAndBar && conductor.barNumber == bar;
        // While it waits for its conditions, its beat may pass as it does for a tag.
        var mayBeLate = game.currentLevel.runningFromTag || conditionalDuration > 0 && !isAhead;
        return mayBeLate ? conductor.StartInTag(beat - 1, toPress) : beat - 1;
    }

    /// <summary>The event starts its sounds because its tag was run, and not on its own beat.</summary>
    protected bool soundsFollowTag => conductor.soundsDue is not null || game.currentLevel.runningFromTag;

    /// <summary>
    /// Loads what the event needs, before the level starts. Sets <see cref="prepared"/> at its end, also when loading fails.
    /// </summary>
    public virtual IEnumerator<Wait> Prepare()
    {
        prepared = true;
        yield break;
    }

    public virtual void Run() { }

    public virtual void RunPrebar() { }

    public virtual void TaggedActionVariant() { }

    /// <summary>Starts the sounds of the event when its tag is run.</summary>
    public virtual void RunTaggedSounds() => Run();

    /// <summary>
    /// Loads pictures of the level over some frames, and sets <see cref="prepared"/>. Those that are missing stay null, and the log names them.
    /// </summary>
    protected IEnumerator<Wait> PreparePictures(string[] files, Texture2D?[] pictures)
    {
        // An event can name the same picture thousands of times.
        var known = new Dictionary<string, Texture2D?>();
        for (var i = 0; i < files.Length; i++)
        {
            var file = files[i] ?? "";
            if (!known.TryGetValue(file, out pictures[i]))
            {
                while (game.currentLevel.mustLoadInNextFrame)
                    yield return Wait.Frame;
                known[file] = pictures[i] = ZVEditorUtils.LoadLevelTexture(scnGame.levelToLoadSource, file);
                if (pictures[i] is null)
                    NameMissing(file);
            }
        }
        prepared = true;
    }

    /// <summary>Tells the author which picture the level's folder lacks, and where it is needed. One that can't be read is named elsewhere.</summary>
    protected void NameMissing(string picture)
    {
        if (picture != "" && !ZVEditorUtils.LevelHasFile(scnGame.levelToLoadSource, picture))
            Log.Warning($"{type} at bar {bar}, beat {beat}: \"{picture}\" is not in the level's folder.");
    }

    /// <summary>Loads these sounds and sets <see cref="prepared"/>.</summary>
    protected IEnumerator<Wait> PrepareSounds(params IEnumerable<SoundData?> sounds)
    {
        foreach (var sound in sounds)
        {
            while (game.currentLevel.mustLoadInNextFrame)
                yield return Wait.Frame;
            for (var loading = sound?.Prepare(); loading?.MoveNext() == true; )
                yield return loading.Current;
        }
        prepared = true;
    }
}
