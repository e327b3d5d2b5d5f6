using ZVLevelEditor;

namespace Zomvara;

// The names by which panels, levels and the game's scene reach the parts of the editor.
public sealed partial class scnEditor
{
    // The file.

    public string openedFilePath => files.openedFilePath;
    public string? levelFolder => files.levelFolder;

    /// <summary>Panels show the tags of events in place of their positions.</summary>
    public bool tagFieldMode
    {
        get => model.place.showsTags;
        set => model.place.showsTags = value;
    }

    // The preview.

    public string zvlevelText => preview.zvlevelText;
    public bool playAsSoonItReloads => preview.playAsSoonItReloads;
    public bool scrubbing => preview.scrubbing;
    public bool isPlaying => preview.isPlaying;

    /// <summary>The bar from which the level is played. 0 is the beginning.</summary>
    public int startBar
    {
        get => preview.startBar;
        set => preview.startBar = value;
    }

    public void ReloadGameScene(bool playAsSoonItReloads, bool isNewlyOpenedFile) =>
        preview.ReloadGameScene(playAsSoonItReloads, isNewlyOpenedFile);

    public void ScrubToBar(int bar, bool playAfterScrubbing) => preview.ScrubToBar(bar, playAfterScrubbing);

    public void PlayPauseButtonClick() => preview.PlayPause();

    public void RewindButtonClick() => preview.Rewind();

    public void PreviousButtonClick() => preview.PreviousBar();

    public void NextButtonClick() => preview.NextBar();

    public void PauseIfUnpaused() => preview.PauseIfUnpaused();

    public void FullscreenButtonClick() => view.ToggleFullscreen();

    /// <summary>Questions and popups would lie behind the picture.</summary>
    public void LeaveFullscreen()
    {
        if (view.fullscreen)
            view.ToggleFullscreen();
    }

    /// <summary>Colours are taken from a picture that stands still.</summary>
    public void CancelColorPicking()
    {
        if (pickerUsingCrosshair is ColorPicker)
            pickerUsingCrosshair = null;
    }

    /// <summary>The shape of the desktop that the preview draws for dancing windows.</summary>
    public float currentWindowDanceRatio => view.currentWindowDanceRatio;

    public bool LevelUsesWindowDance => eventControls.Exists(static block => block.levelEvent.usesWindowDance);

    public void BeginTutorial() => tutorial.Begin();

    public void OpenPelloryTutorialWebsite() => App.OpenAddress(EditorTutorial.siteAddress);

    // The inspector.

    public InspectorPanel_LevelSettings levelSettingsPanel => inspectorPanelManager.Get<InspectorPanel_LevelSettings>();

    public void LevelSettingsClick()
    {
        InspectorPanel.ShowPanel(levelSettingsPanel, ZVString.Get("editor.LevelSettings"), Tab.Song);
        levelSettingsPanel.UpdateUI(changeActivePanel: true);
    }

    public InspectorPanel_Conditionals conditionalsPanel => inspectorPanelManager.Get<InspectorPanel_Conditionals>();

    /// <summary>Shows the conditions of the level, to give them to the event of a panel.</summary>
    public void ShowPanelConditionals(InspectorPanel panel) => conditionalsPanel.Open(panel);

    public void AllConditionalsClick() => conditionalsPanel.Open(panel: null);

    public void CalibrationClick() =>
        InspectorPanel.ShowPanel(inspectorPanelManager.Get<InspectorPanel_Calibration>(), ZVString.Get("editor.Calibration"), Tab.Song);

    // The transport bar.

    public void AutoplayButtonClick() => transport.ToggleAutoplay();

    public void MetronomeButtonClick() => transport.ToggleMetronome();

    public void TwoPlayerButtonClick() => transport.ToggleTwoPlayers();

    public EditorMascot mascot => transport.GetComponent<EditorMascot>()!;

    public void ShowZudaHeart() => mascot.ShowZudaHeart();

    /// <summary>The preview calls this on each beat.</summary>
    public void OnBeat() => transport.OnBeat();

    /// <summary>How much the panels at the left and below take from the screen.</summary>
    public System.Numerics.Vector2 uiOffset => new(EditorLook.InspectorWidth, bottomPanel.height + EditorLook.StripHeight);
}
