/*
 * Turns the JSON text of a compiled story into a linked Script. The static Read parses the text
 * and translates failures, while a fresh instance checks the version, loads the list definitions
 * and then walks the container tree from "root". ReadContainer and ReadContent call each other
 * down the nesting, and strings, numbers and objects become single instructions. The list
 * definitions come first because list values inside the tree look up their origins in the shared
 * dictionary. Linking comes last, on the complete tree.
 */
using System.Text.Json;

namespace Zomvara.Ink;

/// <summary>Reads a compiled story. Whatever is wrong with it becomes a <see cref="FormatException"/>.</summary>
internal sealed class StoryReader
{
    private const int OldestVersion = 19;
    private const int NewestVersion = 21;

    /// <summary>
    /// Keyed by list name. Starts with the definitions in "listDefs", grows through FindList while
    /// containers are read, and is then handed to the Script.
    /// </summary>
    private readonly Dictionary<string, ListDefinition> lists = [];

    public static Script Read(string json)
    {
        try
        {
            var options = new JsonDocumentOptions { MaxDepth = Limits.JsonDepth };
            // A leading byte order mark is no JSON token and would make the parser fail. The
            // document stays open until the Script is built, since its elements can't be read
            // after disposal.
            using var document = JsonDocument.Parse(json.AsMemory().TrimStart('\uFEFF'), options);
            return new StoryReader().Read(document.RootElement);
        }
        catch (JsonException e)
        {
            // LineNumber counts from zero, hence the added one.
            throw new FormatException($"line {e.LineNumber + 1}: this is no compiled story: {e.Message}");
        }
        catch (Exception e) when (e is InvalidOperationException or KeyNotFoundException or ArgumentException)
        {
            // Reading an element as the wrong kind throws InvalidOperationException, and a missing
            // "root" throws KeyNotFoundException. A FormatException, whether thrown below or by
            // GetInt32 for a number out of range, passes through unchanged.
            throw new FormatException($"this is no compiled story: {e.Message}");
        }
    }

    private Script Read(JsonElement story)
    {
        if (story.ValueKind != JsonValueKind.Object || !story.TryGetProperty("inkVersion", out var version))
            throw new FormatException("this is no compiled story: it has no version");
        // A number such as 20.5 makes TryGetInt32 return false and is refused here. A version
        // given as a string throws instead and is translated by the static Read.
        if (!version.TryGetInt32(out var number) || number is < OldestVersion or > NewestVersion)
            throw new FormatException($"the compiled story has the version {version}. Known are {OldestVersion} to {NewestVersion}");
        if (story.TryGetProperty("listDefs", out var definitions) && definitions.ValueKind == JsonValueKind.Object)
            foreach (var definition in definitions.EnumerateObject())
            {
                // The indexer lets a repeated definition name replace the earlier list instead of
                // throwing.
                var list = lists[definition.Name] = new ListDefinition(definition.Name);
                foreach (var item in definition.Value.EnumerateObject())
                    list.Add(item.Name, item.Value.GetInt32());
            }
        // ReadContainer runs before the constructor receives the dictionary, so lists that
        // FindList added on the way are included.
        var script = new Script(ReadContainer(story.GetProperty("root")), lists);
        // Targets hold just a path text so far, and a path may lead to a container read later, so
        // this has to wait for the whole tree.
        script.Link();
        return script;
    }

    private Container ReadContainer(JsonElement array)
    {
        var container = new Container();
        // Counts down to spot the last element, which is never content. With three elements, left
        // is 2, 1 and 0 inside the loop: two are added as content and the third is taken for
        // attributes. A last element that is no object, such as null, adds nothing, and an empty
        // array gives an empty container.
        var left = array.GetArrayLength();
        foreach (var element in array.EnumerateArray())
        {
            left--;
            if (left > 0)
                container.Add(ReadContent(element));
            else if (element.ValueKind == JsonValueKind.Object)
                ReadAttributes(element, container);
        }
        return container;
    }

    /// <summary>The last element of a container holds its name, what it counts, and the containers that are reached by name only.</summary>
    private void ReadAttributes(JsonElement attributes, Container container)
    {
        foreach (var attribute in attributes.EnumerateObject())
            if (attribute.NameEquals("#n"))
                container.Name = attribute.Value.GetString();
            else if (attribute.NameEquals("#f"))
            {
                // A bit set: 5 is 1 + 4, so visits are counted, at the start only, and turns are
                // not.
                var flags = attribute.Value.GetInt32();
                container.CountsVisits = (flags & 1) != 0;
                container.CountsTurns = (flags & 2) != 0;
                container.CountsAtStartOnly = (flags & 4) != 0;
            }
            else
            {
                var named = ReadContainer(attribute.Value);
                // The property name wins over a "#n" inside the container, and it is set before
                // AddNamed receives the container.
                named.Name = attribute.Name;
                container.AddNamed(named);
            }
    }

    private Content ReadContent(JsonElement element) =>
        element.ValueKind switch
        {
            JsonValueKind.Array => ReadContainer(element),
            JsonValueKind.String => ReadText(element.GetString()!),
            JsonValueKind.Number => Push(ReadNumber(element)),
            JsonValueKind.True => Push(Value.Of(true)),
            JsonValueKind.False => Push(Value.Of(false)),
            JsonValueKind.Object => ReadObject(element),
            _ => throw new FormatException("this is no compiled story: something in it is empty"),
        };

    private static Instruction Push(Value value) => new(Op.Value) { Value = value };

    private static Value ReadNumber(JsonElement element)
    {
        // The spelling decides the type: 5 is whole, but 5.0 and 5e0 become floats. A whole number
        // too large for 64 bits also ends up as a float.
        if (element.TryGetInt64(out var whole) && !element.GetRawText().AsSpan().ContainsAny(".eE"))
            return Value.Of(whole);
        return Value.Of(element.GetSingle());
    }

    private static Instruction ReadText(string text)
    {
        // The caret separates text from instructions: "^ev" pushes the text "ev", whereas "ev" is
        // looked up as an instruction. A lone "^" is the empty text. The line break below is the
        // one text that comes without a caret.
        if (text.StartsWith('^'))
            return Push(Value.Of(text[1..]));
        if (text == "\n")
            return Push(Value.Of("\n"));
        if (text == "void")
            return Push(default);
        if (JsonNames.TryGet(text, out var op))
            return new Instruction(op);
        throw new FormatException($"the compiled story has an unknown instruction: '{text}'");
    }

    private Instruction ReadObject(JsonElement element)
    {
        // The first property with a known name decides which instruction this is. Unknown
        // properties holding a non-empty string are passed over.
        foreach (var property in element.EnumerateObject())
        {
            var text = property.Value.ValueKind == JsonValueKind.String ? property.Value.GetString()! : "";
            // A list has an object as its value and a tag may be empty, so these two go on without
            // text. Any other property without text ends the search and the object is refused. The
            // deciding property therefore has to stand before companions such as "exArgs" or
            // "var", which is the order StoryWriter uses.
            if (text.Length == 0 && property.Name is not ("list" or "#"))
                break;
            switch (property.Name)
            {
                case "->":
                    return ReadDivert(Op.Divert, element, text);
                case "->t->":
                    return ReadDivert(Op.Tunnel, element, text);
                case "f()":
                    return ReadDivert(Op.Call, element, text);
                case "x()":
                    // StoryWriter leaves "exArgs" out when there are no arguments, so a missing
                    // one means 0. Counts outside 0 to 255 are refused.
                    var count = element.TryGetProperty("exArgs", out var arguments) ? arguments.GetInt32() : 0;
                    if (count is < 0 or > byte.MaxValue)
                        throw new FormatException($"the compiled story calls a function with {count} arguments");
                    return new Instruction(Op.CallExternal) { Name = text, Arguments = count };
                case "*":
                    var kind = element.TryGetProperty("flg", out var flags) ? (ChoiceKind)flags.GetInt32() : ChoiceKind.OnceOnly;
                    return new Instruction(Op.Choice) { Target = new Target(text), Choice = kind };
                case "^->":
                    return Push(Value.Of(new Target(text)));
                case "^var":
                    // The place is left Unknown because the JSON gives just the variable's name; a
                    // "ci" beside it is not read.
                    return new Instruction(Op.Value) { Value = Value.Of(VariablePlace.Unknown, text), Name = text };
                case "VAR?":
                    return new Instruction(Op.ReadVariable) { Name = text };
                case "CNT?":
                    return new Instruction(Op.ReadCount) { Target = new Target(text) };
                case "VAR=":
                    // "re" marks an assignment to an existing variable, so {"VAR=":"x"} declares x
                    // and {"VAR=":"x","re":true} sets it again.
                    return new Instruction(Op.SetGlobal) { Name = text, IsDeclaration = !IsSet(element, "re") };
                case "temp=":
                    return new Instruction(Op.SetTemporary) { Name = text, IsDeclaration = !IsSet(element, "re") };
                case "list":
                    return Push(Value.Of(ReadList(element, property.Value)));
                case "#":
                    return new Instruction(Op.Tag) { Value = Value.Of(text) };
            }
        }
        throw new FormatException($"the compiled story has an unknown instruction: {element}");
    }

    private static Instruction ReadDivert(Op op, JsonElement element, string text)
    {
        // With "var" the text names a variable that holds the target, so Target stays null and
        // Name is filled. StoryWriter recognises a variable divert by that null Target.
        var isVariable = IsSet(element, "var");
        return new Instruction(op)
        {
            Target = isVariable ? null : new Target(text),
            Name = isVariable ? text : "",
            IsConditional = IsSet(element, "c"),
        };
    }

    /// <summary>
    /// Only the JSON literal true counts; false, 1 and "true" are treated like a missing property.
    /// </summary>
    private static bool IsSet(JsonElement element, string name) =>
        element.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.True;

    private InkList ReadList(JsonElement element, JsonElement names)
    {
        var items = new List<ListItem>();
        foreach (var name in names.EnumerateObject())
        {
            // Splits at the first dot: "Colors.red" gives the list "Colors" and the item "red".
            // Without a dot IndexOf returns -1; Math.Max then keeps the slice valid, the list name
            // is empty and the whole key is the item name.
            var dot = name.Name.IndexOf('.');
            var origin = FindList(name.Name[..Math.Max(0, dot)]);
            items.Add(origin.Add(name.Name[(dot + 1)..], name.Value.GetInt32()));
        }
        // An empty list has no item keys to tell where it belongs, so its origins are listed by
        // name.
        var origins = new List<ListDefinition>();
        if (element.TryGetProperty("origins", out var originNames))
            foreach (var origin in originNames.EnumerateArray())
                origins.Add(FindList(origin.GetString()!));
        return InkList.Of(items, [.. origins]);
    }

    /// <summary>
    /// Creates and registers an unknown list instead of failing, so a value may mention a list that
    /// "listDefs" lacks. Later mentions of that name get the same definition.
    /// </summary>
    private ListDefinition FindList(string name)
    {
        if (!lists.TryGetValue(name, out var list))
            lists.Add(name, list = new ListDefinition(name));
        return list;
    }
}
