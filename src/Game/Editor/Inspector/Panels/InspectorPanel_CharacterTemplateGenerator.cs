/*
 * Collects the settings for a new character's files and has a CharacterTemplateGenerator write
 * them. ShowFor must set the target row and open the panel; the fields then write straight into
 * the generator, which holds the state. DoGenerate checks the values and starts the writing as a
 * routine on the editor, and the generator asks back through askToOverwrite and tell. When it
 * ends, OnGenerated opens the target row and loads the new character into it, if the files were
 * saved and the row still exists.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Makes the files of a new character: a copy of a built-in one, or an empty sheet. The row that asked for it gets the character.</summary>
public sealed class InspectorPanel_CharacterTemplateGenerator : FormPanel
{
    private const string Prefix = "editor.CharacterTemplateGenerator.";
    private const int SideWidth = 36;
    private const int MostFrames = 9999;

    private readonly CharacterTemplateGenerator generator = new();
    private InputField sizeX = null!;
    private InputField frameCount = null!;
    private Button generateButton = null!;
    private Text error = null!;
    private Routine? generatorCo;

    /// <summary>Begins a character for a row of the level.</summary>
    public static void ShowFor(int row)
    {
        var panel = editor.inspectorPanelManager.Get<InspectorPanel_CharacterTemplateGenerator>();
        // The panel object is shared between calls, so the row must be set anew each time; the
        // result goes to whichever row is stored here.
        panel.generator.targetRow = row;
        ShowPanel(panel, ZVString.Get("editor.CharacterTemplateGenerator"), Tab.Rows);
        panel.Fill();
    }

    protected override void BuildLines()
    {
        generator.askToOverwrite = AskToOverwrite;
        generator.tell = static message => editor.dialog.Tell(message);
        // Custom heads the choices and stands for the empty sheet, so the picker shows words
        // instead of a character. A picked New is stored as Custom too, which leaves a single
        // value to test for.
        CharacterLine(
            "character",
            [Character.Custom, .. ZVEditorConstants.AvailableCharacters],
            picker =>
            {
                picker.SetCharacter(generator.character, null);
                if (generator.character == Character.Custom)
                    picker.ShowText(ZVString.Get(Prefix + "emptySheet"));
            },
            picker => generator.character = picker.character == Character.New ? Character.Custom : picker.character
        ).includesCustomChars = false;
        TextField("name", () => generator.name, SetName);
        error = Message(Theme.Red);
        var size = Line("resolution");
        // Both sides sit on one line, so keeping the field for the width is enough to show or hide
        // the pair.
        sizeX = Side(
            size,
            0,
            () => generator.resolution.x,
            width => generator.resolution = generator.resolution with { x = Math.Min(width, PictureFile.MaxSide) }
        );
        Side(
            size,
            SideWidth + 3,
            () => generator.resolution.y,
            height => generator.resolution = generator.resolution with { y = Math.Min(height, PictureFile.MaxSide) }
        );
        frameCount = Whole("frameCount", () => generator.frameCount, count => generator.frameCount = Math.Min(count, MostFrames));
        generateButton = ButtonLine("generate", DoGenerate);
    }

    protected override void ShowLines()
    {
        // Size and frame count can be chosen only for an empty sheet; with a built-in character to
        // copy, their lines are hidden.
        ShowLine(sizeX, generator.character == Character.Custom);
        ShowLine(frameCount, generator.character == Character.Custom);
        generateButton.interactable = !generator.running;
        ((Text)generateButton.words!).text = ZVString.Get(Prefix + (generator.running ? "generating" : "generate"));
    }

    /// <summary>The values belong to the generator, not to the level.</summary>
    protected override void OnEdited(Action? then, string? sound)
    {
        if (sound is not null)
            LevelEditorPlaySound(sound, defaultGroup);
        SaveEdited();
        Fill();
    }

    protected override void Settle() => generator.ValidateValues();

    /// <summary>The name becomes that of files, so it must be one that a folder can have.</summary>
    private void SetName(string name)
    {
        // Find returns null when no forbidden sign occurs in the name. "a/b" and ".." are refused
        // and the generator keeps its former name, while " Ann " is accepted as "Ann".
        var sign = Array.Find(LevelValidation.InvalidFileNameChars, name.Contains);
        var isRefused = sign is not null || name.Trim() is "." or ".." || name.Contains(Path.DirectorySeparatorChar) || name.Contains('/');
        ShowMessage(error, isRefused ? ZVString.Get(Prefix + "invalidName") : "");
        if (!isRefused)
            generator.name = name.Trim();
    }

    /// <summary>
    /// Makes a bare field without a line of its own, so that two fit side by side, and binds it as
    /// a whole number.
    /// </summary>
    private InputField Side(RectTransform place, float x, Func<int> get, Action<int> set)
    {
        var field = UI.Field<ZVInputField>(place, "Side");
        field.contentType = ContentType.Integer;
        field.rectTransform.Put(Corner.UpperLeft, x, 0, SideWidth, UI.FieldHeight);
        BindField(field, () => TextOf(get()), text => SetWhole(text, set), null);
        return field;
    }

    private void DoGenerate()
    {
        // A run still under way is stopped first, so that two routines do not write at once.
        // Validation comes before the name is checked and the folder is built from it.
        generatorCo?.Stop();
        generator.ValidateValues();
        // The lines of a dialogue find the game's own people first, and would show their faces.
        if (LineTyper.IsInCast(generator.name))
        {
            generator.tell(ZVString.Get(Prefix + "takenName"));
            return;
        }
        // A level without a folder yet puts the files under the custom characters path, in a
        // folder with the character's name.
        var folder = editor.levelFolder ?? Path.Combine(LevelValidation.CustomCharactersPath, generator.name);
        // The panel may be hidden before the files are written.
        generatorCo = editor.StartRoutine(generator.Generate(folder, isSaved => OnGenerated(folder, isSaved)));
        Fill();
    }

    private void OnGenerated(string folder, bool isSaved)
    {
        // Refilled whatever the outcome, so the button is updated after a failure or a refusal as
        // well.
        Fill();
        // The row may have been deleted while the files were written. ElementAtOrDefault gives
        // null for an index out of range instead of throwing.
        if (!isSaved || model.document.rowsData.ElementAtOrDefault(generator.targetRow) is null)
            return;
        // The row's panel is opened on the target row before loading, since the load goes through
        // that panel.
        InspectorPanel_MakeRow.ShowRow(generator.targetRow);
        editor
            .inspectorPanelManager.Get<InspectorPanel_MakeRow>()
            .LoadCustomCharacterFromPath(Path.Combine(folder, generator.name + ".json"));
    }

    /// <summary>
    /// Turns the dialog's callback into a task that the generator can await. Choice 0 overwrites;
    /// escape and the first choice are both 1, cancel, so a hasty key press keeps the files. The
    /// answer is given only from the callback of Hide.
    /// </summary>
    private static Task<bool> AskToOverwrite(IReadOnlyList<string> files)
    {
        var answer = new TaskCompletionSource<bool>();
        editor.dialog.Show(
            ZVString.Get("editor.dialog.overwriteFiles").Replace("[files]", string.Join(", ", files)),
            [ZVString.Get("editor.dialog.overwrite"), ZVString.Get("editor.dialog.cancel")],
            choice => editor.dialog.Hide(() => answer.TrySetResult(choice == 0)),
            onEscape: 1,
            first: 1
        );
        return answer.Task;
    }
}
