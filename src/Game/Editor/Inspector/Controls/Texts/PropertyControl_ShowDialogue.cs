using System.Text.RegularExpressions;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>The text of a dialogue. Its buttons put in who speaks, and letters that move.</summary>
public sealed partial class PropertyControl_ShowDialogue : PropertyControl
{
    private const int TextHeight = 90;
    private const int ButtonHeight = 17;
    private const int Gap = 3;

    private int caretPosition;
    private int selectionStart;

    /// <summary>The text before the last choice of a speaker or a movement, and what was marked in it. An undo returns there.</summary>
    private (string Text, int Caret, int Start) beforeChoice = ("", 0, 0);
    private CharacterPicker portraitPicker = null!;
    private LetterMovementPicker letterMovementPicker = null!;

    public InputField inputField = null!;

    public override GameObject controlObject => inputField.gameObject;

    public override void AddListeners(ChangeAction action)
    {
        var label = Text.Make(transform, "Label", ZVString.Get("editor.ShowDialogue.text"), Corner.MiddleLeft, Theme.Ink);
        label.rectTransform.Put(Corner.UpperLeft, 0, 0, width, 14);
        inputField = UI.Field(transform, "Text", lines: Zomvara.Engine.LineType.MultiLineNewline);
        inputField.rectTransform.Put(Corner.UpperLeft, 0, -14, width, TextHeight);
        inputField.onEndEdit += _ =>
        {
            var (caret, anchor) = (inputField.caretPosition, inputField.selectionAnchorPosition);
            // After a choice, its words still count as marked, until the author goes elsewhere or types.
            if (caret != caretPosition || anchor != caret)
                (caretPosition, selectionStart) = (caret, anchor);
            action(null, "sndEditorValueChange");
        };

        var half = (width - Gap) / 2;
        var y = -14 - TextHeight - Gap;
        portraitPicker = CharacterPicker.Make(transform);
        portraitPicker.AddFace();
        portraitPicker.returnsExpression = true;
        portraitPicker.availableCharacters = EditorCharacters.ForDialogues;
        portraitPicker.onOpen = () => ZVEditorBase.editor.typing.ReturnTo(inputField, caretPosition, caretPosition);
        portraitPicker.onEndEdit = choice =>
        {
            beforeChoice = (inputField.text, caretPosition, selectionStart);
            AddPortrait(choice);
            action(null, "sndButtonClick");
            // The author goes on writing where they were. A name that stands alone in its line waits for its words.
            inputField.ActivateInputField();
            inputField.caretPosition = caretPosition;
        };
        ((RectTransform)portraitPicker.transform).Put(Corner.UpperLeft, 0, y, half, ButtonHeight);
        letterMovementPicker = LetterMovementPicker.Make(transform, ZVString.Get("editor.ShowDialogue.movement"));
        letterMovementPicker.availableLetterMovementTypes = [LetterMovementType.Shake, LetterMovementType.Wave, LetterMovementType.Swirl];
        letterMovementPicker.onOpen = portraitPicker.onOpen;
        letterMovementPicker.onEndEdit = type =>
        {
            beforeChoice = (inputField.text, caretPosition, selectionStart);
            var isMarked = selectionStart != caretPosition;
            AddTextEffect(Math.Min(selectionStart, caretPosition), Math.Max(selectionStart, caretPosition), type);
            action(null, "sndButtonClick");
            // The next letters go behind the words that move now, or between the tags if there were none.
            var caret = isMarked ? caretPosition : caretPosition - $"</{type}>".Length;
            ZVEditorBase.editor.typing.ReturnTo(inputField, caret, caret);
        };
        ((RectTransform)letterMovementPicker.transform).Put(Corner.UpperLeft, half + Gap, y, half, ButtonHeight);
        SetPropertyControlHeight(ButtonHeight - y);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var text = (string?)GetEventValue(levelEvent) ?? "";
        // After an edit, the author goes on where they were. Before the first click into the text, its last line is meant.
        if (text != inputField.text && text == beforeChoice.Text)
            (_, caretPosition, selectionStart) = beforeChoice;
        else if (text != inputField.text)
            (caretPosition, selectionStart) = (text.Length, StartOfWords(text, text.Length));
        inputField.SetSilently(text);
        portraitPicker.ShowText(ZVString.Get("editor.ShowDialogue.speaker"));
    }

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, inputField.text);

    /// <summary>Developers copy all dialogues of the level, and put them into the game's own texts.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (ZVBase.isDev && Input.GetKeyDown(Key.F1))
            DEBUG_FormatAllDialogToClipboard(andReplace: false);
        else if (ZVBase.isDev && Input.GetKeyDown(Key.F2))
            DEBUG_FormatAllDialogToClipboard(andReplace: true);
    }

    private static void DEBUG_FormatAllDialogToClipboard(bool andReplace)
    {
        var folder = Path.GetFileName(ZVEditorBase.editor.levelFolder) ?? "";
        Clipboard.text = DialogueScript.Export(ZVEditorBase.model, folder, andReplace);
        ZVEditorBase.LevelEditorPlaySound("sndEditorEventCreateMultiple", MixerPath.LevelEditor);
    }

    /// <summary>
    /// Writes who speaks, and how they look, at the beginning of the line with the caret, instead of who spoke there before. In a story, an
    /// answer remains an answer.
    /// </summary>
    private void AddPortrait(CharacterChoice choice)
    {
        var speaker = choice.character == Character.Custom ? choice.customCharacter ?? "" : choice.character.ToString();
        if (choice.expression is { } expression && expression != GC.NeutralExpression)
            speaker += "_" + expression;
        var text = inputField.text;
        var caret = Math.Min(caretPosition, text.Length);
        var (start, words) = (StartOfSpeaker(text, caret), StartOfWords(text, caret));
        inputField.SetSilently($"{text[..start]}{speaker}: {text[words..]}");
        (caretPosition, selectionStart) = (inputField.text.Length - (text.Length - Math.Max(caret, words)), start + speaker.Length + 2);
    }

    private static int StartOfLine(string text, int caret) => caret == 0 ? 0 : text.LastIndexOf('\n', caret - 1) + 1;

    private static int StartOfSpeaker(string text, int caret) => LevelEvent_ShowDialogue.StartOfSpeaker(text, StartOfLine(text, caret));

    /// <summary>Where the line with the caret goes on after its speaker, if it has one.</summary>
    private static int StartOfWords(string text, int caret)
    {
        var start = StartOfSpeaker(text, caret);
        var line = text[start..].Split('\n', 2)[0];
        var colon = LineTyper.FindColon(line);
        var names = LineTyper.NamesIn(colon < 0 ? "" : line[..colon].Trim());
        if (!Array.Exists(names, LineTyper.IsInCast) && !ZVEditorBase.editor.characters.ownNames.Intersect(names).Any())
            return start;
        var words = start + colon + 1;
        return line.AsSpan(colon + 1).StartsWith(" ") ? words + 1 : words;
    }

    /// <summary>Each line is said by itself, so it gets tags of its own. They stand behind its speaker, whose name would else be said too.</summary>
    private void AddTextEffect(int start, int end, LetterMovementType movementType)
    {
        var tag = movementType.ToString().ToLowerInvariant();
        var text = inputField.text;
        start = Math.Min(start, text.Length);
        end = Math.Min(end, text.Length);
        var isMarked = start < end;
        // Whoever marks a whole line with Shift and an arrow marks its line break, too, but nothing of the next line.
        if (isMarked && text[end - 1] == '\n')
            end--;
        (start, end) = (BesideTag(text, start), BesideTag(text, end));
        var charsBehind = text.Length - Math.Max(end, StartOfWords(text, end));
        // The last line comes first, because tags move what follows them.
        int line;
        do
        {
            line = StartOfLine(text, end);
            var from = Math.Max(start, StartOfWords(text, end));
            var to = Math.Max(end, from);
            if (from < to || !isMarked)
                text = text[..from] + Move(text[from..to], tag) + text[to..];
            end = line - 1;
        } while (line > start);
        inputField.SetSilently(text);
        // The same words stay marked, so another choice replaces this one.
        (caretPosition, selectionStart) = (text.Length - charsBehind, start);
    }

    /// <summary>Gives the words one movement instead of their old ones. What moved with them outside the mark goes on as before.</summary>
    private static string Move(string words, string tag)
    {
        while (OldMovement().IsMatch(words))
            words = OldMovement().Replace(words, "$2");
        var halves = HalfMovement().Matches(words).Select(static half => half.Value).ToLookup(static half => half[1] == '/');
        return $"{string.Concat(halves[true])}<{tag}>{HalfMovement().Replace(words, "")}</{tag}>{string.Concat(halves[false])}";
    }

    /// <summary>
    /// A place in or at a tag moves before the tag, or behind it if the tag closes something. Otherwise, a new tag would tear it apart.
    /// </summary>
    private static int BesideTag(string text, int place)
    {
        var torn = Tag().Matches(text).FirstOrDefault(tag => tag.Index <= place && place <= tag.Index + tag.Length);
        if (torn is null)
            return place;
        return torn.Value[1] == '/' ? torn.Index + torn.Length : torn.Index;
    }

    [GeneratedRegex(@"</?\w[^<>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex("<(shake|wave|swirl)>(.*?)</\\1>")]
    private static partial Regex OldMovement();

    [GeneratedRegex("</?(shake|wave|swirl)>")]
    private static partial Regex HalfMovement();
}
