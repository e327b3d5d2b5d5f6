/*
 * Turns the document into the text of a level file, in the order settings, rows, decorations,
 * events, then the rest. Encode writes it all into one buffer, while LevelSnapshots calls the same
 * pieces one by one and joins their texts, so a change to the layout must suit both. WriteSettings
 * opens the outermost object and only WriteRest closes it, so neither gives a whole document
 * alone.
 */
using ZVLevelEditor;

namespace Zomvara;

public sealed partial class ZVLevelData
{
    /// <summary>The buffer for the text begins with this many characters: enough for a level of average size.</summary>
    private const int FirstCapacity = 100_000;

    /// <summary>The text of the level's file, always in the current version.</summary>
    public string Encode()
    {
        var text = new LevelText(FirstCapacity);
        WriteSettings(text);
        NumberRowsAndSprites();
        OpenList(text, ZVEditorConstants.RowsKey);
        foreach (var row in rows)
            WriteEvent(text, row);
        CloseList(text);
        OpenList(text, ZVEditorConstants.DecorationsKey);
        foreach (var sprite in sprites)
            WriteEvent(text, sprite);
        CloseList(text);
        OpenList(text, ZVEditorConstants.EventsKey);
        foreach (var levelEvent in levelEvents)
            if (StandsAmongEvents(levelEvent))
                WriteEvent(text, levelEvent);
        CloseList(text);
        WriteRest(text);
        return text.ToString();
    }

    internal void WriteSettings(LevelText text)
    {
        text.Add('{').Line();
        text.Add('\t').Add('"').Add(ZVEditorConstants.SettingsKey).Add("\":").Line();
        text.Add("\t{").Line();
        settings.Encode(text, includeCacheData: false);
        text.Add("\t},").Line();
    }

    internal void WriteRest(LevelText text)
    {
        OpenList(text, ZVEditorConstants.ConditionalsKey);
        foreach (var conditional in conditionals)
        {
            text.Add("\t\t{ ");
            conditional.Encode(text);
            text.Add("},").Line();
        }
        CloseList(text);
        OpenList(text, ZVEditorConstants.BookmarksKey);
        foreach (var (place, color) in bookmarks)
        {
            text.Add("\t\t{ ");
            text.EncodeInt("bar", place.bar);
            text.EncodeFloat("beat", place.beat);
            text.EncodeInt("color", color);
            text.Add("},").Line();
        }
        CloseList(text);
        OpenList(text, ZVEditorConstants.ColorPaletteKey);
        // Writes exactly ColorPaletteSize entries, because a colour is known by its position: a
        // shorter array is filled up with nulls and a longer one is cut.
        for (var i = 0; i < ColorPaletteSize; i++)
            text.Add("\t\t").AddQuoted(colorPalette.ElementAtOrDefault(i)).Add(',').Line();
        text.DropLastComma();
        // The last list ends without a comma because the object closes right after it, so
        // CloseList doesn't fit here.
        text.Add("\t]").Line().Add('}').Line();
    }

    /// <summary>
    /// Must run before rows and decorations are written, as their text contains this number. A
    /// snapshot looks for moved ones first, since this overwrites the old numbers it compares.
    /// </summary>
    internal void NumberRowsAndSprites()
    {
        for (var i = 0; i < rows.Count; i++)
            rows[i].row = i;
        for (var i = 0; i < sprites.Count; i++)
            sprites[i].row = i;
    }

    /// <summary>
    /// Reading puts rows and decorations into levelEvents too. They have lists of their own in the
    /// file, so writing them here as well would double them.
    /// </summary>
    internal static bool StandsAmongEvents(LevelEvent_Base levelEvent) =>
        levelEvent is not (LevelEvent_MakeRow or LevelEvent_MakeSprite) && !levelEvent.isBaseEvent;

    internal static void OpenList(LevelText text, string key) => text.Add("\t\"").Add(key).Add("\":").Line().Add("\t[").Line();

    internal static void CloseList(LevelText text)
    {
        text.DropLastComma();
        text.Add("\t],").Line();
    }

    /// <summary>
    /// The comma belongs to the entry, so a kept text can be joined to others in any order.
    /// </summary>
    internal static void WriteEvent(LevelText text, LevelEvent_Base levelEvent)
    {
        text.Add("\t\t{ ");
        levelEvent.Encode(text);
        text.Add(" },").Line();
    }
}
