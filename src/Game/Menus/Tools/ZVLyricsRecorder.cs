/*
 * Plays a song, shows the words that are due at its current time, and adds the time of each press
 * to a growing text. UpdateLyrics puts a chosen file into the lyrics field and picks its song;
 * LoadLyrics splits that text into textSnapshots and timeSnapshots, which belong together by
 * index. OnFrame then records presses, and ShowWords looks up the snapshot for the time of the
 * music. Recorded times go only to the times field; the words follow them once they stand in the
 * lyrics field. Build must have made the controls before OnStart gives them their handlers.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>
/// Times sung words: it plays the song of the scissors and notes the time of every press, ready to be pasted into a file of "Lyrics". No menu
/// leads here: "--scene scnLyricsRecorder" does.
/// </summary>
public sealed class ZVLyricsRecorder : scnBase
{
    private const string SceneName = "scnLyricsRecorder";
    private const string Song = "Music/sndDidUzaBar1";
    private const string DogSong = "Music/sndDiduzaDog";
    private const string OutroSong = "Music/sndDidUzaBar39";
    private const string ln = "\n";
    private const string Folder = "Lyrics/";

    /// <summary>
    /// The dropdown shows these names in this order, and its index is used directly to pick from
    /// this array. The names are paths below the folder of the lyrics.
    /// </summary>
    public static readonly string[] currentFiles =
    [
        .. Singers("Chinese/diduza_lyrics_"),
        .. Singers("diduza_lyrics_"),
        "diduza_dog_lyrics_vuzuz",
        "diduza_dog_lyrics_mrRizodovoz",
        "diduza_dog_lyrics_mrRizodovozInterlude",
    ];

    public InputField times = null!;
    public Dropdown filesList = null!;
    public InputField allLyrics = null!;

    /// <summary>Seconds by which the words come later. What is no number counts as 0.</summary>
    public InputField offset = null!;
    public Text textDisplay = null!;
    public AudioSource music = null!;
    public Button pauseButton = null!;
    public Text seconds = null!;
    public Slider timeSlider = null!;

    /// <summary>For each time, what is seen of its line by then.</summary>
    public List<string> textSnapshots = [];
    /// <summary>
    /// Read from the end by ShowWords, which therefore relies on ascending times.
    /// </summary>
    public List<double> timeSnapshots = [];
    /// <summary>
    /// Starts with the tag that separates words from times, so the finished text can follow the
    /// words and be split by LoadLyrics. OnFrame copies it into the times field, which replaces
    /// anything typed there.
    /// </summary>
    private string tempRecordTimes = LyricsGame.TimesStartTag;

    /// <summary>
    /// While a field has the focus, keys belong to its text: they neither record a time nor leave
    /// the scene with Escape.
    /// </summary>
    private bool isTyping => allLyrics.isFocused || offset.isFocused || times.isFocused;

    internal static void Register() =>
        Scenes.Register(
            SceneName,
            static () =>
            {
                var scene = MenuStage.Make<ZVLyricsRecorder>(SceneName, Theme.Ink);
                scene.Build(MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "Recorder"));
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        allLyrics.onValueChanged = LoadLyrics;
        filesList.onValueChanged = index => UpdateLyrics(currentFiles[index]);
        timeSlider.onValueChanged = SliderValueChanged;
        UpdateLyrics(currentFiles[0]);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Engine.Input.GetKeyDown(Key.Escape) && !isTyping)
            GoToMainMenu();
        // The invariant culture writes a point whatever the system's language, as in 12.5, which
        // is the form LoadLyrics reads back.
        if (ZVInput.anyPlayerPress && !isTyping)
            tempRecordTimes += ln + music.time.ToString("0.####", CultureInfo.InvariantCulture);
        ShowWords();
        // While the mouse button is down, the slider keeps the value it is dragged to instead of
        // jumping back to the song.
        if (!Engine.Input.GetMouseButton(0))
            timeSlider.SetSilently(music.time);
        ((Text)pauseButton.words!).text = music.isPlaying ? "Pause" : "Play";
        // Cut off, not rounded, so the display is never ahead of the song: 1.23456 is shown as
        // 1.2345.
        seconds.text = (Math.Floor(music.time * 10_000) / 10_000).ToString("0.####", CultureInfo.InvariantCulture);
        if (times.text != tempRecordTimes)
            times.text = tempRecordTimes;
    }

    /// <summary>The words of a file and its times, as one text.</summary>
    public static string LoadLyricsAsset(string filename) =>
        LyricsGame.WordsOf(filename) + ln + LyricsGame.TimesStartTag + ln + Resources.LoadText(Folder + filename);

    /// <summary>Shows a file, and takes the song to which it is sung.</summary>
    public void UpdateLyrics(string filename)
    {
        allLyrics.text = LoadLyricsAsset(filename);
        // Called directly, so the snapshots match the new file whether or not setting the text has
        // raised onValueChanged.
        LoadLyrics(allLyrics.text);
        music.Stop();
        music.clip = AudioManager.Instance?.FindOrLoadAudioClip(SongOf(filename));
        // Without a clip the slider has no length, and there is nothing to move through.
        timeSlider.maxValue = music.clip?.Length ?? 0;
    }

    /// <summary>
    /// Runs for each edit of the lyrics field as well as for a new file, so both lists are built
    /// from nothing each time.
    /// </summary>
    public void LoadLyrics(string lyricsText)
    {
        textSnapshots = [];
        timeSnapshots = [];
        // Line endings are made equal first, because the separator and the later splits look for a
        // single line feed.
        var parts = lyricsText.ReplaceLineEndings(ln).Split(LyricsGame.TimesStartTag + ln);
        // The error is only logged and reading goes on. Without the tag, the whole text counts as
        // words and the list of times stays empty.
        if (parts.Length != 2)
            Log.Error("Error parsing lyrics file");
        foreach (var line in parts[0].TrimEnd('\n').Split(ln))
        {
            // Starts empty for each line and grows by one piece at a time: the pieces "a", "b" and
            // "c" give the snapshots "a", "ab" and "abc".
            var shown = "";
            foreach (var piece in LyricsGame.SplitLyricsLines(line, useLinebreak: false))
                textSnapshots.Add(shown += piece);
        }
        // Lines that are no number, such as an empty last one, are left out and take no index.
        foreach (var time in parts.ElementAtOrDefault(1)?.Split(ln) ?? [])
            if (double.TryParse(time, CultureInfo.InvariantCulture, out var at))
                timeSnapshots.Add(at);
    }

    /// <summary>Only the mouse moves the song. Otherwise the slider follows it.</summary>
    public void SliderValueChanged(float value)
    {
        if (Engine.Input.GetMouseButton(0))
            music.time = value;
    }

    public void PlayPause()
    {
        if (music.isPlaying)
        {
            music.Pause();
            return;
        }
        music.UnPause();
        // A song that was moved before its first start, or that is over, has no pause to end.
        if (!music.isPlaying)
            music.Play();
    }

    private static IEnumerable<string> Singers(string start) =>
        "vuzuz mrRizodovoz mrsRizodovoz politician mrRizodovozInterlude vuzuzInterlude vuzuzCoda vuzuzOutro zirOutro"
            .Split(' ')
            .Select(singer => start + singer);

    private static string SongOf(string filename)
    {
        // Asked first, so that a name with "_dog_" gets the dog's song whatever its ending is.
        if (filename.Contains("_dog_", StringComparison.Ordinal))
            return DogSong;
        return filename.EndsWith("Outro", StringComparison.Ordinal) ? OutroSong : Song;
    }

    private void ShowWords()
    {
        var late = double.TryParse(offset.text, CultureInfo.InvariantCulture, out var typed) ? typed : 0;
        // Goes from the latest time back to the first one that has passed. Only indices that exist
        // in both lists are tried. With the times 1 and 2.5, an offset of 0.5 and the music at
        // 2.8, the second is due at 3 and is skipped, and the first, due at 1.5, is shown.
        for (var i = Math.Min(timeSnapshots.Count, textSnapshots.Count) - 1; i >= 0; i--)
        {
            if (timeSnapshots[i] + late >= music.time)
                continue;
            // The time in brackets is the one from the file, without the offset.
            textDisplay.text =
                $"{textSnapshots[i]}  <color=yellow>({timeSnapshots[i].ToString("0.####", CultureInfo.InvariantCulture)})</color>";
            return;
        }
        // Reached before the first time is due, or when there are no pairs at all.
        textDisplay.text = "";
    }

    private void Build(Transform page)
    {
        music = gameObject.AddComponent<AudioSource>();
        music.outputGroup = ZVUtils.GetMixerGroup(MixerPath.Music);
        filesList = UI.Dropdown(page, "Files", currentFiles);
        filesList.rectTransform.Put(TextAnchor.UpperLeft, 8, -8, 210, UI.FieldHeight);
        offset = UI.Field(page, "Offset", "0", "Offset");
        offset.rectTransform.Put(TextAnchor.UpperLeft, 224, -8, 44, UI.FieldHeight);
        seconds = MenuWords.Make(page, "Seconds", 276, 12, 68, Theme.Yellow, TextAnchor.MiddleRight);
        allLyrics = UI.Field(page, "Lyrics", lines: LineType.MultiLineNewline);
        allLyrics.rectTransform.Put(TextAnchor.UpperLeft, 8, -28, 260, 112);
        times = UI.Field(page, "Times", lines: LineType.MultiLineNewline);
        times.rectTransform.Put(TextAnchor.UpperLeft, 274, -28, 70, 112);
        textDisplay = MenuWords.Make(page, "Words", 8, 148, 336, Theme.Paper);
        pauseButton = UI.Button(page, "Play", PlayPause);
        // Presses are there to record times here, so the button is kept out of the selection. The
        // same holds for the slider.
        pauseButton.canBeSelected = false;
        pauseButton.rectTransform.Put(TextAnchor.UpperLeft, 8, -168, 60, UI.ButtonHeight);
        timeSlider = UI.Slider(page, "Time", 0, 1, 0);
        timeSlider.canBeSelected = false;
        timeSlider.rectTransform.Put(TextAnchor.UpperLeft, 76, -172, 268, 15);
    }
}
