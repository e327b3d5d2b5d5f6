/*
 * Builds a panel of buttons that change stored settings, and a text that shows some of them. The
 * panel starts inactive and its value buttons start blank, since nothing in the class calls
 * Refresh: whoever shows the panel has to. Most buttons store their change and then go to the
 * level select of the expo, while those for the dialogue folder stay here, so their label is old
 * until the next Refresh.
 */
namespace Zomvara;

/// <summary>What the developers at a stand can change while they hold Tab.</summary>
public sealed class ExpoSettings : ZVBase
{
    private const float ButtonWidth = 150;
    private const float RowHeight = 18;

    private static readonly SystemLanguage[] languages =
    [
        SystemLanguage.ChineseTraditional,
        SystemLanguage.ChineseSimplified,
        SystemLanguage.English,
        SystemLanguage.Spanish,
        SystemLanguage.Korean,
        SystemLanguage.Japanese,
    ];

    private Text debugText = null!;
    private Button dialogueFolder = null!;
    private Button switchFlag = null!;
    private Button customButtonFlag = null!;
    /// <summary>
    /// Counts the buttons in the right column, so that Add can place the next one below.
    /// </summary>
    private int rows;

    public static ExpoSettings Make(Transform canvas) =>
        GameObject.Assemble(() =>
        {
            var panel = UI.Panel(canvas, "ExpoSettings");
            // The texts of the debug mode lie above it.
            panel.rectTransform.Fill(8, 8, 8, 26);
            panel.gameObject.SetActive(false);
            return panel.gameObject.AddComponent<ExpoSettings>(static settings => settings.Build());
        });

    /// <summary>Writes the current values into the texts.</summary>
    public void Refresh()
    {
        debugText.text =
            $"Keys:\n\n- FlipXJoyCon (ctrl-j): {Preferences.GetInt(ShowMenu.JoyconXFlipKey, 1)}"
            + $"\n- PlayerSwap (ctrl-k) = {ZVInput.switchJoyConPlayers}"
            + $"\n- p1.index = {ZVInput.p1?.schemeIndex}\n- p2.index = {ZVInput.p2?.schemeIndex}";
        // An empty path stands for the internal dialogues, which is what
        // CancelCustomDialogueFolder stores.
        var folder = Persistence.GetCustomDialogueFolder();
        Write(dialogueFolder, "Dialogues: " + (folder.Length > 0 ? Path.GetFileName(folder) : "internal"));
        Write(switchFlag, "Switch: " + OnOff(Persistence.GetSwitchFlag()));
        Write(customButtonFlag, "CustomButton: " + OnOff(Persistence.GetCustomButtonFlag()));
    }

    public void SetCustomDialogueFolder() => StartRoutine(PickDialogueFolder());

    public void CancelCustomDialogueFolder() => Persistence.SetCustomDialogueFolder("");

    /// <summary>The game then behaves as on the handheld.</summary>
    public void SwitchModeSwitch()
    {
        Persistence.SetSwitchFlag(!Persistence.GetSwitchFlag());
        scnBase.GoToExpoLevelSelect();
    }

    /// <summary>Two large buttons take the place of the keyboard.</summary>
    public void SwitchModeCustomFlag()
    {
        Persistence.SetCustomButtonFlag(!Persistence.GetCustomButtonFlag());
        // Comes after the flag is stored, so that the input is set up with the new value.
        ZVInput.Reinitialize();
        scnBase.GoToExpoLevelSelect();
    }

    public void DeleteSavedData()
    {
        Persistence.DeleteSavedData();
        scnBase.GoToExpoLevelSelect();
    }

    public void UpdateStrings()
    {
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Strings, page: -1);
        scnBase.GoToExpoLevelSelect();
    }

    private static string OnOff(bool on) => on ? "ON" : "OFF";

    /// <summary>
    /// Works only for buttons whose words are a Text; the cast throws for another kind.
    /// </summary>
    private static void Write(Button button, string text) => ((Text)button.words!).text = text;

    private void Build()
    {
        debugText = Text.Make(transform, "DebugText", "", TextAnchor.UpperLeft, Theme.Ink);
        debugText.rectTransform.Put(TextAnchor.UpperLeft, 10, -10, ButtonWidth, 80);
        // The text is empty because Refresh writes it together with the value.
        dialogueFolder = Add("", SetCustomDialogueFolder);
        Add("Internal dialogues", CancelCustomDialogueFolder);
        switchFlag = Add("", SwitchModeSwitch);
        customButtonFlag = Add("", SwitchModeCustomFlag);
        Add("Delete saved data", DeleteSavedData);
        Add("Update strings", UpdateStrings);
        for (var i = 0; i < languages.Length; i++)
        {
            // The copy is needed: the lambda would otherwise share i, which is 6 once the loop is
            // over and lies outside the array.
            var language = languages[i];
            var button = UI.ToolButton(
                transform,
                ZVString.GetNativeLanguageName(language),
                () => scnExpoMenu.SwitchLanguageAndRestart(language)
            );
            // Two columns, filled row by row. Language 3 stands in column 1 and row 1, at x = 10 +
            // 74 = 84 and y = -94 - 18 = -112.
            button.rectTransform.Put(TextAnchor.UpperLeft, 10 + i % 2 * 74, -94 - i / 2 * RowHeight, 70, 16);
        }
    }

    private Button Add(string text, Action action)
    {
        var button = UI.ToolButton(transform, text, action);
        // The third button finds rows at 2 and lands at y = -10 - 36 = -46. The order of the calls
        // in Build is therefore the order on the panel.
        button.rectTransform.Put(TextAnchor.UpperLeft, 172, -10 - rows++ * RowHeight, ButtonWidth, 16);
        return button;
    }

    /// <summary>
    /// Waits over several frames while the dialog is open. If it ends without a path, the folder
    /// chosen earlier stays.
    /// </summary>
    private static IEnumerator<Wait> PickDialogueFolder()
    {
        var dialog = FileDialog.OpenFolder("Open Dialogues Folder");
        yield return Wait.Until(() => dialog.isDone);
        if (dialog.path is { } folder)
            Persistence.SetCustomDialogueFolder(folder);
    }
}
