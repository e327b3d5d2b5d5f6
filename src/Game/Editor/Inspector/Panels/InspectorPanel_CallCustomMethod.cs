/*
 * Adds a description below the usual lines of a custom method call. Each update takes the method
 * name from the event, KeyOf turns it into a text key, and DescriptionOf returns the text or an
 * empty string, for which the description shrinks to no height.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Explains the method that the event calls, below its values.</summary>
public sealed class InspectorPanel_CallCustomMethod : InspectorPanel
{
    /// <summary>
    /// Calls with fewer characters than this, brackets included, are not looked up at all.
    /// </summary>
    private const int ShortestName = 5;

    private Text methodDescription = null!;

    protected override void Build()
    {
        base.Build();
        methodDescription = Text.Make(transform, "description", "", color: Theme.Plum);
        methodDescription.rectTransform.SetSize(Property.propertySize, 0);
    }

    protected override void UpdateUIInternal(LevelEvent_Base levelEvent)
    {
        base.UpdateUIInternal(levelEvent);
        var text = DescriptionOf(((LevelEvent_CallCustomMethod)levelEvent).methodName ?? "");
        methodDescription.text = text;
        ZVStringToUIText.Apply(methodDescription, changeFontForLanguage: true, isStatusText: false, 0);
        // Measured after Apply, which may change the font and with it the height.
        methodDescription.rectTransform.SetSize(height: text == "" ? 0 : methodDescription.preferredHeight);
    }

    /// <summary>The key of the text for a call: "vfx.Shake(1)" has "customMethod.vfx.Shake".</summary>
    internal static string KeyOf(string call)
    {
        // Arguments are cut off first, so dots inside them do not count. "Shake()" gives
        // "customMethod.level.Shake" and "room1.Shake(2)" gives "customMethod.room.Shake"; of a
        // longer path only the first and last parts remain.
        var parts = call.Split('(')[0].Split('.');
        var scope = parts[0];
        if (parts.Length == 1)
            scope = "level";
        else if (scope.StartsWith("room", StringComparison.Ordinal))
            scope = "room";
        return $"customMethod.{scope}.{parts[^1]}";
    }

    private static string DescriptionOf(string call)
    {
        if (call.Length < ShortestName)
            return "";
        var key = KeyOf(call);
        var text = ZVString.GetWithCheck(key, out var exists);
        return exists ? $"<b>{key.Split('.')[^1]}</b>\n{text}" : "";
    }
}
