/*
 * Lets the author edit one decoration of the level in a form. ShowSprite and Follow look the
 * decoration up by its id and make it the current event; the form's lines then read and write it
 * through shown, so an event must be set before they run. A picked or imported file arrives later,
 * through a callback from TakerFor that stays bound to the decoration it was made for.
 * SetCharacter and SetFile change character and filename as a pair, so that a built-in character
 * doesn't keep an old filename.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Edits a decoration: what it shows, in which room it is, and how near it is.</summary>
public sealed class InspectorPanel_MakeSprite : FormPanel
{
    private Text characterErrorText = null!;

    private static List<LevelEvent_MakeSprite> sprites => model.document.spritesData;
    private LevelEvent_MakeSprite shown => (LevelEvent_MakeSprite)currentLevelEvent!;

    /// <summary>Selects a decoration and shows it.</summary>
    public static void ShowSprite(string? spriteId)
    {
        var panel = editor.inspectorPanelManager.Get<InspectorPanel_MakeSprite>();
        panel.currentLevelEvent = Find(spriteId);
        ShowPanel(panel, ZVString.Get("editor.MakeSprite"), Tab.Sprites);
        model.sprites.lastUsedSprite = spriteId;
        // An unknown id still opens the panel, but without an event. UpdateUI is skipped then,
        // because the lines would read shown, which is null.
        if (panel.currentLevelEvent is { } sprite)
            panel.UpdateUI(sprite);
        else
            Log.Info("it's null!");
    }

    internal override bool Follow(EditorChange change)
    {
        // If no decoration has the selected id, the panel keeps its current event and returns
        // false.
        if (!base.Follow(change) || Find(model.place.selectedSprite) is not { } sprite)
            return false;
        currentLevelEvent = sprite;
        UpdateUI(sprite);
        return true;
    }

    protected override void BuildLines()
    {
        CharacterLine("character", EditorCharacters.ForSprites, ShowCharacter, SetCharacter);
        FileField("filename", () => shown.filename, SetFile, OpenFileSelector);
        characterErrorText = Message(Theme.Red);
        ButtonLine("ownCharacter", () => CharacterImport.Choose(TakerFor(shown)));
        List("room", [0, 1, 2, 3], RoomChoices.NameOf, () => shown.room, MoveTo);
        CheckBox("visible", () => shown.visible, isVisible => shown.visible = isVisible);
        CheckBox("preview", () => shown.preview, hasPreview => shown.preview = hasPreview);
        Whole("depth", () => shown.depth, depth => shown.depth = depth);
    }

    protected override void ShowLines()
    {
        // A custom character with an empty filename gives no message. Whenever nothing is broken,
        // the text is set to "", which takes away an earlier error.
        var isBroken = shown.character == Character.Custom && !string.IsNullOrEmpty(shown.filename) && !CanShow(shown.filename);
        ShowMessage(characterErrorText, isBroken ? $"{ZVString.Get("editor.MakeSprite.spriteData.failedLoading")} {shown.filename}" : "");
    }

    protected override void TellSaved() => model.document.Tell(EditorChange.Sprites);

    private static LevelEvent_MakeSprite? Find(string? spriteId) => sprites.Find(sprite => sprite.spriteId == spriteId);

    /// <summary>
    /// An image is looked up by its own file name. For other files, CharacterIn first gives the
    /// name to look for.
    /// </summary>
    private static bool CanShow(string file) =>
        editor.characters.Find(Character.Custom, LevelFiles.IsImageFile(file) ? file : LevelEvent_MakeSprite.CharacterIn(file)) is not null;

    private void ShowCharacter(CharacterPicker picker) =>
        picker.SetCharacter(shown.character, shown.character == Character.Custom ? shown.filename : null);

    private void SetCharacter(CharacterPicker picker)
    {
        shown.character = picker.character;
        shown.filename = picker.character == Character.Custom ? picker.customCharacter : "";
    }

    private void SetFile(string file)
    {
        shown.filename = file;
        // An emptied field can't go with a custom character, so the decoration falls back to
        // Beans.
        shown.character = file == "" ? Character.Beans : Character.Custom;
    }

    private void OpenFileSelector() =>
        FileSelectors.ShowFileSelectorForImage(ZVString.Get("editor.dialog.selectSprite"), FileSelectors.NoLimit, TakerFor(shown));

    /// <summary>The files may take a while, and the author may look at another decoration then.</summary>
    private Action<string> TakerFor(LevelEvent_MakeSprite sprite) =>
        file =>
        {
            editor.characters.Forget();
            // Both values are assigned in the one action that the history gets, so the filename
            // and its Custom character belong to the same step.
            model.history.Try(sprite.Encode, () => (sprite.filename, sprite.character) = (file, Character.Custom));
            TellSaved();
        };

    private void MoveTo(int room)
    {
        // Choosing the room that the decoration is already in does nothing. A real move goes
        // through the model instead of a plain assignment like the one for depth.
        if (room != shown.room)
            model.sprites.MoveToRoom(shown, room);
    }
}
