/*
 * Turns a Script back into compiled JSON that StoryReader can read. Write sets up a memory stream
 * and a JSON writer, and WriteStory emits the version, the container tree and the list
 * definitions. WriteContainer recurses through content and named containers, handing instructions
 * to WriteInstruction and their values to WriteValue. All methods append to the one shared JSON
 * writer, so the order of calls is the order of the output, and each start needs its matching end.
 * A change to the format here needs its counterpart in StoryReader.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Zomvara.Ink;

/// <summary>Writes a compiled story, version 21.</summary>
internal sealed class StoryWriter
{
    /// <summary>
    /// Has to lie within the range of versions StoryReader accepts.
    /// </summary>
    private const int Version = 21;

    private static readonly JsonWriterOptions options = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        MaxDepth = Limits.JsonDepth,
    };

    private readonly Utf8JsonWriter json;

    private StoryWriter(Utf8JsonWriter json) => this.json = json;

    public static string Write(Script script)
    {
        using var stream = new MemoryStream();
        // The inner using ends before the stream is read, because disposing the writer flushes
        // what it still buffers.
        using (var json = new Utf8JsonWriter(stream, options))
            new StoryWriter(json).WriteStory(script);
        // GetBuffer avoids a copy but may return an array longer than the data, so Length marks
        // the end.
        return Encoding.UTF8.GetString(stream.GetBuffer(), 0, (int)stream.Length);
    }

    private void WriteStory(Script script)
    {
        json.WriteStartObject();
        json.WriteNumber("inkVersion", Version);
        json.WritePropertyName("root");
        // No property announces the root's name, so null is passed and a name, if there is one,
        // goes into the attributes.
        WriteContainer(script.Root, null);
        json.WriteStartObject("listDefs");
        foreach (var list in script.Lists.Values)
        {
            json.WriteStartObject(list.Name);
            foreach (var item in list.Items)
                json.WriteNumber(item.Name, item.Value);
            json.WriteEndObject();
        }
        json.WriteEndObject();
        json.WriteEndObject();
    }

    /// <param name="knownName">The name under which the container was just announced, if it was.</param>
    private void WriteContainer(Container container, string? knownName)
    {
        json.WriteStartArray();
        foreach (var content in container.Content)
            if (content is Container inner)
                WriteContainer(inner, null);
            else
                WriteInstruction((Instruction)content);
        // Written even when there is nothing to say, because the reader never takes the last
        // element for content. The name is left out when the enclosing property already gave it.
        WriteAttributes(container, container.Name == knownName ? null : container.Name);
        json.WriteEndArray();
    }

    private void WriteAttributes(Container container, string? name)
    {
        // The same bits ReadAttributes tests: counting visits at the start only gives 1 | 4 = 5.
        var flags = (container.CountsVisits ? 1 : 0) | (container.CountsTurns ? 2 : 0) | (container.CountsAtStartOnly ? 4 : 0);
        if (container.Named is null && flags == 0 && name is null)
        {
            // Null fills the last place. Without it the reader would take the container's last
            // instruction for the attributes and lose it.
            json.WriteNullValue();
            return;
        }
        json.WriteStartObject();
        if (container.Named is not null)
            foreach (var named in container.Named.Values)
            {
                json.WritePropertyName(named.Name!);
                // Passing the name on keeps it from being repeated as "#n" inside.
                WriteContainer(named, named.Name);
            }
        if (flags != 0)
            json.WriteNumber("#f", flags);
        if (name is not null)
            json.WriteString("#n", name);
        json.WriteEndObject();
    }

    private void WriteInstruction(Instruction instruction)
    {
        // Instructions that carry data have their own case, and the rest are written by name
        // alone. A new Op needs either a case here and one in StoryReader, or an entry in
        // JsonNames.
        switch (instruction.Op)
        {
            case Op.Value:
                WriteValue(instruction.Value);
                break;
            case Op.Divert:
                WriteDivert("->", instruction);
                break;
            case Op.Tunnel:
                WriteDivert("->t->", instruction);
                break;
            case Op.Call:
                WriteDivert("f()", instruction);
                break;
            case Op.CallExternal:
                json.WriteStartObject();
                json.WriteString("x()", instruction.Name);
                // The reader takes a missing count for 0.
                if (instruction.Arguments > 0)
                    json.WriteNumber("exArgs", instruction.Arguments);
                json.WriteEndObject();
                break;
            case Op.Choice:
                json.WriteStartObject();
                json.WriteString("*", instruction.Target!.Path);
                json.WriteNumber("flg", (int)instruction.Choice);
                json.WriteEndObject();
                break;
            case Op.ReadVariable:
                WriteNamed("VAR?", instruction.Name);
                break;
            case Op.ReadCount:
                WriteNamed("CNT?", instruction.Target!.Path);
                break;
            case Op.SetGlobal:
                // A declaration is the unmarked form; "re" is added when an existing variable is
                // set.
                WriteNamed("VAR=", instruction.Name, instruction.IsDeclaration ? null : "re");
                break;
            case Op.SetTemporary:
                WriteNamed("temp=", instruction.Name, instruction.IsDeclaration ? null : "re");
                break;
            case Op.Tag:
                WriteNamed("#", instruction.Value.Text);
                break;
            default:
                // Throws KeyNotFoundException for an Op that has neither a case above nor a name.
                json.WriteStringValue(JsonNames.Of(instruction.Op));
                break;
        }
    }

    private void WriteDivert(string name, Instruction instruction)
    {
        json.WriteStartObject();
        // A null Target means the destination is in a variable: Name "x" gives
        // {"->":"x","var":true}. The path or name goes first because ReadObject stops at a
        // property without text, such as "var".
        json.WriteString(name, instruction.Target?.Path ?? instruction.Name);
        if (instruction.Target is null)
            json.WriteBoolean("var", true);
        if (instruction.IsConditional)
            json.WriteBoolean("c", true);
        json.WriteEndObject();
    }

    private void WriteNamed(string name, string value, string? flag = null)
    {
        json.WriteStartObject();
        json.WriteString(name, value);
        if (flag is not null)
            json.WriteBoolean(flag, true);
        json.WriteEndObject();
    }

    private void WriteValue(Value value)
    {
        switch (value.Kind)
        {
            case ValueKind.Void:
                json.WriteStringValue("void");
                break;
            case ValueKind.Bool:
                json.WriteBooleanValue(value.IsTrue);
                break;
            case ValueKind.Int:
                json.WriteNumberValue(value.Int);
                break;
            case ValueKind.Float:
                WriteFloat(value);
                break;
            case ValueKind.List:
                WriteList(value.List);
                break;
            case ValueKind.Target:
                WriteNamed("^->", value.Target.Path);
                break;
            case ValueKind.Pointer:
                json.WriteStartObject();
                json.WriteString("^var", value.PointerName);
                // The number is the same whatever place the pointer holds, and StoryReader gives
                // the pointer an unknown place when it reads it back.
                json.WriteNumber("ci", -1);
                json.WriteEndObject();
                break;
            default:
                // The caret keeps text apart from instruction names: the text "ev" is written as
                // "^ev". A single line break goes without one, as ReadText expects, but longer
                // text containing line breaks gets the caret.
                json.WriteStringValue(value.Text == "\n" ? "\n" : "^" + value.Text);
                break;
        }
    }

    /// <summary>A whole number gets its ".0", else it would be read as an int.</summary>
    private void WriteFloat(Value value)
    {
        var text = value.ToString();
        // Written raw because WriteNumberValue would drop the fraction again: 2 has to come out as
        // 2.0. Text with a point or an exponent, such as 1.5 or 1E+20, already reads back as a
        // float.
        json.WriteRawValue(text.AsSpan().ContainsAny(".E") ? text : text + ".0");
    }

    private void WriteList(InkList list)
    {
        json.WriteStartObject();
        json.WriteStartObject("list");
        // The key joins list and item name, as in "Colors.red", which ReadList splits at the first
        // dot.
        foreach (var item in list.Items)
            json.WriteNumber($"{item.Origin.Name}.{item.Name}", item.Value);
        json.WriteEndObject();
        // Item keys already name their lists, so origins are written just for an empty list, as in
        // {"list":{},"origins":["Colors"]}. Without them it would come back not knowing which
        // lists it belongs to.
        if (list.Count == 0 && list.Origins.Length > 0)
        {
            json.WriteStartArray("origins");
            foreach (var origin in list.Origins)
                json.WriteStringValue(origin.Name);
            json.WriteEndArray();
        }
        json.WriteEndObject();
    }
}
