/*
 * Plays an expression on a row's character, or puts it in the slot of a standard expression and
 * plays it only if the character was showing that one. Run limits the row to those of the level,
 * acts on its character and, if the level asks for it, plays the same expression on the rows that
 * shadow it.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows an expression on a row's character, or replaces one of its standard expressions.</summary>
[LevelEventInfo(defaultRow: 0, categories: [EventCategory.RowFX])]
public sealed class LevelEvent_PlayExpression : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(returnsExpression: true, includesNone: true)]
    public string? expression { get; set; } = GC.NeutralExpression;

    [JsonProperty, Checkbox]
    public bool replace { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableTargetIf))]
    public new OverrideExpression target { get; set; }

    public bool EnableTargetIf() => replace;

    public override string? GetTooltipText()
    {
        var name = NameOf(expression);
        return TooltipText.OfRow(row, replace ? $"{ZVString.GetEnumValue(target)} -> {name}" : name);
    }

    /// <summary>What players call an expression. Those that levels bring have only their own names.</summary>
    public static string NameOf(string? expression)
    {
        // A name without a translation is used as it is, and null becomes an empty text.
        var name = ZVString.GetWithCheck("editor.expression." + expression, out var exists);
        return exists ? name : expression ?? "";
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.currentLevel.data is not { rows.Count: > 0 } document)
                return;
            row = Math.Clamp(row, 0, document.rows.Count - 1);
            // Replace is called for its effect as well as its answer: the slot changes even when
            // the event ends here because another expression is on show.
            if (game.rows[row].ent?.character is not { } shown || replace && !Replace(shown))
                return;
            if (shown.character == Character.Boy && expression == "whaat")
                expression = "surprised";
            Show(shown);
            if (!game.currentLevel.shadowRowsCopyExpressions)
                return;
            if (game.shadowRowStyle == ShadowRowStyle.HostToShadowIf2P)
                Log.Error("Can't use this shadow row style here!");
            // The id check leaves out the row itself, which has already played the expression.
            foreach (var other in game.rows)
                if (other.id != row && other.shadowOrHostID == row && other.ent is { } copy)
                    Show(copy.character);
        });

    private void Show(scrChar shown) => shown.PlayExpression(expression ?? "", disableOverride: true, alreadyPrefixed: true);

    /// <summary>Replaces a standard expression. True when the character is showing it at this moment.</summary>
    private bool Replace(scrChar shown)
    {
        // A ref, so the assignment below changes the character's own slot and not a local copy.
        ref var slot = ref shown.ExpressionSlot(target);
        // Compared before slot is overwritten, while it still holds the name that the current clip
        // may have.
        var shows = shown.customAnimation.currentClip?.name == slot;
        slot = expression ?? "";
        return shows;
    }
}
