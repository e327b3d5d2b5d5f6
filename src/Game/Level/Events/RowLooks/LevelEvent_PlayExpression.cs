using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows an expression on a row's character, or replaces one of its standard expressions.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed class LevelEvent_PlayExpression : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(returnsExpression: true, includesNone: true)]
    public string? expression { get; set; } = GC.NeutralExpression;

    [JsonProperty, Checkbox]
    public bool replace { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableTargetIf))]
    public new OverrideExpression target { get; set; }

    public bool EnableTargetIf() => replace;

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.currentLevel.data is not { rows.Count: > 0 } document)
                return;
            row = Math.Clamp(row, 0, document.rows.Count - 1);
            if (game.rows[row].ent?.character is not { } patient || replace && !Replace(patient))
                return;
            if (patient.character == Character.Boy && expression == "whaat")
                expression = "surprised";
            Show(patient);
            if (!game.currentLevel.shadowRowsCopyExpressions)
                return;
            if (game.shadowRowStyle == ShadowRowStyle.HostToShadowIf2P)
                Log.Error("Can't use this shadow row style here!");
            foreach (var other in game.rows)
                if (other.id != row && other.shadowOrHostID == row && other.ent is { } copy)
                    Show(copy.character);
        });

    private void Show(scrChar who) => who.PlayExpression(expression ?? "", disableOverride: true, alreadyPrefixed: true);

    /// <summary>Says whether the character shows the replaced expression now.</summary>
    private bool Replace(scrChar who)
    {
        ref var slot = ref who.ExpressionSlot(target);
        var shows = who.customAnimation.currentClip?.name == slot;
        slot = expression ?? "";
        return shows;
    }
}
