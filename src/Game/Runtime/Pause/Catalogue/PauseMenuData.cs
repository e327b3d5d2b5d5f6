/*
 * Turns the JSON table of the pause menu into entries and pages and answers which entries a page
 * shows. Shared reads the table on first use, but Initialize has to run before GetModeByName or
 * GetModeContents, since these search the dictionaries that it fills. A page holds just the names
 * of its entries; GetModeContents resolves them and leaves out those that don't suit the platform
 * or the moment.
 */
using System.Text.Json;

namespace Zomvara;

/// <summary>All pages and entries of the pause menu. They come from the resource "PauseMenu".</summary>
public sealed class PauseMenuData
{
    private const string Resource = "PauseMenu";
    private const string Icons = "UI/Tools";

    private static PauseMenuData? loaded;

    /// <summary>
    /// Read fills both arrays in the order of the table. Initialize copies them into the
    /// dictionaries once, so a later change to the arrays doesn't reach the look-ups.
    /// </summary>
    public PauseMenuContentData[] contents = [];
    public PauseMenuModeData[] modes = [];
    public Dictionary<PauseContentName, PauseMenuContentData> pauseContentsDict = [];
    public Dictionary<PauseModeName, PauseMenuModeData> pauseModesDict = [];
    private bool isInitialized;

    /// <summary>The one table, which keeps the values of its entries from scene to scene.</summary>
    public static PauseMenuData Shared => loaded ??= Read(Resources.LoadText(Resource) ?? "{}");

    /// <summary>
    /// The next use of Shared reads a fresh table, which needs its own Initialize and has lost the
    /// current values of the entries.
    /// </summary>
    internal static void ResetStatics() => loaded = null;

    /// <summary>Prepares the look-ups by name. Later calls do nothing.</summary>
    public void Initialize()
    {
        // Needed because Dictionary.Add throws on a name that is already there. A name can't be
        // entered twice within one table either.
        if (isInitialized)
            return;
        // On Linux the entry for window movement gets no place in the dictionary, so
        // GetModeContents passes over it even if a page names it.
        foreach (var entry in contents)
            if (entry.name != PauseContentName.WindowMovement || !scnBase.isLinux)
                pauseContentsDict.Add(entry.name, entry);
        foreach (var mode in modes)
            pauseModesDict.Add(mode.name, mode);
        isInitialized = true;
    }

    public PauseMenuModeData? GetModeByName(PauseModeName modeName)
    {
        if (pauseModesDict.TryGetValue(modeName, out var mode))
            return mode;
        Log.Error("No Pause Mode exists with the name: " + modeName);
        return null;
    }

    /// <summary>The entries of a page that make sense on this computer, in a new list.</summary>
    public List<PauseMenuContentData>? GetModeContents(PauseModeName modeName)
    {
        // Null means that the page is unknown, which has been logged; a page whose entries are all
        // left out gives an empty list.
        if (GetModeByName(modeName) is not { } mode)
            return null;
        // The list belongs to the caller, who may remove items, as
        // PauseMenuMode.RemoveSteamDeckOptions does. The entries in it are shared, so a changed
        // value shows on other pages too.
        var listed = new List<PauseMenuContentData>(mode.contentNames.Length);
        foreach (var name in mode.contentNames)
            if (IsOffered(name) && pauseContentsDict.TryGetValue(name, out var entry))
                listed.Add(entry);
        return listed;
    }

    /// <summary>
    /// Asked at each call, so the answer follows the state at the time the page is built. A name
    /// without a rule here is offered.
    /// </summary>
    private static bool IsOffered(PauseContentName name) =>
        name switch
        {
            PauseContentName.BackgroundDimming => false,
            PauseContentName.NarrationSettings or PauseContentName.NarrationDelayed or PauseContentName.RowInfoCuesGlossary =>
                Narration.IsAvailable,
            PauseContentName.ForceSAPINarration => scnBase.isWindows,
            PauseContentName.SpeechRate or PauseContentName.SpeechVolume => scnBase.isMac || scnBase.isLinux,
            // The calibration couldn't return to the level that is being edited.
            PauseContentName.CalibrationScreen => !ZVBase.editorMode,
            _ => true,
        };

    /// <summary>
    /// The spreads copy everything into arrays before the document is disposed; a lazy sequence
    /// would read its elements too late. An empty object gives a table without entries and pages.
    /// </summary>
    internal static PauseMenuData Read(string json)
    {
        using var document = JsonDocument.Parse(json);
        var table = document.RootElement;
        return new PauseMenuData
        {
            contents = [.. Members(table, "entries").Select(static e => ReadEntry(e.Name, e.Value))],
            modes = [.. Members(table, "pages").Select(static p => ReadPage(p.Name, p.Value))],
        };

        static IEnumerable<JsonProperty> Members(JsonElement table, string name) =>
            table.TryGetProperty(name, out var found) ? found.EnumerateObject() : [];
    }

    /// <summary>
    /// The name of the property is the name of the entry, and Enum.Parse throws if the enum lacks
    /// it. A missing "step" means 1, and a missing "shiftStep" means 0, which switches finer
    /// control off.
    /// </summary>
    private static PauseMenuContentData ReadEntry(string name, JsonElement row) =>
        new()
        {
            name = Enum.Parse<PauseContentName>(name),
            icon = Icon(row),
            needsConfirmation = Flag(row, "confirm"),
            valueType = ZVUtils.ParseEnum(Text(row, "type"), PauseContentValueType.None),
            stringSelectablesValue = Words(row, "choices"),
            minIntValue = Number(row, "min", 0),
            maxIntValue = Number(row, "max", 0),
            changeIntValue = Number(row, "step", 1),
            shiftChangeIntValue = Number(row, "shiftStep", 0),
        };

    /// <summary>
    /// Without a title the key is built from the name: "AudioSettings" gives
    /// "pauseMenu.AudioSettings". An unknown name among the entries throws.
    /// </summary>
    private static PauseMenuModeData ReadPage(string name, JsonElement row) =>
        new()
        {
            name = Enum.Parse<PauseModeName>(name),
            localizedText = Text(row, "title") ?? "pauseMenu." + name,
            useLevelDetail = Flag(row, "detail"),
            useCategories = Flag(row, "tabs"),
            defaultCategoryLocalizationKey = Text(row, "firstTab") ?? "",
            categoryIcon = Icon(row),
            contentNames = Array.ConvertAll(Words(row, "entries"), Enum.Parse<PauseContentName>),
        };

    private static Sprite? Icon(JsonElement row) => Text(row, "icon") is { } icon ? Resources.LoadSprite(Icons, icon) : null;

    /// <summary>
    /// Null if the key is missing or holds a JSON null; a number or boolean throws.
    /// </summary>
    private static string? Text(JsonElement row, string key) => row.TryGetProperty(key, out var value) ? value.GetString() : null;

    /// <summary>
    /// One space separates two words. A doubled space would give an empty word, which Enum.Parse
    /// rejects in the entries of a page.
    /// </summary>
    private static string[] Words(JsonElement row, string key) => Text(row, key)?.Split(' ') ?? [];

    private static bool Flag(JsonElement row, string key) => row.TryGetProperty(key, out var value) && value.GetBoolean();

    private static int Number(JsonElement row, string key, int byDefault) =>
        row.TryGetProperty(key, out var value) ? value.GetInt32() : byDefault;
}
