using System.Buffers;
using ZVLevelEditor;

namespace Zomvara;

public sealed partial class ZVLevelData
{
    /// <summary>The place of each decoration in the list, by its id. It exists only while events are read.</summary>
    private Dictionary<string, int>? spritePlaces;

    private static readonly (string old, string now)[] oldFlips =
    [
        ("\"y\": true", "\"flipY\": true"),
        ("\"x\": true", "\"flipX\": true"),
        ("\"y\": false", "\"flipY\": false"),
        ("\"x\": false", "\"flipX\": false"),
    ];
    private static readonly SearchValues<string> anyOldFlip = SearchValues.Create(
        [.. oldFlips.Select(flip => flip.old)],
        StringComparison.Ordinal
    );

    /// <summary>Reads a level from its text, whatever its version. Throws a FormatException when the text is no level at all.</summary>
    public static ZVLevelData Read(
        string text,
        bool onlyActiveEvents = false,
        bool onlySettings = false,
        bool forceLatestVersion = false
    ) => Read(text, root => new ZVLevelData(root, onlyActiveEvents, onlySettings, forceLatestVersion));

    /// <summary>Reads a level to play it: without the events that are switched off, and with a limit for the length of its texts.</summary>
    internal static ZVLevelData ReadToPlay(string text) => current = ReadFor(ReadingPurpose.Play, text, onlyActiveEvents: true);

    /// <summary>Reads a level that is being installed. The list of levels keeps its settings, so their texts have the same limit.</summary>
    internal static ZVLevelData ReadToInstall(string text) => ReadFor(ReadingPurpose.Play, text, onlyActiveEvents: true);

    /// <summary>Reads a snapshot of the editor: its events are the same ones as before.</summary>
    internal static ZVLevelData ReadSnapshot(string text) => ReadFor(ReadingPurpose.Snapshot, text, onlyActiveEvents: false);

    /// <summary>Reads a level that is neither played nor edited, so that <see cref="current"/> stays as it is.</summary>
    internal static ZVLevelData ReadAside(string text, bool onlySettings = false, bool onlyActiveEvents = true) =>
        ReadFor(onlySettings ? ReadingPurpose.Play : ReadingPurpose.Document, text, onlyActiveEvents, onlySettings);

    private static ZVLevelData ReadFor(ReadingPurpose purpose, string text, bool onlyActiveEvents, bool onlySettings = false) =>
        Read(text, root => new ZVLevelData(root, onlyActiveEvents, onlySettings, forceLatestVersion: false, purpose));

    private static ZVLevelData Read(string text, Func<JsonValue, ZVLevelData> read)
    {
        var root = JsonValue.Parse(FlipScreenFix(text));
        try
        {
            return read(root);
        }
        finally
        {
            root.Release();
        }
    }

    /// <param name="root">The file's object.</param>
    /// <param name="onlyActiveEvents">Leaves out events that are switched off.</param>
    /// <param name="onlySettings">Stops after the first song.</param>
    /// <param name="forceLatestVersion">Takes the file as one of today, without any upgrade.</param>
    public ZVLevelData(JsonValue root, bool onlyActiveEvents, bool onlySettings, bool forceLatestVersion)
        : this(root, onlyActiveEvents, onlySettings, forceLatestVersion, ReadingPurpose.Document)
    {
        // The browser reads the settings of many levels while one plays.
        if (!onlySettings)
            current = this;
    }

    private ZVLevelData(JsonValue root, bool onlyActiveEvents, bool onlySettings, bool forceLatestVersion, ReadingPurpose purpose)
        : this()
    {
        root.BelongsTo(new LevelReading(this, purpose));
        if (root.Kind != JsonKind.Object)
            throw new FormatException("The text is no level.");
        if (!ReadSettings(root[ZVEditorConstants.SettingsKey]))
            return;
        if (forceLatestVersion)
            settings.version = ZVEditorConstants.CurrentVersion;
        // A later version of the game can have written values that this one doesn't know.
        somethingLeftOut = settings.version > ZVEditorConstants.CurrentVersion;
        ReadRowsAndSprites(root);
        var upgrades = new UpgradeNotes();
        var complete = !ReadEvents(Required(root, ZVEditorConstants.EventsKey), onlyActiveEvents, onlySettings, ref upgrades);
        spritePlaces = null; // from now on somebody may change the list
        if (!complete)
            return;
        ReadConditionals(root[ZVEditorConstants.ConditionalsKey]);
        ReadBookmarks(root[ZVEditorConstants.BookmarksKey]);
        ReadPalette(root[ZVEditorConstants.ColorPaletteKey]);
        AddUpgradeFlags(upgrades);
        SortEvents();
    }

    /// <summary>The first decoration of that id, or -1.</summary>
    public int IndexOfSprite(string? id)
    {
        if (spritePlaces is null)
            return sprites.FindIndex(sprite => sprite.spriteId == id);
        return id is not null && spritePlaces.TryGetValue(id, out var place) ? place : -1;
    }

    /// <summary>The first decoration of that id, or null.</summary>
    public LevelEvent_MakeSprite? FindSprite(string? id) => sprites.ElementAtOrDefault(IndexOfSprite(id));

    /// <summary>Renames the values "x" and "y" of old events that flip the screen. Today they are "flipX" and "flipY".</summary>
    public static string FlipScreenFix(string text)
    {
        if (!text.AsSpan().ContainsAny(anyOldFlip))
            return text;
        foreach (var (old, now) in oldFlips)
            text = text.Replace(old, now, StringComparison.Ordinal);
        return text;
    }

    private bool ReadSettings(JsonValue json)
    {
        if (!json.Exists)
        {
            Log.Info("THIS IS r1??? Calling setup.");
            return true;
        }
        try
        {
            settings.Decode(json);
            return true;
        }
        catch (Exception e) when (IsBadInput(e))
        {
            Log.Warning("Error loading ZVLevelSettings");
            Log.Warning(e.Message);
            errorName = LevelErrorName.LevelSettingsNull;
            return false;
        }
    }

    private void ReadRowsAndSprites(JsonValue root)
    {
        ReadFixed(Required(root, ZVEditorConstants.RowsKey), ZVEditorConstants.RowsKey, rows);
        if (root[ZVEditorConstants.DecorationsKey] is { Exists: true } decorations)
            ReadFixed(decorations, ZVEditorConstants.DecorationsKey, sprites);
        spritePlaces = [];
        for (var i = 0; i < sprites.Count; i++)
            spritePlaces.TryAdd(sprites[i].spriteId ?? "", i);
    }

    /// <summary>
    /// Reads rows or decorations. Events refer to them by number, so one that can't be read is replaced by a default one.
    /// </summary>
    private void ReadFixed<T>(JsonValue list, string listName, List<T> into)
        where T : LevelEvent_Base, new()
    {
        foreach (var element in Elements(list, listName))
        {
            var item = new T();
            if (!TryDecode(item, element, listName, into.Count))
            {
                item = new T { row = into.Count };
                somethingLeftOut = true;
            }
            into.Add(item);
            levelEvents.Add(item);
        }
    }

    /// <summary>Reads the events. True when the rest of the file isn't needed.</summary>
    private bool ReadEvents(JsonValue list, bool onlyActiveEvents, bool onlySettings, ref UpgradeNotes upgrades)
    {
        var elements = Elements(list, ZVEditorConstants.EventsKey);
        levelEvents.EnsureCapacity(levelEvents.Count + elements.Count);
        var position = -1;
        foreach (var element in elements)
        {
            position++;
            if (NewEvent(element, position) is not { } levelEvent)
                continue;
            if (!TryDecode(levelEvent, element, ZVEditorConstants.EventsKey, position))
            {
                somethingLeftOut = true;
                continue;
            }
            if (levelEvent.active)
                CountWindows(levelEvent);
            else if (onlyActiveEvents)
                continue;
            levelEvents.Add(levelEvent);
            if (onlySettings && levelEvent is LevelEvent_PlaySong)
                return true;
            if (!levelEvent.active)
                continue;
            upgrades.Tagged |= levelEvent.tag is not null;
            upgrades.Eased |= levelEvent is LevelEvent_SetVFXPreset { duration: > 0 };
        }
        return false;
    }

    private LevelEvent_Base? NewEvent(JsonValue element, int position)
    {
        var type = element[ZVEditorConstants.EventsTypeKey];
        if (element.Kind != JsonKind.Object || !type.Exists)
        {
            Log.Error($"The entry {position} of \"{ZVEditorConstants.EventsKey}\" has no type and is left out.");
            somethingLeftOut = true;
            return null;
        }
        if (!type.TryPlainText(out var name))
            name = type.DecodeString() ?? "";
        if (LevelEventInfo.Of(name) is { } info)
            return info.NewEvent();
        Log.Warning($"Error instancing LevelEvent class: {ZVEditorConstants.LevelEventClassFullName}{name}");
        somethingLeftOut = true;
        return null;
    }

    private static bool TryDecode(LevelEvent_Base levelEvent, JsonValue element, string listName, int position)
    {
        try
        {
            levelEvent.Decode(element);
            return true;
        }
        catch (Exception e) when (IsBadInput(e))
        {
            Log.Error($"The {levelEvent.name} at position {position} of \"{listName}\" cannot be read: {e.Message}");
            return false;
        }
    }

    private void CountWindows(LevelEvent_Base levelEvent)
    {
        if (!levelEvent.usesWindowDance)
            return;
        usesWindowDance = true;
        var window = levelEvent switch
        {
            LevelEvent_NewWindowDance dance => dance.window,
            LevelEvent_WindowResize resize => resize.window,
            LevelEvent_SetMainWindow => 0,
            _ => levelEvent.y,
        };
        // The editor has four lines for windows; a file may say anything.
        windowCount = Math.Clamp(window + 1, windowCount, ZVEditorConstants.WindowCount);
    }

    private void ReadConditionals(JsonValue list)
    {
        if (!list.Exists)
            return;
        ReadEach(
            list,
            ZVEditorConstants.ConditionalsKey,
            LevelErrorName.LevelDataNull,
            "Error adding conditional, see following exception:",
            element =>
            {
                try
                {
                    conditionals.Add(Conditional.Decode(element));
                }
                catch (Exception e) when (IsBadInput(e) && element[Conditional.idKey].Kind == JsonKind.Whole)
                {
                    // A later version may have written it. Its events would otherwise come with and without it.
                    conditionals.Add(Conditional.Unfulfilled(element));
                    throw;
                }
            }
        );
    }

    private void ReadBookmarks(JsonValue list)
    {
        if (!list.Exists)
            return;
        ReadEach(
            list,
            ZVEditorConstants.BookmarksKey,
            LevelErrorName.LevelEventsNull,
            "Error adding bookmarks",
            element =>
            {
                var bar = element["bar"];
                var color = element["color"];
                if (bar.Kind != JsonKind.Whole || color.Kind != JsonKind.Whole)
                    throw new FormatException("Bar and colour must be whole numbers.");
                if (element["beat"].Kind is not (JsonKind.Whole or JsonKind.Number))
                    throw new FormatException("The beat must be a number.");
                bookmarks.Add(new BookmarkData(new BarAndBeat(bar.DecodeInt(), element["beat"].DecodeFloat()), color.DecodeInt()));
            }
        );
    }

    private void ReadPalette(JsonValue list)
    {
        if (!list.Exists)
        {
            colorPalette = [.. ZVEditorConstants.defaultColorPalette];
            return;
        }
        var entry = 0;
        ReadEach(
            list,
            ZVEditorConstants.ColorPaletteKey,
            LevelErrorName.LevelEventsNull,
            "Error adding color palette colors",
            element =>
            {
                if (entry == ColorPaletteSize)
                    return;
                colorPalette[entry++] = ""; // stays when the colour cannot be read, so that the others keep their numbers
                colorPalette[entry - 1] = ZVEditorUtils.DecodeColor(element.DecodeString(), hasAlpha: true);
            }
        );
    }

    /// <summary>Reads each entry of a list. An entry that can't be read is left out, and the document remembers the error.</summary>
    private void ReadEach(JsonValue list, string listName, LevelErrorName error, string message, Action<JsonValue> read)
    {
        try
        {
            foreach (var element in Elements(list, listName))
            {
                try
                {
                    read(element);
                }
                catch (Exception e) when (IsBadInput(e))
                {
                    Remember(error, message, e);
                }
            }
        }
        catch (FormatException e)
        {
            Remember(error, message, e);
        }
    }

    private void Remember(LevelErrorName error, string message, Exception e)
    {
        Log.Error($"{message} {e.Message}");
        if (errorName == LevelErrorName.None)
            errorName = error;
        somethingLeftOut = true;
    }

    /// <summary>Adds the words ("mods") that make levels of older versions play as they did then.</summary>
    private void AddUpgradeFlags(UpgradeNotes upgrades)
    {
        var version = settings.version;
        var mods = settings.mods is null ? [] : new List<string>(settings.mods);
        if (version <= 46)
            mods.Add("booleansDefaultToTrue");
        if (version <= 48)
            mods.Add("classicHitParticles");
        if (version <= 66 && upgrades.Eased)
            mods.Add("oldVFXEasing");
        if (version <= 52 && upgrades.Tagged)
            mods.Add("legacyTaggedEvents");
        if (version <= 61 && upgrades.Tagged)
            mods.Add("runTaggedEventsWhileScrubbing");
        settings.mods = mods;
    }

    /// <summary>Sorts the events by bar and beat. Events on the same beat keep their order.</summary>
    internal void SortEvents()
    {
        var keys = new long[levelEvents.Count];
        for (var i = 0; i < keys.Length; i++)
            keys[i] = ((long)levelEvents[i].sortOrder << 32) + i;
        var unsorted = levelEvents.ToArray();
        Array.Sort(keys);
        for (var i = 0; i < keys.Length; i++)
            levelEvents[i] = unsorted[(int)keys[i]];
    }

    private static JsonValue.ElementList Elements(JsonValue list, string listName) =>
        list.Kind == JsonKind.List ? list.AllElements : throw new FormatException($"\"{listName}\" is {list}, not a list.");

    private static JsonValue Required(JsonValue root, string key) =>
        root[key] is { Exists: true } value ? value : throw new FormatException($"The level has no \"{key}\".");

    /// <summary>Whether the exception comes from a value of the wrong kind or size in the file.</summary>
    private static bool IsBadInput(Exception e) =>
        e is FormatException or OverflowException or ArgumentException or InvalidOperationException or IndexOutOfRangeException;

    private struct UpgradeNotes
    {
        public bool Tagged;
        public bool Eased;
    }
}
