using System.Numerics;
using Zomvara;

namespace ZVLevelEditor;

public enum FloatingTextMode
{
    HideAbruptly,
    FadeOut,
}

public enum TextAnchor
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

/// <summary>A text whose lines are shown one after the other; <see cref="LevelEvent_AdvanceText"/> shows the next one.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Text])]
public sealed class LevelEvent_FloatingText : LevelEvent_Base, IDurationHaver
{
    private const string KeyBegins = "[[";
    private const string KeyEnds = "]]";

    private const string ExampleKey = "editor.FloatingText.text.example";

    [JsonProperty, DontShow]
    public int id { get; set; }

    [JsonProperty, InputField(lineType: LineType.MultiLineNewline, characterLimit: 0, inputFieldHeight: 56, multiline: true)]
    public string? text { get; set; } = "";

    [JsonProperty, DontShow]
    public string? times { get; set; } = "";

    [JsonProperty]
    public ColorOrPalette color { get; set; } = Color.white;

    [JsonProperty]
    public ColorOrPalette outlineColor { get; set; } = Color.black;

    [JsonProperty, PositionPicker(crosshair: true)]
    public Float2 textPosition { get; set; } = new(50, 50);

    [JsonProperty]
    public TextFont font { get; set; }

    [JsonProperty, IntInfo(0)]
    public int size { get; set; } = 8;

    [JsonProperty, InputField("º")]
    public float angle { get; set; }

    /// <summary>Whether the editor's timeline shows which events advance this text.</summary>
    [JsonProperty, Checkbox]
    public bool showChildren { get; set; } = true;

    [JsonProperty("fadeOutRate"), FloatInfo(0), InputField("beats")]
    public float fadeOutDuration { get; set; } = 3;

    [JsonProperty, ToggleGroup]
    public FloatingTextMode mode { get; set; } = FloatingTextMode.FadeOut;

    [JsonProperty]
    public TextAnchor anchor { get; set; } = TextAnchor.MiddleCenter;

    [JsonProperty(enableIfMethod: nameof(EnableNarrateIf)), ToggleGroup]
    public bool narrate { get; set; } = true;

    [
        JsonProperty(enableIfMethod: nameof(EnableNarrateIf)),
        Dropdown([
            nameof(NarrationCategory.Notification),
            nameof(NarrationCategory.Description),
            nameof(NarrationCategory.Subtitles),
            nameof(NarrationCategory.Instruction),
        ])
    ]
    public NarrationCategory narrationCategory { get; set; } = NarrationCategory.Subtitles;

    public float duration
    {
        get => fadeOutDuration;
        set => fadeOutDuration = value;
    }

    /// <summary>The player uses narration, which exists only on desktops.</summary>
    public bool EnableNarrateIf() => OperatingSystem.IsWindows() || OperatingSystem.IsMacOS() || OperatingSystem.IsLinux();

    public override string? GetTooltipText() => text;

    public override void OnCreate()
    {
        base.OnCreate();
        text = ZVString.Get(ExampleKey);
    }

    protected override void Decode(EventFields fields)
    {
        // "Main" is the old name of Fallback. Unknown names also become Fallback.
        base.Decode(fields);
        if (!fields.Has(nameof(text)))
            text = ZVString.Get(ExampleKey);
        if (fields.Version < 51)
            narrate = false;
    }

    protected override void CopyFromInternal(LevelEvent_Base other)
    {
        var shown = showChildren;
        base.CopyFromInternal(other);
        showChildren = shown;
    }

    /// <summary>The texts that this event made, one for each room.</summary>
    public readonly List<int> currentIds = [];

    /// <summary>The text shows a number, and all of it at once.</summary>
    private bool showsNumber;

    /// <summary>
    /// It follows its number. Each run begins with the first piece, so a second one would never be seen. A text without any time to fade is gone
    /// at once, and each run would make a new one. Where the level itself fades texts in, each run would hide them again.
    /// </summary>
    public override bool runsInEachFrame => showsNumber && fadeOutDuration > 0 && !game.currentLevel.manualLyricAlpha;

    /// <summary>Replaces the first key in brackets by the game's text of this key.</summary>
    public string GetLocalizedText()
    {
        var shown = text ?? "";
        var from = shown.IndexOf(KeyBegins, StringComparison.Ordinal);
        var to = shown.IndexOf(KeyEnds, StringComparison.Ordinal);
        if (from < 0 || to <= from)
            return shown;
        var words = ZVString.GetWithCheck(shown[(from + KeyBegins.Length)..to], out var exists);
        return exists ? shown.Replace(shown[from..(to + KeyEnds.Length)], words, StringComparison.Ordinal) : shown;
    }

    public override IEnumerator<Wait> Prepare()
    {
        text = GetLocalizedText().Truncate(LevelBudget.MaxText)!;
        showsNumber = LevelFormulas.CanChange(text) && LyricsGame.SplitLyricsLines(text, useLinebreak: true).Count == 1;
        Vfx.lyricsNumbers.Add(id);
        return base.Prepare();
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (Vfx.FindLyrics(id) is not null || Vfx.HasForgotten(id))
            {
                for (var i = 0; i < currentIds.Count; i++)
                    ShowAgain(rooms[i], currentIds[i]);
                return;
            }
            currentIds.Clear();
            foreach (var room in rooms)
            {
                currentIds.Add(currentIds.Count == 0 ? id : GenerateNewTempId());
                Show(room, currentIds[^1]);
            }
            Speak();
        });

    private void ShowAgain(int room, int number)
    {
        if (Vfx.HasForgotten(number))
        {
            Show(room, number);
            return;
        }
        var shown = Vfx.FindLyrics(number);
        shown?.Reset();
        shown?.AdvanceText();
    }

    private void Show(int room, int number)
    {
        var place = new Vector2(
            MathF.Floor(scrVfxControl.ZVWidth * (textPosition.x / 100 - 0.5f)) - 0.5f,
            MathF.Floor(scrVfxControl.ZVHeight * (textPosition.y / 100 - 0.5f)) - 0.5f
        );
        Vfx.MakeLyrics(
                text ?? "",
                font,
                place,
                size,
                angle,
                color.ToColor(),
                room,
                number,
                Seconds(fadeOutDuration),
                mode == FloatingTextMode.HideAbruptly,
                outlineColor.ToColor(),
                (Zomvara.Engine.TextAnchor)anchor,
                followCam: room != scrVfxControl.TopCameraIndex && game.rooms.ElementAtOrDefault(room) is not { peekWindowMode: true },
                hasTag: !string.IsNullOrEmpty(tag)
            )
            .AdvanceText();
    }

    /// <summary>The smallest id that no other floating text of the level has.</summary>
    private static int GenerateNewTempId()
    {
        var free = 0;
        while (!Vfx.lyricsNumbers.Add(free))
            free++;
        return free;
    }

    private void Speak()
    {
        if (goesOn || conductor.isScrubbing || !Narration.CheckCategoryEnabled(narrationCategory))
            return;
        if (!narrate && !Narration.SpeaksAllOfLevel)
            return;
        Narration.Say(
            game.currentLevel.WithValues(
                string.Concat(LyricsGame.SplitLyricsLines(text ?? "", useLinebreak: false)).RemoveRichTextColorTags()
            ),
            narrationCategory
        );
    }
}
