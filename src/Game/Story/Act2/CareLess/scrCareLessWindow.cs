/*
 * Fills a window with a long list of file names and lets it scroll and lose files. The template
 * sets up the body, the list and the frame; OnCreate then makes a line for each line of the
 * lyrics, twice over. SetScrollPos moves the whole list and shows only the lines near its opening,
 * which stands in for clipping. Removed files stay in the list as gaps, so indices and height
 * don't change.
 */
namespace Zomvara;

/// <summary>The folder with Zadi's songs. The names of the files are what he sings.</summary>
public sealed class scrCareLessWindow : ZVBase
{
    public const string TemplateName = LevelBase.LevelAssetPath + "ZVHoodieBoyWard/CareLess/CareLessWindow";
    private const string Lyrics = "Lyrics/careLess_files";
    private const string ChineseLyrics = "Lyrics/Chinese/careLess_files";
    private const int Order = 10;

    // The list, from its upper left corner
    private const float XStart = 3;
    private const float YStart = -4;
    private const float YSeparation = -12;
    private const float ListX = -84;
    private const float ListY = 32;
    private const float ListHeight = 65;

    public Transform contentTrans = null!;
    public Sprite[] icons = [];
    public readonly List<scrCareLessFile> files = [];
    /// <summary>
    /// Holds indices into files. SetScrollPos has to check it, or scrolling would bring removed
    /// files back.
    /// </summary>
    public readonly List<int> removedFiles = [];

    /// <summary>With a fixed seed, so that the same files go in each play.</summary>
    public readonly Random RNG = new(2);

    private static readonly string[] songExtensions = [".wav", ".mp3", ".ogg", ".midi"];
    private const string frtExt = ".frt";
    private const string bnnExt = ".bnn";

    private float scrollPos = 1;

    /// <summary>
    /// YSeparation is negative, so this grows by 12 a file: 10 files give 124.
    /// </summary>
    private float contentHeight => 4 - YSeparation * files.Count;

    internal static void Register() =>
        Templates.Register(
            TemplateName,
            static root =>
            {
                // The lines are drawn at Order + 1, between body and frame.
                Layer("Body", Order);
                var list = new GameObject("Files", root.transform) { transform = { x = ListX } }.transform;
                // The bars of the window cover the lines that are half out of the list.
                Layer("Frame", Order + 2);
                // The list is handed over here because OnCreate already hangs the file lines on
                // it.
                root.AddComponent<scrCareLessWindow>(window => window.contentTrans = list);

                void Layer(string name, int order)
                {
                    var layer = new GameObject(name, root.transform).AddComponent<SheetSprite>();
                    layer.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "CareLess_" + name);
                    layer.sortingLayer = SortingLayer.Background;
                    layer.sortingOrder = order;
                }
            }
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        icons = [.. Resources.LoadSheet(PlaceBuilder.Folder + "CareLess_Icon").frames];
        // Without a text the list stays empty, which scrolling copes with.
        var text = Resources.LoadText(ZVString.isChinese ? ChineseLyrics : Lyrics) ?? "";
        // The folder has everything twice.
        AddLines(text, AddLines(text, 0));
        SetScrollPos(1);
    }

    /// <param name="pos">1 is the top of the list, 0 its end.</param>
    public void SetScrollPos(float pos)
    {
        scrollPos = pos;
        // At 1 the list starts at ListY; toward 0 it rises by what doesn't fit. With 100 files,
        // 1204 high, position 0.5 lifts it by 569.5. A list shorter than the opening doesn't move.
        var top = ListY + (1 - pos) * MathF.Max(0, contentHeight - ListHeight);
        contentTrans.y = MathF.Round(top);
        for (var i = 0; i < files.Count; i++)
        {
            // A line shows while it is above -33 and below 44. The 12 over the upper edge keep a
            // line that is halfway out, which the frame covers.
            var y = contentTrans.y + files[i].transform.y;
            files[i].gameObject.SetActive(!removedFiles.Contains(i) && y < ListY - YSeparation && y > ListY - ListHeight);
        }
    }

    /// <summary>
    /// Goes through SetScrollPos at each step, so lines appear and vanish on the way.
    /// </summary>
    public Tween TweenScrollPos(float targetPos, float duration, Ease ease) =>
        Tween.To(() => scrollPos, SetScrollPos, targetPos, duration, new() { ease = ease, target = this });

    /// <summary>Removes one of so many files at the end of the list.</summary>
    public void RemoveRandomFileFromLast(int lastFiles)
    {
        var candidates = new List<int>();
        // Of 100 files, the last 12 are numbers 99 down to 88; a shorter list is searched whole.
        for (var i = files.Count - 1; i >= Math.Max(0, files.Count - lastFiles); i--)
            if (!removedFiles.Contains(i))
                candidates.Add(i);
        if (candidates.Count == 0)
            return;
        // OnCreate has drawn from the same RNG for pictures and extensions, so a change in the
        // lyrics or in the number of draws there also changes which files go.
        var removed = candidates[RNG.Next(candidates.Count)];
        files[removed].gameObject.SetActive(false);
        removedFiles.Add(removed);
    }

    /// <summary>
    /// Returns the index after its last line, so that the next call carries on below: if the first
    /// pass fills 0 to 49, the second starts at 50.
    /// </summary>
    private int AddLines(string baseText, int startingFileindex)
    {
        var i = startingFileindex;
        foreach (var line in baseText.ReplaceLineEndings("\n").Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var icon = RNG.Next(icons.Length);
            // The picture decides the extension; only songs draw a second random number.
            var extension = icon switch
            {
                0 => bnnExt,
                1 => frtExt,
                _ => songExtensions[RNG.Next(songExtensions.Length)],
            };
            // Drops one comma at the end, so that it doesn't stand before the extension.
            var name = line.EndsWith(',') ? line[..^1] : line;
            var file = scrCareLessFile.Make(contentTrans, name + extension, icons[icon], Order + 1);
            file.transform.localPosition = new(XStart, i * YSeparation + YStart, 0);
            files.Add(file);
            i++;
        }
        return i;
    }
}
