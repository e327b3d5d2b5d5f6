/*
 * Converts between a dictionary of save values and JSON text. Read parses the text and descends
 * through ReadValue, which calls itself for lists and, through ReadObject, for nested objects;
 * Write takes the opposite path through WriteValue. Both sides agree on the same few types:
 * dictionaries with string keys, lists of nullable objects, strings, booleans, numbers and null.
 * The type of a number can change on the way, because 2.0 is written as 2 and comes back as an
 * int.
 */
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Zomvara;

/// <summary>
/// The text form of save files: one object. A number with a point reads back as a double, any other as an int, and what is no int as 0.
/// </summary>
internal static class SaveJson
{
    private static readonly JsonWriterOptions writing = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Returns null when the text holds something else than an object. Throws a JsonException when it can't be read.</summary>
    public static Dictionary<string, object?>? Read(string text)
    {
        // The parser rejects a leading byte order mark, and SaveQueue writes one at the start of
        // each file.
        using var document = JsonDocument.Parse(text.TrimStart('\uFEFF'));
        try
        {
            return ReadValue(document.RootElement) as Dictionary<string, object?>;
        }
        catch (InvalidOperationException e)
        {
            // GetString throws InvalidOperationException for an unpaired surrogate escape.
            // Translating it leaves callers one exception type for unreadable text.
            throw new JsonException("A text holds half a character", e);
        }
    }

    public static string Write(Dictionary<string, object?> values)
    {
        using var buffer = new MemoryStream();
        // The inner using must end before the buffer is read, since disposing the writer flushes
        // its last bytes into the stream.
        using (var json = new Utf8JsonWriter(buffer, writing))
            WriteValue(json, values);
        return Encoding.UTF8.GetString(buffer.ToArray());
    }

    private static object? ReadValue(JsonElement element) =>
        element.ValueKind switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            JsonValueKind.String => element.GetString(),
            JsonValueKind.Number => ReadNumber(element.GetRawText()),
            JsonValueKind.Array => element.EnumerateArray().Select(ReadValue).ToList(),
            JsonValueKind.Object => ReadObject(element),
            _ => null,
        };

    private static Dictionary<string, object?> ReadObject(JsonElement element)
    {
        var values = new Dictionary<string, object?>();
        // If a name occurs twice, the last value wins instead of throwing.
        foreach (var member in element.EnumerateObject())
            values[member.Name] = ReadValue(member.Value);
        return values;
    }

    private static object ReadNumber(string text)
    {
        // Decides by spelling, not by size: "2.5" becomes a double, "2" an int, and "3000000000"
        // exceeds the int range and gives 0.
        if (text.Contains('.'))
            return double.Parse(text, CultureInfo.InvariantCulture);
        return int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole) ? whole : 0;
    }

    private static void WriteValue(Utf8JsonWriter json, object? value)
    {
        switch (value)
        {
            case Dictionary<string, object?> members:
                json.WriteStartObject();
                foreach (var (key, member) in members)
                {
                    json.WritePropertyName(key);
                    WriteValue(json, member);
                }
                json.WriteEndObject();
                break;
            case List<object?> list:
                json.WriteStartArray();
                foreach (var item in list)
                    WriteValue(json, item);
                json.WriteEndArray();
                break;
            case bool b:
                json.WriteBooleanValue(b);
                break;
            case string s:
                json.WriteStringValue(s);
                break;
            case int i:
                json.WriteNumberValue(i);
                break;
            // Old files write numbers like this: 2.0 as 2, and very small ones with an exponent.
            case float f when float.IsFinite(f):
                json.WriteRawValue(f.ToString(CultureInfo.InvariantCulture));
                break;
            case double d when double.IsFinite(d):
                json.WriteRawValue(d.ToString(CultureInfo.InvariantCulture));
                break;
            // Null ends up here, as do NaN and the infinities, which JSON can't express, and
            // values of a type without a case above.
            default:
                json.WriteNullValue();
                break;
        }
    }
}
