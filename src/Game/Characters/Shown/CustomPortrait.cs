namespace Zomvara;

/// <summary>A character's moving portrait in a picture of the interface.</summary>
public sealed class CustomPortrait : InvisibleEntity
{
    private const int BeatsOfStill = 3;

    public string customCharacter = "";
    public Character character;

    /// <summary>Expressions leave this one alone, unless they say otherwise.</summary>
    public bool keepAnimation;
    public int beatsOnThisExpression;

    /// <summary>Seconds of a beat; 0 is the song's.</summary>
    public float customCrotchet;

    /// <summary>A clip begins anew instead of giving way to the calm one.</summary>
    public bool forceLoop;

    /// <summary>
    /// Our own characters hold the last picture of an expression until the next line. Those of players give way to the calm clip, as their
    /// authors expect.
    /// </summary>
    public bool holdsExpressions;
    public CustomAnimation customAnimation = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        customAnimation = gameObject.GetOrAddComponent<CustomAnimation>();
        customAnimation.renderMode = CustomAnimation.RenderMode.RawImage;
        customAnimation.onAnimationCompleted = OnClipEnd;
    }

    public bool Setup(Character character, string expression) =>
        scrChar.baseCharacterAnimations.GetValueOrDefault(character) is { } data && Setup(data, character, expression);

    public bool Setup(CustomAnimationData data, Character character, string expression)
    {
        Show(data);
        this.character = character;
        return PlayExpression(expression);
    }

    /// <summary>A character of the running level; false, and nothing changes, when it has none of that name.</summary>
    public bool Setup(string customCharacter, string expression)
    {
        if (game?.currentLevel?.customCharacterData.GetValueOrDefault(customCharacter) is not { } data)
            return false;
        Show(data);
        character = Character.Custom;
        this.customCharacter = customCharacter;
        return PlayExpression(expression);
    }

    public bool PlayExpression(string expression, bool ignoreKeep = false, float speedMultiplier = 1)
    {
        if (expression == "" || keepAnimation && !ignoreKeep)
            return false;
        if (customAnimation.data.FindClip(expression) is not { } clip)
            return false;
        customAnimation.PlayFromClip(clip, speedMultiplier, customCrotchet);
        beatsOnThisExpression = 0;
        return true;
    }

    public override void OnBeat()
    {
        base.OnBeat();
        if (customAnimation.currentClip is not { } clip)
            return;
        beatsOnThisExpression++;
        if (clip.type == AnimationType.LoopOnBeat)
            customAnimation.AttemptLoopOnBeat(customCrotchet);
        else if (clip.fps == 0 && beatsOnThisExpression == BeatsOfStill && !forceLoop && !holdsLastPicture)
            PlayExpression(GC.NeutralExpression);
    }

    private bool holdsLastPicture => holdsExpressions && character != Character.Custom;

    private void Show(CustomAnimationData data)
    {
        customAnimation.data = data;
        customAnimation.isNewData = true;
        customAnimation.enabled = true;
    }

    private void OnClipEnd(CustomAnimation player, CustomAnimationClip clip)
    {
        if (!holdsLastPicture && clip.name != GC.NeutralExpression && clip.type != AnimationType.LoopOnBeat)
            PlayExpression(forceLoop ? clip.name : GC.NeutralExpression);
    }
}
