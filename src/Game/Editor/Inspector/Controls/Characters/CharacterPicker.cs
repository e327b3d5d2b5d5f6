using Zomvara;

namespace ZVLevelEditor;

/// <summary>A button with the name of a character or of an expression. A click offers others in the popup.</summary>
public sealed class CharacterPicker : ZVEditorBase
{
    private const string NoExpression = "none";

    /// <summary>One time in so many, the face makes a grimace.</summary>
    private const int FaceOdds = 40;

    private Button button = null!;
    private Image? cpuMarkerImage;
    private Image? face;

    /// <summary>The face makes a grimace.</summary>
    private bool isRerizo;

    /// <summary>The grimace stays the next time that the pointer comes.</summary>
    private bool rerizoShield;

    /// <summary>The popup goes on with the expressions of the chosen character.</summary>
    public bool returnsExpression;

    /// <summary>The level's own characters are offered too.</summary>
    public bool includesCustomChars = true;
    public bool includesNone;

    /// <summary>Shows the sign that stands at the end of a row while the character plays it for the computer.</summary>
    public bool showsMarker;

    /// <summary>An empty expression means that it doesn't change.</summary>
    public bool emptyIsIgnore;
    public IReadOnlyList<Character> availableCharacters = ZVEditorConstants.AvailableCharacters;
    public Character character { get; private set; }
    public string? customCharacter { get; private set; }
    public string expression { get; private set; } = "";

    /// <summary>Called when the popup opens.</summary>
    public Action? onOpen;

    /// <summary>Called when the author has chosen something.</summary>
    public Action<CharacterChoice>? onEndEdit;

    /// <summary>Called when the author wants to type an expression.</summary>
    public Action? onTypeExpression;

    public static CharacterPicker Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var button = UI.ToolButton(parent, "Character");
            ((Text)button.words!).shorten = true;
            var picker = button.gameObject.AddComponent<CharacterPicker>(p => p.button = button);
            button.onClick = picker.ShowCharacterPickerPopup;
            return picker;
        });

    /// <summary>Puts a face beside the text. Now and then, it makes a grimace at the pointer.</summary>
    public void AddFace()
    {
        face = Image.Make(button.transform, "Face");
        face.catchesPointer = false;
        face.rectTransform.Put(Zomvara.Engine.TextAnchor.MiddleLeft, 3, 0, 11, 11);
        ((Text)button.words!).rectTransform.Fill(15, 1, 2, 0);
        ShowFace(grimace: false);
        gameObject.AddComponent<PointerReport>().onEnter = () =>
        {
            if (rerizoShield)
            {
                rerizoShield = false;
                return;
            }
            var isCaught = Random.Shared.Next(FaceOdds) == 1;
            ShowFace(isCaught);
            rerizoShield = isCaught;
            if (isCaught)
                LevelEditorPlaySound("sndRerizoWeh", MixerPath.LevelEditorInspectorPanel);
        };
    }

    public void SetCharacter(Character chosen, string? custom)
    {
        (character, customCharacter) = (chosen, custom);
        // Many patients only differ in their costumes, which the short names leave out.
        ShowText(CharacterNames.Of(chosen, custom));
        if (showsMarker)
            UpdateCPUMarkerImage();
    }

    public void SetExpression(string chosen)
    {
        var isIgnored = emptyIsIgnore && chosen is "" or NoExpression;
        expression = isIgnored ? "" : chosen;
        ShowText(isIgnored ? ZVString.Get("editor.expression.none") : LevelEvent_PlayExpression.NameOf(chosen));
    }

    public void ShowCharacterPickerPopup()
    {
        var all = Input.GetKey(Key.LeftAlt) && Input.GetKey(Key.LeftShift) && Input.GetKey(Key.LeftControl);
        var choices = GetCharsToShow(all).Select(static character => new CharacterChoice(character));
        if (includesCustomChars)
            choices = choices.Concat(
                editor
                    .characters.ownNames.Union(CharacterImport.installedNames)
                    .Select(static name => new CharacterChoice(Character.Custom, name))
            );
        if (includesNone && !all)
            choices = choices.Append(new CharacterChoice(Character.None));
        editor.popups.Get<ZVCharacterPickerPopup>().Show(this, [.. choices]);
        onOpen?.Invoke();
        if (!isRerizo)
            return;
        LevelEditorPlaySound("sndRerizoHehehe", MixerPath.LevelEditorInspectorPanel);
        ShowFace(grimace: false);
        rerizoShield = false;
    }

    /// <summary>Offers the clips of a character.</summary>
    /// <param name="of">Who can show them.</param>
    /// <param name="custom">The name of one of the level's own characters.</param>
    /// <param name="includeNone">Offers "none" too.</param>
    /// <param name="includeNew">Lets the author type another name.</param>
    public void ShowExpressionsForCharacter(Character of, string? custom, bool includeNone, bool includeNew)
    {
        (character, customCharacter) = (of, custom);
        var names = editor.characters.Find(of, custom)?.clips.Keys ?? Enumerable.Empty<string>();
        var choices = names.OrderBy(static name => name != GC.NeutralExpression).Select(name => new CharacterChoice(of, custom, name));
        if (includeNone)
            choices = choices.Append(new CharacterChoice(Character.None, null, NoExpression));
        if (includeNew)
            choices = choices.Append(new CharacterChoice(Character.New, null, ZVString.Get("editor.custom")));
        editor.popups.Get<ZVCharacterPickerPopup>().Show(this, [.. choices]);
    }

    private void ShowFace(bool grimace)
    {
        isRerizo = grimace;
        face!.sprite = Resources.LoadSprite("UI/Tools", grimace ? "emojiRerizo" : "emoji");
    }

    private void UpdateCPUMarkerImage()
    {
        cpuMarkerImage ??= Image.Make(button.transform, "Marker");
        cpuMarkerImage.catchesPointer = false;
        var marker = RowEntity.markersDict.GetValueOrDefault(character + "1");
        cpuMarkerImage.gameObject.SetActive(marker is not null);
        ((Text)button.words!).rectTransform.Fill(2, 1, (marker?.width ?? 0) + 2, 0);
        if (marker is null)
            return;
        cpuMarkerImage.sprite = marker;
        cpuMarkerImage.rectTransform.Put(Zomvara.Engine.TextAnchor.MiddleRight, -2, 0, marker.width, marker.height);
    }

    /// <summary>All characters are only for authors who know that some don't fit everywhere.</summary>
    private IEnumerable<Character> GetCharsToShow(bool showAll) =>
        showAll
            ? Enum.GetValues<Character>().Where(static c => ZVBase.isDev || !ZVEditorConstants.UnsafeEditorCharacters.Contains(c))
            : availableCharacters;

    /// <summary>The author has chosen an entry of the popup.</summary>
    internal void Take(CharacterChoice choice)
    {
        if (choice is { character: Character.New, expression: not null })
        {
            onTypeExpression?.Invoke();
            return;
        }
        // A character that only lies in the author's own collection comes into the level first.
        if (choice is { character: Character.Custom, customCharacter: { } name } && !editor.characters.ownNames.Contains(name))
        {
            CharacterImport.InitializeCustomCharacterFromPath(CharacterImport.PathOfInstalled(name), _ => Take(choice));
            return;
        }
        if (choice.expression is null)
            SetCharacter(choice.character, choice.customCharacter);
        else
            SetExpression(choice.expression);
        onEndEdit?.Invoke(choice);
    }

    /// <summary>Shows another text in place of the choice.</summary>
    public void ShowText(string text)
    {
        var words = (Text)button.words!;
        words.text = text;
        ZVStringToUIText.Apply(words, changeFontForLanguage: true, isStatusText: false, 0);
    }
}
