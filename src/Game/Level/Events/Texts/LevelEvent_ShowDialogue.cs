using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows a dialogue: its own lines, one of the game's texts, or a part of the level's ink file.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.OneRoomOrOnTop)]
public sealed partial class LevelEvent_ShowDialogue : LevelEvent_Base
{
    private const string SampleKey = "editor.ShowDialogue.sampleText";

    /// <summary>The same text in other languages, by the name of the language.</summary>
    public Dictionary<string, string?> localizedTexts = [];

    [JsonProperty, ShowDialogue]
    public string? text { get; set; } = "";

    [JsonProperty, DontShow]
    public float speed { get; set; } = 1;

    [JsonProperty(saveIf: nameof(SaveLocalizedIf)), DontShow]
    public bool localized { get; set; }

    [JsonProperty, ToggleGroup]
    public PanelSide panelSide { get; set; }

    [JsonProperty, ToggleGroup]
    public PortraitSide portraitSide { get; set; }

    [JsonProperty, ToggleGroup]
    public bool playTextSounds { get; set; } = true;

    public bool SaveLocalizedIf() => localized;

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

    private static string LanguageKey(string language) => "text" + language;
}
