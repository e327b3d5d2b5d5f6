/*
 * Scrolls one container per pattern and takes each note through its states by the beat. OnEnable
 * makes the notes if a container is missing, hides them and takes the song's present time as beat
 * 0. Then OnFrameEnd works out the beat, moves the containers and has Follow check each note.
 * Follow shows a note, flies it in, presses it down when it starts and lets it up when it ends.
 * Patterns have to be filled in before the object is enabled.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// Notes that scroll to the left in time with the song. Each one drops and lights up while it sounds. Most of them fly out of Zadi's row.
/// </summary>
public sealed class ZadiMidi : ZVBase
{
    private const int BeatsPerBar = 4;

    /// <summary>A note shows when it is this many beat widths away.</summary>
    private const float SeenFrom = 24;

    /// <summary>The first notes are there from the start.</summary>
    private const float FirstFlyingBeat = 8;
    private const float FlySeconds = 0.75f;
    private const float LightSeconds = 0.2f;
    private const float Light = 0.25f;
    private const int Order = 20;

    /// <summary>
    /// A note only moves forward through these, by one state a frame at most.
    /// </summary>
    internal enum State
    {
        Hidden,
        Shown,
        Sounding,
        Over,
    }

    public sealed class Pattern
    {
        public Color color = Color.white;

        /// <summary>Multiplies the speed and the length of the notes.</summary>
        public float noteSpeed = 1;
        public Note[] notes = [];
        internal Transform container = null!;
    }

    /// <param name="bar">Counted from 1.</param>
    /// <param name="duration">In beats.</param>
    /// <param name="pitch">Counted from 1.</param>
    public sealed class Note(float bar, float duration, int pitch)
    {
        public float bar { get; } = bar;
        public float duration { get; } = duration;
        public int pitch { get; } = pitch;
        internal SheetSprite renderer = null!;
        internal State state;
        /// <summary>
        /// Counted from the moment of enabling: bar 1 is beat 0, bar 3.5 is beat 10.
        /// </summary>
        internal float startBeat => (bar - 1) * BeatsPerBar;
    }

    public List<Pattern> patterns = [];

    /// <summary>The height of a step in pitch.</summary>
    public float beatHeight = 6;

    /// <summary>The length of a beat at note speed 1.</summary>
    public float beatWidth = 16;

    private float startTime;
    private float bpm;
    private Transform? zadiTransform;

    /// <summary>Makes the notes of all patterns, in place of those that are there.</summary>
    public void GenerateNotes()
    {
        foreach (var pattern in patterns)
        {
            if (pattern.container.Exists())
                pattern.container.gameObject.Destroy();
            pattern.container = new GameObject("Pattern", transform).transform;
            pattern.container.localPosition = new Vector3(0, 0, pattern.noteSpeed);
            foreach (var note in pattern.notes)
                MakeNote(pattern, note);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Has to come before the loop below, as a note has no renderer until MakeNote ran. One
        // missing container makes all patterns anew.
        if (patterns.Exists(static p => !p.container.Exists()))
            GenerateNotes();
        bpm = conductor.bpm;
        startTime = conductor.songFileTimeVisual;
        foreach (var note in patterns.SelectMany(static p => p.notes))
            note.renderer.gameObject.SetActive(false);
        // Stays null if no active row has this character; FlyIn then leaves out the flight.
        zadiTransform = game
            .rows.Select(static r => r.ent)
            .FirstOrDefault(static e => e is { isActiveAndEnabled: true, character.character: Character.HoodieBoy })
            ?.character.transform;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!conductor.Exists() || !conductor.songStarted)
            return;
        // At 120 bpm, 3 seconds after enabling is beat 6. The tempo is the one read in OnEnable.
        var beat = (conductor.songFileTimeVisual - startTime) * bpm / 60;
        foreach (var pattern in patterns)
        {
            // Moves before Follow runs, because FlyIn puts a note at a world position that a later
            // scroll would shift. A note's own x is its start beat in the same measure, so it
            // reaches 0 just as it starts.
            pattern.container.localPosition = new Vector3(-beatWidth * pattern.noteSpeed * beat, 0, 0);
            foreach (var note in pattern.notes)
                Follow(pattern, note, beat);
        }
    }

    private void Follow(Pattern pattern, Note note, float beat)
    {
        // Dividing by the speed keeps the distance the same: at speed 1 a note shows 24 beats
        // ahead, at speed 2 only 12, both 384 units away at a beat width of 16.
        if (note.state == State.Hidden && beat >= note.startBeat - SeenFrom / pattern.noteSpeed)
        {
            note.state = State.Shown;
            note.renderer.gameObject.SetActive(true);
            if (beat > FirstFlyingBeat)
                FlyIn(note);
        }
        else if (note.state == State.Shown && beat >= note.startBeat)
            Press(note, State.Sounding, Light, -beatHeight / 2);
        else if (note.state == State.Sounding && beat >= note.startBeat + note.duration)
            Press(note, State.Over, 0, beatHeight / 2);
    }

    private void FlyIn(Note note)
    {
        var bar = note.renderer.transform;
        // Kept before both are changed, since they are where the tweens have to end.
        var (place, length) = (bar.localPosition, bar.localScale.X);
        note.renderer.ScaleX(beatWidth);
        // The note stays one beat width long during the flight and then grows to its length, so
        // all is done after 1.5 s.
        bar.TweenScaleX(length, FlySeconds, new() { ease = Ease.OutSine, delay = FlySeconds });
        if (!zadiTransform.Exists())
            return;
        bar.position = zadiTransform.position;
        // A local move, so the container goes on scrolling under it and the note lands in its
        // right place in the row.
        bar.TweenLocalMove(place, FlySeconds, new() { ease = Ease.OutQuad });
    }

    private static void Press(Note note, State state, float light, float way)
    {
        note.state = state;
        var bar = note.renderer.transform;
        // Brings a flight or an earlier press to its end at once, so that bar.y below is a resting
        // height. Without it, a short note would come to rest off its line. Down 3 and up 3, at a
        // beatHeight of 6, cancel out.
        Tweens.Kill(bar, complete: true);
        Tween.To(
            () => note.renderer.flash,
            v => note.renderer.flash = v,
            light,
            LightSeconds,
            new() { ease = Ease.OutSine, target = note.renderer }
        );
        bar.TweenLocalY(bar.y + way, LightSeconds, new() { ease = Ease.OutSine });
    }

    private void MakeNote(Pattern pattern, Note note)
    {
        var bar = new GameObject("Note", pattern.container).AddComponent<SheetSprite>();
        bar.sprite = scrQuad.Unit;
        bar.color = pattern.color;
        bar.sortingOrder = Order;
        bar.transform.localPosition = new Vector3(pattern.noteSpeed * note.startBeat * beatWidth, beatHeight * (note.pitch - 1), 0);
        // The speed stretches length and start alike, so a note passes in just its duration: 1.5
        // beats at speed 2 are 48 units long and scroll by at 32 a beat.
        bar.ScaleXY(pattern.noteSpeed * beatWidth * note.duration, beatHeight);
        note.renderer = bar;
    }
}
