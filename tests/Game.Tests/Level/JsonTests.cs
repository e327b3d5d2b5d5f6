/*
 * Holds the lenient JSON reader and the number writer to the ways of level files. Parse accepts
 * texts that strict JSON forbids, and gives a value whose Exists is false when a text is too
 * broken. DecodeFloat and NumberText.Write belong together, since what the one writes the other
 * has to read.
 */
using System.Globalization;
using Xunit;

namespace Zomvara.Game.Tests;

public class JsonTests
{
    /// <summary>
    /// Doubled or missing commas are passed over, the last of two equal keys wins, an unknown
    /// escape such as \q vanishes, and text after the closing brace is ignored.
    /// </summary>
    [Theory]
    [InlineData("{ \"a\": 1,, \"b\": 2, }", "b", "2")]
    [InlineData("{ \"a\": 1 \"a\": 3 }", "a", "3")]
    [InlineData("{ \"a\": \"x\\ty\\u0041\\q\\/\" } and more", "a", "\"x\tyA/\"")]
    [InlineData("{ \"a\": \"raw\ttab\" }", "a", "\"raw\ttab\"")]
    [InlineData("{ \"a\": { \"b\": [1, [2], {}] }, \"c\": -7 }", "c", "-7")]
    [InlineData("{ \"a\\\"b\": 5 }", "a\"b", "5")]
    [InlineData("\uFEFF{ \"a\": true }", "a", "true")]
    public void The_dialect_of_level_files_is_understood(string text, string key, string value) =>
        Assert.Equal(value, JsonValue.Parse(text)[key].ToString());

    /// <summary>
    /// The point decides: 1E-05 has none, fails as a whole number and gives 0, while 1.5E+07 is
    /// read as a fraction.
    /// </summary>
    [Theory]
    [InlineData("1E-05", 0)]
    [InlineData("1.5E+07", 15000000)]
    [InlineData("99999999999", 0)]
    [InlineData("0.1234567", 0.1234567)]
    [InlineData("12.34.5", 0)]
    [InlineData("-3.25", -3.25)]
    [InlineData("123456789012345678.5", 123456789012345678.5)]
    [InlineData("1.0E+300", 0)]
    public void Numbers_without_a_point_are_whole_and_unreadable_ones_0(string text, double value) =>
        Assert.Equal((float)value, JsonValue.Parse(text).DecodeFloat());

    /// <summary>Authors type such numbers for things that never end.</summary>
    [Theory]
    [InlineData(10_000_000f)]
    [InlineData(999_999_999f)]
    [InlineData(-1e30f)]
    public void Large_numbers_come_back(float number) => Assert.Equal(number, JsonValue.Parse(NumberText.Write(number)).DecodeFloat());

    [Theory]
    [InlineData("Infinity")]
    [InlineData("NaN")]
    [InlineData("1e99")]
    public void Infinity_is_no_number(string text)
    {
        Assert.Throws<FormatException>(() => JsonValue.Parse($"\"{text}\"").DecodeFloat());
        Assert.Null(FloatExpression.FromString(text).Unbox(null));
    }

    /// <summary>
    /// Halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4.
    /// </summary>
    [Theory]
    [InlineData("2.5", 2)]
    [InlineData("3.5", 4)]
    [InlineData("\"12\"", 12)]
    [InlineData("null", 0)]
    public void Fractions_become_the_nearest_whole_number(string text, int value) => Assert.Equal(value, JsonValue.Parse(text).DecodeInt());

    [Theory]
    [InlineData("{ \"a\": tru }")]
    [InlineData("{ \"a\": \"b }")]
    [InlineData("{ \"a\" 1 }")]
    [InlineData("[1, 2")]
    [InlineData("")]
    [InlineData("\"\\")]
    public void A_broken_text_yields_nothing(string text) => Assert.False(JsonValue.Parse(text).Exists);

    [Fact]
    public void Numbers_are_written_as_the_slow_way_writes_them()
    {
        var random = new Random(1);
        for (var i = 0; i < 200_000; i++)
        {
            // Even rounds take random bit patterns, odd ones a whole number below 2^24 divided by
            // a power of two.
            var number = i % 2 == 0 ? BitConverter.Int32BitsToSingle(random.Next()) : random.Next(1 << 24) / (float)(1 << random.Next(24));
            if (!float.IsFinite(number))
                continue;
            var slow = number.ToString("G7", CultureInfo.InvariantCulture);
            // Without a point 1E+07 would be read as a whole number, so .0 is put in: 1.0E+07.
            Assert.Equal(slow.Contains('.') ? slow : slow.Replace("E+", ".0E+"), NumberText.Write(number));
        }
        Assert.Equal(
            ["0", "0", "-0.5", "1E-05", "1.234568E+07", "1234568"],
            new[] { -0f, float.NaN, -0.5f, 0.00001f, 12345678f, 1234567.5f }.Select(NumberText.Write)
        );
    }
}
