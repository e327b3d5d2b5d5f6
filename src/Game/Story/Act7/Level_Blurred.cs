namespace Zomvara;

/// <summary>A ward in which everybody says that they are well, while their faces are printed in the wrong inks.</summary>
public sealed class Level_Blurred(ZVLevelData data) : LevelBase(data)
{
    public override IEnumerator<Wait> LoadBigAssets()
    {
        cutsceneBarsDesc = [(26, 47), (0, 9)];
        yield return Wait.Frame;
    }

    [LevelCall]
    public void RemoveTVs() => game.rooms[0].hospitalWard?.ToggleTVs(enabled: false, hideEntirely: true);

    /// <summary>Removes the plants that stand before the rows.</summary>
    [LevelCall]
    public void HideForeground() => game.rooms[0].hospitalWard?.foregroundTintColor = Color.clear;

    /// <summary>From now on the row's tints don't reach its patient.</summary>
    [LevelCall]
    public void DisableCharacterTinting(int row)
    {
        if (StoryStage.FindRow(row) is not { } patient)
            return;
        patient.tintableEntities.Remove(patient.character);
        patient.character.usesOwnShaderData = true;
    }

    /// <param name="colorHex">RRGGBB or RRGGBBAA; the alpha says how thickly the ink lies.</param>
    [LevelCall]
    public void TintCharacter(int row, string colorHex, float duration) =>
        StoryStage.FindRow(row)?.character.TweenColor(new Color(0, 0, 0, 0.5f), RXUtils.HexToColor(colorHex.TrimStart('#')), duration);
}
