using System.Buffers;
using System.Globalization;
using System.Text;

namespace Zomvara;

/// <summary>
/// A parsed text: one flat row of nodes over the text itself.
/// Commas may stand anywhere or be missing, the last of two equal keys counts, control characters may stand in texts, and what
/// follows the first value is ignored. A number with a point is a fraction, any other a whole number; one that cannot be read is 0.
/// </summary>
public sealed class JsonText
{
    internal struct Node
    {
        public int Start;

        /// <summary>Where the value's text ends. For lists and objects, the number of their elements.</summary>
        public int End;

        /// <summary>The first node after this value and its elements.</summary>
        public int Next;
        public JsonKind Kind;
        public bool Escaped;
    }

    private const int CharactersPerNode = 7; // rather few, so that the nodes rarely have to move

    /// <summary>How many lists and objects may lie in each other. Levels need five.</summary>
    private const int MaxDepth = 100;

    private const int MaxSharedLength = 32;
    private const char ByteOrderMark = '\uFEFF';

    private readonly string text;
    private readonly string?[] shared = new string?[256];
    private int count = 1; // node 0 stands for "nothing"

    internal Node[] Nodes { get; private set; }

    /// <summary>Null for a text that is no whole level.</summary>
    internal LevelReading? Reading { get; set; }

    private JsonText(string text)
    {
        this.text = text;
        Nodes = ArrayPool<Node>.Shared.Rent(Math.Max(16, text.Length / CharactersPerNode));
        Nodes[0] = default;
    }

    /// <summary>Parses a text and returns its first value. When that fails, the value is missing, and the log says why.</summary>
    public static JsonValue Parse(string text)
    {
        var parsed = new JsonText(text);
        if (parsed.Read())
            return new JsonValue(parsed, 1);
        parsed.Release();
        return default;
    }

    /// <summary>Returns the memory to the pool. Values of this text can't be used any more.</summary>
    internal void Release()
    {
        ArrayPool<Node>.Shared.Return(Nodes);
        Nodes = [];
    }

    internal ReadOnlySpan<char> SpanOf(int node) => text.AsSpan(Nodes[node].Start, Nodes[node].End - Nodes[node].Start);

    internal string TextOf(int node)
    {
        var written = SpanOf(node);
        var most = Reading?.MaxText ?? int.MaxValue;
        if (written.Length <= most)
            return Whole(written);
        // An escape is written with up to six characters.
        var text = Whole(written[..(int)Math.Min(written.Length, 6L * most)]);
        if (text.Length <= most)
            return text;
        Reading!.NoteCut(text);
        return text[..most];

        string Whole(ReadOnlySpan<char> span) => Nodes[node].Escaped ? Unescape(span) : Shared(span);
    }

    /// <summary>Returns one shared copy of short texts, because level files repeat the same names very often.</summary>
    private string Shared(ReadOnlySpan<char> plain)
    {
        if (plain.IsEmpty)
            return "";
        if (plain.Length > MaxSharedLength)
            return plain.ToString();
        ref var known = ref shared[(plain[0] + plain[^1] * 7 + plain[plain.Length / 2] * 31 + plain.Length * 3) & (shared.Length - 1)];
        if (known is null || !plain.SequenceEqual(known))
            known = plain.ToString();
        return known;
    }

    internal int WholeOf(int node)
    {
        var digits = SpanOf(node);
        if (digits.Length is > 0 and < 10)
        {
            var negative = digits[0] == '-';
            var sum = 0;
            var i = negative ? 1 : 0;
            for (; i < digits.Length && char.IsAsciiDigit(digits[i]); i++)
                sum = sum * 10 + digits[i] - '0';
            if (i == digits.Length)
                return negative ? -sum : sum;
        }
        return int.TryParse(digits, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : 0;
    }

    internal double NumberOf(int node) => NumberText.ReadDouble(SpanOf(node));

    private bool Read()
    {
        var outer = new Stack<int>();
        var inside = 0; // the list or object whose end has not come yet
        var at = text.StartsWith(ByteOrderMark) ? 1 : 0;
        while (true)
        {
            while (at < text.Length && (IsBlank(text[at]) || (text[at] == ',' && inside != 0)))
                at++;
            if (at == text.Length)
                return Fail(at, "The text ends too early");

            if (inside != 0)
            {
                ref var container = ref Nodes[inside];
                if (text[at] == (container.Kind == JsonKind.Object ? '}' : ']'))
                {
                    at++;
                    container.Next = count;
                    inside = outer.Pop();
                    if (inside == 0)
                        return true;
                    continue;
                }
                container.End++;
                if (container.Kind == JsonKind.Object && !ReadKey(ref at))
                    return false;
            }
            if (!ReadValue(ref at, out var opened))
                return false;
            if (opened)
            {
                if (outer.Count == MaxDepth)
                    return Fail(at, $"More than {MaxDepth} lists and objects lie in each other");
                outer.Push(inside);
                inside = count - 1;
            }
            else if (inside == 0)
                return true;
        }
    }

    private bool ReadKey(ref int at)
    {
        if (text[at] != '"')
            return Fail(at, "A name in quotes is missing");
        if (!ReadText(ref at))
            return false;
        while (at < text.Length && IsBlank(text[at]))
            at++;
        if (at == text.Length || text[at] != ':')
            return Fail(at, "A colon is missing");
        at++;
        while (at < text.Length && IsBlank(text[at]))
            at++;
        return at < text.Length || Fail(at, "The text ends too early");
    }

    private bool ReadValue(ref int at, out bool opened)
    {
        var c = text[at];
        opened = c is '{' or '[';
        if (c == '"')
            return ReadText(ref at);
        if (opened)
        {
            Add(c == '{' ? JsonKind.Object : JsonKind.List, at++, 0);
            return true;
        }
        var start = at;
        var point = false;
        for (; at < text.Length && !EndsWord(text[at]); at++)
            point |= text[at] == '.';
        if (c == '-' || char.IsAsciiDigit(c))
        {
            Add(point ? JsonKind.Number : JsonKind.Whole, start, at);
            return true;
        }
        var word = text.AsSpan(start, at - start);
        var kind = word switch
        {
            "true" => JsonKind.True,
            "false" => JsonKind.False,
            "null" => JsonKind.Null,
            _ => JsonKind.Missing,
        };
        if (kind == JsonKind.Missing)
            return Fail(start, $"Error deserializing json word: {word[..Math.Min(word.Length, 40)]}");
        Add(kind, start, at);
        return true;
    }

    private bool ReadText(ref int at)
    {
        var start = ++at;
        var escaped = false;
        while (true)
        {
            // Most texts are short: look at each letter first, and only then for the end at once.
            var limit = Math.Min(text.Length, at + 16);
            while (at < limit && text[at] is not ('"' or '\\'))
                at++;
            if (at == limit && at < text.Length)
            {
                var rest = text.AsSpan(at).IndexOfAny('"', '\\');
                at = rest < 0 ? text.Length : at + rest;
            }
            if (at >= text.Length)
                return Fail(start, "The text ends inside quotes");
            if (text[at] == '"')
                break;
            escaped = true;
            at += 2;
            if (at >= text.Length)
                return Fail(start, "The text ends inside quotes");
        }
        Add(JsonKind.Text, start, at++);
        Nodes[count - 1].Escaped = escaped;
        return true;
    }

    private void Add(JsonKind kind, int start, int end)
    {
        if (count == Nodes.Length)
        {
            var larger = ArrayPool<Node>.Shared.Rent(Nodes.Length * 2);
            Nodes.CopyTo(larger, 0);
            ArrayPool<Node>.Shared.Return(Nodes);
            Nodes = larger;
        }
        Nodes[count] = new Node
        {
            Kind = kind,
            Start = start,
            End = end,
            Next = count + 1,
        };
        count++;
    }

    private bool Fail(int at, string why)
    {
        var line = 1 + text.AsSpan(0, Math.Min(at, text.Length)).Count('\n');
        Log.Error($"{why} (line {line.ToString(CultureInfo.InvariantCulture)})");
        return false;
    }

    private static bool IsBlank(char c) => c is ' ' or '\t' or '\n' or '\r';

    private static bool EndsWord(char c) => IsBlank(c) || c is '{' or '}' or '[' or ']' or ',' or ':' or '"';

    private static string Unescape(ReadOnlySpan<char> raw)
    {
        var plain = new StringBuilder(raw.Length);
        for (var i = 0; i < raw.Length; i++)
        {
            if (raw[i] != '\\' || i + 1 == raw.Length)
            {
                plain.Append(raw[i]);
                continue;
            }
            switch (raw[++i])
            {
                case '"' or '\\' or '/':
                    plain.Append(raw[i]);
                    break;
                case 'b':
                    plain.Append('\b');
                    break;
                case 'f':
                    plain.Append('\f');
                    break;
                case 'n':
                    plain.Append('\n');
                    break;
                case 'r':
                    plain.Append('\r');
                    break;
                case 't':
                    plain.Append('\t');
                    break;
                case 'u'
                    when i + 4 < raw.Length
                        && ushort.TryParse(raw.Slice(i + 1, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var code):
                    plain.Append((char)code);
                    i += 4;
                    break;
                // Any other letter behind a backslash is dropped with it.
            }
        }
        return plain.ToString();
    }
}
