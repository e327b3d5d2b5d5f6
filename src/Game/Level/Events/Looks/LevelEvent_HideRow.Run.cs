/*
 * Shows or hides a row, or leaves only its character. Run checks the row number and lets Show
 * apply the mode, then repositions the rows only when the row became hidden or stopped being so.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_HideRow
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            var rows = game.currentLevel.data?.rows.Count ?? 0;
            // Without any rows the clamp below would get -1 as its upper bound and throw.
            if (row >= game.rows.Length || rows == 0)
            {
                Log.Error($"{row} >= {game.rows.Length}, {rows} == 0");
                return;
            }
            row = Math.Clamp(row, 0, rows - 1);
            if (game.rows[row].ent is not { } shown)
                return;
            // Must be read before Show, or there is no earlier state to compare with.
            var wasHidden = shown.appearance == RowVisibilityMode.Hidden;
            Show(shown, transition != TransitionType.Instant);
            if (wasHidden != (shown.appearance == RowVisibilityMode.Hidden))
                game.RepositionRowsAndStrips(false);
        });

    private void Show(RowEntity shown, bool effects)
    {
        switch (show)
        {
            case RowVisibilityMode.Hidden:
                shown.Hide(false, effects);
                break;
            case RowVisibilityMode.OnlyCharacter:
                shown.Hide(true, effects);
                break;
            default:
                // Full with a mode other than Visible falls to InstantWithEffects, because effects
                // is true for everything but Instant.
                var full = transition == TransitionType.Full && show == RowVisibilityMode.Visible;
                shown.Show(
                    full ? ShowAnimationType.FullAnimation
                        : effects ? ShowAnimationType.InstantWithEffects
                        : ShowAnimationType.InstantNoEffects,
                    false,
                    show == RowVisibilityMode.Visible
                );
                break;
        }
    }
}
