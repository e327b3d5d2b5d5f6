namespace ZVLevelEditor;

/// <summary>A phrase of several words, or a single one.</summary>
public enum OneshotPhraseToSay
{
    SayReaDyGetSetGoNew,
    SayGetSetGo,
    SayReaDyGetSetOne,
    SayGetSetOne,
    JustSayRea,
    JustSayGet,
    JustSaySet,
    JustSayGo,
    JustSayDy,
    JustSayAnd,
    JustSayStop,
    JustSayAndStop,
    Count1,
    Count2,
    Count3,
    Count4,
    Count5,
    Count6,
    Count7,
    Count8,
    SayReadyGetSetGo,
    JustSayReady,
    Count9,
    Count10,
    SaySwitch,
    SayWatch,
    SayListen,
}

public enum GameVoiceSource
{
    ZirCalm,
    ZirExcited,
    Nurse,
    NurseTired,
    ZirSlow,
    NoneBottom,
    NoneTop,
    NurseSwing,
    NurseSwingCalm,
}

/// <summary>The voice that counts oneshot rows in.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_SayReadyGetSetGo : LevelEvent_Base
{
    [
        JsonProperty,
        Dropdown([
            nameof(OneshotPhraseToSay.SayReaDyGetSetGoNew),
            nameof(OneshotPhraseToSay.SayGetSetGo),
            nameof(OneshotPhraseToSay.SayReaDyGetSetOne),
            nameof(OneshotPhraseToSay.SayGetSetOne),
            nameof(OneshotPhraseToSay.JustSayAnd),
            nameof(OneshotPhraseToSay.JustSayStop),
            nameof(OneshotPhraseToSay.JustSayAndStop),
            nameof(OneshotPhraseToSay.JustSayRea),
            nameof(OneshotPhraseToSay.JustSayDy),
            nameof(OneshotPhraseToSay.JustSayGet),
            nameof(OneshotPhraseToSay.JustSaySet),
            nameof(OneshotPhraseToSay.JustSayGo),
            nameof(OneshotPhraseToSay.SaySwitch),
            nameof(OneshotPhraseToSay.SayWatch),
            nameof(OneshotPhraseToSay.SayListen),
            nameof(OneshotPhraseToSay.Count1),
            nameof(OneshotPhraseToSay.Count2),
            nameof(OneshotPhraseToSay.Count3),
            nameof(OneshotPhraseToSay.Count4),
            nameof(OneshotPhraseToSay.Count5),
            nameof(OneshotPhraseToSay.Count6),
            nameof(OneshotPhraseToSay.Count7),
            nameof(OneshotPhraseToSay.Count8),
            nameof(OneshotPhraseToSay.Count9),
            nameof(OneshotPhraseToSay.Count10),
            nameof(OneshotPhraseToSay.SayReadyGetSetGo),
            nameof(OneshotPhraseToSay.JustSayReady),
        ])
    ]
    public OneshotPhraseToSay phraseToSay { get; set; }

    [
        JsonProperty,
        Dropdown([
            nameof(GameVoiceSource.Nurse),
            nameof(GameVoiceSource.NurseTired),
            nameof(GameVoiceSource.NurseSwing),
            nameof(GameVoiceSource.NurseSwingCalm),
            nameof(GameVoiceSource.ZirExcited),
            nameof(GameVoiceSource.ZirCalm),
            nameof(GameVoiceSource.ZirSlow),
            nameof(GameVoiceSource.NoneBottom),
            nameof(GameVoiceSource.NoneTop),
        ])
    ]
    public GameVoiceSource voiceSource { get; set; } = GameVoiceSource.Nurse;

    [JsonProperty, InputField("beats")]
    public float tick { get; set; } = 1;

    [JsonProperty, IntInfo(0, 200), Slider("%")]
    public int volume { get; set; } = 100;

    [JsonProperty("break", enableIfMethod: nameof(EnableBreakIf)), Button("BreakPhrase", "editor.SayReadyGetSetGo.break")]
    public string? breakButton => null;

    [JsonProperty("automate", enableIfMethod: nameof(EnableAutomateIf)), Button("Automate", "editor.SayReadyGetSetGo.automate")]
    public string? automateButton => null;

    /// <summary>The phrase has several words.</summary>
    public bool EnableBreakIf() => phraseToSay is <= OneshotPhraseToSay.SayGetSetOne or OneshotPhraseToSay.SayReadyGetSetGo;

    public bool EnableAutomateIf() =>
        phraseToSay
            is >= OneshotPhraseToSay.Count1
                and <= OneshotPhraseToSay.Count8
                or OneshotPhraseToSay.Count9
                or OneshotPhraseToSay.Count10;

    public override void OnCreate()
    {
        base.OnCreate();
        rooms = [ZVEditorConstants.OnTopIndex];
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (!fields.Has(roomsKey))
            rooms = [ZVEditorConstants.OnTopIndex];
    }
}
