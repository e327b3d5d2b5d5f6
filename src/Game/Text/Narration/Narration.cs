using System.Globalization;
using System.Text;

namespace Zomvara;

/// <summary>
/// Speaks for players who don't see the screen. Callers compose a message piece by piece; a message about navigation interrupts, all others
/// wait in a queue and are spoken one after the other.
/// </summary>
public sealed class Narration : ZVBase
{
    private const string Feedback = "InterfaceSoundsParent";

    // How long a usual voice needs for a text. Its bytes in UTF-8 are counted, because a Chinese character takes longer than a letter.
    private const double SecondsPerMessage = 0.8;
    private const double SecondsPerByte = 0.05;

    public static Narration? instance;

    /// <summary>While this is true, F6, F7 and F8 don't switch narration.</summary>
    public static bool lockToggleHotkeys;
    public NarrationData data = new();
    public NarrationHandler narrationHandler = null!;

    private readonly PatientAnnouncer patients = new();

    private List<(NarrationCategory Category, string Text)> messages = [];
    private bool isEnabled;
    private bool navigationMessagesEnabled = true;
    private string currentSpeech = "";
    private string instructionSpeech = "";
    private string lastNonInstructionSpeech = "";
    private ElementType lastElementType;
    private int cachedItemsLength;
    private bool firstCheckToSAPI;

    /// <summary>The unscaled time at which the voice has probably said all that it was given.</summary>
    private double quietAt;

    public static string ShortPause => ZVString.Get("narration.shortPause");
    public static string ShortPause1 => ZVString.Get("narration.shortPause1");
    public static string ShortPause2 => ZVString.Get("narration.shortPause2");
    public static string LongPause => ZVString.Get("narration.longPause");
    public static string LongPause1 => ZVString.Get("narration.longPause1");
    public static string LongPause2 => ZVString.Get("narration.longPause2");

    public static bool IsAvailable => scnBase.isDesktop;
    public static bool IsEnabled => instance.Exists() && instance.isEnabled;

    /// <summary>True while a message is being spoken or waits in the queue. Some voices don't tell, so their time is estimated too.</summary>
    public static bool IsBusy =>
        IsEnabled && (instance!.messages.Count > 0 || instance.narrationHandler.IsSpeaking || Time.unscaledTime < instance.quietAt);

    /// <summary>True when the player wants to hear every text of custom levels, whatever the level sets.</summary>
    public static bool SpeaksAllOfLevel =>
        Persistence.GetForceNarrateCustomLevels() && scnGame.levelToLoadSource == LevelSource.ExternalPath;

    internal static void ResetStatics()
    {
        instance = null;
        lockToggleHotkeys = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (instance.Exists())
        {
            gameObject.Destroy();
            return;
        }
        instance = this;
        narrationHandler = new NarrationHandler_Default();
        gameObject.SurviveSceneLoads();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsAvailable)
            return;
        if (!firstCheckToSAPI)
        {
            firstCheckToSAPI = true;
            ToggleSAPI(Persistence.GetForceSAPINarration());
        }
        if (Engine.Input.GetKeyDown(Key.F8) && !lockToggleHotkeys)
            ToggleNarration();
        if (!isEnabled)
            return;
        ReadKeys();
        if (messages.Count == 0 || narrationHandler.IsSpeaking)
            return;
        // The text leaves the queue first, or one that can't be spoken would be tried in every frame.
        var next = messages[0];
        messages.RemoveAt(0);
        Speak(next.Text);
    }

    // What others call

    public static void Say(
        string speech,
        NarrationCategory category,
        bool flipCategoryQueueBehaviour = false,
        params NarrationActionName[] actions
    ) => Say(speech, category, -1, -1, ElementType.None, null, null, flipCategoryQueueBehaviour, actions);

    /// <summary>
    /// Adds a text to the current message and speaks the message: at once for navigation, else when the queue reaches it.
    /// </summary>
    public static void Say(
        string speech,
        NarrationCategory category,
        int itemIndex,
        int itemsLength,
        ElementType elementType,
        object? typeData = null,
        string? description = null,
        bool flipCategoryQueueBehaviour = false,
        params NarrationActionName[] actions
    )
    {
        if (instance.Exists())
            instance.SayNow(
                speech,
                category,
                itemIndex,
                itemsLength,
                elementType,
                typeData,
                description,
                flipCategoryQueueBehaviour,
                actions
            );
    }

    public static void Set(string speech, ElementType elementType, int itemsLength) => Set(speech, -1, itemsLength, elementType);

    /// <summary>Begins the next message with a text, such as the title of a screen.</summary>
    public static void Set(
        string speech,
        int itemIndex,
        int itemsLength,
        ElementType elementType,
        object? typeData = null,
        string? description = null,
        bool isDialogue = false
    )
    {
        if (instance.Exists() && instance.narrationHandler.IsEnabled)
            instance.Compose(speech, itemIndex, itemsLength, elementType, typeData, description, isDialogue);
    }

    /// <summary>Sets what F1 says: the text, then the keys of the actions.</summary>
    public static void SetInstructions(string speech, params NarrationActionName[] actions)
    {
        if (!instance.Exists())
            return;
        var text = speech;
        var first = true;
        foreach (var name in actions)
        {
            if (Array.Find(instance.data.actions, a => a.actionName == name) is not { } action)
                continue;
            text = (first ? AddPause(text, LongPause) : text + ShortPause) + action.GetNarration();
            first = false;
        }
        instance.instructionSpeech = text;
    }

    /// <summary>Speaks what F1 says, for places where nobody can know that key yet.</summary>
    public static void SayInstructions()
    {
        if (instance.Exists())
            Say(instance.instructionSpeech, NarrationCategory.Instruction);
    }

    public static bool CheckCategoryEnabled(NarrationCategory category) =>
        category switch
        {
            NarrationCategory.Navigation => instance.Exists() && instance.navigationMessagesEnabled,
            NarrationCategory.Description => Persistence.GetNarrateDescriptions(),
            NarrationCategory.Subtitles => Persistence.GetNarrateSubtitles(),
            _ => IsEnabled,
        };

    /// <summary>Drops the message that is being composed. Messages in the queue stay.</summary>
    public static void Clear(bool clearInstructions = false)
    {
        if (!instance.Exists())
            return;
        instance.currentSpeech = "";
        if (clearInstructions)
            instance.instructionSpeech = "";
    }

    public static void Stop()
    {
        if (instance.Exists())
            instance.Silence();
    }

    public static void StopSpeaking()
    {
        Clear(clearInstructions: true);
        Stop();
    }

    public static void ToggleNavigationMessages(bool toggle)
    {
        if (!instance.Exists())
            return;
        instance.navigationMessagesEnabled = toggle;
        if (!toggle)
            instance.RemoveMessages(NarrationCategory.Navigation);
    }

    /// <summary>Applies the saved settings: on or off, rate and volume.</summary>
    public static void LoadNarration(bool feedback)
    {
        if (!instance.Exists())
            return;
        instance.isEnabled = IsAvailable && Persistence.GetNarration();
        EnableHandler(feedback);
        SetSpeed(Persistence.GetSpeechRate());
        SetVolume(Persistence.GetSpeechVolume());
    }

    /// <summary>Turns narration on for this run only. A first start speaks until the player declines.</summary>
    public static void ForceNarrationOn(bool feedback)
    {
        if (!instance.Exists())
            return;
        instance.isEnabled = IsAvailable;
        EnableHandler(false);
    }

    public static void ToggleSAPI(bool enable)
    {
        if (instance.Exists())
            instance.narrationHandler.ToggleSAPI(enable);
    }

    public static void SetSpeed(int speed)
    {
        if (instance.Exists())
            instance.narrationHandler.SetSpeed(speed);
    }

    public static void SetVolume(int volume)
    {
        if (instance.Exists())
            instance.narrationHandler.SetVolume(volume);
    }

    public static void PlayNarrationFeedback(bool enabled) => PlayFeedback(enabled ? "sndNarrationEnabled" : "sndNarrationDisabled");

    public static void InitializeNarrateRowInfo() => instance?.patients.Reset();

    public static void NarrateRowInfo(
        Row? row,
        NarrateInfoType infoType,
        bool soundOnly = false,
        bool narrateSkipBeats = true,
        string? customPattern = null,
        bool skipsUnstable = false,
        ZVPlayer customPlayer = ZVPlayer.AutoDetect,
        int? customRowLength = null
    )
    {
        if (row?.ent?.character is { } character && IsEnabled)
            instance!.patients.Announce(
                row,
                character,
                infoType,
                soundOnly,
                narrateSkipBeats,
                customPattern,
                skipsUnstable,
                customPlayer,
                customRowLength
            );
    }

    // Keys and switches

    private void ReadKeys()
    {
        if (Engine.Input.GetKeyDown(Key.F1))
            SayKeysOfScene();
        if (Engine.Input.GetKeyDown(Key.F5))
            Say(lastNonInstructionSpeech, NarrationCategory.Navigation);
        if (lockToggleHotkeys)
            return;
        if (Engine.Input.GetKeyDown(Key.F6))
            SwitchCategory(NarrationCategory.Description, "Description", "descriptions", Persistence.SetNarrateDescriptions);
        if (Engine.Input.GetKeyDown(Key.F7))
            SwitchCategory(NarrationCategory.Subtitles, "Subtitles", "subtitles", Persistence.SetNarrateSubtitles);
    }

    /// <summary>Speaks the instructions. While a dialogue waits for the player, they begin with its key.</summary>
    private void SayKeysOfScene()
    {
        var ofScene = instructionSpeech;
        var speech = ofScene;
        if (ZVInk.activeDialoguePresent && Array.Find(data.actions, static a => a.actionName == NarrationActionName.ToContinue) is { } next)
        {
            var hint = next.GetNarration();
            if (!ofScene.Contains(hint, StringComparison.Ordinal))
                speech = ofScene.Length == 0 ? hint : hint + ShortPause + ofScene;
        }
        if (speech.Length > 0)
            Say(speech, NarrationCategory.Instruction, flipCategoryQueueBehaviour: true);
        // Any instruction that is said becomes that of the scene, but the dialogue's key matters only now.
        instructionSpeech = ofScene;
    }

    private void ToggleNarration()
    {
        Persistence.SetNarration(!isEnabled);
        LoadNarration(feedback: true);
        if (isEnabled)
            Say(ZVString.Get("narration.enabled"), NarrationCategory.Notification);
    }

    private void SwitchCategory(NarrationCategory category, string soundName, string key, Action<bool> save)
    {
        var on = !CheckCategoryEnabled(category);
        save(on);
        if (!on)
            RemoveMessages(category);
        PlayFeedback($"sndNarration{soundName}{(on ? "Enabled" : "Disabled")}");
        Say(ZVString.Get($"narration.{key}{(on ? "Enabled" : "Disabled")}"), NarrationCategory.Notification);
    }

    private static void EnableHandler(bool feedback)
    {
        Clear();
        Stop();
        if (feedback)
            PlayNarrationFeedback(instance!.isEnabled);
        instance!.narrationHandler.EnableAccessability(instance.isEnabled);
    }

    private static void PlayFeedback(string sound) =>
        scrConductor.PlayImmediately(sound, 1, ZVUtils.GetMixerGroup(Feedback), 1, 0, isBeatSound: false, ignoreListenerPause: true);

    private void RemoveMessages(NarrationCategory category) => messages.RemoveAll(m => m.Category == category);

    // Composing a message

    private void SayNow(
        string speech,
        NarrationCategory category,
        int itemIndex,
        int itemsLength,
        ElementType elementType,
        object? typeData,
        string? description,
        bool flip,
        NarrationActionName[] actions
    )
    {
        // While narration is off, nothing would ever clear the composed text.
        if (!narrationHandler.IsEnabled)
        {
            NoteInstructions(speech, category, actions);
            return;
        }
        var on = CheckCategoryEnabled(category);
        if (on)
            Compose(speech, itemIndex, itemsLength, elementType, typeData, description, category == NarrationCategory.Dialogue);
        NoteInstructions(speech, category, actions);
        if (!on)
            return;
        if (category != NarrationCategory.Instruction)
            lastNonInstructionSpeech = currentSpeech;
        if (category == NarrationCategory.Fallback)
            Log.Warning($"Unimplemented narration category for message: \"{currentSpeech}\"");

        var queue = category != NarrationCategory.Navigation ^ flip;
        if (queue)
            messages.Add((category, currentSpeech));
        else
        {
            messages = [];
            Silence();
            Speak(currentSpeech);
        }
        currentSpeech = "";
    }

    private void Speak(string text)
    {
        narrationHandler.Say(text);
        var seconds = (SecondsPerMessage + SecondsPerByte * Encoding.UTF8.GetByteCount(text)) / Speech.pace;
        quietAt = Math.Max(quietAt, Time.unscaledTime) + seconds;
    }

    private void Silence()
    {
        narrationHandler.Stop();
        quietAt = 0;
    }

    private static void NoteInstructions(string speech, NarrationCategory category, NarrationActionName[] actions)
    {
        if (category == NarrationCategory.Instruction)
            SetInstructions(speech, actions);
        else if (actions.Length > 0)
            SetInstructions("", actions);
    }

    private void Compose(
        string speech,
        int itemIndex,
        int itemsLength,
        ElementType elementType,
        object? typeData,
        string? description,
        bool isDialogue
    )
    {
        if (IsMenuOrList(elementType))
        {
            if (ReportsPosition(forMenu: true))
            {
                // One entry leaves nothing to choose, and would need words of its own in most languages.
                if (itemsLength != 1)
                    speech =
                        AddPause(speech, ShortPause) + ZVString.Get("narration." + elementType).Replace("[itemsLength]", Text(itemsLength));
                cachedItemsLength = itemsLength;
            }
        }
        else
        {
            if (elementType is ElementType.Tab or ElementType.Link or ElementType.Button or ElementType.Inputfield)
                speech = ZVString.Get("narration." + elementType).Replace("[name]", speech);
            if (currentSpeech.Contains("[currentSelection]", StringComparison.Ordinal))
            {
                currentSpeech = currentSpeech.Replace("[currentSelection]", speech);
                speech = "";
            }
        }
        if (elementType == ElementType.Selection)
            speech = AddPause(speech, ShortPause) + typeData;
        if (!string.IsNullOrEmpty(description))
            speech = AddPause(speech, ShortPause) + description;
        if (itemIndex >= 0 && (itemsLength >= 0 || cachedItemsLength >= 0) && ReportsPosition(forMenu: false))
            speech =
                AddPause(speech, ShortPause)
                + ZVString
                    .Get("narration.itemIndex")
                    .Replace("[index]", Text(itemIndex))
                    .Replace("[itemsLength]", Text(itemsLength >= 0 ? itemsLength : cachedItemsLength));
        if (!isDialogue)
            speech = AddPause(speech, LongPause);
        currentSpeech += speech;
        lastElementType = elementType;

        static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Adds a pause unless the text ends with one. If it ends with a pause's sign alone, that pause is completed: "Wait ..." is
    /// spoken as "Wait. ", because a dot that stands alone would be read out.
    /// </summary>
    internal static string AddPause(string speech, string pause)
    {
        if (string.IsNullOrEmpty(speech))
            return speech;
        foreach (var known in (string[])[ShortPause, ShortPause1, ShortPause2, LongPause, LongPause1, LongPause2])
        {
            // In French, a space stands before some of the signs.
            if (known.Trim() is not [var sign, ..])
                continue;
            if (speech.EndsWith(known, StringComparison.Ordinal))
                return speech;
            if (speech.EndsWith(sign))
                return speech.TrimEnd(sign, ' ') + known;
        }
        return speech + pause;
    }

    /// <summary>With the setting "Once", only the first item after a menu's announcement tells its position.</summary>
    private bool ReportsPosition(bool forMenu)
    {
        var setting = scnBase.instance?.reportPosition ?? Persistence.GetOtherMenusReportPosition();
        return setting == ReportPosition.Always || setting == ReportPosition.Once && (forMenu || IsMenuOrList(lastElementType));
    }

    private static bool IsMenuOrList(ElementType type) =>
        type is ElementType.VerticalMenu or ElementType.HorizontalMenu or ElementType.VerticalList or ElementType.HorizontalList;
}
