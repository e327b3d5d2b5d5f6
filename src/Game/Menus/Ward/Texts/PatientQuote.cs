/*
 * Runs a quote as a timed sequence, with a loop in OnFrame for the sound. Make builds the box
 * hidden; Show measures the whole quote, empties the words again and starts the sequence, which
 * waits, shows the box and lets the text grow. The flag isTyping links the two: the sequence sets
 * it, and OnFrame plays blips while it is true. Show and Hide kill the running sequence before
 * anything else.
 */
namespace Zomvara;

/// <summary>What a patient says while the player reads the details. It is typed letter by letter, in the patient's voice.</summary>
public sealed class PatientQuote : ZVBase
{
    private const float SecondsBefore = 2;
    private const float SecondsALetter = 0.05f;
    private const float BlipSeconds = 0.05f;
    private const float BlipVariance = 0.005f;
    /// <summary>
    /// The limits are reciprocal, about 0.971 and 1.03, so the pitch strays by the same ratio
    /// downwards as upwards.
    /// </summary>
    private const float LowestPitch = 1 / 1.03f;
    private const float HighestPitch = 1.03f;
    private const float Left = 8;
    private const float Top = 12;
    private const float Width = 158;
    private const float Margin = 7;

    private Image box = null!;
    private Text words = null!;
    private AudioSource voice = null!;
    private Sequence? typing;
    private bool isTyping;
    private float secondsToBlip;

    public static PatientQuote Make(Transform canvas)
    {
        var box = UI.Panel(canvas, "PatientQuote");
        // A click beside the chart closes it, also here.
        box.catchesPointer = false;
        return box.gameObject.AddComponent<PatientQuote>(quote =>
        {
            quote.box = box;
            quote.words = Text.Make(box.transform, "Words", "", TextAnchor.UpperLeft, Theme.Ink);
            quote.words.rectTransform.Put(TextAnchor.UpperLeft, Margin, 2 - Margin, Width - 2 * Margin, 60);
            quote.voice = box.gameObject.AddComponent<AudioSource>();
            box.gameObject.SetActive(false);
        });
    }

    /// <param name="speaker">Whose voice the letters have.</param>
    public void Show(string quote, Character speaker)
    {
        typing?.Kill();
        // A sequence killed halfway may not reach the callback that clears this flag, and the
        // blips would go on without letters.
        isTyping = false;
        if (quote == "")
            return;
        MenuWords.Set(words, quote, bold: false);
        var height = words.preferredHeight;
        // The lines break where they will be in the end, also while they grow.
        quote = string.Join('\n', words.layout.lines.Select((_, i) => LineOf(quote, i)));
        // The words may be emptied only now: the height and the line starts were read from the
        // layout of the full quote.
        words.text = "";
        box.rectTransform.Put(TextAnchor.UpperLeft, Left, -Top, Width, height + 2 * Margin);
        voice.clip = ZVUtils.GetSpeechTickerSoundForCharacter(speaker, null);
        voice.outputGroup = ZVUtils.GetMixerGroup(MixerPath.Dialogue);
        // A quote of 40 characters, line breaks included, appears after 2 seconds and is complete
        // 40 * 0.05 = 2 seconds later.
        typing = Sequence.Play(s =>
            s.Interval(SecondsBefore)
                .Callback(() =>
                {
                    box.gameObject.SetActive(true);
                    isTyping = true;
                })
                .Append(words.TweenText(quote, quote.Length * SecondsALetter))
                .Callback(() => isTyping = false)
        );
    }

    public void Hide()
    {
        typing?.Kill();
        isTyping = false;
        box.gameObject.SetActive(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (secondsToBlip > 0)
        {
            secondsToBlip -= Time.unscaledDeltaTime;
            return;
        }
        if (!isTyping)
            return;
        voice.pitch = RXRandom.Range(LowestPitch, HighestPitch);
        voice.volume = RXRandom.Range(0.91f, 1.1f) * scrConductor.GlobalOtherSoundVolume;
        voice.Play();
        secondsToBlip = BlipSeconds + RXRandom.Range(-BlipVariance, BlipVariance);
    }

    private string LineOf(string text, int line)
    {
        var lines = words.layout.lines;
        // With lines that start at 0 and 8, "one two three" gives [0..8], trimmed to "one two",
        // and [8..13], "three". The last line has no successor and ends with the text.
        var end = line + 1 < lines.Count ? lines[line + 1].startCharIndex : text.Length;
        return text[lines[line].startCharIndex..end].TrimEnd();
    }
}
