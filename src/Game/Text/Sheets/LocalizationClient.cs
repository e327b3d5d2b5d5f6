/*
 * Reads the JSON sections of a language, in which each token has an array of texts indexed by
 * LangCode. Load merges the sections into one table, and Find answers from it or, for another
 * language, parses the wanted section anew. Both go through ReadSection, which prefers a fetched
 * copy with a newer timestamp and falls back to the built-in resource. Changing the order of
 * LangCode would therefore shift the languages of the stored texts.
 */
using System.Text.Json;

namespace Tabulo;

/// <summary>Loads the sections of one language into one table.</summary>
public sealed class LocalizationClient
{
    private const string BuiltInFolder = "Localization/Auto/";

    public LangCode langCode { get; private set; }

    /// <summary>The texts by section. All of them stand under Translations, whatever section they come from.</summary>
    public Dictionary<LangSection, Dictionary<string, string>> SheetDictionary { get; private set; } = [];

    public void Load(LangCode code)
    {
        langCode = code;
        var merged = new Dictionary<string, string>();
        // Sections are read in enum order, so when two of them share a token, the later section's
        // text wins.
        foreach (var section in Enum.GetValues<LangSection>())
        foreach (var (token, text) in ReadSection(section, code))
            merged[token] = text;
        SheetDictionary = new() { [Localization.DefaultSection] = merged };
    }

    public Dictionary<string, string>? Table(LangSection section) => SheetDictionary.GetValueOrDefault(section);

    /// <summary>
    /// A miss returns the token with a suffix, which makes it visible on screen: "play" becomes
    /// "play_key_not_found". The language is compared first, because the table holds only langCode.
    /// </summary>
    public string Find(string token, LangSection section, LangCode code)
    {
        if (code != langCode)
            return FindElsewhere(token, section, code);
        if (Table(section) is not { } table)
            Log.Warning($"Localization: {section} Section Not Found");
        else if (table.TryGetValue(token, out var text))
            return text;
        else
            Log.Warning($"Localization: {token} Token Not Found under the {section} Section");
        return token + "_key_not_found";
    }

    /// <summary>The fetched copy of a section, or null if there is none that is newer than the built-in one.</summary>
    private static string? FetchedText(LangSection section)
    {
        var fetched = Path.Combine(Reader.externalLocalizationDataPath, section + ".json");
        var stamp = Path.Combine(Reader.externalLocalizationDataPath, Reader.LastLocFetchFilename);
        // The copy counts only together with its stamp. A missing or unreadable stamp on either
        // side compares as not newer, so the built-in texts are used.
        if (!File.Exists(fetched) || !File.Exists(stamp) || !Reader.IsTimestampMoreRecent(Reader.ReadOrEmpty(stamp), BuiltInStamp))
            return null;
        Log.Info("found newer external local! " + fetched);
        return Reader.ReadOrEmpty(fetched);
    }

    private static string BuiltInStamp =>
        Resources.LoadText(BuiltInFolder + Path.GetFileNameWithoutExtension(Reader.LastLocFetchFilename)) ?? "";

    /// <summary>
    /// Scans the rows and stops at the first match. Unlike Find, a miss returns the bare token and
    /// logs nothing about it.
    /// </summary>
    private static string FindElsewhere(string token, LangSection section, LangCode code)
    {
        foreach (var (name, text) in ReadSection(section, code))
            if (name.Trim() == token)
                return text;
        return token;
    }

    /// <summary>Reads the fetched copy of a section, or the built-in one if that can't be read.</summary>
    private static List<(string Token, string Text)> ReadSection(LangSection section, LangCode code) =>
        (FetchedText(section) is { } fetched ? ReadTexts(fetched, section, code) : null)
        ?? (Resources.LoadText(BuiltInFolder + section) is { } own ? ReadTexts(own, section, code) : null)
        ?? [];

    /// <summary>
    /// Null means that the JSON can't be used and lets ReadSection try the next source. An object
    /// without usable rows gives an empty list, which ends the search there.
    /// </summary>
    private static List<(string Token, string Text)>? ReadTexts(string json, LangSection section, LangCode code)
    {
        try
        {
            // The parser rejects a byte order mark at the start of a string, so it is cut off
            // first.
            using var document = JsonDocument.Parse(json.TrimStart('\uFEFF'));
            if (document.RootElement.ValueKind != JsonValueKind.Object)
                return null;
            var texts = new List<(string, string)>();
            foreach (var member in document.RootElement.EnumerateObject())
                if (TextOf(member.Value, code) is { } text)
                    texts.Add((member.Name, text));
            return texts;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Warning($"Localization: the section {section} cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>The text of a row in this language, or in English if the row lacks the language.</summary>
    private static string? TextOf(JsonElement row, LangCode code)
    {
        if (row.ValueKind != JsonValueKind.Array || row.GetArrayLength() == 0)
            return null;
        // German is 9, so a row of eleven cells gives cell 9, while a row of three gives cell 0,
        // the English one. Only a missing cell falls back; one that is no string yields null and
        // drops the token.
        var cell = row[(int)code < row.GetArrayLength() ? (int)code : 0];
        return cell.ValueKind == JsonValueKind.String ? cell.GetString() : null;
    }
}
