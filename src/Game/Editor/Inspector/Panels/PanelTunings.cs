/*
 * Adapts inspector panels to the event they show, and corrects events after an edit. Two tables
 * hold the rules by event type: BeforeShowing runs the one in shows, which sets options, bounds
 * and units of controls, and Save runs the one in settles, which compares the event with a copy
 * from before the edit. Types without an entry pass through unchanged. The tables often work in
 * pairs: where shows offers fewer choices for some value, settles replaces a choice that is no
 * longer offered, so a change to one usually needs the same change in the other.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// Controls whose choices depend on other values of the event, and values that follow from a changed one. The panels of all other types need
/// none.
/// </summary>
internal static class PanelTunings
{
    /// <summary>
    /// Limit for a squared distance: colours count as the same when they are less than about
    /// 0.00001 apart.
    /// </summary>
    private const float Same = 1e-10f;
    /// <summary>
    /// Bloom's intensity is held between -5 and 5, see SettleEffect.
    /// </summary>
    private const float MostBloom = 5;

    /// <summary>
    /// The order matters: a single hand is offered the first two, both hands all four.
    /// </summary>
    private static readonly HandAction[] handActions = [HandAction.Show, HandAction.Hide, HandAction.Raise, HandAction.Lower];
    /// <summary>
    /// The order matters: Full must stay last, because it is cut off for rows that aren't made
    /// visible.
    /// </summary>
    private static readonly TransitionType[] transitions = [TransitionType.Smooth, TransitionType.Instant, TransitionType.Full];

    /// <summary>Run before a panel shows an event.</summary>
    private static readonly Dictionary<LevelEventType, Action<InspectorPanel, LevelEvent_Base>> shows = new()
    {
        [LevelEventType.AddClassicBeat] = Show<LevelEvent_AddClassicBeat>(
            static (panel, beat) =>
            {
                var swing = panel.Control<PropertyControl_Slider>("swing");
                // The upper bound follows the length of the beat: a tick of 0.5 allows a swing
                // from 0 to 1.
                swing.UpdateBounds(0, 2 * beat.tick);
                // Runs at each showing, so the component is added only if the slider doesn't have
                // it yet.
                swing.slider.gameObject.GetOrAddComponent<SwingMarks>();
                SnapToGrid(panel, "swing");
            }
        ),
        [LevelEventType.SetRowXs] = static (panel, _) => SnapToGrid(panel, "syncoSwing"),
        [LevelEventType.HideRow] = Show<LevelEvent_HideRow>(
            static (panel, hide) =>
                panel
                    .Control<PropertyControl_ToggleGroup>("transition")
                    .SetToggleOptions(transitions[..(hide.show == RowVisibilityMode.Visible ? 3 : 2)])
        ),
        [LevelEventType.ShowHands] = Show<LevelEvent_ShowHands>(
            static (panel, hands) =>
                panel.Control<PropertyControl_ToggleGroup>("action").SetToggleOptions(handActions[..(hands.hand == Hand.Both ? 4 : 2)])
        ),
        [LevelEventType.SayReadyGetSetGo] = Show<LevelEvent_SayReadyGetSetGo>(
            static (panel, words) =>
                panel.Control<PropertyControl_InputField>("tick").inputField.interactable = words.EnableIfPhraseHasTick()
        ),
        [LevelEventType.PlaySound] = Show<LevelEvent_PlaySound>(
            static (panel, sound) => panel.Control<PropertyControl_Sound>("sound").soundInput.mixerPath = "Custom" + sound.customSoundType
        ),
        [LevelEventType.SetCountingSound] = Show<LevelEvent_SetCountingSound>(
            static (panel, counting) =>
            {
                // The voices depend on the row, so the list is built anew at each showing. Custom
                // is added by hand at its end.
                panel
                    .Control<PropertyControl_Dropdown>("voiceSource")
                    .SetDropdownOptions(
                        [
                            .. PropertyControl_SetCountingSound.VoicesFor(counting.row).Select(static voice => voice.ToString()),
                            nameof(CountingVoiceSource.Custom),
                        ],
                        localize: true
                    );
                SnapToGrid(panel, "subdivOffset");
            }
        ),
        [LevelEventType.PlayExpression] = Show<LevelEvent_PlayExpression>(
            static (panel, expression) =>
                panel.Control<PropertyControl_CharacterPicker>("expression").includeNoneOption = expression.replace
        ),
        [LevelEventType.MaskRoom] = static (panel, _) =>
            panel.Control<PropertyControl_Dropdown>("sourceRoom").SetDropdownOptions(RoomChoices.Names, localize: false),
        [LevelEventType.SetWindowContent] = static (panel, _) =>
            panel.Control<PropertyControl_Dropdown>("roomIndex").SetDropdownOptions(RoomChoices.Names, localize: false),
        [LevelEventType.SetTheme] = Show<LevelEvent_SetTheme>(ShowTheme),
        [LevelEventType.SetVFXPreset] = Show<LevelEvent_SetVFXPreset>(
            static (panel, effect) =>
            {
                var presets = panel.Control<PropertyControl_Dropdown>("preset");
                // Enum.Parse throws for a text that isn't a preset. The options come from
                // OfferedPresets, which writes the names of the enum, so they can be read back.
                presets.isLegacy = static preset => ZVEditorConstants.VFXInfos[Enum.Parse<ZVThemeFX>(preset)].legacy;
                presets.SetDropdownOptions(OfferedPresets(), localize: true);
                // A colour that is switched on is at first the effect's own.
                panel
                    .Control<PropertyControl_Color>("color")
                    .SetToggleOnValue((ColorOrPalette)(effect.presetInfo.defaultColor ?? Color.white));
            }
        ),
        [LevelEventType.ShakeScreenCustom] = Show<LevelEvent_ShakeScreenCustom>(static (panel, shake) => ShowUnit(panel, shake.useBeats)),
        [LevelEventType.ShowStatusSign] = Show<LevelEvent_ShowStatusSign>(static (panel, sign) => ShowUnit(panel, sign.useBeats)),
    };

    /// <summary>Run after a panel has written an edit into an event. They get the event as it was before, too.</summary>
    private static readonly Dictionary<LevelEventType, Action<LevelEvent_Base, LevelEvent_Base>> settles = new()
    {
        [LevelEventType.AddClassicBeat] = Settle<LevelEvent_AddClassicBeat>(
            static (before, beat) =>
            {
                // A shorter beat has less room for the swing.
                if (beat.tick != before.tick)
                    beat.Validate();
            }
        ),
        [LevelEventType.HideRow] = Settle<LevelEvent_HideRow>(
            static (_, hide) =>
            {
                // Full is offered only for visible rows. An event that had it while its row was
                // shown gets Smooth when the author changes that.
                if (hide.show != RowVisibilityMode.Visible && hide.transition == TransitionType.Full)
                    hide.transition = TransitionType.Smooth;
            }
        ),
        [LevelEventType.ShowHands] = Settle<LevelEvent_ShowHands>(
            static (_, hands) =>
            {
                // The pattern reads as "Raise or Lower", and both need the first condition too.
                // These two are offered only for both hands, so a change to one hand turns them
                // into Show.
                if (hands.hand != Hand.Both && hands.action is HandAction.Raise or HandAction.Lower)
                    hands.action = HandAction.Show;
            }
        ),
        [LevelEventType.PlayExpression] = Settle<LevelEvent_PlayExpression>(
            static (_, expression) =>
            {
                // The picker offers no empty choice unless replace is on, so switching it off must
                // put an expression in place of an empty one.
                if (!expression.replace && string.IsNullOrEmpty(expression.expression))
                    expression.expression = GC.NeutralExpression;
            }
        ),
        [LevelEventType.TintRows] = Settle<LevelEvent_TintRows>(
            static (_, tint) =>
            {
                // What is for one row has no rooms. For all rows, it is at first for every room.
                if (tint.row != LevelEvent_Base.AllRows || tint.roomsUsage != RoomsUsage.NotUsed)
                    return;
                // Reached only while the event has no use of rooms, so a later edit of a tint that
                // already has rooms doesn't reset them.
                tint.UpdateRoomsUsage();
                tint.room = ZVEditorConstants.OnTopIndex;
            }
        ),
        [LevelEventType.SetTheme] = Settle<LevelEvent_SetTheme>(SettleTheme),
        [LevelEventType.SetVFXPreset] = Settle<LevelEvent_SetVFXPreset>(SettleEffect),
    };

    /// <summary>
    /// Must run at each showing, not once per panel, since the options depend on the values of the
    /// event.
    /// </summary>
    public static void BeforeShowing(InspectorPanel panel, LevelEvent_Base levelEvent) =>
        shows.GetValueOrDefault(levelEvent.type)?.Invoke(panel, levelEvent);

    /// <summary>Saves an edit, and corrects what follows from it.</summary>
    public static void Save(LevelEvent_Base levelEvent, bool isEdited, Action save)
    {
        // Without an edit, or for a type without a rule, save runs alone and no copy is made.
        var settle = isEdited ? settles.GetValueOrDefault(levelEvent.type) : null;
        // The copy has to be taken before save, which writes into this same event. Afterwards the
        // old values would be gone.
        var before = settle is null ? null : levelEvent.Clone();
        save();
        settle?.Invoke(before!, levelEvent);
    }

    /// <summary>
    /// Wraps a rule for one event type so that it fits the table. The cast throws if the key in the
    /// table and T don't belong together.
    /// </summary>
    private static Action<InspectorPanel, LevelEvent_Base> Show<T>(Action<InspectorPanel, T> show)
        where T : LevelEvent_Base => (panel, levelEvent) => show(panel, (T)levelEvent);

    /// <summary>
    /// Like Show, but casts both the copy and the edited event.
    /// </summary>
    private static Action<LevelEvent_Base, LevelEvent_Base> Settle<T>(Action<T, T> settle)
        where T : LevelEvent_Base => (before, after) => settle((T)before, (T)after);

    /// <summary>The slider stops where the timeline has lines.</summary>
    private static void SnapToGrid(InspectorPanel panel, string property) =>
        panel.Control<PropertyControl_Slider>(property).snapInterval = 1f / ZVEditorBase.editor.denominator;

    /// <summary>
    /// With a denominator of 4, the slider moves in steps of 0.25. The value is read at each
    /// showing, so a change of the grid takes effect the next time the panel shows an event.
    /// </summary>
    private static void ShowTheme(InspectorPanel panel, LevelEvent_SetTheme theme)
    {
        if (theme.ThemeHasVariants())
            panel.Control<PropertyControl_ToggleGroup>("variant").SetThemeOptions(theme.preset);
        if (ZVEditorConstants.EditorThemeBounds.TryGetValue(theme.preset, out var bounds))
            panel.Control<PropertyControl_Slider>("positionX").UpdateBounds(bounds.min, bounds.max);
    }

    private static void ShowUnit(InspectorPanel panel, bool isInBeats) =>
        panel.Control<PropertyControl_InputField>("duration").ShowUnit(ZVString.Get(isInBeats ? "editor.beats" : "editor.unit.s"));

    /// <summary>Old effects are offered only in levels that have them.</summary>
    private static string[] OfferedPresets()
    {
        // A legacy preset stays in the list as long as one event of the document uses it, so the
        // dropdown can still name the preset of such an event.
        var used = ZVEditorBase.model.document.EventsOf<LevelEvent_SetVFXPreset>().Select(static effect => effect.preset).ToHashSet();
        return
        [
            .. ZVEditorConstants
                .VFXInfos.Where(info => !info.Value.legacy || used.Contains(info.Key))
                .Select(static info => info.Key.ToString()),
        ];
    }

    /// <summary>Another place may have fewer variants, or scroll less far.</summary>
    private static void SettleTheme(LevelEvent_SetTheme before, LevelEvent_SetTheme after)
    {
        if (before.preset == after.preset)
            return;
        // Variants count from 0, so the last of 3 is 2: a variant of 4 becomes 2, and 1 stays.
        if (ZVEditorConstants.ThemeVariants.TryGetValue(after.preset, out var variants))
            after.variant = Math.Min(after.variant, variants - 1);
        // These are the bounds that ShowTheme gives the slider, so the position stays within its
        // reach. A theme without an entry keeps the position as it is.
        if (ZVEditorConstants.EditorThemeBounds.TryGetValue(after.preset, out var bounds))
            after.positionX = Math.Clamp(after.positionX, bounds.min, bounds.max);
    }

    /// <summary>Another effect brings its own colour, unless the author has chosen one.</summary>
    private static void SettleEffect(LevelEvent_SetVFXPreset before, LevelEvent_SetVFXPreset after)
    {
        // Stands before the return below, so it also holds when only the intensity was edited.
        // Switching to Bloom with 100 gives 5; without an intensity, nothing is set.
        if (after.preset == ZVThemeFX.Bloom && after.intensity is { } strength)
            after.intensity = Math.Clamp(strength, -MostBloom, MostBloom);
        if (before.preset == after.preset)
            return;
        // So little of another effect would hardly be seen.
        if (before.preset == ZVThemeFX.Bloom && after.intensity is not null)
            after.intensity = 100;
        after.UpdateRoomsUsage();
        // True if the old effect had no colour of its own, or if the event's colour equals that
        // colour or is clear. Palette colours are resolved first, so the comparison is between
        // real colours. With an old default of red, a red event takes the new default, while a
        // blue one stays blue. An event without a colour counts as default only if the old effect
        // had none either.
        var isDefault =
            before.presetInfo.defaultColor is not { } old
            || after.color?.ToColor(ZVEditorBase.model.document.colorPalette) is { } shown
                && (IsSame(shown, old) || IsSame(shown, Color.clear));
        // A new effect without a default colour leaves the event's colour alone.
        if (isDefault && after.presetInfo.defaultColor is { } color)
            after.color = color;
    }

    private static bool IsSame(Color a, Color b) => (a.Vector - b.Vector).LengthSquared() < Same;
}
