/*
 * Turns one story line into panel text, voice ticks and narration, and yields waits until the line
 * is read. Say drives it: FindSpeaker cuts off the speaker and sets up name, portrait and sound,
 * Narrate and MoveLetters prepare the parsed rest, then Type reveals it and LetRead holds each
 * page. Typing and waiting share ink.playbackTime, a store of seconds that letters and waits use
 * up, so one step can begin with time left from the step before. The fields line, pageStart and
 * baseSpeedMultiplier belong to the line being said, so a typer can run only one Say at a time.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>Shows one line of a dialogue: finds out who speaks, types the text letter by letter, and waits until it is read.</summary>
public sealed class LineTyper(ZVInk ink)
{
    private const string VoiceOfFolder = ".wav" + GC.ExternalSoundSuffix;
    /// <summary>
    /// Counted for each whitespace character in word-by-word mode, so two spaces in a row pause
    /// twice.
    /// </summary>
    private const float WordSeconds = 1;
    private const float WeightlifterFactor = 2.5f;
    /// <summary>
    /// Even instant text runs through the normal typing loop, only with time passing a thousand
    /// times faster, so pages still stop for the reader.
    /// </summary>
    private const float InstantFactor = 1000;

    /// <summary>What follows the last of these underscores belongs to the expression. A line of nothing but underscores would take long.</summary>
    private const int MaxNameParts = 12;

    // Where old stories write a number in brackets, it counts thirds of a second.
    private const float NumberPause = 1 / 3f;

    /// <summary>Everybody whom a line can name. The rest of the list are choices of the editor, and ordinary words.</summary>
    private static readonly Dictionary<string, Character> cast = Enum.GetNames<Character>()
        .Except([nameof(Character.None), nameof(Character.New), nameof(Character.Custom)])
        .ToDictionary(static name => name, Enum.Parse<Character>, StringComparer.OrdinalIgnoreCase);

    /// <summary>What each tag changes about the movement of letters. Where several change the same, the last one counts.</summary>
    private static readonly Dictionary<string, string> movements = new()
    {
        ["shake"] = "kind",
        ["wave"] = "kind",
        ["swirl"] = "kind",
        ["static"] = "kind",
        ["shakeRadius"] = "shakeRadius",
        ["waveHeight"] = "waveHeight",
        ["waveSpeed"] = "waveSpeed",
        ["swirlSpeed"] = "swirlSpeed",
        ["swirlRadius"] = "swirlRadius",
    };

    private readonly WaitForSecondsForDialogueCharacters rest = new(0);
    /// <summary>
    /// Takes ink.panel at construction, so the panel must exist before the typer does. The panel
    /// property below reads it anew at each use.
    /// </summary>
    private readonly SpeakerPlaces places = new(ink.panel);
    private LineMarkup line = null!;
    private float baseSpeedMultiplier;

    /// <summary>The first character of the page that is being typed.</summary>
    private int pageStart;

    private DialoguePanel panel => ink.panel;

    /// <summary>
    /// Nothing happens until the caller takes the first step. The inner enumerators are stepped by
    /// hand, so that each of their waits reaches the caller.
    /// </summary>
    public IEnumerator<Wait> Say(string text)
    {
        text = FindSpeaker(text);
        ink.UpdatePanelPosition();
        // Values go in after the speaker is cut off, so a colon inside a value cannot pass for the
        // end of a name. They go in before the markup is parsed, so tags inside a value work.
        if (ZVBase.game.Exists() && ZVBase.game.currentLevel is { } level)
            text = level.WithValues(text);
        line = new LineMarkup(text);
        pageStart = 0;
        // White stands for "no colour asked for". It is set again below, so a colour holds for one
        // line only.
        panel.dialogue.color = ink.colorToShow == Color.white ? Theme.Ink : ink.colorToShow;
        panel.dialogueText = line.coloredText;
        panel.ShowUpTo(0);
        // Needs the name that FindSpeaker has put on the panel.
        Narrate();
        // Must come before Type: this clears ink.stickyPanel, and the tags applied while typing
        // may set it again.
        MoveLetters();
        ink.voice.Clear();
        panel.downArrow.gameObject.SetActive(false);
        ink.colorToShow = Color.white;
        panel.dialogueTextLatinPixel.alignment = panel.dialogueTextVector.alignment = ink.textAlignment;

        for (var typing = Type(); typing.MoveNext(); )
            yield return typing.Current;
        // Closing colour tags at the very end lie behind the last place that Type reaches. For
        // "<bold>Hi</bold>" Type stops at 17, while the coloured text has 25 characters.
        panel.ShowUpTo(line.coloredText.Length);
        ink.isWordByWord = false;
        for (var reading = LetRead(line.colorlessText.Length); reading.MoveNext(); )
            yield return reading.Current;
    }

    public void EndLine() => places.End();

    public void FollowSpeaker() => places.Follow();

    /// <summary>Where the name of a line's speaker ends, or -1. Japanese and Chinese keyboards write a wide colon.</summary>
    public static int FindColon(ReadOnlySpan<char> line) => line.IndexOfAny(':', '：');

    /// <summary>
    /// Whom the words before a colon may name, the longest name first. Names and expressions may both have underscores: "old_anna_very_happy"
    /// is the very happy old_anna if the level has her, or else somebody called old.
    /// </summary>
    public static string[] NamesIn(string speaker)
    {
        // There is at least one part, even for an empty name. From the twelfth part on, the rest
        // stays together with its underscores.
        var parts = speaker.Split('_', MaxNameParts);
        return [.. Enumerable.Range(1, parts.Length).Reverse().Select(count => string.Join('_', parts.Take(count)))];
    }

    /// <summary>Whether one of the game's people has this name.</summary>
    public static bool IsInCast(string name) => cast.ContainsKey(name);

    /// <summary>The name and expression in front of a line's colon, if somebody has that name.</summary>
    public static bool ParsePortrait(string fullName, out bool isInternal, out string charName, out string expression)
    {
        // Null outside a level. Then only the cast can speak.
        var own = ZVBase.game.Exists() ? ZVBase.game.currentLevel?.customCharacterData : null;
        // The level's own people are tried with the longest name first. If none fits, the name is
        // what stands before the first underscore.
        charName = NamesIn(fullName).FirstOrDefault(name => own?.ContainsKey(name) == true) ?? fullName.Split('_', 2)[0];
        // The 1 skips the underscore: "anna_happy" gives "happy", and plain "anna" gives the
        // neutral expression.
        expression = charName.Length < fullName.Length ? fullName[(charName.Length + 1)..] : GC.NeutralExpression;
        // Also true if the level has its own character of that name, and FindSpeaker then shows
        // the one from the cast.
        isInternal = IsInCast(charName);
        return isInternal || own?.ContainsKey(charName) == true;
    }

    /// <summary>What is said in a line, without the name in front.</summary>
    public static string WordsOf(string line)
    {
        // A colon after unknown words belongs to the speech: "Listen: run" comes back whole if
        // nobody is called Listen.
        var colon = FindColon(line);
        return colon >= 0 && ParsePortrait(line[..colon].Trim(), out _, out _, out _) ? line[(colon + 1)..].Trim() : line;
    }

    /// <summary>Returns the line without its speaker.</summary>
    private string FindSpeaker(string text)
    {
        // Ends the place of the last speaker before anybody new is shown, also when this line has
        // no speaker.
        EndLine();
        baseSpeedMultiplier = 1;
        var colon = FindColon(text);
        // The test for a missing colon must come first, because the slice would throw at -1.
        if (colon < 0 || !ParsePortrait(text[..colon].Trim(), out var isInternal, out var name, out var expression))
        {
            panel.ShowName(null, default);
            panel.ShowPortrait(shown: false);
            ink.speechSource.clip = ZVUtils.GetSpeechTickerSoundForCharacter();
            return ZVString.samuraiMode ? ZVString.SamuraiModeText : text;
        }
        if (isInternal)
            ShowCharacter(cast[name], expression);
        else
            ShowCustomCharacter(text[..colon].Trim(), name, expression);
        // Samurai mode replaces only the words, so the speaker is still found in the real line.
        return ZVString.samuraiMode ? ZVString.SamuraiModeText : text[(colon + 1)..].Trim();
    }

    private void ShowCharacter(Character speaker, string expression)
    {
        // Swapped before anything is shown, so that name, portrait and sound all follow.
        if (speaker == Character.Janitor && (scnBase.instance as IStoryWard)?.doingRobots == true)
            speaker = Character.ZodiriJanitorReal;
        // In samurai mode, portrait, place and sound are the samurai's, while name and typing
        // speed stay the speaker's.
        var shown = ZVString.samuraiMode ? Character.Samurai : speaker;
        // A missing expression falls back to the neutral one. There is no portrait only if that
        // fails too, or for the weightlifter.
        var hasPortrait = shown != Character.Weightlifter && (panel.customPortrait.Setup(shown, expression) || ShowNeutral());
        // With a place, the panel's own portrait stays hidden and the name moves to the x of that
        // place.
        var place = places.Begin(shown, expression);
        panel.ShowPortrait(hasPortrait && place is null);
        panel.ShowName(ShortName(speaker), speaker, place?.x);
        ink.speechSource.clip = ZVUtils.GetSpeechTickerSoundForCharacter(shown, expression);
        // Type starts from this at each new character. A speed tag replaces it and does not
        // multiply it.
        baseSpeedMultiplier = speaker switch
        {
            Character.Vuzuz => ZVConstants.data.ink_vuzuz_Dialogue_Speed,
            Character.Zir => ZVConstants.data.ink_zir_Dialogue_Speed,
            _ => 1,
        };
    }

    /// <summary>
    /// Call only after ParsePortrait has found the name among the level's characters, because the
    /// lookup throws for others.
    /// </summary>
    private void ShowCustomCharacter(string prefix, string name, string expression)
    {
        var data = ZVBase.game.currentLevel.customCharacterData[name];
        panel.ShowPortrait(panel.customPortrait.Setup(name, expression) || ShowNeutral());
        // A name that is empty or an image file is not shown as text.
        panel.ShowName(string.IsNullOrEmpty(data.name) || LevelFiles.IsImageFile(data.name) ? null : data.name, Character.Custom);
        // The voice may name somebody of the cast, whose sound is then used. A null voice becomes
        // "", since the lookup throws on null.
        ink.speechSource.clip = cast.TryGetValue(data.voice ?? "", out var voice)
            ? ZVUtils.GetSpeechTickerSoundForCharacter(voice, expression)
            : VoiceInFolder(prefix, name);
    }

    /// <summary>A speaker without the wanted expression looks calm.</summary>
    private bool ShowNeutral() => panel.customPortrait.PlayExpression(GC.NeutralExpression);

    /// <summary>
    /// Looks for the full prefix before the bare name, and for .wav before .ogg. "anna_happy" tries
    /// anna_happy.wav, anna_happy.ogg, anna.wav and anna.ogg, each with the suffix of external
    /// sounds. If none is loaded, it warns and takes the default sound.
    /// </summary>
    private static AudioClip? VoiceInFolder(string prefix, string name)
    {
        string[] keys =
        [
            prefix + VoiceOfFolder,
            prefix + ".ogg" + GC.ExternalSoundSuffix,
            name + VoiceOfFolder,
            name + ".ogg" + GC.ExternalSoundSuffix,
        ];
        foreach (var key in keys)
            if (AudioManager.Instance?.audioLib.GetValueOrDefault(key) is { } clip)
                return clip;
        Log.Warning($"Could not find file: \"{keys[0]}\". Please make sure it is in the level folder.");
        return ZVUtils.GetSpeechTickerSoundForCharacter();
    }

    /// <summary>
    /// Cuts at the first hyphen or bracket: "Cole (night)" becomes "Cole".
    /// </summary>
    private static string ShortName(Character speaker) => CharacterNames.ShortOf(speaker).Split('-')[0].Split('(')[0].Trim();

    private void Narrate()
    {
        // Leaves before the flags below change, so the first line said after scrubbing still
        // counts as the first panel.
        if (ZVBase.conductor.Exists() && ZVBase.conductor.isScrubbing)
            return;
        var name = panel.characterNameBackground.gameObject.activeSelf ? panel.characterName.text : null;
        var spoken = line.colorlessText;
        // Nobody remembers who spoke last in the talk before.
        var isNewTalk = ink is { isFirstPanel: true, type: ZVInkType.Active };
        if (name is not null && (isNewTalk || name != ink.lastNarrationChar))
            spoken = ZVString.Get("narration.dialogue").Replace("[character]", name).Replace("[text]", spoken);
        // A line without a name stores "", so the next named speaker is announced again, even if
        // it is the same one.
        ink.lastNarrationChar = name ?? "";
        var flip = ink.isFirstPanel ? ink.startingFromPlayerAction : ink.type == ZVInkType.Active;
        Narration.Say(spoken, NarrationCategory.Dialogue, flip);
        ink.isFirstPanel = ink.startingFromPlayerAction = false;
    }

    private void MoveLetters()
    {
        var letters = panel.dialogue.GetComponent<LetterMovementController>()!;
        letters.ClearAllChars();
        // The order in the tag list is kept, because it decides which of several open tags wins.
        var begun = line
            .tags.Select(static (tag, order) => (tag, order))
            .Where(static t => movements.ContainsKey(t.tag.name))
            .ToLookup(static t => t.tag.start);
        // One queue for each property that tags can change, so that a wave's height does not push
        // out its speed.
        var open = new Dictionary<string, PriorityQueue<TagInfo, int>>();
        for (var i = 0; i < line.colorlessText.Length; i++)
        {
            // The queue gives out the lowest priority first, so the negative order puts the latest
            // tag on top. With shake at 0 and wave at 1, the wave wins, and the shake returns when
            // the wave ends. This stands before the whitespace test, so that a tag starting at a
            // space is not lost.
            foreach (var (tag, order) in begun[i])
                open.GetOrAdd(movements[tag.name]).Enqueue(tag, -order);
            if (char.IsWhiteSpace(line.colorlessText[i]))
                continue;
            // What kept the panel open is over with the next line. This line's own tags follow, so the last one can keep it open again.
            ink.stickyPanel = false;
            // Each letter starts from the defaults, so values of a tag that has ended do not
            // linger.
            ink.ResetLetterMovement();
            var movement = LetterMovementType.None;
            foreach (var ofKind in open.Values)
            {
                // Only ended tags on top are removed. One that ended further down goes when it
                // comes up.
                while (ofKind.TryPeek(out var ended, out _) && ended.end <= i)
                    ofKind.Dequeue();
                if (ofKind.TryPeek(out var last, out _))
                    movement = ApplyMovement(last, movement);
            }
            float[] multipliers = movement switch
            {
                LetterMovementType.Shake => [ink.letterShakeRadius],
                LetterMovementType.Wave => [ink.letterWaveFrequency, ink.letterWaveHeight],
                _ => [ink.letterSwirlFrequency, ink.letterSwirlRadius],
            };
            // The pixel text counts its letters with the tags, the vector text without them.
            letters.AddCharIndex(panel.usingPixelText ? line.PlaceOf(i) : i, movement, multipliers);
        }
    }

    private LetterMovementType ApplyMovement(TagInfo tag, LetterMovementType current)
    {
        // A tag without a number, or with an unreadable one, counts as 1.
        if (!float.TryParse(tag.value, CultureInfo.InvariantCulture, out var value))
            value = 1;
        switch (tag.name)
        {
            case "shake":
                return LetterMovementType.Shake;
            case "wave":
                return LetterMovementType.Wave;
            case "swirl":
                return LetterMovementType.Swirl;
            case "static":
                return LetterMovementType.None;
            case "shakeRadius":
                ink.letterShakeRadius = value;
                break;
            case "waveHeight":
                ink.letterWaveHeight = value;
                break;
            case "waveSpeed":
                ink.letterWaveFrequency = value;
                break;
            case "swirlSpeed":
                ink.letterSwirlFrequency = value;
                break;
            case "swirlRadius":
                ink.letterSwirlRadius = value;
                break;
        }
        return current;
    }

    private IEnumerator<Wait> Type()
    {
        var text = line.colorlessText;
        // Needs one entry more than there are characters: the last is the time to wait behind the
        // text.
        var times = Punctuation.Times(line, ink.timePerChar);
        var index = 0;
        // Differs from 0, so that actions and tags at the very start run too.
        var lastIndex = -1;
        var isDialogueMadeFaster = false;
        while (true)
        {
            // Speed and voice are reset first and then built up from the tags that cover this
            // character, so a tag's effect ends with its range.
            if (index != lastIndex)
            {
                ink.speedMultiplier = baseSpeedMultiplier;
                ink.voice.Reset();
                foreach (var action in line.actions)
                    if (action.position == index && Run(action.action) is > 0 and var pause)
                        yield return rest.Restart(pause);
                foreach (var tag in line.tags)
                    if (tag.Covers(index))
                        ApplyTag(tag);
            }
            lastIndex = index;
            // Once pressed, it stays fast until the page turns. The press that ended the last wait
            // does not count in its own frame, or it would also speed up the next text.
            isDialogueMadeFaster |=
                ink.type == ZVInkType.Active && index > 0 && ink.finishedDialogueFrame != ZVTime.currentFrame && ink.InputNext();
            ink.playbackTime += Speed(index, isDialogueMadeFaster) * ZVInk.deltaTimeForDialogues;
            // One frame can type several letters. At 0.05 seconds each, a store of 0.12 types two
            // and keeps 0.02.
            while (index < text.Length && ink.playbackTime > times[index])
            {
                // The next character lies behind the page, so what is shown must be read before
                // the page turns.
                if (line.PlaceOf(index) >= panel.pageEnd)
                {
                    for (var reading = LetRead(index); reading.MoveNext(); )
                        yield return reading.Current;
                    panel.downArrow.gameObject.SetActive(false);
                    panel.TurnTo(panel.pageEnd);
                    isDialogueMadeFaster = false;
                }
                ink.playbackTime -= times[index];
                index++;
                panel.ShowUpTo(line.PlaceOf(index));
                ink.voice.Tick();
                if (ink.isWordByWord && index < text.Length && char.IsWhiteSpace(text[index - 1]))
                    yield return rest.Restart(WordSeconds);
            }
            // The text is complete, but the time behind its last character must pass as well.
            if (index == text.Length && ink.playbackTime > times[index])
            {
                ink.playbackTime -= times[index];
                yield break;
            }
            yield return Wait.Frame;
        }
    }

    private float Speed(int index, bool isDialogueMadeFaster)
    {
        // Behind a punctuation mark a fixed factor holds, so neither speed tags nor a press change
        // that pause.
        if (index > 0 && Punctuation.IsAnyPunctuationMark(line.colorlessText, index - 1) && !IsInstant)
            return ZVConstants.data.ink_punctuationMarkFastMultiplier;
        var speed = ink.speedMultiplier;
        if (ink.weightlifterInGameDialogue)
            speed *= WeightlifterFactor;
        if (isDialogueMadeFaster)
            speed *= ZVConstants.data.ink_fastforward;
        return IsInstant ? speed * InstantFactor : speed;
    }

    /// <summary>
    /// Passive dialogues keep their speed, since nobody has to press for them.
    /// </summary>
    private bool IsInstant => DebugSettings.instance.InstantDialogue && ink.type == ZVInkType.Active;

    /// <summary>Returns the seconds for which the typing must wait.</summary>
    private static float Run(string action)
    {
        var c = ZVConstants.data;
        switch (action)
        {
            case "shout":
                ZVBase.Vfx.ShoutEffect();
                return 0;
            case "flash":
                ZVBase.Vfx.Flash(scrVfxControl.TopCameraIndex, 0.5f, 1);
                return 0;
            case "bigPause":
                return c.ink_bigPause / c.ink_fastforward;
            case "smallPause":
                return c.ink_smallPause / c.ink_fastforward;
        }
        // "[3]" waits one second and "[1.5]" half a second. Negative numbers give 0, and long
        // waits end at the maximum.
        if (float.TryParse(action, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds))
            return Math.Clamp(seconds * NumberPause, 0, ZVInk.MaxPause);
        Log.Warning($"Using obsolete tag! [{action}]");
        return 0;
    }

    private void ApplyTag(TagInfo tag)
    {
        ink.voice.Apply(tag.name, tag.value);
        // A speed must be above zero: typing would stand still otherwise, and Read divides by it.
        if (tag.name == "sticky")
            ink.stickyPanel = true;
        else if (tag.name == "speed" && float.TryParse(tag.value, CultureInfo.InvariantCulture, out var speed) && speed > 0)
            ink.speedMultiplier = speed;
    }

    /// <summary>Waits until the page is read, which ends before this character.</summary>
    private IEnumerator<Wait> LetRead(int end)
    {
        // pageStart moves on at the call, before any waiting. Pages that end at 40 and 65 give
        // lengths of 40 and 25.
        var length = end - pageStart;
        pageStart = end;
        return ink.type == ZVInkType.Passive ? Read(length) : WaitForPress();
    }

    /// <summary>A dialogue that goes on by itself leaves time to read.</summary>
    private IEnumerator<Wait> Read(int length)
    {
        var c = ZVConstants.data;
        // The time that typing took per character is subtracted, as the reader could read along.
        // With 0.06 seconds to read and 0.04 to type at double speed, 50 characters give (0.06 -
        // 0.02) * 50 = 2 seconds, before the limits apply.
        var seconds = Math.Clamp(
            (c.ink_passiveReadingTimePerCharacter - ink.DefaultTimePerChar / ink.speedMultiplier) * length,
            c.ink_minTimeBetweenLinesPassive,
            c.ink_maxTimeBetweenLinesPassive
        );
        while (ink.playbackTime < seconds)
        {
            yield return Wait.Frame;
            ink.playbackTime += ZVInk.deltaTimeForDialogues;
        }
        ink.playbackTime -= seconds;
    }

    private IEnumerator<Wait> WaitForPress()
    {
        // Goes on at once, without arrow, sound or press.
        if (ink.IsBehind())
            yield break;
        // A short delay before the arrow appears, which a press can cut short.
        while (ink.playbackTime < ZVInk.DelayForInterruptingText && !ink.InputNext())
        {
            yield return Wait.Frame;
            ink.playbackTime += ZVInk.deltaTimeForDialogues;
        }
        ink.playbackTime = 0;
        panel.downArrow.gameObject.SetActive(true);
        if (Narration.IsEnabled)
            ZVBase.PlaySound("sndPressToContinue", 1, ZVUtils.GetMixerGroup("InterfaceSoundsParent"));
        if (!(DebugSettings.instance.Debug && Input.GetKey(Key.LeftControl)))
        {
            // Waits until that input is over, so the press that cut the delay does not also turn
            // the page.
            while (ink.InputNext())
                yield return Wait.Frame;
            while (!ink.InputNext())
                yield return Wait.Frame;
        }
        // Lets Type tell this press from a new one.
        ink.finishedDialogueFrame = ZVTime.currentFrame;
        ink.PlayPress();
    }
}
