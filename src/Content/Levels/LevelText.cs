using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>
/// Reads a level in short notation and writes the level file. Each line: "set KEY VALUE", "row NAME key=value...", "spare ROWS",
/// "sprite NAME key=value...", "condition NAME FORMULA", or an event: "BAR.BEAT TYPE NAME key=value..." with the name of a row or a sprite.
/// "5-8" is every bar from 5 to 8, "5-11/2" every second one. Lines that begin with "1p" or "2p" are left out of the other version.
/// </summary>
public sealed partial class LevelText
{
    private readonly record struct Event(
        int Bar,
        double Beat,
        string Type,
        SourceLine Line,
        int Row,
        List<(string Key, string Value)> Values
    );

    /// <summary>Short names of the events that every level is full of.</summary>
    private static readonly Dictionary<string, string> shortNames = new()
    {
        ["beat"] = "AddClassicBeat",
        ["shot"] = "AddOneshotBeat",
        ["xs"] = "SetRowXs",
        ["say"] = "SayReadyGetSetGo",
        ["song"] = "PlaySong",
        ["tempo"] = "SetBeatsPerMinute",
        ["bar"] = "SetCrotchetsPerBar",
        ["run"] = "TagAction",
        ["finish"] = "FinishLevel",
        ["count"] = "SetCountingSound",
        ["wave"] = "SetOneshotWave",
        ["play"] = "PlaySound",
        ["theme"] = "SetTheme",
        ["flash"] = "Flash",
    };

    public const int MaxRows = 16;
    private const string FirstRoom = "[0]";
    private const string AboveRooms = "[4]";
    private const string Extension = ".zvlevel";
    private const string TextId = "id";

    /// <summary>The pattern of a row without silent beats.</summary>
    private const string EveryBeat = "\"------\"";

    /// <summary>Numbers of texts from here on are given by the builder. Smaller ones stand in the notation.</summary>
    private const int FirstTextId = 1000;
    private const string TwoPlayerSetting = "set separate2PLevelFilename ";

    /// <summary>
    /// Settings of a hidden, silent row. It fills a row number, so that the next row gets the number that the level's class expects.
    /// </summary>
    private static readonly string[] spareRow =
    [
        "rowType=Classic",
        "player=CPU",
        "character=Samurai",
        "pulseSound=None",
        "muteBeats=true",
        "hideAtStart=true",
    ];

    private static readonly HashSet<string> withoutBeat = ["PlaySong", "SetCrotchetsPerBar", "SetHeartExplodeVolume"];

    /// <summary>Where events happen whose line names no rooms. The game looks for all others in the first room.</summary>
    private static readonly Dictionary<string, string> usualRooms = new()
    {
        ["ShowDialogue"] = FirstRoom,
        ["SayReadyGetSetGo"] = AboveRooms,
        ["FloatingText"] = AboveRooms,
        ["ShowHands"] = AboveRooms,
        ["PaintHands"] = AboveRooms,
        ["SetHandOwner"] = AboveRooms,
    };

    private static readonly HashSet<string> sounds = ["song", "sound", "p1Sound", "p2Sound", "cpuSound"];

    private readonly int players;
    private readonly Dictionary<string, string> settings = [];
    private readonly List<(string Name, SourceLine Line, List<(string Key, string Value)> Values)> rows = [];
    private readonly List<(string Name, List<(string Key, string Value)> Values)> sprites = [];
    private readonly List<(string Name, string Formula)> conditions = [];
    private readonly List<Event> events = [];

    private LevelText(int players) => this.players = players;

    /// <returns>The text of the level file.</returns>
    public static string Compile(IEnumerable<SourceLine> lines, int players = 1)
    {
        var level = new LevelText(players);
        foreach (var line in lines)
            level.Read(line);
        level.TellPatterns();
        return level.Write();
    }

    /// <summary>The level files that a text becomes: one, or a second one for two players when it has lines for them.</summary>
    public static IEnumerable<(string File, string Text)> Versions(Source source, string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        var lines = SoundSource.Lines(path, source.Lines(path)).ToArray();
        yield return (name + Extension, Compile(lines));
        if (!lines.Any(l => l.Words[0] == "2p"))
            yield break;
        var named = lines.FirstOrDefault(l => l.Text.StartsWith(TwoPlayerSetting, StringComparison.Ordinal));
        yield return (named.Text is null ? $"{name}.2p{Extension}" : named.Words[2], Compile(lines, players: 2));
    }

    private void Read(SourceLine line)
    {
        var words = Word().Matches(line.Text).Select(m => m.Value).ToList();
        if (words[0] is "1p" or "2p")
        {
            if (words[0][0] - '0' != players)
                return;
            words.RemoveAt(0);
        }
        if (words.Count < 2)
            throw line.Error("this line is not complete");
        switch (words[0])
        {
            case "set":
                settings[words[1]] = Json(string.Join(' ', words.Skip(2)));
                break;
            case "row":
                rows.Add((words[1], line, Values(line, words.Skip(2))));
                break;
            case "sprite":
                sprites.Add((words[1], Values(line, words.Skip(2))));
                break;
            case "condition":
                conditions.Add((words[1], string.Join(' ', words.Skip(2))));
                break;
            case "spare":
                for (var i = Int(words[1]); i > 0; i--)
                    rows.Add(("", line, Values(line, spareRow)));
                break;
            default:
                ReadEvents(line, words);
                break;
        }
    }

    private void ReadEvents(SourceLine line, List<string> words)
    {
        var place = Place().Match(words[0]);
        if (!place.Success)
            throw line.Error($"\"{words[0]}\" is no bar");
        var first = Int(place.Groups["first"].Value);
        var last = place.Groups["last"].Success ? Int(place.Groups["last"].Value) : first;
        var step = place.Groups["step"].Success ? Int(place.Groups["step"].Value) : 1;
        var beat = place.Groups["beat"].Success ? Number(place.Groups["beat"].Value) : 1;
        var type = shortNames.GetValueOrDefault(words[1], words[1]);
        var row = words.Count > 2 ? rows.FindIndex(r => r.Name == words[2]) : -1;
        var isOfSprite = row < 0 && words.Count > 2 && sprites.Exists(s => s.Name == words[2]);
        var rest = words.Skip(row < 0 && !isOfSprite ? 2 : 3).ToArray();
        if (isOfSprite)
            rest = [.. rest, "target=" + words[2]];
        for (var bar = first; bar <= last; bar += step)
        {
            if (type == "free")
                AddFreeTime(line, bar, row, rest);
            else if (type == "who")
                events.Add(new Event(bar, beat, "ChangePlayersRows", line, -1, WhoPlays(Values(line, rest))));
            else
                events.Add(new Event(bar, beat, type, line, row, type == "FloatingText" ? Numbered(line, rest) : Values(line, rest)));
        }
    }

    /// <summary>
    /// Players who hear the game instead of seeing it are told which beats of a row are silent from now on. Changes that wait for a tag or a
    /// condition may never come, and aren't told.
    /// </summary>
    private void TellPatterns()
    {
        var changes = events.Where(static e => e.Type == "SetRowXs" && !e.Values.Exists(static v => v.Key is "tag" or "if"));
        foreach (var ofRow in InOrder(changes).ToLookup(static e => (e.Row, e.Values.Find(static v => v.Key == "row").Value)))
        {
            var told = EveryBeat;
            foreach (var change in ofRow)
            {
                var pattern = change.Values.Find(static v => v.Key == "pattern").Value ?? EveryBeat;
                if (pattern == told)
                    continue;
                told = pattern;
                List<(string, string)> values =
                [
                    .. change.Values.Where(static v => v.Key == "row"),
                    ("infoType", "\"Update\""),
                    ("soundOnly", "true"),
                    ("narrateSkipBeats", "\"Custom\""),
                    ("customPattern", pattern),
                ];
                events.Add(change with { Type = "NarrateRowInfo", Values = values });
            }
        }
    }

    private static IEnumerable<Event> InOrder(IEnumerable<Event> events) => events.OrderBy(static e => e.Bar).ThenBy(static e => e.Beat);

    /// <summary>The game doesn't show a text while another one with the same number is still there.</summary>
    private List<(string, string)> Numbered(SourceLine line, string[] words)
    {
        var values = Values(line, words);
        if (!values.Exists(static v => v.Item1 == TextId))
            values.Add((TextId, (FirstTextId + events.Count).ToString(CultureInfo.InvariantCulture)));
        return values;
    }

    /// <summary>"free ROW 1 2.5 4 ...": the beats of a pattern that follows no clock; its last one is the hit.</summary>
    private void AddFreeTime(SourceLine line, int bar, int row, string[] words)
    {
        var beats = words.Where(w => !w.Contains('=')).Select(Number).ToArray();
        if (beats.Length is < 1 or > 7)
            throw line.Error("a pattern has one to seven beats");
        var hold = Values(line, words.Where(w => w.Contains('=')));
        for (var i = 0; i < beats.Length; i++)
        {
            List<(string, string)> values =
                i == 0 ? [("pulse", (7 - beats.Length).ToString(CultureInfo.InvariantCulture))] : [("action", "\"Increment\"")];
            if (i == beats.Length - 1)
                values.AddRange(hold);
            events.Add(new Event(bar, beats[i], i == 0 ? "AddFreeTimeBeat" : "PulseFreeTimeBeat", line, row, values));
        }
    }

    /// <summary>"who ROW=PLAYER ... marker=WHO": rows that are not named keep their player.</summary>
    private List<(string, string)> WhoPlays(List<(string Key, string Value)> named)
    {
        string ForEachRow(Func<string, string> value) =>
            $"[{string.Join(", ", Enumerable.Range(0, MaxRows).Select(i => value(i < rows.Count ? rows[i].Name : "")))}]";
        string? Of(string name) => named.Find(v => v.Key == name).Value;
        var marker = Of("marker") ?? "\"Zuda\"";
        return
        [
            ("players", ForEachRow(name => Of(name) ?? "\"NoChange\"")),
            ("cpuMarkers", ForEachRow(name => Of(name) is "\"CPU\"" ? marker : "\"None\"")),
        ];
    }

    private static List<(string, string)> Values(SourceLine line, IEnumerable<string> words)
    {
        var values = new List<(string, string)>();
        foreach (var word in words)
        {
            var sign = word.IndexOf('=');
            if (sign < 1)
                throw line.Error($"\"{word}\" is neither a row nor key=value");
            var key = word[..sign];
            var value = word[(sign + 1)..];
            values.Add((key, sounds.Contains(key) && value[0] != '{' ? Sound(value) : Json(value)));
        }
        return values;
    }

    /// <summary>A sound by its name, or "name:volume".</summary>
    private static string Sound(string value)
    {
        var parts = value.Split(':');
        return parts.Length > 1 ? $"{{\"filename\": \"{parts[0]}\", \"volume\": {parts[1]}}}" : $"{{\"filename\": \"{value}\"}}";
    }

    private string Write()
    {
        var text = new StringBuilder("{\n\t\"settings\":\n\t{\n");
        LevelSettingsText.Write(text, settings, players);
        text.Append("\t},\n");
        WriteArray(
            text,
            "rows",
            rows.Select(
                (r, i) =>
                    Members([
                        ("rooms", r.Values.Find(v => v.Key == "rooms").Value ?? FirstRoom),
                        ("row", i.ToString(CultureInfo.InvariantCulture)),
                        .. r.Values.Where(v => v.Key != "rooms"),
                    ])
            )
        );
        WriteArray(
            text,
            "decorations",
            sprites.Select(
                (s, i) =>
                    Members([
                        ("id", $"\"{s.Name}\""),
                        ("rooms", s.Values.Find(v => v.Key == "rooms").Value ?? FirstRoom),
                        ("row", i.ToString(CultureInfo.InvariantCulture)),
                        .. s.Values.Where(v => v.Key != "rooms"),
                    ])
            )
        );
        WriteArray(text, "events", InOrder(events).Select(EventMembers));
        WriteArray(
            text,
            "conditionals",
            conditions.Select(
                (c, i) =>
                    Members([
                        ("type", "\"Custom\""),
                        ("name", $"\"{c.Name}\""),
                        ("id", (i + 1).ToString(CultureInfo.InvariantCulture)),
                        ("expression", Json(c.Formula)),
                    ])
            )
        );
        WriteArray(text, "bookmarks", []);
        text.Append("}\n");
        return text.ToString();
    }

    private string EventMembers(Event e)
    {
        var members = new List<(string, string)> { ("bar", e.Bar.ToString(CultureInfo.InvariantCulture)) };
        if (!withoutBeat.Contains(e.Type))
            members.Add(("beat", e.Beat.ToString(CultureInfo.InvariantCulture)));
        var own = new List<(string Key, string Value)>(e.Values);
        // Lanes of the editor: rows under each other, other events by kind. Those of windows name theirs.
        var lane = own.Find(static v => v.Key == "y").Value;
        own.RemoveAll(static v => v.Key == "y");
        // Events of sprites lie in the lane of their sprite.
        if (!own.Exists(static v => v.Key == "target"))
            members.Add(("y", lane ?? (e.Row >= 0 ? e.Row : LaneOf(e.Type)).ToString(CultureInfo.InvariantCulture)));
        members.Add(("type", $"\"{e.Type}\""));
        foreach (var key in (string[])["if", "tag", "runTag", "active", "rooms"])
        {
            var at = own.FindIndex(v => v.Key == key);
            if (at >= 0)
            {
                members.Add(key == "if" ? (key, Conditions(own[at].Value, e.Line)) : own[at]);
                own.RemoveAt(at);
            }
            else if (key == "rooms" && usualRooms.TryGetValue(e.Type, out var usual))
            {
                members.Add((key, usual));
            }
        }
        if (e.Row >= 0)
            members.Add(("row", e.Row.ToString(CultureInfo.InvariantCulture)));
        members.AddRange(own);
        return Members(members);
    }

    /// <summary>"wide&amp;~f": names of this text's conditions, and letters of those that every level has. "~" negates.</summary>
    private string Conditions(string value, SourceLine line)
    {
        var ids = value
            .Trim('"')
            .Split('&')
            .Select(word =>
            {
                var name = word.TrimStart('~');
                var id = conditions.FindIndex(c => c.Name == name) + 1;
                if (id == 0 && name is not ("p" or "f" or "n" or "o"))
                    throw line.Error($"there is no condition \"{name}\"");
                return (Id: id, Text: word[..^name.Length] + (id == 0 ? name : id.ToString(CultureInfo.InvariantCulture)));
            })
            // As the editor writes them: first those that every level has.
            .OrderBy(static c => c.Id > 0)
            .Select(static c => c.Text);
        return $"\"{string.Join('&', ids)}d0\"";
    }

    private int LaneOf(string type) => events.Where(e => e.Row < 0).Select(e => e.Type).Distinct().ToList().IndexOf(type) % 4;

    private static string Members(IEnumerable<(string Key, string Value)> members) =>
        string.Join(", ", members.Select(m => $"\"{m.Key}\": {m.Value}"));

    private static void WriteArray(StringBuilder text, string name, IEnumerable<string> elements)
    {
        text.Append("\t\"").Append(name).Append("\":\n\t[\n");
        var lines = elements.Select(e => $"\t\t{{ {e} }}").ToArray();
        if (lines.Length > 0)
            text.AppendJoin(",\n", lines).Append('\n');
        text.Append("\t],\n");
    }

    /// <summary>Numbers, true, false, null, lists and objects stay; everything else is text.</summary>
    private static string Json(string value)
    {
        if (
            value.Length > 0
            && (
                value[0] is '[' or '{' or '"'
                || value is "true" or "false" or "null"
                || double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out _)
            )
        )
            return value;
        return $"\"{value.Replace("\\", "\\\\").Replace("\"", "\\\"")}\"";
    }

    private static int Int(string s) => int.Parse(s, CultureInfo.InvariantCulture);

    private static double Number(string s) => double.Parse(s, CultureInfo.InvariantCulture);

    /// <summary>Matches one word. Words are separated by blanks, but blanks in quotes and brackets belong to the word.</summary>
    [GeneratedRegex("""(?:"(?:\\.|[^"\\])*"|\[[^\]]*\]|\{[^}]*\}|[^\s"\[{])+""")]
    private static partial Regex Word();

    [GeneratedRegex(@"^(?<first>\d+)(-(?<last>\d+)(/(?<step>\d+))?)?(\.(?<beat>[\d.]+))?$")]
    private static partial Regex Place();
}
