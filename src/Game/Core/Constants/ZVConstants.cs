using System.Text.Json;

namespace Zomvara;

/// <summary>
/// Values that designers tune: colours, curves, durations, templates. The resource "ZVConstants" (JSON, member by member) overrides the
/// defaults in this class.
/// </summary>
public sealed partial class ZVConstants
{
    private static ZVConstants? loaded;

    public static ZVConstants data => loaded ??= Load();

    // Build and language
    public bool booth;
    public ZVBool mobile = ZVBool.DontOverride;
    public ZVBool nx = ZVBool.DontOverride;
    public bool forceLanguage;
    public SystemLanguage forcedLanguage = SystemLanguage.English;
    public bool retrieveEnglishOnly;
    public bool retrieveKoreanOnly;
    public bool retrieveChineseOnly;
    public bool compileOnlyLastImportedInk;

    /// <summary>The page that the shop on Zir's computer opens. While it is empty, the shop is closed.</summary>
    public string morrowlitStorePage = "";

    // Templates of objects that are made while the game runs
    public Template? inputManager = new("InputManager", o => o.AddComponent<ZVInputCaller>());
    public Template? narration = new("Narration", o => o.AddComponent<Narration>());
    public Template? errorCanvas = new("ErrorCanvas", ErrorCanvas.Build);
    public Template customSprite = CustomSprite.Template;
    public Template? coffeeShop;
    public Template? rooftop;
    public Template? garden;
    public Template? hospitalWard;
    public Template vuzuzFire = HelpFlare.Template;

    /// <summary>"#RRGGBB" for each colour of the palette, for tags in texts.</summary>
    public string[] hexPalette = [];

    internal static void ResetStatics() => loaded = null;

    public void Setup() => hexPalette = Array.ConvertAll(colorPalette, RXUtils.ToHex);

    private static ZVConstants Load()
    {
        var constants = new ZVConstants();
        if (Resources.LoadText("ZVConstants") is { } text)
            constants.Read(text);
        constants.Setup();
        return constants;
    }

    /// <summary>Sets the members that the text names. Unknown ones and values of the wrong type are logged and skipped.</summary>
    internal void Read(string json)
    {
        try
        {
            using var document = JsonDocument.Parse(json, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            foreach (var member in document.RootElement.EnumerateObject())
            {
                var field = typeof(ZVConstants).GetField(member.Name);
                if (field is { IsStatic: false } && ReadValue(member.Value, field.FieldType) is { } value)
                    field.SetValue(this, value);
                else
                    Log.Warning($"[ZVConstants] \"{member.Name}\" cannot be set");
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Error($"[ZVConstants] The constants cannot be read, the defaults hold: {e.Message}");
        }
    }

    private static object? ReadValue(JsonElement value, Type type)
    {
        if (type == typeof(AnimationCurve))
        {
            // Points, joined by straight lines: [[0, 0], [0.5, 1], [1, 0]]
            return ReadValue(value, typeof(float[][])) is float[][] points && points.All(p => p.Length == 2)
                ? AnimationCurve.Lines(Array.ConvertAll(points, p => (p[0], p[1])))
                : null;
        }
        if (type.IsArray)
        {
            if (value.ValueKind != JsonValueKind.Array)
                return null;
            var items = value.EnumerateArray().Select(v => ReadValue(v, type.GetElementType()!)).ToArray();
            if (items.Contains(null))
                return null;
            var array = Array.CreateInstance(type.GetElementType()!, items.Length);
            items.CopyTo(array, 0);
            return array;
        }
        return value.ValueKind switch
        {
            JsonValueKind.True or JsonValueKind.False when type == typeof(bool) => value.GetBoolean(),
            JsonValueKind.Number when type == typeof(float) => value.GetSingle(),
            JsonValueKind.Number when type == typeof(int) => value.TryGetInt32(out var i) ? i : null,
            JsonValueKind.String when type == typeof(string) => value.GetString(),
            JsonValueKind.String when type == typeof(Color) => Color.TryParseHex(value.GetString(), out var c) ? c : null,
            JsonValueKind.String when type.IsEnum => Enum.TryParse(type, value.GetString(), out var e) ? e : null,
            _ => null,
        };
    }
}
