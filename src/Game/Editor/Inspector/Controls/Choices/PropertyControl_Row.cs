namespace ZVLevelEditor;

/// <summary>A list of the level's rows.</summary>
public sealed class PropertyControl_Row : PropertyControl
{
    public Dropdown dropdown = null!;

    public override GameObject controlObject => dropdown.gameObject;
    public override bool isWide => true;

    /// <summary>The number of the first entry: that of all rows, or of the first one.</summary>
    private int first => ((RowAttribute)propertyInfo.controlAttribute).includeAll ? LevelEvent_Base.AllRows : 0;

    public override void AddListeners(ChangeAction action)
    {
        dropdown = UI.Dropdown(transform, "Row", []);
        dropdown.rectTransform.Fill();
        dropdown.onValueChanged = _ => action(null, "sndListClick");
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        RowChoices.Fill(dropdown, first < 0 ? RowChoices.AllRows : null);
        dropdown.SetSilently((int)GetEventValue(levelEvent)! - first);
    }

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, dropdown.value + first);
}
