using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Tells what the event under the pointer does: its tag, its values, its rooms and its conditions.</summary>
public sealed class EventTooltip : ZVEditorBase
{
    private const int MaxLines = 5;
    private const int MaxLineLength = 40;
    private const int Margin = 4;

    /// <summary>The block shows these itself.</summary>
    private static readonly string[] shownByBlock = ["duration", "ease"];

    private Image panel = null!;
    private Text words = null!;
    private LevelEventControl_Base? shown;

    public static EventTooltip Make(RectTransform screen) =>
        GameObject.Assemble(() =>
        {
            var panel = UI.Panel(screen, "EventTooltip", "tooltip");
            panel.catchesPointer = false;
            return screen.gameObject.AddComponent<EventTooltip>(tooltip =>
            {
                tooltip.panel = panel;
                tooltip.words = Text.Make(panel.transform, "Text", "", TextAnchor.UpperLeft, Theme.Paper);
                tooltip.words.wrap = false;
                panel.gameObject.SetActive(false);
            });
        });

    /// <summary>The values that the author has set, with their names where they are numbers.</summary>
    public static string Describe(LevelEvent_Base levelEvent)
    {
        if (levelEvent.isBaseEvent)
            return "";
        var info = LevelEventInfo.Of(levelEvent.GetType());
        var lines = new List<string>();
        var untouched = info.NewEvent();
        foreach (var property in info.propertiesInfo)
        {
            if (property.onlyUI || shownByBlock.Contains(property.name) || property.enableIf?.Invoke(levelEvent) == false)
                continue;
            if (TextOf(property.propertyInfo.GetValue(levelEvent)) is not { Length: > 0 } value)
                continue;
            // The first value says what it is about, and the others only count if the author has changed them.
            if (lines.Count > 0 && value == TextOf(property.propertyInfo.GetValue(untouched)))
                continue;
            var isNumber = char.IsAsciiDigit(value[0]) || value[0] is '-' or '(';
            lines.Add((isNumber ? LabelOf(info, property) + " " : "").TrimStart() + value.Truncate(MaxLineLength));
            if (lines.Count == MaxLines)
                break;
        }
        return string.Join("\n", lines);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var isWanted = editor.alwaysShowTooltips || Input.shift;
        var element = isWanted && !Input.GetMouseButton(0) ? EventSystem.pointed?.GetComponentInParent<BlockElement>() : null;
        var block = element?.block;
        if (block != shown || block is { shouldUpdateUI: true })
            Fill(block);
        panel.gameObject.SetActive(words.text != "");
        if (element is not null && words.text != "")
            PlaceBeside(element.rectTransform);
    }

    private static string LabelOf(LevelEventInfo info, BasePropertyInfo property)
    {
        string[] keys = [property.customLocalizationKey ?? "", $"editor.{info.name}.{property.name}", "editor." + property.name];
        return keys.Select(TextIfThere).FirstOrDefault(static label => label is not null) ?? "";
    }

    private static string? TextOf(object? value) =>
        value switch
        {
            null or bool => null,
            string text => text,
            string[] names => string.Join(", ", names),
            SoundDataStruct sound => $"{sound.filename} {sound.volume}%",
            Enum choice => TextIfThere($"enum.{choice.GetType().Name}.{choice}"),
            float number => $"{number:0.###}",
            int or Float2 or FloatExpression or FloatExpression2 => value.ToString(),
            _ => null,
        };

    private static string? TextIfThere(string key)
    {
        var text = ZVString.GetWithCheck(key, out var exists);
        return exists ? text : null;
    }

    private void Fill(LevelEventControl_Base? block)
    {
        shown = block;
        if (block is null)
        {
            words.text = "";
            return;
        }
        var levelEvent = block.levelEvent;
        var lines = new List<string>();
        if (!string.IsNullOrEmpty(levelEvent.tag))
            lines.Add($"<b>{levelEvent.tag}</b>");
        lines.Add(Describe(levelEvent));
        if (UsesRooms(levelEvent))
            lines.Add($"{ZVString.Get("editor.rooms")} {string.Join(", ", levelEvent.rooms.Select(RoomChoices.SignOf))}");
        foreach (var id in levelEvent.conditionals)
            if (model.conditions.Find(Math.Abs(id)) is { } condition)
                lines.Add($"{ZVString.Get("editor.conditions")} {(id < 0 ? "- " : "")}{condition.description}");
        words.text = string.Join("\n", lines.Where(static line => line != ""));
    }

    /// <summary>Rooms matter only in levels that show more than one.</summary>
    private static bool UsesRooms(LevelEvent_Base levelEvent) =>
        model.document.eventControls_rooms.Count > 0
        && levelEvent is not LevelEvent_ShowRooms
        && levelEvent.roomsUsage != RoomsUsage.NotUsed;

    private void PlaceBeside(RectTransform block)
    {
        var (width, height) = (words.preferredWidth + 2 * Margin, words.preferredHeight + 2 * Margin);
        words.rectTransform.Fill(Margin, Margin, Margin, Margin);
        var screen = editor.canvas.rectTransform;
        var corner = screen.ScreenToLocal(block.LocalToScreen(new(block.rect.xMax, block.rect.yMax)));
        var x = Math.Clamp(corner.X - screen.rect.xMin + 2, 0, Math.Max(0, screen.width - width));
        var y = Math.Clamp(corner.Y - screen.rect.yMin - height, 0, Math.Max(0, screen.height - height));
        panel.rectTransform.Put(TextAnchor.LowerLeft, MathF.Round(x), MathF.Round(y), MathF.Ceiling(width), MathF.Ceiling(height));
    }
}
