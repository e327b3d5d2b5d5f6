/*
 * Lists the editor's commands as rows, each built once in Build from an id that editor.commands
 * looks up. Show refreshes the two texts that depend on the level and then opens the panel under
 * its button, so Build has to have run before it. While the menu is open, OnFrame watches Control
 * to relabel the row of the last file. A click on a row goes through Run, which usually closes the
 * menu first.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The menu of the whole editor: a line for each command, with its key.</summary>
public sealed class EditorMenu : EditorPopup
{
    private const int Width = 190;
    private const int RowHeight = 15;
    private const int KeyWidth = 74;
    private const int LongestFileName = 15;
    private const string RecentName = "openRecent";

    /// <summary>Names that many levels share. Their folder says more.</summary>
    private static readonly string[] commonNames = ["main", "main.night", "level", "tutorial"];

    /// <summary>
    /// The order here is the order on the screen. Each id needs a command, and all but the last
    /// file and "save" also need a text under "editor.menu.".
    /// </summary>
    private static readonly string[] allRows =
    [
        "new",
        "open",
        RecentName,
        "openFromLink",
        "save",
        "saveAs",
        "publish",
        "levelSettings",
        "conditionals",
        "calibration",
        "smaller",
        "larger",
        "settings",
        "tutorial",
        EditorCommands.TutorialSite,
        "quit",
    ];

    /// <summary>The site for new authors is only there if it has an address.</summary>
    private readonly string[] rows = Array.FindAll(
        allRows,
        static id => id != EditorCommands.TutorialSite || EditorTutorial.siteAddress != ""
    );
    private Text recent = null!;
    private Text save = null!;

    /// <summary>With Control, the last file is shown in its folder instead of opened.</summary>
    private bool showsFolder;

    internal override bool usesShade => false;
    internal override bool takesKeys => true;

    public void Show(RectTransform button)
    {
        UpdateTexts();
        Open(button, Width, rows.Length * RowHeight);
    }

    protected override void Build()
    {
        // A click elsewhere only closes the menu.
        var cover = EditorLook.Block(transform, "Cover", Color.clear);
        cover.rectTransform.Fill();
        // Behind the panel, or else the cover would catch the clicks meant for the rows.
        cover.transform.SetAsFirstSibling();
        cover.gameObject.AddComponent<Button>(b =>
        {
            b.canBeSelected = false;
            b.onClick = Hide;
        });
        for (var i = 0; i < rows.Length; i++)
        {
            var command = editor.commands.Find(rows[i]);
            var row = UI.ToolButton(panel, "", () => Run(command));
            row.canBeSelected = false;
            row.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin - i * RowHeight, Width, RowHeight);
            var words = (Text)row.words!;
            words.alignment = TextAnchor.MiddleLeft;
            // The words stop 74 before the right edge, and the key's text begins at 190 - 74 =
            // 116, so the two don't overlap.
            words.rectTransform.Fill(6, ZVString.isCJK ? 2 : 0, KeyWidth);
            // The texts of these two depend on the level.
            if (command.Id == RecentName)
                recent = words;
            else if (command.Id == "save")
                save = words;
            else
                words.text = ZVString.Get("editor.menu." + command.Id);
            var hint = UI.Label(row.transform, KeyCombos.KeyComboToString(command));
            hint.alignment = TextAnchor.MiddleRight;
            hint.color = Theme.Plum;
            hint.rectTransform.Fill(Width - KeyWidth, 0, 6);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // UpdateTexts stores the state of Control, so the texts and the check for the file are
        // renewed only when it changes.
        if (isOpen && showsFolder != Input.control)
            UpdateTexts();
    }

    private void Run(EditorCommand command)
    {
        // Hidden before the command runs, so that whatever it opens doesn't find the menu still
        // there.
        if (command.WithPopup != WithPopup.StaysInMenu)
            Hide();
        if (command.Id == RecentName)
            editor.files.OpenMostRecentFile(forceOpenInEditor: false);
        else
            command.Run();
    }

    private void UpdateTexts()
    {
        save.text = ZVString.Get("editor.save") + (model.document.hasUnsavedChanges ? "<color=red>*</color>" : "");
        showsFolder = Input.control;
        var path = scnEditor.GetLastUsedFilePath();
        // The last file may have been moved or deleted since, so it is looked for each time.
        recent.text = ZVFile.Exists(path)
            ? ZVString.Get(showsFolder ? "editor.showRecent" : "editor.openRecent").Replace("[file]", NameOf(path))
            : ZVString.Get("editor.noRecentFile");
    }

    /// <summary>
    /// A "main" in the folder "Sunrise" becomes "Sunrise/main", with the separator of the platform.
    /// "Sunrise/main.night" has 18 characters, more than 15, so its first 14 remain and three dots
    /// follow: "Sunrise/main.n...".
    /// </summary>
    private static string NameOf(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        if (commonNames.Contains(name))
            name = Path.Combine(Path.GetFileName(Path.GetDirectoryName(path)) ?? "", name);
        return name.Length > LongestFileName ? name[..(LongestFileName - 1)] + "..." : name;
    }
}
