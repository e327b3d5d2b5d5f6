using System.Numerics;

namespace Zomvara;

/// <summary>
/// What a character is made of: its sheets, whose frames lie beside and below each other, and its clips. All who show the character share
/// one record, and nothing changes it once it is read.
/// </summary>
public sealed partial class CustomAnimationData
{
    /// <summary>A stranger's description can have a million of them, and no player reads so many.</summary>
    private const int MaxErrorsTold = 100;

    private static readonly Texture2D black = new(1, 1) { name = "No sheet" };
    private static readonly Texture2D white = MakeWhite();

    private static readonly string[] standardExpressions =
    [
        GC.NeutralExpression,
        GC.BarelyExpression,
        GC.MissedExpression,
        GC.HappyExpression,
        GC.BeepExpression,
        GC.PrehitExpression,
    ];

    public Texture? mainTexture;

    /// <summary>A sheet of the same layout with the outline's shape alone. A missing one is clear, and the outline is then worked out.</summary>
    public Texture outlineTexture = black;

    /// <summary>The same for the glow.</summary>
    public Texture glowTexture = black;

    /// <summary>The ice that the character freezes in; white when it is missing.</summary>
    public Texture freezeTexture = white;

    public string name = "";

    /// <summary>The built-in character whose voice the dialogue uses.</summary>
    public string voice = "";
    public Int2 spriteSize;

    /// <summary>By their names, in any letter case.</summary>
    public Dictionary<string, CustomAnimationClip> clips = new(StringComparer.OrdinalIgnoreCase);
    public List<JsonError> jsonErrors = [];
    public bool hasPortraitData;

    // The editor's small picture of the row
    public int rowPreviewFrame;
    public float rowPreviewScale;
    public Vector2 rowPreviewOffset;

    private string title => name == "" ? mainTexture?.name ?? "" : name;

    /// <summary>The character's own ice, if it has one.</summary>
    public Texture? ownIce => freezeTexture == white ? null : freezeTexture;

    public void Setup(string jsonText, Texture? main, Texture? outline, Texture? glow, Texture? freeze)
    {
        mainTexture = main;
        outlineTexture = outline ?? black;
        glowTexture = glow ?? black;
        freezeTexture = freeze ?? white;
        outlineTexture.filter = freezeTexture.filter = Engine.TextureFilter.Point;
        LoadFromJson(jsonText);
    }

    /// <summary>The clip of an expression. One that the character lacks is named in the log, unless every character may lack it.</summary>
    public CustomAnimationClip? FindClip(string expression)
    {
        if (!clips.TryGetValue(expression, out var clip) && !standardExpressions.Contains(expression))
            Log.Warning($"The character {title} has no expression \"{expression}\"");
        return clip;
    }

    /// <summary>A frame must fit into the sheet.</summary>
    public void CheckSize(int textureWidth, int textureHeight)
    {
        if (spriteSize.x < 0 || spriteSize.x > textureWidth)
            jsonErrors.Add(JsonError.WrongSizeX);
        else if (spriteSize.y < 0 || spriteSize.y > textureHeight)
            jsonErrors.Add(JsonError.WrongSizeY);
    }

    /// <summary>All errors as a text for the player.</summary>
    public string GetJsonErrorsString(int textureWidth, int textureHeight)
    {
        var lines = jsonErrors.Take(MaxErrorsTold).Select(error => Message(error, textureWidth, textureHeight));
        return ZVString.Get("editor.MakeRow.customCharacter.failedLoading")
            + ZVString.colon.TrimEnd()
            + string.Concat(lines.Select(static line => "\n" + line));
    }

    /// <summary>Where a frame lies in the sheet, in shares of it from its lower left.</summary>
    public Rect? GetUVsForSheetFrame(int sheetFrame)
    {
        if (mainTexture is not { width: > 0, height: > 0 } sheet)
        {
            Log.Error($"UVs warning: {mainTexture is null}, {mainTexture?.width == 0} || {mainTexture?.height == 0}");
            return null;
        }
        var columns = Math.Max(1, sheet.width / Math.Max(1, spriteSize.x));
        var (row, column) = Math.DivRem(sheetFrame, columns);
        var (width, height) = ((float)spriteSize.x / sheet.width, (float)spriteSize.y / sheet.height);
        return new Rect(width * column, 1 - (row + 1) * height, width, height);
    }

    /// <summary>The frames of a clip, cut once.</summary>
    internal Sprite?[] PicturesOf(CustomAnimationClip clip) => clip.pictures ??= Cut(clip);

    private Sprite?[] Cut(CustomAnimationClip clip)
    {
        var cut = new Dictionary<int, Sprite?>();
        return Array.ConvertAll(
            clip.frames,
            frame => cut.TryGetValue(frame, out var made) ? made : cut[frame] = CutFrame(frame, clip.pivotOffset)
        );
    }

    private Sprite? CutFrame(int frame, Vector2 pivotOffset)
    {
        var (width, height) = (spriteSize.x, spriteSize.y);
        if (mainTexture is not { } sheet || width <= 0 || height <= 0)
            return null;
        // Players cut the lower edge of their sheets: the last row shows what there is of it.
        var (columns, rows) = (sheet.width / width, (sheet.height - 1) / height + 1);
        if (frame < 0 || frame >= columns * rows)
            return null;
        var top = frame / columns * height;
        return new Sprite
        {
            name = name + frame,
            texture = sheet,
            outlineTexture = outlineTexture == black ? null : outlineTexture,
            glowTexture = glowTexture == black ? null : glowTexture,
            x = frame % columns * width,
            y = top,
            width = width,
            height = Math.Min(height, sheet.height - top),
            anchor = new Vector2(width / 2f + pivotOffset.X, height / 2f - pivotOffset.Y),
        };
    }

    private string Message(JsonError error, int textureWidth, int textureHeight)
    {
        return error switch
        {
            JsonError.NoSizeKey => Text("missingKey", ("[key]", "size")),
            JsonError.WrongSizeLength => Text("wrongKeyLength", ("[key]", "size"), ("[length]", "2")),
            JsonError.WrongClipsLength => Text("wrongKeyLength", ("[key]", "clips"), ("[length]", "4")),
            JsonError.NoHappyAnim => Text("missingAnim", ("[name]", GC.HappyExpression)),
            JsonError.NoMissedAnim => Text("missingAnim", ("[name]", GC.MissedExpression)),
            JsonError.NoBarelyAnim => Text("missingAnim", ("[name]", GC.BarelyExpression)),
            JsonError.NoNeutralAnim => Text("missingAnim", ("[name]", GC.NeutralExpression)),
            JsonError.NoNameKey => Text("missingKey", ("[key]", "name")),
            JsonError.NoFramesKey => Text("missingKey", ("[key]", "frames")),
            JsonError.NoLoopKey => Text("missingKey", ("[key]", "loop")),
            JsonError.NoFpsKey => Text("missingKey", ("[key]", "fps")),
            JsonError.NoClipsKey => Text("missingKey", ("[key]", "clips")),
            JsonError.WrongSizeX => Text("wrongSizeWidth", ("[size]", $"{spriteSize.x}"), ("[textureSize]", $"{textureWidth}")),
            JsonError.WrongSizeY => Text("wrongSizeHeight", ("[size]", $"{spriteSize.y}"), ("[textureSize]", $"{textureHeight}")),
            _ => Text("failedDeserializing"),
        };

        static string Text(string key, params ReadOnlySpan<(string Placeholder, string Value)> values)
        {
            var text = ZVString.Get("editor.MakeRow.customCharacter." + key);
            foreach (var (placeholder, value) in values)
                text = text.Replace(placeholder, value, StringComparison.Ordinal);
            return text;
        }
    }

    private static Texture2D MakeWhite()
    {
        var texture = new Texture2D(1, 1) { name = "No ice" };
        texture.SetPixel(0, 0, Color.white);
        return texture;
    }
}
