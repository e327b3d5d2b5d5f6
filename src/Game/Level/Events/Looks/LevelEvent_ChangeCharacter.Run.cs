using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ChangeCharacter
{
    public override void Run() => RunOnBeat(() =>
    {
        if (game.rows.ElementAtOrDefault(row)?.ent is not { } patient) return;
        var smoke = transition != TransitionType.Instant;
        if (!string.IsNullOrEmpty(customCharacter)) patient.ChangeCharacterCustom(customCharacter, smoke);
        else if (character != Character.Custom) patient.ChangeCharacter(character, smoke);
    });
}
