/*
 * Fills the event kinds that use their type with random values and checks that a text settles
 * after one read. The test walks LevelEventInfo.All, lets Any make a value for each writable
 * property by its type, and has the encoded event read as part of a level of the given version.
 * That first result may differ from the random values, since reading can change them; only the
 * second read and write must change nothing.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

/// <summary>Events with any values: what was read once is written and read for ever the same.</summary>
public class EventRoundTripTests
{
    [Theory]
    [InlineData(3)]
    [InlineData(30)]
    [InlineData(57)]
    [InlineData(65)]
    [InlineData(67)]
    public void Whatever_an_event_holds_comes_back(int version)
    {
        // The version is also the seed, so a failing case comes back with the same values.
        var random = new Random(version);
        foreach (var info in LevelEventInfo.All.Values.Where(info => info.attribute.usesType))
        {
            for (var round = 0; round < 12; round++)
            {
                var levelEvent = info.NewEvent();
                // Bars run from 1 to 9 and beats from 1 to 8.75 in quarters.
                levelEvent.barAndBeat = new BarAndBeat(1 + random.Next(9), 1 + random.Next(32) / 4f);
                levelEvent.target = "a";
                foreach (var property in info.propertiesInfo)
                    if (!property.onlyUI && property.propertyInfo.CanWrite)
                        property.propertyInfo.SetValue(levelEvent, Any(property.propertyInfo.PropertyType, random));

                var first = LevelTexts.Read(version, $"{{ {levelEvent.Encode()} }}", decorations: "{ \"row\": 0, \"id\": \"a\" }").Encode();
                Assert.Equal(first, ZVLevelData.Read(first).Encode());
            }
        }
    }

    private static object? Any(Type type, Random random)
    {
        // Must come before the enum check: a nullable enum is not an enum itself. About a third of
        // these values stay null.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return random.Next(3) == 0 ? null : Any(inner, random);
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(random.Next(Enum.GetValues(type).Length));
        if (type.IsArray)
        {
            var items = Array.CreateInstance(type.GetElementType()!, random.Next(5));
            for (var i = 0; i < items.Length; i++)
                items.SetValue(Any(type.GetElementType()!, random), i);
            return items;
        }
        // Divides -50 to 149 by 1 to 8, so 100 / 3 gives a fraction that has to be rounded in the
        // text.
        float Number() => random.Next(-50, 150) / (float)random.Next(1, 9);
        FloatExpression Expression() =>
            random.Next(3) switch
            {
                0 => new FloatExpression("{i0} \"2\""),
                1 => FloatExpression.EmptyInput,
                _ => Number(),
            };
        if (type == typeof(bool))
            return random.Next(2) == 0;
        if (type == typeof(int))
            return random.Next(-2, 12);
        if (type == typeof(float))
            return Number();
        if (type == typeof(string))
            return random.Next(4) == 0 ? "" : "a \"b\"\\\n\tc";
        if (type == typeof(Vector2))
            return new Vector2(Number(), Number());
        if (type == typeof(Float2))
            return new Float2(Number(), Number(), random.Next(3) > 0, random.Next(3) > 0);
        if (type == typeof(FloatExpression))
            return Expression();
        if (type == typeof(FloatExpression2))
            return new FloatExpression2(Expression(), Expression());
        if (type == typeof(ColorOrPalette))
            return random.Next(2) == 0 ? new ColorOrPalette(random.Next(21)) : new Color(random.NextSingle(), 0.5f, 1, random.NextSingle());
        if (type == typeof(SoundDataStruct))
            return new SoundDataStruct(
                "Stick",
                random.Next(400),
                random.Next(400),
                random.Next(-200, 200),
                random.Next(9),
                random.Next(2) == 0
            );
        // A property of a type not handled above fails the test, so a new type needs its own
        // branch here.
        throw new NotSupportedException(type.Name);
    }
}
