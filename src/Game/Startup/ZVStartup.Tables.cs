using System.Text.Json;
using ZVLevelEditor;

namespace Zomvara;

// Loads the tables that every scene needs: levels, signs for players, expressions, characters.
public static partial class ZVStartup
{
    /// <summary>In the table of levels, the entry that holds the name of the level in the code.</summary>
    private const string LevelIdentifierKey = "Level";

    private static void LoadLevelMetadata()
    {
        GC.levelMetadata = [];
        GC.levelCount = 0;
        if (Resources.LoadText("levelMetadata") is not { } text)
        {
            StartupLogError("There is no table of levels");
            return;
        }
        using var table = JsonDocument.Parse(text);
        foreach (var row in table.RootElement.EnumerateObject())
        {
            var name = Text(row.Value, LevelIdentifierKey);
            var level = LevelSelector.LevelFromString(name);
            if (level is Level.None)
            {
                StartupLogError($"The table of levels has \"{row.Name}\", but {nameof(Level)} has no \"{name}\"");
                continue;
            }
            var metadata = ReadMetadata(row.Name, row.Value);
            GC.levelMetadata.Add(level, metadata);
            if (metadata.CountsTowardsCompletion(level))
                GC.levelCount++;
        }
    }

    private static LevelMetadata ReadMetadata(string id, JsonElement row)
    {
        return new LevelMetadata
        {
            id = id,
            bpm = row.TryGetProperty("BPM", out var bpm) ? bpm.GetSingle() : 100,
            type = ZVUtils.ParseEnum(Text(row, "LevelType"), LevelType.Regular),
            characters = Characters("Ward Character"),
            portraits = Characters("Portrait"),
            guest1 = Guest(1),
            guest2 = Guest(2),
            guest3 = Guest(3),
            guest4 = Guest(4),
        };

        Character[] Characters(string key)
        {
            if (!row.TryGetProperty(key, out var names))
                return [];
            var characters = new Character[names.GetArrayLength()];
            for (var i = 0; i < characters.Length; i++)
                characters[i] = ZVUtils.ParseEnum(names[i].GetString(), Character.None);
            return characters;
        }

        // "Art by" becomes "Art".
        GuestData? Guest(int n) =>
            Text(row, $"Guest {n}") is { } name
                ? new GuestData(
                    name,
                    Text(row, $"Guest {n} Type")?.Replace(" by", "").Replace(" ", ""),
                    Text(row, $"Guest {n} Link"),
                    Text(row, $"Guest {n} Link Type")
                )
                : null;
    }

    private static string? Text(JsonElement row, string key) => row.TryGetProperty(key, out var value) ? value.GetString() : null;

    /// <summary>Loads the signs that show who plays a row. A sign is one sprite, or several numbered ones when it moves.</summary>
    private static void LoadRowMarkers()
    {
        RowEntity.markersDict = [];
        foreach (var name in (string[])[.. Enum.GetNames<Character>(), .. Enum.GetNames<ZVPlayer>()])
        {
            if (Resources.FindSprite("CPUIcons/" + name) is { } marker)
            {
                // The editor asks for the first picture of every sign.
                RowEntity.markersDict[name] = RowEntity.markersDict[name + 1] = marker;
                continue;
            }
            for (var frame = 1; Resources.FindSprite($"CPUIcons/Animations/{name}_marker_{frame}") is { } picture; frame++)
                RowEntity.markersDict[name + frame] = picture;
        }
    }

    private static void PopulateExpressionGroupDictionary()
    {
        foreach (var character in Enum.GetValues<Character>())
            GC.characterExpressions.TryAdd(character, new CharacterExpressionGroup());
    }

    /// <summary>
    /// The editor's tables are loaded at their first use. For developers this happens now, so that they see event types without a class at
    /// once.
    /// </summary>
    private static void LoadLevelEditorProperties()
    {
        if (!BuildKind.IsDevelopment)
            return;
        foreach (var type in Enum.GetValues<LevelEventType>())
            if (type is not (LevelEventType.None or LevelEventType.CommentShow) && !GC.levelEventsInfo.ContainsKey(type))
                StartupLogError(
                    $"LevelEventType.{type} is missing in GC.levelEventsInfo. "
                        + "This means that the associated level event is missing a LevelEventInfoAttribute."
                );
    }

    /// <summary>Each character is loaded at its first use, because a player meets only a few of them in one evening.</summary>
    private static void LoadBaseCharacters() =>
        scrChar.baseCharacterAnimations = new LazyMap<Character, CustomAnimationData>(
            Enum.GetValues<Character>(),
            character =>
            {
                var path = $"Characters/{character}";
                var data = new CustomAnimationData();
                data.Setup(
                    Resources.LoadText(path) ?? "{}",
                    Resources.FindTexture(path),
                    Resources.FindTexture(path + SheetTextureTools.OutlineSheet),
                    Resources.FindTexture(path + SheetTextureTools.GlowSheet),
                    Resources.FindTexture(path + SheetTextureTools.FreezeSheet)
                );
                data.name = character.ToString();
                return data;
            }
        );
}
