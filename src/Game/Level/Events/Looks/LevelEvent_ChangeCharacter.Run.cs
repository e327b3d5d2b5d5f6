/*
 * Swaps the character shown in a row while the level runs. Prepare gets the new look ready and
 * then sets prepared, and Run hands the change to the row's entity through RunOnBeat.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ChangeCharacter
{
    public override IEnumerator<Wait> Prepare()
    {
        // A custom name wins over character here and in Run, so both must test it first.
        if (!string.IsNullOrEmpty(customCharacter))
            LevelEvent_MakeRow.UpdateCustomCharacter(customCharacter);
        // Who comes in the middle of the song is read before it.
        else if (scrChar.baseCharacterAnimations.GetValueOrDefault(character)?.mainTexture is Texture2D sheet)
            for (var preparing = sheet.Prepare(); preparing.MoveNext(); )
                yield return preparing.Current;
        prepared = true;
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // A row number outside the list, or a row without an entity, changes nothing.
            if (game.rows.ElementAtOrDefault(row)?.ent is not { } patient)
                return;
            var smoke = transition != TransitionType.Instant;
            if (!string.IsNullOrEmpty(customCharacter))
                patient.ChangeCharacterCustom(customCharacter, smoke);
            else if (character != Character.Custom)
                patient.ChangeCharacter(character, smoke);
        });
}
