using System.Numerics;

namespace Zomvara;

/// <summary>Moves single letters of the text on its object: they shake, wave or swirl.</summary>
public sealed class LetterMovementController : Component
{
    /// <summary>When true, letters keep moving while the game is paused.</summary>
    public bool ignoreTimescale;

    public float letterShakeRadius = 1;
    public float letterShakeInterval = .05f;
    public float letterWaveFrequency = 6;
    public float letterWaveHeight = 2;
    public float letterWavePhasePerChar = .1f;
    public float letterSwirlFrequency = 6;
    public float letterSwirlRadius = 1.5f;
    public float letterSwirlPhasePerChar = .1f;

    /// <summary>The current offset of each letter, by its index in the shown text.</summary>
    public readonly Dictionary<int, Vector3> charOffsets = [];

    private readonly Dictionary<int, CharMovementInfo> charsToMove = [];
    private float letterShakeTime;
    private bool applyShakes;
    private bool hasMovingText;
    private bool isTMP;
    private LetterMovement? textMovementComp;
    private LetterMovementTMP? tmpMovementComp;

    protected override void OnCreate()
    {
        base.OnCreate();
        isTMP = GetComponent<RichText>() is not null;
    }

    /// <summary>Starts to move a letter. A letter that moves already keeps its movement.</summary>
    public void AddCharIndex(int charIndex, LetterMovementType movementType, float[] multipliers)
    {
        if (movementType == LetterMovementType.None || !charsToMove.TryAdd(charIndex, new(charIndex, movementType, multipliers)))
            return;
        hasMovingText = true;
        MoveChar(charIndex, forceShake: true);
    }

    public void ClearAllChars()
    {
        foreach (var index in charsToMove.Keys)
            charOffsets[index] = Vector3.Zero;
        charsToMove.Clear();
        hasMovingText = false;
        letterShakeTime = 0;
        UpdateGraphic();
    }

    // Whoever types in this frame builds a rich text again, and its letters would be back in their places.
    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (Time.timeScale == 0 && !ignoreTimescale || !hasMovingText)
            return;
        MoveAllChars();
        UpdateGraphic();
    }

    private void MoveAllChars()
    {
        letterShakeTime += Time.unscaledDeltaTime;
        if (letterShakeTime >= letterShakeInterval)
        {
            letterShakeTime = 0;
            applyShakes = true;
        }
        foreach (var index in charsToMove.Keys)
            MoveChar(index, forceShake: false);
        applyShakes = false;
    }

    private void MoveChar(int i, bool forceShake)
    {
        var (_, type, m) = charsToMove[i];
        if (type == LetterMovementType.Shake && (applyShakes || forceShake))
            ShakeChar(i, m[0]);
        else if (type == LetterMovementType.Wave)
            WaveChar(i, m[0], m[1]);
        else if (type == LetterMovementType.Swirl)
            SwirlChar(i, m[0], m[1]);
    }

    private void ShakeChar(int i, float radiusMultiplier)
    {
        var r = letterShakeRadius * radiusMultiplier;
        charOffsets[i] = new Vector3(RXRandom.Range(-r, r), RXRandom.Range(-r, r), 0);
    }

    private void WaveChar(int i, float frequencyMultiplier, float heightMultiplier)
    {
        var angle = letterWaveFrequency * frequencyMultiplier * (Time.unscaledTime + letterWavePhasePerChar * i);
        charOffsets[i] = new Vector3(0, letterWaveHeight * heightMultiplier * (float)Math.Sin(angle), 0);
    }

    private void SwirlChar(int i, float frequencyMultiplier, float radiusMultiplier)
    {
        var angle = letterSwirlFrequency * frequencyMultiplier * (Time.unscaledTime + letterSwirlPhasePerChar * i);
        var radius = letterSwirlRadius * radiusMultiplier;
        charOffsets[i] = new Vector3(-radius * (float)Math.Cos(angle), radius * (float)Math.Sin(angle), 0);
    }

    private void UpdateGraphic()
    {
        // The component that moves the letters may have been added after this one.
        if (isTMP)
            (tmpMovementComp ??= GetComponent<LetterMovementTMP>())?.UpdateGraphic();
        else
            (textMovementComp ??= GetComponent<LetterMovement>())?.UpdateGraphic();
    }
}
