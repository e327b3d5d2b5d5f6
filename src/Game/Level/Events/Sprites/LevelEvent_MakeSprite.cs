using Zomvara;
using TextureFilter = Zomvara.TextureFilter;

namespace ZVLevelEditor;

/// <summary>Defines one decoration of the level. Stands in the list of decorations; events name it by its id.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -10,
    roomsUsage: RoomsUsage.OneRoom,
    usesBar: false,
    usesBeat: false,
    usesType: false,
    defaultRow: 0
)]
public sealed partial class LevelEvent_MakeSprite : LevelEvent_Base
{
    private const string IdLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
    private const int IdLength = 7;

    [JsonProperty, ToggleGroup]
    public bool visible { get; set; } = true;

    /// <summary>The editor shows a small picture of it.</summary>
    [JsonProperty, Checkbox]
    public bool preview { get; set; } = true;

    [JsonProperty("id"), DontShow]
    public string? spriteId { get; set; }

    /// <summary>A picture or a character of the level's folder.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableFilenameIf)), Image(multiline: false)]
    public string? filename { get; set; } = "";

    [JsonProperty(enableIfMethod: nameof(EnableCharacterIf)), CharacterPicker(includesCustomChars: true, showFilePicker: true)]
    public Character character { get; set; } = Character.Beans;

    /// <summary>A larger one is drawn further back.</summary>
    [JsonProperty]
    public int depth { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableFilterIf)), ToggleGroup]
    public TextureFilter filter { get; set; }

    public bool EnableCharacterIf() => string.IsNullOrEmpty(filename) && character != Character.Custom;

    public bool EnableFilenameIf() => !EnableCharacterIf();

    public bool EnableFilterIf() => !string.IsNullOrEmpty(filename);

    public static string RandomString(int length) => Random.Shared.GetString(IdLetters, length);

    protected override void Init()
    {
        base.Init();
        spriteId = RandomString(IdLength);
        usesY = false;
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        spriteId ??= RandomString(IdLength);
        filename ??= "";
        if (!string.IsNullOrEmpty(filename))
            character = Character.Custom;
    }
}
