using System.Text.RegularExpressions;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows a dialogue: its own lines, one of the game's texts, or a part of the level's ink file.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.OneRoomOrOnTop, categories: [EventCategory.Text])]
public sealed partial class LevelEvent_ShowDialogue : LevelEvent_Base
{
    private const string SampleKey = "editor.ShowDialogue.sampleText";
    private const string KeyBegins = "[[";
    private const string InkBegins = "[[ink:";
    private const string ReferenceEnds = "]]";

    /// <summary>Where a knot without a file stands.</summary>
    private const string CutsceneFile = "diaCutscenes";
    private const string ThisText = "this";

    /// <summary>A longer story would stop the song while it is compiled.</summary>
    private const int MaxStoryLength = 30_000;

    // Of a picture that speaks, in units
    private const float MaxPictureWidth = 80;
    private const float MaxPictureHeight = 60;

    /// <summary>The same text in other languages, by the name of the language.</summary>
    public Dictionary<string, string?> localizedTexts = [];

    [JsonProperty, ShowDialogue]
    public string? text { get; set; } = "";

    [JsonProperty, DontShow]
    public float speed { get; set; } = 1;

    [JsonProperty(saveIfMethod: nameof(SaveLocalizedIf)), DontShow]
    public bool localized { get; set; }

    [JsonProperty, ToggleGroup(icons: true)]
    public PanelSide panelSide { get; set; }

    [JsonProperty, ToggleGroup(icons: true)]
    public PortraitSide portraitSide { get; set; }

    [JsonProperty, ToggleGroup]
    public bool playTextSounds { get; set; } = true;

    public bool SaveLocalizedIf() => localized;

    public override string? GetTooltipText() => text;

    public override void OnCreate()
    {
        base.OnCreate();
        text = ZVString.Get(SampleKey);
        rooms = [ZVEditorConstants.OnTopIndex];
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (!fields.Has(nameof(text)))
            text = ZVString.Get(SampleKey);
        if (!fields.Has(roomsKey))
            rooms = [ZVEditorConstants.OnTopIndex];
        if (fields.Version < 44)
            playTextSounds = false;
        if (!localized)
            return;
        foreach (var language in Enum.GetNames<SystemLanguage>())
            if (fields[LanguageKey(language)] is { Exists: true } value)
                localizedTexts[language] = value.DecodeString();
    }

    public override void Encode(LevelText text)
    {
        base.Encode(text);
        if (!localized)
            return;
        foreach (var language in Enum.GetNames<SystemLanguage>())
            if (localizedTexts.GetValueOrDefault(language) is { Length: > 0 } translated)
                text.Add(", ").Key(LanguageKey(language)).AddQuoted(translated);
    }

    protected override void CopyFromInternal(LevelEvent_Base other)
    {
        base.CopyFromInternal(other);
        localizedTexts = new Dictionary<string, string?>(((LevelEvent_ShowDialogue)other).localizedTexts);
    }

    /// <summary>The speakers in all languages: pictures, and names with their expressions. Most texts with a colon name nobody.</summary>
    internal IEnumerable<string> speakers => localizedTexts.Values.Prepend(text).SelectMany(SpeakersIn).Distinct();

    /// <summary>The level's own character that is named there, without its expression, or null.</summary>
    internal static string? OwnCharacter(string speaker, Predicate<string> exists) =>
        Array.Find(LineTyper.NamesIn(speaker), name => name != "" && !Enum.IsDefined(typeof(Character), name) && exists(name));

    /// <summary>Where the speaker of a line stands, or would stand. The line begins at the given place.</summary>
    internal static int StartOfSpeaker(string text, int line)
    {
        if (!IsStory(text))
            return line;
        var start = Math.Max(line, StartOfStory(text));
        return start + StoryMarks().Match(text[start..].Split('\n', 2)[0]).Length;
    }

    private static IEnumerable<string> SpeakersIn(string? text) =>
        LinesIn(text ?? "")
            .Where(static line => LineTyper.FindColon(line) >= 0)
            .Select(static line => line[..LineTyper.FindColon(line)].Trim());

    /// <summary>The lines that somebody may say. Those of a story come without what says when they are said.</summary>
    private static IEnumerable<string> LinesIn(string text)
    {
        if (!IsStory(text))
            return text.Split('\n');
        return text[StartOfStory(text)..].Split('\n', '|').Select(static line => StoryMarks().Replace(line, ""));
    }

    private static int StartOfStory(string text) => text.IndexOf(ReferenceEnds, StringComparison.Ordinal) + ReferenceEnds.Length;

    private static bool IsStory(string? text) => text?.StartsWith(InkBegins, StringComparison.Ordinal) == true;

    /// <summary>Takes the text of the player's language, and loads whoever speaks in it.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        prepared = false;
        if (!IsStory(text) && localized && localizedTexts.GetValueOrDefault(ZVString.language.ToString()) is { Length: > 0 } translated)
            text = translated;
        foreach (var speaker in SpeakersIn(text).Distinct())
        {
            while (game.currentLevel.mustLoadInNextFrame)
                yield return Wait.Frame;
            for (var loading = LoadSpeaker(speaker); loading.MoveNext(); )
                yield return loading.Current;
        }
        prepared = true;
    }

    public override void Run()
    {
        if (IsStory(text))
            RunOnBeat(RunStory);
        else
            RunOnBeat(RunLines);
    }

    /// <summary>A picture of the level can speak too. It becomes a character with one clip.</summary>
    private IEnumerator<Wait> LoadSpeaker(string name)
    {
        var loaded = game.currentLevel.customCharacterData;
        if (LevelFiles.IsImageFile(name))
        {
            if (!loaded.ContainsKey(name) && !LevelEvent_MakeSprite.LoadPicture(name))
                NameMissing(name);
            if (loaded.GetValueOrDefault(name) is { mainTexture: { } picture } speaker)
                ShowWhole(picture, speaker);
            yield break;
        }
        // Only a description in the level's folder makes a character of the word.
        if (
            OwnCharacter(name, own => loaded.ContainsKey(own) || LevelEvent_MakeRow.HasDescription(own)) is not { } own
            || !LevelEvent_MakeRow.UpdateCustomCharacter(own)
        )
            yield break;
        // An event that only shows the character doesn't load its voice.
        for (var loading = LevelEvent_MakeRow.PrepareCustomCharacter(own); loading.MoveNext(); )
            yield return loading.Current;
    }

    /// <summary>A portrait is usually a part of its sheet. A picture that speaks is seen whole, at most as high as other speakers.</summary>
    private static void ShowWhole(Texture picture, CustomAnimationData speaker)
    {
        var scale = ScaleOfWhole(picture.width, picture.height);
        foreach (var clip in speaker.clips.Values)
        {
            clip.portraitSize = new Int2(picture.width, picture.height);
            clip.portraitScale = scale;
        }
    }

    /// <summary>The scale at which a whole picture of this size is a portrait.</summary>
    internal static float ScaleOfWhole(int width, int height)
    {
        var scale = Math.Min(MaxPictureWidth / width, MaxPictureHeight / height);
        // Whole pixels stay whole.
        return scale > 1 ? MathF.Floor(scale) : scale;
    }

    private void RunLines()
    {
        if (text is { } key && key.StartsWith(KeyBegins, StringComparison.Ordinal) && key.EndsWith(ReferenceEnds, StringComparison.Ordinal))
            text = ZVString.Get(game.currentLevel.WithValues(key)[KeyBegins.Length..^ReferenceEnds.Length]);
        ink.SetType(ZVInkType.Passive);
        SwitchSounds();
        ink.room = rooms[0];
        ink.RunFromText(text ?? "", panelSide, portraitSide);
        if (game.currentLevel.activeDialogues)
            ink.Freeze(PlayStyleChange.Prolong, PlayStyleChange.OnNextBar);
        if (game.currentLevel.activeDialoguesImmediately)
            ink.Freeze(PlayStyleChange.Prolong, PlayStyleChange.Immediately);
        GoOnWithoutDialogue();
    }

    private void RunStory()
    {
        var end = text!.IndexOf(ReferenceEnds, StringComparison.Ordinal);
        if (end < 0)
        {
            Log.Warning($"[ShowDialogue] The reference has no end: {text}");
            return;
        }
        var items = game.currentLevel.WithValues(text[InkBegins.Length..end]).Split(',', StringSplitOptions.TrimEntries).ToList();
        var isInline = items[0] == ThisText;
        ink.room = rooms[0];
        ink.SetPanelSide(panelSide);
        ink.SetPortraitSide(portraitSide);
        SwitchSounds();
        if (isInline && text.Length > MaxStoryLength)
        {
            Log.Warning($"[ShowDialogue] A story of {text.Length} characters is too long; {MaxStoryLength} are allowed");
            return;
        }
        if (isInline)
        {
            ink.RunInlineInk(text[(end + ReferenceEnds.Length)..]);
            // Counted as if a knot were named
            items.Insert(1, "");
        }
        else if (items.Count > 1)
            ink.Run(items[0], items[1]);
        else
            ink.Run(CutsceneFile, items[0]);
        ChangePlayStyle(items);
        GoOnWithoutDialogue();
    }

    /// <summary>A dialogue that had nothing to show has ended before the song began to wait for it.</summary>
    private static void GoOnWithoutDialogue()
    {
        if (!ink.isPlaying)
            ink.Unfreeze();
    }

    /// <summary>The third and fourth item of a reference say what the song does during the dialogue, and after it.</summary>
    private static void ChangePlayStyle(List<string> items)
    {
        var isActive = ink.type == ZVInkType.Active;
        if (items.Count == 2 && !isActive)
            return;
        var atStart = isActive ? PlayStyleChange.Prolong : PlayStyleChange.OnNextBar;
        switch (items.Count)
        {
            case 3:
                ink.Freeze(atStart, Style(items[2], PlayStyleChange.OnNextBar));
                break;
            case 4:
                ink.Freeze(Style(items[2], atStart), Style(items[3], PlayStyleChange.OnNextBar));
                break;
            default:
                ink.Freeze(atStart, isActive ? PlayStyleChange.OnNextBar : PlayStyleChange.None);
                break;
        }
    }

    private static PlayStyleChange Style(string name, PlayStyleChange otherwise) =>
        name.Equals("Immediate", StringComparison.OrdinalIgnoreCase) ? PlayStyleChange.Immediately : ZVUtils.ParseEnum(name, otherwise);

    private void SwitchSounds()
    {
        if (!playTextSounds)
            ink.speechSource.Stop();
        ink.EnableSpeech(playTextSounds);
    }

    private static string LanguageKey(string language) => "text" + language;

    /// <summary>
    /// The signs, the label and the conditions in front of a line of a story, as in "* (gently) {asked} Nora: Yes.", and an answer in brackets if
    /// words follow it, as in "* [Yes.] Nora: Good."
    /// </summary>
    [GeneratedRegex(@"^(?:[\s*+]|\[[^\[\]]*\](?=\s*[^\s\-])|\[|-(?!>)(?:\s*else\s*:)?|\([^()]*\)|\{[^{}:]*[:}])+")]
    private static partial Regex StoryMarks();
}
