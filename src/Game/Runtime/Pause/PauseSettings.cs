/*
 * Describes each settings row as a set of delegates, so that the menu can read, step, show and
 * reset any of them in the same way. PauseSettings.All maps an entry to its PauseSetting, and
 * small factory methods such as Switch, Volume and Choice build the common kinds. A step runs
 * Store to save the value and Changed to bring the running game in line; some rows do both in
 * Store and have no Changed. The delegates take the new value from the row they are given, so the
 * row must hold it before they run.
 */
using System.Globalization;
using Entry = Zomvara.PauseContentName;

namespace Zomvara;

/// <summary>
/// What a row of the settings shows, and what a step to another value does. A row whose value is applied when it is pressed only shows it.
/// </summary>
/// <param name="Read">The value now.</param>
/// <param name="Changed">Lets the running game follow, after a step or "Usual values" has saved another value.</param>
/// <param name="Store">Saves the value, after each step.</param>
/// <param name="Show">The key and the text of values that are shown in their own way.</param>
/// <param name="Choices">What can be chosen, if the value is one of a list.</param>
/// <param name="Reset">Lets the usual value hold again. With "Usual values", a row without this keeps the player's.</param>
public sealed record PauseSetting(
    Func<object?> Read,
    Action<PauseMenuContentData>? Changed = null,
    Action<PauseMenuContentData>? Store = null,
    Func<PauseMenuContentData, (string Key, string Text)>? Show = null,
    PauseChoices? Choices = null,
    Action? Reset = null
);

/// <summary>The values of a row that are chosen from a list. Each has a text of its own.</summary>
/// <param name="TextPrefix">How the keys of the texts begin; the name of the value follows.</param>
public sealed record PauseChoices(string TextPrefix, Func<Array> Values);

/// <summary>All settings of the pause menu.</summary>
public sealed class PauseSettings : ZVClass
{
    /// <summary>
    /// The flash row shows 10% when its value is 0. Only the label is raised: 0 is still what gets
    /// saved, and Vfx.flashIntensity becomes 0 as well.
    /// </summary>
    private const int LeastShownFlash = 10;
    /// <summary>
    /// The speech rate at which the row shows the system text instead of a number.
    /// </summary>
    private const int SystemSpeechRate = 0;
    /// <summary>
    /// The same for the speech volume. It is 11 and not 0, so a volume of 0 is still shown as a
    /// plain number.
    /// </summary>
    private const int SystemSpeechVolume = 11;

    /// <summary>
    /// The volumes that go back to their usual values when the player turns the extra volume rows
    /// off. A volume left out of this list would keep the player's value while the switch is off.
    /// </summary>
    private static readonly Setting<int>[] moreVolumes =
    [
        Persistence.beatsoundsVolume,
        Persistence.hitsoundsVolume,
        Persistence.countingVoiceVolume,
        Persistence.cuesoundsVolume,
        Persistence.feedbackVolume,
    ];

    /// <summary>
    /// Built once, when the class is first used. Reset delegates such as
    /// Persistence.flashIntensity.Reset are bound to the setting objects that exist at that moment.
    /// A second line for the same entry would replace the first without an error. Rows in percent
    /// hold whole numbers, which Changed turns into factors: a panning strength of 50 becomes 0.5,
    /// and a pitch variance of 30 becomes a multiplier of 1 - 0.3 = 0.7. FrameOffsets and
    /// ErrorMargins flip a flag in GC instead of setting it, so their Changed must run once for
    /// each real change.
    /// </summary>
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
            static row => Percent(row.currentIndex == 0 ? LeastShownFlash : row.currentIndex),
            Reset: Persistence.flashIntensity.Reset
        ),
        [Entry.ReducedFlash] = Switch(
            Persistence.reducedFlash,
            static on =>
            {
                // Without a running game there is no scene to tell; the value has its place in the
                // saved setting either way.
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
        [Entry.Volume] = Volume(static () => scrGameManager.volume, static v => scrGameManager.volume = v, Persistence.globalVolume),
        [Entry.MusicVolume] = Volume(
            static () => scrGameManager.musicVolume,
            static v => scrGameManager.musicVolume = v,
            Persistence.musicVolume
        ),
        [Entry.GameplayVolume] = Volume(
            static () => scrGameManager.gameplayVolume,
            static v => scrGameManager.gameplayVolume = v,
            Persistence.gameplayVolume
        ),
        [Entry.BeatsoundsVolume] = Volume(
            static () => scrGameManager.beatsoundsVolume,
            static v => scrGameManager.beatsoundsVolume = v,
            Persistence.beatsoundsVolume
        ),
        [Entry.HitsoundsVolume] = Volume(
            static () => scrGameManager.hitsoundsVolume,
            static v => scrGameManager.hitsoundsVolume = v,
            Persistence.hitsoundsVolume
        ),
        [Entry.CountingVoiceVolume] = Volume(
            static () => scrGameManager.countingVoiceVolume,
            static v => scrGameManager.countingVoiceVolume = v,
            Persistence.countingVoiceVolume
        ),
        [Entry.CuesoundsVolume] = Volume(
            static () => scrGameManager.cuesoundsVolume,
            static v => scrGameManager.cuesoundsVolume = v,
            Persistence.cuesoundsVolume
        ),
        [Entry.FeedbackVolume] = Volume(
            static () => scrGameManager.feedbackVolume,
            static v => scrGameManager.feedbackVolume = v,
            Persistence.feedbackVolume
        ),
        [Entry.InterfaceVolume] = Volume(
            static () => scrGameManager.interfaceVolume,
            static v => scrGameManager.interfaceVolume = v,
            Persistence.interfaceVolume
        ),
        [Entry.DialogueVolume] = Volume(
            static () => scrGameManager.dialogueVolume,
            static v => scrGameManager.dialogueVolume = v,
            Persistence.dialogueVolume
        ),
        [Entry.AmbienceVolume] = Volume(
            static () => scrGameManager.ambienceVolume,
            static v => scrGameManager.ambienceVolume = v,
            Persistence.ambienceVolume
        ),
        [Entry.EditorUIVolume] = Volume(
            static () => scrGameManager.levelEditorVolume,
            static v => scrGameManager.levelEditorVolume = v,
            Persistence.levelEditorVolume,
            resets: false
        ),
        [Entry.EnableMoreVolumeSettings] = Switch(Persistence.moreVolumeSettings, ResetMoreVolumes),
        [Entry.MuteInBackground] = Switch(Persistence.muteInBackground, static on => scrGameManager.muteInBackground = on, resets: true),
        [Entry.PanningStrength] = new(
            static () => Persistence.GetPanningStrength(),
            static row => scrConductor.GlobalPanningStrength = row.currentIndex / 100f,
            static row => Persistence.SetPanningStrength(row.currentIndex),
            static row => Percent(row.currentIndex),
            Reset: Persistence.panningStrength.Reset
        ),
        [Entry.PanningStrength2P] = new(
            static () => Persistence.GetPanningStrength2P(),
            static _ => ZVInput.SetPlayerSoundPanning(),
            static row => Persistence.SetPanningStrength2P(row.currentIndex),
            static row => Percent(row.currentIndex),
            Reset: Persistence.panningStrength2P.Reset
        ),
        [Entry.PanningInvert] = Switch(
            Persistence.panningInvert,
            static on => scrConductor.GlobalPanningInvert = on ? -1 : 1,
            resets: true
        ),
        [Entry.BeatsoundPitchVariance] = new(
            static () => Persistence.GetBeatsoundPitchVariance(),
            static row => scrConductor.BeatsoundPitchVarianceMultiplier = 1 - row.currentIndex / 100f,
            static row => Persistence.SetBeatsoundPitchVariance(row.currentIndex),
            static row => Percent(row.currentIndex),
            Reset: Persistence.beatsoundPitchVariance.Reset
        ),
        [Entry.BeatsoundPitchMode] = Switch(
            Persistence.beatsoundPitchMode,
            static on => scrConductor.BeatsoundPitchMode = on,
            resets: true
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
        [Entry.FrameOffsets] = Switch(Persistence.frameOffsets, static _ => GC.showAbsoluteOffsets = !GC.showAbsoluteOffsets),
        [Entry.ErrorMargins] = Switch(Persistence.errorMargins, static _ => GC.d_showMarginsNumerically = !GC.d_showMarginsNumerically),

        // Play
        [Entry.DefibrillatorP1] = DifficultyOf(ZVPlayer.P1, Persistence.GetDefibrillatorP1),
        [Entry.DefibrillatorP2] = DifficultyOf(ZVPlayer.P2, Persistence.GetDefibrillatorP2),
        [Entry.EnableExtraDifficultyOptions] = new(
            static () => Persistence.GetExtraDifficultyOptions(),
            Store: static row => SetExtraDifficultyOptions(row.CurrentBoolValue),
            Reset: ResetExtraDifficultyOptions
        ),
        [Entry.AccessibilityScope] = Choice(Persistence.accessibilityScope, PauseMenuContentData.AccessibilityScopes),
        [Entry.AudibleSkipBeats] = Switch(Persistence.audibleSkipBeats, resets: true),
        // A drum can't be held, whatever this row says.
        [Entry.TapsOnly] = Switch(Persistence.tapsOnly, static on => scnGame.tapsOnly = on || scnGame.drumMode),
        [Entry.DrumMode] = Switch(Persistence.drumMode, SetDrumMode),

        // Narration
        [Entry.Narration] = new(static () => Persistence.GetNarration(), Reset: Persistence.narration.Reset),
        [Entry.NarrationDelayed] = new(static () => Persistence.GetNarration()),
        [Entry.ForceSAPINarration] = new(static () => Persistence.GetForceSAPINarration(), Reset: Persistence.forceSAPINarration.Reset),
        [Entry.LevelSelectReportPosition] = Choice(
            Persistence.levelSelectReportPosition,
            PauseMenuContentData.ReportPositions,
            resets: true
        ),
        [Entry.OtherMenusReportPosition] = Choice(Persistence.otherMenusReportPosition, PauseMenuContentData.ReportPositions, resets: true),
        [Entry.NarrateDescriptions] = Spoken(Persistence.narrateDescriptions, "Description"),
        [Entry.NarrateSubtitles] = Spoken(Persistence.narrateSubtitles, "Subtitles"),
        [Entry.ForceNarrateCustomLevels] = Switch(Persistence.forceNarrateCustomLevels, resets: true),
        [Entry.SpeechRate] = Speech(Persistence.speechRate, Narration.SetSpeed, SystemSpeechRate),
        [Entry.SpeechVolume] = Speech(Persistence.speechVolume, Narration.SetVolume, SystemSpeechVolume),

        // Menus and other programs
        [Entry.ShowStartupWarnings] = Switch(Persistence.showStartupWarnings),
        [Entry.InstantDialogue] = Switch(Persistence.instantDialogue, static on => debugSettings.InstantDialogue = on),
        [Entry.FastMenu] = Switch(Persistence.fastMenu, static on => debugSettings.SkipMenuTransitions = on),
        [Entry.ForceDesktopFeatureSet] = new(static () => Persistence.GetForceDesktopFeatureSet()),
        [Entry.DiscordPresence] = Choice(
            Persistence.discordPresence,
            PauseMenuContentData.DiscordPresences,
            static () => ZVRichPresence.instance?.UpdatePresence()
        ),

        // The editor
        [Entry.EditorAlwaysShowTooltips] = Switch(Persistence.levelEditorAlwaysShowTooltips),
        [Entry.EditorEnableComments] = Switch(Persistence.commentPlaybackEnabled),
        [Entry.EditorEnableUndo] = Switch(
            Persistence.undoEnabled,
            static on =>
            {
                // The editor is touched only in editor mode. Elsewhere the step only saves the
                // setting.
                if (editorMode)
                    editor.undoEnabled = on;
            }
        ),
        [Entry.EditorWindowTab] = new(
            static () => Persistence.GetWindowTabEnabled(),
            Store: static row =>
            {
                // Saved before the editor is called, because TryHideWindowTab is not handed the
                // new value. There is no Reset, so "Usual values" leaves this row alone.
                Persistence.SetWindowTabEnabled(row.CurrentBoolValue);
                if (editorMode)
                    editor.TryHideWindowTab();
            }
        ),
    };

    // Kinds of settings

    private static PauseSetting Switch(Setting<bool> setting, Action<bool>? changed = null, bool resets = false) =>
        new(
            () => setting.value,
            row => changed?.Invoke(row.CurrentBoolValue),
            row => setting.value = row.CurrentBoolValue,
            Reset: resets ? setting.Reset : null
        );

    /// <summary>
    /// Reads the volume from the running game but saves it in the setting, both as the row's whole
    /// number without scaling. The lambda around read is needed because a Func&lt;int&gt; can't
    /// stand in for a Func&lt;object?&gt;: the number has to be boxed. With resets false, "Usual
    /// values" keeps the player's volume.
    /// </summary>
    private static PauseSetting Volume(Func<int> read, Action<int> set, Setting<int> setting, bool resets = true) =>
        new(() => read(), row => set(row.currentIndex), row => setting.value = row.currentIndex, Reset: resets ? setting.Reset : null);

    /// <summary>A choice from all values of an enum, or from some.</summary>
    private static PauseSetting Choice<T>(Setting<T> setting, T[] values, Action? changed = null, bool resets = false)
        where T : struct, Enum =>
        new(
            () => setting.value,
            _ => changed?.Invoke(),
            row => setting.value = values[row.currentIndex],
            Choices: new($"enum.{typeof(T).Name}.", () => values),
            Reset: resets ? setting.Reset : null
        );

    /// <summary>
    /// Used for both WindowMovement and StreamerMode, so the two rows show and change one saved
    /// value. There is no Changed; a step relies on UpdateWindowMovement alone.
    /// </summary>
    private static PauseSetting Movement() =>
        new(
            static () => Persistence.GetWindowMovement(),
            Store: static row => ZVC.UpdateWindowMovement(row.currentWindowMovementValue),
            Choices: new(PauseMenuContentData.windowMovementPrefixKey, static () => PauseMenuContentData.WindowMovements),
            Reset: Persistence.windowMovement.Reset
        );

    /// <summary>
    /// SetDifficulty saves the value and updates the game in one go, so there is no Changed. Reset
    /// is left out too, so "Usual values" never changes how hard the buttons are for a player.
    /// </summary>
    private static PauseSetting DifficultyOf(ZVPlayer player, Func<DefibMode> read) =>
        new(
            () => read(),
            row => SetDifficulty(player, row.currentDefibValue),
            Choices: new(PauseMenuContentData.defibPrefixKey, static () => PauseMenuContentData.OfferedDifficulties)
        );

    /// <summary>
    /// Nothing is saved for a glossary row. Its value reads as 0, whatever was chosen before.
    /// </summary>
    private static PauseSetting Glossary() => new(static () => 0);

    /// <summary>An offset in seconds, which the row changes in milliseconds.</summary>
    private static PauseSetting Offset(Func<float> read, Action<float> set) =>
        new(
            () => (int)MathF.Round(read() * 1000),
            row =>
            {
                set(row.currentIndex / 1000f);
                // Comes after set, so that the new offset is among what is saved. A step to 25
                // sets 0.025 seconds, which Read multiplies and rounds back to 25. Offsets have no
                // Reset and survive "Usual values".
                ZVCalibration.Save();
            },
            Show: static row =>
            {
                // The row counts in milliseconds, so 25 becomes 0.025.
                var seconds = row.currentIndex / 1000f;
                // The invariant culture keeps the point in the key, as in "0.025", on systems that
                // write decimals with a comma.
                return (seconds.ToString(CultureInfo.InvariantCulture), ZVUtils.ToMilliseconds(seconds));
            }
        );

    /// <summary>A switch for a part of narration. It sounds different when it goes on and off.</summary>
    private static PauseSetting Spoken(Setting<bool> setting, string sound) =>
        new(
            () => setting.value,
            Store: row =>
            {
                setting.value = row.CurrentBoolValue;
                // The name is put together from the part and the new state, such as
                // "sndNarrationSubtitlesDisabled", so a new Spoken row needs a pair of sounds
                // named this way. As this is in Store, it sounds after a step but not after a
                // reset.
                scrConductor.PlayImmediatelyIgnoringTimeScale(
                    $"sndNarration{sound}{(row.CurrentBoolValue ? "Enabled" : "Disabled")}",
                    1,
                    ZVUtils.GetMixerGroup(MixerPath.Interface)
                );
            },
            Reset: setting.Reset
        );

    /// <summary>One value leaves it to the player's system how it speaks.</summary>
    private static PauseSetting Speech(Setting<int> setting, Action<int> apply, int systemValue) =>
        new(
            () => setting.value,
            Store: row =>
            {
                // The system value is handed on like any other number: 0 for the rate and 11 for
                // the volume reach Narration unchanged.
                apply(row.currentIndex);
                setting.value = row.currentIndex;
            },
            Show: row =>
            {
                var number = row.currentIndex.ToString(CultureInfo.InvariantCulture);
                // Only the text is replaced; the key stays the number. A speech volume of 11 gives
                // the key "11" with the system text, while 5 gives "5" for both.
                return (number, row.currentIndex == systemValue ? ZVString.Get("pauseMenu.levelDetail.narrationSystemValue") : number);
            },
            Reset: setting.Reset
        );

    /// <summary>
    /// The key has no percent sign: 50 gives "50" and "50%".
    /// </summary>
    private static (string Key, string Text) Percent(int amount)
    {
        var number = amount.ToString(CultureInfo.InvariantCulture);
        return (number, number + "%");
    }

    // Settings with rules of their own

    private static object ReadVSync()
    {
        // A value that nobody has changed would replace the one that another copy of the game has saved.
        if (Persistence.GetVSync() != App.vsync)
            Persistence.SetVSync(App.vsync);
        // The running value wins over the saved one. If false is saved while App.vsync is true,
        // reading the row saves true and returns it, so even showing this row can write to the
        // settings.
        return App.vsync;
    }

    /// <summary>
    /// Sets the difficulty in three places: the static field of scnGame, the saved setting and,
    /// during a game, the player's arm in each room. Both the difficulty rows and
    /// KeepToShownDifficulties go through here, so that the three agree.
    /// </summary>
    private static void SetDifficulty(ZVPlayer player, DefibMode mode)
    {
        // Any player other than P1 is handled as P2.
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
        // Arms exist only in a running game; without one, the field and the saved setting are all
        // there is to change.
        if (game is not { } scene)
            return;
        // The first player has the right arm unless the sides are swapped. P1 gives true != false,
        // so right; swapped, true != true gives left. P2 always gets the other arm.
        var usesRightArm = isFirst != ZVInput.actuallySwapped;
        // The bound is the index of the last room and not a count, so the room on top is included.
        for (var i = 0; i <= scrHandController.OnTopRoomIndex; i++)
        {
            var hands = scene.GetHandControllerFromInt(i);
            (usesRightArm ? hands.rightArm : hands.leftArm).SetDefibMode(mode);
        }
    }

    /// <summary>Without the extra levels of difficulty, the next easiest one is saved for players who had chosen one of them.</summary>
    private static void SetExtraDifficultyOptions(bool on)
    {
        // Must be saved first, because KeepToShownDifficulties reads the saved switch to decide
        // which list holds.
        Persistence.SetExtraDifficultyOptions(on);
        KeepToShownDifficulties();
    }

    /// <summary>The buttons stay as easy as they are. So if a player has one of the extra levels of difficulty, the page goes on offering them.</summary>
    private static void ResetExtraDifficultyOptions()
    {
        // The first option is taken as the easiest, so the list has to start with it, and the
        // values of DefibMode have to rise with the difficulty.
        var easiest = PauseMenuContentData.DefaultDifficultyOptions[0];
        // Both players must be at or above the easiest usual level. If just one of them is below
        // it, the switch stays as it is and neither difficulty is touched.
        if (Persistence.GetDefibrillatorP1() >= easiest && Persistence.GetDefibrillatorP2() >= easiest)
            Persistence.extraDifficultyOptions.Reset();
    }

    /// <summary>A difficulty that the page no longer offers becomes the easiest one that it does.</summary>
    private static void KeepToShownDifficulties()
    {
        // Either list has to begin with its easiest level, since only the first element is looked
        // at.
        var easiest = Persistence.GetExtraDifficultyOptions()
            ? PauseMenuContentData.ExtraDifficultyOptions[0]
            : PauseMenuContentData.DefaultDifficultyOptions[0];
        // Only a level below the easiest is raised; one that is equal or harder stays. Each player
        // is checked alone, and SetDifficulty also updates the arms if a game is running.
        if (Persistence.GetDefibrillatorP1() < easiest)
            SetDifficulty(ZVPlayer.P1, easiest);
        if (Persistence.GetDefibrillatorP2() < easiest)
            SetDifficulty(ZVPlayer.P2, easiest);
    }

    /// <summary>Without volumes for each kind of sound, all kinds are as loud as usual.</summary>
    private static void ResetMoreVolumes(bool on)
    {
        // Turning the extra rows on changes no volume; the player goes on from the present values.
        if (on)
            return;
        foreach (var volume in moreVolumes)
            volume.Reset();
        // Comes after the loop, so that the running game loads the volumes once all of them have
        // been reset.
        scrGameManager.LoadSavedVolumes();
    }

    /// <summary>
    /// Called with the new state after a step of the drum row. Drum mode forces taps only, and the
    /// TapsOnly row applies the same rule from its side, so a change to the rule has to be made in
    /// both places.
    /// </summary>
    private static void SetDrumMode(bool on)
    {
        scnGame.drumMode = on;
        // Asks the saved setting and not scnGame.tapsOnly, which may be true only because of drum
        // mode. Turning drums off thus gives back the player's own choice: true if it was saved as
        // true, otherwise false.
        scnGame.tapsOnly = on || Persistence.GetTapsOnly();
        // The conductor may be missing, for instance outside a level. The call comes last, when
        // both fields already have their new values.
        if (conductor.Exists())
            conductor.SetTimeToSkipCutscenes();
    }
}
