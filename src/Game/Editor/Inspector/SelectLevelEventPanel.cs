using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Lists the events of a tab. The chosen one takes the place that the author has marked on the timeline.</summary>
public sealed class SelectLevelEventPanel : ZVEditorBase
{
    private const int LineHeight = 18;
    private const int IconSize = 16;

    private readonly List<(LevelEventType Type, Button Button)> events = [];

    /// <summary>The buttons show and hide events, and don't choose a type.</summary>
    public bool filterMode { get; private set; }

    public static SelectLevelEventPanel Make(Transform parent, Tab tab) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Events_" + tab, parent);
            var types = ZVEditorConstants.levelEventTabs[tab].FindAll(type => IsOffered(tab, type));
            root.SetSize(Property.propertySize, types.Count * LineHeight);
            return root.gameObject.AddComponent<SelectLevelEventPanel>(panel =>
            {
                for (var i = 0; i < types.Count; i++)
                    panel.MakeLine(root, types[i], -i * LineHeight);
            });
        });

    public void SetFilterMode(bool on)
    {
        filterMode = on;
        ShowSelected();
    }

    protected override void OnStart()
    {
        base.OnStart();
        model.document.changed += change =>
        {
            if ((change & EditorChange.Filter) != 0)
                ShowSelected();
        };
    }

    /// <summary>Events of pale types are hidden.</summary>
    private void ShowSelected()
    {
        foreach (var (type, button) in events)
            button.gameObject.GetOrAddComponent<CanvasGroup>().alpha = filterMode && !model.filter.ActionTypeIsVisible(type) ? 0.4f : 1;
    }

    private static bool IsOffered(Tab tab, LevelEventType type) =>
        !ZVEditorConstants.hiddenEvents[tab].Contains(type)
        && (ZVBase.isAdvanced || !ZVEditorConstants.advancedEvents[tab].Contains(type))
        && LevelEventInfo.Of(type) is not null;

    private void MakeLine(Transform parent, LevelEventType type, float y)
    {
        var button = UI.ToolButton(parent, "", () => Choose(type));
        button.name = type.ToString();
        events.Add((type, button));
        button.rectTransform.Put(TextAnchor.UpperLeft, 0, y, Property.propertySize, LineHeight - 1);
        var icon = Image.Make(button.transform, "Icon", Resources.FindSprite("UI/Blocks/" + type));
        icon.catchesPointer = false;
        icon.rectTransform.Put(TextAnchor.MiddleLeft, 2, 0, IconSize, IconSize);
        var words = (Text)button.words!;
        words.text = ZVString.Get(InspectorPanel.EditorKey + type);
        words.alignment = TextAnchor.MiddleLeft;
        words.rectTransform.Fill(IconSize + 6, 1, 2);
    }

    private void Choose(LevelEventType type)
    {
        if (filterMode)
        {
            if (ZVInput.controlIsPressed)
                model.filter.ShowOnly(type);
            else
                model.filter.Toggle(type);
            LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorInspectorPanel);
            return;
        }
        LevelEditorPlaySound("sndEditorEventSetType", MixerPath.LevelEditorActive);
        model.events.SetLevelEventControlType(type, copyRow: model.place.tab == Tab.Sprites);
    }
}
