using System.Numerics;

namespace Zomvara;

// Words over and behind the rooms.
public sealed partial class scrVfxControl
{
    private const int TextOrder = 150;
    private const int MaxTexts = 1000;
    private const float TextDistance = 4;
    private const float TextDistanceStep = 0.001f;

    /// <summary>All floating texts together keep so many letters, seen or not. Each takes up to 4 KB.</summary>
    private const int MaxLetters = 20_000;

    /// <summary>The next text may follow at once, so more of them go than must.</summary>
    private const int LettersLeft = MaxLetters * 3 / 4;

    /// <summary>What a text takes beside its letters.</summary>
    private const int LettersOfText = 4;

    /// <summary>So many letters leave hundreds of megabytes, and by itself the garbage collector would let more gather.</summary>
    private const int MaxGoneLetters = 40_000;
    private const int SongTextSize = 16;
    private const int SingerTextSize = 8;

    /// <summary>From the lower edge of the picture.</summary>
    public const float SongTextHeight = 10;
    private const float PixelOutline = 8;
    private const float VectorOutline = 12;
    private const int ClusterTexts = 20;
    private const int ClusterTextSize = 24;

    /// <summary>Floating texts by the number that their level gives them.</summary>
    public readonly Dictionary<int, LyricsGame> allLyrics = [];

    /// <summary>Their numbers, and those of texts that are still to come.</summary>
    public readonly HashSet<int> lyricsNumbers = [];

    /// <summary>Texts with a tag that made room for others. When the tag runs again, they are made anew and look as before.</summary>
    private readonly Dictionary<int, (int Layer, Vector2 Position, float FadeTime)> forgottenTexts = [];

    /// <summary>The letters of all floating texts, and of some that have gone since they were counted.</summary>
    private int keptLetters;
    private int goneLetters;
    private int lastTurn;

    /// <summary>Words that fly or wait, the one that was sent first before the others.</summary>
    public readonly Queue<ZVScrollyText> scrollyTexts = [];

    /// <summary>A text whose pieces a level asks for one by one.</summary>
    /// <param name="position">From the middle of the picture.</param>
    /// <param name="alignment">The point of the text that lies there.</param>
    public LyricsGame MakeLyrics(
        string text,
        TextFont font,
        Vector2 position,
        int size,
        float angle,
        Color color,
        int roomIndex,
        int id,
        float fadeOutSeconds,
        bool suddenAppeareance,
        Color outlineColor,
        TextAnchor alignment,
        bool followCam,
        bool hasTag
    )
    {
        var pack = ZVString.GetAppropiateFontPackForString(text);
        var (parent, middle) = PlaceForText(roomIndex, followCam);
        var lyrics = MakeText("Lyrics " + id, parent, roomIndex, pack, size);
        var place = lyrics.transform;
        // Later ones lie over earlier ones.
        if (forgottenTexts.Remove(id, out var before))
            (lyrics.layer, position, fadeOutSeconds) = before;
        else
            lyrics.layer = game.currentLevel.floatingTextsCreatedCount = (game.currentLevel.floatingTextsCreatedCount + 1) % MaxTexts;
        place.localPosition = middle;
        place.z -= lyrics.layer * TextDistanceStep;
        var words = lyrics.textDisplay;
        words.font = font switch
        {
            TextFont.Pixel => pack.pixelFont.font,
            TextFont.Vector => pack.vectorFont.font,
            TextFont.Flash => pack.flashFont.font,
            _ => game.currentLevel.useFlashFontForFloatingText ? pack.flashFont.font : pack.font,
        };
        words.alignment = alignment;
        words.rectTransform.Put(TextAnchor.MiddleCenter, position.X, position.Y, CanvasWidth, CanvasWidth);
        words.rectTransform.pivot = RectTransform.Point(alignment);
        words.transform.angle = angle;
        lyrics.baseColor = color;
        lyrics.outlineColor = outlineColor;
        lyrics.manualAdvance = true;
        lyrics.fadeTime = fadeOutSeconds;
        lyrics.suddenDisappearance = suddenAppeareance;
        lyrics.dontDestroyOnComplete = hasTag;
        lyrics.LoadLinesAndTimes(text, null, multilineMode: false);
        return allLyrics[id] = lyrics;
    }

    /// <summary>The words of a song, which come in time with it. They belong to a room, or stand over a singer.</summary>
    public LyricsGame MakeLyrics(string filename, bool multilineMode, int roomIndex, Transform? parent, float offset)
    {
        var isSmall = parent is not null;
        var lyrics = MakeText(
            "Lyrics",
            parent ?? GetCamera(roomIndex).transform,
            roomIndex,
            ZVString.currentFontPack,
            isSmall ? SingerTextSize : SongTextSize
        );
        lyrics.textDisplay.alignment = TextAnchor.LowerCenter;
        lyrics.textDisplay.rectTransform.Put(TextAnchor.LowerCenter, 0, SongTextHeight, CanvasWidth, CanvasHeight / 2f);
        lyrics.fadeTime = isSmall ? 1 : 3;
        lyrics.dontDestroyOnComplete = true;
        lyrics.Setup(filename, multilineMode, offset);
        if (isSmall)
            lyrics.transform.localPosition = new Vector3(0.5f, CanvasHeight / 2f, 0);
        else
            lyrics.SetupFollowCam(roomIndex);
        if (roomIndex != TopCameraIndex)
            rooms[roomIndex].lyrics = lyrics;
        return lyrics;
    }

    /// <summary>The parent of a floating text, and the middle of the picture as seen from there.</summary>
    private (Transform Parent, Vector3 Middle) PlaceForText(int roomIndex, bool followCam)
    {
        if (followCam)
            return (GetCamera(roomIndex).transform, new Vector3(0.5f, 0, TextDistance));
        if (roomIndex == TopCameraIndex)
            return (topObjects, new Vector3(0, 0, TextDistance));
        return (rooms[roomIndex].transform, new Vector3((CanvasWidth + 1) / 2f, CanvasHeight / 2f, 0));
    }

    private static LyricsGame MakeText(string name, Transform parent, int roomIndex, FontPack pack, int size)
    {
        var place = Canvas.Make(name, parent);
        place.mode = CanvasMode.World;
        place.camera = Vfx.GetCamera(roomIndex).camera;
        place.rectTransform.SetSize(CanvasWidth, CanvasHeight);
        place.sortingLayer = SortingLayer.Foreground;
        place.sortingOrder = TextOrder;
        var words = Text.Make(place.transform, "Text", "", TextAnchor.MiddleCenter, Color.white);
        words.font = pack.font;
        words.fontSize = size;
        var border = words.gameObject.AddComponent<FourSidedOutline>();
        border.useGraphicAlpha = false;
        border.effectDistance = new Vector2(size / (pack.usePixelFont ? PixelOutline : VectorOutline));
        if (roomIndex == TopCameraIndex)
            place.gameObject.layer = words.gameObject.layer = GC.GameHUDLayer;
        return place.gameObject.AddComponent<LyricsGame>(l =>
        {
            l.textDisplay = words;
            l.outline = border;
        });
    }

    [LevelCall]
    public void AdvanceLyricsText(int id)
    {
        if (FindLyrics(id) is { } lyrics)
            lyrics.AdvanceText();
        else
            Log.Warning($"[AdvanceLyricsText] id {id} doesn't exist");
    }

    /// <summary>None before the text is first shown, and after its last piece.</summary>
    public LyricsGame? FindLyrics(int id) => allLyrics.GetValueOrDefault(id) is var lyrics && lyrics.Exists() ? lyrics : null;

    /// <summary>A text with a tag was there, and made room for others.</summary>
    public bool HasForgotten(int id) => forgottenTexts.ContainsKey(id);

    /// <summary>Called before a text shows a piece. If there are too many letters, other texts go: a small level could fill the memory with them.</summary>
    public void MakeRoomFor(LyricsGame text, int letters)
    {
        keptLetters += letters + LettersOfText - text.letters;
        text.letters = letters + LettersOfText;
        text.turn = ++lastTurn;
        if (keptLetters <= MaxLetters)
            return;
        goneLetters += keptLetters;
        foreach (var (id, other) in allLyrics)
            if (!other.Exists())
                allLyrics.Remove(id);
        keptLetters = allLyrics.Values.Sum(static other => other.letters);
        if (keptLetters > MaxLetters)
            ForgetTexts(text);
        goneLetters -= keptLetters;
        if (goneLetters < MaxGoneLetters)
            return;
        goneLetters = 0;
        System.GC.Collect(System.GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    private void ForgetTexts(LyricsGame except)
    {
        foreach (var (id, text) in allLyrics.OrderBy(static t => t.Value.use).ThenBy(static t => t.Value.turn))
        {
            if (keptLetters <= LettersLeft)
                return;
            if (text == except)
                continue;
            if (text.use != TextUse.Faded)
                Log.Warning("[FloatingText] The level has too many letters: a text has gone that was seen or had pieces to come");
            if (text.dontDestroyOnComplete)
                forgottenTexts[id] = (text.layer, text.textDisplay.rectTransform.anchoredPosition, text.fadeTime);
            keptLetters -= text.letters;
            allLyrics.Remove(id);
            text.gameObject.Destroy();
        }
    }

    public void AddScrollyText(float beat, string text, float y, float beatsToTravel, Color? color, int roomIndex)
    {
        if (!conductor.isScrubbing)
            scrExecuteOnCertainBeat.Add(
                () => CreateScrollyText(text, y, beatsToTravel, Ease.Linear, 20, 0, randomColors: false, color, roomIndex).Run(),
                beat
            );
    }

    /// <summary>A word crosses the whole room many times at once.</summary>
    public void AddScrollyTextClusterOnBeat(float beat, string text, bool colorful, Color? color, int roomIndex)
    {
        if (!conductor.isScrubbing)
            scrExecuteOnCertainBeat.Add(
                () => RunScrollyTextCluster(text, 1, Ease.Linear, colorful, color, roomIndex, reverse: false),
                beat
            );
    }

    /// <summary>The same at once: each word at its own height, in its own size and time.</summary>
    public static void RunScrollyTextCluster(string text, float speed, Ease ease, bool colorful, Color? color, int roomIndex, bool reverse)
    {
        // Of more words, the first ones would turn back before anybody has seen them.
        if (ZVScrollyText.AllJustSent)
            return;
        for (var i = 0; i < ClusterTexts; i++)
        {
            var beats = (Random.Shared.NextSingle() * 1.5f + 0.5f) / speed;
            var word = ZVScrollyText.Create().Setup(text, ZVHeight / 2, beats, ease, ZVHeight, 2, colorful, color, roomIndex, reverse);
            word.textMesh.fontSize = ClusterTextSize;
            word.Run();
        }
    }

    public ZVScrollyText CreateScrollyText(
        string text,
        float y,
        float beatsToTravel,
        Ease ease,
        float randomOffset,
        float randomScale,
        bool randomColors,
        Color? color,
        int roomIndex
    ) =>
        ZVScrollyText
            .Create()
            .Setup(text, y, beatsToTravel, ease, randomOffset, randomScale, randomColors, color, roomIndex, reverse: false);
}
