/*
 * Gives a level's formulas and event conditions the values they read, and gives levels variables
 * to write. Levels set the i, f and b fields by calls, while the properties pass each read on to
 * the input, the conductor, the game or the saved settings, so an answer holds only for the moment
 * of reading. The explicit ILevelState members answer conditions in the same way, and the formula
 * methods hand their text to the formulas object. TweenFloat changes a float variable over time
 * and remembers its tween by the variable's number, so that a later call can replace it. Reading
 * buttonPress is the exception among the properties: it changes state.
 */
using ZVLevelEditor;

namespace Zomvara;

// What formulas in level files know: the variables that levels write, and what they read about the game.
public partial class LevelBase : ILevelState
{
    // Variables: levels set them by calls, and read them in formulas.

    [LevelCall]
    public int i0;

    /// <summary>
    /// While useScore is on, this number is also saved as the level's score, so a level that uses
    /// it for counting something else changes its score.
    /// </summary>
    [LevelCall]
    public int i1;

    [LevelCall]
    public int i2;

    [LevelCall]
    public int i3;

    [LevelCall]
    public int i4;

    [LevelCall]
    public int i5;

    [LevelCall]
    public int i6;

    [LevelCall]
    public int i7;

    [LevelCall]
    public int i8;

    [LevelCall]
    public int i9;

    /// <summary>
    /// The digit in the names f0 to f9 is the ID that TweenFloat takes: 0 moves this one, 9 moves
    /// f9.
    /// </summary>
    [LevelCall]
    public float f0;

    [LevelCall]
    public float f1;

    [LevelCall]
    public float f2;

    [LevelCall]
    public float f3;

    [LevelCall]
    public float f4;

    [LevelCall]
    public float f5;

    [LevelCall]
    public float f6;

    [LevelCall]
    public float f7;

    [LevelCall]
    public float f8;

    [LevelCall]
    public float f9;

    /// <summary>
    /// Starts as false, like b1 to b9, until SetAllBooleans turns all ten on together.
    /// </summary>
    [LevelCall]
    public bool b0;

    [LevelCall]
    public bool b1;

    [LevelCall]
    public bool b2;

    [LevelCall]
    public bool b3;

    [LevelCall]
    public bool b4;

    [LevelCall]
    public bool b5;

    [LevelCall]
    public bool b6;

    [LevelCall]
    public bool b7;

    [LevelCall]
    public bool b8;

    [LevelCall]
    public bool b9;

    /// <summary>How often players have pressed without hitting a beat.</summary>
    [LevelCall]
    public int buttonPressCount;

    /// <summary>How exact the last press on a held beat was.</summary>
    public OffsetType lastHeldPress;

    /// <summary>How exact the last release of a held beat was.</summary>
    public OffsetType lastHeldRelease;

    /// <summary>
    /// One slot for each of f0 to f9, at the index of its digit. A slot is null until TweenFloat is
    /// first called for that variable.
    /// </summary>
    private readonly Tween?[] floatTweens = new Tween?[10];
    /// <summary>
    /// The value of buttonPressCount when buttonPress was last read; the difference between the two
    /// tells whether there was a new press.
    /// </summary>
    private int buttonPressCountPrevious;

    // Input

    public bool upPress => ZVInput.upPress;
    public bool downPress => ZVInput.downPress;
    public bool leftPress => ZVInput.leftPress;
    public bool rightPress => ZVInput.rightPress;
    public bool upIsPressed => ZVInput.upIsPressed;
    public bool downIsPressed => ZVInput.downIsPressed;
    public bool leftIsPressed => ZVInput.leftIsPressed;
    public bool rightIsPressed => ZVInput.rightIsPressed;
    public bool upRelease => ZVInput.upRelease;
    public bool downRelease => ZVInput.downRelease;
    public bool leftRelease => ZVInput.leftRelease;
    public bool rightRelease => ZVInput.rightRelease;
    /// <summary>
    /// The four names that end in Released read the same input as those that end in Release, so a
    /// formula may use either form.
    /// </summary>
    public bool upReleased => ZVInput.upRelease;
    public bool downReleased => ZVInput.downRelease;
    public bool leftReleased => ZVInput.leftRelease;
    public bool rightReleased => ZVInput.rightRelease;
    public bool anyPlayerPress => ZVInput.anyPlayerPress;
    public bool p1Press => ZVInput.p1Press;
    public bool p2Press => ZVInput.p2Press;
    public bool p1IsPressed => ZVInput.p1IsPressed;
    public bool p2IsPressed => ZVInput.p2IsPressed;
    public bool p1Release => ZVInput.p1Release;
    public bool p2Release => ZVInput.p2Release;
    public bool anyPlayerRelease => p1Release || p2Release;

    /// <summary>A player has pressed since this property was last read.</summary>
    public bool buttonPress
    {
        // Reading uses up the press. With a count of 3 and a remembered 1, the first read gives
        // true and remembers 3; a second read gives false until the count reaches 4. Two formulas
        // that read this in the same frame therefore don't both see one press.
        get
        {
            var grown = buttonPressCount > buttonPressCountPrevious;
            // Stored even when the count hasn't grown: levels can set the count themselves, and
            // after a reset from 5 to 0 the next press must be compared with 0, not with 5.
            buttonPressCountPrevious = buttonPressCount;
            return grown;
        }
    }

    // The game and its clock

    public bool autoplay => debugSettings.Auto;
    /// <summary>
    /// Goes by the language of the voice, which is kept apart from that of the texts.
    /// </summary>
    public bool isChineseVoice =>
        ZVString.voiceLanguage is SystemLanguage.Chinese or SystemLanguage.ChineseSimplified or SystemLanguage.ChineseTraditional;
    public bool arePlayerInputsSwapped => Persistence.GetSwapP1AndP2Controls();
    public float levelSpeed => ZVTime.speed;
    public float bpm => conductor.bpm;
    public int crotchets => conductor.crotchetsPerBar;
    public float audioVolume => conductor.mainVolume;
    public int barNumber => conductor.barNumberUpdateOnBar;
    public int nextBarNumber => conductor.barNumberToGo;
    public float beatNumberFloat => conductor.currentBeat;
    /// <summary>
    /// Rounds down before the cast, because a cast alone cuts towards zero: 3.75 gives 3 either
    /// way, but -0.5 gives -1 here instead of 0.
    /// </summary>
    public int beatNumber => (int)MathF.Floor(conductor.currentBeat);
    public bool isScrubbing => conductor.isScrubbing || conductor.runningScrubToNextBar;
    public bool inEditor => editorMode;
    /// <summary>
    /// The version of the editor in this build, not the one in the level's own settings, which
    /// decides how tagged events are spaced.
    /// </summary>
    public int editorVersion => ZVEditorConstants.CurrentVersion;
    public bool detailedLevelResults => game.showAbsoluteOffsets;
    public bool dialogueTickerSounds => dialogTickerSounds;
    public bool skippedLastSkippableCutscene => game.skippedLastSkippableCutscene;

    /// <summary>The browser of levels knows the level by this text. It is empty for levels that were started elsewhere.</summary>
    public static string levelHash => scnBase.CurrentLevelHash ?? "";

    // Story levels reach the parts of the scene by these names.

    public Row[] rows => game.rows;
    public Rankscreen rankscreen => game.rankscreen;
    public ZVRoom room0 => game.rooms[0];
    public ZVRoom room1 => game.rooms[1];
    public ZVRoom room2 => game.rooms[2];
    public ZVRoom room3 => game.rooms[3];
    public Camera tkCam => room0.camera;
    /// <summary>
    /// The row must exist, since an index past the end of the array throws; rowEnt3 needs four
    /// rows. A row that exists may still have no entity, and then the result is null.
    /// </summary>
    public RowEntity? rowEnt0 => rows[0].ent;
    public RowEntity? rowEnt1 => rows[1].ent;
    public RowEntity? rowEnt2 => rows[2].ent;
    public RowEntity? rowEnt3 => rows[3].ent;

    // Conditions of events read these.
    IReadOnlyList<OffsetType> ILevelState.HitsOfRow(int row) =>
        [
            .. (row < 0 ? game.allHitOffsets : game.rowsHitOffsets.ElementAtOrDefault(row) ?? []).Select(static hit =>
                (OffsetType)hit.offsetType
            ),
        ];

    Rank ILevelState.CurrentRank => GetRankFromMistakes();
    /// <summary>
    /// Reads the counter itself and not buttonPress, so checking a condition doesn't use up a
    /// press.
    /// </summary>
    int ILevelState.ButtonPressCount => buttonPressCount;
    bool ILevelState.ReducedFlash => Persistence.GetReducedFlash();
    bool ILevelState.TwoPlayerMode => GC.twoPlayerMode;
    bool ILevelState.NarrationEnabled => Narration.IsEnabled;
    SystemLanguage ILevelState.Language => ZVString.language;
    SystemLanguage ILevelState.VoiceLanguage => ZVString.voiceLanguage;

    /// <summary>
    /// Only the exact state Passed counts; any other state of the level gives false.
    /// </summary>
    bool ILevelState.Passed(Level level) => Persistence.GetStateFromLevel(level) == LevelState.Passed;

    bool ILevelState.IsBooth => ZVC.booth;
    /// <summary>
    /// The saved value is turned round: this is true as long as GetVuzuzEnding gives false.
    /// </summary>
    bool ILevelState.VuzuzLeaves => !Persistence.GetVuzuzEnding();

    // Formulas

    /// <inheritdoc cref="LevelFormulas.GetVariable"/>
    public object? GetVariable(string str) => formulas.GetVariable(str);

    /// <inheritdoc cref="LevelFormulas.EvaluateCurlyBracketsInString"/>
    public string EvaluateCurlyBracketsInString(string str) => formulas.EvaluateCurlyBracketsInString(str);

    /// <inheritdoc cref="LevelFormulas.WithValues"/>
    public string WithValues(string text) => formulas.WithValues(text);

    /// <inheritdoc cref="LevelFormulas.EvalStringWithVariables"/>
    public object EvalStringWithVariables(string str) => formulas.EvalStringWithVariables(str);

    /// <summary>Moves one of the variables f0 to f9 to a value over time.</summary>
    [LevelCall, ListedMethod]
    public void TweenFloat(int floatID, float val, float durationBeats, string easeStr)
    {
        // Must come first: a number outside 0 to 9 has no slot in floatTweens, and FloatVariable
        // would take it for 9.
        if (floatID is < 0 or > 9)
            return;
        var ease = EaseOf(easeStr);
        // Ends the earlier tween of this variable before a new one takes its slot. Otherwise both
        // would write to the same field, and the older one could no longer be reached from here.
        floatTweens[floatID]?.Kill();
        floatTweens[floatID] = Tween.To(
            () => FloatVariable(floatID),
            v => FloatVariable(floatID) = v,
            val,
            Seconds(durationBeats),
            new() { ease = ease, target = game }
        );
    }

    /// <summary>Sets b0 to b9 to true, as they began in older versions.</summary>
    internal void SetAllBooleans() => b0 = b1 = b2 = b3 = b4 = b5 = b6 = b7 = b8 = b9 = true;

    /// <summary>
    /// Returns the field itself and not a copy, so the tween in TweenFloat can both read and assign
    /// through this one method.
    /// </summary>
    private ref float FloatVariable(int id)
    {
        switch (id)
        {
            case 0:
                return ref f0;
            case 1:
                return ref f1;
            case 2:
                return ref f2;
            case 3:
                return ref f3;
            case 4:
                return ref f4;
            case 5:
                return ref f5;
            case 6:
                return ref f6;
            case 7:
                return ref f7;
            case 8:
                return ref f8;
            // Stands for 9, but catches every other number too: 12 would also give f9. Callers
            // must check the range first, as TweenFloat does.
            default:
                return ref f9;
        }
    }
}
