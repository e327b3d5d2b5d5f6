/*
 * Plays a short sound over and over while a line is typed, with volume, pitch, pace and filters
 * set by markup tags. Reset brings back the plain voice, Apply lays tags over it one at a time,
 * and Tick starts a sound from the result unless the last one began too recently. Reset has to
 * come before tags are applied anew, because some multiply what is already set. Advance counts the
 * gap down by the time of one frame.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>The voice of a dialogue: a short sound for the characters that are typed. Tags change how it sounds.</summary>
public sealed class SpeechVoice
{
    private const float Cooldown = 0.065f;
    private const float SlowestCooldown = 0.095f;
    private const float CooldownPerDoubling = 0.01f;
    private const float CooldownSpread = 0.005f;
    private const float PitchRange = 0.03f;
    private const float Dry = -80;

    public readonly AudioSource source;

    // As the tags at the current place want it
    private float cooldown = Cooldown;
    private float volume = 1;
    private float basePitch = 1;
    private float pitchRange = PitchRange;

    /// <summary>Seconds until the next sound may begin.</summary>
    private float timer;

    public SpeechVoice(AudioSource source)
    {
        this.source = source;
        source.outputGroup = ZVUtils.GetMixerGroup(MixerPath.Dialogue);
    }

    /// <summary>Switched off for dialogues without sound.</summary>
    public bool enabled { get; set; } = true;

    public void Reset()
    {
        cooldown = Cooldown;
        volume = basePitch = 1;
        pitchRange = PitchRange;
        source.highPassCutoff = source.lowPassCutoff = source.distortion = 0;
        SetRoom(Dry);
    }

    /// <summary>
    /// Lets the next Tick sound at once instead of waiting out the gap.
    /// </summary>
    public void Clear() => timer = 0;

    public void Advance()
    {
        if (timer > 0)
            timer -= Time.unscaledDeltaTime;
    }

    /// <summary>Follows a tag that covers the current character.</summary>
    public void Apply(string tag, string? value)
    {
        switch (tag)
        {
            case "volume" when TryRead(value, out var v):
                volume = v;
                break;
            case "pitch" when TryRead(value, out var v):
                basePitch = v;
                break;
            case "pitchRange" when TryRead(value, out var v):
                pitchRange = v;
                break;
            case "speed" when TryRead(value, out var speed) && speed > 0:
                // Each doubling of the speed takes 0.01 s off the gap: speed 4 gives 0.045 s, and
                // from 8 on it stays at 0.035 s. Below an eighth it is held at 0.095 s.
                var doublings = Math.Min(MathF.Log2(speed), 3);
                cooldown = doublings < -3 ? SlowestCooldown : Cooldown - CooldownPerDoubling * doublings;
                break;
            case "whisper":
                Sound(0.45f, 0.95f);
                break;
            case "loud" or "bold" or "emphasis" or "highlight":
                Sound(1.2f, 1.04f);
                break;
            case "louder" or "shout":
                Sound(1.8f, 1.1f);
                break;
            case "phone":
                Filter(lowPass: 4200, highPass: 1800, distortion: 0.6f);
                break;
            case "megaphone":
                Filter(lowPass: 6000, highPass: 0, distortion: 0.4f);
                SetRoom(0);
                break;
        }
    }

    public void Tick()
    {
        if (!enabled || timer > 0 || source.clip is null)
            return;
        // The range works as a ratio both ways: 0.03 gives factors from about 0.971 to 1.03.
        source.pitch = Math.Clamp(basePitch * RXRandom.Range(1 / (1 + pitchRange), 1 + pitchRange), 0, 3);
        source.volume = Math.Clamp(volume * RXRandom.Range(0.91f, 1.1f) * scrConductor.GlobalOtherSoundVolume, 0, 1);
        source.Play();
        timer = cooldown + RXRandom.Range(-CooldownSpread, CooldownSpread);
    }

    /// <summary>
    /// A missing, unreadable or infinite value gives false, so its tag matches no case and changes
    /// nothing.
    /// </summary>
    private static bool TryRead(string? value, out float number) =>
        float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);

    /// <summary>
    /// These levels belong to the mixer, not to this source, so the echo stays until Reset sets it
    /// back to Dry.
    /// </summary>
    private static void SetRoom(float decibels)
    {
        AudioManager.Instance?.Mixer.SetFloat(MixerParameters.DialogueEchoWet, decibels);
        AudioManager.Instance?.Mixer.SetFloat(MixerParameters.DialogueReverbWet, decibels);
    }

    /// <summary>
    /// Builds on earlier tags, so their order counts: volume 0.5 and then loud gives 0.6, the other
    /// way round 0.5.
    /// </summary>
    private void Sound(float volumeFactor, float pitchFactor)
    {
        volume *= volumeFactor;
        basePitch *= pitchFactor;
    }

    private void Filter(float lowPass, float highPass, float distortion)
    {
        source.lowPassCutoff = lowPass;
        source.highPassCutoff = highPass;
        source.distortion = distortion;
    }
}
