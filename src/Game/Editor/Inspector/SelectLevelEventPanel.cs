using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Lists the events of a tab. The chosen one takes the place that the author has marked on the timeline.</summary>
public sealed class SelectLevelEventPanel : ZVEditorBase
{
    private const int LineHeight = 18;
    private const int IconSize = 16;

    public static SelectLevelEventPanel Make(Transform parent, Tab tab) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Events_" + tab, parent);
            var types = ZVEditorConstants.levelEventTabs[tab].FindAll(type => IsOffered(tab, type));
            for (var i = 0; i < types.Count; i++)
                MakeLine(root, types[i], -i * LineHeight);
            root.SetSize(Property.propertySize, types.Count * LineHeight);
            return root.gameObject.AddComponent<SelectLevelEventPanel>();
        });

    private static bool IsOffered(Tab tab, LevelEventType type) =>
        !ZVEditorConstants.hiddenEvents[tab].Contains(type)
        && (ZVBase.isAdvanced || !ZVEditorConstants.advancedEvents[tab].Contains(type))
        && LevelEventInfo.Of(type) is not null;

    private static void MakeLine(Transform parent, LevelEventType type, float y)
    {
        var button = UI.ToolButton(parent, "", () => Choose(type));
        button.name = type.ToString();
        button.rectTransform.Put(TextAnchor.UpperLeft, 0, y, Property.propertySize, LineHeight - 1);
        var icon = Image.Make(button.transform, "Icon", Resources.FindSprite("UI/Blocks/" + type));
        icon.catchesPointer = false;
        icon.rectTransform.Put(TextAnchor.MiddleLeft, 2, 0, IconSize, IconSize);
        var words = (Text)button.words!;
        words.text = ZVString.Get(InspectorPanel.EditorKey + type);
        words.alignment = TextAnchor.MiddleLeft;
        words.rectTransform.Fill(IconSize + 6, 1, 2);
    }

    private static void Choose(LevelEventType type)
    {
        LevelEditorPlaySound("sndEditorEventSetType", MixerPath.LevelEditorActive);
        model.events.SetLevelEventControlType(type, copyRow: model.place.tab == Tab.Sprites);
    }
}
