using Zomvara;

namespace ZVLevelEditor;

/// <summary>The values of an enumeration as authors see them.</summary>
internal static class EnumChoices
{
    /// <summary>The names in the order of their values, with negative values at the end. Not every ease is offered.</summary>
    public static string[] NamesOf(Type type) =>
        type == typeof(Ease) ? [.. ZVEditorConstants.availableEases.Select(static ease => ease.ToString())] : Enum.GetNames(type);

    public static string TextOf(Type type, string name) => ZVString.Get($"enum.{type.Name}.{name}");

    /// <summary>The icon of a value, for the few that have one.</summary>
    public static Sprite? IconOf(string icon, string name) => Resources.FindSprite($"Editor/{icon}/{icon}_{name}");
}
