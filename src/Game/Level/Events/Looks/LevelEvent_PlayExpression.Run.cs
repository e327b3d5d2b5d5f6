/*
 * Plays an expression on the row's character on the beat, then on the rows linked to it if the
 * level copies expressions to shadow rows. With replace on, the stored expression is swapped
 * first, and playback follows only if the old one was showing.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_PlayExpression
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.currentLevel.data is not { rows.Count: > 0 } document)
                return;
            // The clamped number is written back: row 9 in a level of four rows becomes 3.
            row = Math.Clamp(row, 0, document.rows.Count - 1);
            // Replace has already stored the new expression when it returns false; false only ends
            // the visible part.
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
        // Compare before the slot is overwritten, since its old name identifies the clip being
        // replaced.
        var shows = who.customAnimation.currentClip?.name == slot;
        slot = expression ?? "";
        return shows;
    }
}
