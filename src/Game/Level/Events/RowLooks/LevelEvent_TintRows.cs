/*
 * Changes the look of rows, where a null setting leaves that part of the look alone. Run works out
 * the target colours once and hands them to TintRow, either for one row and the row linked to it
 * or for each row in the chosen rooms. TintRow switches effect and heart at once and tweens
 * border, tint and opacity over the duration. The electric sound takes a path of its own:
 * RunPrebar plays it for events that don't wait for a tag, RunTaggedSounds for those that do.
 * Decode brings values from older files to today's meaning first.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets the border, colour, opacity, effect and heart of one row, or of all rows of some rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, defaultRow: AllRows, categories: [EventCategory.RowFX])]
public sealed class LevelEvent_TintRows : LevelEvent_Base, IDurationHaver
{
    private const string ElectricCue = "sndInsomniacVirusCue";

    /// <summary>
    /// Null keeps the row's present border, while None fades it out to a clear colour.
    /// </summary>
    [JsonProperty, ToggleGroup(icons: true)]
    public BorderType? border { get; set; } = BorderType.None;

    [JsonProperty(enableIfMethod: nameof(HasBorder))]
    public ColorOrPalette borderColor { get; set; } = Color.white;

    /// <summary>
    /// Written only when it isn't 100, so a file without it means 100. Decode relies on this when
    /// it moves the opacity into the colour.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(HasBorder), saveIfMethod: nameof(SaveBorderOpacityIf)), SliderAlpha]
    public int borderOpacity { get; set; } = 100;

    [JsonProperty(enableIfMethod: nameof(HasBorder)), ToggleGroup, Off]
    public bool? borderPulse { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(HasPulse))]
    public float borderPulseMin { get; set; } = 0.1f;

    [JsonProperty(enableIfMethod: nameof(HasPulse))]
    public float borderPulseMax { get; set; } = 1;

    /// <summary>
    /// Has three states: true tints, false fades the tint to clear, and null leaves the present
    /// tint as it is.
    /// </summary>
    [JsonProperty, ToggleGroup]
    public bool? tint { get; set; } = false;

    [JsonProperty(enableIfMethod: nameof(HasTint))]
    public ColorOrPalette tintColor { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(HasTint), saveIfMethod: nameof(SaveTintOpacityIf)), SliderAlpha]
    public int tintOpacity { get; set; } = 100;

    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int? opacity { get; set; } = 100;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    [JsonProperty, ToggleGroup(options: [nameof(RowEffect.None), nameof(RowEffect.Electric)]), Off]
    public RowEffect? effect { get; set; } = RowEffect.None;

    [JsonProperty(enableIfMethod: nameof(HasElectricity)), Checkbox]
    public bool effectSound { get; set; } = true;

    [JsonProperty, Off]
    public ZVHeartType? heart { get; set; } = ZVHeartType.Default;

    [JsonProperty(enableIfMethod: nameof(HasHeart)), Checkbox]
    public bool heartTransition { get; set; } = true;

    public bool HasBorder() => border is BorderType.Outline or BorderType.Glow;

    public bool SaveBorderOpacityIf() => borderOpacity != 100;

    public bool HasPulse() => HasBorder() && borderPulse == true;

    public bool HasTint() => tint == true;

    public bool SaveTintOpacityIf() => tintOpacity != 100;

    public bool HasElectricity() => effect == RowEffect.Electric;

    public bool HasHeart() => heart.HasValue;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            TooltipText.Row(row) ?? ZVString.Get("editor.TintRows.rows.allRows"),
            effect is { } shown and not RowEffect.None ? ZVString.GetEnumValue(shown) : null,
            heart is { } kind ? $"{ZVString.Get("editor.MoveRow.Heart")}{ZVString.colon}{ZVString.GetEnumValue(kind)}" : null
        );

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // While the author edits the event, its panel shows both values.
        var isFromFile = fields.Json.Reading is { Purpose: not ReadingPurpose.Snapshot };
        // Moves a separate opacity into the colour and sets it back to 100, so it isn't saved
        // again or applied twice. An opaque red with 50 becomes red with alpha 0.5 and opacity
        // 100. A colour that already has an alpha below 1 keeps both values, and Faded multiplies
        // them at run time.
        if (isFromFile && fields.Has(nameof(borderOpacity)))
            (borderColor, borderOpacity) = WithOpacity(borderColor, borderOpacity);
        if (isFromFile && fields.Has(nameof(tintOpacity)))
            (tintColor, tintOpacity) = WithOpacity(tintColor, tintOpacity);
        if (fields.Version <= 53)
            rooms = [ZVEditorConstants.OnTopIndex];
        // Heart is not in this group, so a null heart still means no change, whatever the version.
        if (fields.Version <= 65)
        {
            // In old files an absent value means the default value. Today it means that the value doesn't change.
            border ??= BorderType.None;
            tint ??= false;
            opacity ??= 100;
            effect ??= RowEffect.None;
        }
        // Has to follow the version steps and base.Decode, because it depends on the row and
        // tidies the rooms they have set.
        UpdateRoomsUsage();
    }

    /// <summary>The event uses rooms only when it is for all rows.</summary>
    public void UpdateRoomsUsage()
    {
        roomsUsage = row == AllRows ? RoomsUsage.ManyRoomsAndOnTop : RoomsUsage.NotUsed;
        SanitizeRoomsData();
    }

    /// <summary>A file can have the opacity as a value of its own. It becomes part of the colour, unless it lies outside 0 to 1.</summary>
    private static (ColorOrPalette, int) WithOpacity(ColorOrPalette color, int opacity) =>
        opacity is >= 0 and <= 100 && color.alpha == 1 ? (color.WithAlpha(opacity / 100f), 100) : (color, opacity);

    public override void RunPrebar()
    {
        // A row that gets its effect by a tag doesn't get it here.
        if (IsHeard && !waitsForTag)
            PlayElectricity();
    }

    /// <summary>
    /// Counts sound among the tagged parts only when the electric cue would really be heard, which
    /// needs both the Electric effect and effectSound.
    /// </summary>
    public override TaggedEventType partsInTag => IsHeard ? TaggedEventType.All : TaggedEventType.OnlyNonSound;

    public override void RunTaggedSounds() => RunOnBeat(PlayElectricity, forceNoIncrementTimesRun: true);

    private bool IsHeard => HasElectricity() && effectSound;

    private void PlayElectricity() => conductor.PlayBeat(ElectricCue, SoundTime, 1, ZVUtils.GetMixerGroup("ElectricCues"));

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Null and clear differ here: null makes TintRow skip the border, whereas None gives
            // Color.clear and so fades it out. The tint on the next line follows the same rule
            // with null and false.
            Color? borderTo = border is null ? null : Faded(borderColor, border != BorderType.None, borderOpacity);
            Color? tintTo = tint is not { } tinted ? null : Faded(tintColor, tinted, tintOpacity);
            if (row != AllRows)
            {
                if (game.rows.ElementAtOrDefault(row) is not { } one)
                    return;
                TintRow(one, borderTo, tintTo);
                // An ID of -1 means that no other row is linked. Otherwise the shadow or host gets
                // the same look, so that the pair doesn't drift apart.
                if (one.shadowOrHostID != -1)
                    TintRow(game.rows[one.shadowOrHostID], borderTo, tintTo);
                return;
            }
            // A room of -1 takes in every row without looking at the list of rooms. Linked rows
            // need no extra step here, since each is visited by its own room.
            foreach (var each in game.rows)
                if (room == -1 || rooms.Contains(each.room))
                    TintRow(each, borderTo, tintTo);
        });

    private static Color Faded(ColorOrPalette color, bool shows, int percent)
    {
        if (!shows)
            return Color.clear;
        var full = color.ToColor();
        // The percentage scales the colour's own alpha instead of replacing it: alpha 0.5 at 50
        // percent gives 0.25.
        return full.WithAlpha(full.a * percent / 100);
    }

    private void TintRow(Row tinted, Color? borderTo, Color? tintTo)
    {
        // A row without an entity has nothing to draw and is passed over.
        if (tinted.ent is not { } shown)
            return;
        var seconds = Seconds(duration);
        if (effect is { } newEffect)
            shown.SetEffect(newEffect);
        if (heart is { } newHeart)
            shown.SetHeart(newHeart, heartTransition);
        if (borderTo is { } line)
            SetBorder(shown, line, seconds);
        // The row and its player box are separate entities, so both need the same tint and opacity
        // to look like one piece.
        foreach (var part in (ReadOnlySpan<InvisibleEntity>)[shown, shown.playerBox])
        {
            if (tintTo is { } color)
                part.TweenTint(color, seconds, ease);
            if (opacity is { } percent)
                part.TweenOpacity(percent / 100f, seconds, ease);
        }
    }

    private void SetBorder(RowEntity shown, Color color, float seconds)
    {
        var box = shown.playerBox;
        // The flag only tells Outline from the rest: Glow and None both pass false, and None
        // disappears through its clear colour.
        shown.SetBorderType(border == BorderType.Outline);
        box.SetBorderType(border == BorderType.Outline);
        // A held beat changes the glow of the box, and sets this one again at its end.
        shown.TweenBorder(color, seconds, ease, () => box.lastGlowColor = HasBorder() ? shown.shaderData.borderColor : Color.clear);
        box.TweenBorder(color, seconds, ease);
        // Without a border the pulse is passed as false, whatever borderPulse holds. The getter
        // reads the row's colour and the setter writes row and box together, which keeps both
        // borders equal while they pulse. The alpha of the target colour goes along as the last
        // value.
        scrVolumeTracker.Replace(
            ref shown.borderGlowTracker,
            HasBorder() ? borderPulse : false,
            () => shown.shaderData.borderColor,
            v => shown.shaderData.borderColor = box.shaderData.borderColor = v,
            borderPulseMin,
            borderPulseMax,
            color.a
        );
    }
}
