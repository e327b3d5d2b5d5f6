/*
 * Fills a level event with unusual values by reflection: Fill walks its properties, and Of picks a
 * value by type, or null to leave the property as it was.
 */
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Values that no control would make, but that a level file can have.</summary>
internal static class OddValues
{
    public static void Fill(LevelEvent_Base levelEvent)
    {
        foreach (var info in levelEvent.info.propertiesInfo)
        {
            var property = info.propertyInfo;
            if (info.onlyUI || !property.CanWrite)
                continue;
            // A nullable property is treated as its underlying type, so an optional float also
            // gets 0.123456.
            var type = Nullable.GetUnderlyingType(property.PropertyType) ?? property.PropertyType;
            // Numbers edited with a pulse picker or a row control get 1, since 123456789 could not
            // be an index there.
            if (Of(type, info.controlAttribute is PulsePickerAttribute or RowAttribute) is { } value)
                property.SetValue(levelEvent, value);
        }
        levelEvent.tag = "odd {tag}";
    }

    private static object? Of(Type type, bool isSmall)
    {
        if (type == typeof(int))
            return isSmall ? 1 : 123456789;
        if (type == typeof(float))
            return 0.123456f;
        if (type == typeof(string))
            return "odd: \"{text}\"";
        if (type == typeof(Float2))
            return new Float2(33.33333f, 0, xUsed: true, yUsed: false);
        if (type == typeof(FloatExpression))
            return new FloatExpression("{i1 * 2}");
        if (type == typeof(FloatExpression2))
            return new FloatExpression2(new FloatExpression("{i1}"), 0.07f);
        if (type == typeof(ColorOrPalette))
            return new ColorOrPalette(7);
        if (type == typeof(SoundDataStruct))
            return new SoundDataStruct("my own.ogg", 250, 33, -7, 12);
        // Enum.GetValues sorts by unsigned value, so this takes the highest member. Types without
        // a case here give null.
        return type.IsEnum ? Enum.GetValues(type).GetValue(Enum.GetValues(type).Length - 1) : null;
    }
}
