namespace Zomvara;

// How dialogues are typed. Speeds are factors on the typing clock: above 1 is faster.
public sealed partial class ZVConstants
{
    // Seconds
    public float ink_baseTimePerCharacterPassive = 0.035f;
    public float ink_baseTimePerCharacterActive = 0.03f;
    public float ink_minTimeBetweenLinesPassive = 0.8f;
    public float ink_maxTimeBetweenLinesPassive = 4;
    public float ink_passiveReadingTimePerCharacter = 0.04f;

    // Pauses in seconds, before they are divided by ink_fastforward: the factor by which a press speeds up the typing
    public float ink_bigPause = 2;
    public float ink_smallPause = 0.8f;

    public float ink_fastforward = 4;
    public float ink_baseTime_CJK_multiplier = 2;

    /// <summary>The speed of the typing clock in a pause after a punctuation mark, also when a press has sped up the line.</summary>
    public float ink_punctuationMarkFastMultiplier = 1;
    public float ink_vslow_Dialogue_Speed = 0.3f;
    public float ink_slow_Dialogue_Speed = 0.6f;
    public float ink_normal_Dialogue_Speed = 1;
    public float ink_fast_Dialogue_Speed = 1.5f;
    public float ink_vfast_Dialogue_Speed = 2.5f;
    public float ink_vvvfast_Dialogue_Speed = 5;
    public float ink_shout_Dialogue_Speed = 1.6f;
    public float ink_zir_Dialogue_Speed = 0.9f;
    public float ink_vuzuz_Dialogue_Speed = 1.05f;
    public float ink_excited_Dialogue_Speed = 1.4f;
}
