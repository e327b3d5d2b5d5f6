namespace ZVLevelEditor;

/// <summary>Shows the next line of the floating text with the same id.</summary>
[LevelEventInfo]
public sealed class LevelEvent_AdvanceText : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, DontShow]
    public int id { get; set; }

    /// <summary>Beats until the text fades out. Switched off, the floating text's own duration counts.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableFadeOutDurationIf)), InputField("beats"), Off]
    public float? fadeOutDuration { get; set; } = 0;

    public float duration
    {
        get => fadeOutDuration ?? 0;
        set => fadeOutDuration = value;
    }

    public bool EnableFadeOutDurationIf() => fadeOutDuration.HasValue;

    public override string? GetTooltipText() => editor.model.texts.LineShownBy(this);

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (
                game.currentLevel.levelEvents.Find(e => e is LevelEvent_FloatingText other && other.id == id)
                is not LevelEvent_FloatingText shown
            )
            {
                Log.Warning($"AdvanceText in bar {bar}: the level has no floating text with the id {id}");
                return;
            }
            foreach (var number in shown.currentIds)
                Vfx.FindLyrics(number)?.AdvanceText(fadeOutDuration is { } beats ? Seconds(beats) : null);
        });
}
