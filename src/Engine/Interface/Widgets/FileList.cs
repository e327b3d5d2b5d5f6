using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The game's own dialog for files and folders, for systems without one. It lies over everything. Until it is closed, nothing below gets
/// keys and clicks.
/// </summary>
internal sealed class FileList : Component
{
    /// <summary>Above all menus of the game, and below open drop-down lists.</summary>
    private const int Order = 29000;

    private const float MinWidth = 352;

    private const float MinHeight = 198;

    private const float MaxWidth = 440;

    private const float MaxHeight = 300;

    private const float Margin = 8;
    private const float ToolWidth = 17;
    private const float ToolHeight = 18;
    private const float ButtonWidth = 60;
    private const float Gap = 4;

    private static FileList? current;

    private readonly Scene scene = new("Files");
    private readonly FileWords words = FileDialog.Words();
    private readonly PadKeys pads = new();
    private FileDialog dialog = null!;
    private string folder = "";
    private Routine? reading;
    private bool pointerWasSeen;
    private bool textInputIsOn;
    private bool hasInput;

    private Canvas canvas = null!;
    private Popup panel = null!;
    private Popup question = null!;
    private Button replaceButton = null!;
    private Button keepButton = null!;
    private Popup maker = null!;
    private InputField folderField = null!;
    private AnswerDelay delay;

    /// <summary>The question or the list of kinds lay over the dialog, and was closed.</summary>
    private bool hasClosedCover;

    /// <summary>The player has typed or chosen something.</summary>
    private bool isInUse;

    /// <summary>A key of this frame ends the typing of a name, but isn't meant to.</summary>
    private bool keepsTyping;

    /// <summary>Return was pressed in this frame, and perhaps in the name field.</summary>
    private bool isAccepted;
    private bool isNaming;
    private Text place = null!;
    private Image remark = null!;
    private Text remarkText = null!;

    /// <summary>The dialog has read its title and its keys aloud.</summary>
    private bool isIntroduced;

    /// <summary>Why there are no rows.</summary>
    private string remarkOnFolder = "";
    private Text questionText = null!;
    private FileRows rows = null!;
    private InputField? nameField;
    private Dropdown? kinds;

    public static bool isOpen => current.Exists();

    public static void Open(FileDialog dialog)
    {
        current = GameObject.Assemble(() =>
        {
            var canvas = Canvas.Make("Files", null, Order);
            var list = canvas.gameObject.AddComponent<FileList>(l =>
            {
                l.dialog = dialog;
                l.canvas = canvas;
            });
            list.Build();
            return list;
        });
        current.gameObject.MoveTo(current.scene);
        InputFeed.GiveTo(current.scene);
    }

    internal static void Cancel()
    {
        if (current.Exists())
            current!.Answer([]);
    }

    internal static void ResetStatics()
    {
        if (current.Exists())
            current.gameObject.Destroy();
        current = null;
    }

    protected override void OnStart()
    {
        base.OnStart();
        pointerWasSeen = Pointer.visible;
        Pointer.visible = true;
        FitScreen();
        // The second press of a double one that led here must not choose a file that nobody has seen.
        panel.Show();
        delay.Start();
        var isFolder = Directory.Exists(dialog.start);
        var name = isFolder ? "" : Path.GetFileName(dialog.start) ?? "";
        nameField?.SetSilently(name);
        GoTo(FolderContent.Nearest(isFolder ? dialog.start : Path.GetDirectoryName(dialog.start)), name);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        FitScreen();
        if (Input.Listener != scene)
            return;
        if (!hasInput)
        {
            // Until now, a key could still take the focus away for something else.
            hasInput = true;
            nameField?.ActivateInputField();
        }
        pads.Update();
        var (enter, escape) = (Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter), Input.GetKeyDown(Key.Escape));
        isInUse |= Input.typedText != "" || Input.anyKeyDown && !enter;
        if (question.isOpen)
        {
            if (escape || enter && delay.isOverForKeys && !replaceButton.isSelected)
                NameAgain(question);
            else if (enter && delay.isOverForKeys)
                Answer([Target]);
            else if (Input.GetKeyDown(Key.Left) || Input.GetKeyDown(Key.Right) || Input.GetKeyDown(Key.Tab))
                (replaceButton.isSelected ? keepButton : replaceButton).Select();
        }
        else if (maker.isOpen)
        {
            if (escape)
                NameAgain(maker);
            else if (enter && delay.isOverForKeys)
                isAccepted = true;
            else
                keepsTyping = enter;
        }
        else if (kinds is { isOpen: true })
        {
            if (enter || escape)
            {
                kinds.Hide();
                hasClosedCover = true;
                delay.Start();
            }
        }
        else if ((enter && !isInUse || (escape || enter) && hasClosedCover) && !delay.isOverForKeys)
            // The second one of a double press that opened the dialog, or closed its question or its list.
            keepsTyping = true;
        else if (escape)
            Answer([]);
        else if (enter)
            (isAccepted, isNaming) = (true, nameField is { isFocused: true });
        else
            TakeKeys();
    }

    /// <summary>The name has got the last letters by now, even if they were typed in the same frame.</summary>
    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (isAccepted && maker.isOpen)
            MakeFolder();
        else if (isAccepted)
            Accept();
        if (keepsTyping)
            (maker.isOpen ? folderField : nameField)?.ActivateInputField();
        isAccepted = isNaming = keepsTyping = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Pointer.visible = pointerWasSeen;
        if (textInputIsOn)
            App.window?.StopTextInput();
    }

    private FileKind Kind => dialog.kinds.ElementAtOrDefault(kinds?.value ?? 0);

    /// <summary>The file that would be saved now.</summary>
    private string Target => Path.Combine(folder, FileDialog.Complete(nameField!.text.Trim(), Kind));

    private void TakeKeys()
    {
        if (Input.GetKeyDown(Key.F1))
            words.speak([words.spokenKeys]);
        rows.TakeKeys();
        if (nameField is { isFocused: true })
        {
            textInputIsOn = false;
            return;
        }
        // The system sends typed letters only while text input is on.
        if (!textInputIsOn)
            App.window?.StartTextInput(default);
        textInputIsOn = true;
        rows.TakeLetters();
        if (KeyRepeat.Pressed(Key.Backspace) || KeyRepeat.Pressed(Key.Left))
            GoUp(choosesLast: true);
        else if (Input.GetKeyDown(Key.Right) && rows.Chosen is [{ isFolder: true } into])
            GoTo(PathOf(into));
        else if (Input.GetKeyDown(Key.Tab))
            nameField?.ActivateInputField();
    }

    private string PathOf(FolderContent.Entry entry) => Path.Combine(folder, entry.name);

    /// <param name="choosesLast">The folder that was left is chosen, so that a key leads back into it. But then nothing is saved beside it.</param>
    private void GoUp(bool choosesLast)
    {
        if (Path.GetDirectoryName(folder) is { } up)
            GoTo(up, choosesLast ? Path.GetFileName(folder) : null);
    }

    /// <summary>Asks for the name of a new folder. It begins with that of the file, which often has a folder of its own.</summary>
    private void AskForFolder()
    {
        var name = nameField!.text.Trim();
        nameField.DeactivateInputField();
        folderField.SetSilently(FileDialog.Fits(name, Kind) ? Path.GetFileNameWithoutExtension(name) : name);
        maker.Show();
        folderField.ActivateInputField();
        folderField.SelectAll();
        delay.Start();
    }

    /// <summary>Makes the folder and goes there.</summary>
    private void MakeFolder()
    {
        var name = folderField.text.Trim();
        if (name.Length == 0)
        {
            folderField.ActivateInputField();
            return;
        }
        NameAgain(maker);
        var path = Path.Combine(folder, name);
        try
        {
            Directory.CreateDirectory(path);
            GoTo(path);
            nameField!.SetSilently(dialog.nameInNewFolder ?? nameField.text);
            nameField.SelectAll();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The folder {path} cannot be made: {e.Message}");
            Remark(words.noFolder);
        }
    }

    private void GoTo(string path, string? choose = null)
    {
        reading?.Stop();
        reading = StartRoutine(Read(Path.GetFullPath(path), choose));
    }

    private IEnumerator<Wait> Read(string path, string? choose)
    {
        FileKind? kind = dialog.mode == FileDialog.Mode.Folder ? null : Kind;
        var task = Task.Run(() => FolderContent.Read(path, kind));
        yield return Wait.For(task);
        folder = place.text = path;
        place.alignment = place.preferredWidth > place.rectTransform.width ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft;
        remarkOnFolder = "";
        if (!task.Result.isReadable)
            remarkOnFolder = words.unreadable;
        else if (task.Result.entries.Length == 0)
            remarkOnFolder = words.nothingHere;
        Remark(remarkOnFolder);
        // To choose the old file of this name would end the typing of a new one.
        rows.Show(task.Result.entries, nameField is { isFocused: true } ? null : choose);
        SpeakFolder(task.Result.entries.Length);
    }

    private void SpeakFolder(int count)
    {
        var name = Path.GetFileName(folder) is { Length: > 0 } last ? last : folder;
        var inside = count == 0 ? remarkOnFolder : words.spokenCount.Replace("[itemsLength]", $"{count}");
        string[] sentences = [name, inside, SpokenEntry()];
        words.speak(isIntroduced ? sentences : [dialog.title, .. sentences, words.spokenKeys]);
        isIntroduced = true;
    }

    private string SpokenEntry()
    {
        if (rows.Current is not { } entry)
            return "";
        return entry.isFolder ? words.spokenFolder.Replace("[name]", entry.name) : entry.name;
    }

    /// <summary>Says something in the middle. Where there are rows, it has a paper of its own.</summary>
    private void Remark(string text)
    {
        remarkText.text = text;
        remark.gameObject.SetActive(text != "");
        remark.color = text == remarkOnFolder ? Color.clear : Color.white;
        remark.rectTransform.SetSize(remarkText.preferredWidth + 2 * Margin, remarkText.preferredHeight + 2 * Gap);
    }

    private void NoteChosen()
    {
        Remark(remarkOnFolder);
        words.speak([SpokenEntry()]);
        if (nameField is null)
            return;
        // The name field loses the caret, so that Return opens the chosen folder.
        nameField.DeactivateInputField();
        if (rows.Chosen is [{ isFolder: false } file])
            nameField.SetSilently(file.name);
    }

    /// <summary>Handles a double click. It opens a folder even if the dialog asks for one.</summary>
    private void Enter()
    {
        if (rows.Chosen is [{ isFolder: true } into])
            GoTo(PathOf(into));
        else
            Accept();
    }

    private void Accept()
    {
        var chosen = rows.Chosen;
        var files = chosen.Where(e => !e.isFolder).Select(PathOf).ToArray();
        if (dialog.mode == FileDialog.Mode.Folder)
            Answer(chosen.Count == 0 ? [folder] : [.. chosen.Select(PathOf)]);
        else if (!isNaming && nameField is not { isFocused: true } && chosen is [{ isFolder: true } into])
            GoTo(PathOf(into));
        else if (dialog.mode == FileDialog.Mode.Save)
            Save();
        else if (files.Length > 0)
            Answer(files);
    }

    private void Save()
    {
        var name = nameField!.text.Trim();
        if (name.Length == 0)
        {
            nameField.ActivateInputField();
            return;
        }
        if (Directory.Exists(Path.Combine(folder, name)))
            GoTo(Path.Combine(folder, name));
        else if (!File.Exists(Target))
            Answer([Target]);
        else
        {
            questionText.text = words.alreadyThere.Replace("[file]", Path.GetFileName(Target));
            nameField.DeactivateInputField();
            question.Show();
            keepButton.Select();
            delay.Start();
        }
    }

    /// <summary>Closes what lay over the dialog. The player goes on with the name of the file.</summary>
    private void NameAgain(Popup cover)
    {
        cover.Hide();
        hasClosedCover = true;
        delay.Start();
        nameField!.ActivateInputField();
    }

    private void Answer(string[] paths)
    {
        gameObject.Destroy();
        InputFeed.GiveTo(null);
        dialog.Finish(paths);
    }

    /// <summary>
    /// Fits the dialog to the window. It scales in whole steps, which keep the letters sharp, and shows more rows in a larger window.
    /// </summary>
    private void FitScreen()
    {
        var scale = MathF.Min(Screen.width / MinWidth, Screen.height / MinHeight);
        canvas.scaleFactor = scale < 1 ? scale : MathF.Floor(scale);
        var room = canvas.rectTransform.size - new Vector2(2 * Margin);
        var around = panel.panel!.height - rows.view.viewport.height;
        var count = MathF.Floor((MathF.Min(room.Y, MaxHeight) - around) / FileRows.RowHeight);
        panel.panel.SetSize(MathF.Floor(MathF.Min(room.X, MaxWidth)), around + MathF.Max(1, count) * FileRows.RowHeight);
    }

    // The panel, from the top down

    private void Build()
    {
        panel = UI.Popup(canvas.transform, "Panel", MinWidth, MinHeight);
        panel.shade!.GetComponent<Button>()!.onClick = null;
        var inside = RectTransform.Make("Inside", panel.panel!).Fill(9, 16, 14, 8);

        var title = UI.Label(inside, dialog.title, bold: true);
        title.richText = false;
        title.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, title.preferredWidth, title.preferredHeight);
        var top = title.rectTransform.height + Gap;
        UI.ToolButton(inside, "Up", Resources.LoadSprite("UI/Tools", "up"), () => GoUp(choosesLast: false))
            .rectTransform.Put(TextAnchor.UpperLeft, 0, -top, ToolWidth, ToolHeight);
        UI.ToolButton(inside, "Home", Resources.LoadSprite("UI/Tools", "home"), () => GoTo(FolderContent.Home))
            .rectTransform.Put(TextAnchor.UpperLeft, ToolWidth + 2, -top, ToolWidth, ToolHeight);
        var tools = 2 * ToolWidth + 2;
        if (dialog.mode == FileDialog.Mode.Save)
        {
            UI.ToolButton(inside, "New folder", Resources.LoadSprite("UI/Tools", "plus"), AskForFolder)
                .rectTransform.Put(TextAnchor.UpperLeft, tools + 2, -top, ToolWidth, ToolHeight);
            tools += ToolWidth + 2;
        }
        var way = RectTransform.Make("Way", inside).PutAcross(1, -top, ToolHeight, tools + Gap);
        way.gameObject.AddComponent<ClipRect>();
        place = Text.Make(way, "Folder", "", TextAnchor.MiddleLeft, Theme.Plum);
        place.rectTransform.Fill();
        place.wrap = false;
        place.richText = false;

        var bottom = UI.ButtonHeight + Gap;
        if (dialog.mode == FileDialog.Mode.Save)
            bottom = BuildName(inside, bottom);
        BuildRows(inside, bottom, top + ToolHeight + Gap);
        BuildButtons(inside);
        BuildQuestion();
        BuildMaker();
    }

    private float BuildName(RectTransform inside, float bottom)
    {
        var label = UI.Label(inside, words.name);
        label.rectTransform.Put(TextAnchor.LowerLeft, 0, bottom + 1, label.preferredWidth, label.preferredHeight);
        nameField = UI.Field(inside, "Name");
        nameField.rectTransform.PutAcross(0, bottom, UI.FieldHeight, label.preferredWidth + Gap);
        nameField.onValidateInput = LeaveOutInvalid;
        nameField.onValueChanged = _ =>
        {
            rows.ChooseNone();
            Remark(remarkOnFolder);
        };
        return bottom + UI.FieldHeight + Gap;
    }

    private void BuildRows(RectTransform inside, float bottom, float top)
    {
        var well = UI.Panel(inside, "Well", "well");
        well.rectTransform.Fill(0, bottom, 0, top);
        var view = UI.ScrollView(well.transform, "View");
        ((RectTransform)view.transform).Fill(3, 3, 3, 3);
        view.draggable = false;
        view.scrollSensitivity = 3 * FileRows.RowHeight;
        rows = view.gameObject.AddComponent<FileRows>(r =>
        {
            r.view = view;
            r.many = dialog.many;
            r.onChosen = NoteChosen;
            r.onDoubleClick = Enter;
        });
        remark = UI.Panel(well.transform, "Remark", "panel_flat");
        remark.catchesPointer = false;
        remark.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, 0, 0);
        remarkText = Text.Make(remark.transform, "Text", "", TextAnchor.MiddleCenter, Theme.Plum);
        remarkText.rectTransform.Fill();
        remarkText.wrap = false;
        remark.gameObject.SetActive(false);
    }

    private void BuildButtons(RectTransform inside)
    {
        var word = dialog.mode switch
        {
            FileDialog.Mode.Open => words.open,
            FileDialog.Mode.Save => words.save,
            _ => words.choose,
        };
        var answersWidth = PlaceAnswers(UI.Button(inside, word, Accept), UI.Button(inside, words.cancel, () => Answer([])));
        if (dialog.kinds.Length == 0)
            return;
        kinds = UI.Dropdown(inside, "Kinds", dialog.kinds.Select(k => k.name));
        kinds.rectTransform.PutAcross(0, Gap, UI.FieldHeight, 0, answersWidth + Gap);
        kinds.onValueChanged = _ => GoTo(folder);
    }

    private void BuildQuestion()
    {
        question = UI.Popup(canvas.transform, "Question", 230, 90);
        question.shade!.GetComponent<Button>()!.onClick = () => NameAgain(question);
        var inside = RectTransform.Make("Inside", question.panel!).Fill(9, 16, 14, 8);
        questionText = Text.Make(inside, "Text", "", TextAnchor.UpperCenter, Theme.Ink);
        questionText.rectTransform.Fill();
        questionText.richText = false;
        replaceButton = UI.Button(inside, words.replace, Replace);
        keepButton = UI.Button(inside, words.cancel, () => NameAgain(question));
        PlaceAnswers(replaceButton, keepButton);
    }

    private void BuildMaker()
    {
        maker = UI.Popup(canvas.transform, "Folder", 230, 90);
        maker.shade!.GetComponent<Button>()!.onClick = () => NameAgain(maker);
        var inside = RectTransform.Make("Inside", maker.panel!).Fill(9, 16, 14, 8);
        var label = UI.Label(inside, words.newFolder);
        label.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, label.preferredWidth, label.preferredHeight);
        folderField = UI.Field(inside, "Folder name");
        folderField.rectTransform.PutAcross(1, -label.preferredHeight - Gap, UI.FieldHeight);
        folderField.onValidateInput = LeaveOutInvalid;
        PlaceAnswers(UI.Button(inside, words.make, MakeFolder), UI.Button(inside, words.cancel, () => NameAgain(maker)));
    }

    /// <summary>Characters that no file name can have are refused, so a name can't lead out of the folder.</summary>
    private static char LeaveOutInvalid(string text, int place, char c) => Path.GetInvalidFileNameChars().Contains(c) ? '\0' : c;

    private void Replace()
    {
        if (delay.TakesClick())
            Answer([Target]);
    }

    /// <summary>Returns how wide both buttons are together. In some languages, their words are long.</summary>
    private static float PlaceAnswers(params ReadOnlySpan<Button> fromTheRight)
    {
        var right = 0f;
        foreach (var button in fromTheRight)
        {
            var width = MathF.Max(ButtonWidth, ((Text)button.words!).preferredWidth + 2 * Margin);
            button.rectTransform.Put(TextAnchor.LowerRight, -right, 0, width, UI.ButtonHeight);
            right += width + Gap;
        }
        return right;
    }
}
