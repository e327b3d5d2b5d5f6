/*
 * Shows a character as a sprite whose moods are named clips of one picture sheet. Setup picks the
 * sheet data, cuts it into frames and starts a clip, and PlayExpression switches clips and sets
 * the clock back to zero. OnFrame advances that clock, OnBeat rewinds beat clips or ends still
 * ones, and ShowFrame turns the clock into a picture. Until a clip has been found, beats are only
 * counted and nothing is drawn.
 */
using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>A character with its moods: a mood is the name of a clip.</summary>
public class scrChar : Entity
{
    private const float FramesPerBeat = 4;
    private const int BeatsOfStill = 3;

    public static IReadOnlyDictionary<Character, CustomAnimationData> baseCharacterAnimations = new Dictionary<Character, CustomAnimationData>();
    public static Dictionary<string, scrChar> namedCharacters = [];

    public string charName = "";
    public Character character;

    /// <summary>Has no happy face, or none for misses.</summary>
    public bool noHappy, noMiss;
    public int beatsOnThisExpression;
    public bool paused;

    /// <summary>Does not sing the count; the name of those clips without their number; the next expression leaves this one alone.</summary>
    public bool noBeep, keepAnimation;
    public string beepAnimName = "beep";

    /// <summary>Read characters are dropped before a new level.</summary>
    public static void FlushCharacters() => namedCharacters.Clear();

    /// <summary>Goes on though the game stands.</summary>
    public virtual void KeepMoving() { }
    private CustomAnimationData data = new();
    private Sprite[] frames = [];
    private CustomAnimationData.Clip? clip;
    private float time, clipSpeed = 1;

    private static void ResetStatics() => namedCharacters = [];

    public void Setup(Character character, string expression = GC.NeutralExpression, string? customCharacterName = null)
    {
        Setup();
        this.character = character;
        // A character without data of its own borrows the Samurai's; if that is missing too, the
        // data from before stays.
        data = baseCharacterAnimations.GetValueOrDefault(character) ?? baseCharacterAnimations.GetValueOrDefault(Character.Samurai) ?? data;
        frames = Cut(data);
        PlayExpression(expression);
    }

    public void ChangeCharacter(Character newChar, string? customName = null)
    {
        // The same character keeps its cut frames and only returns to neutral. Custom goes through
        // Setup even when it is already set.
        if (newChar == character && newChar != Character.Custom) PlayExpression(GC.NeutralExpression);
        else Setup(newChar, GC.NeutralExpression, customName);
        charName = newChar.ToString();
    }

    public void PlayExpression(string expression, float speed = 1)
    {
        // An unknown name changes nothing: the running clip keeps its clock and its beat count.
        if (!data.clips.TryGetValue(expression, out var next)) return;
        (clip, clipSpeed, time, beatsOnThisExpression) = (next, speed, 0, 0);
        ShowFrame();
    }

    public bool ExpressionExists(string expression) => data.clips.ContainsKey(expression);
    public bool IsCurrentExpression(string expression) => clip?.name == expression;
    public void PauseCustomAnimation(bool pause) => paused = pause;

    public override void OnBeat()
    {
        base.OnBeat();
        beatsOnThisExpression++;
        if (clip is null) return;
        // Beat clips start over on each beat. A clip with 0 fps has no length of its own, so it
        // gives way to neutral on the third beat after it began.
        if (clip.loop == "onBeat") time = 0;
        else if (clip.fps == 0 && beatsOnThisExpression == BeatsOfStill) PlayExpression(GC.NeutralExpression);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (clip is null || paused) return;
        time += Time.deltaTime * clipSpeed;
        // A clip that plays once ends by its clock: 8 frames at 4 fps last 2 seconds at speed 1.
        if (clip.loop == "no" && clip.fps > 0 && time * clip.fps >= clip.frames.Length) PlayExpression(GC.NeutralExpression);
        ShowFrame();
    }

    private void ShowFrame()
    {
        // For beat clips fps means frames per beat. With 0 fps and a crotchet of 0.5 the rate is 4
        // / 0.5 = 8 frames a second.
        var rate = clip!.loop == "onBeat" ? (clip.fps > 0 ? clip.fps : FramesPerBeat) / (conductor?.crotchet ?? 1) : clip.fps;
        var frame = Math.Min((int)(time * rate), clip.frames.Length - 1);
        // A frame number beyond the cut sheet leaves the previous picture standing.
        if (clip.frames[frame] < frames.Length) sprite.sprite = frames[clip.frames[frame]];
    }

    private static Sprite[] Cut(CustomAnimationData data)
    {
        if (data.texture is not { } texture) return [];
        // At least one column and row remain when the sheet is smaller than a frame. Frames are
        // numbered row by row: with 3 columns, frame 4 lies in column 1 of row 1.
        var (columns, rows) = (Math.Max(1, texture.width / data.width), Math.Max(1, texture.height / data.height));
        return [.. Enumerable.Range(0, columns * rows).Select(i => new Sprite
        {
            name = data.name + i, texture = texture, x = i % columns * data.width, y = i / columns * data.height, width = data.width, height = data.height,
            anchor = new Vector2(data.width / 2f, data.height / 2f),
        })];
    }
}
