/*
 * Hides a row, leaves only its character or shows it, with or without effects. Run checks the row,
 * hands the change to Show and compares the appearance before and after, so that the layout and
 * the reflection are updated only when the row appears or disappears. Decode also accepts the bool
 * of old files.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows or hides a row or parts of it.</summary>
[LevelEventInfo(defaultRow: 0, categories: [EventCategory.Gameplay, EventCategory.RowFX])]
public sealed class LevelEvent_HideRow : LevelEvent_Base
{
    [JsonProperty]
    public RowVisibilityMode show { get; set; } = RowVisibilityMode.Hidden;

    [JsonProperty, ToggleGroup]
    public TransitionType transition { get; set; }

    public override string? GetTooltipText() => TooltipText.OfRow(row, ZVString.GetEnumValue(show), ZVString.GetEnumValue(transition));

    protected override void Decode(EventFields fields)
    {
        // Up to version 16 this was a bool.
        var old = fields.Version <= 16 && fields[nameof(show)].IsBool ? fields.Take(nameof(show)) : default;
        // The old bool is taken out before this call and applied after it, so the base can't
        // overwrite the result.
        base.Decode(fields);
        if (old.Exists)
            show = old.IsTrue ? RowVisibilityMode.Visible : RowVisibilityMode.Hidden;
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            var rows = game.currentLevel.data?.rows.Count ?? 0;
            if (row >= game.rows.Length || rows == 0)
            {
                Log.Error($"{row} >= {game.rows.Length}, {rows} == 0");
                return;
            }
            // Rows past the end of game.rows have ended above, so this catches negative numbers
            // and rows that the level data doesn't have. It needs rows > 0, as Clamp throws when
            // the maximum is below the minimum.
            row = Math.Clamp(row, 0, rows - 1);
            if (game.rows[row].ent is not { } shown)
                return;
            var wasHidden = shown.appearance == RowVisibilityMode.Hidden;
            Show(shown, transition != TransitionType.Instant);
            // Going from Visible to OnlyCharacter doesn't cross Hidden, so the layout stays.
            if (wasHidden != (shown.appearance == RowVisibilityMode.Hidden))
                game.RepositionRowsAndStrips(instant: false);
            if (wasHidden && shown.appearance != RowVisibilityMode.Hidden && game.currentLevel.rowReflectionsJumping)
                game.rows[row].UpdateReflectionOrigin();
        });

    private void Show(RowEntity shown, bool effects)
    {
        switch (show)
        {
            case RowVisibilityMode.Hidden:
                shown.Hide(keepCharacterVisible: false, effects);
                break;
            case RowVisibilityMode.OnlyCharacter:
                shown.Hide(keepCharacterVisible: true, effects);
                break;
            default:
                var animation = effects ? ShowAnimationType.InstantWithEffects : ShowAnimationType.InstantNoEffects;
                // Only Visible can have the full animation. Other modes with Full keep
                // InstantWithEffects, because Full isn't Instant.
                if (transition == TransitionType.Full && show == RowVisibilityMode.Visible)
                    animation = ShowAnimationType.FullAnimation;
                shown.Show(animation, setup: false, show == RowVisibilityMode.Visible);
                break;
        }
    }
}
