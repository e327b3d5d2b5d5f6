/*
 * Lets the author choose image files and keeps their names in values, while the read-only field
 * shows just a summary of them. The browse button opens the selector, whose result goes to Take.
 * Take stores the names and refreshes the text before it reports the change, so that Save finds
 * the new names. UpdateUI loads values from the event again.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Pictures from files. Cancelling the choice of files empties the list.</summary>
public sealed class PropertyControl_Image : PropertyControl
{
    private const int ButtonWidth = 18;

    private string[] values = [];
    private InputField filename = null!;

    public override GameObject controlObject => filename.gameObject;

    public override void AddListeners(ChangeAction action)
    {
        filename = UI.Field(transform, "File", placeholder: ZVString.Get("editor.noImage"));
        filename.readOnly = true;
        filename.rectTransform.Put(Corner.UpperLeft, 0, 0, width - ButtonWidth - 1, UI.FieldHeight);
        var browse = UI.ToolButton(transform, "Browse", Resources.LoadSprite("UI/Tools", "open"), () => ShowFileSelector(action));
        browse.rectTransform.Put(Corner.UpperRight, 0, 0, ButtonWidth - 1, UI.FieldHeight);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        values = (string[])GetEventValue(levelEvent)!;
        ShowNames();
    }

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, values);

    private void ShowFileSelector(ChangeAction registerForChange)
    {
        FileSelectors.ShowFileSelectorForImages(ZVString.Get("editor.dialog.selectImage"), FileSelectors.NoLimit, Take, () => Take([]));

        void Take(string[] names)
        {
            values = names;
            ShowNames();
            registerForChange();
        }
    }

    private void ShowNames()
    {
        // No name gives an empty text, a single name gives itself, and several give one general
        // phrase. A missing file replaces this text below.
        var text = values.Length > 1 ? ZVString.Get("editor.multipleImages") : values.FirstOrDefault() ?? "";
        // Each name is looked for on the disk. What comes later in a list is never shown in the level.
        var names = values.Take(LevelBudget.MaxList).Distinct();
        // The first missing name is the one shown. Without a level folder, nothing is looked for.
        if (ZVBase.editor.levelFolder is { } folder && names.FirstOrDefault(name => IsMissing(folder, name)) is { } missing)
            text = $"{missing} {ZVString.Get("editor.LevelSettings.missing")}";
        filename.SetSilently(text);
    }

    /// <summary>
    /// An empty name is not looked for and never counts as missing.
    /// </summary>
    private static bool IsMissing(string folder, string name) => name != "" && LevelFiles.Find(folder, name) is null;
}
