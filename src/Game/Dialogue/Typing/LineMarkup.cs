using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>A dialogue line, parted into its plain text, its tags and its actions in square brackets.</summary>
public sealed partial class LineMarkup
{
    /// <summary>Old actions had no end, so they hold for the rest of the line.</summary>
    private const int ToEndOfLine = 9999;

    // Inks that can be read on paper
    private const string WhisperColor = "#5b3374a0";
    private const string EmphasisColor = "#EE3350";
    private const string ColorEnd = "</color>";

    /// <summary>The old actions with a number, which is in percent.</summary>
    private static readonly string[] inPercent =
    [
        "shakeRadius",
        "pitchRange",
        "volume",
        "waveHeight",
        "waveSpeed",
        "pitch",
        "swirlSpeed",
        "swirlRadius",
    ];

    private int[] places = [];

    public LineMarkup(string line)
    {
        var plain = new StringBuilder(line.Length);
        var found = new List<TagInfo>();
        var at = 0;
        foreach (Match match in Markup().Matches(line))
        {
            plain.Append(line, at, match.Index - at);
            at = match.Index + match.Length;
            if (match.Groups["action"].Success)
                actions.Add(new InlineAction(match.Groups["action"].Value, plain.Length));
            else
                found.Add(
                    new TagInfo(
                        plain.Length,
                        0,
                        match.Groups["tag"].Success ? match.Groups["tag"].Value : match.Groups["end"].Value,
                        match.Groups["value"].Success ? match.Groups["value"].Value.Trim() : null,
                        match.Length
                    )
                );
        }
        plain.Append(line, at, line.Length - at);
        colorlessText = plain.ToString();
        PairTags(found);
        ConvertObsoleteActions(actions);
        coloredText = ColorText();
    }

    /// <summary>What is read: the line without its markup.</summary>
    public string colorlessText { get; }

    /// <summary>What is shown: the plain text with the colours of its tags.</summary>
    public string coloredText { get; }

    public List<TagInfo> tags { get; } = [];
    public List<InlineAction> actions { get; } = [];

    /// <summary>
    /// Turns the actions of old stories into tags. Actions that stand behind one that is none of these stay in the list too: the log then
    /// tells the writer.
    /// </summary>
    public void ConvertObsoleteActions(List<InlineAction> all)
    {
        var kept = new List<InlineAction>();
        var isFirst = true;
        foreach (var old in all)
        {
            var tag = TagOf(old.action);
            if (tag is { } found)
                tags.Add(new TagInfo(old.position, ToEndOfLine, found.Name, found.Value, 0));
            isFirst &= tag is not null;
            // A shout is also an effect on the screen.
            if (!isFirst || old.action == "shout")
                kept.Add(old);
        }
        all.Clear();
        all.AddRange(kept);
    }

    /// <summary>The place in <see cref="coloredText"/> of a character of the plain text, or of its end.</summary>
    public int PlaceOf(int index) => places[index];

    private string ColorText()
    {
        places = new int[colorlessText.Length + 1];
        var shown = new StringBuilder(colorlessText.Length);
        var ends = new Stack<int>();
        var colored = tags.Where(static tag => tag.length > 0 && ColorOf(tag) is not null).ToLookup(static tag => tag.start);
        for (var i = 0; i < colorlessText.Length; i++)
        {
            while (ends.TryPeek(out var end) && end <= i)
            {
                ends.Pop();
                shown.Append(ColorEnd);
            }
            foreach (var tag in colored[i])
            {
                shown.Append("<color=").Append(ColorOf(tag)).Append('>');
                ends.Push(tag.end);
            }
            places[i] = shown.Length;
            shown.Append(colorlessText[i]);
        }
        places[^1] = shown.Length;
        for (; ends.Count > 0; ends.Pop())
            shown.Append(ColorEnd);
        return shown.ToString();
    }

    private static string? ColorOf(TagInfo tag) =>
        tag.name switch
        {
            "color" => tag.value,
            "whisper" => WhisperColor,
            "bold" or "emphasis" or "highlight" => EmphasisColor,
            _ => null,
        };

    /// <summary>A closing tag belongs to the last open tag of its name. A tag that is never closed holds for the rest of the line.</summary>
    private void PairTags(List<TagInfo> found)
    {
        var open = new Dictionary<string, Stack<int>>();
        foreach (var tag in found)
        {
            if (tag.name.StartsWith('/') && open.TryGetValue(tag.name[1..], out var begun) && begun.TryPop(out var first))
            {
                tags[first] = tags[first] with { length = tag.start - tags[first].start };
                continue;
            }
            if (!open.TryGetValue(tag.name, out var same))
                open[tag.name] = same = [];
            same.Push(tags.Count);
            tags.Add(tag with { length = colorlessText.Length - tag.start });
        }
    }

    private static (string Name, string? Value)? TagOf(string action)
    {
        var parts = action.Split('=');
        if (SpeedOf(parts[0]) is { } speed)
            return ("speed", speed.ToString(CultureInfo.InvariantCulture));
        if (parts[0] is "swirl" or "wave" or "shake" or "static")
            return (parts[0], null);
        return parts.Length > 1 && inPercent.Contains(parts[0]) && int.TryParse(parts[1], CultureInfo.InvariantCulture, out var percent)
            ? (parts[0], (percent / 100f).ToString(CultureInfo.InvariantCulture))
            : null;
    }

    private static float? SpeedOf(string word)
    {
        var c = ZVConstants.data;
        return word switch
        {
            "vslow" => c.ink_vslow_Dialogue_Speed,
            "slow" => c.ink_slow_Dialogue_Speed,
            "normal" => c.ink_normal_Dialogue_Speed,
            "fast" => c.ink_fast_Dialogue_Speed,
            "vfast" => c.ink_vfast_Dialogue_Speed,
            "vvvfast" => c.ink_vvvfast_Dialogue_Speed,
            "excited" => c.ink_excited_Dialogue_Speed,
            "shout" => c.ink_shout_Dialogue_Speed,
            _ => null,
        };
    }

    [GeneratedRegex(@"<(?<tag>\w+)(?:\s*=\s*(?<value>[^=>]+))?>|<(?<end>/\w+)>|\[(?<action>[^\]]+)\]")]
    private static partial Regex Markup();
}
