using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows or hides a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_SetVisible : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.SetVisible.visible"), ToggleGroup]
    public bool visible { get; set; } = true;

    public override string GetTooltipText() => ZVString.Get(visible ? "editor.SetVisible.show" : "editor.SetVisible.hide");

    public override void Run() => RunOnBeat(() => FindDecoration("SetVisible")?.gameObject.SetActive(visible));
}
