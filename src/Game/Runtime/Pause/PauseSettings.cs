using System.Globalization;
using Entry = Zomvara.PauseContentName;

namespace Zomvara;

/// <summary>
/// What a row of the settings shows, and what a step to another value does. A row whose value is applied when it is pressed only shows it.
/// </summary>
/// <param name="Read">The value now.</param>
/// <param name="Changed">Lets the running game follow, after a step that changed the value.</param>
/// <param name="Store">Saves the value, after each step.</param>
/// <param name="Show">The key and the text of values that are shown in their own way.</param>
public sealed record PauseSetting(
    Func<object?> Read,
    Action<PauseMenuContentData>? Changed = null,
    Action<PauseMenuContentData>? Store = null,
    Func<PauseMenuContentData, (string Key, string Text)>? Show = null
);

/// <summary>All settings of the pause menu.</summary>
public sealed class PauseSettings : ZVClass
{
    private const int LeastShownFlash = 10;
    private const int SystemSpeechRate = 0;
    private const int SystemSpeechVolume = 11;

    public static readonly IReadOnlyDictionary<Entry, PauseSetting> All = new Dictionary<Entry, PauseSetting>
    {
        // The picture
        [Entry.Fullscreen] = new(static () => App.window?.mode is not (null or WindowMode.Windowed)),
        [Entry.Resolution] = new(static () => null),
        [Entry.VSync] = new(
            ReadVSync,
            static row => App.vsync = row.CurrentBoolValue,
            static row => Persistence.SetVSync(row.CurrentBoolValue)
        ),
        [Entry.WindowMovement] = Movement(),
        [Entry.StreamerMode] = Movement(),
        [Entry.FlashIntensity] = new(
            static () => Persistence.GetFlashIntensity(),
            static row => Vfx.flashIntensity = row.currentIndex / 100f,
            static row => Persistence.SetFlashIntensity(row.currentIndex),
            static row => Percent(row.currentIndex == 0 ? LeastShownFlash : row.currentIndex)
        ),
        [Entry.ReducedFlash] = Switch(
            Persistence.GetReducedFlash,
            Persistence.SetReducedFlash,
            static on =>
            {
                if (game is { } scene)
                    scene.reducedFlash = on;
            }
        ),
        [Entry.ReducePixelFontUsage] = new(static () => Persistence.GetReducePixelFontUsage()),
        [Entry.InstantReducePixelFontUsage] = new(static () => Persistence.GetReducePixelFontUsage()),

        // Languages
        [Entry.Language] = new(
            static () => null,
            Show: static row => (row.CurrentLanguage.ToString(), ZVString.GetNativeLanguageName(row.CurrentLanguage))
        ),
        [Entry.Voices] = new(static () => null, static row => ZVString.ChangeVoiceLanguage(row.CurrentLanguage)),

        // Sound
        [Entry.Volume] = Volume(static () => scrGameManager.volume, static v => scrGameManager.volume = v, Persistence.SetGlobalVolume),
        [Entry.MusicVolume] = Volume(
            static () => scrGameManager.musicVolume,
            static v => scrGameManager.musicVolume = v,
            Persistence.SetMusicVolume
        ),
        [Entry.GameplayVolume] = Volume(
            static () => scrGameManager.gameplayVolume,
            static v => scrGameManager.gameplayVolume = v,
            Persistence.SetGameplayVolume
        ),
        [Entry.BeatsoundsVolume] = Volume(
            static () => scrGameManager.beatsoundsVolume,
            static v => scrGameManager.beatsoundsVolume = v,
            Persistence.SetBeatsoundsVolume
        ),
        [Entry.HitsoundsVolume] = Volume(
            static () => scrGameManager.hitsoundsVolume,
            static v => scrGameManager.hitsoundsVolume = v,
            Persistence.SetHitsoundsVolume
        ),
        [Entry.CountingVoiceVolume] = Volume(
            static () => scrGameManager.countingVoiceVolume,
            static v => scrGameManager.countingVoiceVolume = v,
            Persistence.SetCountingVoiceVolume
        ),
        [Entry.CuesoundsVolume] = Volume(
            static () => scrGameManager.cuesoundsVolume,
            static v => scrGameManager.cuesoundsVolume = v,
            Persistence.SetCuesoundsVolume
        ),
        [Entry.FeedbackVolume] = Volume(
            static () => scrGameManager.feedbackVolume,
            static v => scrGameManager.feedbackVolume = v,
            Persistence.SetFeedbackVolume
        ),
        [Entry.InterfaceVolume] = Volume(
            static () => scrGameManager.interfaceVolume,
            static v => scrGameManager.interfaceVolume = v,
            Persistence.SetInterfaceVolume
        ),
        [Entry.DialogueVolume] = Volume(
            static () => scrGameManager.dialogueVolume,
            static v => scrGameManager.dialogueVolume = v,
            Persistence.SetDialogueVolume
        ),
        [Entry.AmbienceVolume] = Volume(
            static () => scrGameManager.ambienceVolume,
            static v => scrGameManager.ambienceVolume = v,
            Persistence.SetAmbienceVolume
        ),
        [Entry.EditorUIVolume] = Volume(
            static () => scrGameManager.levelEditorVolume,
            static v => scrGameManager.levelEditorVolume = v,
            Persistence.SetLevelEditorVolume
        ),
        [Entry.MuteInBackground] = Switch(
            Persistence.GetMuteInBackground,
            Persistence.SetMuteInBackground,
            static on => scrGameManager.muteInBackground = on
        ),
        [Entry.PanningStrength] = new(
            static () => Persistence.GetPanningStrength(),
            static row => scrConductor.GlobalPanningStrength = row.currentIndex / 100f,
            static row => Persistence.SetPanningStrength(row.currentIndex),
            static row => Percent(row.currentIndex)
        ),
        [Entry.PanningStrength2P] = new(
            static () => Persistence.GetPanningStrength2P(),
            Store: static row =>
            {
                Persistence.SetPanningStrength2P(row.currentIndex);
                ZVInput.SetPlayerSoundPanning();
            },
            Show: static row => Percent(row.currentIndex)
        ),
        [Entry.PanningInvert] = Switch(
            Persistence.GetPanningInvert,
            Persistence.SetPanningInvert,
            static on => scrConductor.GlobalPanningInvert = on ? -1 : 1
        ),
        [Entry.BeatsoundPitchVariance] = new(
            static () => Persistence.GetBeatsoundPitchVariance(),
            static row => scrConductor.BeatsoundPitchVarianceMultiplier = 1 - row.currentIndex / 100f,
            static row => Persistence.SetBeatsoundPitchVariance(row.currentIndex),
            static row => Percent(row.currentIndex)
        ),
        [Entry.BeatsoundPitchMode] = Switch(
            Persistence.GetBeatsoundPitchMode,
            Persistence.SetBeatsoundPitchMode,
            static on => scrConductor.BeatsoundPitchMode = on
        ),
        [Entry.HeartExplosionsGlossary] = Glossary(),
        [Entry.RowInfoCuesGlossary] = Glossary(),
        [Entry.BeatsoundsGlossary] = Glossary(),
        [Entry.HitsoundsGlossary] = Glossary(),
        [Entry.HeartCracksGlossary] = Glossary(),
        [Entry.ClassicCuesGlossary] = Glossary(),
        [Entry.OneshotCuesGlossary] = Glossary(),

        // Timing
        [Entry.InputOffsetP1] = Offset(static () => ZVCalibration.calibration_i, static v => ZVCalibration.calibration_i = v),
        [Entry.InputOffsetP2] = Offset(
            static () => ZVCalibration.calibration_i_P2_internal,
            static v => ZVCalibration.calibration_i_P2_internal = v
        ),
        [Entry.VisualOffset] = Offset(static () => ZVCalibration.calibration_v, static v => ZVCalibration.calibration_v = v),
        [Entry.FrameOffsets] = Switch(
            Persistence.GetFrameOffsets,
            Persistence.SetFrameOffsets,
            static _ => GC.showAbsoluteOffsets = !GC.showAbsoluteOffsets
        ),
        [Entry.ErrorMargins] = Switch(
            Persistence.GetErrorMargins,
            Persistence.SetErrorMargins,
            static _ => GC.d_showMarginsNumerically = !GC.d_showMarginsNumerically
        ),

        // Play
        [Entry.DefibrillatorP1] = new(
            static () => Persistence.GetDefibrillatorP1(),
            static row => SetDifficulty(ZVPlayer.P1, row.currentDefibValue)
        ),
        [Entry.DefibrillatorP2] = new(
            static () => Persistence.GetDefibrillatorP2(),
            static row => SetDifficulty(ZVPlayer.P2, row.currentDefibValue)
        ),
        [Entry.EnableExtraDifficultyOptions] = Switch(Persistence.GetExtraDifficultyOptions, SetExtraDifficultyOptions),
        [Entry.AccessibilityScope] = new(
            static () => Persistence.GetAccessibilityScope(),
            Store: static row => Persistence.SetAccessibilityScope(row.currentAccessibilityScopeValue)
        ),
        [Entry.AudibleSkipBeats] = Switch(Persistence.GetAudibleSkipBeats, Persistence.SetAudibleSkipBeats),
        [Entry.TapsOnly] = Switch(Persistence.GetTapsOnly, Persistence.SetTapsOnly, static on => scnGame.tapsOnly = on),
        [Entry.DrumMode] = Switch(Persistence.GetDrumMode, Persistence.SetDrumMode, SetDrumMode),

        // Narration
        [Entry.Narration] = new(static () => Persistence.GetNarration()),
        [Entry.NarrationDelayed] = new(static () => Persistence.GetNarration()),
        [Entry.ForceSAPINarration] = new(static () => Persistence.GetForceSAPINarration()),
        [Entry.LevelSelectReportPosition] = new(
            static () => Persistence.GetLevelSelectReportPosition(),
            Store: static row => Persistence.SetLevelSelectReportPosition(row.currentReportPositionValue)
        ),
        [Entry.OtherMenusReportPosition] = new(
            static () => Persistence.GetOtherMenusReportPosition(),
            Store: static row => Persistence.SetOtherMenusReportPosition(row.currentReportPositionValue)
        ),
        [Entry.NarrateDescriptions] = Spoken(Persistence.GetNarrateDescriptions, Persistence.SetNarrateDescriptions, "Description"),
        [Entry.NarrateSubtitles] = Spoken(Persistence.GetNarrateSubtitles, Persistence.SetNarrateSubtitles, "Subtitles"),
        [Entry.ForceNarrateCustomLevels] = Switch(Persistence.GetForceNarrateCustomLevels, Persistence.SetForceNarrateCustomLevels),
        [Entry.SpeechRate] = Speech(Persistence.GetSpeechRate, Persistence.SetSpeechRate, Narration.SetSpeed, SystemSpeechRate),
        [Entry.SpeechVolume] = Speech(Persistence.GetSpeechVolume, Persistence.SetSpeechVolume, Narration.SetVolume, SystemSpeechVolume),

        // Menus and other programs
        [Entry.ShowStartupWarnings] = Switch(Persistence.GetShowStartupWarnings, Persistence.SetShowStartupWarnings),
        [Entry.InstantDialogue] = Switch(
            Persistence.GetInstantDialogue,
            Persistence.SetInstantDialogue,
            static on => debugSettings.InstantDialogue = on
        ),
        [Entry.FastMenu] = Switch(Persistence.GetFastMenu, Persistence.SetFastMenu, static on => debugSettings.SkipMenuTransitions = on),
        [Entry.ForceDesktopFeatureSet] = new(static () => Persistence.GetForceDesktopFeatureSet()),
        [Entry.DiscordPresence] = new(
            static () => Persistence.GetDiscordPresence(),
            Store: static row =>
            {
                Persistence.SetDiscordPresence(row.currentDiscordPresenceValue);
                ZVRichPresence.instance?.UpdatePresence();
            }
        ),

        // The editor
        [Entry.EditorAlwaysShowTooltips] = Switch(
            Persistence.GetLevelEditorAlwaysShowTooltips,
            Persistence.SetLevelEditorAlwaysShowTooltips,
            static on =>
            {
                if (editorMode)
                    editor.alwaysShowTooltips = on;
            }
        ),
        [Entry.EditorEnableComments] = Switch(
            Persistence.GetCommentPlaybackEnabled,
            Persistence.SetCommentPlaybackEnabled,
            static on =>
            {
                if (editorMode)
                    editor.commentPlaybackEnabled = on;
            }
        ),
        [Entry.EditorEnableUndo] = Switch(
            Persistence.GetUndoEnabled,
            Persistence.SetUndoEnabled,
            static on =>
            {
                if (editorMode)
                    editor.undoEnabled = on;
            }
        ),
        [Entry.EditorWindowTab] = Switch(
            Persistence.GetWindowTabEnabled,
            static on =>
            {
                Persistence.SetWindowTabEnabled(on);
                if (editorMode)
                    editor.TryHideWindowTab();
            }
        ),
    };

    // Kinds of settings

    private static PauseSetting Switch(Func<bool> read, Action<bool> store, Action<bool>? changed = null) =>
        new(() => read(), row => changed?.Invoke(row.CurrentBoolValue), row => store(row.CurrentBoolValue));

    private static PauseSetting Volume(Func<int> read, Action<int> set, Action<int> store) =>
        new(() => read(), row => set(row.currentIndex), _ => store(read()));

    private static PauseSetting Movement() =>
        new(static () => Persistence.GetWindowMovement(), Store: static row => ZVC.UpdateWindowMovement(row.currentWindowMovementValue));

    private static PauseSetting Glossary() => new(static () => 0);

    /// <summary>An offset in seconds, which the row changes in milliseconds.</summary>
    private static PauseSetting Offset(Func<float> read, Action<float> set) =>
        new(
            () => (int)MathF.Round(read() * 1000),
            row =>
            {
                set(row.currentIndex / 1000f);
                ZVCalibration.Save();
            },
            Show: static row =>
            {
                var seconds = row.currentIndex / 1000f;
                return (seconds.ToString(CultureInfo.InvariantCulture), ZVUtils.ToMilliseconds(seconds));
            }
        );

    /// <summary>A switch for a part of narration. It sounds different when it goes on and off.</summary>
    private static PauseSetting Spoken(Func<bool> read, Action<bool> store, string sound) =>
        new(
            () => read(),
            Store: row =>
            {
                store(row.CurrentBoolValue);
                scrConductor.PlayImmediatelyIgnoringTimeScale(
                    $"sndNarration{sound}{(row.CurrentBoolValue ? "Enabled" : "Disabled")}",
                    1,
                    ZVUtils.GetMixerGroup(MixerPath.Interface)
                );
            }
        );

    /// <summary>One value leaves it to the player's system how it speaks.</summary>
    private static PauseSetting Speech(Func<int> read, Action<int> store, Action<int> apply, int systemValue) =>
        new(
            () => read(),
            Store: row =>
            {
                apply(row.currentIndex);
                store(row.currentIndex);
            },
            Show: row =>
            {
                var number = row.currentIndex.ToString(CultureInfo.InvariantCulture);
                return (number, row.currentIndex == systemValue ? ZVString.Get("pauseMenu.levelDetail.narrationSystemValue") : number);
            }
        );

    private static (string Key, string Text) Percent(int amount)
    {
        var number = amount.ToString(CultureInfo.InvariantCulture);
        return (number, number + "%");
    }

    // Settings with rules of their own

    private static object ReadVSync()
    {
        Persistence.SetVSync(App.vsync);
        return App.vsync;
    }

    private static void SetDifficulty(ZVPlayer player, DefibMode mode)
    {
        var isFirst = player == ZVPlayer.P1;
        if (isFirst)
        {
            scnGame.p1DefibMode = mode;
            Persistence.SetDefibrillatorP1(mode);
        }
        else
        {
            scnGame.p2DefibMode = mode;
            Persistence.SetDefibrillatorP2(mode);
        }
        if (game is not { } scene)
            return;
        var usesRightArm = isFirst != ZVInput.actuallySwapped;
        for (var i = 0; i <= scrHandController.OnTopRoomIndex; i++)
        {
            var hands = scene.GetHandControllerFromInt(i);
            (usesRightArm ? hands.rightArm : hands.leftArm).SetDefibMode(mode);
        }
    }

    /// <summary>Without the extra levels of difficulty, the next easiest one is saved for players who had chosen one of them.</summary>
    private static void SetExtraDifficultyOptions(bool on)
    {
        Persistence.SetExtraDifficultyOptions(on);
        KeepToShownDifficulties();
    }

    /// <summary>A difficulty that the page no longer offers becomes the easiest one that it does.</summary>
    internal static void KeepToShownDifficulties()
    {
        var easiest = Persistence.GetExtraDifficultyOptions()
            ? PauseMenuContentData.ExtraDifficultyOptions[0]
            : PauseMenuContentData.DefaultDifficultyOptions[0];
        if (Persistence.GetDefibrillatorP1() < easiest)
            SetDifficulty(ZVPlayer.P1, easiest);
        if (Persistence.GetDefibrillatorP2() < easiest)
            SetDifficulty(ZVPlayer.P2, easiest);
    }

    private static void SetDrumMode(bool on)
    {
        scnGame.drumMode = on;
        scnGame.tapsOnly = on || Persistence.GetTapsOnly();
        if (conductor.Exists())
            conductor.SetTimeToSkipCutscenes();
    }
}
