namespace Zomvara;

/// <summary>
/// A character with its expressions: an expression is the name of a clip. The six standard ones can be given other clips. Once an expression
/// is over, the character returns to its calm one, in step with the bar.
/// </summary>
public partial class scrChar : Entity, ISpeaker
{
    /// <summary>A picture that stands still is shown for so many beats.</summary>
    private const int BeatsOfStill = 3;

    /// <summary>The built-in characters.</summary>
    public static IReadOnlyDictionary<Character, CustomAnimationData> baseCharacterAnimations =
        new Dictionary<Character, CustomAnimationData>();

    /// <summary>Those whom scripts can find: "rowChar" and the row's number.</summary>
    public static Dictionary<string, scrChar> namedCharacters = [];

    public string charName = "";
    public Character character;

    /// <summary>Expressions leave this one alone, unless they say otherwise.</summary>
    public bool keepAnimation;

    /// <summary>Has no happy face.</summary>
    public bool noHappy;

    /// <summary>Has no face for misses.</summary>
    public bool noMiss;

    /// <summary>Has no face for the count.</summary>
    public bool noBeep;

    /// <summary>Ends its reactions before it shows the next one, and doesn't move with the beat.</summary>
    public bool noBeat;
    public int beatsOnThisExpression;

    // The clips that stand for the standard expressions
    public string neutralAnimName = GC.NeutralExpression;
    public string barelyAnimName = GC.BarelyExpression;
    public string missedAnimName = GC.MissedExpression;
    public string happyAnimName = GC.HappyExpression;
    public string beepAnimName = GC.BeepExpression;
    public string prehitAnimName = GC.PrehitExpression;

    /// <summary>Stands with an underscore before every expression.</summary>
    public string expressionPrefix = "";
    public bool setup;
    public CustomAnimation customAnimation = null!;

    /// <summary>What the character shows while the player reads its line, and again after each reaction.</summary>
    private CustomAnimationClip? held;

    public CustomAnimation body => customAnimation;

    internal static void ResetStatics()
    {
        baseCharacterAnimations = new Dictionary<Character, CustomAnimationData>();
        namedCharacters = [];
    }

    public static scrChar? Named(string name) => namedCharacters.GetValueOrDefault(name);

    /// <summary>Before a new level.</summary>
    public static void FlushCharacters() => namedCharacters.Clear();

    /// <summary>A character of its own, outside of any row.</summary>
    public static scrChar Create(Character character, string expression = GC.NeutralExpression)
    {
        var made = new GameObject(character.ToString());
        made.AddComponent<SheetSprite>();
        var shown = made.AddComponent<scrChar>();
        shown.Setup(character, expression);
        return shown;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!setup)
            Setup(character);
    }

    public void Setup(Character character, string expression = GC.NeutralExpression, string? customCharacterName = null)
    {
        Setup();
        customAnimation ??= gameObject.GetOrAddComponent<CustomAnimation>();
        (this.character, customAnimation.data) = DataOf(character, customCharacterName);
        if (!setup)
        {
            customAnimation.onAnimationCompleted += OnCustomAnimEnd;
            customAnimation.onAnimationCompleted += DoAnimationCompletedEvent;
            customAnimation.onClipFrameUpdate += DoAnimationFrameEvent;
        }
        // The first frame may already change the character.
        setup = true;
        held = null;
        // What the character before had to keep is not in the new sheet.
        keepAnimation = false;
        customAnimation.enabled = true;
        PlayExpression(expression);
    }

    public void ChangeCharacter(Character newChar, string? customName = null)
    {
        ResetExpressions();
        // The level's own characters are told apart by their data: several may have the same name in their descriptions.
        if (character == newChar && (newChar != Character.Custom || customAnimation.data == DataOf(newChar, customName).Data))
            return;
        Setup(newChar, GC.NeutralExpression, customName);
        charName = newChar.ToString();
    }

    /// <param name="disableOverride">Take the name as it is, though it is that of a standard expression.</param>
    /// <param name="time">Seconds into the clip.</param>
    public void PlayExpression(
        string expression,
        bool disableOverride = false,
        bool ignoreKeep = false,
        float speedMultiplier = 1,
        bool alreadyPrefixed = false,
        float time = 0
    )
    {
        if (!disableOverride)
            expression = ExpressionOverride(expression);
        if (!alreadyPrefixed && expressionPrefix != "")
            expression = $"{expressionPrefix}_{expression}";
        if (expression == "" || keepAnimation && !ignoreKeep || noBeat && expression != neutralAnimName && IsReacting())
            return;
        if (customAnimation.data.FindClip(expression) is { } clip)
            customAnimation.PlayFromClip(clip, timeStart: time);
        beatsOnThisExpression = 0;
    }

    public void HoldExpression(string expression)
    {
        PlayExpression(expression);
        held = customAnimation.currentClip is { type: not AnimationType.LoopOnBeat } clip ? clip : null;
    }

    public void StopHolding()
    {
        var last = held;
        held = null;
        if (last is not null && last == customAnimation.currentClip)
            PlayExpression(GC.NeutralExpression);
    }

    /// <summary>The clip that stands for a standard expression; any other name stays.</summary>
    public string ExpressionOverride(string expression) =>
        expression switch
        {
            GC.NeutralExpression => neutralAnimName,
            GC.BarelyExpression => barelyAnimName,
            GC.MissedExpression => missedAnimName,
            GC.HappyExpression => happyAnimName,
            GC.BeepExpression => beepAnimName,
            GC.PrehitExpression => prehitAnimName,
            _ => expression,
        };

    /// <summary>The name of the clip that stands for a moment of the rhythm.</summary>
    public ref string ExpressionSlot(OverrideExpression moment)
    {
        switch (moment)
        {
            case OverrideExpression.Happy:
                return ref happyAnimName;
            case OverrideExpression.Barely:
                return ref barelyAnimName;
            case OverrideExpression.Missed:
                return ref missedAnimName;
            case OverrideExpression.Prehit:
                return ref prehitAnimName;
            case OverrideExpression.Beep:
                return ref beepAnimName;
            default:
                return ref neutralAnimName;
        }
    }

    public bool ExpressionExists(string expression, bool disableOverride = false) =>
        GetCustomExpression(expression, disableOverride) is not null;

    public CustomAnimationClip? GetCustomExpression(string expression, bool disableOverride = false) =>
        customAnimation.data.clips.GetValueOrDefault(disableOverride ? expression : ExpressionOverride(expression));

    public bool IsCurrentExpression(string expression, bool disableOverride = false) =>
        customAnimation.currentClip is { } clip && clip.name == (disableOverride ? expression : ExpressionOverride(expression));

    public void ResetExpressions()
    {
        neutralAnimName = GC.NeutralExpression;
        barelyAnimName = GC.BarelyExpression;
        missedAnimName = GC.MissedExpression;
        happyAnimName = GC.HappyExpression;
        beepAnimName = GC.BeepExpression;
        prehitAnimName = GC.PrehitExpression;
        expressionPrefix = "";
        PlayExpression(GC.NeutralExpression);
    }

    public void PauseCustomAnimation(bool pause) => customAnimation.paused = pause;

    /// <summary>Goes on though the game stands.</summary>
    public void KeepMoving() => customAnimation.ignoreTimescale = true;

    public override void OnBeat()
    {
        base.OnBeat();
        beatsOnThisExpression++;
        if (noBeat || customAnimation?.currentClip is not { } clip)
            return;
        if (clip.type == AnimationType.LoopOnBeat)
            customAnimation.AttemptLoopOnBeat();
        else if (clip.fps == 0 && beatsOnThisExpression == BeatsOfStill && !ReturnToHeld(clip))
            PlayExpression(GC.NeutralExpression);
    }

    /// <summary>Back to the calm expression, part-way in, so that it keeps its place in the bar.</summary>
    private void OnCustomAnimEnd(CustomAnimation player, CustomAnimationClip clip)
    {
        if (clip.name == GC.NeutralExpression || clip.type == AnimationType.LoopOnBeat || ReturnToHeld(clip))
            return;
        if (player.data.clips.GetValueOrDefault(GC.NeutralExpression) is not { } calm)
            return;
        var beats = MathF.Ceiling(calm.frames.Length / (calm.fps > 0 ? calm.fps : CustomAnimation.DefaultFramesPerBeat));
        PlayExpression(GC.NeutralExpression, time: conductor.Exists() ? conductor.currentBeat % beats * conductor.crotchet : 0);
    }

    /// <summary>False if there is nothing to hold.</summary>
    private bool ReturnToHeld(CustomAnimationClip ended)
    {
        if (held is not null && held != ended)
            customAnimation.PlayFromClip(held);
        return held is not null;
    }

    private bool IsReacting() =>
        customAnimation.currentClip is { type: not AnimationType.LoopOnBeat } clip
        && (IsCurrentExpression(GC.HappyExpression) || IsCurrentExpression(GC.BarelyExpression) || IsCurrentExpression(GC.MissedExpression))
        && (clip.fps != 0 || beatsOnThisExpression < BeatsOfStill);

    /// <summary>A character that the level doesn't have is a samurai.</summary>
    private static (Character Character, CustomAnimationData Data) DataOf(Character character, string? customName)
    {
        if (character != Character.Custom)
            return (character, baseCharacterAnimations.GetValueOrDefault(character) ?? new CustomAnimationData());
        return game?.currentLevel?.customCharacterData.GetValueOrDefault(customName ?? "") is { } own
            ? (character, own)
            : DataOf(Character.Samurai, null);
    }
}
