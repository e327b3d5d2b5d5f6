namespace Zomvara;

/// <summary>A line of which the player chooses one of several texts with left and right. A press confirms it.</summary>
public sealed class TextSwitch : ZVBase
{
    private const string Green = "<color=#22B14CFF>";
    private const string EndColor = "</color>";
    private const string WideSpace = "\u3000";

    public delegate void OptionSelected(int index);

    public int currentOption;

    /// <summary>Texts, or keys of texts: those contain a full stop.</summary>
    public string[] options = [];

    public OptionSelected? optionSelected;

    /// <summary>Called after each change. True means that a key or a pad made it, and not a button on the screen.</summary>
    public Action<bool>? onStep;

    private Text text = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        text = GetComponent<Text>()!;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Draw();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ZVInput.leftPress)
            Step(-1, byKey: true);
        else if (ZVInput.rightPress)
            Step(1, byKey: true);
        else if (ZVInput.anyPlayerPress)
            optionSelected?.Invoke(currentOption);
    }

    /// <summary>Lists other options.</summary>
    public void Fill(string[] newOptions, int selected)
    {
        options = newOptions;
        currentOption = selected;
        Draw();
    }

    public void LeftAction() => Step(-1, byKey: false);

    public void RightAction() => Step(1, byKey: false);

    private void Step(int way, bool byKey)
    {
        if (options.Length == 0)
            return;
        currentOption = (currentOption + way + options.Length) % options.Length;
        onStep?.Invoke(byKey);
        Draw();
    }

    private void Draw()
    {
        if (options.Length == 0)
            return;
        var option = options[currentOption];
        if (option.Contains('.'))
            option = ZVString.Get(option);
        var space = ZVString.LatinPixelFontSupports(option) ? " " : WideSpace;
        MenuWords.SetInFont(text, $"{Green}<{space}{EndColor}{option}{Green}{space}>{EndColor}", bold: true);
    }
}
