using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>
/// Gives level makers a character to begin with: the files of a built-in one, or an empty sheet whose frames are numbered, with its description.
/// </summary>
public sealed partial class CharacterTemplateGenerator
{
    public const string CharactersResourcesFolder = "Characters";
    public const string CharactersSpeechResourcesFolder = "Sfx/SpeechTickers";

    private const int GlyphSize = 3;

    private const int SmallestNumbered = 4;

    /// <summary>The description of an empty sheet uses so many frames.</summary>
    private const int FramesDescribed = 10;

    private static readonly string[] sheets = ["", .. SheetTextureTools.effectSheets];
    private static readonly Color evenFrame = Color.Rgb(0x3DAEFF);
    private static readonly Color oddFrame = Color.Rgb(0x0066AF);

    /// <summary>Custom makes an empty sheet.</summary>
    public Character character = Character.Samurai;

    /// <summary>The files are named with it.</summary>
    public string name = ZVString.Get("editor.CharacterTemplateGenerator.defaultName");
    public string prevName = ZVString.Get("editor.CharacterTemplateGenerator.defaultName");

    /// <summary>The row that gets the character.</summary>
    public int targetRow = -1;

    // Of an empty sheet
    public Int2 resolution = new(40, 40);
    public int frameCount = 16;

    public bool running;
    public bool shouldSave;
    public Dictionary<string, byte[]> filesToWrite = [];

    /// <summary>Asks whether these files may be replaced. Without anybody to ask they are kept.</summary>
    public Func<IReadOnlyList<string>, Task<bool>> askToOverwrite = static _ => Task.FromResult(result: false);

    /// <summary>Says why there are no files.</summary>
    public Action<string> tell = static message => Log.Warning(message);

    public void ValidateValues()
    {
        if (name == "")
            name = prevName;
        resolution = new Int2(Math.Max(1, resolution.x), Math.Max(1, resolution.y));
        frameCount = Math.Max(1, frameCount);
        prevName = name;
    }

    /// <summary>Takes some frames; tells at the end whether the files were written.</summary>
    public IEnumerator<Wait> Generate(string destinationPath, Action<bool>? callback = null)
    {
        running = true;
        shouldSave = false;
        filesToWrite = [];
        if (character == Character.Custom)
            MakeTemplate();
        else
            for (var collecting = CollectBuiltIn(); collecting.MoveNext(); )
                yield return collecting.Current;

        var existing = filesToWrite.Keys.Where(file => ZVFile.Exists(Path.Combine(destinationPath, file))).ToArray();
        if (existing.Length > 0)
        {
            var asking = askToOverwrite(existing);
            yield return Wait.For(asking);
            shouldSave &= asking.IsCompletedSuccessfully && asking.Result;
        }
        if (shouldSave)
        {
            var files = filesToWrite;
            filesToWrite = [];
            var writing = Task.Run(() =>
            {
                foreach (var (file, bytes) in files)
                    SafeFile.Write(Path.Combine(destinationPath, file), bytes);
            });
            yield return Wait.For(writing);
            shouldSave = writing.IsCompletedSuccessfully;
            if (writing.Exception is { } failure)
            {
                Log.Error($"The character's files cannot be written: {failure.InnerException?.Message}");
                tell(ZVString.Get("editor.MakeRow.errorCopying"));
            }
        }
        running = false;
        callback?.Invoke(shouldSave);
    }

    /// <summary>Columns and rows of an empty sheet, as square as the number allows.</summary>
    public static (int columns, int rows) GetDimensions(int n)
    {
        var root = Math.Sqrt(n);
        var divisors = Enumerable.Range(1, n).Where(d => n % d == 0).ToArray();
        if (divisors.Length == 2)
            return ((int)Math.Ceiling(root), (int)Math.Round(root));
        var rows = divisors.MinBy(d => Math.Abs(d - root));
        return (n / rows, rows);
    }

    /// <summary>The most significant one first.</summary>
    public static int[] GetDigits(int n) => [.. $"{n}".Select(static digit => digit - '0')];

    private IEnumerator<Wait> CollectBuiltIn()
    {
        var source = $"{CharactersResourcesFolder}/{character}";
        if (Resources.FindFile(source, ".json") is { } description)
            filesToWrite[name + ".json"] = Encoding.UTF8.GetBytes(
                DisplayName().Replace(ZVFile.ReadAllText(description), "\"name\": \"\"", 1)
            );
        foreach (var sheet in sheets)
        {
            if (Resources.FindFile(source + sheet, ".png") is { } picture)
                filesToWrite[$"{name}{sheet}.png"] = ZVFile.ReadAllBytes(picture);
            yield return Wait.Frame;
        }
        if (ZVUtils.GetSpeechTickerSoundForCharacter(character) is { } voice)
        {
            var encoder = scrGameManager.instance!.gameObject.AddComponent<AudioclipToOggEncoder>();
            var length = (float)voice.Samples / voice.Frequency;
            for (var encoding = encoder.EncodeToOgg(voice, 0, length, null, Keep); encoding.MoveNext(); )
                yield return encoding.Current;
            encoder.Destroy();
        }
        shouldSave = true;

        void Keep(float percent, MemoryStream file)
        {
            if (percent == 100)
                filesToWrite[name + ".ogg"] = file.ToArray();
        }
    }

    /// <summary>
    /// The first name in a description is the character's, and the others are those of clips. The copy has none, so that dialogues show the
    /// name that the author has given to its files.
    /// </summary>
    [GeneratedRegex("\"name\": \"[^\"]*\"")]
    private static partial Regex DisplayName();

    private void MakeTemplate()
    {
        var (columns, rows) = GetDimensions(frameCount);
        var (width, height) = ((long)resolution.x * columns, (long)resolution.y * rows);
        // Levels must be able to load the sheet.
        const int most = PictureFile.LargestSquare;
        if (width >= most || height >= most)
        {
            tell(
                ZVString
                    .Get("editor.CharacterTemplateGenerator.tooLarge")
                    .Replace("[size]", $"{width}x{height}")
                    .Replace("[maxSize]", $"{most}x{most}")
            );
            return;
        }
        var sheet = new Texture2D((int)width, (int)height);
        var digits = Resources.LoadTexture(CharactersResourcesFolder + "/SpritesheetNumbers");
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
            DrawFrame(sheet, column, row, column + row * columns, digits);
        filesToWrite[name + ".png"] = PictureFile.EncodePng(sheet.Pixels, sheet.width, sheet.height);
        var description = Resources.LoadText(CharactersResourcesFolder + "/Template") ?? "";
        description = description.Replace("[sizeX]", $"{resolution.x}").Replace("[sizeY]", $"{resolution.y}");
        var scale = ZVLevelEditor.LevelEvent_ShowDialogue.ScaleOfWhole(resolution.x, resolution.y);
        description = description.Replace("[portraitScale]", scale.ToString(CultureInfo.InvariantCulture));
        // In a short sheet, the last frame stands for those that are missing, or the character would vanish.
        for (var frame = 0; frame < FramesDescribed; frame++)
            description = description.Replace($"[frame{frame}]", $"{Math.Min(frame, frameCount - 1)}");
        filesToWrite[name + ".json"] = Encoding.UTF8.GetBytes(description);
        shouldSave = true;
    }

    /// <summary>A field of the chequered board, with its number in the lower right corner as far as it fits.</summary>
    private void DrawFrame(Texture2D sheet, int column, int row, int number, Texture2D digits)
    {
        var (left, top) = (column * resolution.x, row * resolution.y);
        var color = (column + row) % 2 == 0 ? evenFrame : oddFrame;
        for (var y = 0; y < resolution.y; y++)
        for (var x = 0; x < resolution.x; x++)
            sheet.SetPixel(left + x, top + y, color);
        if (resolution.x <= SmallestNumbered || resolution.y <= SmallestNumbered)
            return;
        var right = resolution.x - 1;
        foreach (var digit in GetDigits(number).Reverse())
        {
            right -= GlyphSize;
            for (var y = 0; y < GlyphSize; y++)
            for (var x = Math.Max(0, -right); x < GlyphSize; x++)
            {
                var ink = digits.GetPixel(digit * GlyphSize + x, y);
                sheet.SetPixel(left + right + x, top + resolution.y - 1 - GlyphSize + y, Color.Lerp(color, ink, ink.a));
            }
            right--;
        }
    }
}
