using System.Data;
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Formulas in level files, over what the level knows: its public fields and properties by name.</summary>
public partial class LevelBase : ILevelState
{
    private const string randPrefix = "Rand(";

    /// <summary>Each operator of a formula goes one call deeper: a longer one could end the program.</summary>
    private const int LongestFormula = 2000;

    private const BindingFlags Readable = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;

    private static readonly string[] formulaWords = ["And", "Or", "Not", "IIf"];
    private static readonly DataTable dt = new() { Locale = CultureInfo.InvariantCulture };

    // Levels write these themselves.

    // Levels write these themselves.
    [LevelCall]
    public int i0;

    // Levels write these themselves.
    [LevelCall]
    public int i1;

    // Levels write these themselves.
    [LevelCall]
    public int i2;

    // Levels write these themselves.
    [LevelCall]
    public int i3;

    // Levels write these themselves.
    [LevelCall]
    public int i4;

    // Levels write these themselves.
    [LevelCall]
    public int i5;

    // Levels write these themselves.
    [LevelCall]
    public int i6;

    // Levels write these themselves.
    [LevelCall]
    public int i7;

    // Levels write these themselves.
    [LevelCall]
    public int i8;

    // Levels write these themselves.
    [LevelCall]
    public int i9;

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

    [LevelCall]
    public int buttonPressCount;
    public OffsetType lastHeldPress;
    public OffsetType lastHeldRelease;
    private int buttonPressCountPrevious;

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

    /// <summary>Somebody pressed since this was last asked.</summary>
    public bool buttonPress
    {
        get
        {
            var grown = buttonPressCount > buttonPressCountPrevious;
            buttonPressCountPrevious = buttonPressCount;
            return grown;
        }
    }

    public bool autoplay => debugSettings.Auto;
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
    public int beatNumber => (int)MathF.Floor(conductor.currentBeat);
    public bool isScrubbing => conductor.isScrubbing || conductor.runningScrubToNextBar;
    public bool inEditor => editorMode;
    public int editorVersion => ZVEditorConstants.CurrentVersion;
    public bool detailedLevelResults => game.showAbsoluteOffsets;
    public bool dialogueTickerSounds => dialogTickerSounds;
    public bool skippedLastSkippableCutscene => game.skippedLastSkippableCutscene;

    // Conditions of events ask these.
    IReadOnlyList<OffsetType> ILevelState.HitsOfRow(int row) =>
        [.. (row < 0 ? game.allHitOffsets : game.rowsHitOffsets[row]).Select(static hit => (OffsetType)hit.offsetType)];

    Rank ILevelState.CurrentRank => GetRankFromMistakes();
    int ILevelState.ButtonPressCount => buttonPressCount;
    bool ILevelState.ReducedFlash => Persistence.GetReducedFlash();
    bool ILevelState.TwoPlayerMode => GC.twoPlayerMode;
    bool ILevelState.NarrationEnabled => Narration.IsEnabled;
    SystemLanguage ILevelState.Language => ZVString.language;
    SystemLanguage ILevelState.VoiceLanguage => ZVString.voiceLanguage;

    bool ILevelState.Passed(Level level) => Persistence.GetStateFromLevel(level) == LevelState.Passed;

    bool ILevelState.IsBooth => ZVC.booth;
    bool ILevelState.VuzuzLeaves => !Persistence.GetVuzuzEnding();

    /// <summary>"true", "false", or a public field or property of every level; "!" before a bool turns it round.</summary>
    public object? GetVariable(string str)
    {
        var name = str.TrimStart('!');
        var negated = (str.Length - name.Length) % 2 == 1;
        var value = name switch
        {
            "true" => true,
            "false" => false,
            _ => typeof(LevelBase).GetField(name, Readable)?.GetValue(this)
                ?? typeof(LevelBase).GetProperty(name, Readable) switch
                {
                    { CanRead: true } property when property.GetIndexParameters().Length == 0 => property.GetValue(this),
                    _ => null,
                },
        };
        return negated && value is bool b ? !b : value;
    }

    public string EvaluateCurlyBracketsInString(string str) =>
        CurlyPiece().Replace(str, piece => Text(EvalStringWithVariables(piece.Groups[1].Value)));

    /// <summary>The same for texts that are shown anyway: one that cannot be worked out stays as it is written.</summary>
    public string WithValues(string text)
    {
        try
        {
            return EvaluateCurlyBracketsInString(text);
        }
        catch (Exception e)
        {
            Log.Warning("Using curly brackets but is not a variable: " + e.Message);
            return text;
        }
    }

    /// <summary>The value of a formula. Throws when it cannot be worked out.</summary>
    public object EvalStringWithVariables(string str)
    {
        var result = EvalString(ReplaceVarsWithValues(str, [], out var hasRandWrapper));
        return hasRandWrapper ? RXRandom.Range(1, Convert.ToInt32(result, CultureInfo.InvariantCulture) + 1) : result;
    }

    public string ReplaceVarsWithValues(string str, Dictionary<string, string> variableCache, out bool hasRandWrapper)
    {
        var inner = RemoveRand(str);
        hasRandWrapper = inner is not null;
        return Word()
            .Replace(
                inner ?? str,
                word =>
                {
                    if (Array.IndexOf(formulaWords, word.Value) >= 0)
                        return word.Value;
                    if (variableCache.TryGetValue(word.Value, out var known))
                        return known;
                    var value = GetVariable(word.Value) ?? throw new ArgumentException($"\"{word.Value}\" is no variable");
                    return variableCache[word.Value] = Text(value);
                }
            );
    }

    public static object EvalString(string str) =>
        str.Length <= LongestFormula ? dt.Compute(str, "") : throw new ArgumentException("The formula is too long");

    /// <summary>What stands inside "Rand(...)", or nothing when the text does not begin so.</summary>
    public static string? RemoveRand(string str)
    {
        if (!str.StartsWith(randPrefix, StringComparison.Ordinal))
            return null;
        var inner = str[randPrefix.Length..].TrimEnd(' ');
        return (inner.EndsWith(')') ? inner[..^1] : inner).TrimEnd(' ');
    }

    private static string Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    [GeneratedRegex(@"\{([^]]+?)\}")]
    private static partial Regex CurlyPiece();

    [GeneratedRegex("!*[a-zA-Z][a-zA-Z0-9]+")]
    private static partial Regex Word();
}
