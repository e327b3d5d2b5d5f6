/*
 * Swaps the character of a row on the beat, after Prepare has got the new one ready. In both
 * methods a name in customCharacter wins over character, so the one prepared is the one shown.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Puts another character into a row.</summary>
[LevelEventInfo(defaultRow: 0, categories: [EventCategory.RowFX])]
public sealed class LevelEvent_ChangeCharacter : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(useDefaultCharacters: true, includesCustomChars: true)]
    public Character character { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableCustomIf)), DontShow]
    public string? customCharacter { get; set; } = "";

    [JsonProperty, ToggleGroup(options: [nameof(TransitionType.Smooth), nameof(TransitionType.Instant)])]
    public TransitionType transition { get; set; } = TransitionType.Instant;

    public bool EnableCustomIf() => character == Character.Custom;

    public override string? GetTooltipText() => TooltipText.OfRow(row, CharacterNames.Of(character, customCharacter));

    public override IEnumerator<Wait> Prepare()
    {
        if (!string.IsNullOrEmpty(customCharacter))
            LevelEvent_MakeRow.UpdateCustomCharacter(customCharacter);
        // The character appears in the middle of the song, so it is loaded before.
        else if (scrChar.baseCharacterAnimations.GetValueOrDefault(character)?.mainTexture is Texture2D sheet)
            for (var preparing = sheet.Prepare(); preparing.MoveNext(); )
                yield return preparing.Current;
        // Set here because this override doesn't call base.Prepare, and only after the sheet's
        // waits have all been passed on.
        prepared = true;
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // A row number outside the list, or a row without an entity, ends the event here.
            if (game.rows.ElementAtOrDefault(row)?.ent is not { } shownRow)
                return;
            var smoke = transition != TransitionType.Instant;
            // Character.Custom with an empty name matches neither branch, and the row keeps its
            // character.
            if (!string.IsNullOrEmpty(customCharacter))
                shownRow.ChangeCharacterCustom(customCharacter, smoke);
            else if (character != Character.Custom)
                shownRow.ChangeCharacter(character, smoke);
        });
}
