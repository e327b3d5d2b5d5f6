/*
 * Turns the "levelSequence" JSON resource into the entities of the ward, in the order of its
 * entries. Load passes each property of the root to Read, with the property's name as the id. Read
 * builds a patient or an object by the entry's type, then sets what both share. Portraits, tempo
 * and level type come from GC.levelMetadata instead of the JSON, so that table must be filled
 * before Load runs.
 */
using System.Text.Json;

namespace Zomvara;

/// <summary>Reads who lies in which ward, with which levels, and what their cure opens.</summary>
public static class LevelSequence
{
    private const string Resource = "levelSequence";

    public static List<SelectableEntity> Load()
    {
        // Without the resource the list is empty; malformed JSON throws.
        using var document = JsonDocument.Parse(Resources.LoadText(Resource) ?? "{}");
        var entities = new List<SelectableEntity>();
        foreach (var entry in document.RootElement.EnumerateObject())
            if (Read(entry.Name, entry.Value) is { } entity)
                entities.Add(entity);
        return entities;
    }

    private static SelectableEntity? Read(string id, JsonElement entry)
    {
        // Checked first, so an entry with "load": false may lack even its group.
        if (!Flag(entry, "load", otherwise: true))
            return null;
        SelectableEntity? entity = Text(entry, "type") switch
        {
            "character" => ReadPatient(entry),
            "object" => new SelectableObject
            {
                action = Text(entry, "action"),
                levelType = MetadataOf(LevelSelector.LevelFromString(id))?.type ?? LevelType.Regular,
            },
            _ => null,
        };
        if (entity is null)
            return null;
        entity.id = id;
        // The group is required: without it GetProperty throws, and the whole Load fails. The
        // flags below may be left out.
        entity.group = entry.GetProperty("group").GetInt32();
        entity.normalEnabled = Flag(entry, "normalEnabled", otherwise: false);
        entity.hardEnabled = Flag(entry, "hardEnabled", otherwise: false);
        entity.leftPager = Flag(entry, "leftPager", otherwise: false);
        entity.skipCamAnimOnSelect = Flag(entry, "skipCamAnimOnSelect", otherwise: false);
        return entity;
    }

    private static SelectableCharacter ReadPatient(JsonElement entry)
    {
        var patient = new SelectableCharacter();
        // The keys in "levels" are the names of the shifts, such as "Normal". All three shifts get
        // a value here, which the lookups below rely on.
        foreach (var shift in (ReadOnlySpan<Difficulty>)[Difficulty.Tutorial, Difficulty.Normal, Difficulty.Hard])
            patient.levels[shift] = LevelSelector.LevelFromString(Text(entry.GetProperty("levels"), shift.ToString()));
        if (entry.TryGetProperty("unlocks", out var unlocks))
            patient.unlocks.AddRange(unlocks.EnumerateArray().Select(static level => LevelSelector.LevelFromString(level.GetString())));
        if (MetadataOf(patient.levels[Difficulty.Normal]) is { } day)
        {
            patient.charactersNormal = day.characters;
            patient.portraitsNormal = day.portraits;
            // The cast drops a fraction: 127.5 becomes 127.
            patient.bpmNormal = (int)day.bpm;
            patient.levelType = day.type;
        }
        if (MetadataOf(patient.levels[Difficulty.Hard]) is { } night)
        {
            patient.charactersHard = night.characters;
            patient.portraitsHard = night.portraits;
            patient.bpmHard = (int)night.bpm;
        }
        return patient;
    }

    private static LevelMetadata? MetadataOf(Level level) => GC.levelMetadata.GetValueOrDefault(level);

    /// <summary>
    /// The default covers only a missing key; a value that isn't true or false, such as "true" in
    /// quotes, throws.
    /// </summary>
    private static bool Flag(JsonElement entry, string key, bool otherwise) =>
        entry.TryGetProperty(key, out var value) ? value.GetBoolean() : otherwise;

    private static string Text(JsonElement entry, string key) =>
        entry.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";
}
