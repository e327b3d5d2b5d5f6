namespace Zomvara;

/// <summary>Five people of the hospital with their names, of whom the title sequence shows one at a time.</summary>
public sealed class ZVCreditsNames : ZVBase
{
    private const int Order = 40;
    private const float PlateTop = -20;
    private const float PlateHeight = 17;
    private const float PlateWidth = 56;
    private const float PlateMargins = 14;
    private const float LettersBelow = 3;

    /// <summary>Chinese, Japanese and Korean letters are higher, and fill the plate.</summary>
    private const float HighLettersBelow = -1;
    private const int HappyFrame = 2;
    private const float LineGap = 8;

    /// <summary>In the order in which the title sequence calls them.</summary>
    private static readonly Character[] team =
    [
        Character.Zir,
        Character.Vuzuz,
        Character.ZadiGuitar,
        Character.ZuredaCoffee,
        Character.Janitor,
    ];

    public static int Count => team.Length;

    /// <summary>The people, hidden or shown.</summary>
    public Transform[] portraits = [];

    private Plate[] plates = [];
    private SystemLanguage language;

    /// <summary>How many of them stand in the last line so far.</summary>
    private int inLine;

    /// <summary>The name of the game, above all five. It is hidden until the end.</summary>
    public Transform title = null!;

    private sealed record Plate(Character Who, TextMesh Name, SpriteRenderer Sign)
    {
        public float Width => Sign.size.X;
    }

    internal static void Register() => Templates.Register(LevelBase.LevelAssetName<ZVCreditsNames>(), Build);

    protected override void OnStart()
    {
        base.OnStart();
        HideAll();
        if (game is not { rooms.Length: > 0 } level)
            return;
        transform.SetParent(level.rooms[0].backgroundContainerCamera);
        transform.position = transform.position with { X = MenuStage.Width / 2, Y = MenuStage.Height / 2 };
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The player can change it in the pause menu.
        if (language != ZVString.language)
            WriteNames();
    }

    public void HideAll()
    {
        foreach (var portrait in portraits)
            portrait.gameObject.SetActive(false);
    }

    public void ShowThis(Transform portrait)
    {
        HideAll();
        portrait.gameObject.SetActive(true);
        Narration.Say(portrait.GetComponentInChildren<TextMesh>()!.text, NarrationCategory.Subtitles);
    }

    /// <summary>Shows one more of them, each at a place of his own: in the end they stand side by side, and long names have more room.</summary>
    public void AddToLine(int index)
    {
        inLine = Math.Max(inLine, index + 1);
        StandInLine();
        portraits[index].gameObject.SetActive(true);
    }

    private void StandInLine()
    {
        var left = -(plates.Sum(static p => p.Width) + LineGap * (Count - 1)) / 2;
        for (var i = 0; i < inLine; i++)
        {
            portraits[i].localPosition = new(left + plates[i].Width / 2, 0, 0);
            left += plates[i].Width + LineGap;
        }
    }

    private void WriteNames()
    {
        language = ZVString.language;
        foreach (var (who, name, sign) in plates)
        {
            name.text = CharacterNames.ShortOf(who);
            name.font = Fonts.Bold;
            name.transform.localPosition = new(0, PlateTop - (ZVString.isCJK ? HighLettersBelow : LettersBelow), 0);
            sign.size = new(Math.Max(PlateWidth, MathF.Ceiling(name.size.X / 2) * 2 + PlateMargins), PlateHeight);
            sign.transform.localPosition = new(-sign.size.X / 2, PlateTop, 0);
        }
        StandInLine();
    }

    private static void Build(GameObject root)
    {
        var names = root.AddComponent<ZVCreditsNames>();
        var people = team.Select(who => MakePortrait(root.transform, who)).ToList();
        names.portraits = [.. people.Select(static plate => plate.Name.transform.parent!)];
        names.plates = [.. people];
        names.WriteNames();
        names.title = new GameObject("Title", root.transform).transform;
        AddWord("firstWord", -171);
        AddWord("secondWord", -19);
        names.title.gameObject.SetActive(false);

        void AddWord(string name, float left)
        {
            const float top = 134;
            var word = new GameObject(name, names.title).AddComponent<SpriteRenderer>();
            word.sprite = Resources.LoadSheet(Logo.Pictures + name).frames[^1];
            word.sortingOrder = Order;
            word.transform.localPosition = new(left, top, 0);
        }
    }

    private static Plate MakePortrait(Transform parent, Character who)
    {
        var portrait = new GameObject(who.ToString(), parent).transform;
        var picture = new GameObject("Picture", portrait).AddComponent<SpriteRenderer>();
        picture.sprite = MenuStage.Person("Characters/" + who, HappyFrame);
        picture.transform.localPosition = new(-MenuStage.PersonWidth / 2f, MenuStage.PersonHeight / 2f, 0);
        picture.sortingOrder = Order;
        var (plate, letters) = DialoguePanel.NamePlateOf(who);
        var name = new GameObject("Name", portrait).AddComponent<TextMesh>();
        name.color = letters;
        name.anchor = TextAnchor.UpperCenter;
        name.sortingOrder = Order + 2;
        // People are drawn down to the waist, so they stand behind their names.
        var sign = new GameObject("Plate", portrait).AddComponent<SpriteRenderer>();
        sign.sprite = plate;
        sign.mode = SpriteMode.Sliced;
        sign.sortingOrder = Order + 1;
        return new Plate(who, name, sign);
    }
}
