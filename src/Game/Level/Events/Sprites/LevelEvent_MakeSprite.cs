using System.Numerics;
using Zomvara;
using TextureFilter = Zomvara.TextureFilter;

namespace ZVLevelEditor;

/// <summary>Makes one decoration of the level. Other events refer to it by its id.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -10,
    roomsUsage: RoomsUsage.OneRoom,
    usesBar: false,
    usesBeat: false,
    usesType: false,
    defaultRow: 0
)]
public sealed class LevelEvent_MakeSprite : LevelEvent_Base
{
    /// <summary>The description for an image without one: a single frame that shows the whole image.</summary>
    private const string WholeImageDescription = "DefaultSprite";

    private const string IdLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
    private const int IdLength = 7;

    [JsonProperty, ToggleGroup]
    public bool visible { get; set; } = true;

    /// <summary>The editor shows a thumbnail of the decoration.</summary>
    [JsonProperty, Checkbox]
    public bool preview { get; set; } = true;

    [JsonProperty("id"), DontShow]
    public string? spriteId { get; set; }

    /// <summary>The name of an image or a character in the level's folder.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableFilenameIf)), Image(multiline: false)]
    public string? filename { get; set; } = "";

    [JsonProperty(enableIfMethod: nameof(EnableCharacterIf)), CharacterPicker(includesCustomChars: true, showFilePicker: true)]
    public Character character { get; set; } = Character.Beans;

    /// <summary>The distance to the viewer: decorations with a larger depth are drawn behind others.</summary>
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

    public bool failedLoadingCustomCharacter;
    private CustomAnimation? customAnimation;

    public override IEnumerator<Wait> Prepare()
    {
        UpdateCustomCharacter();
        CreateSprite();
        PlayExpression(GC.NeutralExpression, 1);
        return base.Prepare();
    }

    public override void Run()
    {
        if (string.IsNullOrEmpty(filename) || failedLoadingCustomCharacter)
            return;
        // When several decorations show the same image, the filter of the last one counts.
        if (customAnimation?.data.mainTexture is { } sheet)
            sheet.filter =
                filter == Zomvara.TextureFilter.Bilinear ? Zomvara.Engine.TextureFilter.Bilinear : Zomvara.Engine.TextureFilter.Point;
    }

    /// <summary>Loads the image or the character that the decoration shows.</summary>
    public void UpdateCustomCharacter()
    {
        if (string.IsNullOrEmpty(filename))
            return;
        var character = CharacterIn(filename);
        if (!LevelFiles.IsImageFile(filename))
            failedLoadingCustomCharacter = !LevelEvent_MakeRow.UpdateCustomCharacter(character);
        else if (!LoadPicture(filename))
        {
            // A character can be named by its picture, too.
            var isCharacter = scnGame.levelToLoadSource != LevelSource.ExternalPath || LevelEvent_MakeRow.HasDescription(character);
            failedLoadingCustomCharacter = !isCharacter || !LevelEvent_MakeRow.UpdateCustomCharacter(character);
            if (failedLoadingCustomCharacter)
                NameMissing(filename);
        }
    }

    public void CreateSprite()
    {
        var level = game.currentLevel;
        if (failedLoadingCustomCharacter || FindData(level) is not { } data)
            return;
        if (level.sprites.ContainsKey(spriteId!))
        {
            Log.Warning($"Two decorations have the id {spriteId}: the second is left out.");
            return;
        }
        var sprite = gc.customSprite.Make<CustomSprite>(
            game.rooms[Math.Clamp(room, 0, game.rooms.Length - 1)].spriteContainer,
            $"Sprite {spriteId}"
        );
        customAnimation = sprite.customAnimation;
        customAnimation.data = data;
        level.sprites[spriteId!] = sprite;
        sprite.transform.localPosition = new Vector3(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, 0);
        sprite.renderer.sortingOrder = -depth;
        sprite.gameObject.SetActive(visible);
    }

    public void PlayExpression(string expression, float speed)
    {
        if (customAnimation?.data.clips.TryGetValue(expression, out var clip) == true)
            customAnimation.PlayFromClip(clip, speed);
    }

    /// <summary>The name of the own character that a decoration's file stands for. The dot in "Dr. Mop" begins no extension.</summary>
    internal static string CharacterIn(string file) =>
        LevelFiles.IsImageFile(file) || file.EndsWith(".json", StringComparison.OrdinalIgnoreCase)
            ? Path.GetFileNameWithoutExtension(file)
            : Path.GetFileName(file);

    private CustomAnimationData? FindData(LevelBase level) =>
        character != Character.Custom
            ? scrChar.baseCharacterAnimations.GetValueOrDefault(character)
            : level.customCharacterData.GetValueOrDefault(filename!) ?? level.customCharacterData.GetValueOrDefault(CharacterIn(filename!));

    /// <summary>Makes a picture of the level's folder a character with one clip, under its file name. Returns false if there is no such picture.</summary>
    internal static bool LoadPicture(string filename) =>
        LoadPicture(filename, game.currentLevel.customCharacterData, scnGame.levelToLoadSource);

    /// <summary>Adds the picture to a table of loaded characters, unless it is there.</summary>
    internal static bool LoadPicture(string filename, Dictionary<string, CustomAnimationData> loaded, LevelSource source)
    {
        if (ZVEditorUtils.LoadLevelTexture(source, filename) is not { } texture)
            return false;
        // The picture may still repeat from an earlier try of the level.
        texture.wrap = TextureWrap.Clamp;
        var errors = LevelBase.LoadCustomCharacter(
            loaded,
            filename,
            Resources.LoadText(WholeImageDescription) ?? "",
            texture,
            null,
            null,
            null
        );
        if (errors.Count > 0)
            Log.Error("Failed loading image? :(");
        return errors.Count == 0;
    }
}
