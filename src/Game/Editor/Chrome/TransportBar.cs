using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The buttons that play the level, and what the level is played with: autoplay, the metronome and two players.</summary>
public sealed class TransportBar : ZVEditorBase
{
    /// <summary>Room for "100 bpm"</summary>
    private const int TempoWidth = 44;
    private const int TempoMargin = 1;

    private const int Left = 180;
    private const int Top = -2;
    private const int Step = 19;
    private const int PlayWidth = 26;
    private const float FlashToWhite = 0.7f;

    private (Button Button, string Icon)[] jumps = [];
    private Button play = null!;
    private Image playIcon = null!;
    private Image metronomeIcon = null!;
    private Text place = null!;
    private Text tempo = null!;
    private Button metronome = null!;
    private Image metronomeFlash = null!;
    private Tween? metronomeFlashTween;
    private (int bar, int beat, float bpm) shownPlace;

    public Button autoplay = null!;
    public Image autoplayIcon = null!;
    public Button twoPlayer = null!;
    public bool metronomeActive;

    /// <summary>Where the snap button stands, beside the last one of these.</summary>
    internal int snapX;

    /// <summary>Where the last of its texts ends.</summary>
    internal float right;

    public static TransportBar Make(RectTransform strip) =>
        GameObject.Assemble(() => strip.gameObject.AddComponent<TransportBar>(bar => bar.Build(strip)));

    /// <summary>Switches the clicks on each beat on or off, also those that are already on their way.</summary>
    public void ToggleMetronome()
    {
        metronomeActive = !metronomeActive;
        ZVUtils.SetMixerVolume(MixerParameters.MetronomeClicksVolume, metronomeActive ? 1 : 0);
        LevelEditorPlaySound(metronomeActive ? "sndMetronomeClickHigh" : "sndMetronomeClickLow", MixerPath.LevelEditorActive);
        metronomeFlashTween?.Complete();
        metronomeFlashTween = null;
        metronome.look = metronomeActive ? Theme.ToolOn : Theme.Tool;
    }

    public void ToggleAutoplay()
    {
        debugSettings.Auto = !debugSettings.Auto;
        LevelEditorPlaySound(debugSettings.Auto ? "sndZudaActivate" : "sndZudaDeactivate", MixerPath.LevelEditorZuda);
    }

    /// <summary>The next play is for the other number of players.</summary>
    public void ToggleTwoPlayers()
    {
        GC.twoPlayerMode = !GC.twoPlayerMode;
        editor.tabSections[RowsTabIndex].UpdateUI();
        game?.EnsureSwitchPlayersState();
        if (GC.twoPlayerMode)
        {
            // Each player hears it from their own side.
            var firstSide = ZVInput.persistenceSwapped ? -1 : 1;
            LevelEditorPlaySound("sndTwoPlayersActivateR", MixerPath.LevelEditorActive, pan: firstSide);
            LevelEditorPlaySound("sndTwoPlayersActivateL", MixerPath.LevelEditorActive, pan: -firstSide);
        }
        else
            LevelEditorPlaySound("sndTwoPlayersDeactivate", MixerPath.LevelEditorActive);
        game?.OnChangedPlayerMode();
        editor.preview.MarkOld();
    }

    /// <summary>Leaves out the texts that end after this place, because a narrow window has no room for them.</summary>
    /// <param name="next">The tool after the tempo begins there. A long tempo that would reach it takes a part of the gap before itself.</param>
    internal void FitTexts(float end, float next)
    {
        place.gameObject.SetActive(end > place.rectTransform.anchoredX + place.rectTransform.width);
        tempo.gameObject.SetActive(end > right);
        tempo.rectTransform.SetSize(width: next - TempoMargin - tempo.rectTransform.anchoredX);
        tempo.alignment = tempo.preferredWidth > tempo.rectTransform.width ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft;
    }

    /// <summary>The metronome swings and flashes on each beat.</summary>
    public void OnBeat()
    {
        if (!metronomeActive || !float.IsFinite(conductor.crotchet))
            return;
        var icon = metronomeIcon.rectTransform;
        icon.localScale = icon.localScale with { X = -icon.localScale.X };
        metronomeFlashTween?.Kill();
        metronomeFlash.color = Color.white.WithAlpha(FlashToWhite);
        metronomeFlashTween = metronomeFlash.TweenAlpha(0, conductor.crotchet, new() { unscaled = true, id = GC.NoKillOnReload });
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (editor.xmasSeason)
            metronomeIcon.sprite = Icon("metronomeWinter");
        ZVUtils.SetMixerVolume(MixerParameters.MetronomeClicksVolume, 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var preview = editor.preview;
        play.interactable = !preview.isLoading;
        playIcon.sprite = Icon(preview.isPlaying ? "pause" : "play");
        ShowWhetherOld(preview.playsOldLevel);
        ShowPlace();
    }

    /// <summary>After a pause, an old level goes on as it was. The buttons that load it anew are red then.</summary>
    private void ShowWhetherOld(bool isOld)
    {
        foreach (var (jump, icon) in jumps)
        {
            var image = (Image)jump.words!;
            // Only a light icon takes a colour.
            image.sprite = isOld ? Resources.LoadSprite("UI/ToolsDark", icon) : Icon(icon);
            image.color = isOld ? Theme.Red : Color.white;
        }
    }

    private static Sprite Icon(string name) => Resources.LoadSprite("UI/Tools", name);

    private void Build(RectTransform strip)
    {
        var x = Left;
        var rewind = Next("rewind", editor => editor.RewindButtonClick());
        var previous = Next("previous", editor => editor.PreviousButtonClick());
        play = Next("play", editor => editor.PlayPauseButtonClick(), PlayWidth);
        playIcon = (Image)play.words!;
        play.look = Theme.ToolOn;
        var next = Next("next", editor => editor.NextButtonClick());
        jumps = [(rewind, "rewind"), (previous, "previous"), (next, "next")];
        x += 6;
        autoplay = Next("autoplayOff", editor => editor.AutoplayButtonClick());
        autoplayIcon = (Image)autoplay.words!;
        metronome = Next("metronome", editor => editor.MetronomeButtonClick());
        metronomeIcon = (Image)metronome.words!;
        metronomeFlash = EditorLook.Block(metronome.transform, "Flash", Color.clear);
        metronomeFlash.rectTransform.Fill(1, 1, 1, 1);
        metronomeFlash.catchesPointer = false;
        twoPlayer = Next("players1", editor => editor.TwoPlayerButtonClick());
        strip.gameObject.AddComponent<EditorMascot>(mascot => mascot.Build(this));
        x += 6;
        snapX = x;
        place = Text.Make(strip, "Place", "", TextAnchor.MiddleLeft, Theme.Yellow);
        place.font = Fonts.Bold;
        place.rectTransform.Put(TextAnchor.UpperLeft, x + 44, Top, 34, 18);
        tempo = Text.Make(strip, "Tempo", "", TextAnchor.MiddleLeft, EditorLook.BarLine);
        tempo.rectTransform.Put(TextAnchor.UpperLeft, x + 80, Top, TempoWidth, 18);
        tempo.wrap = false;
        right = x + 80 + TempoWidth;

        Button Next(string icon, Action<scnEditor> run, int width = 17)
        {
            var button = EditorLook.Tool(strip, icon, x, Top, () => run(editor));
            button.rectTransform.Put(TextAnchor.UpperLeft, x, Top, width, 18);
            x += width + Step - 17;
            return button;
        }
    }

    /// <summary>The bar and beat that play now, or from which the next play starts.</summary>
    private void ShowPlace()
    {
        // On the way to the first bar, the song clock still counts from an earlier one.
        var first = Math.Max(1, editor.startBar);
        var isInside = game is { started: true } && conductor.barNumberUpdateOnBar >= first;
        var bar = isInside ? conductor.barNumberUpdateOnBar : first;
        // While the song clock jumps, it can be far from this bar.
        var beat = isInside ? Math.Clamp(1 + (int)conductor.currentBeat, 1, Math.Max(1, conductor.crotchetsPerBarOnBar)) : 1;
        var bpm = isInside ? 60 / conductor.unscaledCrotchet : TempoAt(bar);
        if ((bar, beat, bpm) == shownPlace)
            return;
        shownPlace = (bar, beat, bpm);
        place.text = $"{bar}:{beat}";
        tempo.text = $"{bpm:0.##} bpm";
    }

    private static float TempoAt(int bar)
    {
        var found = 0f;
        foreach (var change in model.grid.setBeatsPerMinuteEvents)
        {
            if (change.bar > bar && found != 0)
                break;
            found = change.beatsPerMinute;
        }
        return found;
    }
}
