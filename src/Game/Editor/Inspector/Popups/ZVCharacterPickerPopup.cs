/*
 * Shows a scrolling grid of choices, with a line above it that names the one under the pointer,
 * and hands the clicked choice to the picker given to Show. Show works out the rows, opens the
 * panel or moves the open one, and then lets Fill replace the buttons. OnFrame keeps one clock for
 * the whole grid and calls OnBeat on the buttons together. A click ends in Choose, which either
 * asks the picker for a character's expressions or hides the popup and passes the choice on.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Offers characters or expressions. All of them dance to the same beat.</summary>
public sealed class ZVCharacterPickerPopup : EditorPopup
{
    /// <summary>
    /// Seconds between two beats, measured in unscaled time.
    /// </summary>
    private const float Crotchet = 0.6f;
    private const int Columns = 6;
    private const int Gap = 2;
    private const int NameHeight = 16;
    private const int MostRows = 7;
    private const int BarWidth = 12;
    /// <summary>
    /// Taken off column plus row, so the top left button sounds 3 semitones lower and a button
    /// where they add up to 3 isn't shifted.
    /// </summary>
    private const int HoverPitch = 3;

    private readonly List<CharacterButton> characterButtons = [];
    private ScrollView charactersContainer = null!;
    private Text characterText = null!;
    private Text characterInfo = null!;
    private CharacterPicker characterPicker = null!;
    private float time;
    /// <summary>
    /// The number of the next beat. It is due once time reaches curBeat times Crotchet.
    /// </summary>
    private int curBeat;
    private int rows;

    protected override bool closesAtOnce => true;

    internal void Show(CharacterPicker picker, IReadOnlyList<CharacterChoice> choices)
    {
        characterPicker = picker;
        // Rounds up, so 13 choices give 3 rows and 12 give 2. It has to be set before
        // ContentHeight is read below.
        rows = (choices.Count + Columns - 1) / Columns;
        if (!isOpen)
            Open((RectTransform)picker.transform, ContentWidth, ContentHeight);
        else
        {
            Place((RectTransform)picker.transform, ContentWidth, ContentHeight);
        }
        // Portraits begin to move when they are visible.
        Fill(choices);
    }

    protected override void Build()
    {
        characterText = Text.Make(panel, "Name", "", Corner.MiddleLeft, Theme.Ink);
        characterText.font = Fonts.Bold;
        characterText.wrap = false;
        characterText.rectTransform.Put(Corner.UpperLeft, Margin, -Margin, ContentWidth, NameHeight - 2);
        characterInfo = Text.Make(panel, "Info", "", Corner.MiddleRight, Theme.Plum);
        characterInfo.rectTransform.Put(Corner.UpperLeft, Margin, -Margin, ContentWidth - BarWidth, NameHeight - 2);
        charactersContainer = UI.ScrollView(panel, "Characters");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        time += Time.unscaledDeltaTime;
        if (time < curBeat * Crotchet)
            return;
        // Beats missed in a long frame are skipped and not made up for: at 2.0 seconds the next
        // beat is number 4, due at 2.4.
        curBeat = (int)(time / Crotchet) + 1;
        foreach (var button in characterButtons)
            button.OnBeat();
    }

    private static float ContentWidth => Columns * (CharacterButton.Width + Gap) + BarWidth;
    /// <summary>
    /// An empty list still gets the height of one row. Rows beyond MostRows are reached by
    /// scrolling.
    /// </summary>
    private float ContentHeight => NameHeight + Math.Clamp(rows, 1, MostRows) * (CharacterButton.Height + Gap);

    private void Fill(IReadOnlyList<CharacterChoice> choices)
    {
        foreach (var button in characterButtons)
            button.gameObject.Destroy();
        // OnFrame walks this list, so destroyed buttons must not stay in it.
        characterButtons.Clear();
        ClearCharacterInfo();
        for (var i = 0; i < choices.Count; i++)
        {
            // Declared inside the loop, so that the callbacks of each button keep their own choice
            // and place.
            var (choice, column, row) = (choices[i], i % Columns, i / Columns);
            var button = CharacterButton.Make(charactersContainer.content, choice, Crotchet, () => Choose(choice));
            ((RectTransform)button.transform).Put(
                Corner.UpperLeft,
                column * (CharacterButton.Width + Gap),
                -row * (CharacterButton.Height + Gap),
                CharacterButton.Width,
                CharacterButton.Height
            );
            button.onPointed = () => Point(choice, column + row - HoverPitch);
            button.onLeft = ClearCharacterInfo;
            characterButtons.Add(button);
        }
        // The content gets all rows, while the view around it gets the limited height. The
        // difference is what can be scrolled.
        charactersContainer.content.SetSize(height: rows * (CharacterButton.Height + Gap));
        ((RectTransform)charactersContainer.transform).Put(
            Corner.UpperLeft,
            Margin,
            -Margin - NameHeight,
            ContentWidth,
            ContentHeight - NameHeight
        );
    }

    private void ClearCharacterInfo() => characterText.text = characterInfo.text = "";

    /// <summary>The name appears, and the sound rises along the grid.</summary>
    private void Point(CharacterChoice choice, int semitones)
    {
        // An expression is named before its character, which only counts when there is no
        // expression.
        characterText.text = choice.expression is { } expression
            ? LevelEvent_PlayExpression.NameOf(expression)
            : CharacterNames.Of(choice.character, choice.customCharacter);
        characterInfo.text = choice is { character: Character.Custom, expression: null } ? ZVString.Get("editor.custom") : "";
        LevelEditorPlaySound("sndListHover", MixerPath.LevelEditorInspectorPanel, pitch: ZVUtils.PitchSemitonesToPercent(semitones));
    }

    private void Choose(CharacterChoice choice)
    {
        LevelEditorPlaySound("sndListClick", MixerPath.LevelEditorInspectorPanel);
        // A character alone is not enough for a picker that returns an expression, so the popup
        // isn't hidden and nothing is taken yet.
        if (characterPicker.returnsExpression && choice.expression is null)
        {
            characterPicker.ShowExpressionsForCharacter(choice.character, choice.customCharacter, includeNone: false, includeNew: false);
            return;
        }
        Hide();
        characterPicker.Take(choice);
    }
}
