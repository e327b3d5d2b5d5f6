/*
 * Lets the author set one property of an event to a character or to the name of a clip; the
 * property's attribute says which. AddListeners builds a picker and, in the same place, a text
 * field, of which one is visible at a time. UpdateUI brings the event's value into the picker, and
 * Save reads it from there, so typed text must go through the picker too.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Chooses a character, or a clip of the character whose event this is. Names of clips can be typed too.</summary>
public sealed class PropertyControl_CharacterPicker : PropertyControl
{
    /// <summary>Old levels have this name for being surprised.</summary>
    private const string OldSurprise = "what";

    /// <summary>
    /// Whose clips the list offers. UpdateUI sets both for the event it shows, and only when the
    /// property is an expression.
    /// </summary>
    private Character shownCharacter;
    private string? shownCustomCharacter;
    private InputField customInput = null!;

    public CharacterPicker characterPicker = null!;

    /// <summary>Offers "none" among the expressions.</summary>
    public bool includeNoneOption;

    public override GameObject controlObject => characterPicker.gameObject;

    private CharacterPickerAttribute controlAttribute => (CharacterPickerAttribute)propertyInfo.controlAttribute;

    /// <summary>
    /// Must run before anything else here, since it creates the picker that the other methods use.
    /// </summary>
    public override void AddListeners(ChangeAction action)
    {
        includeNoneOption = controlAttribute.includesNone;
        characterPicker = CharacterPicker.Make(transform);
        ((RectTransform)characterPicker.transform).Fill();
        characterPicker.returnsExpression = controlAttribute.returnsExpression;
        characterPicker.includesCustomChars = controlAttribute.includesCustomChars;
        characterPicker.includesNone = controlAttribute.includesNone;
        characterPicker.emptyIsIgnore = controlAttribute.emptyIsIgnore;
        // Without a list of its own, the picker keeps its default characters.
        if (controlAttribute.availableCharacters is { } available)
            characterPicker.availableCharacters = available;
        characterPicker.onEndEdit = _ => action(null, "sndButtonClick");
        characterPicker.onTypeExpression = () => EnableCustomInput(enable: true);
        // Replaces the click that Make set, which would offer characters and not clips.
        if (controlAttribute.returnsExpression)
            characterPicker.GetComponent<Button>()!.onClick = ShowExpressionList;

        customInput = UI.Field(transform, "Expression");
        customInput.rectTransform.Fill();
        customInput.gameObject.SetActive(false);
        customInput.onEndEdit += text =>
        {
            // The picker gets the text before the action runs, because Save reads the picker.
            // Empty text gives the neutral expression; where emptyIsIgnore is set, typing "none"
            // means no change.
            characterPicker.SetExpression(text == "" ? GC.NeutralExpression : text);
            action(null, "sndButtonClick");
            EnableCustomInput(enable: false);
        };
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        // Closes a text field that was left open.
        EnableCustomInput(enable: false);
        if (GetEventValue(levelEvent) is Character character)
        {
            characterPicker.SetCharacter(character, (levelEvent as LevelEvent_ChangeCharacter)?.customCharacter);
            return;
        }
        (shownCharacter, shownCustomCharacter) = CharacterOf(levelEvent);
        var expression = (string?)GetEventValue(levelEvent) ?? "";
        // Only the display changes: an event with "what" keeps it until the next Save, which
        // writes "surprised".
        characterPicker.SetExpression(expression == OldSurprise ? "surprised" : expression);
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        SetEventValue(levelEvent, controlAttribute.returnsExpression ? characterPicker.expression : characterPicker.character);
        if (levelEvent is LevelEvent_ChangeCharacter change)
            change.customCharacter = characterPicker.customCharacter ?? "";
    }

    /// <summary>
    /// The entry for typing a name is offered even if the character has no clips.
    /// </summary>
    public void ShowExpressionList() =>
        characterPicker.ShowExpressionsForCharacter(shownCharacter, shownCustomCharacter, includeNoneOption, includeNew: true);

    private void EnableCustomInput(bool enable)
    {
        characterPicker.gameObject.SetActive(!enable);
        customInput.gameObject.SetActive(enable);
        if (!enable)
            return;
        // Typing starts from the present expression.
        customInput.SetSilently(characterPicker.expression);
        customInput.ActivateInputField();
    }

    /// <summary>Whose clips the event can play: those of its row or of its decoration.</summary>
    private static (Character, string?) CharacterOf(LevelEvent_Base levelEvent)
    {
        var document = ZVEditorBase.model.document;
        if (levelEvent is LevelEvent_PlayAnimation)
        {
            var sprite = document.spritesData.Find(sprite => sprite.spriteId == levelEvent.target);
            // A decoration that is a plain picture has no clips.
            return sprite is null || LevelFiles.IsImageFile(sprite.filename)
                ? (Character.None, null)
                : (sprite.character, LevelEvent_MakeSprite.CharacterIn(sprite.filename ?? ""));
        }
        // A row number outside the list, such as -1, gives None and no exception.
        return document.rowsData.ElementAtOrDefault(levelEvent.row) is { } row
            ? (row.character, row.customCharacterName)
            : (Character.None, null);
    }
}
